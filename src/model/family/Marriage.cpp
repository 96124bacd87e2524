#include "model/family/Marriage.h"
#include "core/Numbers.h"
#include "core/Random.h"
#include "data/Lists.h"
#include "data/Lookup.h"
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
    bride.HealthyID = ADULT, bride.StatusID = HeroStatusId("S4"), bride.IdentityID = CONSORT;
    bride.ArmyCount = 10000, bride.Friendly = 1 + cut(998 * randomReal());
    bride.PersonalityID = PersonalityId("P4"), bride.AmbitionID = AmbitionId("A5");
    bride.GiftID = GiftId("G5"), bride.QualityID = QualityId("Q1");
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
