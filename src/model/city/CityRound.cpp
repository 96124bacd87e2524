#include "core/Distance.h"
#include "core/GlobalConstant.h"
#include "core/Member.h"
#include "core/Numbers.h"
#include "core/Random.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "data/Which.h"
#include "data/codes/Places.h"
#include "model/army/Army.h"
#include "model/city/Ambition.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"
#include "model/goods/Speciality.h"
#include "model/influence/Announce.h"
#include "model/influence/Influence.h"
#include "model/world/AskAbove.h"
#include "model/world/World.h"
#include <map>

/// What each round, month or season brings to a place: goods, a governor, new people, and the gifts of
/// special places.

double City::getCityProduceValue() const {
    bool city = isMatchCityLook(PlaceKind::AnyCity) || isMatchCityLook(PlaceKind::TownLook) ||
                isMatchCityLook(PlaceKind::VillageLook) || isMatchCityLook(PlaceKind::Port);
    if (!city && !isMatchCityLook(PlaceKind::SecondFormulaPlace)) return 0;
    double skill = GongYe + GongYi + YiShu / 2.0 + XueShu / 2.0 + ShangYe / 2.0 + ShengYu;
    double kept = 1 - Tax / 100.0, kinds = double(getCitySpeciality().size()) + 1;
    if (city)
        return std::floor(skill * kept * std::sqrt(1 + getCityWorker()) *
                          std::cbrt(1 + getCityBusinessMan() + getBoom()) * 0.01 / kinds);
    double hands = People <= 20000 ? People : 20000 + cut(10 * getMathSQRT(People));
    return std::floor(skill * kept * hands * 0.1 * std::cbrt(1 + getBoom()) * 0.01 / kinds);
}

City::Surplus City::surplusOf(const Speciality& goods, int made) const {
    if (made <= 0) return {};
    const double value = double(goods.Buy) * made;
    if (isMatchCityLook(PlaceKind::StateWork)) {
        const Influence* power = getInfluence();
        if (!power) return {};
        if (!isFood(goods.Name)) return {.market = made};
        return {.grain = power->FoodPrice > 0 ? std::floor(value / power->FoodPrice) : 0};
    }
    if (!isOfPlayer() || !(isMatchCityLook(PlaceKind::AnyCity) || isMatchCityLook(PlaceKind::SmallPlace)))
        return {};
    const bool coinMetal = goods.Name == "金矿" || goods.Name == "银矿" || goods.Name == "铜矿";
    return {.coins = coinMetal ? value : std::floor(value * 0.5)};
}
static void useSurplus(City& city, const Speciality& goods, int made) {
    const City::Surplus use = city.surplusOf(goods, made);
    if (use.market > 0) {
        City::addSpeciality2Store(city.Store, goods.Name, use.market, goods.Sell);
        city.dealData();
    }
    if (use.grain > 0) {
        city.getInfluence()->setFood(use.grain);
        city.setCityData2UseSpeciality(double(made) * goods.Buy);
        if (city.isOfPlayer() && GlobalConstant::world)
            GlobalConstant::world->addUseFood("resourcefull", use.grain);
    }
    if (use.coins > 0) city.addExtraContent(City::money, city.getExtraContent(City::money) + use.coins);
}

void City::refreshSpeciality() {
    if (makesNothing(*this)) return;
    double produce = getCityProduceValue();
    if (produce <= 0) return;
    for (Speciality* goods : getCitySpeciality()) {
        if (goods->Capacity == 0) continue;
        double made = produce * orderedProduce(*this, *goods);
        if (goods->Count >= MAX_SPECIALITY) {
            useSurplus(*this, *goods, cut(made / goods->Capacity));
            continue;
        }
        int count = cut(made / goods->Capacity);
        if (count <= 0) continue;
        if (const int land = goods->landFor(count)) {
            if (Area < land) continue;
            Area -= land;
            dealData();
            if (Area < land && isOfPlayer())
                announceOf(news::Reminder, *this, "的" + goods->Name + "矿脉已尽，不再出产。");
        }
        goods->Count = std::min(MAX_SPECIALITY, sum(goods->Count, count));
        goods->dealData();
    }
}

