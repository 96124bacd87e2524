#include "Options.h"
#include "core/GlobalConstant.h"
#include "core/Random.h"
#include "data/Lists.h"
#include "data/Lookup.h"
#include "data/codes/Armies.h"
#include "data/codes/People.h"
#include "data/rules/RulesHero.h"
#include "model/round/Round.h"
#include "model/world/Game.h"
#include "model/world/World.h"
#include "stage/Files.h"
#include "stage/Image.h"
#include <algorithm>
#include <cmath>
#include <cstdio>
#include <map>
#include <string>
#include <unordered_map>

/// ./bench history [--years N] [--seed S] [--story CODE] [--map FOLDER]
/// How a watched realm develops: who holds how much, year by year, and with --map a picture of it, each power
/// in its colour. This is where one sees what a change of the tables does to the world.

static std::uint32_t colorOf(InfluenceId id) {
    const Influence* power = getInfluence(id);
    if (!power) return 0xffe8e0d0;
    return 0xff000000 | std::uint32_t(std::strtoul(power->Color.c_str(), nullptr, 16));
}

/// Each spot in the colour of the nearest place's owner, and the places as dots.
static void draw(const std::string& path) {
    const Cities places = story().getAllCity();
    int right = 1, bottom = 1;
    for (City* c : places) right = std::max(right, c->nX), bottom = std::max(bottom, c->nY);
    const double scale = 1000.0 / std::max(right, bottom), reach = 60;
    const int width = int(right * scale) + 20, height = int(bottom * scale) + 20;
    stage::Image image(width, height, 0xffffffff);
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x) {
            double least = 1e9;
            City* nearest = nullptr;
            for (City* c : places)
                if (double d = std::hypot(c->nX * scale + 10 - x, c->nY * scale + 10 - y); d < least)
                    least = d, nearest = c;
            if (least < reach) image.setPixel(x, y, least < 2 ? 0xff000000 : colorOf(nearest->InfluenceID));
        }
    if (!image.savePng(path)) std::fprintf(stderr, "%s can't be written\n", path.c_str());
}

static void tell(int year) {
    std::vector<Influence*> powers = story().getInfluenceList();
    auto size = [](Influence* p) { return p->getCityList().size(); };
    std::stable_sort(powers.begin(), powers.end(), [&](auto* a, auto* b) { return size(a) > size(b); });
    double people = 0, garrisons = 0, recruits = 0, inArmies = 0, money = 0, food = 0;
    int free = 0, cities = 0;
    for (City& c : story().tCity) {
        people += c.People, garrisons += c.ArmyCount, recruits += c.NormalSoldier;
        free += !c.InfluenceID, ++cities;
    }
    const auto vassals = std::count_if(powers.begin(), powers.end(), [](Influence* p) {
        return !story().getInfluenceList_Attached(p->InfluenceID).empty();
    });
    int out = 0, bandits = 0, officials = 0, adults = 0;
    for (Army& a : story().tArmy)
        inArmies += a.getArmyCount(), out += a.isOutside(), bandits += a.ArmyType == armyType::Bandits;
    for (Influence* p : powers) money += p->Money, food += p->Food;
    for (Hero& h : story().tHero)
        if (h.HealthyID == health::Adult) ++adults, officials += isOfficial(h.IdentityID);
    std::printf("year %3d: %3zu powers (%d vassals), %3d of %d places free, people %.1fM, recruits %.2fM, "
                "garrisons %.2fM, armies %d (%d out, %d bandits) "
                "%.2fM, money %.0fM, food %.0fM, %d persons, %d serve;",
                year, powers.size(), int(vassals), free, cities, people / 1e6, recruits / 1e6,
                garrisons / 1e6, story().tArmy.size(), out, bandits, inArmies / 1e6, money / 1e6, food / 1e6,
                adults, officials);
    for (std::size_t i = 0; i < std::min<std::size_t>(8, powers.size()); ++i)
        std::printf(" %s %zu", powers[i]->InfluenceName.c_str(), size(powers[i]));
    if (const Hero* ruler = powers.empty() ? nullptr : powers[0]->Leader()) {
        const HeroFamilyRow* clan = story().getFamily(ruler->FamilyID); // strife splits realms of other clans
        std::printf("; first %s, rank %s, %s", ruler->getFullName().c_str(),
                    powers[0]->StyleID.text().c_str(),
                    clan && clan->HeroID == ruler->HeroID ? "heads his clan" : "no head of a clan");
    }
    std::printf("\n");
    std::fflush(stdout);
}

/// The place against which most armies are on their way, and how many.
static std::pair<int, std::string> mostWanted() {
    std::unordered_map<CityId, int> coming;
    for (const Army& army : story().tArmy)
        if (army.isOutside() && army.AttackCity) ++coming[army.AttackCity];
    std::pair<int, std::string> most;
    for (auto [id, armies] : coming)
        if (const City* place = getCity(id); place && armies > most.first) most = {armies, place->Name};
    return most;
}

int main(int count, char** words) {
    int years = 50, seed = 1;
    std::string code = "E00008", maps;
    readOptions(count, words, {{"--years", years}, {"--seed", seed}, {"--story", code}, {"--map", maps}});
    if (!maps.empty()) maps += "/";
    setRandomSeed(seed);
    std::string error;
    if (!openGame(stage::files::programFolder() + "data/sqlite/new/" + code + ".sqlite", error))
        return std::fprintf(stderr, "%s\n", error.c_str()), 1;
    GlobalConstant::InfluenceID = InfluenceId("GOD");
    std::vector<std::pair<InfluenceId, std::string>> first;
    for (const Influence* power : story().getInfluenceList())
        first.emplace_back(power->InfluenceID, power->InfluenceName);
    std::map<int, int> kinds; // of news, by type
    std::pair<int, std::string> wanted;
    int wantedIn = 0;
    for (int year = 0; year <= years; ++year) {
        if (year == 0 || year <= 5 || year % 5 == 0) tell(year);
        if (!maps.empty() &&
            (year == 0 || year == 5 || year == 10 || year == 25 || year == 50 || year == 100))
            draw(maps + code + "-" + std::to_string(seed) + "-" + std::to_string(year) + ".png");
        for (int round = 0; round < 36 && year < years; ++round) {
            Round().finish();
            for (auto& news : GlobalConstant::world->reports<TurnResult>()) ++kinds[news.type];
            if (auto now = mostWanted(); now.first > wanted.first) wanted = now, wantedIn = year + 1;
        }
    }
    std::printf("still there:");
    for (auto& [id, name] : first)
        if (const Influence* power = getInfluence(id); power && power->isShow > 0)
            std::printf(" %s %s", id.text().c_str(), name.c_str());
    std::printf("\n");
    std::printf("most armies against one place: %d, %s in year %d\n", wanted.first, wanted.second.c_str(),
                wantedIn);
    std::printf("news by type:");
    for (auto [kind, times] : kinds) std::printf(" %d: %d", kind, times);
    std::printf("\n");
}
