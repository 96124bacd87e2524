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
    bool onDay(Action&) { return false; }
};
struct StrikePlace {
    static constexpr auto kind = "R16";
    ArmyId army;
    CityId place;
    void describe(auto& form) { form.object(army), form.target(place); }
    bool onDay(Action&) { return false; }
};
struct StrikeArmy {
    static constexpr auto kind = "R17";
    ArmyId army, enemy;
    void describe(auto& form) { form.object(army), form.target(enemy); }
    bool onDay(Action&) { return false; }
};
struct PlaceFires { ///< a place strikes back
    static constexpr auto kind = "R18";
    CityId place;
    ArmyId enemy;
    void describe(auto& form) { form.object(place), form.target(enemy); }
    bool onDay(Action&) { return false; }
};
struct HoldGround : ArmyTask {
    static constexpr auto kind = "R19";
    bool onDay(Action&) { return false; }
};

// Works in the field: every day until it stands.
struct Building : ArmyTask {
    bool onDay(Action&);
};
struct BuildCamp : Building {
    static constexpr auto kind = "R4";
};
struct BuildFortress : Building {
    static constexpr auto kind = "R5";
};
struct BuildTower : Building {
    static constexpr auto kind = "R6";
};
struct LayTrap : Building {
    static constexpr auto kind = "R7";
};
struct LieInAmbush : Building {
    static constexpr auto kind = "R8";
};

struct Dismissal : ArmyTask {
    static constexpr auto kind = "R3";
    bool onDay(Action&);
};
struct Exploring : ArmyTask { ///< every day until it is told otherwise
    static constexpr auto kind = "R15";
    bool onDay(Action&);
};

// Its spirits
struct Encouragement {
    static constexpr auto kind = "R9";
    ArmyId army;
    int lasts = 0; ///< days
    void describe(auto& form) { form.object(army), form.target(lasts); }
    void onLastDay();
    std::string line() const;
};
struct Confusion { ///< an enemy's plot
    static constexpr auto kind = "R11";
    ArmyId army;
    int lasts = 0;
    void describe(auto& form) { form.object(army), form.target(lasts); }
    void onLastDay();
    std::string line() const;
};
struct Recovery : ArmyTask {
    static constexpr auto kind = "R10";
    void onLastDay();
    std::string line() const;
};
struct FalseOrder : ArmyTask {
    static constexpr auto kind = "R13";
    void onLastDay();
    std::string line() const;
};

/// Men on their way to an army outside. They eat, and go home when it is gone or its leader can't lead them
/// all.
struct Reinforcement {
    static constexpr auto kind = "R12";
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
    ArmyId army;
    CityId home;
    void describe(auto& form) { form.object(army), form.target(home); }
    void onLastDay();
};

/// Soldiers on the way to a place, and the officer who leads them there.
struct Transfer {
    static constexpr auto kind = "R63";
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
