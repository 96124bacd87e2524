#include "model/orders/OfficeOrder.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "data/rules/RulesInfluence.h"
#include "model/action/Remembered.h"
#include "model/army/Army.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"
#include "model/influence/Announce.h"
#include "model/influence/Influence.h"
#include "model/influence/Kin.h"
#include "model/orders/ArmyOrder.h"
#include "model/orders/Envoys.h"
#include <algorithm>
#include <tuple>

static std::string notOurs(CityId city) {
    const City* place = getCity(city);
    return place && place->isOfPlayer() ? "" : "此地不归我方管辖。";
}

// "任命军师"

std::vector<Hero*> CounsellorOrder::offered(const City& city) {
    auto all = officialsOf(city.InfluenceID);
    std::ranges::stable_sort(all, [](Hero* a, Hero* b) { return a->Intelligence > b->Intelligence; });
    return all;
}
CounsellorOrder CounsellorOrder::proposal(const City& city) {
    const auto all = offered(city);
    return {city.CityID, all.empty() ? HeroId() : all.front()->HeroID};
}
std::string CounsellorOrder::refusal() const {
    if (std::string why = notOurs(city); !why.empty()) return why;
    const Influence& power = *getCity(city)->getInfluence();
    if (!isOfficialOf(power.InfluenceID, counsellor)) return "请选择要任命的人物。";
    return power.CounsellorID == counsellor ? getHero(counsellor)->getFullName() + "已是军师。" : "";
}
Outcome CounsellorOrder::carryOut() const {
    if (std::string why = refusal(); !why.empty()) return refused(why);
    Influence& power = *getCity(city)->getInfluence();
    power.setCounsellor(counsellor);
    remember(*getHero(counsellor), "被" + power.InfluenceName + "任命为军师。");
    return done("蒙陛下信重，臣必竭尽智谋。");
}

// "封官加爵"

static bool isOfTheState(const OfficeRow& office) { return office.Type == 0 || office.Type == 1; }
/// A crown prince, for one, and whoever is married to the ruler.
static bool isOfTheHouse(const Hero& official) {
    const OfficeRow* held = story().getOffical(official.OfficalID);
    const Influence* power = official.getInfluence();
    return (held && !isOfTheState(*held)) || (power && !may(official, *power, Fate::TakesOffice));
}
/// He leads no fewer men and earns no less.
static bool isRise(const Hero& official, const OfficeRow& office) {
    const OfficeRow* held = story().getOffical(official.OfficalID);
    return !held || (office.ArmyCount >= held->ArmyCount && office.Income >= held->Income &&
                     (office.ArmyCount > held->ArmyCount || office.Income > held->Income));
}

std::vector<const OfficeRow*> ConfermentOrder::deserved(const Hero& official) {
    if (isOfTheHouse(official)) return {};
    auto all = story().getInfluenceConfermentList(official.InfluenceID);
    std::erase_if(all, [&](const OfficeRow* office) {
        return !isOfTheState(*office) || !Influence::checkConferment(official, *office);
    });
    // Of two that lead as many men the one of his own kind, military or civil.
    const int kind = official.Power > official.Knowledge ? 1 : 0;
    auto rank = [=](auto* office) {
        return std::tuple(office->ArmyCount, office->Type == kind, office->Income);
    };
    std::ranges::stable_sort(all, std::greater(), rank);
    return all;
}
void ConfermentOrder::choose(HeroId id) {
    official = id, office.clear();
    const Hero* hero = getHero(official);
    if (!hero) return;
    for (const OfficeRow* free : deserved(*hero))
        if (isRise(*hero, *free)) {
            office = free->ID;
            return;
        }
}
/// He leads an army, or can raise one where he lives.
static bool isInTheField(const Hero& official) {
    const City* home = official.getPosition();
    return std::ranges::any_of(story().getArmyJob2Leader(official.HeroID), &Army::isFighting) ||
           (home && ArmyOrder::isGeneral(official) && ArmyOrder::hasMenFor(*home));
}
int ConfermentOrder::moreMen() const {
    const Hero* hero = getHero(official);
    if (!hero) return 0;
    Hero honoured = *hero;
    honoured.OfficalID = office;
    return honoured.getArmyCount() - hero->getArmyCount();
}
bool ConfermentOrder::isWorthwhile() const {
    const Hero* hero = getHero(official);
    return hero && isInTheField(*hero) && moreMen() >= WORTHWHILE && !isRemembered("office");
}
ConfermentOrder ConfermentOrder::proposal(const City& city) {
    ConfermentOrder order{city.CityID};
    std::tuple<bool, int, int> most; // in men, then in income
    for (const Hero* hero : officialsOf(city.InfluenceID)) {
        ConfermentOrder trial = order;
        trial.choose(hero->HeroID);
        const OfficeRow *held = story().getOffical(hero->OfficalID), *next = story().getOffical(trial.office);
        if (!next) continue;
        const int men = trial.moreMen();
        const std::tuple rise(men >= WORTHWHILE && isInTheField(*hero), men,
                              next->Income - (held ? held->Income : 0));
        if (rise > most) most = rise, order = trial;
    }
    return order;
}
std::string ConfermentOrder::refusal() const {
    if (std::string why = notOurs(city); !why.empty()) return why;
    if (!official) return "眼下无人可以升迁。";
    if (!isOfficialOf(getCity(city)->InfluenceID, official)) return "请选择要封赏的人物。";
    const Hero& hero = *getHero(official);
    if (isOfTheHouse(hero)) return hero.getFullName() + "已有宗室名位，不另授官爵。";
    const auto all = deserved(hero);
    if (all.empty()) return hero.getFullName() + "的功勋与能力，尚不足以胜任空缺的官爵。";
    if (std::ranges::count(all, office, &OfficeRow::ID)) return "";
    return std::ranges::none_of(all, [&](auto* free) { return isRise(hero, *free); }) ? "眼下没有更高的空缺。"
                                                                                      : "请选择官爵。";
}
Outcome ConfermentOrder::carryOut() const {
    if (std::string why = refusal(); !why.empty()) return refused(why);
    Hero& hero = *getHero(official);
    hero.setOffical2(hero.InfluenceID, office);
    remember("office", 10);
    return done("谢陛下隆恩！臣愿为" + hero.getOffical() + "，鞠躬尽瘁。");
}

// "剥夺官爵"

std::vector<Hero*> DeprivationOrder::offered(const City& city) {
    auto all = officialsOf(city.InfluenceID);
    std::erase_if(all, [](const Hero* hero) {
        const OfficeRow* office = story().getOffical(hero->OfficalID);
        return !office || !isOfTheState(*office);
    });
    return all;
}
std::string DeprivationOrder::refusalAt(const City& city) {
    return offered(city).empty() ? "我方还没有人受封官爵。" : "";
}
DeprivationOrder DeprivationOrder::proposal(const City& city) { return {city.CityID}; }
std::string DeprivationOrder::refusal() const {
    if (std::string why = notOurs(city); !why.empty()) return why;
    if (std::string why = refusalAt(*getCity(city)); !why.empty()) return why;
    return std::ranges::count(offered(*getCity(city)), getHero(official)) ? "" : "请选择要罢免的人物。";
}
Outcome DeprivationOrder::carryOut() const {
    if (std::string why = refusal(); !why.empty()) return refused(why);
    Hero& hero = *getHero(official);
    hero.clearOffical();
    hero.updateHeroHonor(-OFFENCE);
    return done("臣……遵旨。");
}
