#include "core/Constants.h"
#include "core/Distance.h"
#include "core/GlobalConstant.h"
#include "core/Numbers.h"
#include "core/Random.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "model/army/ArmyTasks.h"
#include "model/army/Bound.h"
#include "model/army/Haven.h"
#include "model/army/Hostility.h"
#include "model/army/MovePath.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"
#include "model/influence/Announce.h"
#include "model/influence/Shelter.h"
#include "model/world/AskAbove.h"
#include "model/world/World.h"
#include <cmath>

/// How an army leaves a place and enters one, falls back, and ends.

static void tell(const Army& army, Happening::Kind kind, CityId city = {}) {
    World* world = GlobalConstant::world;
    if (world && world->watched && world->isOnMap(army.ArmyID))
        world->happenings.push_back({kind, army.ArmyID, {}, city});
}
static void write(CityId id) {
    if (City* city = getCity(id)) city->dealData();
}

/// What it does when it meets others is no longer settled beforehand.
static void letLeaderDecide(Army& army) {
    army.EnemyClosed = army.BeBeated = army.FollowEnemy = army.TaskCompleted = army.FriendAttacked = 0;
}

void endRetreat(Army& army) {
    if (army.isRetreat) letLeaderDecide(army);
    army.isRetreat = 0;
}

void Army::setArmyOutside(CityId from) {
    clearRescueAction();
    if (!from) from = Position;
    isOut = 1, isRetreat = 0;
    FromCity = RetreatCity = from;
    Position.clear();
    for (Hero* officer : officers()) officer->Position.clear(), officer->dealData();
    if (!isPlayer()) letLeaderDecide(*this);
    if (getLeaderSolo2Excited()) setArmyEncourage();
    dealData();
    write(FromCity);
}

// Into a place

static void place(Hero* officer, CityId city) {
    if (!officer) return;
    officer->Position = city;
    officer->dealData();
}
static void placeOfficers(const Army& army, CityId city) {
    for (Hero* officer : army.officers()) place(officer, city);
}

/// Its prisoners and wounded are cared for in the place.
static void leaveWounded(Army& army, City& city) {
    city.HurtSoldier = sum(city.HurtSoldier, sum(army.Captive, army.getHurtSoldier()));
    army.Captive = 0, army.HurtSoldier = {};
}
static void joinGarrison(Army& army, City& city) {
    leaveWounded(army, city);
    city.takeSoldiers(army.getArmyCount());
    army.ArmyCount = {};
}
static void stayInside(Army& army, City& city) {
    army.isOut = army.isRetreat = 0;
    army.Position = city.CityID;
    army.dealData();
}

/// The two ends of a trade learn from each other: who is behind in one art catches up.
static void exchangeSkills(City& home, City& market, int saleValue) {
    int CityFields::*art = City::DEVELOPMENT[cut(12 * randomReal())].value;
    const int step = cut(getMathSQRT(saleValue) / 80);
    City &behind = home.*art < market.*art ? home : market, &ahead = &behind == &home ? market : home;
    behind.*art = std::min(behind.*art + step, ahead.*art);
    behind.dealData();
}

static void sell(Army& army, City& market) {
    int value = army.getSpecialitySellPrice(market.CityID),
        food = army.getSpecialitySellPriceToFood(market.CityID);
    const int cost = army.getSpecialityBuyPrice();
    int gain = value - cost;
    Hero* leader = army.Leader();
    Influence* power = army.getInfluence();
    if (power && army.isPlayer() && GlobalConstant::world) {
        if (leader) {
            const int skim = cut(value * leader->getHeroCorruptedValue() * 0.001);
            value -= skim;
            gain = std::max(0, value - cost);
            if (skim > 0)
                leader->addExtraContent(Holding::Money, market.CityID,
                                        leader->getExtraContent(Holding::Money, market.CityID) + skim);
        }
        bookFood(*power, "business", food);
        market.getNeedByBusiness(army);
        market.setBoom(value / 1000);
        market.addBusinessStore(army);
        army.addBusinessFund(gain);
        World& world = *GlobalConstant::world;
        world.addPlayerAchievement(World::Achievement::Food, food, army.InfluenceID);
        world.addPlayerAchievement(World::Achievement::Business, gain, army.InfluenceID);
    }
    if (power) power->setFood(food);
    if (int credit = leader ? cut(std::cbrt(std::max(0, value))) : 0; credit > 0) leader->setCredit(credit);
    army.Position.clear(), army.MovePath.clear(), army.Business.clear();
    City* home = getCity(army.FromCity);
    if (home && home->InfluenceID != army.InfluenceID) {
        const City* other = power ? shelterFor(*power, Guest::Official, *home) : nullptr;
        if (other) army.RetreatCity = other->CityID;
    } else army.RetreatCity = army.FromCity;
    if (home && home != &market) exchangeSkills(*home, market, value);
}

