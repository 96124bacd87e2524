#include "core/Numbers.h"
#include "core/Text.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"

/// What is written down of a place, year by year, and the player's bookmarks.

void City::setCityData() {
    CityYear& year = story().editCityYear(CityID, story().nGameYear);
    Influence* power = getInfluence();
    Hero* governor = Leader();
    int price = getFoodPrice();
    year.year = getYeartoString(story().nGameRounds);
    year.influence_id = InfluenceID;
    year.influence_name = power ? power->InfluenceName : "";
    year.leader_id = LeaderID;
    year.leader_name = governor ? governor->getFullName() : "";
    year.leader_icon = governor ? governor->ThumbPath : "";
    year.level = LevelID;
    year.area = Area, year.people = People, year.tax = Tax, year.normal_soldier = NormalSoldier;
    // In the order of DEVELOPMENT.
    static constexpr int CityYear::*values[20] = {
        &CityYear::nonggeng,  &CityYear::xumu,   &CityYear::gongyi,   &CityYear::junshi,
        &CityYear::wuqi,      &CityYear::yishu,  &CityYear::jianzhu,  &CityYear::xueshu,
        &CityYear::zongjiao,  &CityYear::kaihua, &CityYear::hanghai,  &CityYear::yixue,
        &CityYear::minzhong,  &CityYear::nongye, &CityYear::gongye,   &CityYear::shangye,
        &CityYear::chengfang, &CityYear::zhian,  &CityYear::minsheng, &CityYear::shengyu};
    for (int i = 0; i < 20; ++i) year.*values[i] = this->*DEVELOPMENT[i].value;
    year.foodprice = price;
    year.boom = getBoom();
    year.production = getCityProduceValue();
    std::vector<std::string> titles;
    for (auto& number : split(DefaultSpecialArmyIcon, ','))
        if (const char* title = getCityTitleName(std::atoi(number.c_str())); *title) titles.push_back(title);
    year.title = join(titles, ",");
    year.fund = getFund4BusinessTeam();
    year.tax_value = 12 * (isMatchCityLook(PlaceKind::PortOrPass) ? getBusinessValue() : getCityPerTax());
    year.food_value = getFoodProduce();
    year.use_speciality += std::trunc(People * 2.0 / price) + 12 * getCityPerWithoutTax();
}
void City::setCityData2UseMoney(double amount) {
    story().editCityYear(CityID, story().nGameYear).build_money += amount;
}
void City::setCityData2UseSpeciality(double amount) {
    story().editCityYear(CityID, story().nGameYear).use_speciality += amount;
}

bool City::isGetPosition() const { return story().config().StoryOpenning.markedCities.has(CityID); }
void City::setGetPosition(bool on) {
    auto& marked = story().config().StoryOpenning.markedCities;
    if (on) marked.add(CityID);
    else marked.remove(CityID);
}
