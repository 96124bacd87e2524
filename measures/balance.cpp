#include "Apart.h"
#include "Options.h"
#include "core/GlobalConstant.h"
#include "core/Random.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "data/codes/People.h"
#include "frontend/Neighbours.h"
#include "frontend/OwnPower.h"
#include "model/army/Army.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include "model/orders/ArmyOrder.h"
#include "model/orders/MarchOrder.h"
#include "model/round/Round.h"
#include "model/world/Game.h"
#include "stage/Files.h"
#include <algorithm>
#include <cstdio>
#include <sstream>
#include <string>

/// ./bench balance [--story CODE] [--seeds N] [--power ID] [--own OFFICERS]: what becomes of every power that
/// can be chosen; with --own, of one that so many own officers found at each place without an owner. Once its
/// player only ends his turns, once he attacks at once as the windows propose. A good story lets the first
/// live and the second conquer.
/// With --idle YEARS he only ends his turns, for so long, and a table by the stars of difficulty follows:
/// whether they warn of those who are gone soon.

static const std::string folder = stage::files::programFolder() + "data/sqlite/new/";

static int ownOfficers = 0;

struct Player {
    InfluenceId id;
    std::string name;
    CityId founds; ///< where his own officers begin; none: a power of the story
};

/// Somebody whom the player has made without asking for a genius.
static HeroId drawOfficer(int number) {
    Hero officer;
    officer.HeroID = HeroId("TN" + std::to_string(number));
    officer.FamilyName = "自", officer.Name = std::to_string(number);
    officer.Control = officer.Power = officer.Intelligence = officer.Knowledge = 75;
    officer.ArmyCount = 10000, officer.isShow = 1;
    officer.BirthRound = story().nGameRounds - 30 * 36, officer.DeathRound = story().nGameRounds + 40 * 36;
    officer.IdentityID = identity::Free, officer.HealthyID = health::Adult;
    return story().addHero(officer)->HeroID;
}
static InfluenceId found(CityId place) {
    OwnPowerOrder order;
    for (int i = 1; i < ownOfficers; ++i) order.followers.push_back(drawOfficer(i));
    order.setRuler(drawOfficer(ownOfficers));
    order.place = place;
    const Outcome outcome = order.carryOut();
    if (!outcome.done) std::fprintf(stderr, "%s\n", outcome.words.c_str());
    return getHero(order.ruler)->InfluenceID;
}

static bool begin(const std::string& story_, const Player& player, int seed) {
    std::string error;
    if (!openGame(folder + story_ + ".sqlite", error))
        return std::fprintf(stderr, "%s\n", error.c_str()), false;
    setRandomSeed(std::uint64_t(seed));
    GlobalConstant::InfluenceID = player.founds ? found(player.founds) : player.id;
    story().setInfluenceID(GlobalConstant::InfluenceID);
    return true;
}
static int places(InfluenceId id) {
    const Influence* power = getInfluence(id);
    return power ? power->getAllCityCount() : 0;
}

/// The `attempt`th thing that a player might try: one of his three largest garrisons sends an army against
/// one of the six weakest places around that it could take. Empty when there are no more.
static CityId attack(Influence& power, std::size_t attempt) {
    auto places = power.getCityList();
    std::erase_if(places, [](const City* one) { return !ArmyOrder::proposal(*one).refusal().empty(); });
    std::sort(places.begin(), places.end(), [](City* a, City* b) { return a->ArmyCount > b->ArmyCount; });
    if (attempt / 6 >= places.size()) return {};
    ArmyOrder order = ArmyOrder::proposal(*places[attempt / 6]);
    order.carryOut();
    const Army* army = getArmy(order.raised);
    if (!army) return {};
    MarchOrder march = MarchOrder::proposal(*army);
    std::size_t weakest = 0;
    if (attempt % 6)
        for (const City* target : MarchOrder::targets(*army)) {
            march.city = target->CityID;
            if (march.siege().days && march.refusal().empty() && ++weakest == attempt % 6) break;
        }
    for (Army* other : places[attempt / 6]->getCityFightArmyList()) // with all that stands there
        if (other != army) {
            MarchOrder along = MarchOrder::proposal(*other);
            along.city = march.city;
            along.carryOut();
        }
    march.carryOut();
    return march.city;
}

