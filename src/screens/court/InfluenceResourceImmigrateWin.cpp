#include "model/court/Resettlement.h"
#include "screens/court/DecreeForm.h"

/// "官窖移民": from where, to where, who leads them, and how many.
struct InfluenceResourceImmigrateWin : DecreeForm<ResettlementOrder> {
    InfluenceResourceImmigrateWin() : DecreeForm(33) {
        auto begin = [this] { order.people = 0; };
        official("带兵 统帅 仁德", {"至多迁走", &ResettlementOrder::most}, begin);
        place(
            "迁出官窖", &ResettlementOrder::from, [this] { return order.places(order.to); },
            {"至多迁走", &ResettlementOrder::most}, begin);
        place("迁入官窖", &ResettlementOrder::to, [this] { return order.places(order.from); },
              {"所需时间", &ResettlementOrder::days});
        number("移民人数", "人", order.people, [this] { return order.most(); });
    }
};
template <> const bool entered<InfluenceResourceImmigrateWin> = enterWindow<InfluenceResourceImmigrateWin>();
