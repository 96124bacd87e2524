/*
 * Plays a realm that owns and tends every place, and records when each great work begins, how long
 * it runs and what delayed it. main renews the realm's state at fixed intervals, then lets follow
 * try or watch each work, and only then finishes the round. Each work has a Course, found by its
 * kind, which follow fills and the last table prints. The helpers change the world directly where
 * a real ruler would need many orders, while caravans and the works themselves go through real
 * orders.
 */
#include "Options.h"
#include "core/GlobalConstant.h"
#include "core/Random.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "data/codes/People.h"
#include "data/codes/Places.h"
#include "data/codes/Powers.h"
#include "data/rules/Rules.h"
#include "data/rules/RulesCity.h"
#include "model/action/Timed.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include "model/round/Round.h"
#include "model/trade/CaravanOrder.h"
#include "model/works/GreatWorks.h"
#include "model/works/PlaceRules.h"
#include "model/works/WorkNeeds.h"
#include "model/works/WorkOrder.h"
#include "model/world/Game.h"
#include "stage/Files.h"
#include <algorithm>
#include <cstdio>
#include <map>
#include <string>

/// ./bench works [--story CODE] [--years N] [--seed N]: when a ruler who holds the places of a great work and
/// keeps them well can begin it, how long it takes, and what he waited for last. He begins each as soon as he
/// can.

struct Course {
    // Each holds the latest reason only: waitsFor from before the work began, heldUpBy from while
    // it ran.
    std::string waitsFor, heldUpBy;
    // 0 stands for not yet.
    int begun = 0, done = 0; ///< rounds
};

static std::string nameOf(const GreatWork& work) {
    const PowerEventRow* row = story().getInfluenceEventByID(work.done);
    return row ? row->Event : work.kind;
}
/// The first thing that is missing.
static std::string missing(const GreatWork& work, const City& site, const Influence& power) {
    // isMet writes its reason into why, so the order of the needs decides which one is named.
    std::string why;
    for (const Need& need : work.needs)
        if (!isMet(need, site, power, &why)) return why;
    // The price is looked at only when all needs are met. If nothing is lacking there either, the
    // work waits for its time.
    const auto price = lackingFor(work.price, site, power, work.spare);
    return price.empty() ? "its time" : price.front();
}

/// What a good ruler's orders come to in a season: better government, goods for the next level, caravans.
static void keepWell(const Influence& power) {
    for (City* place : power.getCityList()) {
        for (int i = 12; i < 20; ++i) {
            int& value = place->*City::DEVELOPMENT[i].value;
            // Called four times a year, this adds 60 a year: a value of 500 reaches 920 after 28
            // calls, or seven years. A value above 920 is brought down to it.
            value = std::min(920, value + 15);
        }
        // A floor, so a larger garrison is kept.
        place->ArmyCount = std::max(place->ArmyCount, 110000);
        if (place->isMatchCityLook(PlaceKind::AnyCity)) {
            place->setBoom(1000);
            if (place->ExtraContent.need)
                for (auto& need : *place->ExtraContent.need) need.count = 0;
        }
        place->dealData();
    }
}
/// One more technology a year, first what seafarers need.
static void research(const Influence& power) {
    // A copy, so that sorting does not change the order of the rules that the whole game shares.
    std::vector<CityTechnologyRow> all = story().rules().tCityTechnology;
    std::ranges::stable_sort(all, std::greater(), &CityTechnologyRow::HangHai_City);
    // Each city goes down the list until one technology is accepted; those that are refused are
    // passed over.
    for (City* place : power.getCityList(PlaceKind::AnyCity))
        for (auto& row : all)
            if (place->addTechnology(row.ID)) break;
}
/// Where a work asks for trade.
static Cities tradeCities() {
    // A need that names no place means the site of its work. A city can be listed more than once,
    // if several needs point to it.
    Cities all;
    for (const GreatWork& work : greatWorks())
        for (const Need& need : work.needs)
            if (need.what == Need::Boom)
                if (City* place = getCity(need.of.empty() ? siteOf(work) : CityId(need.of)))
                    all.push_back(place);
    return all;
}
/// Six caravans go to and fro there.
static void trade(const Influence& power) {
    // The caravans are counted anew for each entry, so a city listed twice can get two orders in
    // one call, but none once it has six.
    for (const City* place : tradeCities())
        if (story().getInfluenceBusinessArmyList(power.InfluenceID, place->CityID).size() < 6)
            CaravanOrder::proposal(*place).carryOut();
}
/// The best people govern the largest places.
static void appoint(Influence& power) {
    // Candidates come from the whole story, whomever they serve; setOffical then brings them into
    // this realm. Heads of cities are left in place.
    Heroes idle;
    for (Hero& person : story().tHero)
        if (person.isShow > 0 && person.HealthyID == health::Adult && person.HeroID != power.LeaderID &&
            person.IdentityID != identity::Consort && person.IdentityID != identity::PastEmperor &&
            !person.isCityLeader())
            idle.push_back(&person);
    std::ranges::stable_sort(idle, std::greater(), [](const Hero* one) { return one->getHeroTotal(); });
    Cities vacant = power.getCityList();
    std::erase_if(vacant, [](const City* one) { return one->Leader(); });
    std::ranges::stable_sort(vacant, std::greater(), [](const City* one) { return one->People; });
    auto next = idle.begin();
    // Takes the next best person from the list. The caller must have checked that somebody is
    // left.
    auto send = [&](City& place) {
        (*next)->clearOffical2();
        (*next)->setOffical(power.InfluenceID, place.CityID);
        return (*next++)->HeroID;
    };
    // The trading cities are served first and take the ablest, up to six officials each; the heads
    // of vacant places come from those who remain.
    for (City* place : tradeCities()) // merchants
        while (next != idle.end() && place->getCityOffical().size() < 6) send(*place);
    for (City* place : vacant)
        if (next != idle.end()) place->setLeader(send(*place));
}
/// The realm is his, with low taxes and land for everybody.
static void takeOver(Influence& power) {
    // Places that are already his are skipped, so only new ones get the low tax. One that was lost
    // since the last call is taken back.
    for (City& place : story().tCity) {
        if (place.InfluenceID == power.InfluenceID) continue;
        place.removeLeader();
        place.InfluenceID = power.InfluenceID, place.Tax = 10;
        place.dealData();
    }
    // The old system of farmland is removed before the new one is set, or both would be in force.
    power.removeEvents(power.getFarmlandSystem());
    power.setEvents(farmland::WellField);
}

