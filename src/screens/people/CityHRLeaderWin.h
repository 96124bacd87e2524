#pragma once
#include "kit/OrderForm.h"
#include "model/orders/GovernorOrder.h"

/// "任命太守": who governs a place, and by which plan it grows.
class CityHRLeaderWin : public OrderForm {
  public:
    explicit CityHRLeaderWin(CityId city);

  protected:
    void show() override;
    std::string refusal() const override { return order.refusal(); }
    std::string advice() const override;
    void carryOut() override;

  private:
    GovernorOrder order;
};
