#include "core/Random.h"
#include "data/StoryInfo.h"
#include "data/Which.h"
#include "model/army/Army.h"
#include "model/city/City.h"
#include "model/goods/Item.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include "data/Lookup.h"
#include "data/codes/Armies.h"
#include "data/codes/Places.h"
#include <algorithm>

/// Who and what belongs to a power.

Cities Influence::getCityList(int kind) const {
    return kind ? story().getInfluenceCity(InfluenceID, kind) : story().getInfluenceCity(InfluenceID);
}
Heroes Influence::getHeroList() const { return story().getHeroList(InfluenceID); }
/// Nothing in the game calls it.
Heroes Influence::getNoOffical() const { return getHeroList(); }
Heroes Influence::getOffical() const { return story().getOfficalList(InfluenceID); }
Heroes Influence::getInfluenceArmyOtherHeroList() const { return story().getAllArmyOtherHero(InfluenceID); }
/// Nothing in the game calls it.
Heroes Influence::getInfluenceOutSideHeroList() const {
    return which(story().getAllOtherHero_NoArmy_NoLeader(InfluenceID), [](Hero& h) { return !h.Position; });
}
Heroes Influence::getAllPrisoner() const { return story().getHeroByPrisonerByInfluence(InfluenceID); }
Heroes Influence::getAllSimpleHeroAndPrisoner() const {
    return story().getSimpleHeroAndPrisonerByInfluence(InfluenceID, CultureID);
}
Armies Influence::getArmyList() const { return story().getInfluenceArmyList(InfluenceID); }
Armies Influence::getInfluenceOutSideArmyList() const { return story().getInfluenceArmyOutList(InfluenceID); }
Items Influence::getItemList() const { return story().getInfluenceItemList(InfluenceID); }

// The ruler's family

Heroes Influence::getLeaderWife() const {
    Hero* ruler = Leader();
    return ruler && ruler->Sex == "男" ? story().getHeroWife(LeaderID) : Heroes();
}
Heroes Influence::getLeaderFamily() const {
    Hero* ruler = Leader();
    if (!ruler) return {};
    Heroes family = ruler->Sex == "男" ? story().getHeroWife(LeaderID) : story().getHeroHusband(LeaderID);
    auto add = [&](const Heroes& more) { family.insert(family.end(), more.begin(), more.end()); };
    if (Hero* father = getHero(ruler->ParentID)) add({father}), add(story().getHeroBrother(father->HeroID));
    if (Hero* mother = getHero(ruler->MotherID)) add({mother});
    add(ruler->getHeroChildren());
    return family;
}
Heroes Influence::getInfluenceChildren() const {
    return which(story().getAllChildren(), [this](Hero& child) {
        Hero* father = getHero(child.ParentID);
        return child.Sex == "男" && father && father->InfluenceID == InfluenceID;
    });
}
/// Nothing in the game calls it.
Heroes Influence::getChildrenInLaw() const {
    Hero* ruler = Leader();
    if (!ruler || ruler->Sex != "男") return {};
    return which(getOffical(), [&](Hero& h) {
        const int age = h.getHeroAge();
        return h.Sex == "男" && age >= 18 && age <= 25 && ruler->getHeroAge() - age > 15 &&
               std::abs(h.Friendly - ruler->Friendly) < 50 && !h.ParentID && h.getHeroChildren().empty() &&
               story().getHeroWife(h.HeroID).empty();
    });
}

// Seats and regions

City* Influence::getCapital() const {
    Hero* ruler = Leader();
    if (!ruler) return nullptr;
    City* seat = getCity(ruler->Position);
    if (seat && seat->isMatchCityLook(PlaceKind::RegularCity)) return seat;
    // While he is in the field his largest city waits for him: whoever asks twice gets the same answer.
    const Cities cities = getCityList(PlaceKind::RegularCity);
    return cities.empty() ? nullptr
                          : *std::ranges::max_element(cities, {}, [](City* city) { return city->People; });
}

static void addOnce(std::vector<AreaId>& areas, AreaId area) {
    if (std::find(areas.begin(), areas.end(), area) == areas.end()) areas.push_back(area);
}
std::vector<AreaId> Influence::getInfluenceArea() const {
    std::vector<AreaId> areas;
    for (City* city : getCityList(PlaceKind::TerritorialPlace))
        if (city->AreaID) addOnce(areas, city->AreaID);
    return areas;
}
std::vector<AreaId> Influence::getWholeArea() const {
    std::vector<AreaId> areas = getInfluenceArea();
    std::erase_if(areas, [this](AreaId area) { return !story().isOwnAreaByInfluence(area, InfluenceID); });
    return areas;
}
std::vector<AreaId> Influence::getArea2Capital() const {
    std::vector<AreaId> areas;
    for (City* city : getCityList(PlaceKind::AnyCity))
        if (city->LevelID == level::Capital) addOnce(areas, city->AreaID);
    return areas;
}

// Places that serve trade

template <class Test> static City* first(const Cities& cities, Test test) {
    for (City* city : cities)
        if (test(*city)) return city;
    return nullptr;
}
static bool any(City&) { return true; }
City* Influence::getTradeLandCity() const { return first(getCityList(PlaceKind::LandTradePlace), any); }
City* Influence::getTradeWaterCity() const { return first(getCityList(PlaceKind::SeaTradePlace), any); }
City* Influence::getAddBoatTargetCity() const {
    return first(randomSort(getCityList(PlaceKind::BoatCity)),
                 [](City& c) { return c.isBoatStyle(boat::Gunship); });
}
City* Influence::getTargetCity2Speciality(const std::string& goods) const {
    return first(randomSort(getCityList()), [&](City& c) { return c.isHaveSpecialityByName(goods); });
}
std::map<std::string, int> Influence::getStore2Station() const {
    std::map<std::string, int> stock;
    for (City* station : getCityList(PlaceKind::Station))
        for (auto& goods : station->Store.goods) stock[goods.name] += goods.count;
    return stock;
}
