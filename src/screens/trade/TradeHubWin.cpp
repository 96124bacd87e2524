#include "core/Text.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "kit/Window.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include "model/orders/GovernorOrder.h"
#include "model/trade/TradeActions.h"
#include "screens/trade/OrderRow.h"
#include "screens/trade/TradeMap.h"

using namespace stage;

/// The panel of an office of far trade, by land or by sea: the world with its countries, and one line that
/// says what can be done next.
class TradeHubWin : public Window {
  public:
    explicit TradeHubWin(CityId office);
    void refresh() override;

  private:
    void advise(const City& here);
    void propose(const std::string& text, const char* button = "", std::function<void()> action = nullptr);
    const CityId office;
    TradeMap* map;
    std::optional<OrderRow> orders;
    std::function<void()> proposed;
};
template <>
const bool entered<TradeHubWin> = [] {
    enterWindow<TradeHubWin, CityId>();
    for (const char* name : {"LandTradeAffairWin", "WaterTradeAffairWin"})
        windows::enter(name, {{typeid(CityId)}, [](const void* const* arguments) {
                                  return &openWindow<TradeHubWin>(*static_cast<const CityId*>(arguments[0]));
                              }});
    return true;
}();

static const windows::Captions landOrders = "设节度使 军事战略 商队管理 外贸管理 人事任命 详情 周边 基建拨款";
static const windows::Captions seaOrders = "设提举使 军事战略 商队管理 外贸管理 人事任命 详情 周边 基建拨款";

TradeHubWin::TradeHubWin(CityId id) : Window("TradeHubWin"), office(id) {
    closeOnBackdrop();
    const City* here = getCity(office);
    const TradeWay way = here ? wayOf(*here) : TradeWay::None;
    map = &part<Box>("mMap").add<TradeMap>(way);
    map->tapped = [this](CountryId country) { windows::open("TradeCountryWin", office, country); };
    orders.emplace(part<Box>("mOrders"), office, way == TradeWay::Sea ? seaOrders : landOrders,
                   std::map<std::string, OrderRow::Other>{
                       {"军事战略", {"部队管理"}},
                       {"基建拨款", {"基建"}},
                       {"详情", {"详情", [this] { windows::open("CityDetailsWin", office); }}}});
    onClick("mNext", [this] {
        if (auto action = proposed) action();
    });
}

void TradeHubWin::refresh() {
    const City* here = getCity(office);
    if (!here) return close();
    const Influence* owner = here->getInfluence();
    setText("mPanel", here->Name + " · " + here->getCityLookName());
    part<Panel>("mPanel").setSeal(owner ? owner->FlagName : "");
    map->refresh();
    orders->refresh();
    advise(*here);
}

void TradeHubWin::propose(const std::string& text, const char* button, std::function<void()> action) {
    setText("txtAdvice", text);
    setShown("mNext", bool(action));
    setText("mNext", button);
    proposed = std::move(action);
}

/// Somebody at the head, a country that will trade, a caravan there, then the next country.
void TradeHubWin::advise(const City& here) {
    const TradeWay way = wayOf(here);
    if (!here.isOfPlayer()) return propose("此地不归我方管辖。");
    const Hero* coming = GovernorOrder::onHisWay(here);
    if (!here.Leader() && !coming)
        return propose("商队由" + std::string(headOf(way)) + "率领，此职尚且空缺。", "任命",
                       [this] { windows::open("SetTradeLeaderWin", office); });
    // By land the west comes before the southern seas, though their coast is nearer.
    auto away = [&](const TradeCountry& one) {
        const int days = one.daysBy(way);
        return std::pair(days > std::min(one.LandDays, one.WaterDays), days);
    };
    auto nearest = [&](auto fits) { // of those to whom no other office of ours has a faster road
        const TradeCountry* found = nullptr;
        for (const TradeCountry* one : story().getTradeCountryList())
            if (fits(*one) && one->fasterWay(*here.getInfluence()) == way &&
                (!found || away(*one) < away(*found)))
                found = one;
        return found;
    };
    auto reach = [&](const TradeCountry& country) {
        return (way == TradeWay::Sea ? "走海路" : "走陆路") + std::to_string(country.daysBy(way)) + "日可到";
    };
    if (auto* idle = nearest([&](const TradeCountry& one) {
            return here.Leader() && one.isFriendly > 0 && one.exportWay() == TradeWay::None;
        }))
        return propose(idle->Name + "已与我国通商，" + reach(*idle) + "，还没有派出商队。", "派遣商队",
                       [this, id = idle->CountryID] { windows::open("InfluenceTradeTeamWin", office, id); });
    if (auto* open =
            nearest([](const TradeCountry& one) { return one.isFriendly <= 0 && one.closed().empty(); }))
        return propose(open->Name + "愿意与我国通商，" + reach(*open) + "。", "查看",
                       [this, id = open->CountryID] { windows::open("TradeCountryWin", office, id); });
    if (!here.Leader()) return propose(coming->getFullName() + "正在赴任途中，到任后即可派遣商队。");
    const auto gain = double(story().getTradeGain2Year(story().nGameRounds / 36));
    propose("各国的贸易按订单往来，今年出口获利" + doNumber(gain, 2, "两") + "。点地图上的旗帜查看各国。");
}