static void sendOn(Army& army, City& city) {
    stayInside(army, city);
    tradeOn(city, army);
}

static void caravanArrives(Army& army, City& city) {
    const bool beaten = army.isRetreat > 0, robbed = beaten && army.Business.empty();
    if (beaten && army.isPlayer() && !robbed) { // it only had to turn round
        tellPlayer(army, "中途折返，货物运回" + city.Name + "。");
        city.addBusinessStore(army);
    }
    if (!beaten) sell(army, city);
    army.MovePath.clear(), army.Business.clear();
    Hero* leader = army.Leader();
    if (army.isPlayer()) {
        const int mode = army.getBusinessMode();
        if (beaten) leaveWounded(army, city);
        place(leader, city.CityID);
        // Whoever was robbed rests until the place looks after its caravans again: the robbers still wait.
        if (beaten ? mode > 0 : mode == 1) return robbed ? stayInside(army, city) : sendOn(army, city);
        joinGarrison(army, city);
        city.dealData();
        army.removeArmy();
        if (!beaten && mode == 2 && leader) leader->setHeroAction(true), leader->moveCity(army.FromCity);
        return;
    }
    // The men of others go home with what they have earned, without being seen on the way.
    City* home = beaten ? &city : army.getTargetCity(army.RetreatCity);
    if (!home) home = &city;
    joinGarrison(army, *home);
    home->dealData();
    army.removeArmy();
    if (!leader) return;
    place(leader, city.CityID);
    if (home != &city) leader->moveCity(home->CityID);
}

void Army::setArmyInside(CityId id) {
    City* city = getCity(id);
    if (city) tell(*this, Happening::Enter, id);
    setArmyNormal();
    if (city) foilRuses(*this, "已进入" + city->Name);
    const bool isAwaited = !running<Encouragement>(ArmyID).empty();
    clearAction();
    if (!city) return;
    if (isAwaited) { // who has paid for it finds his men in better heart all the same
        setArmyMorale(ENCOURAGEMENT);
        tellPlayer(*this, "已进驻" + city->Name + "，犒赏改在城中分发，士气" + std::to_string(Morale) + "。");
    }
    if (kind() != Field) callOffHunters(*this, "已退入" + city->Name); // its record may end here
    if (GlobalConstant::world) GlobalConstant::world->removeArmyItem(*this);
    switch (kind()) {
    case Field:
        setMarchByPost(false);
        if (const std::string bound = isRetreat || boundFor(*this).place == id ? "" : boundWords(*this);
            !bound.empty())
            tellPlayer(*this, "进驻" + city->Name + "，" + bound + "，请另下号令。");
        setBoundFor(*this, {});
        if (const FormationId usual = usualFormation(*this))
            FormationID = usual, setUsualFormation(*this, {});
        city->HurtSoldier = sum(city->HurtSoldier, Captive);
        Captive = 0;
        if (!isPlayer()) leaveWounded(*this, *city);
        if (!isPlayer() || getArmyReturnMode() <= 0) FromCity.clear();
        MovePath.clear(), TargetCity.clear(), AttackArmy.clear(), AttackCity.clear();
        placeOfficers(*this, id);
        endRetreat(*this);
        stayInside(*this, *city);
        break;
    case Caravan: caravanArrives(*this, *city); break;
    case Explorers:
        placeOfficers(*this, id);
        joinGarrison(*this, *city);
        removeArmy();
        break;
    case Transport: { // the escort comes home at once when it was told to
        City* home = Business.empty() ? nullptr : getCity(FromCity);
        placeOfficers(*this, home && home->InfluenceID == InfluenceID ? home->CityID : id);
        joinGarrison(*this, *city);
        removeArmy();
        break;
    }
    case Settlers:
    case Migrants:
        placeOfficers(*this, id);
        if (isPlayer() && city->People > 0) // else they have founded it
            announce(news::Reminder,
                     Name + "的" + std::to_string(getArmyCount()) + "名百姓在" + city->Name + "安家。",
                     InfluenceID, id);
        city->People = sum(city->People, getArmyCount());
        removeArmy();
        break;
    case Bandits:
        placeOfficers(*this, id);
        if (!city->Leader()) city->setLeader(LeaderID); // whoever gets in first rules
        joinGarrison(*this, *city);
        removeArmy();
        break;
    default: break;
    }
    city->dealData();
}

