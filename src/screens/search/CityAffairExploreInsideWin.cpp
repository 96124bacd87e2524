#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "kit/Alerts.h"
#include "kit/HeroColumns.h"
#include "kit/OrderForm.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"
#include "model/search/SearchOrder.h"
#include "screens/search/Encounter.h"
#include "screens/works/AskForWork.h"

/// "城内探索": officers search a place. The list shows how likely each does well, not what the place hides.
struct CityAffairExploreInsideWin : FormOf<SearchOrder> {
    explicit CityAffairExploreInsideWin(CityId city);
    void show() override;
    std::string advice() const override;
    void answer(const std::string& words) override;

  private:
    std::vector<HeroId> proposed = order.officers; ///< until the player chooses others
};
template <>
const bool entered<CityAffairExploreInsideWin> = enterWindow<CityAffairExploreInsideWin, CityId>(
    {"城内探索 村内探索 港内探索 关内探索 场内探索 矿区探索 搜索名胜"});

CityAffairExploreInsideWin::CityAffairExploreInsideWin(CityId city)
    : FormOf("CityAffairExploreInsideWin", city) {
    if (const City* place = getCity(city); place && place->isMatchCityLook(PlaceKind::Pass))
        part<stage::Panel>("mPanel").setTitle("关内探索");
    choices(
        "mStyle", order.aim,
        [] {
            return std::vector<std::string>{"探宝为主", "搜财为主", "寻访为主"};
        },
        [this] {
            if (order.officers == proposed)
                order = SearchOrder::proposal(*getCity(order.city), order.aim), proposed = order.officers;
        });
    auto& table = part<SortedList>("mHero");
    auto columns = heroColumns("学识 探索 天机");
    columns.push_back({"得力", 150, [this](const Hero& hero) {
                           const City* place = getCity(order.city);
                           const int percent = place ? order.odds().percent(hero, *place) : 0;
                           Cell cell(std::to_string(percent) + "%", percent);
                           cell.right = true;
                           return cell;
                       }});
    columns.back().right = true;
    table.setColumns(columns);
    table.sortBy(int(columns.size()) - 1);
    officers("mHero", order.officers, [this] {
        const City& place = *getCity(order.city);
        return story().getCityOfficalNoAction(place.InfluenceID, place.CityID);
    });
    onClick("mAll", [this, &table] { table.chooseAll(); });
}

void CityAffairExploreInsideWin::show() {
    part<stage::ValueField>("mChance").setCaption(order.aim == 1 ? "有所收获" : "办事得力");
    setText("mChance", std::to_string(order.percent()) + "%");
    setShown("mChance", !order.isCertain());
}

std::string CityAffairExploreInsideWin::advice() const {
    static const char* const aims[] = {
        "寻找藏在此地的宝物，找到便可赐人。此地也可能并无宝物，再得力的人也会空手而归。",
        "搜集散落民间的钱财，学识越高所得越多。", "走访乡里，或有奇遇，或得人才，也可能一无所遇。"};
    const PlaceRule rule = order.waiting();
    const Hero* leader = getHero(rule.leader);
    std::string here = rule.kind == PlaceRule::Work ? "此地可建“" : "此地可行“";
    here += rule.name + "”，" +
            (!rule.waitsFor.empty() ? rule.waitsFor
             : leader               ? "须由" + leader->getFullName() + "亲自领头"
                                    : "谁去都行") +
            "。";
    if (order.isCertain()) return here;
    return aims[order.aim] + std::string("同去的人本旬不能再办别的事。") +
           (rule.kind == PlaceRule::Nothing ? "" : here);
}

/// Who was told that a great work has to wait searches on.
static void searchOn(SearchOrder order) {
    if (const Outcome outcome = order.carryOut(); !outcome.words.empty())
        showAlert(outcome.words, getHero(order.officers.front()));
    if (order.run) showEncounter(*order.run, true);
    windows::refresh();
}
void CityAffairExploreInsideWin::answer(const std::string& words) {
    finish(words, [order = order] {
        if (order.run) showEncounter(*order.run, true);
        else tellOf(order.history, order.city, order.officers.front(), [order] { searchOn(order); });
    });
}
