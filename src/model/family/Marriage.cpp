#include "model/family/Marriage.h"
#include "core/Numbers.h"
#include "core/Random.h"
#include "data/StoryInfo.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include "data/Lookup.h"
#include "data/codes/People.h"
#include "model/influence/Announce.h"

Hero makeBride(CultureId culture) {
    StoryInfo& game = story();
    Hero bride;
    bride.Sex = "女", bride.CultureID = culture;
    bride.FamilyName = game.getHeroFamilyName_Random(culture);
    bride.Name = game.getHeroLastName_Random(bride.Sex, culture);
    bride.Name2 = game.getHeroName2_Random(culture);
    bride.BirthRound = game.nGameRounds - 18 * 36;
    bride.DeathRound = bride.BirthRound + (60 + cut(std::ceil(20 * randomReal()))) * 36;
    bride.HealthyID = health::Adult, bride.StatusID = condition::Well, bride.IdentityID = identity::Consort;
    bride.ArmyCount = 10000, bride.Friendly = 1 + cut(998 * randomReal());
    bride.PersonalityID = personality::Timid, bride.AmbitionID = ambition::None;
    bride.GiftID = gift::OldAge, bride.QualityID = quality::Loyal;
    bride.isShow = bride.isAction = 1;
    return bride;
}
Hero* marry(const Hero& bride, Hero& husband, const Influence& power, const City& place) {
    Hero* wife = story().addHero(bride);
    if (!wife) return nullptr;
    wife->InfluenceID = power.InfluenceID, wife->Position = place.CityID;
    wife->dealData();
    story().addHeroMarry(husband.HeroID, wife->HeroID);
    remember(husband, husband.getFullName() + "与" + wife->getFullName() + "结为夫妻");
    remember(*wife, wife->getFullName() + "与" + husband.getFullName() + "结为夫妻");
    return wife;
}
