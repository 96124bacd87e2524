#pragma once
#include "kit/SortedList.h"
#include "kit/Window.h"

/// "管理部队": the field armies that stand in a place.
class InfluenceArmyListWin : public Window {
  public:
    explicit InfluenceArmyListWin(CityId city);
    void refresh() override;

  protected:
    SortedList& list() const { return part<SortedList>("mList"); }
    CityId city;
    std::function<void(ArmyId)> formed; ///< what follows when a new army stands ready
    const char *title = "管理部队", *hint = "。点部队查看详情，点“出战”选择去处。";
};

/// "派兵出战": which of them goes to war; where to, the player says next.
class InfluenceArmyGoListWin : public InfluenceArmyListWin {
  public:
    explicit InfluenceArmyGoListWin(CityId city);
};

/// The armies that stand on one spot of the map: which one is meant?
class ArmyPositionListWin : public Window {
  public:
    explicit ArmyPositionListWin(std::vector<ArmyId> armies);
    void refresh() override;

  private:
    std::vector<ArmyId> armies;
};
