#include "kit/Choose.h"
#include "model/court/Overseers.h"
#include "screens/court/DecreeForm.h"

/// "关港税赋": which port or pass, and who collects.
struct InfluenceSetPortAndPassTaxWin : DecreeForm<LevyOrder> {
    InfluenceSetPortAndPassTaxWin() : DecreeForm(31) {
        const Worth yield{"预计税款", &LevyOrder::expected};
        official("智谋 学识 商才", yield);
        place(
            "选择关港", &LevyOrder::place, [this] { return order.places(); }, yield);
    }
};
template <> const bool entered<InfluenceSetPortAndPassTaxWin> = enterWindow<InfluenceSetPortAndPassTaxWin>();

/// "官营监督": which region's state works, and who watches over them.
struct InfluenceResourceSuperviseWin : DecreeForm<OverseerOrder> {
    InfluenceResourceSuperviseWin() : DecreeForm(32) {
        official("统帅 武艺 智谋 学识", {"每月税收", &OverseerOrder::tax});
        choice(
            "选择区域", [this] { return nameOf(order.area); }, [this] { chooseArea(); });
    }
    void chooseArea() {
        const auto areas = order.areas();
        std::vector<Option> options;
        for (AreaId area : areas)
            options.emplace_back(nameOf(area),
                                 std::to_string(OverseerOrder{area, {}}.works().size()) + "处官营产业");
        const auto now = std::ranges::find(areas, order.area);
        chooseOne(
            "选择区域", options, now == areas.end() ? -1 : int(now - areas.begin()),
            whileOpen([this, areas](int i) { take(order.area, i < 0 ? AreaId() : areas[std::size_t(i)]); }));
    }
};
template <> const bool entered<InfluenceResourceSuperviseWin> = enterWindow<InfluenceResourceSuperviseWin>();
