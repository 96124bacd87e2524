#pragma once
#include "kit/OrderForm.h"
#include "model/orders/TransferOrder.h"

/// "派遣人才": officers go and serve in another place.
class CityHRMoveHeroWin : public OrderForm {
  public:
    explicit CityHRMoveHeroWin(CityId city);

  protected:
    void show() override;
    std::string refusal() const override { return order.refusal(); }
    std::string advice() const override;
    void carryOut() override;

  private:
    TransferOrder order;
};