// Back

static bool within(const Army& army, const City& city) {
    return getLineDistance(army.ArmyX - city.nX, army.ArmyY - city.nY) <= ATTACK_STANDARD_RANGE;
}
/// However far people of the player have gone, they find home.
static bool isRefuge(const Army& army, const City* city) {
    return city && city->InfluenceID == army.InfluenceID && (army.isPlayer() || within(army, *city));
}
std::string wayHome(const Army& army, const City& refuge) {
    World& world = *GlobalConstant::world;
    if (within(army, refuge)) return world.getPath(army, refuge, 1).path;
    return world.findPath(world.cellAt({army.ArmyX, army.ArmyY}), world.cellAt(World::getCenterPoint(refuge)),
                          army.InfluenceID, 1);
}

static void caravanRetreats(Army& army) {
    City *home = getCity(army.FromCity), *market = getCity(army.TargetCity);
    const bool keepsOn = army.isRetreat && isRefuge(army, market); // another blow doesn't turn it round again
    City* refuge = !keepsOn && isRefuge(army, home) ? home
                   : isRefuge(army, market)         ? market
                   : army.isPlayer()                ? refugeOf(army) // both have fallen
                                                    : nullptr;
    if (!refuge) return;
    if (refuge == home) army.FromCity = army.TargetCity; // it turns round
    army.TargetCity = refuge->CityID;
    army.AttackArmy.clear(), army.AttackCity.clear();
    army.isRetreat = 1;
    if (const std::string way = wayHome(army, *refuge); !way.empty()) army.MovePath = way;
    army.dealData();
}

void Army::setRetreat(bool count) {
    World* world = GlobalConstant::world;
    const int type = kind();
    if (!world) return;
    if (type == Caravan) return caravanRetreats(*this);
    if (type != Field && type != Explorers && type != Transport && type != Settlers) return;

    City* refuge = refugeOf(*this);
    std::string way;
    bool arrived = false;
    // Cut off from all that is ours: through the nearest place that can be reached, unless there is peace
    // with whoever holds it. The player hasn't asked for a new war.
    if (!refuge && getCity(RetreatCity))
        for (auto& near : world->getNearestCityFromPosition(*this)) {
            if (near.distance >= ATTACK_STANDARD_RANGE) break;
            if (termsWith(*this, near.city->InfluenceID) < (isPlayer() ? Terms::War : Terms::Cool)) continue;
            way = world->getPath(*this, *near.city, 1).path;
            if (way.empty()) continue;
            refuge = near.city;
            break;
        }
    if (refuge) {
        const bool home = refuge->InfluenceID == InfluenceID;
        EnemyClosed = BeBeated = TaskCompleted =
            home ? 1 : 2; // on the way home it looks neither left nor right
        FollowEnemy = FriendAttacked = 2;
        isRetreat = home;
        if (type == Field) Business.clear(); // what it was sent to build
        AttackArmy.clear();
        TargetCity = home ? refuge->CityID : CityId();
        AttackCity = home ? CityId() : refuge->CityID;
        if (way.empty()) way = wayHome(*this, *refuge);
        arrived = way.empty() && isAtGate(*this, *refuge);
        if (!way.empty()) MovePath = way;
        dealData();
        if (!way.empty() && count)
            for (Hero* officer : officers()) officer->setHistory2RetreatCount(1);
    }
    setArmyReturnMode(0);
    if (way.empty() && !arrived && !isPlayer()) setArmyDismiss();
}

// The end

