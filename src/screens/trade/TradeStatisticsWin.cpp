#include "core/Text.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "kit/Curves.h"
#include "kit/Window.h"
#include "model/trade/TradeCountry.h"
#include <algorithm>

/// "贸易统计": what a year of trade with a country has cost and brought.
class TradeStatisticsWin : public Window {
  public:
    TradeStatisticsWin(CityId office, CountryId country);
    void refresh() override;

  private:
    const CountryId country;
};
template <> const bool entered<TradeStatisticsWin> = enterWindow<TradeStatisticsWin, CityId, CountryId>();

namespace {
struct Year {
    std::string caption;
    int number;
    double exports = 0, cost = 0, gain = 0, imports = 0;
};
} // namespace

static std::vector<Year> yearsOf(CountryId country) {
    std::vector<Year> years;
    for (const TradeRecordRow* record : story().getTradeCountryRecordByID(country)) {
        if (record->GameRounds <= 0) continue;
        const std::string caption = getYeartoString(record->GameRounds) + "年";
        auto year = std::ranges::find(years, caption, &Year::caption);
        if (year == years.end()) year = years.insert(year, {caption, record->GameRounds / 36});
        if (record->Mode != 1 && record->Mode != 2) continue;
        year->cost += record->Total;
        if (record->Mode == 1) year->imports += record->Total;
        else year->exports += double(record->Total) + record->Gain, year->gain += record->Gain;
    }
    std::ranges::stable_sort(years, {}, &Year::number);
    return years;
}

TradeStatisticsWin::TradeStatisticsWin(CityId, CountryId country)
    : Window("TradeStatisticsWin"), country(country) {
    closeOnBackdrop();
    part<Curves>("mYears").oneScale = true;
}

void TradeStatisticsWin::refresh() {
    if (const TradeCountry* partner = getTradeCountry(country))
        setText("mPanel", partner->Name + " · 贸易统计");
    std::vector<std::string> captions;
    std::vector<Curve> curves{
        {"出口总额"}, {"采购成本"}, {"出口利润"}, {"进口总额"}, {"贸易顺差", {}, false}};
    for (const Year& year : yearsOf(country)) {
        captions.push_back(year.caption);
        std::size_t i = 0;
        for (double value : {year.exports, year.cost, year.gain, year.imports, year.gain - year.imports})
            curves[i++].values.push_back(value);
    }
    part<Curves>("mYears").show(std::move(captions), std::move(curves));
}
