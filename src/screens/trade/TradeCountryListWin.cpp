#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "kit/SortedList.h"
#include "kit/Window.h"
#include "model/city/City.h"
#include "model/trade/TradeActions.h"
#include "model/trade/TradeCountry.h"
#include <algorithm>

/// "外贸管理": all foreign countries, as an office reaches them. A tap opens the country's sheet.
class TradeCountryListWin : public Window {
  public:
    explicit TradeCountryListWin(CityId office);
    void refresh() override;

  private:
    const CityId office;
};
template <> const bool entered<TradeCountryListWin> = enterWindow<TradeCountryListWin, CityId>({"外贸管理"});

static Cell relation(const TradeCountry& country) {
    const std::string closed = country.closed();
    Cell cell = country.isFriendly > 0 ? Cell("已通商", 1)
                : closed.empty()       ? Cell("可以通商", 2)
                                       : Cell(closed, 0);
    if (cell.order == 2.0) cell.color = "seal"; // the thing to do now
    if (cell.order == 1.0) cell.color = "jade";
    return cell;
}
static std::string ordered(const TradeCountry& country) {
    const auto goods = country.sold().value_or(std::vector<ForeignGood>());
    const bool out = country.exportWay() != TradeWay::None,
               in = std::ranges::any_of(goods, [](const ForeignGood&good) { return good.ordered > 0; });
    return out && in ? "出口、进口" : out ? "出口" : in ? "进口" : "－";
}
/// The next caravan that arrives.
static Cell underWay(const TradeCountry& country) {
    std::string text;
    int least = 1 << 30;
    auto add = [&](const char* kind, const std::vector<Action*>& caravans) {
        for (const Action* caravan : caravans) {
            text += (text.empty() ? "" : "，") + std::string(kind) + std::to_string(caravan->Days) + "日";
            least = std::min(least, caravan->Days);
        }
    };
    add("出口", running<Export>(country.CountryID)), add("进口", running<Import>(country.CountryID));
    return Cell(text.empty() ? "－" : text, least);
}
static double gainThisYear(const TradeCountry& country) {
    double gain = 0;
    for (const TradeRecordRow* record : story().getTradeCountryRecordByID(country.CountryID))
        if (record->GameRounds / 36 == story().nGameRounds / 36) gain += record->Gain;
    return gain;
}

TradeCountryListWin::TradeCountryListWin(CityId id) : Window("TradeCountryListWin"), office(id) {
    auto& list = part<SortedList>("mList");
    auto way = [id] {
        const City* here = getCity(id);
        return here ? wayOf(*here) : TradeWay::None;
    };
    list.setColumns<TradeCountry>(
        {{"国家", 140, [](const TradeCountry& c) { return Cell(c.Name); }},
         {"贸易关系", 0, relation},
         {"友好", 100, [](const TradeCountry& c) { return Cell(c.Friendly); }, nullptr, true},
         {"状态", 100, [](const TradeCountry& c) { return Cell(c.getEventName()); }},
         {"路程", 120,
          [way](const TradeCountry& c) {
              const int days = c.daysBy(way());
              return Cell(std::to_string(days) + "日", days);
          },
          nullptr, true},
         {"订单", 190, [](const TradeCountry& c) { return Cell(ordered(c)); }},
         {"在途", 300, underWay},
         {"今年获利", 170, [](const TradeCountry& c) { return Cell(gainThisYear(c)); }, nullptr, true}});
    list.onRow<TradeCountry>(
        [id](TradeCountry& country) { windows::open("TradeCountryWin", id, country.CountryID); });
}

/// First with whom trade can begin, then with whom we trade, the nearest first.
void TradeCountryListWin::refresh() {
    const City* here = getCity(office);
    if (!here) return close();
    auto all = story().getTradeCountryList();
    std::ranges::stable_sort(all, {}, [way = wayOf(*here)](const TradeCountry* country) {
        const int group = country->isFriendly > 0 ? 1 : country->closed().empty() ? 0 : 2;
        return std::pair(group, country->daysBy(way));
    });
    part<SortedList>("mList").setRows(all);
}
