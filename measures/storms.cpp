#include "Options.h"
#include "Siege.h"
#include "core/GlobalConstant.h"
#include "core/Random.h"
#include "data/PlaceKinds.h"
#include "data/StoryInfo.h"
#include "model/army/MovePath.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include "model/orders/ArmyOrder.h"
#include "model/orders/MarchOrder.h"
#include "model/world/Game.h"
#include "stage/Files.h"
#include <cstdio>
#include <filesystem>
#include <string>

/// ./bench storms [--story CODE] [--count N] [--seed S]: what a siege needs. An army as the form proposes it,
/// under a good commander, stands before the walls with one, two and three times the defenders: N places of
/// each kind, in the first year, after three and after ten.

struct Kind {
    const char* name;
    int kind;
};
static constexpr Kind kinds[] = {{"village", PlaceKind::VillageLook},
                                 {"town", PlaceKind::TownLook},
                                 {"port_or_pass", PlaceKind::PortOrPass},
                                 {"city", PlaceKind::AnyCity}};

/// The nearest power that could send an army becomes the player's.
static Army* besieger(const City& target, int men) {
    const InfluenceId owner = target.InfluenceID;
    for (auto& near : GlobalConstant::world->getNearestCityFromCity(target)) {
        City& home = *near.city;
        Influence* power = home.getInfluence();
        if (!power || home.InfluenceID == owner || power->isLeagueWithInfluence(owner)) continue;
        GlobalConstant::InfluenceID = home.InfluenceID;
        story().setInfluenceID(home.InfluenceID);
        power->Money += 10000000, power->Food += 10000000;
        home.ArmyCount += 3 * men;
        ArmyOrder order = ArmyOrder::proposal(home);
        if (!order.refusal().empty()) continue;
        Hero& general = *getHero(order.leader);
        general.Control = general.Power = std::max(80, general.Control);
        general.ArmyCount = std::max(men, general.ArmyCount);
        order.share(men);
        order.carryOut();
        Army* army = getArmy(order.raised);
        if (!army) continue;
        MarchOrder march = MarchOrder::proposal(*army);
        march.city = target.CityID;
        if (march.carryOut().done) return army;
    }
    return nullptr;
}

static void putBefore(Army& army, const City& place) {
    std::string path = army.MovePath;
    while (!path.empty() && !isBefore(army, place)) {
        if (const auto cell = firstCell(path)) army.savePosition(cornerOf(*cell).x, cornerOf(*cell).y);
        dropFirstCell(path);
    }
    army.saveMovePath(path);
}

/// Sieges of one kind of place with so many men for each defender, in a game that is opened anew for each.
static void measure(const std::string& game, const std::string& name, int kind, int ratio, int count) {
    int tried = 0, won = 0, days = 0;
    double lost = 0;
    std::string error;
    if (!openGame(game, error)) return;
    std::vector<CityId> places;
    for (const City* place : story().getCityByCityLook(kind))
        if (place->getArmyCount() >= 1000) places.push_back(place->CityID);
    for (std::size_t i = 0; i < places.size() && tried < count; ++i) {
        const CityId target = places[i * 7919 % places.size()]; // from all over the land
        if (!openGame(game, error)) return;
        setRandomSeed(i + 1);
        const int men = ratio * getCity(target)->getArmyCount();
        Army* army = besieger(*getCity(target), men);
        if (!army) continue;
        putBefore(*army, *getCity(target));
        const ArmyId id = army->ArmyID;
        const Siege siege = fight(id, target, men);
        ++tried;
        if (!siege.lasted) continue;
        ++won, days += siege.lasted;
        lost += 1 - (getArmy(id) ? double(getArmy(id)->getArmyCount()) / men : 0);
    }
    std::printf("%s_%d_to_1 %d %% (of %d; %.1f days, %.0f %% of the men)\n", name.c_str(), ratio,
                tried ? 100 * won / tried : 0, tried, won ? double(days) / won : 0.0,
                won ? 100 * lost / won : 0.0);
    std::fflush(stdout);
}

int main(int count, char** words) {
    int sieges = 12, seed = 1;
    std::string code = "E00008", error;
    readOptions(count, words, {{"--story", code}, {"--count", sieges}, {"--seed", seed}});
    std::string game = stage::files::programFolder() + "data/sqlite/new/" + code + ".sqlite";
    const std::string later = std::filesystem::temp_directory_path() / ("storms-" + code + ".sqlite");
    int played = 0;
    for (int years : {0, 3, 10}) {
        if (years) {
            if (!openGame(game, error)) return std::fprintf(stderr, "%s\n", error.c_str()), 1;
            setRandomSeed(std::uint64_t(seed));
            GlobalConstant::InfluenceID = InfluenceId("GOD");
            for (; played < years * 36; ++played) Round().finish();
            if (!story().saveNow(later, error)) return std::fprintf(stderr, "%s\n", error.c_str()), 1;
            game = later;
        }
        for (const Kind& kind : kinds)
            for (int ratio : {1, 2, 3})
                measure(game, "year_" + std::to_string(years) + "_" + kind.name, kind.kind, ratio, sieges);
    }
    std::filesystem::remove(later);
}
