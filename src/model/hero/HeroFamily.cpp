#include "core/GlobalConstant.h"
#include "core/Member.h"
#include "core/Numbers.h"
#include "core/Random.h"
#include "core/Text.h"
#include "data/StoryInfo.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include "data/Lookup.h"
#include "data/codes/People.h"
#include "data/codes/Powers.h"
#include "data/rules/RulesHero.h"
#include "model/hero/SpecialSkills.h"
#include "model/influence/Announce.h"
#include "model/influence/Shelter.h"
#include "model/world/World.h"
#include <algorithm>

static constexpr int AGE_OF_PARENTS = 18, AGE_OF_SERVICE = 15;

static int up(double value) { return cut(std::ceil(value)); }
static const char* childOf(const Hero& child) { return child.Sex == "男" ? "儿子" : "女儿"; }

std::vector<Hero*> Hero::getHeroChildren() const { return story().getHeroBrother(HeroID); }
std::vector<Hero*> Hero::getHeroChildren_Mother() const { return story().getHeroBrotherByMother(HeroID); }

// New people of a family. They begin with the same empty record.

/// Drawn anew while somebody close bears it: two living sisters of one name are one too many.
static void name(Hero& kin, const Heroes& family) {
    for (int tries = 0; tries < 30; ++tries) {
        kin.Name = story().getHeroLastName_Random(kin.Sex, kin.CultureID, kin.FamilyName);
        if (std::ranges::none_of(family, [&](const Hero* one) { return one && one->Name == kin.Name; }))
            return;
    }
}

static Hero newKin(const Hero& elder, const std::string& sex, CultureId culture, Heroes family) {
    Hero kin;
    kin.FamilyName = elder.FamilyName, kin.FamilyID = elder.FamilyID, kin.Place = elder.Place;
    kin.Sex = sex, kin.CultureID = culture;
    family.push_back(getHero(elder.HeroID));
    name(kin, family);
    kin.Name2 = story().getHeroName2_Random(culture);
    kin.StatusID = condition::Well, kin.IdentityID = identity::Free;
    kin.PersonalityID = story().getHeroPersonality_Random(),
    kin.AmbitionID = story().getHeroAmbition_Random();
    kin.GiftID = story().getHeroGift_Random(), kin.QualityID = story().getHeroQuality_Random();
    for (auto skill : specialSkills) kin.*skill = elder.*skill > 0;
    kin.isAction = 1;
    return kin;
}
static int lifeFrom(int birth) { return birth + (60 + up(randomReal() * 20)) * 36; }

Hero Hero::makeChild(const Hero* mother) const {
    static const Hero nobody;
    const Hero& she = mother ? *mother : nobody;
    const CultureId culture = CultureID                     ? CultureID
                              : mother && mother->CultureID ? mother->CultureID
                                                            : culture::Han;
    Heroes family = getHeroChildren();
    if (mother) {
        const Heroes hers = mother->getHeroChildren_Mother();
        family.insert(family.end(), hers.begin(), hers.end());
        family.push_back(getHero(mother->HeroID));
    }
    Hero child = newKin(*this, chance(0.5) ? "男" : "女", culture, std::move(family));
    const bool son = child.Sex == "男";
    // Sons take after their father, daughters after their mother.
    auto inherit = [&](int HeroFields::*ability, double sonsFather, double sonsMother,
                       double daughtersMother) {
        child.*ability = son ? up((sonsFather * (this->*ability) + sonsMother * (she.*ability)) / 12)
                             : up((this->*ability + daughtersMother * (she.*ability)) / 12);
    };
    inherit(&HeroFields::Control, 2, 1, 1), inherit(&HeroFields::Power, 2, 1, 1);
    inherit(&HeroFields::Intelligence, 1.8, 1.2, 2.2), inherit(&HeroFields::Knowledge, 1.6, 1.4, 2.4);
    child.BirthRound = story().nGameRounds - cut(randomReal() * 36);
    child.DeathRound = lifeFrom(child.BirthRound);
    child.Introduction = getFullName() + (son ? "之子" : "之女");
    child.HealthyID = health::Child;
    child.Friendly = mother ? up((Friendly + mother->Friendly) / 2.0) : Friendly;
    child.ParentID = HeroID, child.MotherID = she.HeroID;
    child.ThumbPath = story().getHeroIcon_Random(child.Sex, child.getHeroImageType(), culture);
    return child;
}