/// What the stars said, and what became of those who trusted them.
static void playIdly(const std::string& code, const std::vector<Player>& players, int seeds, int years) {
    struct Fate {
        int games = 0, gone = 0;
        double lost = 0; ///< shares of the places
    } fates[6];
    runApart(
        int(players.size()), 3,
        [&](int job) {
            const Player& player = players[std::size_t(job)];
            std::string line;
            int stars = 0;
            for (int seed = 1; seed <= seeds; ++seed) {
                if (!begin(code, player, seed)) std::exit(1);
                const InfluenceId id = GlobalConstant::InfluenceID;
                const int before = places(id);
                stars = Neighbours(*getInfluence(id)).hardness;
                int round = 0;
                while (round < years * 36 && places(id)) Round().finish(), ++round;
                line += " " + std::to_string(before) + " " + std::to_string(places(id)) + " " +
                        std::to_string(round);
            }
            std::fprintf(stderr, "%d%s\n", stars, line.c_str());
        },
        [&](int job, const std::string& told, bool whole) {
            const Player& player = players[std::size_t(job)];
            std::istringstream figures(told);
            int stars = 0, before = 0, after = 0, rounds = 0;
            figures >> stars;
            if (!whole || stars < 1 || stars > 5)
                return void(std::fprintf(stderr, "%s: %s\n", player.name.c_str(), told.c_str()));
            std::printf("%-6s %d %s ", (player.founds ? player.founds.text() : player.id.text()).c_str(), stars,
                        player.name.c_str());
            while (figures >> before >> after >> rounds) {
                Fate& fate = fates[stars];
                ++fate.games, fate.gone += !after;
                fate.lost += std::max(0, before - after) / double(std::max(1, before));
                std::printf(" %d>%d%s", before, after, after ? "" : ("@" + std::to_string(rounds)).c_str());
            }
            std::puts("");
        });
    for (int stars = 1; stars <= 5; ++stars)
        if (const Fate& fate = fates[stars]; fate.games)
            std::printf("stars_%d %d games, %d gone (%.0f%%), %.0f%% of the places lost\n", stars, fate.games,
                        fate.gone, 100.0 * fate.gone / fate.games, 100 * fate.lost / fate.games);
}

int main(int count, char** words) {
    std::string code = "E00008";
    int seeds = 3, idleYears = 0;
    std::string only;
    readOptions(count, words,
                {{"--story", code},
                 {"--power", only},
                 {"--seeds", seeds},
                 {"--own", ownOfficers},
                 {"--idle", idleYears}});
    if (!begin(code, {}, 1)) return 1;
    std::vector<Player> players;
    if (ownOfficers > 0)
        for (const City* place : OwnPowerOrder::places()) {
            if (only.empty() || place->CityID == only.c_str())
                players.push_back({{}, place->Name, place->CityID});
        }
    else
        for (const Influence* power : story().getInfluenceList())
            if (power->Selectable && (only.empty() || power->InfluenceID == only.c_str()))
                players.push_back({power->InfluenceID, power->InfluenceName, {}});
    if (idleYears > 0) return playIdly(code, players, seeds, idleYears), 0;
    int losing = 0, dying = 0, failing = 0, bad = 0;
    for (auto& player : players) {
        std::string line;
        bool holds = true, lives = true, conquers = true;
        for (int seed = 1; seed <= seeds; ++seed) {
            if (!begin(code, player, seed)) return 1;
            const InfluenceId id = GlobalConstant::InfluenceID;
            const int before = places(id);
            int early = before;
            for (int round = 1; round <= 36 && getInfluence(id); ++round) {
                Round().finish();
                if (round == 6) early = places(id);
            }
            const int late = places(id);
            int taken = 0;
            std::string goal = "nobody";
            for (std::size_t attempt = 0; attempt < 18 && !taken; ++attempt) { // a player may begin again
                if (!begin(code, player, seed)) return 1;
                const CityId target = attack(*getInfluence(id), attempt);
                if (!getCity(target)) continue;
                goal = getCity(target)->Name;
                for (int round = 1; round <= 10 && !taken && getInfluence(id); ++round) {
                    Round().finish();
                    if (getCity(target) && getCity(target)->InfluenceID == id) taken = round;
                }
            }
            holds &= early >= before, lives &= late > 0, conquers &= taken > 0;
            line += "  " + std::to_string(before) + ">" + std::to_string(early) + ">" + std::to_string(late) +
                    " " + goal + (taken ? "@" + std::to_string(taken) : "-");
        }
        losing += !holds, dying += !lives, failing += !conquers, bad += !(holds && lives && conquers);
        std::printf("%-6s %s%s%s %s%s\n", (player.founds ? player.founds.text() : player.id.text()).c_str(),
                    holds ? "holds " : "LOSES ", lives ? "lives " : "DIES  ", conquers ? "takes " : "FAILS ",
                    player.name.c_str(), line.c_str());
        std::fflush(stdout);
    }
    std::printf(
        "powers %d count\nlosing %d count\ndying %d count\nfailing %d count\nout_of_balance %d count\n",
        int(players.size()), losing, dying, failing, bad);
}
