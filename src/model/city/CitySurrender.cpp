#include "core/GlobalConstant.h"
#include "core/Numbers.h"
#include "core/Random.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "data/codes/Armies.h"
#include "data/codes/People.h"
#include "data/codes/Places.h"
#include "data/codes/Powers.h"
#include "data/rules/Rules.h"
#include "model/army/Army.h"
#include "model/army/Fatigue.h"
#include "model/army/Bound.h"
#include "model/city/Ambition.h"
#include "model/city/Fall.h"
#include "model/city/HandOver.h"
#include "model/influence/Announce.h"
#include "model/influence/Dealings.h"
#include "model/hero/Captives.h"
#include "model/hero/Casualties.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include "model/influence/Shelter.h"
#include "model/world/World.h"

/// A place changes hands: what becomes of its garrison, its officers, its captives and its ruler.

/// A bandit who takes a place becomes a ruler, and his friends come to him.
static Influence* foundPower(City& city, Army& army) {
    Hero* leader = army.Leader();
    if (!leader) return nullptr;
    Influence* power = story().addInfluence(Influence::founded(*leader, rank::Lowest, 30000, 60000));
    if (!power) return nullptr;
    const InfluenceId id = power->InfluenceID;
    army.InfluenceID = id;
    army.dealData();
    power->setLeader(leader->HeroID);
    leader->beInfluenceLeader(id);
    countConquest(army, city);
    leader->setHistory(story().nGameRounds, "夺" + city.Name + "，自立为“" + leader->getFullName() + "”。");
    for (Hero* officer : army.officers())
        if (officer != leader) officer->setOffical(id, city.CityID);
    power->gatherFriends(city);
    return power;
}

/// The other bands before the walls join the one that got in, with their men.
static void joinBandits(City& city, const Army& first, InfluenceId power) {
    for (Army* army : story().getThiefArmyList()) {
        if (army == &first || army->AttackCity != city.CityID) continue;
        army->InfluenceID = power;
        for (Hero* officer : army->officers()) officer->setOffical(power, city.CityID);
        if (GlobalConstant::world) GlobalConstant::world->removeArmyItem(*army);
        army->setArmyInside(city.CityID);
    }
}

static void capture(Hero& h, const City& city, const Army& victor, const std::string& by) {
    loseItems(h, victor);
    h.removeAllItem();
    h.removeCityLeader(), h.removeInfluenceCounsellor();
    h.IdentityID = identity::Captive;
    h.dealData();
    remember(h, "在" + city.Name + "被" + by + "抓住囚禁。");
}
static void setFree(Hero& h, const City& city, const std::string& by) {
    h.clearOffical2();
    h.Position = city.CityID;
    h.dealData();
    remember(h, "在" + city.Name + "被" + by + "贬为庶民。");
}

static void decidePrisoners(City& city, const Army& attacker, Influence* winner) {
    Casualties casualties; // the player reads whom he no longer holds
    const std::string by = winner ? winner->InfluenceName : attacker.Name;
    for (Hero* h : city.getCityPrisoner()) {
        std::string end = "落入" + by + "之手";
        if (story().isOneHouse(h->InfluenceID, attacker.InfluenceID)) { // one of theirs
            end = "被" + by + "救走";
            if (h->InfluenceID == attacker.InfluenceID) restore(*h), tellFreed(*h, city);
            else sendHome(*h, city);
        } else if (!winner) {
            end = "重获自由";
            setFree(*h, city, by);
        } else if (!isPlayers(attacker)) {
            if (h->getSurrenderOrFree(*winner) < 0) {
                end = "被" + by + "救走";
                h->getEmployed(winner->InfluenceID, city.CityID);
            } else if (randomReal() > 0.9) {
                end = "被" + by + "释放";
                if (sendHome(*h, city)) remember(*h, "在" + city.Name + "被" + by + "遣返。");
                else setFree(*h, city, by);
            }
        }
        casualties.add(*h, end);
    }
    if (city.isOfPlayer()) casualties.tell(city.CityID, "狱中");
}

/// The player's men must lay hands on whoever wants to get away.
static bool slipsAway(const Hero& h, const Army& attacker) {
    Hero* hunter = attacker.Leader();
    if (!hunter) return false;
    auto* profile = story().getHeroSolo(hunter->SoloID);
    double skill =
        hunter->Power + hunter->Knowledge + attacker.getArmyCount() / 1000.0 + (hunter->TanSuo > 0 ? 20 : 0);
    return skill * (profile ? profile->CatchPrisoner : 1) - 1.5 * (h.Power + h.Intelligence) -
               (h.FuBing > 0 ? 20 : 0) - (h.ShenSu > 0 ? 20 : 0) - cut(20 * randomReal()) <
           0;
}

