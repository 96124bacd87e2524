#include "core/Distance.h"
#include "core/GlobalConstant.h"
#include "core/Numbers.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "model/city/City.h"
#include "model/city/Harvest.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"

/// Who holds the land of a place and lives on it, how good the soil is, and what coins the people have.

static double CityExtra::*const values[] = {nullptr,
                                            nullptr,
                                            &CityExtra::household_big,
                                            &CityExtra::household_farm,
                                            &CityExtra::offical_fields,
                                            &CityExtra::private_fields,
                                            &CityExtra::earth,
                                            &CityExtra::per_food,
                                            &CityExtra::hire_fields,
                                            &CityExtra::employ_fields,
                                            &CityExtra::supervise,
                                            &CityExtra::money,
                                            &CityExtra::debit_coin,
                                            &CityExtra::credit_coin};

double City::getExtraContent(Extra key) const {
    if (key == household) return ExtraContent.household.value_or(std::ceil(0.18 * People));
    return ExtraContent.*values[key];
}
void City::addExtraContent(Extra key, double value) {
    if (std::isnan(value)) value = 0;
    if (key == earth) value = std::clamp(value, 0.5, 5.0);
    else if (key != supervise) value = std::max(0.0, value);
    if (key == household) ExtraContent.household = value;
    else ExtraContent.*values[key] = value;
    dealData();
}

/// The better people eat, the more of them leave the fields for a craft or for trade.
static double wellFed(const City& city) { return std::max(0.0, (city.ExtraContent.per_food - 2) * 0.0005); }

int City::getCityFarmer() const {
    double skill = NongYe + 1.2 * NongGeng + 0.4 * XuMu + std::cbrt(double(Area)) - getMathSQRT(getBoom());
    const double farmers = std::ceil(People * (0.5 - wellFed(*this)) * (1 + skill * 0.0001) -
                                     2 * ExtraContent.household_farm - 6 * ExtraContent.household_big);
    return std::max(0,
                    cut(std::min(farmers, People - getCityWorker() - getCityBusinessMan()))); // who is left
}
double City::getCityWorker() const {
    double skill = GongYe + 0.4 * ShangYe + GongYi + 0.6 * JianZhu + 0.4 * YiShu + getMathSQRT(getBoom());
    return std::max(0.0, std::ceil(People * (0.12 + 0.6 * wellFed(*this)) * (1 + skill * 0.0002) +
                                   3 * ExtraContent.household_farm));
}
double City::getCityBusinessMan() const {
    double skill = 0.6 * GongYe + ShangYe + 0.3 * GongYi + 0.4 * JianZhu + 0.6 * YiShu + 0.6 * KaiHua +
                   0.8 * HangHai + 0.5 * ZhiAn + 0.6 * MinSheng + 5 * getMathSQRT(getBoom());
    return std::max(0.0, std::ceil(People * (0.06 + 0.3 * wellFed(*this)) * (1 + skill * 0.0001) +
                                   10 * ExtraContent.household_big));
}
int City::getHouseHold2Offical() const {
    double households = 0;
    for (Hero* officer : story().getAllHero())
        households += officer->getExtraContent(Holding::People, CityID);
    return cut(households);
}

int City::getOfficalField() const {
    auto& land = ExtraContent;
    return std::max(0, cut(Area - land.private_fields - land.hire_fields - land.employ_fields));
}
int City::getHireFieldEnabled() const {
    return std::max(
        0, cut(double(Area) - NormalSoldier - ExtraContent.private_fields - ExtraContent.employ_fields));
}

double allotmentOf(const City& place) {
    return std::min(double(place.Area), 3 * place.getExtraContent(City::household));
}

static double twoDecimals(double value) { return std::floor(value * 100 + 0.5) / 100; }

double City::getFieldPrice() const {
    Influence* power = getInfluence();
    if (!power || Area <= 0 || power->FoodPrice <= 0 || People <= 0) return 0;
    int ripe = getCityRipe();
    double skill =
        0.5 * NongGeng + 0.5 * XuMu + NongYe + 0.2 * XueShu + 0.1 * ZongJiao + 0.3 * MinZhong + 0.2 * ZhiAn;
    double price = ExtraContent.earth * skill * 0.1 * (1 - 0.15 * ripe) * ripe * (double(People) / Area) *
                   (1 + (ExtraContent.household_big + ExtraContent.household_farm) / People) /
                   power->FoodPrice * 0.1;
    return twoDecimals(std::max(0.01, price));
}
double City::getPrice2FieldHire(int rent, double time, int foodPrice) const {
    if (foodPrice <= 0) return 0.01;
    return std::max(0.01, twoDecimals(12 * (0.8 + 0.2 * getCityRipe()) * ExtraContent.earth * rent * 0.1 *
                                      time * 0.01 / foodPrice));
}

double City::getCityPeopleDensity() const {
    double people = People, area = Area;
    for (City* near : getNearCity())
        if (near->isMatchCityLook(PlaceKind::SmallPlace)) people += near->People, area += near->Area;
    return area == 0 ? 0 : people / area;
}

void City::refreshCityEarth() {
    double soil = ExtraContent.earth;
    if (soil >= 1) return;
    double fallow = 0.05 * (double(Area) - NormalSoldier);
    if (fallow == 0) return;
    double rest = People == 0 ? 0.03 : std::min(0.03, fallow / People * (fallow / People));
    addExtraContent(earth, twoDecimals(soil + rest));
}
