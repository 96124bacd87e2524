#include "core/GlobalConstant.h"
#include "core/Random.h"
#include "data/StoryInfo.h"
#include "model/army/Army.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include "data/Lookup.h"
#include "data/codes/Armies.h"
#include "data/codes/People.h"
#include "model/world/AskAbove.h"
#include "data/rules/Rules.h"
#include "model/influence/Announce.h"
#include "model/influence/Kin.h"
#include "model/world/World.h"
#include <algorithm>

/// How a person's service ends. Whatever he led passes on or ends: nothing keeps pointing at him.

// Leaving his posts

/// A leader's death breaks up his army when he has no second; that is news.
static void tellOfLostArmy(const Army& army) {
    static const std::string because = "因主帅病逝，被迫解散";
    Influence* power = army.getInfluence();
    const std::string what = !power && army.ArmyType == armyType::Bandits ? "贼兵" : "部队";
    const MapPoint here{army.ArmyX, army.ArmyY};
    announce({.type = news::ArmyDissolved,
              .content = (power ? power->InfluenceName + "的" : "") + what + army.Name + because,
              .influence1 = power ? power->InfluenceID : InfluenceId(),
              .point = here});
    if (power && GlobalConstant::world)
        GlobalConstant::world->addInformationItem(inYellow(power->InfluenceName) + "的部队" +
                                                      inGreen(army.Name) + because,
                                                  here, power->InfluenceID);
}

static void leaveArmies(const Hero& h, bool died = false) {
    for (Army* army : story().getArmyJob(h.HeroID)) {
        const Army before = *army;
        const bool isTold = !before.fateWithout(h.HeroID).empty();
        army->removeOfficer(h.HeroID);
        if (died && !isTold && story().getArmy(army->ArmyID) != army) tellOfLostArmy(before);
    }
}
static void leaveCities(const Hero& h) {
    if (story().isGovernor(h.HeroID))
        for (City& city : story().tCity)
            if (city.LeaderID == h.HeroID) city.removeLeader();
}

std::string Hero::fateOfArmy() const {
    const auto armies = story().getArmyJob2Leader(HeroID);
    return armies.empty() ? "" : armies.front()->fateWithout(HeroID);
}
void Hero::removeArmyLeader() {
    for (Army* army : story().getArmyJob(HeroID))
        if (army->InfluenceID == InfluenceID) army->removeOfficer(HeroID);
}
void Hero::removeCityLeader() {
    if (story().isGovernor(HeroID))
        for (City* city : story().getInfluenceCity(InfluenceID))
            if (city->LeaderID == HeroID) city->removeLeader();
}
void Hero::removeInfluenceCounsellor() {
    Influence* power = getInfluence();
    if (!power || power->CounsellorID != HeroID) return;
    power->setCounsellor({});
    if (power->isPlayer()) // computers appoint another one themselves
        announce(news::Reminder,
                 "军师" + getFullName() + "去职，可在“人事任命”中另任一位，各项差事更易办成。",
                 power->InfluenceID);
}

// Death

/// A power mourns its empress: the first who holds the title open to its rank.
static bool isEmpress(const Hero& h, const Influence& power) {
    auto titles = story().getInfluenceAllConfermentList(power.InfluenceID, {4});
    if (titles.empty() || h.OfficalID != titles.front()->ID) return false;
    auto holders = story().getOffical2Hero(power.InfluenceID, h.OfficalID);
    return !holders.empty() && holders.front() == &h;
}

/// The throne passes to an heir; without one the power ends.
static void leaveThrone(Hero& ruler, Influence& power) {
    if (power.setSuccessionLeader()) return;
    if (!power.isTerminal(true)) return power.setLeader({});
    power.setInfluenceTerminal(ruler.getFullName() + "身后无人继位，部众离散。");
}

