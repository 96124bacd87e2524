#include "core/Text.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "kit/Figures.h"
#include "kit/Flags.h"
#include "kit/RealmMap.h"
#include "kit/SortedList.h"
#include "kit/Window.h"
#include "map/view/GameMap.h"
#include "model/army/Army.h"
#include "model/army/Conduct.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include "screens/realm/Lead.h"
#include "stage/Shape.h"
#include <algorithm>
#include <unordered_map>

using namespace stage;

/// "部队": every army outside on a small map, and what one of them is like.
class ArmyMapWin : public Window {
  public:
    explicit ArmyMapWin(InfluenceId power);
    void refresh() override;

  private:
    RealmMap& map() const { return part<RealmMap>("mMap"); }
    SortedList& list() const { return part<SortedList>("mList"); }
    bool passes(const Army& army) const;
    void drawMarks();
    void showMarks(); ///< those that would be cut at the edge stay away
    void select(const Army* army);
    void goTo(const Army& army); ///< the great map shows it, and this one leaves
    void drawPlaces();
    InfluenceId power;
    ArmyId chosen;
    std::unordered_map<ArmyId, Box*> marks;
    Container *markLayer = nullptr, *places = nullptr;
};

template <> const bool entered<ArmyMapWin> = enterWindow<ArmyMapWin, InfluenceId>();

enum Filter { Fighting, Caravans, Others, Enemies }; // in the order of the tabs

ArmyMapWin::ArmyMapWin(InfluenceId id) : Window("ArmyMapWin"), power(id) {
    list().setColumns<Army>({{"部队", 0, [](const Army& a) { return a.Name; }},
                             {"兵力", 140, [](const Army& a) { return a.getArmyCount(); }, nullptr, true}});
    list().most = 1;
    list().onRow<Army>([this](Army& army) { select(&army); });
    part("mFilter").on(Event::Change, [this](EventInfo&) { refresh(); });
    map().viewMoved = [this] { showMarks(); };
    map().load(story().config().ArmyThumbMap, [this] {
        map().show(RealmMap::View::Covering, 2,
                   map().toPicture({story().config().MapX, story().config().MapY}));
        places = &map().marks().add<Container>(), markLayer = &map().marks().add<Container>();
        refresh();
    });
    onClick("mAll", [this] { windows::open("InfluenceAllArmyListWin", power); });
    onClick("mZoom", [this] {
        const bool whole = part<Button>("mZoom").text() == "全屏";
        const Point middle = map().toPicture({story().config().MapX, story().config().MapY});
        if (whole) map().show(RealmMap::View::Whole);
        else map().show(RealmMap::View::Covering, 2, middle);
        setText("mZoom", whole ? "还原" : "全屏");
        drawMarks();
    });
    onClick("mPlaces", [this] { drawPlaces(); });
    onClick("mOrders", [this] {
        if (Army* army = getArmy(chosen)) {
            close();
            showArmy(*army);
        }
    });
}

bool ArmyMapWin::passes(const Army& army) const {
    const bool ours = army.InfluenceID == power;
    switch (part<Tabs>("mFilter").chosen()) {
    case Fighting: return ours && isForce(army);
    case Caravans: return ours && army.kind() == Army::Caravan;
    case Others: return ours && !isForce(army) && army.kind() != Army::Caravan;
    default: return !ours;
    }
}

void ArmyMapWin::refresh() {
    auto armies = story().getArmyOutsideList();
    std::erase_if(armies, [this](const Army* army) { return !passes(*army); });
    static constexpr const char* none[] = {"没有部队在外。据点里的见“政权部队”。", "没有商队在外。",
                                           "没有探险、运输等队伍在外。", "没有他方部队在外。"};
    list().empty = none[part<Tabs>("mFilter").chosen()];
    list().setRows(armies);
    drawMarks();
    const Army* shown = getArmy(chosen);
    if (!shown || !passes(*shown)) shown = armies.empty() ? shown : armies.back();
    select(shown);
}

/// Marks keep their size however far the map is.
void ArmyMapWin::drawMarks() {
    if (!markLayer) return;
    markLayer->clear();
    marks.clear();
    const double size = 1 / map().zoom();
    for (Army* army : list().shown<Army>()) {
        const Influence* owner = army->getInfluence();
        const Hero* leader = army->Leader();
        const std::string family = leader ? leader->FamilyName : army->Name.substr(0, 3);
        Box& mark = addSeal(*markLayer, owner, family, 40);
        mark.setSize({40, 40});
        mark.setScale(size);
        const Point at = map().toPicture({army->ArmyX, army->ArmyY}), room = map().pictureSize();
        const Point half = mark.size() * (mark.scaleX / 2);
        mark.moveTo(std::clamp(at.x, half.x, room.x - half.x) - half.x,
                    std::clamp(at.y, half.y, room.y - half.y) - half.y);
        mark.buttonMode = true;
        mark.onClick([this, id = army->ArmyID] {
            if (const Army* army = getArmy(id)) goTo(*army);
        });
        marks[army->ArmyID] = &mark;
    }
    showMarks();
}
void ArmyMapWin::showMarks() {
    for (auto& [id, mark] : marks) mark->visible = map().sees(*mark);
}

void ArmyMapWin::drawPlaces() {
    if (!places) return;
    auto& button = part<Button>("mPlaces");
    button.setChosen(!button.chosen());
    places->clear();
    if (!button.chosen()) return;
    const double size = 9 / map().zoom();
    for (const City* city : story().getAllCity()) {
        const Influence* owner = city->getInfluence();
        auto& mark = places->add<Shape>();
        mark.ellipse(
            {-size, -size, 2 * size, 2 * size},
            {.fill = owner ? colorOf(owner->Color) : 0xe4d7b8u, .line = 0x2b2620u, .lineWidth = size / 5});
        const Point at = map().toPicture(*city);
        mark.moveTo(at.x, at.y);
        mark.buttonMode = true;
        mark.onClick([this, id = city->CityID] {
            if (GameMap* land = GlobalConstant::myGameMap) land->centerOn(id);
            close();
        });
    }
}

void ArmyMapWin::select(const Army* army) {
    chosen = army ? army->ArmyID : ArmyId();
    list().setChosen<Army>({getArmy(chosen)});
    for (auto& [id, mark] : marks) mark->alpha = id == chosen ? 1 : 0.75;
    if (auto found = marks.find(chosen); found != marks.end()) found->second->bringToFront();
    allow("mOrders", !army ? "没有选中部队。" : army->isPlayer() ? "" : "这不是我方部队。");
    setText("txtName", army ? army->Name : "没有选中部队");
    auto name = [](const Hero* hero) { return hero ? hero->getFullName() : std::string("－"); };
    std::vector<Figure> figures;
    if (army)
        figures = {{"主帅", name(army->Leader())},
                   {"副将", name(army->Lieutenant())},
                   {"参谋", name(army->Counsellor())},
                   {"兵力", doNumber(army->getArmyCount())},
                   {"伤员", doNumber(army->getHurtSoldier())},
                   {"经验", std::to_string(army->Experience)},
                   {"士气", std::to_string(army->Morale)},
                   {"状态", army->getArmyStatus()},
                   {"阵型", army->getArmyFormationName()},
                   {"用船", army->getArmyBoatName()},
                   {"建制", std::to_string(army->getMonths()) + "旬"},
                   {"现状", army->getArmyType()}};
    showFigures(part<Box>("mFigures"), figures, 3);
}

void ArmyMapWin::goTo(const Army& army) {
    if (GameMap* land = GlobalConstant::myGameMap) land->centerOn(army.ArmyID);
    close();
}
