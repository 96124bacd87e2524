#include "core/Distance.h"
#include "core/Numbers.h"
#include "core/Random.h"
#include "data/PlaceKinds.h"
#include "data/StoryInfo.h"
#include "data/codes/People.h"
#include "data/codes/Places.h"
#include "data/codes/Powers.h"
#include "model/action/Remembered.h"
#include "model/army/Army.h"
#include "model/city/City.h"
#include "model/court/Plot.h"
#include "model/court/ProposalCase.h"
#include "model/influence/Announce.h"
#include <algorithm>

namespace proposals {

/// He loses his office and all his posts; what he owns stays his.
static void arrest(Hero& hero) {
    hero.removeArmyLeader();
    hero.removeCityLeader();
    hero.removeInfluenceCounsellor();
    hero.clearOffical();
    hero.IdentityID = identity::Captive;
    hero.setHeroAction(true);
    hero.dealData();
}
static std::string armyOf(const Hero& hero) {
    const std::string fate = hero.fateOfArmy();
    return fate.empty() ? "" : "，" + fate;
}
/// Hardly one official in ten has so many friends beside him that they would plot for him.
static bool hasCircle(Hero& accused) {
    int closeness = 0;
    for (const Hero* one : accused.getRelationHeros())
        if (one->Position && one->Position == accused.Position && one->InfluenceID == accused.InfluenceID)
            closeness += accused.getCloseValue(*one);
    return closeness > 15;
}
/// Those of them who have men behind them, guilty or not; "" when there is nothing to fear.
static std::string dangerOf(const Case& c) {
    const Heroes partisans =
        c.accused && hasCircle(*c.accused) ? Plot::partisansOf(*c.accused, c.we) : Heroes();
    return partisans.empty() ? "" : "，" + someOf(namesOf(partisans), "人") + "恐怕为他生变";
}
std::string threat(const Case& c, const std::string& more) {
    const std::string price = listed(c.p.prices());
    return price.empty() ? "（准奏亦无人可革）" : "（准奏则" + plain(price + dangerOf(c) + more) + "）";
}
Reply jail(const Case& c) {
    Hero& accused = *c.accused;
    const std::string army = armyOf(accused), danger = dangerOf(c);
    if (hasCircle(accused)) file(Plot{accused.HeroID}, 90);
    arrest(accused);
    return agreedWith(accused.getFullName() + "已革职下狱" + army + danger +
                      (danger.empty() ? "" : "。重新录用他，或撤换他们，可以平息"));
}
Reply jailAccuser(const Case& c) {
    if (!c.stands()) return {};
    const std::string fate = c.hero->fateOfArmy();
    arrest(*c.hero);
    return byRuler("我看不然，真正的污吏是你！来人，给我拿下！" + (fate.empty() ? "" : "（" + fate + "）"));
}
static bool isOurs(const Case& c, const Hero& hero) {
    const City* place = hero.getPosition();
    return hero.InfluenceID == c.we.InfluenceID && place && place->InfluenceID == c.we.InfluenceID;
}
/// Whom the ruler has spared is left in peace for a year.
static std::string matter(const Hero& accused) { return "accusation " + accused.HeroID.text(); }
bool mayAccuse(const Hero& hero) { return !isRemembered(matter(hero)); }
void spare(const Hero& accused) { remember(matter(accused), 360); }
template <class Test> static bool accuse(Case& c, Proposal& p, Test test) {
    for (Hero* other : randomSort(c.hero->getRelationHeros()))
        if (isOurs(c, *other) && mayAccuse(*other) && test(*other)) return p.accused = other->HeroID, true;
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
/// True ones and false ones sound alike. A governor's post begins with the name of his place.
std::string accusation(const Case& c) {
    const City* place = c.accused->getPosition();
    std::string post = c.accused->getJobName();
    if (place && !post.starts_with(place->Name)) post = place->Name + post;
    return "陛下，据臣了解身在" + plain(post) + inYellow(c.accused->getFullName()) +
           "，利用职务收受钱财，中饱私囊。恳请陛下立即处理！" +
           threat(c, "；驳回而查明是诬告，则" + listed(pricesOfArrest(*c.hero)));
}

Reply jailThief(const Case& c) {
    Hero& thief = *c.accused;
    if (const City* place = thief.getPosition())
        thief.resent(c.hero->HeroID, Relation::political_enemy, {}, place);
    return jail(c);
}
Reply jailEnemy(const Case& c) {
    const Reply answer = jail(c);
    c.accused->addRelation(Relation::deadly_enemy, c.hero->HeroID);
    return answer;
}
Reply jailGovernor(const Case& c) {
    const Reply answer = jailEnemy(c);
    draw(*c.accused, c.ruler, -100);
    return answer;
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
/// Governors, officers of armies and able men are spared.
Heroes toBePurged(const Case& c) {
    Heroes all = c.we.getOffical();
    std::erase_if(all, [](const Hero* hero) {
        const bool weak = std::min({hero->Control, hero->Power, hero->Intelligence, hero->Knowledge}) <= 80 &&
                          hero->getHeroTotal() <= 240;
        return !isForeign(*hero) || hero->IdentityID != identity::Official || !weak || hero->isCityLeader() ||
               hero->isArmyJob();
    });
    return all;
}
std::string demandOfPurge(const Case& c) {
    return "陛下，非我族类，其心必异，戎狄志态，不与华同。今陛下用人，" + c.p.name +
           "人已达十之有二，必须整肃！" + threat(c);
}
Reply purge(const Case& c) {
    const Heroes people = toBePurged(c);
    for (Hero* hero : people) {
        draw(*hero, c.ruler, -400);
        hero->clearOffical2();
        hero->addRelation(Relation::deadly_enemy, c.hero->HeroID);
    }
    return agreedWith(people.empty() ? "无人被革职" : someOf(namesOf(people), "人") + "已革职");
}

} // namespace proposals
