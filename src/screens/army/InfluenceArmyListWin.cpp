#include "core/Text.h"
#include "data/Lookup.h"
#include "kit/SortedList.h"
#include "kit/Window.h"
#include "map/view/GameMap.h"
#include "model/army/Army.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include "screens/army/InfluenceAddArmyWin.h"
#include "screens/army/InfluenceArmyPlanWin.h"

/// "管理部队": the field armies that stand in a place.
class InfluenceArmyListWin : public Window {
  public:
    explicit InfluenceArmyListWin(CityId city);
    void refresh() override;

  protected:
    SortedList& list() const { return part<SortedList>("mList"); }
    void march(ArmyId army);
    CityId city, target;                ///< where they stand, and what they shall attack if that is known
    std::function<void(ArmyId)> formed; ///< what follows when a new army stands ready
    const char *title = "管理部队", *hint = "。点部队查看详情，点“出战”选择去处，点“整编”更换将士。";
};

/// "派兵出战": which of them goes to war; where to, the player says next, unless he has begun with that.
class InfluenceArmyGoListWin : public InfluenceArmyListWin {
  public:
    explicit InfluenceArmyGoListWin(CityId city, CityId target = {});
};

/// The armies that stand on one spot of the map: which one is meant?
class ArmyPositionListWin : public Window {
  public:
    explicit ArmyPositionListWin(std::vector<ArmyId> armies);
    void refresh() override;

  private:
    std::vector<ArmyId> armies;
};

template <>
const bool entered<InfluenceArmyListWin> = enterWindow<InfluenceArmyListWin, CityId>({"管理部队"});
template <>
const bool entered<InfluenceArmyGoListWin> = enterWindow<InfluenceArmyGoListWin, CityId>({"派兵出战"});
template <> const bool entered<ArmyPositionListWin> = enterWindow<ArmyPositionListWin, std::vector<ArmyId>>();

static Cell nameOf(HeroId id) {
    const Hero* hero = getHero(id);
    return Cell(hero ? hero->getFullName() : "－").sortedBy(id.text());
}
static void openOrders(Army& army) { windows::open("InfluenceArmyEditActionWin", army.ArmyID); }

InfluenceArmyListWin::InfluenceArmyListWin(CityId id) : Window("InfluenceArmyListWin"), city(id) {
    Column<Army> go{"操作", 130, [](const Army&) {
                        Cell cell("出战");
                        cell.color = "seal";
                        return cell;
                    }};
    go.open = [this](Army& army) { march(army.ArmyID); };
    Column<Army> regroup{"", 90, [](const Army&) { return Cell("整编"); }};
    regroup.open = [](Army& army) { openWindow<InfluenceAddArmyWin>(army); };
    list().setColumns<Army>(
        {{"部队名称", 0, [](const Army& a) { return Cell(a.Name); }},
         {"主帅", 150, [](const Army& a) { return nameOf(a.LeaderID); }},
         {"副将", 150, [](const Army& a) { return nameOf(a.LieutenantID); }},
         {"参谋", 150, [](const Army& a) { return nameOf(a.CounsellorID); }},
         {"兵力", 140, [](const Army& a) { return Cell(a.getArmyCount()); }, nullptr, true},
         {"经验", 120, [](const Army& a) { return Cell(a.Experience); }, nullptr, true},
         {"伤兵", 120, [](const Army& a) { return Cell(a.getHurtSoldier()); }, nullptr, true},
         {"阵型", 150,
          [](const Army& a) { return Cell(a.getArmyFormationName()).sortedBy(a.FormationID.text()); }},
         go,
         regroup});
    list().sortBy(0);
    list().onRow<Army>(openOrders);
    list().empty = "此地没有部队。点“组建部队”，从驻军中拨出一支。";
    onClick("mAdd", [this] { openWindow<InfluenceAddArmyWin>(city).formed = formed; });
}

void InfluenceArmyListWin::march(ArmyId army) {
    const CityId there = target; // the window goes first
    close();
    startMarch(army, there);
}

void InfluenceArmyListWin::refresh() {
    const City* place = getCity(city);
    if (!place) return close();
    setText("mPanel", place->Name + " · " + title);
    const auto armies = place->getCityFightArmyList();
    list().setRows(armies);
    setText("txtAdvice",
            "城中待编兵力" + doNumber(place->ArmyCount, 2, "人") + (armies.empty() ? "。" : hint));
    part<stage::Button>("mAdd").setStyle(armies.empty() ? "primary" : ""); // else he wants one of those
    allow("mAdd", !place->isOfPlayer()    ? "此地不归我方管辖。"
                  : place->ArmyCount <= 0 ? "此地没有驻军，请先招募兵员。"
                                          : "");
}

InfluenceArmyGoListWin::InfluenceArmyGoListWin(CityId city, CityId goal) : InfluenceArmyListWin(city) {
    target = goal;
    title = "派兵出战", hint = "。请点选出战的部队，嫌兵少就先点“整编”添补。";
    list().onRow<Army>([this](Army& army) { march(army.ArmyID); });
    formed = whileOpen([this](ArmyId id) { march(id); }); // a new army goes out at once
}
void sendAgainst(CityId from, CityId target) { openWindow<InfluenceArmyGoListWin>(from, target); }

ArmyPositionListWin::ArmyPositionListWin(std::vector<ArmyId> ids)
    : Window("ArmyPositionListWin"), armies(std::move(ids)) {
    auto& list = part<SortedList>("mList");
    list.setColumns<Army>({{"部队名称", 0, [](const Army& a) { return Cell(a.Name); }},
                           {"势力", 170,
                            [](const Army& a) {
                                const Influence* power = a.getInfluence();
                                Cell cell(power ? power->InfluenceName : "无主");
                                if (a.isPlayer()) cell.color = "jade";
                                return cell;
                            }},
                           {"主帅", 170, [](const Army& a) { return nameOf(a.LeaderID); }},
                           {"兵力", 150, [](const Army& a) { return Cell(a.getArmyCount()); }, nullptr, true},
                           {"士气", 120, [](const Army& a) { return Cell(a.Morale); }, nullptr, true}});
    list.onRow<Army>([](Army& army) { openPanelOf(army); });
}
void ArmyPositionListWin::refresh() {
    std::vector<Army*> here;
    for (ArmyId id : armies)
        if (Army* army = getArmy(id)) here.push_back(army);
    if (here.empty()) return close();
    part<SortedList>("mList").setRows(here);
}
