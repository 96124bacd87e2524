#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "kit/Curves.h"
#include "kit/Window.h"
#include "model/city/City.h"

/// "统计": what the yearly records say of a place.
class CityDataWin : public Window {
  public:
    explicit CityDataWin(CityId city) : Window("CityDataWin"), city(city) {}
    void refresh() override;

  private:
    CityId city;
};
template <> const bool entered<CityDataWin> = enterWindow<CityDataWin, CityId>();

void CityDataWin::refresh() {
    const City* place = getCity(city);
    if (!place) return close();
    setText("mPanel", place->Name + " · 统计");
    std::vector<std::string> years;
    std::vector<Curve> curves{{"人口"}, {"税赋"}, {"农业总产值"}, {"生产"}};
    const CityYears& all = story().getCityData(city);
    for (auto& [number, kept] : all.years)
        if (const CityYear* year = all.of(number); year && !year->year.empty()) { // closed at its end
            years.push_back(year->year + "年");
            const double figures[] = {double(year->people), year->tax_value, year->food_value,
                                      year->production};
            for (std::size_t i = 0; i < curves.size(); ++i) curves[i].values.push_back(figures[i]);
        }
    part<Curves>("mYears").show(std::move(years), std::move(curves));
}
