#include "core/GlobalConstant.h"
#include "core/Numbers.h"
#include "core/Random.h"
#include "core/Text.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "data/codes/People.h"
#include "data/codes/Powers.h"
#include "model/city/City.h"
#include "model/city/YoungOfficers.h"
#include "model/hero/Hero.h"
#include "model/hero/SpecialSkills.h"
#include "model/influence/Influence.h"
#include "model/world/World.h"

/// People whom no story knows: officers who rise in a city, and commanders for armies that spring up.

static int upTo(int count) { return cut(count * randomReal()); }

static bool hasNamesake(const Hero& man) {
    for (const Hero& one : story().tHero)
        if (one.Name == man.Name && one.FamilyName == man.FamilyName && one.HealthyID != health::Dead)
            return true;
    return false;
}
/// Somebody of the culture with names, traits and one or two special skills; `years` old now.
static Hero newMan(CultureId culture, int years, const std::string& sex = "男") {
    StoryInfo& game = story();
    Hero man;
    man.Sex = sex;
    man.CultureID = culture;
    for (int tries = 0; tries < 10; ++tries) {
        man.FamilyName = game.getHeroFamilyName_Random(culture);
        man.Name = game.getHeroLastName_Random(man.Sex, culture, man.FamilyName);
        if (!hasNamesake(man)) break; // some peoples have few names
    }
    man.Name2 = game.getHeroName2_Random(culture);
    man.BirthRound = game.nGameRounds - years * 36;
    man.DeathRound = man.BirthRound + (60 + cut(std::ceil(20 * randomReal()))) * 36;
    man.HealthyID = health::Adult;
    man.StatusID = condition::Well;
    man.IdentityID = identity::Free;
    man.PersonalityID = game.getHeroPersonality_Random();
    man.AmbitionID = game.getHeroAmbition_Random();
    man.GiftID = game.getHeroGift_Random();
    man.QualityID = game.getHeroQuality_Random();
    man.ArmyCount = 10000;
    man.isShow = man.isAction = 1;
    int one = upTo(32), other = upTo(32);
    while (other == one) other = upTo(32);
    man.*specialSkills[one] = man.*specialSkills[other] = 1;
    man.TanSuo = 0; // explorers are found, not made
    return man;
}
static int wanderersAge() { return 15 + cut(std::ceil(30 * randomReal())); }

static std::string born(const Hero& man, bool courtesyName = true) {
    return man.getFullName() + (courtesyName ? "，字" + man.Name2 : "") + "，" +
           (man.Place.empty() ? "" : man.Place + "人，") + "生于" + getYeartoString(man.BirthRound) + "年";
}
/// What follows once he is complete: his face, what people say of him, how he fights, what he owns.
static void finish(Hero& man, const City& city, bool owns = true) {
    man.dealData();
    man.ThumbPath = story().getHeroIcon_Random(man.Sex, man.getHeroImageType(), man.CultureID);
    man.getNewHeroIntroduction();
    man.SoloID = man.getNewHeroSoloID();
    if (owns) man.addExtraContent2NewHero(city.CityID);
}

static CultureId cultureOf(const City& city, const Influence* power) {
    return city.CultureID ? city.CultureID : power && power->CultureID ? power->CultureID : culture::Han;
}
static std::string birthplace(const City& city) {
    Cities near = city.getNearCity();
    return near.empty() ? "" : (*randomOf(near))->Name;
}

struct Talent {
    int base, cap;
    double least = 0.4;
    int draw() const { return std::min(cap, cut(base * (least + 0.8 * randomReal()))); }
};
struct Talents {
    Talent control, power, intelligence, knowledge;
    void give(Hero& man) const {
        man.Control = control.draw(), man.Power = power.draw();
        man.Intelligence = intelligence.draw(), man.Knowledge = knowledge.draw();
    }
};
static void giveAnyAbilities(Hero& man, int base, int cap) {
    for (int HeroFields::*value :
         {&HeroFields::Control, &HeroFields::Power, &HeroFields::Intelligence, &HeroFields::Knowledge})
        man.*value = std::min(cap, upTo(base));
}
static constexpr Talents wanderers[3] = {{{70, 85}, {60, 75}, {50, 60}, {40, 50}},
                                         {{50, 60}, {75, 85}, {30, 40}, {20, 30}},
                                         {{20, 30}, {10, 20}, {75, 85}, {60, 70}}};
static constexpr Talents volunteers[3] = {{{80, 90}, {70, 80}, {60, 65}, {50, 55}},
                                          {{60, 65}, {85, 90}, {40, 45}, {30, 35}},
                                          {{30, 35}, {20, 25}, {85, 90}, {70, 75}}};

/// A man of the road who takes up arms.
static Hero newCommander(const City& city, City::Post post, CultureId culture, const Talents* abilities,
                         int base, int cap) {
    Hero man = newMan(culture ? culture : cultureOf(city, city.getInfluence()), wanderersAge());
    man.Place = birthplace(city);
    if (post == City::anyone) giveAnyAbilities(man, base, cap);
    else abilities[post].give(man);
    man.Friendly = 1 + upTo(998);
    return man;
}
static void makeRestless(Hero& man) { man.AmbitionID = AmbitionId(upTo(100) % 2 == 0 ? "A1" : "A2"); }
static void makeSwift(Hero& man) {
    if (randomReal() > 0.7) man.ShenSu = 1;
    if (randomReal() > 0.5) man.JiLi = 1;
}

