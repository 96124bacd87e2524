#include "core/Text.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "kit/Alerts.h"
#include "kit/SortedList.h"
#include "kit/Window.h"
#include "map/view/GameMap.h"
#include "model/army/Army.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"
#include "model/trade/Caravan.h"
#include "screens/trade/Caravans.h"
#include "screens/trade/CityAffairBusinessTeamWin.h"

/// "管理商队": the caravans that start from a place or are bound for it, or all of its owner's.
class InfluenceBusinessArmyListWin : public Window {
  public:
    explicit InfluenceBusinessArmyListWin(CityId city);
    void refresh() override;

  private:
    SortedList& list() const { return part<SortedList>("mList"); }
    void say(); ///< how the chosen one fares
    CityId city;
    bool all = false;
};
template <>
const bool
    entered<InfluenceBusinessArmyListWin> = enterWindow<InfluenceBusinessArmyListWin, CityId>({"商队管理"});

std::string refusalToDisband(const Army& caravan) {
    return !caravan.isPlayer() ? "此队不听我方号令。" : caravan.isOut ? "商队正在途中。" : "";
}
const char* endingOf(const Army& caravan) {
    for (auto& ending : CaravanOrder::endings)
        if (ending.mode == caravan.getBusinessMode()) return ending.name;
    return "－";
}
static void refreshMap() {
    if (GameMap* map = GlobalConstant::myGameMap) map->refresh();
}
void askToCallBack(const Army& caravan, std::function<void()> then) {
    if (std::string why = refusalToCallBack(caravan); !why.empty()) return showAlert(why);
    showConfirm(
        "陛下，是否召回" + caravan.Name + "？商队将带着货物返回" + homeOf(caravan)->Name +
            "，货物在那里待售，商队随即解散。",
        [id = caravan.ArmyID, then] {
            if (Army* caravan = getArmy(id)) callBackCaravan(*caravan);
            refreshMap();
            then();
        },
        nullptr, caravan.Leader());
}
void askToDisband(const Army& caravan, std::function<void()> then) {
    if (std::string why = refusalToDisband(caravan); !why.empty()) return showAlert(why);
    showConfirm(
        "陛下，是否解散" + caravan.Name + "？" + std::to_string(caravan.getArmyCount()) +
            "名护卫将加入当地驻军。",
        [id = caravan.ArmyID, then] {
            if (Army* caravan = getArmy(id)) disbandCaravan(*caravan);
            refreshMap();
            then();
        },
        nullptr, caravan.Leader());
}

static Cell placeName(CityId id) {
    const City* place = getCity(id);
    return Cell(place ? place->Name : "－").sortedBy(id.text());
}
static Cell command(const char* name, const std::string& refusal) {
    Cell cell(refusal.empty() ? name : "");
    cell.color = "seal";
    return cell;
}

InfluenceBusinessArmyListWin::InfluenceBusinessArmyListWin(CityId id)
    : Window("InfluenceBusinessArmyListWin"), city(id) {
    Column<Army> go{"操作", 110, [](const Army& a) {
                        return a.isOut ? command("召回", refusalToCallBack(a))
                                       : command("设置", a.isPlayer() ? "" : "－");
                    }};
    go.open = [this](Army& a) {
        if (a.isOut) askToCallBack(a, whileOpen([this] { refresh(); }));
        else if (a.isPlayer()) openWindow<CityAffairBusinessTeamWin>(a);
    };
    Column<Army> end{"", 110, [](const Army& a) { return command("解散", refusalToDisband(a)); }};
    end.open = [this](Army& a) {
        if (refusalToDisband(a).empty()) askToDisband(a, whileOpen([this] { refresh(); }));
    };
    list().setColumns<Army>(
        {{"商队名称", 0, [](const Army& a) { return Cell(a.Name); }},
         {"主帅", 150,
          [](const Army& a) {
              return Cell(a.Leader() ? a.Leader()->getFullName() : "－").sortedBy(a.LeaderID.text());
          }},
         {"出发地", 150, [](const Army& a) { return placeName(a.isOut ? a.FromCity : a.Position); }},
         {"目的地", 150, [](const Army& a) { return placeName(a.isOut ? a.TargetCity : a.FromCity); }},
         {"兵力", 110, [](const Army& a) { return Cell(a.getArmyCount()); }, nullptr, true},
         {"积累", 140, [](const Army& a) { return Cell(doNumber(a.getBusinessFund()), a.getBusinessFund()); },
          nullptr, true},
         {"未售", 140, [](const Army& a) { return Cell(doNumber(unsoldOf(a)), unsoldOf(a)); }, nullptr, true},
         {"士气", 100, [](const Army& a) { return Cell(a.Morale); }, nullptr, true},
         {"模式", 150, [](const Army& a) { return Cell(endingOf(a), a.getBusinessMode()); }},
         go,
         end});
    list().sortBy(0);
    list().most = 1;
    list().onChoice = [this] { say(); };
    list().empty = "还没有商队。点“组建商队”，把本地的货物运往我方别处。";
    onClick("mShowMode", [this] { all = !all, refresh(); });
    onClick("mAddArmy", [this] { openWindow<CityAffairBusinessTeamWin>(city); });
}

void InfluenceBusinessArmyListWin::refresh() {
    const City* place = getCity(city);
    if (!place) return close();
    auto teams = all ? story().getInfluenceBusinessArmyList(place->InfluenceID)
                     : story().getInfluenceBusinessArmyList(place->InfluenceID, city);
    list().setRows(teams);
    if (list().chosen<Army>().empty()) // one that waits has something to say
        for (Army* team : teams)
            if (!team->isOut) {
                list().setChosen<Army>({team});
                break;
            }
    setText("mShowMode", all ? "本城" : "全部");
    allow("mAddArmy", place->isOfPlayer() ? "" : "此地不归我方管辖。");
    say();
}
void InfluenceBusinessArmyListWin::say() {
    const auto chosen = list().chosen<Army>();
    const Army* team = chosen.empty() ? nullptr : chosen.front();
    const City* here = team && !team->isOut ? getCity(team->Position) : nullptr;
    const double unsold = team ? unsoldOf(*team) : 0; // that is where the money is
    setText("txtAdvice",
            (!list().count() ? ""
             : !team         ? "点商队查看它的近况。"
             : here          ? team->Name + "在" + here->Name + "等候：" + waitsFor(*team)
                             : team->Name + "正在途中。") +
                (unsold < 1 ? ""
                            : "两地还有" + doNumber(unsold, 2, "两") + "的货未售，百姓买下，钱才回到库金。"));
}
