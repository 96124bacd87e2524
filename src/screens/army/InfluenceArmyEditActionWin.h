#pragma once
#include "kit/Window.h"
#include "model/orders/ArmyCommand.h"

/// What an army is about, in one sentence.
std::string taskOf(const class Army& army);

/// One army: how it is, what it is doing, and, when it is the player's, its orders.
class InfluenceArmyEditActionWin : public Window {
  public:
    explicit InfluenceArmyEditActionWin(ArmyId army);
    void refresh() override;

  private:
    void command(ArmyCommand::What what);
    ArmyId army;
};
