#pragma once
#include "model/action/Timed.h"

class Hero;
class Influence;

/// Ninety days around an official whom the court has jailed: every tenth day those who are close to him and
/// govern a place or lead an army drift away from the ruler. A wise counsellor brings it into the open; then
/// who has drifted far enough breaks away.
struct Plot {
    static constexpr auto kind = "R100";
    static constexpr Ending ending{Then::Ends, Then::Ends};
    HeroId prisoner;
    void describe(auto& form) { form.object(prisoner); }
    bool onDay(Action& order);
    void onLastDay() {}
    bool isLost() const; ///< nobody rises for a man who is free again, abroad or dead
    void tellLoss() const {}
    /// Those of his circle who govern a place of this power or lead an army, but for the ruler's own family.
    static std::vector<Hero*> partisansOf(const Hero& prisoner, const Influence& power);

  private:
    void stir() const;
};
