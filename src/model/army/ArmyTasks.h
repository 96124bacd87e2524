#pragma once
#include "model/action/Timed.h"
#include "model/army/ArmySlots.h"

/// What armies are told to do. `Army::add…Action` gives these orders and ends those that they contradict.

struct ArmyTask {
    ArmyId army;
    void describe(auto& form) { form.object(army); }
};

// Marks of what it is about to do; they are gone after a day.
struct March : ArmyTask {
    static constexpr auto kind = "R2";
    static constexpr Ending ending{Then::GoesOn, Then::GoesOn};
    bool onDay(Action&) { return false; }
};
struct StrikePlace {
    static constexpr auto kind = "R16";
    static constexpr Ending ending{Then::GoesOn, Then::GoesOn};
    ArmyId army;
    CityId place;
    void describe(auto& form) { form.object(army), form.target(place); }
    bool onDay(Action&) { return false; }
};
struct StrikeArmy {
    static constexpr auto kind = "R17";
    static constexpr Ending ending{Then::GoesOn, Then::GoesOn};
    ArmyId army, enemy;
    void describe(auto& form) { form.object(army), form.target(enemy); }
    bool onDay(Action&) { return false; }
};
struct PlaceFires { ///< a place strikes back
    static constexpr auto kind = "R18";
    static constexpr Ending ending{Then::GoesOn, Then::GoesOn};
    CityId place;
    ArmyId enemy;
    void describe(auto& form) { form.object(place), form.target(enemy); }
    bool onDay(Action&) { return false; }
};
struct HoldGround : ArmyTask {
    static constexpr auto kind = "R19";
    static constexpr Ending ending{Then::GoesOn, Then::GoesOn};
    bool onDay(Action&) { return false; }
};

// Works in the field: every day until it stands.
struct Building : ArmyTask {
    bool onDay(Action&);
};
struct BuildCamp : Building {
    static constexpr auto kind = "R4";
    static constexpr Ending ending{Then::GoesOn, Then::GoesOn};
};
struct BuildFortress : Building {
    static constexpr auto kind = "R5";
    static constexpr Ending ending{Then::GoesOn, Then::GoesOn};
};
struct BuildTower : Building {
    static constexpr auto kind = "R6";
    static constexpr Ending ending{Then::GoesOn, Then::GoesOn};
};
struct LayTrap : Building {
    static constexpr auto kind = "R7";
    static constexpr Ending ending{Then::GoesOn, Then::GoesOn};
};
struct LieInAmbush : Building {
    static constexpr auto kind = "R8";
    static constexpr Ending ending{Then::GoesOn, Then::GoesOn};
};

struct Dismissal : ArmyTask {
    static constexpr auto kind = "R3";
    static constexpr Ending ending{Then::GoesOn, Then::GoesOn};
    bool onDay(Action&);
};
struct Exploring : ArmyTask { ///< every day until it is told otherwise
    static constexpr auto kind = "R15";
    static constexpr Ending ending{Then::GoesOn, Then::GoesOn};
    bool onDay(Action&);
};

// Its spirits
struct Encouragement {
    static constexpr auto kind = "R9";
    static constexpr Ending ending{Then::GoesOn, Then::GoesOn};
    ArmyId army;
    int lasts = 0; ///< days
    void describe(auto& form) { form.object(army), form.target(lasts); }
    void onLastDay();
    std::string line() const;
};
struct Confusion { ///< an enemy's plot
    static constexpr auto kind = "R11";
    static constexpr Ending ending{Then::GoesOn, Then::GoesOn};
    ArmyId army;
    int lasts = 0;
    void describe(auto& form) { form.object(army), form.target(lasts); }
    void onLastDay();
    std::string line() const;
};
struct Recovery : ArmyTask {
    static constexpr auto kind = "R10";
    static constexpr Ending ending{Then::GoesOn, Then::GoesOn};
    void onLastDay();
    std::string line() const;
};
struct FalseOrder : ArmyTask {
    static constexpr auto kind = "R13";
    static constexpr Ending ending{Then::GoesOn, Then::GoesOn};
    void onLastDay();
    std::string line() const;
};

/// Men on their way to an army outside. They eat, and go home when it is gone or its leader can't lead them
/// all.
struct Reinforcement {
    static constexpr auto kind = "R12";
    static constexpr Ending ending{Then::GoesOn, Then::GoesOn};
    ArmyId army;
    int lifts = 0; ///< above 0: morale
    ArmySlots<int> men;
    int total = 0;
    CityId from;
    void describe(auto& form) { form.object(army), form.list('_', lifts, men, total, from); }
    bool onDay(Action& action);
    void onLastDay();
    std::string line() const;
    void goHome() const;
};

struct CaravanReturn {
    static constexpr auto kind = "R14";
    static constexpr Ending ending{Then::GoesOn, Then::GoesOn};
    ArmyId army;
    CityId home;
    void describe(auto& form) { form.object(army), form.target(home); }
    void onLastDay();
};

/// Soldiers on the way to a place, and the officer who leads them there.
struct Transfer {
    static constexpr auto kind = "R63";
    static constexpr Ending ending{Then::GoesOn, Then::GoesOn};
    CityId to;
    std::optional<int> soldiers, conscripts;
    HeroId officer;
    int returns = 0; ///< above 0: he comes home
    CityId from;
    InfluenceId power;
    void describe(auto& form) {
        form.object(to);
        form.member("armycount", soldiers), form.member("normalsoldier", conscripts);
        form.member("hero", officer), form.member("back", returns), form.member("back_city", from);
        form.member("influence", power);
    }
    void onLastDay();
    std::string line() const;
};
