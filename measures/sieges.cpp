#include "Options.h"
#include "Siege.h"
#include "core/GlobalConstant.h"
#include "core/Random.h"
#include "data/StoryInfo.h"
#include "model/influence/Influence.h"
#include "model/orders/ArmyOrder.h"
#include "model/orders/MarchOrder.h"
#include "model/world/Game.h"
#include "stage/Files.h"
#include <algorithm>
#include <cstdio>
#include <string>

/// ./bench sieges [--story CODE] [--count N] [--years N] [--ratio R] [--men N]: the plan of march beside what
/// then happened. Every power that can be chosen sends one army against places near it, the weak and the
/// strong in turn. With --years the others have that long to grow; with --ratio the army has that many men
/// for each defender, as far as its officers can lead them. With --men it has so many, and goes where that is
/// just enough: there it is hardest to foretell.

int main(int count, char** words) {
    int sieges = 40, years = 0, size = 0;
    double ratio = 0;
    std::string code = "E00008";
    readOptions(
        count, words,
        {{"--story", code}, {"--count", sieges}, {"--years", years}, {"--ratio", ratio}, {"--men", size}});
    const std::string story_ = stage::files::programFolder() + "data/sqlite/new/" + code + ".sqlite";
    std::string error;
    if (!openGame(story_, error)) return std::fprintf(stderr, "%s\n", error.c_str()), 1;
    std::vector<InfluenceId> powers;
    for (const Influence* power : story().getInfluenceList())
        if (power->Selectable) powers.push_back(power->InfluenceID);

    int seen = 0, taken = 0, right = 0, foretold = 0, close = 0, promised = 0, kept = 0, beaten = 0,
        warned = 0, warnedRightly = 0;
    std::printf("                       men  walls | plan: way  lost siege | then: way  lost siege\n");
    for (std::size_t turn = 0; seen < sieges && turn < powers.size() * 4; ++turn) {
        const InfluenceId id = powers[turn % powers.size()];
        if (!openGame(story_, error)) return 1;
        setRandomSeed(turn + 1);
        GlobalConstant::InfluenceID = id;
        story().setInfluenceID(id);
        for (int round = 0; round < years * 36 && getInfluence(id); ++round) Round().finish();
        Influence* power = getInfluence(id);
        if (!power) continue;
        auto places = power->getCityList();
        std::erase_if(places, [](const City* one) { return !ArmyOrder::proposal(*one).refusal().empty(); });
        if (places.empty()) continue;
        City& home = **std::ranges::max_element(places, {}, [](City* place) { return place->ArmyCount; });
        if (ratio > 0) home.ArmyCount = 1000000, power->Money += 10000000, power->Food += 10000000;
        ArmyOrder order = ArmyOrder::proposal(home);
        if (size > 0) order.share(std::min(size, order.most()));
        order.carryOut();
        const Army* army = getArmy(order.raised);
        if (!army) continue;
        MarchOrder march = MarchOrder::proposal(*army);
        auto targets = MarchOrder::targets(*army);
        std::erase_if(targets, [&](City* one) {
            march.city = one->CityID;
            return one->getArmyCount() < 500 || !march.refusal().empty();
        });
        if (targets.empty()) continue;
        auto offBalance = [&](const City* one) {
            return std::abs(one->getArmyCount() - army->getArmyCount() * 4 / 5);
        };
        const City& place = size > 0 ? **std::ranges::min_element(targets, {}, offBalance)
                                     : *targets[turn * 5 % targets.size()];
        march.city = place.CityID;
        if (ratio > 0) {
            order = ArmyOrder::of(*army);
            order.share(std::min(order.most(), int(ratio * place.getArmyCount())));
            order.carryOut();
        }
        const int men = army->getArmyCount();
        const MarchOrder::Way way = march.way();
        const MarchOrder::Siege plan = march.siege(way);
        const std::string names = power->InfluenceName + " > " + place.Name;
        const int walls = place.ChengFang;
        march.carryOut();
        const Siege truth = fight(order.raised, march.city, men);
        ++seen, taken += truth.lasted > 0, foretold += plan.days > 0;
        const bool isRight = plan.close || (plan.days > 0) == (truth.lasted > 0);
        close += plan.close, right += isRight;
        promised += plan.isSure(), kept += plan.isSure() && truth.lasted > 0;
        beaten += plan.isSure() && truth.beaten;
        warned += bool(plan.lurking), warnedRightly += plan.lurking && truth.beaten;
        std::printf("%-18s %6d:%-6d %4d | %9d %5d %5d | %9d %5d %5d%s\n", names.c_str(), men, plan.defenders,
                    walls, way.days, way.lost, plan.days, truth.days, truth.lost, truth.lasted,
                    !isRight     ? "  <"
                    : plan.close ? "  ~"
                                 : "");
        std::fflush(stdout);
    }
    std::printf("sieges %d count\nforetold_won %d count\nforetold_close %d count\nwon %d count\n"
                "foretold_rightly %d count\npromised %d count\npromises_kept %d count\n"
                "promised_beaten_in_field %d count\nwarned_of_armies %d count\n"
                "warned_beaten_in_field %d count\n",
                seen, foretold, close, taken, right, promised, kept, beaten, warned, warnedRightly);
}
