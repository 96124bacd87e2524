#include "core/Id.h"
#include "data/Lookup.h"
#include "kit/Figures.h"
#include "kit/Window.h"
#include "model/city/City.h"
#include <algorithm>
#include <cmath>

using namespace stage;

/// "民户构成": what the people of a place do, how rich its farmers are, and whose the land is.
class InfluenceCivilianInformationWin : public Window {
  public:
    explicit InfluenceCivilianInformationWin(CityId city);
};

template <>
const bool entered<InfluenceCivilianInformationWin> =
    enterWindow<InfluenceCivilianInformationWin, CityId>({"民户构成", nullptr, windows::Places::All});

/// One decimal, and none where it is 0: "12.5%", "25%".
static std::string percent(double share) {
    int tenths = std::max(0, int(std::round(share * 10))); // rounded shares may leave the last a little less
    return std::to_string(tenths / 10) + (tenths % 10 ? "." + std::to_string(tenths % 10) : "") + "%";
}

InfluenceCivilianInformationWin::InfluenceCivilianInformationWin(CityId id)
    : Window("InfluenceCivilianInformationWin") {
    closeOnBackdrop();
    const City* place = getCity(id);
    if (!place) return;
    setText("mPanel", place->Name + " · 民户构成");

    struct Row {
        const char* caption;
        double count;
    };
    /// What is missing to a whole of 100 goes to the last row, if it takes the rest.
    auto fill = [this](const char* name, const std::vector<Row>& rows, double whole,
                       bool lastTakesRest = false) {
        std::vector<Figure> figures;
        double left = 100;
        for (auto& row : rows) {
            double share = whole > 0 ? std::round(row.count / whole * 1000) / 10 : 0;
            if (lastTakesRest && &row == &rows.back()) share = whole > 0 ? left : 0;
            left -= share;
            figures.push_back({row.caption, std::to_string(std::int64_t(row.count)),
                               whole > 0 ? percent(share) : "0", true, std::clamp(share, 0.0, 100.0), 100});
        }
        showFigures(part<Box>(name), figures, 1, 1);
    };
    double farmers = place->getCityFarmer(), craftsmen = place->getCityWorker(),
           merchants = place->getCityBusinessMan(), known = farmers + craftsmen + merchants;
    fill("mWork",
         {{"农民", farmers},
          {"工匠", craftsmen},
          {"商贾", merchants},
          {"其他", std::max(0.0, place->People - known)}},
         std::max<double>(place->People, known), true);
    std::vector<Row> houses{{"官户", double(place->getHouseHold2Offical())},
                            {"大户", place->getExtraContent(City::household_big)},
                            {"农户", place->getExtraContent(City::household)},
                            {"佃户", place->getExtraContent(City::household_farm)}};
    fill("mWealth", houses, houses[0].count + houses[1].count + houses[2].count + houses[3].count);
    fill("mLand",
         {{"官田", double(place->getOfficalField())},
          {"私田", place->getExtraContent(City::private_fields)},
          {"租田", place->getExtraContent(City::hire_fields)},
          {"雇田", place->getExtraContent(City::employ_fields)}},
         place->Area);
}
