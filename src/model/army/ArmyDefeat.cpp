#include "core/Distance.h"
#include "core/GlobalConstant.h"
#include "core/Numbers.h"
#include "core/Random.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "data/codes/People.h"
#include "data/codes/Powers.h"
#include "data/rules/RulesHero.h"
#include "model/army/Bound.h"
#include "model/army/Fatigue.h"
#include "model/army/Haven.h"
#include "model/army/Hostility.h"
#include "model/army/MovePath.h"
#include "model/city/City.h"
#include "model/city/Fall.h"
#include "model/hero/Casualties.h"
#include "model/hero/Hero.h"
#include "model/influence/Announce.h"
#include "model/influence/Shelter.h"
#include "model/world/World.h"
#include <cmath>

/// What a blow does to an army, and what becomes of it and its officers when nobody is left.

namespace {
/// Whoever struck: an army or a place.
struct Victor {
    Army* army = nullptr;
    City* city = nullptr;
    InfluenceId id = army ? army->InfluenceID : city->InfluenceID;
    Influence* power = getInfluence(id);
    const std::string& name = army ? army->Name : city->Name;
    bool ofPlayer = GlobalConstant::isPlayer(id);
    City* prison = nullptr; ///< where captives are brought; bandits keep none
    City* exile = nullptr;  ///< where he lets go whom he doesn't want

    int men() const { return army ? army->getArmyCount() : city->getArmyCount(); }
    MapPoint point() const {
        return army ? MapPoint{army->ArmyX, army->ArmyY} : World::getCenterPoint(*city);
    }
    std::string words() const { ///< "曹操的部队青州兵"
        return inGreen((power ? power->InfluenceName + "的" : "") + (army && power ? "部队" : "") + name);
    }
};

/// One of the three officers, and how hard he is to catch.
struct Captive {
    Hero* hero;
    enum Post { Leader, Lieutenant, Counsellor } post;
    double evasion;
    const char* postName() const { return post == Leader ? "主帅" : post == Lieutenant ? "副将" : "参谋"; }
};
} // namespace

static MapPoint placeOf(const Army& army) { return {army.ArmyX, army.ArmyY}; }
static void newsFor(const Army& army, const std::string& markup) {
    if (army.isPlayer() && GlobalConstant::world) GlobalConstant::world->addSelfInfo2(markup, placeOf(army));
}
/// A place of the army's power: the one it came from while that is still ours and suits him, else the
/// nearest.
static City* shelterOf(const Army& army, Guest guest) {
    const Influence* power = army.getInfluence();
    City* from = getCity(army.FromCity);
    const bool suits = from && from->InfluenceID == army.InfluenceID &&
                       (guest != Guest::Ruler || from->isMatchCityLook(PlaceKind::AnyCity));
    return !power ? nullptr : suits ? from : shelterFor(*power, guest, army.ArmyX, army.ArmyY);
}

static void plunder(Army& army, const Victor& by) {
    if (!by.power || army.kind() != Army::Caravan || army.Business.empty()) return;
    const int value = army.getSpecialityBuyPrice();
    by.power->setMoney(value);
    bookMoney(*by.power, "plunder", value);
    army.Business.clear();
}

// The fate of the officers

static void loseItems(Hero& h, const Victor& by) {
    if (!by.power) return h.setItem2Free(by.exile ? by.exile->CityID : CityId()), h.removeAllItem();
    if (!by.ofPlayer) return h.setItem2InfluenceAI(by.id);
    h.setItem2Influence(by.id);
    h.removeAllItem();
}

enum class End { escapes, sentHome, captured, defects, demoted };

/// The player's men must lay hands on whoever wants to get away.
static bool slipsAway(const Captive& captive, const Victor& by) {
    Hero* hunter = by.army ? by.army->Leader() : by.city->Leader();
    if (!hunter) return true;
    double skill = hunter->Power + hunter->Knowledge + by.men() / 1000.0 + (hunter->TanSuo > 0 ? 20 : 0);
    if (by.army) skill *= by.army->getLeaderSolo().CatchPrisoner;
    return skill - captive.evasion - (captive.hero->FuBing > 0 ? 20 : 0) -
               cut(randomReal() * (by.army ? 20 : 80)) <
           0;
}
static End decide(const Captive& captive, const Victor& by, const City* escape) {
    const End lost = by.prison ? End::captured : End::demoted;
    if (by.ofPlayer && escape) return slipsAway(captive, by) ? End::escapes : lost;
    // Whose lord has no place left, his lieutenant is worth no prison to an army in the field.
    if (by.ofPlayer) return by.army && captive.post == Captive::Lieutenant ? End::demoted : lost;
    if (!escape) return End::demoted;
    if (by.power && captive.hero->getSurrenderOrFree(*by.power) < 0)
        return by.prison ? End::defects : End::demoted;
    return !by.prison || randomReal() > 0.9 ? End::sentHome : End::captured;
}

