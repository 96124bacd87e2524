#include "core/Constants.h"
#include "core/Distance.h"
#include "core/GlobalConstant.h"
#include "data/Lookup.h"
#include "model/army/Bound.h"
#include "model/army/Conduct.h"
#include "model/army/Hostility.h"
#include "model/army/MovePath.h"
#include "model/city/City.h"
#include "model/city/Foundation.h"
#include "model/influence/Influence.h"
#include "model/world/World.h"

/// In the evening an army looks over its orders: it drops what has lost its point, finds a way to what has
/// come near, and goes home when nothing is left to do.

static bool isNear(const Army& army, MapPoint point) {
    return getLineDistance(army.ArmyX - point.x, army.ArmyY - point.y) < ATTACK_STANDARD_RANGE;
}
static void goTo(Army& army, const City& place) {
    if (!army.MovePath.empty() || !isNear(army, World::getCenterPoint(place))) return;
    if (auto& way = GlobalConstant::world->getPath(army, place, 1).path; !way.empty()) army.MovePath = way;
}
static void makeHome(Army& army, const City& place) {
    army.AttackCity.clear();
    army.TargetCity = place.CityID;
}

/// The way that it has serves as long as its end lies near the enemy, as seen from here.
static bool leadsTo(const Army& army, const Army& enemy) {
    const auto last = army.MovePath.rfind('_');
    auto cell = firstCell(std::string_view(army.MovePath).substr(last == std::string::npos ? 0 : last + 1));
    if (!cell) return false;
    const MapPoint end = cornerOf(*cell);
    const double off = getLineDistance(end.x - enemy.ArmyX, end.y - enemy.ArmyY);
    return off <= getLineDistance(army.ArmyX - enemy.ArmyX, army.ArmyY - enemy.ArmyY) / 4;
}

/// What it was sent against isn't to be had. It waits for new orders, but not where it would strike other
/// walls meanwhile, or these.
static void giveUpSiege(Army& army, const std::string& why) {
    army.AttackCity.clear();
    const bool withdraws = army.isPlayer() && !army.TargetCity && struckFrom(army);
    giveUp(army, &Army::AttackCity, why + (withdraws ? "，城下不可久留，只得撤回。" : "，请另下号令。"));
    if (withdraws) army.setRetreat(false);
}

static bool keepsSiege(Army& army) {
    City* place = getCity(army.AttackCity);
    if (!place) return army.AttackCity.clear(), false;
    goTo(army, *place);
    if (place->InfluenceID == army.InfluenceID) return makeHome(army, *place), false;
    if (isFriend(army, place->InfluenceID)) {
        tellOfFriend(army, *place);
        army.AttackCity.clear(), army.MovePath.clear();
        if (army.isPlayer() && !army.TargetCity) army.setRetreat(false);
        return false;
    }
    if (aimAt(army, *place, true) == Aim::None) {
        const Influence* owner = place->getInfluence();
        giveUpSiege(army, owner && foeOf(army) == owner->InfluenceID
                              ? "与" + owner->InfluenceName + "已经罢兵，不再攻打" + place->Name
                              : "要攻打的" + place->Name + "已易主，尚未与其开战");
        return false;
    }
    if (army.MovePath.empty()) return false;
    if (isWilling(army, place->getArmyCount())) return true;
    giveUpSiege(army, "自料不敌" + place->Name + "的守军，不再前往攻打");
    return false;
}

/// Why it doesn't pay any more to follow the enemy; "" while it does.
static std::string whyLetGo(const Army& army, const Army& enemy) {
    if (!GlobalConstant::world->isOnMap(enemy.ArmyID)) {
        const City* refuge = getCity(enemy.Position);
        return refuge ? "已退入" + refuge->Name : "已不知去向";
    }
    if (enemy.InfluenceID == army.InfluenceID) return "已归顺我方";
    if (isFriend(army, enemy.InfluenceID)) return "已是友军";
    return isWilling(army, enemy.getArmyCount()) ? "" : "兵多将广";
}
static bool keepsHunting(Army& army) {
    const Army* enemy = getArmy(army.AttackArmy);
    if (!enemy) return army.AttackArmy.clear(), false;
    if (const std::string why = whyLetGo(army, *enemy); !why.empty())
        return stopHunting(army, *enemy, why), false;
    if (isHit(army.ArmyX, army.ArmyY, enemy->ArmyX, enemy->ArmyY, army.getAttackTotalRange()) ||
        leadsTo(army, *enemy))
        return true;
    if (isNear(army, {enemy->ArmyX, enemy->ArmyY}))
        army.MovePath = GlobalConstant::world->getPath(army, *enemy, 1).path;
    if (!army.MovePath.empty()) return true;
    return stopHunting(army, *enemy, "已经去远"), false;
}

void Army::dealAfterMoving() {
    if (!isOut || !GlobalConstant::world->isOnMap(ArmyID)) return;
    if (isRetreat) {
        if (MovePath.empty()) setRetreat();
        return;
    }
    const int type = kind();
    if (type == Settlers) return MovePath.empty() ? settleDown(*this) : void();
    City* target = getCity(TargetCity);
    if (type == Field || type == Bandits) {
        bool busy = (AttackCity && keepsSiege(*this)) || (AttackArmy && keepsHunting(*this));
        target = getCity(TargetCity);
        if (!busy && TargetCity && !target) TargetCity.clear();
        if (!busy && target) {
            goTo(*this, *target);
            if (target->InfluenceID != InfluenceID) {
                tellPlayer(*this, "要进驻的" + target->Name + "已不在我方手中，只得撤回。");
                return dealData(), setRetreat();
            }
            busy = true;
        }
        dealData();
        if (!busy && MovePath.empty() && !isPlayer()) setRetreat();
    } else if (type == Caravan || type == Explorers || type == Transport || type == Mission) {
        City* place = getCity(AttackCity);
        const bool fellToUs = place && place->InfluenceID == InfluenceID;
        // A gate that held them up and is ours now keeps nobody from his goal, which for explorers may be a
        // spot that they have to be told again; nor does a caravan stop for one that is a friend's by now, or
        // far behind.
        if (fellToUs ? target != place && (target || type == Explorers)
                     : AttackCity && type == Caravan && !(place && isBarredBy(*this, *place))) {
            AttackCity.clear(), dealData(), place = nullptr;
            if (target && MovePath.empty()) saveMovePath(GlobalConstant::world->getPath(*this, *target).path);
            if (!target && type == Explorers) tellPlayer(*this, "去路已通，请重新指定去处。");
        }
        if (place && place->InfluenceID == InfluenceID && isNear(*this, World::getCenterPoint(*place))) {
            makeHome(*this, *place);
            saveMovePath(GlobalConstant::world->getPath(*this, *place).path);
        } else if (!isPlayer() && (!target || (target->InfluenceID && target->InfluenceID != InfluenceID)))
            setRetreat();
    } else if (const Army* enemy = getArmy(AttackArmy);
               enemy && !isHit(ArmyX, ArmyY, enemy->ArmyX, enemy->ArmyY, getAttackTotalRange()))
        AttackArmy.clear(), dealData(); // walls follow nobody
}
