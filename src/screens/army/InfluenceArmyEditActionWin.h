#pragma once
#include "kit/Window.h"
#include "model/orders/ArmyCommand.h"

/// One army: how it is, what it is doing, and, when it is the player's, its orders.
class InfluenceArmyEditActionWin : public Window {
  public:
    explicit InfluenceArmyEditActionWin(ArmyId army);
    void refresh() override;

  private:
    void command(ArmyCommand::What what);
    ArmyId army;
};