Hero Hero::getFamilyBrother() const {
    const Hero* father = getHero(ParentID);
    Hero brother = newKin(*this, "男", CultureID, father ? father->getHeroChildren() : Heroes());
    for (auto ability : abilities) brother.*ability = halfUp(this->*ability * (0.8 + randomReal() * 0.1));
    brother.BirthRound = story().nGameRounds - AGE_OF_SERVICE * 36;
    brother.DeathRound = lifeFrom(brother.BirthRound);
    const Cities estates = getCity2ExtraContent();
    if (City* const* home = randomOf(estates)) brother.Place = (*home)->Name;
    brother.Introduction = brother.getFullName() + "，" +
                           (brother.Place.empty() ? "" : brother.Place + "人，") + "生于" +
                           getYeartoString(brother.BirthRound) + "年。" + getFullName() + "族弟";
    brother.HealthyID = health::Adult;
    brother.Friendly = halfUp(Friendly * (0.95 + randomReal() * 0.1));
    brother.isShow = 1;
    brother.ThumbPath = story().getHeroIcon_Random("男", getHeroImageType(), CultureID);
    return brother;
}
std::string Hero::getHeroImageType() const { return Control > 70 || Power > 70 ? "T1" : "T2"; }

// Births

static Hero* bear(const Hero& father, const Hero* mother) {
    Hero child = father.makeChild(mother);
    if (!child.addHero()) return nullptr;
    Hero* born = getHero(child.HeroID);
    const City* at = mother && mother->getPosition() ? mother->getPosition() : father.getPosition();
    remember(*born, at ? "生于" + at->Name : "出生");
    return born;
}
static void askForName(const Hero& child, const Hero& mother) {
    if (GlobalConstant::world)
        GlobalConstant::world->reports<ChildNaming>().push_back({child.HeroID, mother.HeroID});
}
/// Not while another lord has her, as a captive or in his service.
static bool mayBear(const Hero& woman, const Hero& father) {
    return woman.HealthyID == health::Adult && woman.getHeroAge() >= AGE_OF_PARENTS &&
           woman.IdentityID != identity::Captive &&
           (!woman.InfluenceID || story().isOneHouse(woman.InfluenceID, father.InfluenceID));
}

/// Married or gifted: one great ability, two good ones, or three fair ones.
static bool foundsFamily(const Hero& man, bool married) {
    int great = 0, good = 0, fair = 0;
    for (auto ability : abilities)
        great += man.*ability > 90, good += man.*ability > 80, fair += man.*ability > 70;
    // A good one counts as a fair one as well, and once more.
    return married || great >= 1 || good >= 2 || good + fair >= 3;
}

static void officialsChild(Hero& father, const Influence& power, const Heroes& wives) {
    if (father.getHeroChildren().size() >= 2 || !foundsFamily(father, !wives.empty()) || randomReal() <= 0.9)
        return;
    const Heroes order = randomSort(wives);
    auto mother = std::find_if(order.begin(), order.end(),
                               [&](Hero* w) { return mayBear(*w, father) && w->isShow > 0; });
    if (mother == order.end() && !settings().MakeChild) return;
    Hero* child = bear(father, mother == order.end() ? nullptr : *mother);
    if (!child) return;
    Hero* ruler = power.Leader();
    const Alike alike{.words = "喜得子女。",
                      .person = father.getFullName(),
                      .whose = ruler ? ruler->getFullName() + "的部下" : ""};
    announce({.type = news::Birth,
              .content = alike.whose + alike.person + "的" + childOf(*child) + "出生了，名为" +
                         child->getFullName() + "！",
              .influence2 = power.InfluenceID,
              .alike = alike});
}

static void rulersChild(Hero& father, const Influence& power, const Heroes& wives) {
    const Heroes order = randomSort(wives);
    auto first = [&](auto fits) {
        auto wife = std::find_if(order.begin(), order.end(),
                                 [&](Hero* w) { return mayBear(*w, father) && fits(*w); });
        return wife == order.end() ? nullptr : *wife;
    };
    bool likely = randomReal() > 0.5;
    // Each consort of the player gets a child before any has a second.
    Hero* mother = power.isPlayer()
                       ? first([](Hero& w) { return w.isShow > 0 && w.getHeroChildren_Mother().empty(); })
                       : nullptr;
    if (mother) likely = true;
    else if (father.getHeroChildren().size() < 3 * wives.size())
        mother = first([](Hero& w) { return w.getHeroChildren_Mother().size() < 3; });
    Hero* child = likely && mother ? bear(father, mother) : nullptr;
    if (!child) return;
    if (power.isPlayer()) return askForName(*child, *mother);
    announce(news::Birth,
             father.getFullName() + "的" + childOf(*child) + "出生了，名为" + child->getFullName() + "！",
             power.InfluenceID);
}