static void meet(const Captive& captive, End end, const Army& army, const Victor& by, const City* escape,
                 Casualties& casualties) {
    Hero& h = *captive.hero;
    const std::string victor = nameOf(by.power);
    auto report = [&](const std::string& inShort, const std::string& ending, const std::string& running) {
        if (army.isPlayer()) casualties.add(h, inShort);
        newsFor(army, inYellow(army.Name) + (army.Name.ends_with("军") ? "" : "军") + captive.postName() +
                          inRed(h.getFullName()) + ending);
        if (!running.empty() && !by.ofPlayer && army.isPlayer() && GlobalConstant::world)
            GlobalConstant::world->addInformationItem(inYellow(h.getFullName()) + running, placeOf(army),
                                                      army.InfluenceID);
    };
    switch (end) {
    case End::escapes:
        h.moveCity(escape->CityID);
        return report(flightOf(*army.getInfluence(), *escape), "成功逃脱。", "");
    case End::sentHome:
        h.moveCity(escape->CityID);
        remember(h, (by.city ? "在" + by.city->Name : "") + "被" + victor + "遣返" + escape->Name + "。");
        return report("被遣返" + escape->Name, "被遣返送回" + inRed(escape->Name) + "。",
                      "已被" + inGreen(victor) + "释放，将送回" + inRed(escape->Name));
    case End::captured:
        loseItems(h, by);
        h.removeAllItem();
        h.removeCityLeader(), h.removeInfluenceCounsellor();
        h.Position = by.prison->CityID;
        h.IdentityID = identity::Captive;
        h.dealData();
        remember(h, "在" + by.prison->Name + "被" + victor + "抓住囚禁。");
        return report("被囚", "被抓住囚禁。",
                      "已被" + inGreen(victor) + "抓住囚禁于" + inRed(by.prison->Name));
    case End::defects:
        h.getEmployed(by.id, by.prison->CityID);
        return report("投敌", "投敌叛变。", "背叛陛下，已向" + inGreen(victor) + "投诚");
    case End::demoted:
        loseItems(h, by);
        setFree(h, by.exile);
        remember(h, "在" + by.exile->Name + "被" + victor + "贬为庶民。");
        return report("被贬为庶民", "被贬为庶民。", "已被" + inGreen(victor) + "释放，被贬为庶民");
    }
}

/// The ruler himself was beaten, and his power holds no place any more.
static void takeRuler(Hero& ruler, Influence& old, const Victor& by) {
    const MapPoint point = by.point();
    const bool emperor = old.StyleID == rank::Emperor;
    bool ends = old.isTerminal(true) || emperor;
    loseItems(ruler, by);
    if (!ends) ends = !old.setSuccessionLeader();
    if (emperor) {
        deposeEmperor(ruler, old, point.x, point.y);
        if (!ruler.getPosition() && by.exile) ruler.Position = by.exile->CityID, ruler.dealData();
    } else {
        City* place = by.city    ? by.city
                      : by.power ? shelterFor(*by.power, Guest::Captive, point.x, point.y)
                                 : nullptr;
        setFree(ruler, place ? place : by.exile);
        if (by.ofPlayer && place) ruler.IdentityID = identity::Captive, ruler.dealData();
    }
    if (ends) endPower(old, by.power);
}

// The end of the army

/// The wounded whom their friends can't carry off fall into the victor's hands.
static void shareWounded(Army& army, const Victor& by) {
    int left = army.getHurtSoldier();
    City* refuge = army.kind() == Army::Caravan ? nullptr : shelterOf(army, Guest::Official);
    if (refuge && refuge != by.city) {
        const int carried = cut(left * (0.3 + 0.5 * randomReal()));
        refuge->HurtSoldier = sum(refuge->HurtSoldier, carried);
        refuge->dealData();
        left -= carried;
        newsFor(army, inYellow(army.Name) + "残军逃到" + inRed(refuge->Name) + "。");
    }
    army.HurtSoldier = {};
    if (by.army) by.army->Captive = sum(by.army->Captive, left);
    else by.city->HurtSoldier = sum(by.city->HurtSoldier, left);
}

