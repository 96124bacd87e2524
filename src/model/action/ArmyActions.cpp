#include "core/GlobalConstant.h"
#include "core/Json.h"
#include "core/Numbers.h"
#include "core/Random.h"
#include "core/Text.h"
#include "data/Lookup.h"
#include "model/action/Action.h"
#include "model/action/ActionKinds.h"
#include "model/army/Army.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include "model/world/World.h"
#include <cmath>
#include <nlohmann/json.hpp>

static Army* armyOf(const Action& order) { return getArmy(ArmyId(order.ObjectID)); }
static bool onMap(const Army* army) {
    return army && GlobalConstant::world && GlobalConstant::world->isOnMap(army->ArmyID);
}
static void tell(const Army& army, const char* what) {
    if (GlobalConstant::world)
        GlobalConstant::world->addInformationItem(inYellow(army.Name) + what,
                                                  MapPoint{army.ArmyX, army.ArmyY}, army.InfluenceID);
}

/// A mark of what the army is about to do; it is gone after a day.
static void mark(Action& order) { order.deleteAction(); }

static void dismissArmy(Action& order) {
    Army* army = armyOf(order);
    order.deleteAction();
    if (onMap(army)) army->setArmyDismiss();
}

/// Every day until the work stands; the army ends the order itself then.
static void build(Action& order) {
    Army* army = armyOf(order);
    if (onMap(army) && army->isFieldWork()) army->buildRound();
    else order.deleteAction();
}

static void armyEncourage(Action& order) {
    if (!order.countDown()) return;
    Army* army = armyOf(order);
    int recovery = cut(std::atof(order.Target.c_str()));
    order.deleteAction();
    if (!army) return;
    army->setArmyEncourage();
    army->addRecoverAction(recovery);
    tell(*army, "受到激励，全军士气高昂！");
}
static void armyChaos(Action& order) {
    if (!order.countDown()) return;
    Army* army = armyOf(order);
    int recovery = cut(std::atof(order.Target.c_str()));
    order.deleteAction();
    if (!army || army->getLeaderSolo2Chaos()) return; // his leader sees through it
    army->setArmyChaos();
    army->addRecoverAction(recovery);
    tell(*army, "不幸中了计谋，部队一片混乱。");
}
static void armyRecover(Action& order) {
    if (!order.countDown()) return;
    Army* army = armyOf(order);
    order.deleteAction();
    if (army) army->setArmyNormal();
}
static void armyFakeOrder(Action& order) {
    if (!order.countDown()) return;
    Army* army = armyOf(order);
    order.deleteAction();
    if (!onMap(army)) return;
    tell(*army, "中计被迫撤退。");
    army->setRetreat();
}

/// Reinforcements on the way: a morale flag, the men by troop body, their sum, and the place they come from.
static void armyRescue(Action& order) {
    Army* army = armyOf(order);
    auto parts = split(order.Target, '_');
    int total = parts.size() > 2 ? cut(std::atof(parts[2].c_str())) : 0;
    auto goHome = [&] {
        City* home = parts.size() > 3 ? getCity(CityId(parts[3])) : nullptr;
        if (!home) return;
        home->ArmyCount += total;
        home->dealData();
    };
    if (!army) {
        goHome();
        return order.deleteAction();
    }
    if (order.Days > 0 && parts.size() > 2) {
        Influence* power = army->getInfluence();
        double food = std::ceil(total / 2.0);
        if (power && power->Food > food) {
            power->setFood(-food);
            if (power->isPlayer() && GlobalConstant::world)
                GlobalConstant::world->addUseFood("armyuse", food);
        }
    }
    if (!order.countDown()) return;
    Hero* leader = army->Leader();
    int present = army->getArmyCount();
    if (parts.size() > 3 && leader && leader->ArmyCount >= total + present) {
        auto men = split(parts[1], ',');
        for (int i = 0; i < 5 && i < int(men.size()); ++i)
            army->ArmyCount[i] += cut(std::atof(men[i].c_str()));
        const double now = army->getArmyCount(), half = army->Experience / 2.0; // the newcomers know less
        if (now + total > 0) army->Experience = cut(half + half * now / (now + total));
        if (std::atoi(parts[0].c_str()) > 0) army->setArmyMorale(10);
        army->dealData();
    } else goHome();
    order.deleteAction();
}