void Hero::addHeroChild() {
    const int age = getHeroAge();
    if (HealthyID != health::Adult || Sex != "男" || age < 20 || age > 50) return;
    const bool official = IdentityID == identity::Official || IdentityID == identity::Retainer;
    if (!official && IdentityID != identity::Ruler) return;
    Influence* power = getInfluence();
    if (!power ||
        !(StatusID == condition::Well || StatusID == condition::Eager || StatusID == condition::Inspired))
        return;
    const Heroes wives = story().getHeroWife(HeroID);
    official ? officialsChild(*this, *power, wives) : rulersChild(*this, *power, wives);
}
void Hero::addHeroChild2(Hero& mother) {
    if (getHeroAge() < AGE_OF_PARENTS || mother.getHeroAge() < AGE_OF_PARENTS) return;
    if (Hero* child = bear(*this, &mother)) askForName(*child, mother);
}

void Hero::beWife() {
    if (getHeroAge() < AGE_OF_PARENTS) return;
    IdentityID = identity::Consort;
    dealData();
}

// Growing up

void Hero::beGrowing() {
    // A boy on the throne learns on, or he would stay a child for life.
    const bool learns = HealthyID == health::Child || (isInfluenceLeader() && getHeroAge() < AGE_OF_SERVICE);
    City* city = learns ? getPosition() : nullptr;
    if (!city) return;
    if (city->SpecialSkill && !isMatchHeroSkill(city->SpecialSkill)) getHeroSkillByID(city->SpecialSkill);
    Control += up(city->JunShi / 300.0 + city->WuQi / 500.0);
    Power += up((1000 - city->ZhiAn) / 300.0 + city->WuQi / 500.0);
    Intelligence += up(city->XueShu / 500.0 + (city->KaiHua + city->YiShu + city->GongYi) / 1000.0);
    Knowledge += up(city->NongGeng / 500.0 + (city->ZongJiao + city->XueShu + city->JianZhu) / 1000.0);
    dealData();
}

/// Children live at the court of their father's ruler, else with their father.
void Hero::beGrowingPosition() {
    Hero* father = HealthyID == health::Child ? getHero(ParentID) : nullptr;
    if (!father) return;
    Influence* power = father->getInfluence();
    Hero* ruler = power ? power->Leader() : nullptr;
    const CityId home = ruler && ruler->Position ? ruler->Position : father->Position;
    if (!home || home == Position) return;
    Position = home;
    dealData();
}

/// The power that takes a grown child in: of a father who rules, his own, that of his parents, or of a
/// brother or sister who rules.
static InfluenceId whoCalls(const Hero& child) {
    const Hero *father = getHero(child.ParentID), *mother = getHero(child.MotherID);
    auto rules = [](const Hero* h) { return h && h->isInfluenceLeader(); };
    if (rules(father)) return father->InfluenceID;
    for (InfluenceId power : {child.InfluenceID, father ? father->InfluenceID : InfluenceId(),
                              mother ? mother->InfluenceID : InfluenceId()})
        if (story().getInfluenceToShow(power)) return power;
    for (const Heroes& siblings :
         {story().getHeroBrother(child.ParentID), story().getHeroBrotherByMother(child.MotherID)})
        if (auto ruler = std::ranges::find_if(siblings, rules); ruler != siblings.end())
            return (*ruler)->InfluenceID;
    return {};
}