Hero City::makeThiefHero(Post post, CultureId culture) const {
    Hero man = newCommander(*this, post, culture, wanderers, 60, 70);
    makeRestless(man), makeSwift(man);
    man.Introduction = born(man) + "。流寇出身，肆虐" + Name + "一带。";
    finish(man, *this);
    return man;
}
Hero City::makeVolunteerHero(Post post, InfluenceId power, CultureId culture) const {
    Hero man = newCommander(*this, post, culture, volunteers, 70, 75);
    makeRestless(man), makeSwift(man);
    man.InfluenceID = power;
    man.IdentityID = identity::Official;
    man.Honor = 70;
    man.Introduction = born(man) + "。公元" + std::to_string(story().nGameYear) +
                       "年，受到大宋还都汴京的鼓舞，组织义军攻打" + Name + "城。";
    finish(man, *this);
    return man;
}
Hero City::makeBesiegeHero(Post post) const {
    Influence* power = getInfluence();
    Hero man = newCommander(*this, post, {}, wanderers, 60, 70);
    makeRestless(man);
    man.IdentityID = identity::Official;
    man.Introduction =
        born(man) + "。由君主提拔，成为了" + (power ? power->InfluenceName : Name) + "政权的一员。";
    finish(man, *this);
    return man;
}
Hero City::makeHero2GiveFriendly(Post post) const {
    static constexpr Talents abilities[3] = {
        {{80, 80, 0.35}, {60, 75}, {50, 60}, {40, 50}}, wanderers[1], wanderers[2]};
    Hero man = newCommander(*this, post, {}, abilities, 60, 70);
    man.Introduction = born(man) + "。流寇出身，肆虐" + Name + "一带。";
    finish(man, *this);
    return man;
}
Hero City::makeHero2PastKingEffect() const {
    Hero man = newCommander(*this, anyone, {}, nullptr, 0, 0);
    man.Control = 80 + upTo(10), man.Power = 85 + upTo(10), man.Intelligence = 50 + upTo(20),
    man.Knowledge = 50 + upTo(20);
    man.Introduction = born(man) + "。流寇出身，肆虐" + Name + "一带。";
    finish(man, *this);
    return man;
}

Hero youngOfficer(const City& city, const Influence* power, const std::string& sex) {
    Hero man = newMan(cultureOf(city, power), 15, sex);
    man.Place = city.Name;
    man.Position = city.CityID;
    man.IdentityID = identity::Official;
    man.Honor = 100;
    man.Income = 10;
    if (!power) return man;
    man.InfluenceID = power->InfluenceID;
    if (Hero* ruler = power->Leader()) man.Friendly = cut(ruler->Friendly + 60 * randomReal() - 30);
    return man;
}
void present(Hero& man, const City& city, const Hero& sponsor, bool owns) {
    const Influence* power = getInfluence(man.InfluenceID);
    man.Introduction = born(man, false) + "，由" + sponsor.getFullName() + "提拔，" +
                       (power ? "成为了" + power->InfluenceName + "政权的一员。" : "");
    finish(man, city, owns);
}
void takeAfter(Hero& man, const Hero& mentor) {
    for (int HeroFields::*value : abilities) man.*value = cut(0.9 * (mentor.*value));
}

Hero City::makeHero2Training(const Hero& mentor) const {
    Hero man = youngOfficer(*this, mentor.getInfluence(), "男");
    takeAfter(man, mentor);
    present(man, *this, mentor);
    return man;
}

Hero drawOfficer(const City& city) {
    const Influence* power = city.getInfluence();
    const Hero* ruler = power ? power->Leader() : nullptr;
    Hero man = youngOfficer(city, power, "男");
    if (!ruler) return man;
    // A leader, a fighter, a strategist or an administrator, in the measure of the ruler.
    static constexpr int caps[4][4] = {
        {82, 73, 63, 51}, {62, 83, 44, 31}, {33, 26, 82, 70}, {34, 22, 71, 85}};
    auto& cap = caps[upTo(4)];
    Talents{{ruler->Control, cap[0]},
            {ruler->Power, cap[1]},
            {ruler->Intelligence, cap[2]},
            {ruler->Knowledge, cap[3]}}
        .give(man);
    man.Introduction = born(man) + "。由君主提拔，成为了" + power->InfluenceName + "政权的一员。";
    finish(man, city);
    return man;
}
Hero* enlist(const Hero& draft) {
    const Influence* power = draft.getInfluence();
    const Hero* ruler = power ? power->Leader() : nullptr;
    Hero* officer = ruler ? story().addHero(draft) : nullptr;
    if (officer) officer->setHistory2Influence(story().nGameRounds, ruler->ThumbPath, power->InfluenceName);
    return officer;
}
void City::makeNewHero() {
    const Influence* power = getInfluence();
    const Hero* officer = power && power->Leader() ? enlist(drawOfficer(*this)) : nullptr;
    if (officer && isOfPlayer() && GlobalConstant::world)
        GlobalConstant::world->reports<Joined>().push_back({officer->HeroID, CityID});
}
