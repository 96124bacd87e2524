#include "core/Json.h"
#include "core/Text.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "kit/Alerts.h"
#include "kit/Figures.h"
#include "kit/GoodsTable.h"
#include "kit/Portrait.h"
#include "kit/Window.h"
#include "model/city/City.h"
#include "model/influence/Influence.h"
#include "model/trade/TradeActions.h"
#include "model/trade/TradeEnvoys.h"
#include "model/trade/TradeOrders.h"
#include <algorithm>
#include <nlohmann/json.hpp>

using namespace stage;

/// The sheet of a foreign country, as an office sees it: what it has and wants, and what we do there.
class TradeCountryWin : public Window {
  public:
    TradeCountryWin(CityId office, CountryId country);
    void refresh() override;

  private:
    void showGoods(const TradeCountry& partner);
    void showCaravans(TradeWay way);
    void askToOpen();
    const CityId office;
    const CountryId country;
};
template <> const bool entered<TradeCountryWin> = enterWindow<TradeCountryWin, CityId, CountryId>();

/// A caravan on its way there or back.
struct CaravanLine {
    std::string kind;
    int value, days, way;
};

TradeCountryWin::TradeCountryWin(CityId office, CountryId country)
    : Window("TradeCountryWin"), office(office), country(country) {
    closeOnBackdrop();
    part<SortedList>("mCaravans")
        .setColumns<CaravanLine>(
            {{"在途", 0, [](const CaravanLine& line) { return Cell(line.kind); }},
             {"商品价值", 150, [](const CaravanLine& line) { return Cell(double(line.value)); }, nullptr,
              true},
             {"剩余里程", 150,
              [](const CaravanLine& line) { return Cell(std::to_string(line.days) + "日", line.days); },
              nullptr, true},
             {"线路", 100, [](const CaravanLine& line) {
                  return Cell(line.way == int(TradeWay::Land) ? "陆路" : "海路");
              }}});
    part<SortedList>("mSold").setColumns<ForeignGood>(
        {{"出产商品", 0, [](const ForeignGood& good) { return goodsCell(good.name); }},
         {"存量", 130, [](const ForeignGood& good) { return Cell(double(good.count)); }, nullptr, true},
         {"买价 / 国内", 180,
          [](const ForeignGood& good) {
              return Cell(std::to_string(good.buy) + " / " + std::to_string(good.sell), good.buy);
          },
          nullptr, true}});
    part<SortedList>("mWanted").setColumns<GoodsCount>(
        {{"需求商品", 0, [](const GoodsCount& good) { return goodsCell(good.name); }},
         {"我方存量", 170, [](const GoodsCount& good) { return Cell(double(good.count)); }, nullptr, true}});
    onClick("mOpenTrade", [this] { askToOpen(); });
    for (auto& [button, window] : {std::pair("mSetTrade", "InfluenceTradeTeamWin"),
                                   {"mTradeBuy", "BuySpecialityTradeWin"},
                                   {"mSetHelp", "SupportTradeCountryWin"},
                                   {"mStatisticsTrade", "TradeStatisticsWin"}})
        onClick(button, [this, window = window] { windows::open(window, this->office, this->country); });
}

void TradeCountryWin::refresh() {
    const TradeCountry* partner = getTradeCountry(country);
    const City* here = getCity(office);
    if (!partner || !here) return close();
    const TradeWay way = wayOf(*here);
    setText("mPanel", partner->Name);
    part<Portrait>("mLeader").show(
        encodeJSON({{"thumb", Json::array({{{"type", 0}, {"path", partner->LeaderThumb}}})}}));
    setText("txtLeader", partner->LeaderName);
    std::string relation = partner->isFriendly > 0 ? "已与我国建立贸易关系。" : "未与我国建立贸易关系。",
                names;
    for (auto& near : partner->neighbours()) names += (names.empty() ? "" : "、") + near.country->Name;
    if (!names.empty()) relation += partner->Name + "相邻国家有" + names + "。";
    setText("txtRelation", relation + threatOf(*partner));
    showFigures(part<Box>("mFigures"),
                {{"人口", doNumber(partner->People)},
                 {"军队", doNumber(partner->ArmyCount)},
                 {"面积", doNumber(partner->Area)},
                 {"友好", std::to_string(partner->Friendly)},
                 {"状态", partner->getEventName()},
                 {"文化", partner->getCulture()},
                 {"发展", std::to_string(partner->getDevelopment())},
                 {"文明", std::to_string(partner->getCivilization())},
                 {"里程", "陆路" + std::to_string(partner->LandDays) + "日 海路" +
                              std::to_string(partner->WaterDays) + "日"}},
                3);
    showGoods(*partner);
    showCaravans(way);

    const std::string closed = RelationOrder{office, country}.refusal(),
                      noExport = ExportOrder::refusalFor(*here, *partner),
                      noTrade = partner->isFriendly > 0 ? "" : "请先与该国建立贸易关系。";
    allow("mOpenTrade", closed), allow("mSetTrade", noExport);
    allow("mTradeBuy", noTrade), allow("mSetHelp", noTrade);
    const TradeWay used = partner->exportWay();
    part<Button>("mOpenTrade").setStyle(closed.empty() ? "primary" : "");
    part<Button>("mSetTrade").setStyle(noExport.empty() && used == TradeWay::None ? "primary" : "");
    const std::string waits = partner->planExport(way).refusal;
    setText("txtAdvice", !closed.empty() && partner->isFriendly <= 0 ? closed
                         : partner->isFriendly <= 0 ? "开通商路不费钱财，此后两国便可往来贸易。"
                         : !noExport.empty()        ? noExport
                         : used == TradeWay::None
                             ? "派遣商队运去" + partner->Name + "所需的商品，既能获利，又添友好。"
                         : used != way    ? "商队走另一条路往来，一国同时只有一支。"
                         : !waits.empty() ? waits
                                          : "下一支商队本旬末启程。");
}

void TradeCountryWin::showGoods(const TradeCountry& partner) {
    part<SortedList>("mSold").setRows(partner.sold().value_or(std::vector<ForeignGood>()));
    const auto names = partner.wanted();
    std::vector<GoodsCount> wanted;
    const auto stock = story().getCitySpecialityCountByName(GlobalConstant::InfluenceID, names);
    for (const std::string& name : names) wanted.push_back({name, stock.at(name)});
    part<SortedList>("mWanted").setRows(wanted);
}

/// The next to arrive stands first.
void TradeCountryWin::showCaravans(TradeWay way) {
    std::vector<CaravanLine> lines;
    auto list = [&]<class Caravan>(const char* kind) {
        for (const Action* action : running<Caravan>(country))
            if (const auto caravan = contentOf<Caravan>(*action); caravan.way == int(way))
                lines.push_back({kind, caravan.cost, action->Days, caravan.way});
    };
    list.operator()<Export>("出口"), list.operator()<Import>("进口");
    std::ranges::stable_sort(lines, {}, &CaravanLine::days);
    part<SortedList>("mCaravans").setRows(lines);
}

void TradeCountryWin::askToOpen() {
    showConfirm("陛下，我方可以与该国建立贸易关系，是否执行？", whileOpen([this] {
                    const Outcome outcome = RelationOrder{office, country}.carryOut();
                    refresh();
                    showAlert(outcome.words);
                }));
}
