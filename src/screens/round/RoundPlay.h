#pragma once
#include "model/round/Round.h"
#include "stage/DisplayObject.h"
#include <memory>
#include <string>
#include <vector>

/// What the player's realm holds; the difference tells what a round has brought.
struct RealmFigures {
    double money = 0, food = 0, people = 0, soldiers = 0;
    int places = 0, famous = 0;
    enum Bond { None, War, Ally, Vassal, Overlord };
    struct Tie {
        InfluenceId power;
        Bond bond = None;
        int end = 0;      ///< the round in which a treaty runs out; 0: never
        InfluenceId lord; ///< whom it follows
    };
    std::vector<Tie> bonds;       ///< to other powers
    std::vector<HeroId> captives; ///< in its cells
    static RealmFigures now();
};

/// Plays one round for whoever watches: saves, lets the rules run a slice at a time, has the map show each
/// day, and opens the end window. The rules have always decided already; what is shown only takes its time.
/// It stands on the stage, unseen, so that it ends with the game.
class RoundPlay : public stage::Container {
  public:
    void start(); ///< once it stands on the stage

  private:
    void begin();
    void work();
    void showDay();
    void dayShown(int day);
    void finish();
    void save();

    std::unique_ptr<Round> round;
    RealmFigures before;
    std::string warning; ///< shown at the end: the save that failed
    int shown = 0;       ///< days that have been shown
    double began = 0, dayBegan = 0;
};

void playRound(); ///< nothing happens without a game, or while a round runs
