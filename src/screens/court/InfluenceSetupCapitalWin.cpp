#include "model/court/Capital.h"
#include "screens/court/DecreeForm.h"

/// "兴建国都": which city.
struct InfluenceSetupCapitalWin : DecreeForm<CapitalOrder> {
    InfluenceSetupCapitalWin() : DecreeForm(30) {
        place("定都", &CapitalOrder::place, [this] { return order.places(); },
              {"耗时", [](const CapitalOrder& order) { return Cell(order.term(), order.days()); }});
    }
};
template <> const bool entered<InfluenceSetupCapitalWin> = enterWindow<InfluenceSetupCapitalWin>();
