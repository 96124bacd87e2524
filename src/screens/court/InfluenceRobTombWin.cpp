#include "model/court/Tombs.h"
#include "screens/court/DecreeForm.h"

/// "盗墓摸金": which tomb, who goes, and how many dig.
struct InfluenceRobTombWin : DecreeForm<TombOrder> {
    InfluenceRobTombWin() : DecreeForm(28) {
        const Worth yield{"首旬至少", [](const TombOrder& order) { return order.dig().yield(0); }};
        official("带兵 探索 天机", yield, [this] { order.soldiers = 0; });
        place(
            "选择陵墓", &TombOrder::tomb, [this] { return order.tombs(); }, yield);
        number("执行士兵", "人", order.soldiers, [this] { return order.most(); });
    }
};
template <> const bool entered<InfluenceRobTombWin> = enterWindow<InfluenceRobTombWin>();
