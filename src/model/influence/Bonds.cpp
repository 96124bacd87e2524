#include "model/influence/Bonds.h"
#include "core/GlobalConstant.h"
#include "core/Numbers.h"
#include "core/Text.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "data/Which.h"
#include "data/codes/People.h"
#include "model/army/Army.h"
#include "model/army/Hostility.h"
#include "model/city/City.h"
#include "model/city/HandOver.h"
#include "model/goods/Item.h"
#include "model/hero/Captives.h"
#include "model/hero/Hero.h"
#include "model/influence/Announce.h"
#include "model/influence/Dealings.h"
#include "model/influence/Granary.h"
#include "model/influence/Influence.h"
#include "model/world/World.h"
#include <algorithm>
#include <cmath>

/// How a power stands to the others. A relation is kept once for both; the mark on it names the superior
/// side.

const LeagueRow* Influence::stance(InfluenceId other) const { return story().stance(InfluenceID, other); }
LeagueRow* Influence::getLeagueInfo(InfluenceId other) const {
    return story().getInfluenceLeague(InfluenceID, other);
}
int Influence::getLeagueFriendly(InfluenceId other) const {
    const LeagueRow* relation = stance(other);
    return relation ? relation->Friendly : 0;
}
bool Influence::isNoLeagueWithInfluence(InfluenceId other) const {
    const LeagueRow* relation = stance(other);
    return relation && relation->isLeague <= 0;
}
bool Influence::isLeagueWithInfluence(InfluenceId other) const {
    const LeagueRow* relation = stance(other);
    return relation && relation->isLeague > 0;
}
bool Influence::isEnemyWithInfluence(InfluenceId other) const {
    const LeagueRow* relation = stance(other);
    return relation && relation->isLeague < 0;
}

/// Does a bond of this kind stand between the two, with that side above?
static bool isAbove(const LeagueRow* relation, int bond, InfluenceId superior) {
    return relation && relation->isLeague == bond &&
           ((relation->Attached == 1 && relation->InfluenceID1 == superior) ||
            (relation->Attached == 2 && relation->InfluenceID2 == superior));
}
bool Influence::isAttachedWithInfluence(InfluenceId other) const {
    return isAbove(stance(other), 2, InfluenceID);
}
bool Influence::isAttachedWithInfluence2(InfluenceId other) const { return isAbove(stance(other), 2, other); }
bool Influence::isCorpsByForInfluence(InfluenceId other) const {
    return isAbove(stance(other), 3, InfluenceID);
}

std::vector<Influence::Opponent> Influence::getNoLeagueInfluence() const {
    std::vector<Opponent> opponents;
    for (Influence* other : story().getInfluenceList_Other(InfluenceID)) {
        const LeagueRow* relation = stance(other->InfluenceID);
        if (relation && (relation->isLeague < 0 || (relation->isLeague == 0 && relation->Friendly < 50)))
            opponents.push_back({other, relation});
    }
    return opponents;
}

// Bonds

Influences lordsOf(const Influence& power) {
    return which(story().getInfluenceList_League(power.InfluenceID), [&](Influence& other) {
        return other.isAttachedWithInfluence(power.InfluenceID) ||
               other.isCorpsByForInfluence(power.InfluenceID);
    });
}
bool isPledged(const Influence& power) {
    const Influence* player = getInfluence(GlobalConstant::InfluenceID);
    return player && player->isLeagueWithInfluence(power.InfluenceID) &&
           !player->isAttachedWithInfluence2(power.InfluenceID);
}

bool wouldBind(const Influence& one, const Influence& other, int rounds) {
    const LeagueRow* bond = one.stance(other.InfluenceID);
    if (!bond || bond->isLeague <= 0) return true;
    return bond->isLeague == 1 && roundsLeft(*bond) < (rounds > 0 ? rounds : noEnd);
}
int roundsLeft(const LeagueRow& bond) {
    return bond.isLeague == 1 && bond.Rounds > 0
               ? std::max(0, bond.BeginRound + bond.Rounds - story().nGameRounds)
               : noEnd;
}
bool ally(Influence& one, Influence& other, int rounds) {
    LeagueRow* bond = one.getLeagueInfo(other.InfluenceID);
    return bond && wouldBind(one, other, rounds) &&
           story().updateInfluenceLeague(bond, 1, story().nGameRounds, rounds);
}
void renew(Influence& one, Influence& other, int rounds) {
    if (!story().isOneHouse(one.InfluenceID, other.InfluenceID) &&
        !one.isAttachedWithInfluence(other.InfluenceID))
        story().updateInfluenceLeague(one.getLeagueInfo(other.InfluenceID), 1, story().nGameRounds, rounds);
}
void part(Influence& one, Influence& other) {
    story().updateInfluenceLeague(one.getLeagueInfo(other.InfluenceID));
}
void befriend(Influence& one, Influence& other, int change) {
    one.setInfluenceFriendly(other, one.getLeagueFriendly(other.InfluenceID) + change);
}

