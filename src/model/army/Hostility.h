#pragma once
#include "core/Id.h"
#include <vector>

class Army;
class City;

/// Whom an army strikes. The day, the evening and the plan of a march all ask here, so that no army does what
/// its plan doesn't say.

/// How its lord stands to another power; with robbers, and with whoever holds a place without a lord, there
/// is always war.
enum class Terms { Own, Friend, Peace, Cool, War };
/// What a plan asks for: how it will be so many days from now, when treaties may have run out, and once the
/// army has been sent against this power, which begins a war.
struct Ahead {
    int days = 0;
    InfluenceId foe;
};
Terms termsWith(const Army& army, InfluenceId other, const Ahead& ahead = {});
/// Our own people, or a power that is bound to us.
inline bool isFriend(const Army& army, InfluenceId other) { return termsWith(army, other) <= Terms::Friend; }

/// This power, or the lord whom it follows, has sold the army and lets it go home. It turns on none of them
/// meanwhile; once it is sent against one, its leave is lost.
bool isLetGo(const Army& army, InfluenceId by, const Ahead& ahead = {});

/// What it does about somebody in its reach.
enum class Aim {
    None,
    InPassing, ///< strikes, and marches on
    Task,      ///< strikes, and stays until it is done
    Helps,     ///< strikes who attacks a friend
    Relieves,  ///< strikes who besieges a friend, while it has nobody else to fight
    TurnsBack  ///< people without arms before a gate at peace
};
Aim aimAt(const Army& army, const Army& other);
/// `hasCome`: it stands before the walls that it was sent against, where nothing bars its way any more.
Aim aimAt(const Army& army, const City& place, bool hasCome = false, const Ahead& ahead = {});

/// The strongest place that it strikes from where it stands, but for some; null when there is none.
const City* struckFrom(const Army& army, const Ahead& ahead = {}, const std::vector<CityId>& except = {});

/// A foreign port or pass on its way, which has to be taken first or turns it back.
bool isBarredBy(const Army& army, const City& place, const Ahead& ahead = {});