/// The victor looks for his next task.
static void goOn(Army& victor, const Army& beaten) {
    if (!victor.isOut || victor.AttackArmy != beaten.ArmyID) return;
    victor.AttackArmy.clear();
    City* next = getCity(victor.AttackCity);
    if (!next || next->InfluenceID == victor.InfluenceID || !victor.whenTaskCompleted(next->getArmyCount()))
        victor.AttackCity.clear();
}

static void annihilate(Army& army, Victor by) {
    Influence* old = army.getInfluence();
    plunder(army, by);
    const bool counts =
        army.isFighting() && (by.army ? by.army->isFighting() : by.city->isMatchCityLook(PlaceKind::AnyCity));
    if (by.army) {
        by.army->deleteFightArmyAction(army.ArmyID);
        by.army->setArmyAnnihiationToCredit();
        if (counts)
            for (Hero* officer : by.army->officers()) officer->setHistory2AnnihiationArmy(1);
        by.army->Morale += VICTORY_LIFTS, by.army->Annihilation += 1;
        by.prison = shelterOf(*by.army, Guest::Captive);
    } else {
        Hero* governor = by.city->Leader();
        if (counts && governor) governor->setHistory2AnnihiationArmy(1);
        by.city->setCityAnnihiationToCredit();
        by.city->deleteFightArmyAction(army.ArmyID);
        by.city->recoverFromAttackStatus();
        by.prison = by.power ? by.city : nullptr;
    }
    const Heroes officers = army.officers();
    if (army.isFighting())
        for (Hero* officer : officers) officer->setHistory2BeAnnihiation(1);
    newsFor(army, "我方" + inYellow(army.Name) + "部队被敌军" + inGreen(by.name) + "歼灭。");

    auto shelter = [&](Guest guest) -> const City* {
        const City* own = shelterOf(army, guest);
        return own ? own : shelterInHouse(old, army.ArmyX, army.ArmyY, guest);
    };
    const City *escape = shelter(Guest::Official), *court = shelter(Guest::Ruler);
    by.exile = by.city;
    if (!by.exile) {
        const Cities& places = story().getNormalCityList();
        by.exile = places.empty() ? nearestPlace(army)
                                  : places[std::size_t(randomNumber(0, int(places.size()) - 1))];
    }
    shareWounded(army, by);
    if (by.army) goOn(*by.army, army), by.army->dealData();
    else by.city->dealData();
    army.setArmyBeAnnihiationToCredit();

    Hero *leader = army.Leader(), *lieutenant = army.Lieutenant(), *counsellor = army.Counsellor();
    std::vector<Captive> captives;
    auto add = [&](Hero* h, Captive::Post post, double power, double intelligence) {
        if (h) captives.push_back({h, post, power * h->Power + intelligence * h->Intelligence});
    };
    add(leader, Captive::Leader, 1, 2);
    if (leader && lieutenant) captives.back().evasion += lieutenant->Power;
    add(lieutenant, Captive::Lieutenant, 1, 2);
    add(counsellor, Captive::Counsellor, 2, 1);

    // The record goes before its officers meet their fate: nobody may inherit an army without men.
    army.removeArmy();
    Hero* ruler = nullptr;
    Casualties casualties;
    for (auto& captive : captives) {
        if (old && captive.hero->HeroID == old->LeaderID) {
            if (court) meet(captive, End::escapes, army, by, court, casualties);
            else ruler = captive.hero;
        } else if (by.exile) meet(captive, decide(captive, by, escape), army, by, escape, casualties);
    }
    if (ruler && army.isPlayer()) casualties.add(*ruler, "失位流落民间");
    casualties.tell(placeOf(army));
    if (ruler) takeRuler(*ruler, *old, by);
}

/// A caravan whose master keeps it saves its men, though not its goods.
static void takeRefuge(Army& caravan, const Victor& by) {
    const std::string lost = caravan.Business.empty() ? "。" : "，货物尽失。";
    plunder(caravan, by);
    City* home = getCity(caravan.FromCity);
    if (!home || home->InfluenceID != caravan.InfluenceID) home = getCity(caravan.TargetCity);
    auto tell = [&](const std::string& end) {
        if (caravan.isPlayer())
            announce({.type = news::Captives,
                      .content = caravan.Name + end + lost,
                      .city = home ? home->CityID : CityId(),
                      .influence1 = caravan.InfluenceID});
    };
    if (!by.power || !home) return tell("溃散"), caravan.setArmyDismiss();
    tell("残部逃到" + home->Name);
    newsFor(caravan, inYellow(caravan.Name) + "残军逃到" + inRed(home->Name) + "。");
    caravan.isRetreat = 1;
    if (home->CityID == caravan.FromCity) // from here it sets out once more
        std::swap(caravan.FromCity, caravan.TargetCity);
    caravan.setArmyInside(home->CityID);
}

