#pragma once
#include "kit/OrderForm.h"
#include "model/orders/TaxOrder.h"

/// "调整税率": a place's tax for this year.
class CityTaxModifyWin : public OrderForm {
  public:
    explicit CityTaxModifyWin(CityId city);

  protected:
    void show() override;
    std::string refusal() const override { return order().refusal(); }
    std::string advice() const override;
    void carryOut() override;

  private:
    TaxOrder order() const;
    CityId city;
};
