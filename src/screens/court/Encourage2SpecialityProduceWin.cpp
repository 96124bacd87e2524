#include "core/Text.h"
#include "kit/Choose.h"
#include "model/court/Focus.h"
#include "screens/court/DecreeForm.h"

/// "集中生产": who is in charge, what is made, and how much more.
struct Encourage2SpecialityProduceWin : DecreeForm<FocusOrder> {
    Encourage2SpecialityProduceWin() : DecreeForm(39) {
        official("智谋 学识 神工", {"需要金钱", [](const FocusOrder& order) {
                                        return Cell(doNumber(order.price()), -order.price());
                                    }});
        choice(
            "选择资源", [this] { return order.goods; }, [this] { chooseName(); });
        choices("mChoices", order.boost, [] {
            std::vector<std::string> names;
            for (auto& boost : FocusOrder::boosts) names.push_back(boost.name);
            return names;
        });
        rulerDecides = true;
    }
    void chooseName() {
        const auto names = order.offered();
        std::vector<Option> options;
        for (const std::string& name : names) {
            FocusOrder trial = order;
            trial.goods = name;
            options.emplace_back(name, "每旬多存" + std::to_string(trial.moreStored()) + "份，需" +
                                           doNumber(trial.price()) + "两");
        }
        const auto now = std::ranges::find(names, order.goods);
        chooseOne("可选资源", options, now == names.end() ? -1 : int(now - names.begin()),
                  whileOpen([this, names](int i) {
                      take(order.goods, i < 0 ? std::string() : names[std::size_t(i)]);
                  }));
    }
};
template <>
const bool entered<Encourage2SpecialityProduceWin> = enterWindow<Encourage2SpecialityProduceWin>();
