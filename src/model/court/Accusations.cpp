#include "core/Distance.h"
#include "core/Numbers.h"
#include "core/Random.h"
#include "data/PlaceKinds.h"
#include "data/StoryInfo.h"
#include "data/codes/People.h"
#include "data/codes/Places.h"
#include "data/codes/Powers.h"
#include "model/army/Army.h"
#include "model/city/City.h"
#include "model/court/Plot.h"
#include "model/court/ProposalCase.h"
#include <algorithm>

namespace proposals {

void arrest(Hero& hero) {
    for (Army* army : story().getArmyJob(hero.HeroID))
        if (army->kind() == Army::Caravan) army->removeArmy();
    hero.removeArmyLeader();
    hero.removeCityLeader();
    hero.removeInfluenceCounsellor();
    hero.clearOffical();
    hero.IdentityID = identity::Captive;
    hero.setHeroAction(true);
    hero.dealData();
}
static bool isOurs(const Case& c, const Hero& hero) {
    const City* place = hero.getPosition();
    return hero.InfluenceID == c.we.InfluenceID && place && place->InfluenceID == c.we.InfluenceID;
}
template <class Test> static bool accuse(Case& c, Proposal& p, Test test) {
    for (Hero* other : randomSort(c.hero->getRelationHeros()))
        if (isOurs(c, *other) && test(*other)) return p.accused = other->HeroID, true;
    return false;
}
bool findThief(Case& c, Proposal& p, const Guilt& guilt) {
    return accuse(c, p, [&](const Hero& other) {
        return (other.IdentityID == identity::Official || other.IdentityID == identity::Retainer) &&
               (!guilt.sameplace || other.Position == c.hero->Position) &&
               c.hero->getCloseValue(other) < guilt.closeness &&
               other.getHeroCorruptedValue() > guilt.corruption &&
               other.getAllProperty2Influence(c.we.InfluenceID) > guilt.property;
    });
}
bool findScapegoat(Case& c, Proposal& p) {
    return accuse(c, p, [&](const Hero& other) {
        return other.IdentityID != identity::Captive && c.hero->getCloseValue(other) < -2 &&
               other.getHeroCorruptedValue() < 10 &&
               other.getAllProperty2Influence(c.we.InfluenceID) < 100000;
    });
}
std::string accusation(const std::string& whom) {
    return "陛下，据臣了解身在" + whom + "，利用职务收受钱财，中饱私囊。恳请陛下立即处理！ ";
}

Reply jailThief(const Case& c) {
    Hero& thief = *c.accused;
    const City* place = thief.getPosition();
    int closeness = 0;
    if (place) {
        thief.resent(c.hero->HeroID, Relation::political_enemy, {}, place);
        for (const Hero* one : thief.getRelationHeros())
            if (one->Position == thief.Position && one->InfluenceID == thief.InfluenceID)
                closeness += thief.getCloseValue(*one);
    }
    arrest(thief);
    if (closeness > 120) file(Plot{thief.HeroID}, 90);
    return agreed;
}
Reply jailGovernor(const Case& c) {
    arrest(*c.accused);
    c.accused->addRelation(Relation::deadly_enemy, c.hero->HeroID);
    draw(*c.accused, c.ruler, -100);
    return agreed;
}
Reply jailEnemy(const Case& c) {
    arrest(*c.accused);
    c.accused->addRelation(Relation::deadly_enemy, c.hero->HeroID);
    return agreed;
}

/// Officials of other peoples, of whom there are too many.
static const CultureId peoples[] = {culture::Nomad, culture::Japan, culture::India, culture::Europe};
bool isForeign(const Hero& hero) { return std::ranges::count(peoples, hero.CultureID); }
bool findForeigners(Case& c, Proposal& p) {
    const auto officials = c.we.getOffical();
    for (CultureId people : peoples) {
        auto isOne = [&](const Hero* hero) { return hero->CultureID == people; };
        if (double(std::ranges::count_if(officials, isOne)) <= 0.15 * double(officials.size())) continue;
        p.name = (*std::ranges::find_if(officials, isOne))->getCultureName();
        return true;
    }
    return false;
}
Reply purge(const Case& c) {
    for (Hero* hero : c.we.getOffical()) {
        const bool weak = std::min({hero->Control, hero->Power, hero->Intelligence, hero->Knowledge}) <= 80 &&
                          hero->getHeroTotal() <= 240;
        if (!isForeign(*hero) || hero->IdentityID != identity::Official || !weak || hero->isCityLeader() ||
            hero->isArmyJob())
            continue;
        draw(*hero, c.ruler, -400);
        hero->clearOffical2();
        hero->addRelation(Relation::deadly_enemy, c.hero->HeroID);
    }
    return agreed;
}

} // namespace proposals
