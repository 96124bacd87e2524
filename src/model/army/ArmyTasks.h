#pragma once
#include "model/action/Timed.h"
#include "model/army/ArmySlots.h"

class Army;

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
    static constexpr int patience = 30; ///< its days: one less with each good look that finds nothing
    bool onDay(Action&);
    static bool isInVain(const Action& search) { return search.Days <= patience - 10; }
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
int recoversIn(const Army& army); ///< days; 0 when it doesn't have to
struct Recovery : ArmyTask {
    static constexpr auto kind = "R10";
    static constexpr Ending ending{Then::GoesOn, Then::GoesOn};
    void onLastDay();
    std::string line() const;
};

/// A plot against an army in the field. Only who sent it knows of it, and reads what became of it. It lapses
/// when the army has become his own or a friend's.
struct Ruse {
    ArmyId army;
    InfluenceId by; ///< nobody knows it of those that older games hold

    InfluenceId giver() const { return by; }
    bool reaches(const Army& victim, const char* name) const;
    void report(const Army& victim, const std::string& outcome) const;
    std::string line(const char* name) const;
};
struct Confusion : Ruse {
    static constexpr auto kind = "R11", name = "扰乱军心";
    static constexpr Ending ending{Then::GoesOn, Then::GoesOn};
    int lasts = 0;
    void describe(auto& form) { form.object(army), form.list('_', lasts, by); }
    void onLastDay();
    std::string line() const { return Ruse::line(name); }
};
struct FalseOrder : Ruse {
    static constexpr auto kind = "R13", name = "假传指令";
    static constexpr Ending ending{Then::GoesOn, Then::GoesOn};
    void describe(auto& form) { form.object(army), form.target(by); }
    void onLastDay();
    std::string line() const { return Ruse::line(name); }
};
bool isPlottedAgainst(ArmyId army, InfluenceId by);
void foilRuses(const Army& army, const std::string& why); ///< it can't be found in the field any more

/// Who has sold this army lets it go home.
struct SafeConduct {
    static constexpr auto kind = "R159";
    static constexpr Ending ending{Then::GoesOn, Then::GoesOn};
    ArmyId army;
    InfluenceId by;
    void describe(auto& form) { form.object(army), form.target(by); }
    void onLastDay() {}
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
    InfluenceId giver() const { return power; }
    void onLastDay();
    std::string line() const;
};
