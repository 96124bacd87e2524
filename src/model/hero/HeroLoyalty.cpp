#include "core/Distance.h"
#include "core/GlobalConstant.h"
#include "core/Numbers.h"
#include "core/Random.h"
#include "data/StoryInfo.h"
#include "model/army/Army.h"
#include "model/city/City.h"
#include "model/influence/Dealings.h"
#include "model/hero/Captives.h"
#include "model/hero/Affinity.h"
#include "model/influence/Influence.h"
#include "model/influence/Shelter.h"
#include "data/Lookup.h"
#include "data/codes/People.h"
#include "model/influence/Announce.h"
#include "model/influence/Kin.h"
#include "model/world/World.h"
#include <algorithm>

/// Where people stand towards the rulers around them, what becomes of captives, and what it means to hold a
/// past king.

static Hero* rulerOf(const Influence* power) { return power ? power->Leader() : nullptr; }

/// Trait codes end in their number; an unknown one counts 0.
static double byQuality(const Hero& h, std::initializer_list<double> values) {
    const std::string& code = h.QualityID.text();
    std::size_t i = code.size() == 2 ? std::size_t(code[1] - '1') : values.size();
    return i < values.size() ? values.begin()[i] : 0;
}

double Hero::getJoinOrNot(const Hero& other) const {
    Influence* power = getInfluence();
    if (IdentityID != identity::Official || !power) return 0;
    double score = 10.0 * getFriendlyDValue(&other) + 12.0 * getFriendlyDValue(power->Leader()) + 2 * Honor +
                   getMathSQRT(getTotalIncome()) - 100.0 * getCloseValue(other);
    if (isCityLeader()) score += 200;
    if (!story().getArmyJob2Leader(HeroID).empty()) score += 200;
    if (QualityID == quality::Loyal) score += 1000;
    for (auto& [place, owned] : ExtraContent.properties)
        if (City* city = getCity(place); owned.house > 0 && city && city->InfluenceID == InfluenceID)
            return score + 200;
    return score;
}

double Hero::getSurrenderOrFree(const Influence& captor) const {
    Influence* power = getInfluence();
    if (!power || staysTrue(*this)) return 0;
    /// What speaks for a power: its fame, its rank, and a ruler of like mind.
    auto appeal = [this](const Influence& of) {
        Hero* ruler = of.Leader();
        int level = of.level(), rank = level < 1 ? 0 : std::max(0, 550 - 50 * level);
        return 1000 - std::abs((ruler ? ruler->Friendly : 0) - Friendly) + of.Famous + rank;
    };
    return byQuality(*this, {1000, 400, 600, 800, 200}) + Honor * byQuality(*this, {5, 2, 3, 4, 1}) +
           appeal(*power) - appeal(captor);
}

int Hero::getHero2ArmyWeight() const {
    return cut(Power * 80.0 + Control * 30.0 + Knowledge * 20.0 + Intelligence * 10.0 + Credit * 0.5);
}

// Captives of the computer's powers

void makeEnemies(Hero& victim, HeroId ruler) {
    for (Hero* friendOfHis : victim.getRelationHeros())
        if (friendOfHis->getCloseValue(victim) > 2) friendOfHis->addRelation(Relation::deadly_enemy, ruler);
}
static void execute(Hero& captive, Influence& captor, Hero& ruler) {
    makeEnemies(captive, ruler.HeroID);
    const int age = captive.getHeroAge();
    captive.bePutToDeath(captor.InfluenceID);
    notify(notice::Execution,
           captive.getFullName() + "被" + captor.InfluenceName + "处死，享年" + std::to_string(age) + "岁");
}

bool sendHome(Hero& captive, const City& prison) {
    Influence* power = captive.getInfluence();
    const City* home = power ? shelterFor(*power, Guest::Captive, prison) : nullptr;
    if (!home) return captive.clearOffical2(), false;
    restore(captive);
    captive.moveCity(home->CityID);
    tellFreed(captive, prison);
    return true;
}
void tellFreed(const Hero& person, const City& prison) {
    World* world = GlobalConstant::world;
    if (!world || !GlobalConstant::isPlayer(person.InfluenceID)) return;
    auto& freed = world->reports<Freed>(); // a place may change hands all day
    std::erase_if(freed, [&](const Freed& one) { return one.person == person.HeroID; });
    freed.push_back({person.HeroID, prison.CityID});
}
static void escape(Hero& captive, const City& prison) {
    sendHome(captive, prison);
    remember(captive, captive.getFullName() + "在" + prison.Name + "越狱逃跑了。");
}

