#include "core/Random.h"
#include "data/Lists.h"
#include "data/codes/People.h"
#include <set>
#include <unordered_set>

// Two places that are none: "C0" holds the templates of what a place can gain, "X0" what the court can
// encourage.
static const CityId TEMPLATES("C0"), ENCOURAGED("X0");

/// Nothing in the game calls it.
Specialities StoryInfo::getAllCitySpecialityList() const { return all(tCitySpeciality); }
Specialities StoryInfo::getAllCitySpecialityList2() const {
    return which(tCitySpeciality,
                 [](Speciality& g) { return g.CityID != TEMPLATES && g.CityID != ENCOURAGED; });
}
Specialities StoryInfo::getNewCitySpecialityList() const {
    return lists->goods.under(Lists::goodsCity, TEMPLATES.key());
}
Specialities StoryInfo::getNewCitySpecialityList2Stratagem() const {
    return lists->goods.under(Lists::goodsCity, ENCOURAGED.key());
}
Speciality* StoryInfo::getNewCitySpeciality(const std::string& name) const {
    if (!name.empty())
        for (Speciality* goods : lists->goods.under(Lists::goodsCity, TEMPLATES.key()))
            if (goods->Name == name) return goods;
    return nullptr;
}
Specialities StoryInfo::getCitySpecialityList(CityId city, int industry) const {
    return which(lists->goods.under(Lists::goodsCity, city.key()),
                 [=](Speciality& g) { return g.Upgrade <= industry; });
}

static City* placeOf(const StoryInfo& story, const Speciality& goods, InfluenceId power) {
    City* city = story.getCity(goods.CityID);
    return city && city->InfluenceID == power && city->GongYe >= goods.Upgrade ? city : nullptr;
}
Specialities StoryInfo::getCitySpecialityByName(InfluenceId power, const std::string& name) const {
    return which(lists->goods.under(Lists::goodsName, keyOf(name)),
                 [&](Speciality& g) { return g.Name == name && placeOf(*this, g, power); });
}
StoryInfo::Stock StoryInfo::getCitySpecialityCountByName(InfluenceId power,
                                                         const std::vector<std::string>& names) const {
    Stock stock;
    for (auto& name : names) {
        int& count = stock[name] = 0;
        for (Speciality* goods : getCitySpecialityByName(power, name)) count += goods->Count;
    }
    return stock;
}
/// Nothing in the game calls it.
StoryInfo::Stock StoryInfo::getOfficalSpecialityCountByName(InfluenceId power,
                                                            const std::vector<std::string>& names) const {
    Stock stock;
    for (auto& name : names) {
        int& count = stock[name] = 0;
        for (Speciality* goods : getCitySpecialityByName(power, name))
            if (isMatchCityLook(getCity(goods->CityID)->LookID, PlaceKind::StateWork)) count += goods->Count;
    }
    return stock;
}
StoryInfo::Stock StoryInfo::getInfluenceResource(InfluenceId power) const {
    Stock stock;
    for (City* city : lists->citiesOf(power))
        for (Speciality* goods : lists->goods.under(Lists::goodsCity, city->CityID.key()))
            if (city->GongYe >= goods->Upgrade && !goods->Name.empty()) stock[goods->Name] += goods->Count;
    return stock;
}
Cities StoryInfo::getCity2SpecialityByName(const std::string& name) const {
    Cities result;
    std::unordered_set<City*> taken;
    for (Speciality* goods : lists->goods.under(Lists::goodsName, keyOf(name)))
        if (City* city = getCity(goods->CityID); goods->Name == name && city && taken.insert(city).second)
            result.push_back(city);
    return result;
}

// Treasures

/// Does he carry it where things of this kind belong? Without a kind, anywhere.
static bool carries(const Hero& h, ItemId item, ItemStyleId kind = {}) {
    return ((!kind || kind == treasure::BookOfWar) && h.BingShu == item) ||
           ((!kind || kind == treasure::Weapon) && h.BingQi == item) ||
           ((!kind || kind == treasure::Classic) && h.JingShu == item) ||
           ((!kind || kind == treasure::History) && h.ShiShu == item) ||
           ((!kind || kind == treasure::Object) && (h.WuPin1 == item || h.WuPin2 == item));
}

Items StoryInfo::getInfluenceItemList(InfluenceId power) const {
    return which(lists->items.under(Lists::itemPower, power.key()),
                 [](Item& i) { return i.DiscoverType == 0; });
}
Items StoryInfo::getItemList(ItemStyleId kind) const {
    return which(lists->items.under(Lists::itemStyle, kind.key()), [](Item& i) { return i.isShow > 0; });
}
/// Nothing in the game calls it.
Items StoryInfo::getAllItemList(ItemStyleId kind) const {
    return lists->items.under(Lists::itemStyle, kind.key());
}
Items StoryInfo::getAllItemList2(ItemStyleId kind) const {
    return which(lists->items.under(Lists::itemStyle, kind.key()),
                 [](Item& i) { return i.DiscoverType != 3; });
}
Items StoryInfo::getItemListWithoutHero(InfluenceId power) const {
    const Heroes& people = lists->heroesOf(power);
    return which(lists->items.under(Lists::itemPower, power.key()), [&](Item& i) {
        return std::none_of(people.begin(), people.end(), [&](Hero* h) { return carries(*h, i.ItemID); });
    });
}
/// Nothing in the game calls it.
Items StoryInfo::getBingShuListWithoutHero(InfluenceId power, ItemStyleId kind) const {
    const Heroes& people = lists->heroesOf(power);
    return which(lists->items.under(Lists::itemPower, power.key()), [&](Item& i) {
        return i.StyleID == kind && std::none_of(people.begin(), people.end(), [&](Hero* h) {
                   return kind && carries(*h, i.ItemID, kind);
               });
    });
}
Heroes StoryInfo::isSetItem2Hero(ItemId item) const {
    return item ? which(tHero, [=](Hero& h) { return carries(h, item); }) : Heroes();
}
Hero* StoryInfo::getItemFromHero(ItemId item, ItemStyleId kind) const {
    if (item && kind)
        for (Hero& hero : tHero)
            if (carries(hero, item, kind)) return &hero;
    return nullptr;
}
Items StoryInfo::getItemCityInside(CityId city) const {
    return randomSort(which(lists->items.under(Lists::itemCity, city.key()),
                            [](Item& i) { return i.isShow == 0 && i.DiscoverType == 1; }));
}
Items StoryInfo::getAllItemCityInside() const {
    return randomSort(which(tItem, [](Item& i) { return i.isShow == 0 && i.DiscoverType == 1; }));
}
Items StoryInfo::getItemCityOutside(int minX, int minY, int maxX, int maxY) const {
    return randomSort(which(tItem, [=](Item& i) {
        return i.isShow == 0 && i.DiscoverType == 2 && i.PositionX >= minX && i.PositionX <= maxX &&
               i.PositionY >= minY && i.PositionY <= maxY;
    }));
}
Items StoryInfo::getItem4TradeGift() const {
    return which(tItem, [](Item& i) { return i.DiscoverType == 3; });
}
