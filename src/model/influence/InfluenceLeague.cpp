#include "core/GlobalConstant.h"
#include "data/StoryInfo.h"
#include "model/army/Army.h"
#include "model/city/City.h"
#include "model/diplomacy/Dealings.h"
#include "model/goods/Item.h"
#include "model/hero/Hero.h"
#include "model/influence/Announce.h"
#include "model/influence/Influence.h"
#include "data/Lookup.h"
#include "data/codes/People.h"
#include "model/world/World.h"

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

void Influence::setInfluenceEnemy(InfluenceId other) {
    LeagueRow* relation = getLeagueInfo(other);
    if (relation && relation->isLeague >= 0)
        story().updateInfluenceLeague(relation, relation->InfluenceID1 == InfluenceID ? -1 : -2);
}
void Influence::setInfluenceFriendly(Influence& other, int value) {
    story().updateInfluenceLeagueFriendly(getLeagueInfo(other.InfluenceID), value);
}
void Influence::removeAttached(Influence& other) {
    story().updateInfluenceLeagueAttached(getLeagueInfo(other.InfluenceID), other.InfluenceID, false);
}
void Influence::setAttached(Influence& overlord) {
    for (Influence* former : story().getInfluenceList_Attached(InfluenceID)) {
        if (former == &overlord) continue;
        setInfluenceEnemy(former->InfluenceID);
        setInfluenceFriendly(*former, 0);
    }
    if (GlobalConstant::world && overlord.isPlayer()) GlobalConstant::world->uncover(*this);
    setInfluenceFriendly(overlord, 100);
    story().updateInfluenceLeagueAttached(getLeagueInfo(overlord.InfluenceID), overlord.InfluenceID);
}
void Influence::setCorps(Influence& commander) {
    if (GlobalConstant::world && commander.isPlayer()) GlobalConstant::world->uncover(*this);
    story().updateInfluenceLeagueCorps(getLeagueInfo(commander.InfluenceID), commander.InfluenceID);
}
void Influence::removeCorps(Influence& corps, CityId place) {
    corps.setSurrender(*this, place);
    corps.deleteInfluence();
}
void Influence::clearLeagueInfo() { story().clearInfluenceLeague(InfluenceID); }

void Influence::setSurrender(Influence& winner, CityId place) {
    if (&winner == this) return;
    if (GlobalConstant::world && winner.isPlayer()) GlobalConstant::world->uncover(*this);
    restoreHero(winner.InfluenceID, place);
    LeaderID.clear(), CounsellorID.clear();
    isShow = 0;
    clearLeagueInfo();
    const Heroes people = getHeroList();
    const Armies armies = getArmyList();
    const Cities cities = getCityList();
    for (Item* item : getItemList()) item->InfluenceID = winner.InfluenceID, item->dealData();
    for (Hero* h : people) {
        if (!isOfficial(h->IdentityID)) h->clearOffical2();
        else h->clearOffical(), h->setOffical(winner.InfluenceID, h->Position);
    }
    for (Army* army : armies) army->InfluenceID = winner.InfluenceID, army->dealData();
    for (City* city : cities) {
        city->InfluenceID = winner.InfluenceID;
        city->dealData();
        for (Hero* captive : city->getCityPrisoner())
            if (captive->InfluenceID == winner.InfluenceID) restore(*captive);
    }
    winner.setMoney(Money);
    winner.setFood(Food);
    bookMoney(winner, "surrender", Money), bookFood(winner, "surrender", Food);
    Money = Food = 0;
    dealData();
    if (isPlayer()) GlobalConstant::isGameOver = true;
}

bool Influence::restoreHero(InfluenceId former, CityId place) {
    if (!getCity(place)) return false;
    bool freed = false;
    for (Hero* captive : story().getHeroByPrisonerFromInfluence(former)) {
        City* prison = getCity(captive->Position);
        if (!prison || prison->InfluenceID != InfluenceID) continue;
        restore(*captive);
        captive->moveCity(place);
        freed = true;
    }
    return freed;
}
