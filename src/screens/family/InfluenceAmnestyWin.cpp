#include "core/Text.h"
#include "kit/OrderForm.h"
#include "model/family/AmnestyOrder.h"
#include "model/family/Household.h"
#include "screens/round/ReportQueue.h"

/// "大赦天下": which measures of mercy the decree contains, and what each would do.
struct InfluenceAmnestyWin : FormOf<AmnestyOrder> {
    explicit InfluenceAmnestyWin(CityId city) : FormOf("InfluenceAmnestyWin", city) {
        auto measure = [this](const char* part, int& ordered) {
            choices(part, ordered, [] { return std::vector<std::string>{"忽略", "执行"}; });
        };
        measure("mDismissSoldier", order.dismissReserves), measure("mEditNormalSoldier", order.cutGarrisons);
        measure("mSetFreePrisoner", order.freePrisoners), measure("mSavePeople", order.openGranaries);
    }
    void show() override;
    std::string advice() const override { return "诏书一下，立即施行，陛下本旬不再行动。"; }
    void answer(const std::string&) override { finish("", showTurnResult); }
};
template <>
const bool entered<InfluenceAmnestyWin> = enterWindow<InfluenceAmnestyWin, CityId>({"大赦天下", rulerActed});

void InfluenceAmnestyWin::show() {
    const auto all = order.effects();
    auto men = [](int leaving, int lost, const char* whence) {
        if (!leaving) return std::string("没有可以遣散的") + whence + "。";
        return doNumber(leaving) + whence + "还乡为民" +
               (lost ? "，其中" + doNumber(lost) + "人因当地人口已满而流失。" : "。");
    };
    setText("txtDismissSoldier", men(all.reserves, all.lostReserves, "兵役"));
    setText("txtEditNormalSoldier", men(all.garrisons, all.lostGarrisons, "守军"));
    setText(
        "txtSetFreePrisoner",
        !all.prisoners
            ? "牢中无人。"
            : std::to_string(all.prisoners) + "人获释各归其主" +
                  (all.homeless ? "，其中" + std::to_string(all.homeless) + "人无处可归，成为庶民。" : "。"));
    setText("txtSavePeople", !all.food ? "存粮不足四百日之用，无粮可放。"
                                       : "发放" + doNumber(all.food) + "石，各地人口增长" +
                                             std::to_string(int(all.growth * 1000) / 10) + "." +
                                             std::to_string(int(all.growth * 1000) % 10) + "%。");
}
