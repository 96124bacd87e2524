#pragma once
#include "kit/OrderForm.h"
#include "model/trade/CaravanOrder.h"

/// "组建商队": an official takes goods to another place of ours. With a caravan it sends that one on.
class CityAffairBusinessTeamWin : public FormOf<CaravanOrder> {
  public:
    explicit CityAffairBusinessTeamWin(CityId city);
    CityAffairBusinessTeamWin(CityId city, CityId target); ///< where the goods are to go
    explicit CityAffairBusinessTeamWin(const Army& caravan);

  private:
    void show() override;
    std::string refusal() const override { return run.refusal; }
    std::string advice() const override;
    void choosePlace();
    int road = 0;
    CaravanRun run; ///< as the order stands
};
