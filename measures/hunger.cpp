#include "Options.h"
#include "core/GlobalConstant.h"
#include "core/Random.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "model/city/City.h"
#include "model/influence/Influence.h"
#include "model/orders/DischargeOrder.h"
#include "model/orders/FoodOrder.h"
#include "model/round/Round.h"
#include "model/world/Game.h"
#include "stage/Files.h"
#include <cstdio>
#include <string>

/// ./bench hunger [--years N] [--seeds N] [--power ID] [--orders 0]: a player who only sees to it that his
/// soldiers eat: while the map says "粮缺" he buys grain and lets some go home, as it is proposed. Counts
/// those whom hunger takes all the same; without orders, what it takes from who looks on.

static int garrisons(const Influence& power) {
    int men = 0;
    for (const City* place : power.getCityList()) men += place->ArmyCount;
    return men;
}

int main(int count, char** words) {
    int years = 10, seeds = 4, orders = 1;
    InfluenceId player("C1");
    readOptions(count, words,
                {{"--years", years}, {"--seeds", seeds}, {"--orders", orders}, {"--power", player}});
    int all = 0;
    for (int seed = 1; seed <= seeds; ++seed) {
        std::string error;
        if (!openGame(stage::files::programFolder() + "data/sqlite/new/E00008.sqlite", error))
            return std::fprintf(stderr, "%s\n", error.c_str()), 1;
        setRandomSeed(std::uint64_t(seed));
        GlobalConstant::InfluenceID = player;
        story().setInfluenceID(player);
        int round = 0, sentHome = 0, starved = 0;
        for (; round < years * 36 && getInfluence(player); ++round) {
            const Influence& power = *getInfluence(player);
            if (const auto places = power.getCityList(); orders && power.isFoodShort && !places.empty()) {
                const int before = garrisons(power);
                FoodOrder::bestFor(*places.front()).carryOut();
                DischargeOrder::proposal(*places.front()).carryOut();
                sentHome += before - garrisons(power);
            }
            const int before = garrisons(power), places = power.getAllCityCount();
            Round().finish();
            const Influence* left = getInfluence(player); // hunger takes all on the same day, and no place
            if (left && before > 0 && garrisons(*left) == 0 && left->getAllCityCount() == places)
                starved += before;
        }
        std::printf("seed %d: %d rounds, %d sent home, %d taken by hunger\n", seed, round, sentHome, starved);
        std::fflush(stdout);
        all += starved;
    }
    std::printf("starved %d men\n", all);
    return all > 0;
}