/// The last change to his record. Things that lengthened his life no longer count for its length.
static void bury(Hero& h) {
    const int end = std::min(h.DeathRound, story().nGameRounds);
    h.removeAllItem();
    h.clearAction();
    h.DeathRound = end;
    h.HealthyID = health::Dead;
    h.isShow = 0, h.isAction = 1;
    h.dealData();
}
/// Whom the death of a deposed emperor or of a founder who has handed on his throne concerns: his child's
/// realm, else the one in whose land he lives.
static Influence* mournerOf(const Hero& h) {
    if (h.InfluenceID || (h.IdentityID != identity::PastEmperor && !h.ExtraContent.retired)) return nullptr;
    for (const Hero* child : story().getHeroBrother(h.HeroID))
        if (child->isInfluenceLeader()) return getInfluence(story().headOf(child->InfluenceID));
    const City* home = h.getPosition();
    return home ? ::getInfluence(story().headOf(home->InfluenceID)) : nullptr;
}
/// The player knows him, or misses him in his post.
static bool isNamedFirst(const Hero& h, const Influence& power) {
    return isOwnOfficer(h.HeroID) || h.OfficalID || story().isGovernor(h.HeroID) ||
           may(h, power, Fate::IsNamedFirst);
}
static std::string lifeSpan(const Hero& h) { return std::to_string(h.getHeroAge()) + "岁"; }

void Hero::setDeath() {
    if (story().config().NoDead) return;
    Influence* power = getInfluence();
    const bool ruler = power && power->LeaderID == HeroID,
               empress = power && !ruler && isEmpress(*this, *power);
    const int age = getHeroAge();
    std::string news = getFullName() + "因病去世，享年" + lifeSpan(*this);
    Alike alike;
    if (ruler) news = power->InfluenceName + "的君主" + news + "。举国哀悼。";
    else if (empress) news = power->InfluenceName + "的皇后" + news + "。举国哀悼。";
    else if (power) {
        alike = {.words = "因病去世。",
                 .person = getFullName(),
                 .whose = power->InfluenceName + "的官员",
                 .isKnown = isNamedFirst(*this, *power)};
        news = alike.whose + news;
    }
    Influence* mourner = power ? power : mournerOf(*this);
    if (!power && mourner) news = (ExtraContent.retired ? "退位隐居的" : "天子") + news;

    leaveCities(*this);
    leaveArmies(*this, true);
    removeInfluenceCounsellor();
    if (ruler) leaveThrone(*this, *power);
    if (empress && age < 60) mournEmpress(*power, age < 40 ? 0.8 : 0.5);
    const InfluenceId whose = power ? power->InfluenceID : InfluenceId();
    announce({.type = news::Death,
              .content = news,
              .influence1 = ruler ? whose : InfluenceId(),
              .influence2 = story().headOf(mourner ? mourner->InfluenceID : whose),
              .alike = alike});

    City* const* anywhere = randomOf(story().getAllCityList());
    if (InfluenceID) setItem2Influence(InfluenceID);
    else if (Position || anywhere) setItem2Free(Position ? Position : (*anywhere)->CityID);
    bury(*this);
    clearOffical();
    setInfluence({});
    remember(*this, getFullName() + "病逝，享年" + lifeSpan(*this));
}

void Hero::bePutToDeath(InfluenceId by) {
    leaveCities(*this);
    leaveArmies(*this);
    removeInfluenceCounsellor();
    setItem2Influence(by);
    bury(*this);
    clearOffical();
    clearOffical2();
    if (Influence* power = ::getInfluence(by))
        remember(*this, getFullName() + "被" + power->InfluenceName + "处死，享年" + lifeSpan(*this));
}

void Hero::setSlave() {
    leaveCities(*this);
    leaveArmies(*this);
    removeInfluenceCounsellor();
    removeAllItem();
    clearAction();
    IdentityID = identity::Captive;
    isAction = 1;
    dealData();
}

/// Sons and daughters whom history has yet to bring ask for their parents.
static bool isAwaited(const Hero& parent) {
    return std::ranges::any_of(story().rules().tHeroShow, [&](const HeroShowRow& child) {
        return child.ShowRound >= story().nGameRounds &&
               (child.ParentID == parent.HeroID || child.MotherID == parent.HeroID);
    });
}

void Hero::deleteHero() {
    if (HealthyID != health::Dead || isShow != 0 || isOwnOfficer(HeroID)) return;
    const bool man = Sex == "男";
    if (!(man ? story().getHeroWife(HeroID) : story().getHeroHusband(HeroID)).empty()) return;
    if (!(man ? story().getHeroBrother(HeroID) : story().getHeroBrotherByMother(HeroID)).empty()) return;
    if (isAwaited(*this)) return;
    setGetPosition(false);
    story().deleteHeroHistory(HeroID);
    story().deleteHero(HeroID);
}
