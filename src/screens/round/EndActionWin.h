#pragma once
#include "screens/round/ActionTurnResultListWin.h"
#include "screens/round/RoundPlay.h"

/// Ten days have passed: what the player's treasury, granary and people have gained or lost, and below it
/// what happened. Closing it lets the other reports come.
class EndActionWin : public ActionTurnResultListWin {
  public:
    explicit EndActionWin(const RealmFigures& before = RealmFigures::now(), const std::string& warning = "");
};
