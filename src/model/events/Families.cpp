#include "core/GlobalConstant.h"
#include "core/Random.h"
#include "core/Text.h"
#include "data/Lookup.h"
#include "model/events/Deadlines.h"
#include "model/events/Neighbours.h"
#include "data/StoryInfo.h"
#include "data/Which.h"
#include "data/codes/People.h"
#include "data/codes/Powers.h"
#include "data/rules/RulesHero.h"
#include "model/influence/Dealings.h"
#include "model/events/Events.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"
#include "model/influence/Announce.h"
#include "model/influence/Bonds.h"
#include "model/influence/Throne.h"
#include "model/world/World.h"
#include <algorithm>
#include <climits>

/// Clans call their own together, and the ablest of them take what isn't theirs; emperors give orders to
/// those who are not their subjects.

/// He serves where the head of his clan does, and sets out for him from where he is.
static void goTo(const Hero& head, Hero& kinsman) {
    const CityId from = kinsman.Position;
    kinsman.getEmployed(head.InfluenceID, head.Position);
    if (!getCity(from) || from == head.Position) return;
    kinsman.Position = from;
    kinsman.dealData();
    kinsman.moveCity(head.Position);
}

void doHeroFamily() {
    for (const HeroFamilyRow* clan : story().getFamilyList()) {
        Hero* head = getHero(clan->HeroID);
        if (!head || !head->callsKin()) continue;
        Influence* power = head->getInfluence();
        for (Hero* kinsman : story().getHero2Family(clan->ID)) {
            if (kinsman == head || kinsman->isInfluenceLeader() ||
                story().isOneHouse(kinsman->InfluenceID, power->InfluenceID))
                continue;
            const bool wasOurs = GlobalConstant::isPlayer(kinsman->InfluenceID);
            const std::string army = kinsman->fateOfArmy();
            goTo(*head, *kinsman);
            const std::string call =
                "因" + clan->Family + "家族的召唤，" + kinsman->getFullName() + "已辞官并投靠了";
            if (wasOurs)
                notify(notice::Resignation,
                       call + power->InfluenceName + "。" + (army.empty() ? "" : army + "。"));
            if (power->isPlayer()) notify(notice::ClanCalls, call + "我方。");
        }
    }
}

/// The head of a clan puts himself in his lord's place.
static bool usurp(const HeroFamilyRow& clan, const std::vector<const HeroFamilyRow*>& clans) {
    Hero* head = getHero(clan.HeroID);
    if (!head || head->IdentityID != identity::Official || GlobalConstant::isPlayer(head->InfluenceID) ||
        !head->getPosition())
        return false;
    Influence* power = head->getInfluence();
    Hero* ruler = power ? power->Leader() : nullptr;
    if (!ruler || ruler == head || power->level() <= 2) return false;
    auto heads = [&](const HeroFamilyRow* other) { return other->HeroID == ruler->HeroID; };
    if (std::any_of(clans.begin(), clans.end(), heads)) return false;
    std::vector<std::string> conspirators, followers;
    for (Hero* official : power->getOffical())
        if (official != head && official != ruler && official->FamilyID == clan.ID)
            conspirators.push_back(official->getFullName());
    if (conspirators.empty()) return false;

    const std::string victim = ruler->getFullName(), name = head->getFullName();
    ruler->bePutToDeath(power->InfluenceID);
    power->setLeader(head->HeroID);
    if (power->level() > 3 || isNamedAfterSomebody(*power)) power->nameAfter(*head);
    power->dealData();
    for (Hero* official : power->getOffical()) {
        if (official == head) continue;
        if (official->FamilyID != clan.ID && official->getFriendlyDValue(head) > 300)
            official->clearOffical2();
        else official->setHistory2Influence(story().nGameRounds, head->ThumbPath, power->InfluenceName);
    }
    for (Hero* kinsman : story().getHero2Family(clan.ID)) {
        if (kinsman == head || kinsman->isInfluenceLeader() ||
            story().isOneHouse(kinsman->InfluenceID, power->InfluenceID))
            continue;
        followers.push_back(kinsman->getFullName());
        goTo(*head, *kinsman);
    }
    static const HeroId murderers[] = {HeroId("H45"), HeroId("H17"), HeroId("H36"), HeroId("H8")};
    const bool murder =
        std::find(std::begin(murderers), std::end(murderers), head->HeroID) != std::end(murderers);
    std::string news =
        murder ? name + "伙同" + join(conspirators, ",") + "谋害" + victim : victim + "病重,让位于" + name;
    news += "，取而代之。";
    if (!followers.empty()) news += name + "的旧部" + join(followers, ",") + "纷纷来投。";
    notify(notice::Usurpation, news);
    remember(*head, news);
    return true;
}

void takePlace2Family() {
    if (story().getInformationStatistic().empty()) return;
    const auto clans = story().getFamilyList();
    for (const HeroFamilyRow* clan : randomSort(clans))
        if (usurp(*clan, clans)) return;
}

// Emperors