void City::refreshCityDevelopment() {
    if (isOfComputer())
        setDevelopment(ArmyCount < 10000 ? plan::War : ChengFang < 500 ? plan::Walls : plan::Everything);
}

/// A free officer of the place of the power that has most of them.
static Hero* fromBestStaffedPlace(InfluenceId power) {
    Heroes candidates;
    for (City* place : story().getInfluenceCity(power)) {
        Heroes here = place->getArmyOtherHero();
        if (here.size() > candidates.size()) candidates = std::move(here);
    }
    return candidates.empty() ? nullptr : candidates[randomNumber(0, int(candidates.size()) - 1)];
}

void City::refreshCityLeader() {
    if (!isOfComputer() || !isMatchCityLook(PlaceKind::AnyCity)) return;
    Influence* power = getInfluence();
    const int ambition = ambitionOf(power);
    auto rule = [&] {
        Tax = taxByAmbition[ambition];
        DevelopmentID = DevelopmentId(planByAmbition[ambition]);
        dealData();
    };
    if (Hero* governor = Leader()) {
        if (governor->InfluenceID != InfluenceID) removeLeader();
        if (ambition && Tax == 0) rule();
        return;
    }
    Hero* chosen = getOfficalByMostControl();
    if (!chosen && power && (chosen = fromBestStaffedPlace(InfluenceID))) {
        chosen->Position = CityID;
        chosen->dealData();
    }
    if (!chosen || !ambition) return;
    setLeader(chosen->HeroID);
    rule();
    chosen->setHistory(story().nGameRounds, "被" + power->InfluenceName + "任命为" + Name + "的太守。");
    chosen->meetOfficials(*this);
}

/// What the armies in a school of war gain: with good officers, much; in a crowd, little.
static void trainArmies(City& city, double leaders, double lieutenants, double least, double chance,
                        double men) {
    for (Army* army : city.getCityFightArmyList()) {
        double crowd = men < 0 ? army->getArmyCount() : men;
        if (crowd <= 0) continue;
        Hero *leader = army->Leader(), *lieutenant = army->Lieutenant();
        double teachers =
            (leader ? leader->Control * leaders : 0) + (lieutenant ? lieutenant->Power * lieutenants : 0);
        army->Experience =
            cut(army->Experience +
                teachers * (least + chance * randomReal() + city.JunShi / 500.0 + city.WuQi / 800.0) /
                    std::sqrt(crowd));
        army->dealData();
    }
}
void City::refreshTrainningArmyExperience() {
    if (isMatchCityLook(PlaceKind::TrainingGround)) trainArmies(*this, 10, 5, 0.6, 0.6, -1);
}

void City::setEmployHeroAI() {
    Hero* governor = Leader();
    if (settings().AIEmploy <= 0 || !governor || !isOfComputer() || !isMatchCityLook(PlaceKind::SettledPlace))
        return;
    const Heroes free = which(getCityNoOffical(), [](Hero& h) { return !h.ExtraContent.retired; });
    if (free.empty()) return;
    Hero* man = free[randomNumber(0, int(free.size()) - 1)];
    double liking = 0.8 * randomReal() + 0.3 * (man->AmbitionID == governor->AmbitionID) +
                    0.3 * (man->QualityID == governor->QualityID) +
                    0.3 * (man->PersonalityID == governor->PersonalityID);
    if (liking > 1) man->getEmployed(InfluenceID, CityID);
}

