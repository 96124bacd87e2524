#include "Options.h"
#include "core/GlobalConstant.h"
#include "core/Random.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "data/rules/RulesEvents.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include "model/round/Round.h"
#include "model/world/Game.h"
#include "model/world/World.h"
#include "stage/Files.h"
#include <algorithm>
#include <cstdio>
#include <string>

/// ./bench pages [--story CODE] [--power ID] [--years N] [--seed S]
/// What history tells a player who only ends his turns, and how those of whom it speaks stand on that day;
/// then the dated pages that didn't come.

static std::string standing(const Hero* hero) {
    if (!hero) return "nobody";
    std::string text = hero->getFullName();
    if (hero->HealthyID == "H3") return text + " (dead)";
    const Influence* power = hero->getInfluence();
    const City* place = hero->getPosition();
    text += " (" + hero->IdentityID.text() + " in " + (place ? place->Name : "no place");
    if (power)
        text +=
            ", " + power->InfluenceName + " with " + std::to_string(power->getCityList().size()) + " places";
    return text + ")";
}

static std::string standing(InfluenceId id) {
    const Influence* power = getInfluence(id);
    if (!power || power->isShow <= 0) return id ? id.text() + " (gone)" : "nobody";
    return power->InfluenceName + " with " + std::to_string(power->getCityList().size()) + " places";
}

template <class Page> static bool told(const std::string& title) {
    return std::ranges::any_of(GlobalConstant::world->reports<Page>(),
                               [&](auto& page) { return page.title == title; });
}

static void print(const char* mark, const std::string& title, const std::string& how) {
    const int round = story().nGameRounds;
    std::printf("%s %d.%d.%d %s: %s\n", mark, round / 36, round % 36 / 3 + 1, round % 3 + 1, title.c_str(),
                how.c_str());
}

int main(int count, char** words) {
    int years = 15, seed = 1;
    std::string code = "E00008", power;
    readOptions(count, words, {{"--years", years}, {"--seed", seed}, {"--story", code}, {"--power", power}});
    setRandomSeed(seed);
    std::string error;
    if (!openGame(stage::files::programFolder() + "data/sqlite/new/" + code + ".sqlite", error))
        return std::fprintf(stderr, "%s\n", error.c_str()), 1;
    if (!power.empty()) GlobalConstant::InfluenceID = InfluenceId(power);
    std::printf("%s %s, seed %d\n", code.c_str(), standing(GlobalConstant::InfluenceID).c_str(), seed);
    for (int round = 0; round < years * 36 && !GlobalConstant::isGameOver; ++round) {
        Round().finish();
        for (const AttackEventRow* row : story().getAttackEvent()) {
            const City *from = getCity(row->FromCity), *target = getCity(row->TargetCity);
            print(told<CampaignPage>(row->Name) ? "+" : "-", row->Name,
                  standing(row->FromInfluence) + " from " + from->Name + " of " +
                      standing(from->InfluenceID) + " against " + target->Name + " of " +
                      standing(target->InfluenceID));
        }
        for (const HeroEventRow* row : story().getHeroEvent())
            if (!row->Name.empty())
                print(told<EncounterPage>(row->Name) ? "+" : "-", row->Name,
                      standing(getHero(row->ActiveHero)) + ", " + standing(getHero(row->TargetHero)));
    }
    std::printf("at the end %s\n", standing(GlobalConstant::InfluenceID).c_str());
}
