#include "model/army/Hostility.h"
#include "core/Distance.h"
#include "core/GlobalConstant.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "model/army/Army.h"
#include "model/army/ArmyTasks.h"
#include "model/army/Conduct.h"
#include "model/army/MovePath.h"
#include "model/city/City.h"
#include "model/influence/Bonds.h"
#include "model/world/World.h"
#include <algorithm>

Terms termsWith(const Army& army, InfluenceId other, const Ahead& ahead) {
    if (other == army.InfluenceID) return Terms::Own;
    const Influence* power = army.getInfluence();
    if (!power) return Terms::Peace; // whoever has no lord has no enemies of his
    if (!getInfluence(other)) return Terms::War;
    const LeagueRow* bond = power->stance(other);
    if (!bond) return Terms::Cool;
    if (bond->isLeague > 0 && roundsLeft(*bond) > ahead.days / 10) return Terms::Friend;
    const bool isAttacked = ahead.foe && (other == ahead.foe || story().headOf(other) == ahead.foe),
               isWar = bond->isLeague < 0 || isAttacked;
    return (!isWar && bond->Friendly >= 50) || isLetGo(army, other, ahead) ? Terms::Peace
           : isWar                                                         ? Terms::War
                                                                           : Terms::Cool;
}

bool isLetGo(const Army& army, InfluenceId by, const Ahead& ahead) {
    const auto leave = running<SafeConduct>(army.ArmyID);
    if (leave.empty() || leave.front()->Days <= ahead.days) return false;
    const Influence* seller = getInfluence(contentOf<SafeConduct>(*leave.front()).by);
    auto isHis = [&](InfluenceId power) {
        const InfluenceId lord = story().headOf(power);
        return seller && (lord == seller->InfluenceID || seller->isAttachedWithInfluence(lord));
    };
    return isHis(by) && !isHis(ahead.foe);
}

/// From these terms on it strikes whom it merely meets.
static Terms foesOf(const Army& army) { return mayBeginWar(army) ? Terms::Cool : Terms::War; }

Aim aimAt(const Army& army, const Army& other) {
    const int kind = army.kind();
    if (kind == Army::Bandits) return other.kind() == Army::Bandits ? Aim::None : Aim::InPassing;
    const bool rests = kind == Army::Camp;
    if ((kind != Army::Field && !army.isFieldWork()) || rests || isFriend(army, other.InfluenceID) ||
        isLetGo(army, other.InfluenceID) || isLetGo(other, army.InfluenceID))
        return Aim::None;
    const int men = other.getArmyCount();
    if (termsWith(army, other.InfluenceID) >= foesOf(army) && army.whenEnemyClosed(men))
        return other.ArmyID == army.AttackArmy ? Aim::Task : Aim::InPassing;
    if (other.ArmyID == army.AttackArmy || !army.whenFriendAttacked(men)) return Aim::None;
    const Army* attacked = getArmy(other.AttackArmy);
    const City* besieged = getCity(other.AttackCity);
    return attacked && isFriend(army, attacked->InfluenceID)   ? Aim::Helps
           : besieged && isFriend(army, besieged->InfluenceID) ? Aim::Relieves
                                                               : Aim::None;
}

/// It turns its back on the place: nothing on its way home lies nearer to the walls.
static bool leaves(const Army& army, const City& place) {
    const MapPoint gate = World::getCenterPoint(place);
    auto far = [gate](MapPoint point) { return getLineDistance(point.x - gate.x, point.y - gate.y); };
    const double here = far({army.ArmyX, army.ArmyY});
    return army.isRetreat &&
           !eachCell(army.MovePath, [&](MapPoint cell) { return far(cornerOf(cell)) < here; });
}

bool isBarredBy(const Army& army, const City& place, const Ahead& ahead) {
    const int kind = army.kind(); // robbers know other ways, and settlers harm nobody
    if (kind != Army::Field && kind != Army::Caravan && kind != Army::Explorers && kind != Army::Transport)
        return false;
    if (!place.isMatchCityLook(PlaceKind::PortOrPass)) return false;
    const Terms terms = termsWith(army, place.InfluenceID, ahead);
    const bool letsHome = terms < Terms::War && (army.isRetreat || isLetGo(army, place.InfluenceID, ahead));
    return terms > Terms::Friend && !letsHome && army.isPassCity(place) && !leaves(army, place);
}

Aim aimAt(const Army& army, const City& place, bool hasCome, const Ahead& ahead) {
    const int kind = army.kind();
    const bool fort = kind == Army::Tower || kind == Army::Fortress,
               sentHere = place.CityID == army.AttackCity;
    const bool unarmed = isUnarmed(army);
    if (kind == Army::Bandits) return sentHere ? Aim::Task : Aim::None;
    if (!fort && !unarmed && kind != Army::Field) return Aim::None;
    const Terms terms = termsWith(army, place.InfluenceID, ahead);
    if (terms <= Terms::Friend) return Aim::None;
    // The player's order declares the war: whoever took the place since then has none with him.
    if (kind == Army::Field && sentHere) return army.isPlayer() && terms < Terms::War ? Aim::None : Aim::Task;
    if (army.isRetreat && terms < Terms::War) return Aim::None;
    if (!hasCome && isBarredBy(army, place, ahead))
        return unarmed && terms < Terms::War ? Aim::TurnsBack : Aim::Task;
    // Who doesn't fight for a living defends himself against robbers, and takes no places from their lords.
    const bool isDen = !getInfluence(place.InfluenceID) && !place.isMatchCityLook(PlaceKind::ScenicPlace);
    const bool strikes = unarmed ? terms == Terms::War && isDen : terms >= foesOf(army);
    return strikes ? Aim::InPassing : Aim::None;
}

const City* struckFrom(const Army& army, const Ahead& ahead, const std::vector<CityId>& except) {
    const City* strongest = nullptr;
    for (const City* near :
         GlobalConstant::world->citiesNear(army.ArmyX, army.ArmyY, army.getAttackTotalRange()))
        if (!std::ranges::count(except, near->CityID) && aimAt(army, *near, true, ahead) != Aim::None &&
            (!strongest || near->getArmyCount() > strongest->getArmyCount()))
            strongest = near;
    return strongest;
}
