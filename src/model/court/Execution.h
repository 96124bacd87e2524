#pragma once
#include "model/action/Timed.h"
#include "model/court/Decree.h"

class Hero;

/// A captive is put to death when the official who sees to it has come. Until then his friends plead for him,
/// and that official may let him go: out of friendship, or for what he owns.
struct Execution {
    static constexpr auto kind = "R111";
    static constexpr Ending ending{Then::GoesOn, Then::Ends};
    HeroId prisoner, supervisor;
    void describe(auto& form) { form.object(prisoner), form.target(supervisor); }
    bool onDay(Action& order);
    void onLastDay();
    std::string line() const;

  private:
    void hearPleas() const;
    bool release(Hero& captive, Hero& official) const;
};

/// By the ruler: nobody wins him over unless the ruler asks for it himself.
bool isCondemned(const Hero& prisoner);

/// "处斩官员"
struct ExecutionOrder {
    HeroId prisoner, official;

    static ExecutionOrder proposal();
    static std::vector<Hero*> prisoners();
    static std::vector<Hero*> officials(); ///< all of the power, also those who don't attend
    int days() const;                      ///< until he is there and somebody could plead
    Prospects prospects() const;
    std::string advice() const;

    std::string refusal() const;
    Outcome carryOut() const;
};
