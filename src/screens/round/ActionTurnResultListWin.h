#pragma once
#include "kit/Window.h"
#include "model/world/Reports.h"

/// What the ten days have brought, a line each: the player's realm first, then its neighbours; all others lie
/// folded under one line that tells their number. A tap on a line shows the place it speaks of, or sends help
/// to one that is about to fall.
class ActionTurnResultListWin : public Window {
  public:
    explicit ActionTurnResultListWin(std::vector<TurnResult> results);

  protected:
    ActionTurnResultListWin(const std::string& layout, std::vector<TurnResult> results);

    /// Its button lies where the hand rests since "执行".
    stage::Point panelPlace(stage::Point panel, stage::Point screen) const override {
        return underHand("mCancel", panel, screen);
    }

  private:
    struct Line {
        TurnResult result;
        int distance = 2; ///< 0 the player's own, 1 a neighbour's, 2 far away
    };
    void fill();
    void makeRow(stage::Box& row, int index);
    void tap(int index);
    void showPlace(const TurnResult& result);
    std::vector<Line> lines;
    int near = 0; ///< how many lines are not folded
    bool unfolded = false;
};
