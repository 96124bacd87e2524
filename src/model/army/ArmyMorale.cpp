#include "core/Json.h"
#include "core/Numbers.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "data/codes/Armies.h"
#include "data/rules/RulesArmy.h"
#include "data/rules/RulesHero.h"
#include "model/army/ArmyTasks.h"
#include "model/army/Bound.h"
#include "model/army/Fatigue.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include <algorithm>
#include <cmath>
#include <set>

/// An army in the field tires, the faster it marches; behind walls and in places it recovers.

void Army::setArmyMorale(int change) {
    Morale = sum(Morale, change);
    dealData();
}
static void become(Army& army, ArmyStatusId status) {
    army.Status = status;
    army.dealData();
}
void Army::setArmyEncourage() {
    Morale = sum(Morale, ENCOURAGEMENT);
    become(*this, spirits::High);
}
void Army::setArmyNormal() { become(*this, spirits::Normal); }
void Army::setArmyChaos(int days) {
    const int left = Status == spirits::Chaos ? recoversIn(*this) : 0;
    become(*this, spirits::Chaos);
    if (days > left) addRecoverAction(days);
}

bool findsCamp(const Army& army, double spent) {
    auto* row = story().getArmyLook(armyType::Camp);
    const Influence* power = army.getInfluence();
    return army.Morale > 0 && army.Morale <= 10 && row && power && power->Money - spent >= row->Price &&
           !army.checkWater();
}
/// Before the men run away they are given a camp.
static void restInCamp(Army& army) {
    auto* row = story().getArmyLook(armyType::Camp);
    army.StartDays = row->Days;
    army.spend(row->Price, "armyuse");
    holdUp(army);
    if (auto* work =
            army.kind() == Army::Field ? Army::workName(memberOf(army.Business, "command")) : nullptr)
        tellPlayer(army, "将士疲惫，已就地扎营，未能前去" + std::string(work) + "，请另下号令。");
    army.addArmyStayAction();
}

/// Men who know water are in better heart afloat, the more so in a good boat.
static double heartAfloat(const Army& army) {
    double base = army.BoatStyle == boat::TowerShip || army.BoatStyle == boat::TreasureShip ? 1.4
                  : army.BoatStyle == boat::Warship || army.BoatStyle == boat::OceanSailer  ? 1.2
                  : army.BoatStyle == boat::Gunship                                         ? 1.1
                                                                                            : 0;
    if (base == 0 || !army.checkWater()) return 1;
    double skill = 0.2;
    for (Hero* officer : army.officers()) skill += officer->ShuiBing / 50000.0;
    return base + skill * skill;
}

void hearten(Army& army) {
    if (army.getLeaderSolo2Excited()) army.setArmyEncourage();
    static const std::set<std::string_view> moved{"T1", "T2", "T3", "T4", "T8", "T9", "T10", "T12"};
    Hero* leader = army.Leader();
    if (!leader || !moved.contains(army.ArmyType.text())) return;
    int base = cut(leader->Control * 0.08 + (leader->JiLi > 0 ? 5 : 0) + (leader->JunXin > 0 ? 5 : 0));
    army.setArmyMorale(std::min(20, cut(base * heartAfloat(army))));
}

static int tiring(const Army& army, double part) { return cut(std::ceil(army.getFormationSpeed() * part)); }
void tire(Army& army) { army.setArmyMorale(-tiring(army, 0.075) - (army.marchesByPost() ? 2 : 0)); }

void Army::refreshMoralePerTurn() {
    auto power = [](Hero* officer) { return officer ? officer->Power : 0; };
    const int spirit = power(Leader()) * 2 + power(Lieutenant()) * 3, type = kind();
    auto rest = [&](double days) { return std::ceil(spirit / days); };
    if (!isOut) {
        if (City* city = getCity(Position))
            setArmyMorale(cut(
                (std::ceil((city->JunShi + city->ZongJiao / 3.0 + city->MinZhong / 3.0 + spirit) / 30) + 5) *
                getLeaderSolo().Morale));
    } else if (type == Field || type == Bandits) {
        tire(*this);
        if (findsCamp(*this)) restInCamp(*this);
    } else if (type == Transport) setArmyMorale(-tiring(*this, 0.015));
    else if (type == Camp) {
        setArmyMorale(cut(rest(15) * getLeaderSolo().Morale));
        if (Morale > 50 && !isPlayer()) resetNormalArmy();
    } else if (type == Tower) setArmyMorale(cut(rest(12)));
    else if (type == Fortress) setArmyMorale(cut(rest(10)));
    else if (type == Trap || type == Ambush) setArmyMorale(-1);
    if (isAlive() && Morale <= 0) dissolve();
}