void Hero::refreshPrisoner() {
    City* prison = IdentityID == identity::Captive ? getPosition() : nullptr;
    if (!prison || (InfluenceID && prison->InfluenceID == InfluenceID)) return;
    Influence* captor = prison->getInfluence();
    if (!captor || story().isOneHouse(captor->InfluenceID, InfluenceID)) // nobody wants him locked up
        return void(sendHome(*this, *prison));
    if (captor->isPlayer()) return;
    Hero* ruler = rulerOf(captor);
    if (!ruler) return;
    const int distance = getFriendlyDValue(ruler);
    const double score = 1000 - distance + captor->Famous + (ruler->RenDe > 0 ? 500 : 0) +
                         (ruler->ShuiKe > 0 ? 200 : 0) - byQuality(*this, {1600, 0, 300, 500, 200}) +
                         getHeroTotal();
    // Nobody harms or lures away the people of a friend.
    const double friendship = getInfluence() ? captor->getLeagueFriendly(InfluenceID) * 0.01 : 0;
    if (score < 0 && friendship + 0.6 + randomReal() * 0.8 < 1 &&
        (distance > 300 || getCloseValue(*ruler) <= -4))
        return execute(*this, *captor, *ruler);
    if (!staysTrue(*this) && score > 1000 && friendship + 0.5 + randomReal() * 0.8 < 1 &&
        (distance < 200 || getCloseValue(*ruler) >= 2)) {
        const bool players = GlobalConstant::isPlayer(InfluenceID);
        getEmployed(captor->InfluenceID, prison->CityID);
        if (players)
            notifyOf(notice::Defection, *this,
                     "在" + prison->Name + "狱中向" + captor->InfluenceName + "投诚");
        return;
    }
    if (randomReal() > 0.8) escape(*this, *prison);
}

// The past king

/// An emperor in a place of a corps is its lord's guest.
static Influence* hostAt(const City* seat) {
    return seat ? getInfluence(story().headOf(seat->InfluenceID)) : nullptr;
}
void Hero::refreshPastKingFriendly() {
    City* seat = IdentityID == identity::PastEmperor ? getPosition() : nullptr;
    Influence* host = hostAt(seat);
    Hero* ruler = rulerOf(host);
    if (!ruler || host->level() == 1) return;
    approach(*this, *ruler, -cut(randomReal() * 20 + 10));
}

/// The player's power gains merit, recruits and friends.
static void blessPlayer(const Hero& king, City& seat, Influence& host) {
    Hero* ruler = host.Leader();
    if (ruler) ruler->setCredit(500 - ruler->getFriendlyDValue(&king));
    for (Hero* official : seat.getCityOffical())
        if (official != ruler) official->setCredit(100);
    for (City* city : host.getCityList()) {
        if (city->NormalSoldier >= city->People / 3.0) continue;
        city->NormalSoldier = sum(city->NormalSoldier, cut(city->NormalSoldier * 0.1 * randomReal()));
        city->dealData();
    }
    for (Influence* other : story().getInfluenceList_Other(host.InfluenceID)) {
        const LeagueRow* relation = host.stance(other->InfluenceID);
        if (!relation) continue;
        int gain = relation->isLeague < 0 ? 5 : relation->isLeague == 1 ? 10 : 0;
        if (relation->isLeague == 2) gain = host.isAttachedWithInfluence(other->InfluenceID) ? 30 : 20;
        if (gain) host.setInfluenceFriendly(*other, relation->Friendly + gain);
    }
}

/// A computer's power grows: people, troops, order, and officers who come to serve.
static void blessComputer(const Hero& king, Influence& host) {
    const double share = 0.1 * (1 - 0.001 * king.getFriendlyDValue(host.Leader()));
    auto some = [](int most, int least) { return cut(randomReal() * most + least); };
    double troops = 0;
    Cities improved;
    for (City* city : randomSort(host.getCityList())) {
        const bool big = city->isMatchCityLook(PlaceKind::AnyCity);
        if (big && city->People < 800000) city->People = sum(city->People, cut(city->People * share));
        const int more = cut(city->ArmyCount * share);
        city->ArmyCount = sum(city->ArmyCount, more);
        troops += more;
        if (big) {
            city->MinZhong += some(30, 20), city->ChengFang += some(50, 20);
            for (int CityFields::*value :
                 {&City::NongYe, &City::GongYe, &City::ShangYe, &City::ZhiAn, &City::MinSheng})
                city->*value += some(20, 10);
            improved.push_back(city);
        }
        city->dealData();
    }
    if (troops > 0) host.setMoney(troops), host.setFood(troops);
    int newcomers = 0;
    for (City* city : improved)
        if (newcomers < 3 && city->makeHero2PastKingEffect().addHero()) ++newcomers;
}

void Hero::refreshPastKing() {
    City* seat = IdentityID == identity::PastEmperor ? getPosition() : nullptr;
    Influence* host = hostAt(seat);
    if (!host) return;
    if (host->InfluenceID != seat->InfluenceID) host->updateLevelByPastKing(); // whose corps has found him
    if (seat->isMatchCityLook(PlaceKind::AnyCity)) {
        if (host->level() == 1) return;
        return host->isPlayer() ? blessPlayer(*this, *seat, *host) : blessComputer(*this, *host);
    }
    // He doesn't stay in a pass or a village, and the old capitals receive him, whoever holds them.
    const City* residence = host->movePastKingMoveCity(seat->nX, seat->nY, seat->CityID);
    if (!residence) return;
    Position = residence->CityID;
    dealData();
    if (Influence* newHost = hostAt(residence)) newHost->updateLevelByPastKing();
    notify(notice::EmperorFlees, "天子" + getFullName() + "在混乱中被护送到" + residence->Name + "。");
}
