#pragma once
#include "kit/OrderForm.h"
#include "model/orders/RecruitOrder.h"

/// "招募兵员": an officer makes soldiers of those who are liable to serve.
class InfluenceArmyRecruitWin : public OrderForm {
  public:
    explicit InfluenceArmyRecruitWin(CityId city);

  protected:
    void show() override;
    std::string refusal() const override { return order.refusal(); }
    std::string advice() const override;
    void carryOut() override;

  private:
    RecruitOrder order;
};