static void businessReturn(Action& order) {
    if (!order.countDown()) return;
    Army* army = armyOf(order);
    order.deleteAction();
    if (army) army->setArmyInside(army->RetreatCity);
}

/// An exploring party searches every day until it is told otherwise.
static void stayExplore(Action& order) {
    Army* army = armyOf(order);
    Hero* leader = army ? army->Leader() : nullptr;
    if (!leader) return;
    Influence* power = army->getInfluence();
    Hero* counsellor = power ? power->Counsellor() : nullptr;
    double score = 100 * (0.9 + 0.3 * randomReal()) - leader->Friendly / 50 -
                   leader->Knowledge * (leader->AmbitionID == "A5" ? 1.0 : 0.5) -
                   (leader->TanSuo > 0 ? 10 : 0) - (leader->TianJi > 0 ? 10 : 0) -
                   (counsellor ? counsellor->Intelligence / 8 : 0);
    if (cut(score) >= 0) return;
    leader->updateHeroExperience(Ability::Knowledge,
                                 cut(std::ceil((150 - leader->Knowledge) * Action::getRandom() * 0.5)));
    // TODO(model/orders): a treasure that lies in the land around may be found
}

/// Soldiers on the way to a place, and the officer who leads them there. When it has fallen they go to the
/// nearest that their power still holds; when there is none they settle where they have come to.
static void sendSoldiers(Action& order) {
    if (!order.countDown()) return;
    const Json load = decodeJSON(order.Target);
    order.deleteAction();
    Hero* officer = getHero(HeroId(jsonText(load, "hero")));
    Influence* power = getInfluence(InfluenceId(jsonText(load, "influence")));
    if (officer && (!power || power->isShow <= 0))
        power = officer->getInfluence(); // their lord gave up: whom he serves now
    City *target = getCity(CityId(order.ObjectID)), *home = getCity(CityId(jsonText(load, "back_city"))),
         *place = target;
    if (power && (!place || place->InfluenceID != power->InfluenceID))
        place =
            place ? power->getInfluenceNearestCity(place->nX, place->nY) : power->getInfluenceTargetCity();
    const int men = jsonInt(load, "armycount"), reserves = jsonInt(load, "normalsoldier");
    if (power && place) {
        place->ArmyCount = sum(place->ArmyCount, men);
        place->NormalSoldier = sum(place->NormalSoldier, reserves);
        place->dealData();
    } else if (City* end = target ? target : home) {
        end->People = sum(end->People, sum(men, reserves));
        end->dealData();
    }
    if (!officer || officer->HealthyID == "H3" || officer->getPosition() || officer->isArmyJob())
        return; // he has found another place meanwhile
    const bool returns =
        jsonInt(load, "back") > 0 && home && power && home->InfluenceID == power->InfluenceID;
    City* stay = place ? place : home;
    if (!power || !place) officer->clearOffical2();
    if (stay) officer->Position = stay->CityID;
    officer->dealData();
    if (returns && place && home != place)
        officer->moveCity2(home->CityID, std::max(9, officer->getMoveDays(home, place)));
}

void registerArmyKinds() {
    registerActionKinds({{"R2", mark},
                         {"R3", dismissArmy},
                         {"R4", build},
                         {"R5", build},
                         {"R6", build},
                         {"R7", build},
                         {"R8", build},
                         {"R9", armyEncourage},
                         {"R10", armyRecover},
                         {"R11", armyChaos},
                         {"R12", armyRescue},
                         {"R13", armyFakeOrder},
                         {"R14", businessReturn},
                         {"R15", stayExplore},
                         {"R16", mark},
                         {"R17", mark},
                         {"R18", mark},
                         {"R19", mark},
                         {"R63", sendSoldiers}});
}
