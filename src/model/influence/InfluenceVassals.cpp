#include "core/Distance.h"
#include "core/GlobalConstant.h"
#include "core/Numbers.h"
#include "core/Random.h"
#include "core/Text.h"
#include "data/StoryInfo.h"
#include "data/Which.h"
#include "model/city/City.h"
#include "model/city/HandOver.h"
#include "model/influence/Dealings.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include "data/Lookup.h"
#include "data/codes/People.h"
#include "data/codes/Powers.h"
#include "model/influence/Announce.h"
#include "model/influence/Codes.h"
#include "model/influence/Granary.h"
#include "model/influence/Kin.h"
#include "model/influence/Shelter.h"
#include "model/world/World.h"
#include <algorithm>
#include <tuple>

/// Powers that stand below others, those that band together against the player, and ransom for captives.

/// How far apart two rulers are; a power without one leaves the other indifferent.
static int rulersApart(const Influence& one, const Influence& other) {
    Hero *a = one.Leader(), *b = other.Leader();
    return a && b ? std::abs(a->Friendly - b->Friendly) : 0;
}

void Influence::refreshAttachedInfluence() {
    std::vector<std::string> givers;
    double allMoney = 0, allFood = 0;
    auto tell = [this](const std::string& who, double money, double food, InfluenceId giver = {}) {
        announce({.type = news::VassalsTribute,
                  .content = "属国" + who + "向" + InfluenceName + "献上" + inWords(money, food) + "。",
                  .influence1 = giver,
                  .influence2 = InfluenceID});
    };
    for (Influence* vassal : story().getInfluenceList_Other(InfluenceID)) {
        const InfluenceId id = vassal->InfluenceID;
        if (!isAttachedWithInfluence(id) && !isCorpsByForInfluence(id)) continue;
        const int friendly = getLeagueFriendly(id);
        const Tribute tribute = tributeOf(*vassal, *this);
        const int money = std::min(tribute.money, MAX_MONEY - Money), // what finds no room stays where it is
            food = std::min(tribute.food, MAX_FOOD - Food);
        drawOnCorps(*vassal, money, food);
        const int after = cut(friendly - 10 * randomReal() - rulersApart(*vassal, *this) * 0.01 +
                              std::abs(vassal->Famous - Famous) * 0.01);
        vassal->setMoney(-money), vassal->setFood(-food);
        bookMoney(*vassal, "tribute", money), bookFood(*vassal, "tribute", food);
        setMoney(money), setFood(food);
        bookMoney(*this, "scottare", money), bookFood(*this, "scottare", food);
        setInfluenceFriendly(*vassal, after);
        if (!money && !food) continue;
        if (vassal->isPlayer()) tell(vassal->InfluenceName, money, food, id); // he reads his own
        else givers.push_back(vassal->InfluenceName), allMoney += money, allFood += food;
    }
    if (!givers.empty()) tell(someOf(givers, "家"), allMoney, allFood);
}

void Influence::refreshAttachedInfluenceResign() {
    if (!isPlayer()) { // whoever has outgrown his lord serves him no more
        for (Influence* vassal : story().getInfluenceList_Attach(InfluenceID))
            if (!vassal->isPlayer() && vassal->getArmyCount() > 2.0 * getArmyCount()) removeAttached(*vassal);
        return;
    }
    for (Influence* vassal : story().getInfluenceList_Attach(InfluenceID)) {
        Hero* ruler = vassal->Leader();
        const int ambition = ruler ? byCode(ruler->AmbitionID.text(), {20, 10, 5, 0, 0}) : 0;
        const int loyalty =
            cut(getLeagueFriendly(vassal->InfluenceID) - getMathSQRT(rulersApart(*vassal, *this)) +
                getMathSQRT(std::abs(vassal->Famous - Famous)) - ambition - 20 * randomReal());
        if (loyalty >= 0) continue;
        removeAttached(*vassal);
        notify(notice::Mutiny, vassal->InfluenceName + "叛变了，不再为" + InfluenceName + "的属国。");
    }
}

