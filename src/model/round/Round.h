#pragma once
#include "core/Id.h"
#include <functional>
#include <vector>

class Hero;

/// One round of the running game: ten days, and what follows from them. It needs no screen and no window:
/// whoever runs it calls `step` until it answers false, as often as the screen wants to stay alive in
/// between. The round is over once by construction, whatever is or isn't shown meanwhile.
class Round {
  public:
    Round();

    /// One slice of work, a few milliseconds at most. False when nothing is left.
    bool step();
    void finish(); ///< all of it, when nobody reads what it brings before the next one

    enum class Stage { Before, Days, After, Over };
    Stage stage() const { return now; }
    int day() const;         ///< 1 to 10: the day that ran last; 0 before the first
    double progress() const; ///< of this stage, 0 to 1

  private:
    using Work = std::function<bool()>; ///< a slice; true when all of it is done
    void plan(std::function<void()> once);
    /// The list is made when its turn comes. It holds ids, not records: a rule for one may remove another.
    template <class List, class Rule> void planEach(List list, int slice, Rule rule);
    void planAfter();

    Stage now = Stage::Before;
    std::vector<Work> works;
    std::size_t next = 0;
};

// The steps of a round, by subject.
void dealArmyAffair();      // BeforeRound.cpp: morale, and how places answer those who attack them
void dealCityDevelopment(); // calamities spread, places grow, computer powers decide on attacks
void dealInfluenceAffair();
void playDay();        // Day.cpp: orders fall due, armies march and fight, powers eat
void refreshLeagues(); // Leagues.cpp: alliances end, powers seek one another
void showNewHero();    // Newcomers.cpp: persons of history who come of age
CityId whereHeAppears(const Hero& newcomer, const Hero* father); ///< his own place, his home, or any city
/// Word of somebody who came before the game began comes with the first results.
void tellLater(HeroId newcomer);
