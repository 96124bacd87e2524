#pragma once
#include "core/Distance.h"
#include "core/GlobalConstant.h"
#include "data/Lookup.h"
#include "model/army/Army.h"
#include "model/city/City.h"
#include "model/round/Round.h"
#include "model/world/World.h"
#include <algorithm>

struct Siege {
    int days = 0, lost = 0, lasted = 0; ///< on the way, and before the walls; 0: it failed
    bool beaten = false;                ///< wiped out by an army, not by the walls
};

inline bool isBefore(const Army& army, const City& place) { ///< its walls are in reach
    const MapPoint centre = World::getCenterPoint(place);
    return isHit(centre.x, centre.y, army.ArmyX, army.ArmyY,
                 army.getAttackTotalRange() + place.getHitRange());
}

/// Follows an army of the player's day by day until the place is ours or the siege is over.
inline Siege fight(ArmyId id, CityId target, int men) {
    Siege siege;
    World& world = *GlobalConstant::world;
    world.watched = true;
    for (int day = 0; day < 150;) {
        Round round;
        for (int seen = 0; round.step();) {
            if (round.day() == seen) continue;
            seen = round.day(), ++day;
            const City* place = getCity(target);
            const Army* army = getArmy(id);
            const bool struck = std::ranges::any_of(world.happenings, [&](const Happening& one) {
                return one.kind == Happening::Strike && one.otherArmy == id;
            });
            world.happenings.clear();
            siege.beaten = !army && struck;
            if (place && place->isOfPlayer()) {
                siege.lasted = std::max(1, day - siege.days);
                return siege;
            }
            if (!place || !army || army->AttackCity != target) return siege;
            if (!siege.days && isBefore(*army, *place))
                siege.days = day, siege.lost = men - army->getArmyCount();
        }
    }
    return siege;
}