void Influence::takeBackPrisoner() {
    World* world = GlobalConstant::world;
    if (!isPlayer() || !world || !world->reports<Request>().empty()) return;
    const Heroes captives = getAllPrisoner();
    if (captives.empty()) return;
    Hero& captive = **randomOf(captives);
    Influence* home = captive.getInfluence();
    if (!home || story().isOneHouse(home->InfluenceID, InfluenceID)) return;
    const City* city = shelterFor(*home, Guest::Captive, captive.getPosition());
    int ransom = cut(std::pow(captive.getHeroTotal() * 10.0, 1.5) + captive.Credit * 10.0);
    if (captive.PersonalityID == personality::Rash) ransom = product(ransom, 1.2);
    if (!city || home->Money - 100000 < ransom) return;
    Request offer;
    offer.type = request::Ransom;
    offer.hero = captive.HeroID, offer.city = city->CityID, offer.influence = home->InfluenceID;
    offer.money = ransom;
    world->reports<Request>().push_back(offer);
}

// Coalitions

/// The strongest of those who hate the player takes in the weakest, when he is smaller and of another mind.
/// Its news.
static std::string mergeStrongestAndWeakest(Influences& members) {
    Hero *strongest = nullptr, *weakest = nullptr;
    for (Influence* member : members) {
        Hero* ruler = member->Leader();
        if (!ruler) continue;
        if (!strongest || ruler->getHeroTotal() > strongest->getHeroTotal()) strongest = ruler;
        if (!weakest || ruler->getHeroTotal() < weakest->getHeroTotal()) weakest = ruler;
    }
    if (!strongest || strongest == weakest || std::abs(strongest->Friendly - weakest->Friendly) < 100)
        return "";
    Influence *winner = strongest->getInfluence(), *loser = weakest->getInfluence();
    if (!winner || !loser || !canSwallow(*winner, *loser)) return "";
    const City* seat = shelterFor(*winner, Guest::Ruler);
    if (!seat) return "";
    loser->setSurrender(*winner, seat->CityID);
    std::erase(members, loser);
    return "促成" + winner->InfluenceName + "兼并" + loser->InfluenceName + "，同时";
}

void Influence::refreshInfluenceLeague() {
    World* world = GlobalConstant::world;
    if (!isPlayer() || !world || world->getAILevel() <= 1) return;
    Influences members = story().getInfluenceList_NoLeague(InfluenceID);
    std::erase_if(members, [this](Influence* other) { return getLeagueFriendly(other->InfluenceID) >= 30; });
    if (members.size() <= 3) return;
    std::vector<InfluenceId> enemies;
    for (Influence* member : members) enemies.push_back(member->InfluenceID);
    std::string news = InfluenceName + "因树敌众多，" + mergeStrongestAndWeakest(members), names;
    for (Influence* one : members) { // they forget what stood between them
        for (Influence* other : members)
            if (other != one) renew(*one, *other, 36);
        names += (names.empty() ? "" : "、") + one->InfluenceName;
    }
    setInfluenceBesiege(enemies);
    notify(notice::Coalition, news + names + "组成讨伐联盟，为期1年。");
}

void Influence::setInfluenceBesiege(const std::vector<InfluenceId>& powers) {
    if (!isPlayer()) return;
    struct Target {
        City* city;
        Cities enemies;
    };
    std::vector<Target> targets;
    for (City* city : getCityList(PlaceKind::SettledPlace)) {
        Cities enemies = which(city->getNearCity(), [&](City& near) {
            return std::find(powers.begin(), powers.end(), near.InfluenceID) != powers.end();
        });
        if (!enemies.empty()) targets.push_back({city, std::move(enemies)});
    }
    std::stable_sort(targets.begin(), targets.end(),
                     [](auto& a, auto& b) { return a.enemies.size() > b.enemies.size(); });
    targets.resize(std::min(targets.size(), std::size_t(5 * randomReal())));
    for (Target& target : targets) target.city->setBesiegeToCity(target.enemies);
}

