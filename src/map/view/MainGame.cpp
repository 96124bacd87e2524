#include "map/view/MainGame.h"
#include "core/Member.h"
#include "data/Lookup.h"
#include "data/PlaceKinds.h"
#include "data/StoryInfo.h"
#include "kit/Alerts.h"
#include "kit/DateTimeTool.h"
#include "kit/Music.h"
#include "kit/Window.h"
#include "map/view/ArmyItem.h"
#include "map/view/CityItem.h"
#include "map/view/DayPlay.h"
#include "map/view/GetPath.h"
#include "map/view/LandView.h"
#include "map/view/MenuTool.h"
#include "map/view/RescourceTool.h"
#include "map/view/ThumbMap.h"
#include "model/army/Army.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include "model/works/TreasureVoyage.h"
#include "model/world/World.h"
#include "stage/Stage.h"

using namespace stage;
using G = GlobalConstant;

template <> const bool entered<MainGame> = enterWindow<MainGame>();

MainGame::MainGame() {
    name = "MainGame";
    if (G::world) G::world->layFog();
    view = &add<LandView>();
    view->name = "mMap";
    tools = &add<Container>();
    tools->name = "mMainTool";
    resources = &tools->add<RescourceTool>();
    thumb = &tools->add<ThumbMap>(*view);
    menu = &tools->add<MenuTool>();
    resources->name = "mRescourceTool", menu->name = "mMenuTool", thumb->name = "mThumbMap";
    view->onView = [this] { thumb->getMapPosition(); };
    view->cityTapped = [](CityId id) {
        if (const City* city = getCity(id)) openPanelOf(*city);
    };
    view->armyTapped = [this](ArmyId army) { openArmy(army); };
    view->fleetTapped = [] {
        if (const auto voyage = TreasureVoyage::underWay())
            windows::open("LoadExtraContentWin", std::string(TreasureVoyage::chart), voyage->stage + 1);
    };
    menu->onFold = [this](bool shown) { shown ? thumb->setShow() : thumb->setHide(); };
    menu->onExecute = [this] { execute(); };
}

void MainGame::onAdded() {
    G::myGameMap = this;
    G::isGameOver = false;
    place();
    on(Event::Resize, [this](EventInfo&) {
        place();
        view->zoomTo(view->zoom()); // a taller screen must not look past the land
    });
    Stage& stage = *Stage::current();
    back = stage.on(Event::Back, [this](EventInfo&) {
        auto& said = G::infoContainer->children();
        auto* question = said.empty() ? nullptr : dynamic_cast<::Window*>(said.back().get());
        if (picking && question) question->back();
        else if (picking) picking->leave();
        else if (!goBack() && !G::myActionStatus) menu->confirmAction();
    });
    int which = 0;
    for (Event kind : {Event::KeyDown, Event::KeyUp})
        keys[which++] = stage.on(kind, [this, kind](EventInfo& event) {
            bool typing = Stage::current()->focus();
            view->press(event.key, kind == Event::KeyDown && !typing);
        });

    const Influence* player = getInfluence(G::InfluenceID);
    const Hero* ruler = player ? player->Leader() : nullptr;
    const City* seat = ruler ? getCity(ruler->Position) : nullptr;
    if (!seat && player) seat = player->getCapital();
    const ConfigRow& header = story().config();
    if (seat && (G::isNewGame || header.MapX <= 0)) centerOn(seat->CityID);
    else if (header.MapX > 0) view->lookAt({double(header.MapX), double(header.MapY)});
    else view->lookAt(view->size() * 0.5);
    refresh();
    setGameMusic(Music::Season);
    alpha = 0;
    // The screens that led here fade away; what has opened since stays.
    for (Container* layer : {G::winContainer, G::openningContainer})
        for (auto& child : layer->children()) before.push_back(child.get());
    tween({.seconds = 0.2, .goals = {{stage::Motion::Alpha, 1}}, .ease = Ease::CircIn, .done = [this] {
               for (auto& screen : before)
                   if (screen)
                       screen->tween({.seconds = 0.1, .goals = {{stage::Motion::Alpha, 0}}, .done = [screen] {
                                          screen->remove();
                                      }});
               openFirst();
           }});
    every(200, [this] { // whatever changed a record, the map and its bars show it
        const World* world = G::world;
        if (world && !G::myActionStatus && (!world->changedCities.empty() || !world->changedArmies.empty()))
            refresh();
        else resources->updateRecourceTool();
    });
}

void MainGame::onRemoved() {
    Stage& stage = *Stage::current();
    stage.off(back), stage.off(keys[0]), stage.off(keys[1]);
    if (G::myGameMap == this) G::myGameMap = nullptr;
}