void Influence::setInfluenceEnemy(InfluenceId other) {
    LeagueRow* relation = getLeagueInfo(other);
    if (relation && relation->isLeague >= 0 && relation->isLeague < 3)
        story().updateInfluenceLeague(relation, relation->InfluenceID1 == InfluenceID ? -1 : -2);
}
void Influence::setInfluenceFriendly(Influence& other, int value) {
    if (isSentAgainst(other.InfluenceID) || other.isSentAgainst(InfluenceID)) return; // an order stands
    story().updateInfluenceLeagueFriendly(getLeagueInfo(other.InfluenceID), value);
}
void Influence::removeAttached(Influence& other) {
    story().updateInfluenceLeagueAttached(getLeagueInfo(other.InfluenceID), other.InfluenceID, false);
}
bool Influence::setAttached(Influence& overlord) {
    if (story().isOneHouse(InfluenceID, overlord.InfluenceID)) return false;
    for (Influence* former : lordsOf(*this)) {
        if (former == &overlord) continue;
        part(*this, *former);
        setInfluenceEnemy(former->InfluenceID);
        setInfluenceFriendly(*former, 0);
    }
    if (GlobalConstant::world && overlord.isPlayer()) GlobalConstant::world->uncover(*this);
    setInfluenceFriendly(overlord, 100);
    return story().updateInfluenceLeagueAttached(getLeagueInfo(overlord.InfluenceID), overlord.InfluenceID);
}
void Influence::setCorps(Influence& commander) {
    if (GlobalConstant::world && commander.isPlayer()) GlobalConstant::world->uncover(*this);
    story().updateInfluenceLeagueCorps(getLeagueInfo(commander.InfluenceID), commander.InfluenceID);
}
void Influence::removeCorps(Influence& corps, CityId place) {
    corps.setSurrender(*this, place);
    corps.deleteInfluence();
}
std::string endOfCorps(const Influence& lord, const Influence& corps) {
    const double lost = double(lord.Money) + corps.Money - Influence::MAX_MONEY;
    return "解散军团“" + corps.InfluenceName + "”，其" + std::to_string(corps.getAllCityCount()) +
           "处据点、" + std::to_string(corps.getOffical().size()) + "名官员、所有部队，以及金钱" +
           doNumber(corps.Money) + "两、军粮" + doNumber(corps.Food) +
           "石将归还我方，但这些官员的功勋全部清零。" +
           (lost > 0 ? "我方库房将满，其中" + doNumber(lost) + "两无处存放，将会散失。" : "");
}
std::vector<Influence*> houseOf(const Influence& lord) {
    std::vector<Influence*> all{getInfluence(lord.InfluenceID)};
    for (InfluenceId id : story().getInfluenceCorpsList(lord.InfluenceID))
        if (Influence* corps = getInfluence(id); corps && corps->isShow > 0) all.push_back(corps);
    return all;
}
void drawOnCorps(Influence& lord, double money, double food) {
    for (Influence* corps : houseOf(lord)) {
        if (corps == &lord) continue;
        const double lacking = food > 0 ? food - forecastOf(lord).least : 0; // his own men eat first
        const int paid = cut(std::clamp(money - lord.Money, 0.0, double(corps->Money))),
                  eaten = cut(std::clamp(std::ceil(lacking), 0.0, forecastOf(*corps).spare()));
        if (!paid && !eaten) continue;
        corps->setMoney(-paid), corps->setFood(-eaten);
        lord.setMoney(paid), lord.setFood(eaten);
        bookMoney(lord, "scottare", paid), bookFood(lord, "scottare", eaten);
        if (lord.isPlayer())
            announce(news::Reminder, "库中不足以应付开支，" + corps->InfluenceName + "的军团补上" +
                                         inWords(paid, eaten) + "。");
    }
}

/// Into a corps people move as from one place to another: office, merit and loyalty stay theirs, unless
/// somebody else got the office in the meantime.
void serveWithin(Hero& person, const Influence& power) {
    person.removeInfluenceCounsellor();
    if (person.OfficalID && !story().getOffical2Hero(power.InfluenceID, person.OfficalID).empty())
        person.clearOffical();
    person.setInfluence(power.InfluenceID);
}
/// Who has led a corps is an official again, in the office that he had.
static void layDownCommand(Hero& commander, const Influence& lord) {
    const HeroExtra::Commission before = std::exchange(commander.ExtraContent.commission, {});
    commander.setOffical(lord.InfluenceID, commander.Position);
    if (before.office && story().getOffical2Hero(lord.InfluenceID, before.office).empty())
        commander.setOffical2(lord.InfluenceID, before.office);
    if (before.loyalty) commander.Honor = before.loyalty, commander.dealData();
}
/// He serves his lord again, and has to prove himself anew. Whoever is in a foreign prison waits there for
/// him.
static void returnTo(Hero& person, const Influence& lord) {
    if (person.IdentityID == identity::Ruler) return layDownCommand(person, lord);
    if (person.IdentityID == identity::Consort) { // the commander's wife
        person.clearOffical();
        person.IdentityID = identity::Official;
    }
    serveWithin(person, lord);
    person.setCredit(-person.Credit);
    const City* prison = person.IdentityID == identity::Captive ? person.getPosition() : nullptr;
    if (prison && prison->InfluenceID == lord.InfluenceID) restore(person);
}

