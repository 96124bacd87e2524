#include "frontend/OwnOfficers.h"
#include "core/DataFolder.h"
#include "core/Numbers.h"
#include "core/Random.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "data/codes/People.h"
#include "editor/OfficerFile.h"
#include "kit/Alerts.h"
#include "model/hero/Hero.h"
#include "model/hero/SpecialSkills.h"
#include "model/round/Round.h"
#include <algorithm>

/// What the editor lets the player set. The file may come from anybody: what else stands there, as merit,
/// treasures or parents, is his own invention.
static Hero asDrawn(const Hero& row) {
    Hero officer;
    officer.FamilyName = row.FamilyName, officer.Name = row.Name;
    officer.Name2 = row.Name2, officer.Name3 = row.Name3;
    officer.Introduction = row.Introduction, officer.Sex = row.Sex, officer.CultureID = row.CultureID;
    officer.ThumbPath = row.ThumbPath;
    if (row.SoloID != "0") officer.SoloID = row.SoloID;
    officer.StatusID = row.StatusID, officer.Friendly = row.Friendly, officer.ArmyCount = row.ArmyCount;
    officer.PersonalityID = row.PersonalityID, officer.AmbitionID = row.AmbitionID;
    officer.GiftID = row.GiftID, officer.QualityID = row.QualityID;
    for (auto ability : abilities) officer.*ability = row.*ability;
    for (auto skill : specialSkills) officer.*skill = row.*skill > 0;
    return officer;
}

void addOwnOfficers() {
    std::string error;
    const std::vector<Hero> rows = OfficerFile::getNewHeroList(error);
    if (!error.empty())
        return showAlert("自建的武将没有加入这次征途：" + error + "\n请到“功能设置”的“新建武将”中重置。");
    constexpr int year = 36;
    const int now = story().nGameRounds;
    for (const Hero& row : rows) {
        Hero officer = asDrawn(row);
        officer.HeroID = HeroId("T" + row.HeroID.text());
        officer.BirthRound = now - std::clamp(row.BirthRound, 15, 99) * year; // the editor keeps the age
        officer.DeathRound = officer.BirthRound + (60 + cut(std::ceil(20 * randomReal()))) * year;
        if (officer.DeathRound <= now) // nobody is drawn to be dead when the story begins
            officer.DeathRound = now + (5 + cut(std::ceil(10 * randomReal()))) * year;
        officer.isShow = 1;
        officer.IdentityID = identity::Free, officer.HealthyID = health::Adult;
        officer.Position = whereHeAppears(officer, nullptr);
        if (Hero* filed = story().addHero(officer)) filed->dealData(), tellLater(filed->HeroID);
    }
}

std::vector<Hero*> ownOfficers() {
    std::vector<Hero*> all = story().getAllHeroList();
    std::erase_if(all, [](const Hero* hero) { return !isOwnOfficer(hero->HeroID); });
    return all;
}
