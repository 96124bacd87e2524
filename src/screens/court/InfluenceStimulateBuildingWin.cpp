#include "core/Numbers.h"
#include "model/court/Subsidies.h"
#include "screens/court/DecreeForm.h"

/// "官库拨款": which place, how much every ten days, and how long.
struct InfluenceStimulateBuildingWin : DecreeForm<SubsidyOrder> {
    InfluenceStimulateBuildingWin() : DecreeForm(34) {
        place(
            "选择城市", &SubsidyOrder::place, [this] { return order.places(); },
            {"至多提高",
             [](SubsidyOrder order) {
                 order.money = order.most();
                 return Cell(halfUp(order.subsidy().hopes(order.days())));
             }},
            [this] { order.money = 0; });
        number("每旬拨款", "两", order.money, [this] { return order.most(); });
        terms(order.term);
        speaker = [this] { return order.subsidy().hero; };
    }
};
template <> const bool entered<InfluenceStimulateBuildingWin> = enterWindow<InfluenceStimulateBuildingWin>();
