#pragma once
#include "kit/OrderForm.h"
#include "model/orders/GovernmentOrder.h"

/// The eight works of government: one official betters one side of a place at once.
class CityAffairManageWin : public OrderForm {
  public:
    explicit CityAffairManageWin(CityId city, int field = -1); ///< without a field the one that lags behind

  protected:
    void show() override;
    std::string refusal() const override { return order.refusal(); }
    std::string advice() const override;
    void carryOut() override;

  private:
    void chooseField(int field);
    GovernmentOrder order;
};