// New powers out of one's own lands

/// Whoever serves in the place serves the power from now on.
static void takePeople(City& place, Influence& power, const Heroes& officials) {
    for (Hero* official : officials) {
        if (story().isOneHouse(official->InfluenceID, power.InfluenceID)) {
            official->removeArmyLeader();
            if (place.LeaderID != official->HeroID)
                official->removeCityLeader(); // of a place that stays behind
            serveWithin(*official, power);
            continue;
        }
        official->clearOffical2();
        official->setInfluence(power.InfluenceID); // first, so that his merit counts on
        official->setOffical(power.InfluenceID, place.CityID);
    }
    if (!std::ranges::count(officials, place.Leader())) // he may be on a journey for the old owner
        place.removeLeader();
}
/// He rules from there. Who leads a corps of his lord's lays down his posts, and keeps what he carries.
static void settle(Influence& power, Hero& ruler, const City& seat) {
    ruler.clearAction();
    if (story().isOneHouse(ruler.InfluenceID, power.InfluenceID))
        ruler.removeArmyLeader(), ruler.removeCityLeader(), ruler.removeInfluenceCounsellor();
    else ruler.clearOffical2();
    ruler.Position = seat.CityID;
    ruler.dealData();
    power.setLeader(ruler.HeroID);
}
void Influence::takeSeat(Hero& ruler, City& place, const Heroes& followers) {
    settle(*this, ruler, place);
    takePeople(place, *this, followers);
    handOver(place, InfluenceID);
    place.setLeader(ruler.HeroID);
}

/// Where he lives, if that is one of them. Else a city, as for every ruler, and one that nobody governs.
static City& seatAmong(const Cities& places, const Hero& ruler) {
    return **std::ranges::max_element(places, {}, [&](const City* place) {
        return std::tuple(place->CityID == ruler.Position, place->isMatchCityLook(PlaceKind::AnyCity),
                          !place->LeaderID, place->People);
    });
}
/// The officer rules the places from one of them, and who serves there serves him, but for the grantor's
/// wives.
static Influence* splitOff(Influence& grantor, Hero& officer, const Cities& places, int money, int food,
                           const char* deed, bool isCorps) {
    if (places.empty() || officer.HeroID == grantor.LeaderID) return nullptr;
    Influence* power = story().addInfluence(Influence::founded(officer, rank::Magistrate, money, food));
    if (!power) return nullptr;
    if (isCorps) {
        power->setCorps(grantor);
        officer.ExtraContent.commission = {officer.OfficalID, std::max(1, officer.Honor)};
    }
    City& seat = seatAmong(places, officer);
    remember(officer, deed + power->InfluenceName);
    settle(*power, officer, seat);
    for (City* place : places) {
        Heroes household = place->getCityOffical();
        std::erase_if(household, [&](const Hero* official) {
            return official == &officer || !may(*official, grantor, Fate::IsGivenAway);
        });
        takePeople(*place, *power, household);
    }
    handOver(places, power->InfluenceID);
    if (!isCorps || !seat.LeaderID) seat.setLeader(officer.HeroID); // a vassal has his seat to himself
    return power;
}

bool Influence::addInfluenceCorps(Hero& leader, const Cities& cities, int money, int food,
                                  InfluenceId enemy) {
    Influence* corps = splitOff(*this, leader, cities, money, food, "建立军团", true);
    if (!corps) return false;
    setInfluenceFriendly(*corps, 100);
    if (Influence* first = getInfluence(enemy))
        corps->setInfluenceEnemy(enemy), corps->setInfluenceFriendly(*first, 0); // before its lord's others
    return true;
}
bool Influence::addAttachInfluence(Hero& leader, const Cities& cities, int money, int food) {
    Influence* vassal = splitOff(*this, leader, cities, money, food, "被赐地封侯成立", false);
    if (!vassal) return false;
    vassal->setAttached(*this);
    return true;
}
