#pragma once
#include "kit/OrderForm.h"
#include "model/orders/ArmyOrder.h"

/// "组建部队": officers, troops and men of a place become a field army. "整编部队": the same form for one
/// that stands there already.
class InfluenceAddArmyWin : public FormOf<ArmyOrder> {
  public:
    explicit InfluenceAddArmyWin(CityId city);
    explicit InfluenceAddArmyWin(const Army& army);
    void fillUp();                      ///< the one that stands there
    void leaveRams();                   ///< it comes to the help of a place
    std::function<void(ArmyId)> formed; ///< once it has reported

  protected:
    void show() override;
    std::string advice() const override;
    void answer(const std::string& words) override;

  private:
    void chooseOfficer(HeroId ArmyOrder::*post, const std::string& title);
    void chooseTroops(int slot);
    void chooseFormation();
    void chooseBoat();
};
