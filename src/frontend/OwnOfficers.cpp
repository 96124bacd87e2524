#include "frontend/OwnOfficers.h"
#include "core/DataFolder.h"
#include "core/Numbers.h"
#include "core/Random.h"
#include "data/GameFile.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "data/codes/People.h"
#include "model/round/Round.h"
#include "model/hero/Hero.h"
#include "stage/Files.h"
#include <algorithm>

void addOwnOfficers() {
    std::string path = datafolder::path(datafolder::HERO_LIST), error;
    if (!stage::files::exists(path)) return;
    auto file = Database::open(path, "", error);
    if (!file) return Log("The player's own officers can't be read: " + error);
    constexpr int year = 36;
    const int now = story().nGameRounds;
    gamefile::load<Hero>(*file, [&](Hero& officer) {
        officer.HeroID = HeroId("T" + officer.HeroID.text());
        officer.BirthRound = now - officer.BirthRound * year; // the editor keeps the age
        int natural = officer.BirthRound + (60 + cut(std::ceil(20 * randomReal()))) * year;
        officer.DeathRound = std::max(natural, now + (5 + cut(std::ceil(10 * randomReal()))) * year);
        officer.isShow = 1;
        officer.InfluenceID.clear(), officer.OfficalID.clear();
        officer.IdentityID = identity::Free, officer.HealthyID = health::Adult;
        officer.Position = whereHeAppears(officer, nullptr);
        if (Hero* filed = story().addHero(officer)) filed->dealData();
    });
}