static void teachOne(City& city, std::initializer_list<int HeroFields::*> skills) {
    Heroes officers = city.getCityOffical();
    if (officers.empty()) return;
    Hero* pupil = officers[randomNumber(0, int(officers.size()) - 1)];
    ++(pupil->*skills.begin()[cut(randomReal() * double(skills.size()))]);
    pupil->dealData();
}
static void teachAll(City& city, int HeroFields::*skill) {
    for (Hero* officer : city.getCityOffical()) {
        officer->*skill += 30 + cut(20 * randomReal());
        officer->dealData();
    }
}
static void helpNeighbours(City& city, int CityFields::*what, int CityFields::*of, double least,
                           double chance) {
    for (City* near : city.getNearCity())
        if (near->isMatchCityLook(PlaceKind::BusinessPlace)) {
            near->*what = sum(near->*what, cut(near->*of * (least + chance * randomReal())));
            near->dealData();
        }
}

void City::refreshNewBuilding() {
    using H = HeroFields;
    if (isMatchCityLook(PlaceKind::SiegeSchool) || isMatchCityLook(PlaceKind::NavalSchool)) {
        trainArmies(*this, 5, 3, 0.5, 0.5, ArmyCount);
        teachAll(*this, isMatchCityLook(PlaceKind::SiegeSchool) ? &H::GongCheng : &H::ShuiBing);
    } else if (isMatchCityLook(PlaceKind::TroopSchool)) {
        teachOne(*this,
                 {&H::ChongFeng, &H::TuJi, &H::FeiShe, &H::KuangNu, &H::ZhenShi, &H::TianHuo, &H::ShenSu});
    } else if (isMatchCityLook(PlaceKind::FoodFacility)) {
        Influence* power = getInfluence();
        if (!power) return;
        double food = cut((getArmyCount() + 2.0 * NormalSoldier) * (NongGeng + XuMu + NongYe) / 20000);
        power->setFood(food);
        if (isOfPlayer() && GlobalConstant::world) GlobalConstant::world->addUseFood("farm", food);
    } else if (isMatchCityLook(PlaceKind::RecruitFacility)) {
        helpNeighbours(*this, &CityFields::NormalSoldier, &CityFields::NormalSoldier, 0.005, 0.005);
    } else if (isMatchCityLook(PlaceKind::SettlerFacilityL25) ||
               isMatchCityLook(PlaceKind::SettlerFacilityL28) ||
               isMatchCityLook(PlaceKind::SettlerFacilityL30)) {
        helpNeighbours(*this, &CityFields::People, &CityFields::People, 0.0001, 0.0002);
    } else if (isMatchCityLook(PlaceKind::Academy) || isMatchCityLook(PlaceKind::TownL38)) {
        teachOne(*this, {&H::TanSuo, &H::ShuiKe, &H::ShenGong, &H::ShenNong, &H::JunXin, &H::GongXin});
        if (story().isSecRoundOfSeason() && !getCityHero().empty()) makeNewHero();
    }
}

void City::refreshCity(int powers, int banditArmies) {
    const StoryInfo& date = story();
    if (isRecruitSoldier > 0) setRecruitSoldier(false);
    setCityEvent();
    recoverHurtSoldier();
    refreshSpeciality();
    refreshStore();
    if (date.isFstRoundOfMonth()) {
        refreshCityEarth();
        refreshCityDevelopment();
        updateLeaderCredit();
        refreshCityDebitAndCredit();
        setCityCoin2AreaCity1();
    }
    if (date.isThirdRoundOfMonth()) {
        refreshCityLeader();
        refreshPrisonerEscape();
        refreshTrainningArmyExperience();
        setFriendlyMatchLeader();
        setCityCoin2AreaCity3();
    }
    refreshBusinessTeam();
    if (date.isSecRoundOfMonth()) {
        setEmployHeroAI();
        refreshNewBuilding();
        getNongGengZhiTao();
        setCityCoin2AreaCity2();
    }
    if (date.isFstRoundOfSeason()) updateNormalSoldier(), updatePeople();
    if (date.isSecRoundOfSeason()) updateLevel(), autoImmigrantPeople();
    if (date.isThirdRoundOfSeason() && powers < 50) setThiefToCity(banditArmies);
    if (date.isFstRoundOfYear()) setModifyTax(false);
}