static void follow(const GreatWork& work, Course& course, const Influence& power) {
    const auto orders = runningOf(ActionStyleId(work.kind));
    // A work that has begun is over when no order of its kind is running any more. Until then the
    // first thing it lacks now is noted.
    if (course.begun && !course.done) {
        if (orders.empty()) course.done = story().nGameRounds;
        else if (const auto why = lackingNow(*orders.front()); !why.empty()) course.heldUpBy = why.front();
    }
    // A work is begun only once, even after it is done.
    if (course.begun) return;
    // The order itself is the test: it is tried every round, and the reason is looked up only when
    // it fails.
    const City* site = getCity(siteOf(work));
    if (!site) course.waitsFor = "no place " + siteOf(work).text();
    else if (WorkOrder{site->CityID, power.LeaderID}.carryOut().done) course.begun = story().nGameRounds;
    else course.waitsFor = missing(work, *site, power);
}

int main(int count, char** words) {
    std::string code = "E00008";
    int years = 40, seed = 1;
    readOptions(count, words, {{"--story", code}, {"--years", years}, {"--seed", seed}});
    std::string error;
    if (!openGame(stage::files::programFolder() + "data/sqlite/new/" + code + ".sqlite", error))
        return std::fprintf(stderr, "%s\n", error.c_str()), 1;
    setRandomSeed(std::uint64_t(seed));
    Influence& power = *getInfluence(GlobalConstant::InfluenceID);
    takeOver(power);
    const int first = story().nGameRounds;
    std::map<std::string, Course> all;
    for (int round = 0; round < years * 36; ++round) {
        // Every quarter of a year; the places are taken over first, so that regained ones are
        // tended in the same round.
        if (round % 9 == 0) takeOver(power), keepWell(power);
        if (round % 36 == 0) research(power), appoint(power);
        if (round % 3 == 0) trade(power);
        // Money and food are filled up each round, so the realm's treasury is not what delays a
        // work.
        power.Money = std::max(power.Money, 20000000), power.Food = std::max(power.Food, 50000000);
        // Where a place asks for a deed, the ruler holds the meeting there in every round.
        for (const City* place : power.getCityList())
            if (placeRuleAt(*place).kind == PlaceRule::Deed) meetAt(place->CityID, {power.LeaderID});
        for (const GreatWork& work : greatWorks()) follow(work, all[work.kind], power);
        Round().finish();
        if (!getInfluence(power.InfluenceID)) return std::printf("the realm fell\n"), 1;
    }
    int never = 0;
    for (const GreatWork& work : greatWorks()) {
        const Course& course = all[work.kind];
        never += !course.begun;
        std::printf("%-5s %s  ", work.kind.c_str(), nameOf(work).c_str());
        if (course.begun) std::printf("%d", course.begun / 36);
        else std::printf("never");
        // Three rounds make a month: begun in round 100 and done in round 145 gives 15 months. A
        // work still running shows no length.
        if (course.done) std::printf("  %d months", (course.done - course.begun) / 3);
        std::printf("  %s%s%s\n", course.waitsFor.c_str(), course.heldUpBy.empty() ? "" : "  held up by ",
                    course.heldUpBy.c_str());
    }
    std::printf("works %d count\nnever %d count\nyears %d count\n", int(all.size()), never,
                (story().nGameRounds - first) / 36);
}