void MainGame::openFirst() {
    if (!G::isNewGame) return;
    auto opening = [] {
        DisplayObject* page = windows::open("StoryOpenningWin");
        if (page) page->on(Event::Removed, [](EventInfo&) { G::isNewGame = false; });
        else G::isNewGame = false;
    };
    Member* member = G::myMember;
    DisplayObject* guide = nullptr;
    if (member && member->GameDescription == 0) {
        member->GameDescription = 1;
        member->saveShareObject();
        guide = windows::open("GameDescription");
    }
    if (guide) guide->on(Event::Removed, [opening](EventInfo&) { opening(); });
    else opening();
}

void MainGame::place() {
    setScale(G::myScale);
    menu->setPosition();
    thumb->setSize({thumb->fixedWidth, thumb->fixedHeight});
    thumb->y = canvasHeight() - thumb->size().y - 20;
}

void MainGame::centerOn(MapPoint point) { view->lookAt({double(point.x), double(point.y)}); }
void MainGame::centerOn(CityId city) {
    if (const City* place = getCity(city)) centerOn(World::getCenterPoint(*place));
}
void MainGame::centerOn(ArmyId id) {
    const Army* army = getArmy(id);
    if (!army) return;
    if (army->isOutside()) centerOn(MapPoint{army->ArmyX, army->ArmyY});
    else centerOn(army->Position);
}

void MainGame::pickDestination(const Picking& options, std::function<void(const Destination*)> answer) {
    if (picking) picking->leave();
    picking = &add<GetPath>(*view, options, std::move(answer));
}

void MainGame::play(std::vector<Happening> happenings, double seconds, std::function<void()> done) {
    add<DayPlay>(*view, std::move(happenings), seconds, std::move(done));
}

void MainGame::refresh() {
    view->refresh();
    thumb->refreshThumbMap();
    resources->updateRecourceTool();
    if (!G::myActionStatus) resources->date().updateDateTimeTool();
}

void MainGame::setRunning(bool running) {
    if (running) resources->beginRound();
    menu->visible = !running;
    if (running) resources->date().setAction(true);
    else {
        resources->date().updateDateTimeTool();
        refresh();
    }
}
void MainGame::setShown(bool shown) { view->visible = shown; }
void MainGame::setBarsShown(bool shown) { tools->visible = shown; }

void MainGame::execute() {
    G::myActionStatus = true;
    if (windows::open("StartActionWin")) return;
    G::myActionStatus = false;
}

/// Which panel belongs to which kind of place: the first that fits.
bool openPanelOf(const City& city) {
    if (city.getLevelFrame() <= 1) return false;
    static constexpr struct {
        int kind;
        const char* window;
        bool onlyOwn;
    } panels[] = {{PlaceKind::AnyCity, "CityAffairWin", false},
                  {PlaceKind::Port, "PortAffairWin", false},
                  {PlaceKind::Town, "FortressAffairWin", false},
                  {PlaceKind::Village, "CountryAffairWin", false},
                  {PlaceKind::Pass, "PassAffairWin", false},
                  {PlaceKind::TrainingGround, "TrainingAffairWin", false},
                  {PlaceKind::ScenicPlace, "ViewAffairWin", true},
                  {PlaceKind::Mine, "OreAffairWin", false},
                  {PlaceKind::Market, "BusinessAffairWin", true},
                  {PlaceKind::LandTradePlace, "LandTradeAffairWin", true},
                  {PlaceKind::SeaTradePlace, "WaterTradeAffairWin", true},
                  {PlaceKind::Station, "StationAffairWin", true}};
    for (auto& panel : panels) {
        if (!city.isMatchCityLook(panel.kind)) continue;
        if (panel.onlyOwn && !city.isOfPlayer()) showAlert("陛下，此地必须先占领后才能查看");
        else windows::open(panel.window, city.CityID);
        return true;
    }
    return false;
}

void openPanelOf(const Army& army) {
    windows::open(army.kind() == Army::Settlers    ? "InfluenceArmyEditActionBuildWin"
                  : army.kind() == Army::Caravan   ? "InfluenceArmyEditActionBusinessWin"
                  : army.kind() == Army::Explorers ? "InfluenceArmyEditActionExploreWin"
                                                   : "InfluenceArmyEditActionWin",
                  army.ArmyID);
}

/// Armies so close that a finger means all of them come as a list.
void MainGame::openArmy(ArmyId id) {
    const Army* army = getArmy(id);
    if (!army) return;
    std::vector<ArmyId> here;
    for (const Army* other : G::world->armiesNear(army->ArmyX, army->ArmyY, G::world->terrain.cellWidth))
        here.push_back(other->ArmyID);
    if (here.size() > 1 && windows::exists("ArmyPositionListWin")) windows::open("ArmyPositionListWin", here);
    else openPanelOf(*army);
}