/// A first blow ends a friendship, and the player pays for his dead.
static void offend(Army& army, const Victor& by, int killed) {
    Influence* power = army.getInfluence();
    World* world = GlobalConstant::world;
    if (!power) return;
    if (by.id && world->nActionDays == 9)
        if (const int friendly = power->getLeagueFriendly(by.id); friendly > 0 && by.power)
            power->setInfluenceFriendly(*by.power, std::min(49, friendly - 1));
    if (army.isPlayer()) {
        const double pay = std::min(double(power->Money), std::ceil(killed * 0.01 * power->Famous));
        army.spend(pay, "armydead");
        world->addUseInfo("army_dead", army.ArmyID.text(), killed);
        world->addUseInfo("army_dead_money", army.ArmyID.text(), pay);
    }
    if (by.id) power->setInfluenceEnemy(by.id);
}

/// Does the army turn on whoever struck it?
static void react(Army& army, const Victor& by) {
    if (army.isRetreat) return army.setRetreat();
    if (by.army ? army.AttackArmy != by.army->ArmyID : army.AttackCity != by.city->CityID) return;
    World* world = GlobalConstant::world;
    if (!army.whenBeBeated(by.men())) {
        if (by.army && army.kind() == Army::Field) return stopHunting(army, *by.army, "势大，自料不敌");
        if (by.army) return army.AttackArmy.clear(), army.dealData();
        giveUp(army, &Army::AttackCity, "自料不敌" + by.city->Name + "的守军，撤围而去。");
        if (army.isPlayer()) army.setRetreat();
    } else if (by.army) {
        // Who stands in reach needs no way.
        if (!isHit(army.ArmyX, army.ArmyY, by.army->ArmyX, by.army->ArmyY, army.getAttackTotalRange()))
            army.saveMovePath(world->getPath(army, *by.army, 1).path);
    } else if (army.MovePath.empty() && !isAtGate(army, *by.city))
        army.saveMovePath(world->getPath(army, *by.city, 1).path);
}

static bool takeBlow(Army& army, const Victor& by, int killed, int lost) {
    World* world = GlobalConstant::world;
    if (!world || !world->isOnMap(army.ArmyID) || army.InfluenceID == by.id) return true;
    army.Deaths = sum(army.Deaths, killed);
    army.setArmyDeathToCredit(killed);
    if (by.army) {
        by.army->Kills = sum(by.army->Kills, killed);
        by.army->setArmyKillToCredit(killed);
        by.army->dealData();
    } else by.city->setCityKillToCredit(killed);
    const int fallen = army.wouldFall(sum(killed, lost));
    army.setArmyCountKill(sum(killed, lost), true);
    offend(army, by, killed);

    auto report = [&](const std::string& markup) {
        world->addInformationItem(markup, placeOf(army), army.InfluenceID, by.id);
    };
    report(inYellow(army.Name) + "受到" + by.words() + "攻击，伤亡" + inRed(std::to_string(fallen)) + "人");
    if (army.getArmyCount() > 0) return react(army, by), true;

    const std::string end = inYellow(army.Name) + "已被" + by.words() + "歼灭";
    report(end);
    if (by.city && by.ofPlayer)
        world->reports<Assault>().push_back({by.city->CityID, army.InfluenceID, army.Name, 0, true});
    else
        announce({.type = news::ArmyBeaten,
                  .content = withoutColours(end),
                  .army = army.ArmyID,
                  .influence1 = army.InfluenceID,
                  .influence2 = by.id,
                  .point = placeOf(army)});
    if (world->watched) world->happenings.push_back({Happening::Vanish, army.ArmyID});
    Influence* power = army.getInfluence();
    if (army.getBusinessMode() > 0 && power && !power->getCityList().empty())
        return takeRefuge(army, by), true;
    annihilate(army, by);
    return false;
}

bool Army::beAttackedByCity(City& city, int killed, int lost) {
    return takeBlow(*this, {.city = &city}, killed, lost);
}
bool Army::beAttackedByArmy(Army& attacker, int killed, int lost) {
    return takeBlow(*this, {.army = &attacker}, killed, lost);
}