City* havenOf(const Army& army) {
    City* city = getCity(army.isOut ? army.RetreatCity : army.Position);
    const Influence* power = army.getInfluence();
    if (!power || (city && city->InfluenceID == army.InfluenceID)) return city;
    const Guest guest =
        std::ranges::any_of(army.officers(), &Hero::isInfluenceLeader) ? Guest::Ruler : Guest::Official;
    return army.isOut ? shelterFor(*power, guest, army.ArmyX, army.ArmyY) : shelterFor(*power, guest, city);
}
City* refugeOf(const Army& army) {
    auto reaches = [&](const City& place) { return army.isPlayer() || !army.isOut || within(army, place); };
    City* told = getCity(army.isOut ? army.RetreatCity : army.Position);
    if (told && told->InfluenceID == army.InfluenceID && reaches(*told)) return told;
    const Influence* power = army.getInfluence();
    City* near = power ? shelterFor(*power, Guest::Official, army.ArmyX, army.ArmyY) : nullptr;
    return near && reaches(*near) ? near : nullptr;
}
City* nearestPlace(const Army& army) {
    if (!GlobalConstant::world) return nullptr;
    auto near = GlobalConstant::world->getNearestCityFromPosition(army, PlaceKind::SettledPlace);
    if (near.empty()) near = GlobalConstant::world->getNearestCityFromPosition(army);
    return near.empty() ? nullptr : near.front().city;
}
void setFree(Hero& officer, const City* place) {
    officer.clearOffical2();
    if (place) officer.Position = place->CityID;
    officer.dealData();
}

/// The men become people of a place, the officers go there. Who has no place left is a free man in the
/// nearest.
static void disband(Army& army, City* haven) {
    const Heroes officers = army.officers();
    City *near = haven ? nullptr : nearestPlace(army), *home = haven ? haven : near;
    const int men = army.getArmyCount();
    if (!army.InfluenceID) army.HurtSoldier = {}; // robbers scatter, and strengthen no garrison
    if (home) leaveWounded(army, *home);
    tell(army, Happening::Disband);
    army.removeArmy(); // first: an officer who is dismissed would hand it on
    for (Hero* officer : officers) haven ? place(officer, haven->CityID) : setFree(*officer, near);
    // A ruler who became a free man rules no more; without an heir his power ends with the round.
    if (Influence* power = army.getInfluence())
        if (Hero* ruler = power->Leader(); ruler && !ruler->InfluenceID && !power->setSuccessionLeader())
            power->setLeader({});
    if (home) {
        home->People = sum(home->People, men);
        home->dealData();
    }
}

void Army::setArmyDismiss() {
    if (getArmy(ArmyID) == this) disband(*this, havenOf(*this));
}

static void endIfNothingIsLeft(Influence* power) {
    if (power && power->isTerminal()) power->setInfluenceTerminal();
}

void Army::dissolve() {
    Influence* power = getInfluence();
    if (World* world = GlobalConstant::world) {
        const std::string end = (power ? inYellow(power->InfluenceName) + "的" : "") + "部队" +
                                inGreen(Name) + "因士气低落，被迫解散";
        const MapPoint here{ArmyX, ArmyY};
        world->addInformationItem(end, here, InfluenceID);
        announce({.type = news::ArmyDissolved,
                  .content = withoutColours(end),
                  .influence1 = InfluenceID,
                  .point = here});
    }
    setArmyDismiss();
    endIfNothingIsLeft(power);
}

bool Army::fixArmy() {
    World* world = GlobalConstant::world;
    Influence* power = getInfluence();
    bool sound = Leader() || (awaitsLeader() && !isOut && isPlayer()); // forged, and nobody leads it yet
    if (!isOut) {
        if (world) world->removeArmyItem(*this);
        City* city = getCity(Position);
        sound = sound && city && city->InfluenceID == InfluenceID;
    } else if (world && !world->isOnMap(ArmyID) && getBusinessQuickMode() <= 0) sound = false;

    // Nobody serves in the army of another power.
    for (HeroId ArmyFields::*post :
         {&ArmyFields::LeaderID, &ArmyFields::LieutenantID, &ArmyFields::CounsellorID}) {
        Hero* officer = getHero(this->*post);
        if (!officer || officer->InfluenceID == InfluenceID) continue;
        sound = false;
        City* here = officer->getPosition();
        if (!here) continue; // he is with the army, and shares its fate
        if (here->InfluenceID != officer->InfluenceID) {
            if (const City* home = shelterFor(*officer, here)) place(officer, home->CityID);
            else officer->clearOffical2();
        }
        (this->*post).clear();
    }
    if (sound) return true;
    dealData();
    disband(*this, power ? shelterFor(*power, Guest::Official, ArmyX, ArmyY) : nullptr);
    endIfNothingIsLeft(power);
    return false;
}
