#pragma once
#include "kit/OrderForm.h"
#include "model/orders/MigrationOrder.h"

/// "组织移民": people leave a crowded place for another of the same power.
class CityImmigrantWin : public OrderForm {
  public:
    explicit CityImmigrantWin(CityId city);

  protected:
    void show() override;
    std::string refusal() const override { return order.refusal(); }
    std::string advice() const override;
    void carryOut() override;

  private:
    void pickOnMap();
    MigrationOrder order;
};
