#include "model/family/Marriage.h"
#include "core/Numbers.h"
#include "core/Random.h"
#include "data/StoryInfo.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include "data/Lookup.h"
#include "data/codes/People.h"
#include "model/army/Army.h"
#include "model/hero/SpecialSkills.h"
#include "model/influence/Announce.h"
#include "model/influence/Shelter.h"

static constexpr int MARRIAGE_AGE = 18;

bool areKin(const Hero& one, const Hero& other) {
    auto shared = [](auto a, auto b) { return a && a == b; };
    return shared(one.FamilyID, other.FamilyID) || shared(one.ParentID, other.ParentID) ||
           shared(one.MotherID, other.MotherID) || one.ParentID == other.HeroID ||
           one.MotherID == other.HeroID || other.ParentID == one.HeroID || other.MotherID == one.HeroID;
}
bool mayWed(const Hero& groom, const Hero& bride) {
    return groom.Sex != bride.Sex && groom.HealthyID != health::Dead && bride.HealthyID != health::Dead &&
           groom.getHeroAge() >= MARRIAGE_AGE && bride.getHeroAge() >= MARRIAGE_AGE &&
           !areKin(groom, bride) && !bride.isInfluenceLeader();
}

/// Where she will live: with him, or where he comes from.
static CityId homeOf(const Hero& groom, const Influence& power) {
    if (groom.getPosition()) return groom.Position;
    for (const Army* army : story().getArmyJob(groom.HeroID))
        if (getCity(army->FromCity)) return army->FromCity;
    const City* capital = shelterFor(power, Guest::Ruler);
    return capital ? capital->CityID : CityId();
}
void fileMarriage(Hero& groom, Hero& bride) {
    story().addHeroMarry(groom.HeroID, bride.HeroID);
    remember(groom, groom.getFullName() + "与" + bride.getFullName() + "结为夫妻");
    remember(bride, bride.getFullName() + "与" + groom.getFullName() + "结为夫妻");
}

bool wed(Hero& groom, Hero& bride) {
    Influence* power = groom.getInfluence();
    if (!power || !mayWed(groom, bride)) return false;
    const bool consort = groom.isInfluenceLeader();
    const bool serves = bride.InfluenceID == groom.InfluenceID && bride.isOffical();
    if (!serves) {
        const CityId home = homeOf(groom, *power);
        const int merit = bride.Credit;
        bride.setItem2Influence(power->InfluenceID); // what she wears comes with her
        bride.getEmployed(power->InfluenceID, home ? home : bride.Position);
        bride.setCredit(merit - bride.Credit);
    }
    if (consort) bride.beWife(); // and keeps the posts that she has
    fileMarriage(groom, bride);
    return true;
}

void delight(Hero& hero) {
    for (auto ability : abilities) hero.*ability += 3 + cut(randomReal() * 5);
    hero.dealData();
    hero.setCredit(1000 + cut(randomReal() * 2000));
}

Hero makeBride(CultureId culture, const std::string& family) {
    StoryInfo& game = story();
    Hero bride;
    bride.Sex = "女", bride.CultureID = culture;
    bride.FamilyName = family.empty() ? game.getHeroFamilyName_Random(culture) : family;
    bride.Name = game.getHeroLastName_Random(bride.Sex, culture, bride.FamilyName);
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
    if (!husband.isInfluenceLeader()) wife->setOffical(power.InfluenceID, place.CityID); // as others' wives
    fileMarriage(husband, *wife);
    return wife;
}
