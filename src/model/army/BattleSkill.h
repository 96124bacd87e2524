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
    bool isBold() const; ///< whether it tries such a stroke today: in high spirits an army does more often
};

/// Tries a stroke of the art of war: one that the officers or the troops know, if ground and luck allow it.
/// It may also strike others who stand near. True when it was used; its effects stand then, and the target
/// may be gone.
bool useBattleSkill(const Fighter& user, const Fighter& target, const std::vector<Fighter>& others);
/// What such a stroke would cost the other side, without anything happening; 0 when none succeeds.
int battleSkillLosses(const Fighter& user, const Fighter& target);