static void decideOfficer(Hero& h, City& city, const Army& attacker, Influence* winner, City* refuge,
                          Casualties& casualties) {
    World* world = GlobalConstant::world;
    const std::string name = inRed(h.getFullName()), by = nameOf(winner);
    const MapPoint here = World::getCenterPoint(city);
    auto report = [&](const std::string& inShort, const std::string& own, const std::string& news) {
        if (!world || !city.isOfPlayer()) return;
        casualties.add(h, inShort);
        world->addSelfInfo2(name + own, here);
        world->addInformationItem(inYellow(h.getFullName()) + news, here, city.InfluenceID);
    };
    if (isPlayers(attacker)) {
        if (refuge && slipsAway(h, attacker)) h.moveCity(refuge->CityID);
        else capture(h, city, attacker, by);
    } else if (!refuge || !winner) {
        loseItems(h, attacker);
        setFree(h, city, by);
        report("被贬为庶民", "被贬为庶民。", "已被" + inGreen(by) + "释放，被贬为庶民");
    } else if (h.getSurrenderOrFree(*winner) < 0) {
        h.getEmployed(winner->InfluenceID, city.CityID);
        report("投敌", "投敌叛变。", "背叛陛下，已向" + inGreen(by) + "投诚");
    } else if (randomReal() > 0.9) {
        h.moveCity(refuge->CityID);
        remember(h, "在" + city.Name + "被" + by + "遣返" + refuge->Name + "。");
        report("被遣返" + refuge->Name, "被遣返送回" + inRed(refuge->Name) + "。",
               "已被" + inGreen(by) + "释放，将送回" + inRed(refuge->Name));
    } else {
        capture(h, city, attacker, by);
        report("被囚", "被抓住囚禁。", "已被" + inGreen(by) + "抓住囚禁与" + inRed(city.Name));
    }
}

/// The ruler was in his last place. True when his power ends with it.
static bool decideRuler(Hero& ruler, Influence& old, City& city, Army& attacker, Influence* winner) {
    bool ends = old.isTerminal(true);
    if (!ends) {
        if (const City* refuge = shelterFor(old, Guest::Ruler, city)) {
            ruler.Position = refuge->CityID;
            ruler.dealData();
            return false;
        }
    }
    const bool emperor = old.StyleID == rank::Emperor;
    ends = ends || emperor || !old.setSuccessionLeader();
    loseItems(ruler, attacker);
    if (emperor) deposeEmperor(ruler, old, city.nX, city.nY, city.CityID);
    else {
        ruler.clearOffical2();
        ruler.Position = city.CityID;
        if (isPlayers(attacker)) ruler.IdentityID = identity::Captive;
        ruler.dealData();
    }
    return ends;
}

static void enter(City& city, Army& attacker) {
    World* world = GlobalConstant::world;
    const std::string& kind = attacker.ArmyType.text();
    const bool wanted = isPlayers(attacker) || city.isMatchCityLook(PlaceKind::SettledPlace);
    auto goInside = [&] {
        if (world) world->removeArmyItem(attacker);
        attacker.setArmyInside(city.CityID);
    };
    if (attacker.isOut <= 0) return;
    if (kind == armyType::Bandits) goInside();
    else if (kind == armyType::Field && attacker.AttackCity == city.CityID) {
        attacker.AttackCity.clear();
        if (wanted) return goInside();
        Army* next = getArmy(attacker.AttackArmy);
        if (!next || next->InfluenceID == attacker.InfluenceID ||
            !attacker.whenTaskCompleted(next->getArmyCount()))
            attacker.AttackArmy.clear();
        attacker.dealData();
    } else if ((kind == armyType::Caravan || kind == armyType::Explorers || kind == armyType::Transport ||
                kind == armyType::Escort) &&
               !getCity(attacker.TargetCity) && attacker.AttackCity == city.CityID && wanted)
        goInside();
}

