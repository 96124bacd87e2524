#pragma once
#include "model/army/Army.h"

/// An army or a place in battle.
struct Fighter {
    Army* army = nullptr;
    City* city = nullptr;

    InfluenceId power() const;
    const std::string& name() const;
    int men() const;
    Hero* leader() const;
    MapPoint point() const;
};

/// Tries a stroke of the art of war: one that the officers or the troops know, if ground and luck allow it.
/// It may also strike others who stand near. True when it was used; its effects stand then, and the target
/// may be gone.
bool useBattleSkill(const Fighter& user, const Fighter& target, const std::vector<Fighter>& others);
