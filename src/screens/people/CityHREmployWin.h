#pragma once
#include "kit/OrderForm.h"
#include "model/orders/EmployOrder.h"

/// "录用人才": an official talks to free persons and prisoners.
class CityHREmployWin : public OrderForm {
  public:
    explicit CityHREmployWin(CityId city);

  protected:
    void show() override;
    std::string refusal() const override { return order.refusal(); }
    std::string advice() const override;
    void carryOut() override;

  private:
    void chooseBest();
    EmployOrder order;
};
