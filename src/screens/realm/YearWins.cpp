#include "data/Lookup.h"
#include "kit/CityColumns.h"
#include "kit/Curves.h"
#include "kit/Window.h"
#include "model/city/City.h"
#include "model/influence/Influence.h"
#include "screens/realm/CityYears.h"
#include "screens/realm/Lead.h"

using namespace stage;

/// A power's people, economy and trade through the years.
class EconomyStatisticsWin : public Window {
  public:
    explicit EconomyStatisticsWin(InfluenceId power);
    void refresh() override;

  protected:
    InfluenceId power;
};

/// The same, to choose a year from.
class CityDataSelectYearWin : public EconomyStatisticsWin {
  public:
    CityDataSelectYearWin(InfluenceId power, std::function<void(int year)> then);
};

/// "城市数据": the places of a power as one year's records have them.
class InfluenceCityDataWin : public Window {
  public:
    explicit InfluenceCityDataWin(InfluenceId power);
    void refresh() override;

  private:
    InfluenceId power;
    std::optional<int> year; ///< none: the latest
};

template <> const bool entered<EconomyStatisticsWin> = enterWindow<EconomyStatisticsWin, InfluenceId>();
template <>
const bool entered<CityDataSelectYearWin> =
    enterWindow<CityDataSelectYearWin, InfluenceId, std::function<void(int)>>({}, [] {
        return &openWindow<CityDataSelectYearWin>(GlobalConstant::InfluenceID, [](int) {});
    });
template <> const bool entered<InfluenceCityDataWin> = enterWindow<InfluenceCityDataWin, InfluenceId>();

EconomyStatisticsWin::EconomyStatisticsWin(InfluenceId id) : Window("EconomyStatisticsWin"), power(id) {}

void EconomyStatisticsWin::refresh() {
    const Influence* owner = getInfluence(power);
    if (owner) setText("mPanel", owner->InfluenceName + " · 历年经济");
    std::vector<std::string> years;
    std::vector<Curve> curves{{"人口"}, {"经济总量"}, {"贸易总量"}};
    const auto totals = yearTotals(power);
    for (auto year = totals.rbegin(); year != totals.rend(); ++year) {
        years.push_back(year->caption);
        curves[0].values.push_back(year->people);
        curves[1].values.push_back(year->economy);
        curves[2].values.push_back(year->trade);
    }
    part<Curves>("mYears").show(std::move(years), std::move(curves));
}

CityDataSelectYearWin::CityDataSelectYearWin(InfluenceId id, std::function<void(int)> then)
    : EconomyStatisticsWin(id) {
    part<Curves>("mYears").onYear([this, then = std::move(then)](int index) {
        const auto totals = yearTotals(power);
        auto next = then;
        close();
        if (index < int(totals.size())) next(totals[totals.size() - 1 - std::size_t(index)].year);
    });
}

InfluenceCityDataWin::InfluenceCityDataWin(InfluenceId id) : Window("InfluenceCityDataWin"), power(id) {
    using Line = CityYearLine;
    std::vector<Column<Line>> columns;
    for (auto& column : cityColumns("名称 类型 人口")) // as they are today
        columns.push_back({column.title, column.width,
                           [cell = column.cell](const Line& line) {
                               const City* city = getCity(line.city);
                               return city ? cell(*city) : Cell("");
                           },
                           nullptr, column.right});
    columns.insert(columns.end() - 1, {"等级", 130, [](const Line& line) {
                                           const City* city = getCity(line.city);
                                           return city ? Cell(city->getLevelName(), city->getValue2Level())
                                                       : Cell("");
                                       }});
    static constexpr std::pair<const char*, double Line::*> figures[] = {{"经济总量", &Line::economy},
                                                                         {"贸易总量", &Line::trade},
                                                                         {"消费总量", &Line::use},
                                                                         {"财政收入", &Line::tax},
                                                                         {"生产能力", &Line::production}};
    for (auto& [caption, value] : figures)
        columns.push_back(
            {caption, 180, [value = value](const Line& line) { return Cell(line.*value); }, nullptr, true});
    auto& list = part<SortedList>("mList");
    list.setColumns(columns);
    list.sortBy(0), list.sortBy(0);
    list.onRow<Line>([](Line& line) {
        if (City* city = getCity(line.city)) showPlace(*city);
    });
    onClick("mYear", [this] {
        openWindow<CityDataSelectYearWin>(power, whileOpen([this](int chosen) {
                                              year = chosen;
                                              refresh();
                                          }));
    });
    onClick("mCities", [this] { switchTo(*this, "InfluenceCityWin"); });
    onClick("mRanks", [this] { switchTo(*this, "CityRankWin"); });
}

void InfluenceCityDataWin::refresh() {
    const auto totals = yearTotals(power);
    if (!year && !totals.empty()) year = totals.front().year;
    for (auto& total : totals)
        if (total.year == year) setText("txtYear", total.caption);
    part<SortedList>("mList").setRows(year ? cityYear(power, *year) : std::vector<CityYearLine>());
}
