#pragma once
#include "kit/OrderForm.h"
#include "map/view/GameMap.h"
#include "model/orders/MarchOrder.h"

/// "出征计划": where an army goes, what the way costs, how it behaves.
class InfluenceArmyPlanWin : public FormOf<MarchOrder> {
  public:
    explicit InfluenceArmyPlanWin(ArmyId army);
    void setDestination(const GameMap::Destination& there);
    void chooseNear(); ///< from a list of the places around

  protected:
    void show() override;
    std::string advice() const override;
    Outcome carryOut() override;

  private:
    MarchOrder::Way way;
    MarchOrder::Siege siege;
    std::string left;      ///< what there is to know of the place that it leaves
    bool proposed = false; ///< something near was worth it
};

/// The player says on the map where the army shall go, then the plan opens. Without a map the plan opens at
/// once; so it does when the place to attack is known already.
void startMarch(ArmyId army, CityId target = {});
/// Which army of this place goes against that one, or a new one.
void sendAgainst(CityId from, CityId target);
