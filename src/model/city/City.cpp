#include "model/city/City.h"
#include "core/Distance.h"
#include "core/GlobalConstant.h"
#include "core/Numbers.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "model/army/Army.h"
#include "model/hero/Hero.h"
#include "model/goods/Item.h"
#include "model/goods/Speciality.h"
#include "model/influence/Influence.h"
#include "model/influence/Shelter.h"
#include "model/world/AskAbove.h"
#include <algorithm>
#include <cmath>

int City::garrisonLimit(bool ofPlayer) const {
    return ofPlayer ? MAX_ARMYCOUNT : clamped(2.0 * People, 0, MAX_ARMYCOUNT);
}

void City::dealData() {
    for (auto& development : DEVELOPMENT) {
        int& value = this->*development.value;
        value = std::clamp(value, MIN_PROPERTY, MAX_PROPERTY);
    }
    ArmyCount = std::clamp(ArmyCount, 0, garrisonLimit());
    if (isOfPlayer() && NormalSoldier > MAX_NORMALSOLDIER) // who isn't needed lives among the people
        People = sum(People, NormalSoldier - MAX_NORMALSOLDIER);
    People = std::clamp(People, 0, MAX_PEOPLE);
    NormalSoldier = std::clamp(NormalSoldier, 0, MAX_NORMALSOLDIER);
    // Who leaves gives no word of his household: without bounds nobody would till the fields after some
    // years.
    ExtraContent.household_farm = std::min(ExtraContent.household_farm, std::floor(People / 8.0));
    ExtraContent.household_big = std::min(ExtraContent.household_big, std::floor(People / 100.0));
    story().changed(*this);
}

City* City::addCity() const { return story().addCity(*this); }

/// Treasures hidden in a place that is gone lie in the nearest that is searched.
static void hideElsewhere(const City& gone) {
    City* nearest = nullptr;
    auto distance = [&](const City& one) { return getLineDistance(one.nX - gone.nX, one.nY - gone.nY); };
    for (City& place : story().tCity)
        if (place.CityID != gone.CityID && isSearched(place) &&
            (!nearest || distance(place) < distance(*nearest)))
            nearest = &place;
    for (Item& treasure : story().tItem)
        if (nearest && treasure.DiscoverType == 1 && treasure.CityID == gone.CityID)
            treasure.CityID = nearest->CityID, treasure.dealData();
}
bool City::removeCity() {
    const CityId id = CityID;
    const int x = nX, y = nY;
    for (City& near : story().tCity)
        if (near.NearCity.remove(id)) near.dealData();
    hideElsewhere(*this);
    for (Speciality* goods : story().getCitySpecialityList(id, MAX_PROPERTY)) {
        passOnLoads(*goods);
        story().deleteSpeciality(goods->SpecialityID);
    }
    for (Hero* owner : story().getAllHeroList())
        if (owner->isCity2ExtraContent(id)) owner->removeCity2ExtraContent(id);
    deleteFightArmyAction();
    story().deleteCityData(id);
    if (!story().deleteCity(id)) return false;
    // Who was on the way here turns elsewhere.
    for (Army* army : story().getAllArmyList()) {
        if (army->AttackCity != id && army->TargetCity != id && army->FromCity != id &&
            army->RetreatCity != id)
            continue;
        Influence* power = army->getInfluence();
        City* home = power ? shelterFor(*power, Guest::Official, x, y) : nullptr;
        const bool lostItsWay = army->TargetCity == id;
        for (CityId ArmyFields::*place : {&ArmyFields::FromCity, &ArmyFields::RetreatCity})
            if (army->*place == id) army->*place = home ? home->CityID : CityId();
        for (CityId ArmyFields::*place : {&ArmyFields::AttackCity, &ArmyFields::TargetCity})
            if (army->*place == id) (army->*place).clear();
        army->dealData();
        if (lostItsWay) army->setRetreat(false);
    }
    return true;
}

Hero* City::Leader() const { return getHero(LeaderID); }
Influence* City::getInfluence() const { return ::getInfluence(InfluenceID); }
bool City::isOfPlayer() const { return GlobalConstant::isPlayer(InfluenceID); }
bool City::isOfOurHouse() const { return story().isOneHouse(InfluenceID, GlobalConstant::InfluenceID); }
bool City::isOfComputer() const { return InfluenceID && !isOfPlayer(); }
bool City::isMatchCityLook(int group) const { return ::isMatchCityLook(LookID, group); }

void City::setLeader(HeroId governor, bool withHoldings) {
    if (governor == LeaderID) return;
    LeaderID = governor;
    dealData();
    Hero* leader = Leader();
    if (!leader) return;
    Influence* power = getInfluence();
    leader->setHistory2Offical(story().nGameRounds, power ? power->InfluenceName : "无",
                               "任" + Name + "太守");
    if (withHoldings) leader->addExtraContent2CityLeader(*this);
}
void City::removeLeader() { setLeader({}); }

void City::setDevelopment(DevelopmentId plan) {
    if (plan == DevelopmentID) return;
    DevelopmentID = plan;
    dealData();
}
void City::setRecruitSoldier(bool on) {
    isRecruitSoldier = on;
    dealData();
}
void City::setModifyTax(bool on) {
    isModifyTax = on;
    dealData();
}
void City::updateCityTax(int rate) {
    Tax = rate;
    setModifyTax();
}
/// Nothing in the game calls it.
void City::setVisable(bool on) {
    if (!on) LevelID = getLevelStringName(-1);
    else if (isLevel(-1)) LevelID = getLevelStringName(0);
}

void City::recoverHurtSoldier() {
    int level = getValue2Level();
    if (HurtSoldier <= 0 || level == 0) return;
    int healed = std::min(HurtSoldier, level * 500 + YiXue * 50);
    takeSoldiers(healed);
    HurtSoldier -= healed;
    dealData();
}
void City::takeSoldiers(int men) {
    const int fit = std::clamp(garrisonLimit() - ArmyCount, 0, men),
              listed = std::clamp(MAX_NORMALSOLDIER - NormalSoldier, 0, men - fit);
    ArmyCount += fit, NormalSoldier += listed;
    People = sum(People, men - fit - listed);
}
