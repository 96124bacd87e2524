#pragma once
#include "core/Id.h"
#include <functional>
#include <string>
#include <vector>

class Hero;
class Influence;

/// What somebody is to a ruler, in his corps too. Whoever lets people go, gives them away, hires or employs
/// them asks here first, so that no rule gives away his heirs or sends his mother to a kiln.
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
    Resigns,      ///< leaves of his own will
    GoesOver,     ///< serves whoever holds him, or lures him
    IsGivenAway,  ///< goes along with a place that gets another lord
    JoinsEmperor, ///< stays in a capital that is given back to him
    RunsErrands,  ///< is proposed for them; the player may still choose him
    IsHired,      ///< "录用人才" and whatever else wins people over
    TakesOffice,  ///< of the state; the house has ranks of its own
    Inherits,
    IsNamedFirst ///< in a report that can't name everybody
};
bool may(Kin kin, Fate fate);
inline bool may(const Hero& person, const Influence& power, Fate fate) {
    return may(kinOf(person, power), fate);
}

/// The ruler's wives and who has handed on a throne: whoever holds or lures them wins nobody.
bool staysTrue(const Hero& person);

/// Of these, whom a form proposes for an errand.
std::vector<Hero*> forErrands(std::vector<Hero*> people);

/// May he follow its ruler? He is alive and free, serves there or is the ruler's child, and rules nothing
/// yet; a child may lead a corps, which then comes home with him.
bool mayInherit(const Hero& person, const Influence& power);
/// Whoever wins or takes away an official, or gives or takes an office, says who follows the ruler then:
/// "陛下身后改由关羽继位，不再是张飞。"; "" when that is who would follow today. Who leaves for a corps comes
/// home when nobody else can follow.
std::string heirWithout(const Influence& power, const std::function<bool(const Hero&)>& leaves,
                        bool forCorps = false);
/// Once he serves there in this office, or with an empty one in none.
std::string heirAfterAppointing(const Influence& power, const Hero& official, OfficeId office);
bool passesToSons(const Influence& power); ///< who abdicates from so high a throne names a son
/// The corps of this power that its ruler's child leads; null for everybody else.
Influence* corpsOfHeir(const Hero& person, const Influence& power);
