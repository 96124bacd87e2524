#include "Options.h"
#include "core/GlobalConstant.h"
#include "core/Random.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "data/rules/RulesCity.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include "model/research/ResearchOrder.h"
#include "model/round/Round.h"
#include "model/search/SearchOrder.h"
#include "model/world/Game.h"
#include "model/world/Soundness.h"
#include "stage/Files.h"
#include <cstdio>
#include <string>
#include <vector>

/// ./bench explore [--power ID] [--years N] [--seeds N]: a player who has every idle officer research what
/// his places can learn, or search them. By year: what was learned, found and met, and what it cost; beside
/// it people, harvest and income, and in brackets those of the same game without it.

struct Year {
    int learned = 0, treasures = 0, found = 0, met = 0;
    double spent = 0, people = 0, harvest = 0, income = 0;
};

static void research(const City& place, Year& year) {
    for (ResearchOrder order = ResearchOrder::proposal(place); order.refusal().empty();
         order = ResearchOrder::proposal(place)) {
        year.spent += order.row()->Money, ++year.learned;
        order.carryOut();
    }
}
static void search(const City& place, int aim, Year& year) {
    SearchOrder order{place.CityID, {}, aim};
    for (const Hero* idle : story().getCityOfficalNoAction(place.InfluenceID, place.CityID))
        order.officers.push_back(idle->HeroID);
    if (!order.carryOut().done || !order.run) return;
    year.found += order.run->money, year.treasures += bool(order.run->treasure);
    if (!order.run->question) return;
    const double before = place.getInfluence()->Money;
    order.run->answer(true);
    year.spent += before - place.getInfluence()->Money, ++year.met;
}

static std::vector<Year> play(InfluenceId player, int seed, int years, bool explores, std::size_t& faults) {
    std::string error;
    std::vector<Year> all;
    if (!openGame(stage::files::programFolder() + "data/sqlite/new/E00008.sqlite", error)) {
        std::fprintf(stderr, "%s\n", error.c_str());
        std::exit(1);
    }
    setRandomSeed(std::uint64_t(seed));
    GlobalConstant::InfluenceID = player, story().setInfluenceID(player);
    for (int round = 0; round < years * 36 && getInfluence(player); ++round) {
        if (round % 36 == 0) all.emplace_back();
        Year& year = all.back();
        for (const City* place : explores ? getInfluence(player)->getCityList() : Cities())
            research(*place, year), search(*place, round % 3, year);
        Round().finish();
        const Influence* power = getInfluence(player);
        if (!power) break;
        year.people = power->getPeopleCount();
        year.harvest = power->getInfluenceAddFood(), year.income = power->getInfluenceAddMoney();
    }
    for (const std::string& fault : findFaults()) std::printf("fault: %s\n", fault.c_str()), ++faults;
    return all;
}

int main(int count, char** words) {
    int years = 5, seeds = 1;
    InfluenceId player("C1");
    readOptions(count, words, {{"--years", years}, {"--seeds", seeds}, {"--power", player}});
    std::size_t faults = 0;
    for (int seed = 1; seed <= seeds; ++seed) {
        const auto with = play(player, seed, years, true, faults),
                   without = play(player, seed, years, false, faults);
        for (std::size_t i = 0; i < with.size(); ++i) {
            const Year &a = with[i], b = i < without.size() ? without[i] : Year();
            std::printf(
                "seed %d year %zu: %d learned, %d treasures, %d money found, %d events, %.0f spent; people "
                "%.0f (%.0f), harvest %.0f (%.0f), income %.0f (%.0f)\n",
                seed, i + 1, a.learned, a.treasures, a.found, a.met, a.spent, a.people, b.people, a.harvest,
                b.harvest, a.income, b.income);
        }
        std::fflush(stdout);
    }
    std::printf("faults %zu count\n", faults);
    return faults > 0;
}
