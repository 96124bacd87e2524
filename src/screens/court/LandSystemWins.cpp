#include "core/Text.h"
#include "kit/Alerts.h"
#include "model/court/LandContracts.h"
#include "model/court/LandSystem.h"
#include "screens/court/DecreeForm.h"

using namespace stage;

/// "颁布制度": what each of the five systems means, and what the harvest would be.
struct InfluenceFarmLandSystemWin : DecreeForm<LandSystemOrder> {
    InfluenceFarmLandSystemWin()
        : DecreeForm(17, LandSystemOrder::proposal(), "InfluenceFarmLandSystemWin"),
          chosen(indexOf(order.system)) {
        speaker = nullptr;
        auto names = [] {
            std::vector<std::string> all;
            for (auto& system : LandSystemOrder::systems()) all.push_back(system.name);
            return all;
        };
        choices("mChoices", chosen, names, [this] { order.system = row().code; });
    }
    void show() override {
        DecreeForm::show();
        setText("txtDescription", row().description);
    }

  private:
    static int indexOf(PowerEventId code) {
        const auto all = LandSystemOrder::systems();
        return int(std::ranges::find(all, code, &LandSystemOrder::System::code) - all.begin());
    }
    const LandSystemOrder::System& row() const { return LandSystemOrder::systems()[std::size_t(chosen)]; }
    int chosen;
};
template <> const bool entered<InfluenceFarmLandSystemWin> = enterWindow<InfluenceFarmLandSystemWin>();

/// "实施细则": leases and tillage that run, and how to be rid of them.
class InfluenceFarmLandSystemDetailWin : public Window {
  public:
    InfluenceFarmLandSystemDetailWin();
    void refresh() override { part<SortedList>("mList").setRows(LandContract::running()); }

  private:
    void end(const LandContract& contract);
};
template <>
const bool entered<InfluenceFarmLandSystemDetailWin> = enterWindow<InfluenceFarmLandSystemDetailWin>();

InfluenceFarmLandSystemDetailWin::InfluenceFarmLandSystemDetailWin()
    : Window("InfluenceFarmLandSystemDetailWin") {
    auto number = [](const char* caption, auto LandContract::*value) {
        return Column<LandContract>{caption, 0,
                                    [value](const LandContract& contract) {
                                        Cell cell(doNumber(contract.*value), contract.*value);
                                        cell.right = true;
                                        return cell;
                                    },
                                    nullptr, true};
    };
    auto& list = part<SortedList>("mList");
    list.setColumns<LandContract>({{"类型", 110, [](const LandContract& contract) { return contract.type; }},
                                   {"所在", 170, [](const LandContract& contract) { return contract.place; }},
                                   number("涉及面积", &LandContract::land),
                                   number("月收支【两】", &LandContract::money),
                                   number("收成【石】", &LandContract::food),
                                   number("余期【天】", &LandContract::days),
                                   {"操作", 140, [this](const LandContract& contract) {
                                        return Cell([this, contract](Box& place) {
                                            auto& button = place.add<Button>("撤销", "mark");
                                            button.setOn(contract.refusal().empty(), contract.refusal());
                                            button.onClick([this, contract] { end(contract); });
                                        });
                                    }}});
    list.sortBy(0);
    closeOnBackdrop();
}

void InfluenceFarmLandSystemDetailWin::end(const LandContract& contract) {
    const std::string price =
        contract.compensation > 0 ? "，须赔偿粮食" + doNumber(contract.compensation) + "石" : std::string();
    showConfirm("撤销" + contract.place + "的" + contract.type + "之约" + price + "。是否撤销？",
                whileOpen([this, contract] {
                    showAlert(contract.carryOut().words);
                    refresh();
                }));
}