void Hero::beAdult() {
    if (HealthyID != health::Child || getHeroAge() < AGE_OF_SERVICE) return;
    const Hero* father = getHero(ParentID);
    if (!InfluenceID && father) FamilyID = father->FamilyID;
    const InfluenceId calling = whoCalls(*this);
    if (!SoloID) SoloID = getNewHeroSoloID();
    HealthyID = health::Adult;
    isShow = 1;
    dealData();

    Influence* power = ::getInfluence(calling);
    Hero* ruler = power ? power->Leader() : nullptr;
    City* court = ruler ? ruler->getPosition() : nullptr;
    if (ruler && !court) court = shelterFor(*power, Guest::Ruler);
    if (court) {
        getEmployed(calling, court->CityID);
        addExtraContent2NewHero(court->CityID);
        Honor = 70;
        dealData();
        const Alike alike{.words = "已经成年，被举荐到" + power->InfluenceName + "势力。",
                          .person = getFullName()};
        remember(*this, alike.person + alike.words);
        announce({.type = news::ChildServes,
                  .content = alike.person + alike.words,
                  .city = court->CityID,
                  .influence2 = calling,
                  .alike = alike});
        return;
    }
    if (InfluenceID) setInfluence({}); // a realm that has ended in the meantime, or has no place left
    if (!getPosition())                // an orphan whom nobody took along
        if (City* const* anywhere = randomOf(story().getNormalCityList()))
            Position = (*anywhere)->CityID, dealData();
    if (City* home = getPosition())
        announce(news::ChildGrown, getFullName() + "已经成年，生活在" + home->Name, {}, home->CityID);
}

std::string Hero::getChildComment(int value) const {
    static constexpr std::pair<int, const char*> comments[] = {{180, "奇迹"}, {150, "优秀"}, {120, "有为"},
                                                               {90, "平常"},  {60, "可望"},  {30, "笨拙"}};
    for (auto& [above, comment] : comments)
        if (value > above) return comment;
    return "驽钝";
}
std::string Hero::getChildIntelligence() const { return getChildComment(Intelligence + Knowledge); }
std::string Hero::getChildPower() const { return getChildComment(Control + Power); }

// Clans and brotherhoods

Hero* Hero::getHeroFamilyLeader() const {
    auto* clan = story().getFamily(FamilyID);
    return clan ? getHero(clan->HeroID) : nullptr;
}
bool Hero::callsKin() const {
    return HealthyID == health::Adult && IdentityID != identity::Captive && getInfluence() && getPosition();
}
/// Nothing in the game calls it.
std::string Hero::getHeroFamily() const {
    Hero* head = getHeroFamilyLeader();
    return head && head->HeroID != HeroID && !getFamily().empty() ? "效忠" + head->getFullName() + "。" : "";
}

/// Up to four men of different houses who think alike and are of an age swear to be brothers to this one.
bool Hero::refreshSetupBrother() {
    if (!InfluenceID || GlobalConstant::isPlayer(InfluenceID) || !HeroID.text().starts_with('H') ||
        Sex != "男" || !(QualityID == quality::Loyal || QualityID == quality::Upright) ||
        CultureID != culture::Han || !ExtraContent.related(Relation::brother).empty())
        return false;
    Heroes sworn;
    std::vector<std::string> names{getFullName()}, houses{FamilyName};
    FamilyId clan = FamilyID;
    int eldest = getHeroAge();
    for (Hero* man : getInfluence() ? story().getOfficalList(InfluenceID) : story().getCityHero(Position)) {
        if (man == this || man->Sex != "男" || man->CultureID != CultureID || getFriendlyDValue(man) >= 10 ||
            std::abs(man->getHeroAge() - getHeroAge()) >= 5 ||
            std::find(houses.begin(), houses.end(), man->FamilyName) != houses.end())
            continue;
        sworn.push_back(man);
        names.push_back(man->getFullName()), houses.push_back(man->FamilyName);
        if (man->getHeroAge() > eldest) eldest = man->getHeroAge(), clan = man->FamilyID;
        if (sworn.size() == 4) break;
    }
    if (sworn.size() < 2) return false;

    const std::string oath = join(names, ",") + "结拜为异姓兄弟。";
    auto swear = [&](Hero& man) {
        if (!man.FamilyID && clan) man.FamilyID = clan, man.dealData();
        remember(man, oath);
    };
    swear(*this);
    for (Hero* brother : sworn) {
        addRelation(Relation::brother, brother->HeroID);
        brother->addRelation(Relation::brother, HeroID);
        swear(*brother);
    }
    notify(notice::SwornBrothers, "公元" + getYearFormation(story().nGameYear) +
                                      getMonthtoString(story().nGameRounds) + "，" + oath);
    return true;
}