/// Friends who besieged the same place go home.
static void sendFriendsHome(const City& city, const Army& attacker, const Influence& winner) {
    for (Army* army : story().getAllArmyList()) {
        if (army->AttackCity != city.CityID || army->InfluenceID == city.InfluenceID || !army->InfluenceID)
            continue;
        if (!winner.isLeagueWithInfluence(army->InfluenceID) &&
            winner.getLeagueFriendly(army->InfluenceID) < 50)
            continue;
        army->AttackCity.clear();
        army->dealData();
        const bool ofPlayer = isPlayers(*army);
        const std::string name = army->Name;
        tellOfFriend(*army, city);
        army->setRetreat();
        if (ofPlayer && GlobalConstant::world)
            GlobalConstant::world->addInformationItem(inYellow(city.Name) + "已被友军" +
                                                          inGreen(attacker.Name) + "占领，我军" +
                                                          inRed(name) + "已撤退回城",
                                                      World::getCenterPoint(city), city.InfluenceID);
    }
}

void endWhatWasBegun(City& place) {
    place.removeKingPalaceAction();
    place.deleteActions();
    place.deleteFightArmyAction();
    place.recoverFromAttackStatus();
    if (place.isMatchCityLook(PlaceKind::Market)) place.clearCitySpeciality();
    place.isAutoBusiness = place.isAutoNormalSoldier = 1;
}

void City::setCitySurrender(Army& attacker) {
    World* world = GlobalConstant::world;
    const bool bandits = attacker.ArmyType == armyType::Bandits;
    Influence* old = getInfluence();
    Influence* winner = bandits ? foundPower(*this, attacker) : attacker.getInfluence();
    if (attacker.ArmyType == armyType::Field) countConquest(attacker, *this);
    if (isOfPlayer() && world)
        world->addSelfInfo2(inYellow(Name) + "被" + inRed(attacker.Name) + "占领。",
                            World::getCenterPoint(*this));
    if (isMatchCityLook(PlaceKind::RecordedPlace) && (isPlayers(attacker) || isOfPlayer()))
        recordTaking(*this, attacker, winner, old);

    decidePrisoners(*this, attacker, winner);
    for (Army* army : getCityArmyList())
        if (!old || army->InfluenceID == InfluenceID) army->removeArmy();
    for (Hero* child : getCityChildren()) {
        if (story().isOneHouse(child->InfluenceID, attacker.InfluenceID)) continue;
        child->setInfluence({});
        child->IdentityID = identity::Free;
        child->dealData();
    }
    City* refuge = shelterInHouse(old, *this);
    removeLeader();
    if (refuge) {
        int carried = product(HurtSoldier, 0.3 + 0.5 * randomReal());
        refuge->HurtSoldier = sum(refuge->HurtSoldier, carried);
        refuge->dealData();
        HurtSoldier -= carried;
    }
    bool trapped = false;
    Casualties casualties;
    for (Hero* h : getCityOffical()) {
        if (h->IdentityID != identity::Ruler) decideOfficer(*h, *this, attacker, winner, refuge, casualties);
        else if (const City* court = shelterInHouse(old, *this, Guest::Ruler)) {
            h->Position = court->CityID;
            h->dealData();
            if (isOfPlayer() && world) {
                const std::string flight = flightOf(*old, *court);
                world->addSelfInfo2(inRed(h->getFullName()) + flight + "。", World::getCenterPoint(*this));
                casualties.add(*h, flight);
            }
        } else trapped = old;
    }
    casualties.tell(CityID);
    if (winner && !isOfPlayer() && !isMatchCityLook(PlaceKind::Mine))
        updateCityTax(taxByAmbition[ambitionOf(winner)]);
    endWhatWasBegun(*this);
    handOver(*this, attacker.InfluenceID);
    attacker.setArmyAnnihiationToCredit();
    attacker.Morale += VICTORY_LIFTS;
    attacker.AnnihiationCity += 1;
    attacker.dealData();
    enter(*this, attacker);
    if (bandits && winner) joinBandits(*this, attacker, winner->InfluenceID);

    if (winner)
        for (Hero* emperor : story().getPastKing2())
            if (emperor->Position == CityID) {
                notify(notice::EmperorTaken, Name + "被攻陷，天子" + emperor->getFullName() + "被" +
                                                 nameOf(::getInfluence(story().headOf(winner->InfluenceID))) +
                                                 "拥立。");
                welcomeEmperor(winner->InfluenceID);
            }
    Hero* ruler = trapped ? old->Leader() : nullptr;
    if (ruler && decideRuler(*ruler, *old, *this, attacker, winner)) endPower(*old, winner);
    if (winner) sendFriendsHome(*this, attacker, *winner);
}