namespace {

using Order = void (*)(Influence& we, Influence& emperor);

/// Nobody is sent against his own friends.
bool isPrey(const City* city, const Influence& we, const Influence& emperor) {
    return city && city->InfluenceID != we.InfluenceID && emperor.isEnemyWithInfluence(city->InfluenceID) &&
           !we.isLeagueWithInfluence(city->InfluenceID);
}

void takePlace(Influence& we, Influence& emperor) {
    if (we.level() <= 3) return;
    for (City* city : we.getCityList())
        for (City* near : city->getNearCity()) {
            if (!isPrey(near, we, emperor) || isWanted<EmperorsOrder>(emperor.InfluenceID, near->CityID))
                continue;
            file(EmperorsOrder{emperor.InfluenceID, near->CityID}, 90);
            return notify(notice::EmperorsOrder, emperor.InfluenceName + "勒令我方90天内攻陷据点" +
                                                     near->Name +
                                                     "。如期奉命，陛下功绩+3000；误期，功绩-2000。");
        }
}

void takePlaceForHim(Influence& we, Influence& emperor) {
    if (we.level() <= 3) return;
    for (City* city : we.getCityList())
        for (City* near : city->getNearCity()) {
            if (!isPrey(near, we, emperor)) continue;
            if (near->getNearCity2Influence(emperor.InfluenceID).empty() ||
                isWanted<EmperorsGift>(emperor.InfluenceID, near->CityID))
                continue;
            file(EmperorsGift{emperor.InfluenceID, near->CityID}, 120);
            return notify(notice::EmperorsOrder, emperor.InfluenceName + "勒令我方120天内攻陷据点" +
                                                     near->Name + "，并赠予给" + emperor.InfluenceName +
                                                     "。事成，陛下功绩+3000，爵位升一级。");
        }
}

/// He calls a war, and whoever is on good terms with him comes along.
void joinLeague(Influence& we, Influence& emperor) {
    Influences enemies;
    for (Influence* power : story().getInfluenceList())
        if (power != &we && power != &emperor && emperor.isEnemyWithInfluence(power->InfluenceID) &&
            !we.isLeagueWithInfluence(power->InfluenceID) &&
            !isWanted<EndOfPower>(we.InfluenceID, power->InfluenceID))
            enemies.push_back(power);
    if (enemies.empty()) return;
    Influence& enemy = **randomOf(enemies);
    const Influences friends = which(story().getInfluenceList(), [&](Influence& power) {
        return !story().isOneHouse(power.InfluenceID, we.InfluenceID) && &power != &emperor &&
               !emperor.isEnemyWithInfluence(power.InfluenceID) &&
               emperor.getLeagueFriendly(power.InfluenceID) >= 40 &&
               !power.isLeagueWithInfluence(enemy.InfluenceID);
    });
    if (friends.empty()) return;
    we.setInfluenceEnemy(enemy.InfluenceID);
    ally(we, emperor, 36);
    for (Influence* power : friends) {
        power->setInfluenceEnemy(enemy.InfluenceID);
        ally(we, *power, 36);
        ally(emperor, *power, 36);
    }
    file(EndOfPower{we.InfluenceID, enemy.InfluenceID}, 360);
    notify(notice::EmperorsOrder,
           emperor.InfluenceName + "勒令我方加入讨伐" + enemy.InfluenceName +
               "的联盟，并要求360天内将其歼灭。事成，陛下功绩+3000。联盟各家与我方结盟一年，不得互攻。");
}

void handOverVassal(Influence& we, Influence& emperor) {
    for (Influence* vassal : randomSort(story().getInfluenceList_Attach(we.InfluenceID)))
        for (City* city : vassal->getCityList()) {
            if (vassal == &emperor || city->getNearCity2Influence(emperor.InfluenceID).empty()) continue;
            Request demand{.type = request::HandOverVassal};
            demand.friendInfluence = vassal->InfluenceID, demand.influence = emperor.InfluenceID;
            GlobalConstant::world->reports<Request>().push_back(demand);
            return;
        }
}

void bowTo(Influence& we, Influence& emperor) {
    if (we.isAttachedWithInfluence2(emperor.InfluenceID) || we.getLeagueFriendly(emperor.InfluenceID) > 50)
        return;
    demandFrom(we, request::SubmitToEmperor,
               [&](const City&, const City& near) { return near.InfluenceID == emperor.InfluenceID; });
}

constexpr Order orders[] = {takePlace, takePlaceForHim, joinLeague, handOverVassal, bowTo};

} // namespace

void doPastKingAction() {
    Influence* we = getInfluence(GlobalConstant::InfluenceID);
    if (!we || we->isShow <= 0) return;
    Influences courts;
    auto add = [&](Influence* power) {
        if (power && power != we && power->isShow > 0 &&
            !std::ranges::count(lordsOf(*power), we) && // who follows us speaks for nobody
            std::find(courts.begin(), courts.end(), power) == courts.end())
            courts.push_back(power);
    };
    for (Influence* power : story().getInfluenceList_Culture(we->CultureID))
        if (power->StyleID == rank::Emperor) add(power);
    for (Hero* king : story().getPastKing(we->CultureID))
        if (City* city = king->getPosition()) add(getInfluence(story().headOf(city->InfluenceID)));
    if (courts.empty()) return;
    Influence& emperor = **randomOf(courts);
    const Order order = orders[std::min(4, int(randomReal() * 5))];
    if (order == bowTo || !we->isEnemyWithInfluence(emperor.InfluenceID)) order(*we, emperor);
}
