#include "model/round/Round.h"
#include "core/GlobalConstant.h"
#include "core/Random.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "data/Which.h"
#include "data/codes/People.h"
#include "model/events/Events.h"
#include "model/army/Army.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include "model/trade/TradeCountry.h"
#include "model/world/Ledger.h"
#include "model/world/World.h"
#include <algorithm>

Round::Round() {
    GlobalConstant::world->beginRound();
    openLedgers();
    GlobalConstant::world->nActionDays = 10;
    plan([] { GlobalConstant::world->refreshCity2Influence(); });
    plan(dealArmyAffair);
    plan(dealCityDevelopment);
    plan(dealInfluenceAffair);
}

void Round::plan(std::function<void()> once) {
    works.push_back([once = std::move(once)] { return once(), true; });
}
template <class List, class Rule> void Round::planEach(List list, int slice, Rule rule) {
    works.push_back([=, ids = decltype(list())(), at = std::size_t(0), begun = false]() mutable {
        if (!begun) ids = list(), begun = true;
        for (std::size_t end = std::min(ids.size(), at + std::size_t(slice)); at < end; ++at) rule(ids[at]);
        return at == ids.size();
    });
}

int Round::day() const {
    return now == Stage::Before ? 0 : now == Stage::Days ? 10 - GlobalConstant::world->nActionDays : 10;
}
double Round::progress() const { return works.empty() ? 1 : double(next) / double(works.size()); }

bool Round::step() {
    if (now == Stage::Over) return false;
    if (works[next]()) ++next;
    story().sweep();
    if (next < works.size()) return true;
    works.clear();
    next = 0;
    if (now == Stage::Before) {
        now = Stage::Days;
        for (int day = 0; day < 10; ++day) plan(playDay);
    } else if (now == Stage::Days) {
        now = Stage::After;
        planAfter();
    } else now = Stage::Over;
    return now != Stage::Over;
}

void Round::finish() {
    GlobalConstant::world->forgetReports();
    while (step()) {
    }
}

template <class Table, class Record, class Id> static auto idsOf(const Table& table, Id Record::*key) {
    std::vector<Id> ids;
    for (auto& record : table) ids.push_back(record.*key);
    return ids;
}

/// What a round does to a person.
static void refreshHero(Hero& hero) {
    const StoryInfo& date = story();
    if (hero.HealthyID == health::Child) {
        if (date.isFstRoundOfYear()) hero.beAdult(), hero.beGrowing(), hero.beGrowingPosition();
        return;
    }
    if (hero.HealthyID == health::Dead && date.isSecRoundOfYear()) return hero.deleteHero();
    if (hero.HealthyID != health::Adult) return;
    if (date.isFstRoundOfYear()) {
        if (date.nGameRounds < hero.DeathRound) hero.addHeroChild();
        else hero.setDeath();
        if (hero.HealthyID == health::Dead) return; // in a story without deaths he lives on
        hero.beGrowing();
    }
    hero.setHeroAction(false);
    hero.refreshHeroStatus();
    if (hero.HealthyID == health::Dead) return; // of his wounds
    if (date.isSecRoundOfYear()) hero.updateByGenius();
    if (date.isThirdRoundOfMonth())
        hero.updateSimplePeoplePosition(date.getNormalCityList2()), hero.refreshPastKingFriendly();
    hero.checkNormal();
    hero.checkHeroPosition();
    if (date.isSecRoundOfSeason()) hero.refreshPastKing();
    if (date.isSecRoundOfMonth()) hero.refreshPrisoner();
}
/// One man a month looks for brothers, whoever he is.
static void seekBrothers() {
    if (!story().isFstRoundOfMonth()) return;
    const Heroes adults = which(story().tHero, [](Hero& h) { return h.HealthyID == health::Adult; });
    if (Hero* const* one = randomOf(adults)) (*one)->refreshSetupBrother();
}

static void refreshArmy(Army& army) {
    const ArmyId id = army.ArmyID;
    auto lives = [&] { return getArmy(id) == &army; }; // each of these may send it home for good
    if (!army.fixArmy() || !lives()) return;
    army.sendRescueArmyToCity();
    if (lives()) army.recoverHurtSoldier();
    if (lives()) army.useMoneyForArmy();
    if (lives()) army.refreshAction();
    if (lives() && story().isFstRoundOfYear()) army.resetBusinessFund();
    if (lives() && story().isThirdRoundOfMonth()) army.setFriendlyMatchLeader();
}

/// Everything here sees the date of the round that begins.
void Round::planAfter() {
    plan([] { story().updateRound(1); });
    planEach(
        [] {
            return story().isLastRoundOfYear() ? idsOf(story().tCity, &City::CityID) : std::vector<CityId>();
        },
        200,
        [](CityId id) {
            if (City* city = getCity(id)) city->setCityData();
        });
    planEach([] { return idsOf(story().tHero, &Hero::HeroID); }, 400,
             [](HeroId id) {
                 if (Hero* hero = getHero(id)) refreshHero(*hero);
             });
    plan(seekBrothers);
    planEach(
        [] {
            std::vector<InfluenceId> shown;
            for (Influence* power : story().getInfluenceList()) shown.push_back(power->InfluenceID);
            return shown;
        },
        4,
        [](InfluenceId id) {
            if (Influence* power = getInfluence(id)) power->refreshInfluence();
        });
    plan(refreshLeagues);
    plan(refreshTradeCountries);
    planEach([] { return idsOf(story().tCity, &City::CityID); }, 200,
             [powers = -1, bandits = 0](CityId id) mutable {
                 if (powers < 0)
                     powers = int(story().getInfluenceList().size()),
                     bandits = int(story().getThiefArmyList().size());
                 if (City* city = getCity(id)) city->refreshCity(powers, bandits);
             });
    planEach([] { return idsOf(story().tArmy, &Army::ArmyID); }, 100,
             [](ArmyId id) {
                 if (Army* army = getArmy(id)) refreshArmy(*army);
             });
    plan(refreshAttackEvent);
    plan(refreshAttackEventBefore);
    plan(refreshHeroEvent);
    plan(refreshEncircleCity);
    plan(doSpecialEvent);
    plan([] {
        if (story().isSecRoundOfMonth()) exploreItems();
    });
    plan([] {
        if (story().isSecRoundOfSeason()) doPastKingAction();
    });
    plan([] {
        if (story().isThirdRoundOfMonth()) doHeroFamily();
    });
    plan([] {
        if (story().isLastRoundOfSeason()) takePlace2Family();
    });
    plan(doJapanThief);
    plan([] {
        if (story().isFstRoundOfYear()) GlobalConstant::world->addGlobalInformation(), doDivinationEvent();
    });
    plan([] {
        if (story().isSecRoundOfYear()) updateCityFamous();
    });
    plan([] {
        if (story().isFstRoundOfSeason()) GlobalConstant::world->addThumbVicissitude();
    });
    plan(showNewHero);
    plan([] { GlobalConstant::world->getBeAttackedList(), GlobalConstant::world->markSieges(); });
    plan(closeLedgers);
}