/// It is no more. Who was sent against it is free again, and the player reads it.
void Influence::clearLeagueInfo() {
    for (InfluenceId id : story().getInfluenceCorpsList(GlobalConstant::InfluenceID))
        if (const Influence* corps = getInfluence(id); corps && corps->isSentAgainst(InfluenceID))
            announce(news::Reminder,
                     InfluenceName + "已不复存在，奉命讨伐的" + corps->InfluenceName + "军团此后另择敌手。");
    story().clearInfluenceLeague(InfluenceID);
}

/// An army under a new lord goes home from whomever he has no war with.
static void keepPeace(Army& army) {
    const City* place = getCity(army.AttackCity);
    const Army* enemy = getArmy(army.AttackArmy);
    if ((!place || termsWith(army, place->InfluenceID) == Terms::War) &&
        (!enemy || termsWith(army, enemy->InfluenceID) == Terms::War))
        return;
    army.clearMoveAction();
    army.AttackCity.clear(), army.AttackArmy.clear(), army.MovePath.clear();
    army.dealData();
    if (army.isOutside()) army.setRetreat(false);
}

/// What the player gets, the cities first.
static void tellOfGain(const Influence& old, const Influence& winner, Cities places) {
    std::ranges::stable_partition(places, [](City* one) { return one->isMatchCityLook(PlaceKind::AnyCity); });
    std::vector<std::string> names;
    for (const City* one : places) names.push_back(one->Name);
    announce({.type = news::NewBond,
              .content = old.InfluenceName + "归顺我方" +
                         (names.empty() ? "" : "，得" + someOf(names, "处据点")) + "。",
              .city = places.empty() ? CityId() : places.front()->CityID,
              .influence2 = winner.InfluenceID});
}
/// He joins his lord where the winner himself has him; others let him go. The player reads whom he loses.
static void surrenderCaptive(Hero& captive, const Influence& winner, std::vector<std::string>& lost) {
    const City* prison = captive.getPosition();
    const InfluenceId captor = prison ? prison->InfluenceID : InfluenceId();
    if (story().isOneHouse(captor, winner.InfluenceID)) return captive.getEmployed(captor, prison->CityID);
    if (story().isOneHouse(captor, GlobalConstant::InfluenceID)) lost.push_back(captive.getFullName());
    captive.clearOffical2();
}
void Influence::setSurrender(Influence& winner, CityId place) {
    if (&winner == this) return;
    if (GlobalConstant::world && winner.isPlayer()) GlobalConstant::world->uncover(*this);
    const bool comesBack = winner.isCorpsByForInfluence(InfluenceID); // it was his all the time
    restoreHero(winner.InfluenceID, place);
    LeaderID.clear(), CounsellorID.clear();
    isShow = 0;
    const Heroes people = getHeroList();
    std::vector<std::string> released;
    const Armies armies = getArmyList();
    const Cities cities = getCityList();
    for (Item* item : getItemList()) item->InfluenceID = winner.InfluenceID, item->dealData();
    for (Hero* h : people)
        if (comesBack) returnTo(*h, winner);
        else if (h->IdentityID == identity::Captive) surrenderCaptive(*h, winner, released);
        else if (!isOfficial(h->IdentityID)) h->clearOffical2();
        else h->clearOffical(), h->setOffical(winner.InfluenceID, h->Position);
    for (City* city : cities) {
        handOver(*city, winner.InfluenceID);
        for (Hero* captive : city->getCityPrisoner())
            if (captive->InfluenceID == winner.InfluenceID) restore(*captive), tellFreed(*captive, *city);
    }
    clearLeagueInfo(); // what a corps brings home has stayed in one house
    for (Army* army : armies) {
        army->InfluenceID = winner.InfluenceID, army->dealData();
        keepPeace(*army);
    }
    if (winner.isPlayer() && !comesBack) tellOfGain(*this, winner, cities);
    if (!released.empty())
        announce(news::Reminder, InfluenceName + "归顺" + winner.InfluenceName + "，我方囚禁的" +
                                     someOf(released, "人") + "随之获释，流落民间。");
    const int money = winner.Money, food = winner.Food;
    winner.setMoney(Money);
    winner.setFood(Food);
    if (!comesBack) // what finds no room is lost
        bookMoney(winner, "surrender", winner.Money - money),
            bookFood(winner, "surrender", winner.Food - food);
    Money = Food = 0;
    dealData();
    if (isPlayer()) GlobalConstant::isGameOver = true;
}

Heroes captivesOf(const Influence& keeper, InfluenceId home) {
    return which(story().getHeroByPrisonerFromInfluence(home), [&](const Hero& captive) {
        const City* prison = captive.getPosition();
        return prison && story().isOneHouse(prison->InfluenceID, keeper.InfluenceID);
    });
}
bool Influence::restoreHero(InfluenceId former, CityId place) {
    if (!getCity(place)) return false;
    const Heroes freed = captivesOf(*this, former);
    for (Hero* captive : freed) {
        restore(*captive), tellFreed(*captive, *captive->getPosition());
        captive->moveCity(place);
    }
    return !freed.empty();
}
