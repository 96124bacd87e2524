#pragma once

class Hero;
class Influence;

/// What somebody is to a ruler. Whoever lets people go, gives them away, hires or employs them asks here
/// first, so that no rule gives away his heirs or sends his mother to a kiln.
enum class Kin {
    Nobody,
    Himself,
    Spouse,
    Child,
    Parent,
    Founder, ///< has handed on a throne and lives in his land
    Emperor  ///< deposed, and his guest
};
Kin kinOf(const Hero& person, const Influence& power);

/// What a rule may do with him.
enum class Fate {
    Resigns,     ///< leaves of his own will
    GoesOver,    ///< serves whoever holds him, or lures him
    IsGivenAway, ///< goes along with a place that gets another lord
    RunsErrands, ///< is proposed for them; the player may still choose him
    IsHired,     ///< "录用人才" and whatever else wins people over
    TakesOffice, ///< of the state; the house has ranks of its own
    Inherits,
    IsNamedFirst ///< in a report that can't name everybody
};
bool may(Kin kin, Fate fate);
inline bool may(const Hero& person, const Influence& power, Fate fate) { return may(kinOf(person, power), fate); }
