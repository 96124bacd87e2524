#include "core/Text.h"
#include "data/Lookup.h"
#include "kit/Alerts.h"
#include "kit/Window.h"
#include "model/family/StateNameOrder.h"
#include "model/influence/Influence.h"

using namespace stage;

/// The player's power has risen high enough to bear the name of a state.
class InfluenceNameListWin : public Window {
  public:
    explicit InfluenceNameListWin(InfluenceId power);
    bool mustBeAnswered() const override { return true; } // it wants a name

  private:
    void offer(const char* place, const std::vector<std::string>& texts, std::string* choice);
    void confirm();
    StateNameOrder order;
};

template <> const bool entered<InfluenceNameListWin> = enterWindow<InfluenceNameListWin, InfluenceId>();

InfluenceNameListWin::InfluenceNameListWin(InfluenceId id) : Window("InfluenceNameListWin") {
    const Influence* ours = getInfluence(id);
    if (!ours) return;
    order = StateNameOrder::proposal(*ours);
    const auto regions = order.regions(), names = order.names(), endings = order.endings();
    setText("txtContent", regions.empty()
                              ? "陛下，我军已雄踞一方，立足于世。理应定出旗号，以彰出师之名。"
                              : "陛下，我军已雄踞一方，立足于世。理应定出旗号，以彰出师之名。今吾等坐镇" +
                                    join(regions, "、") + "。应取旗号为：");
    offer("mNames", names, &order.name);
    // An ending needs a name before it.
    const bool canEnd = !names.empty() && endings.size() > 1;
    if (canEnd) offer("mEndings", endings, &order.ending);
    setShown("mNames", !names.empty());
    setShown("mEndings", canEnd);
    setText("txtName", order.chosen());
    onClick("mConfirm", [this] { confirm(); });
}

void InfluenceNameListWin::offer(const char* place, const std::vector<std::string>& texts,
                                 std::string* choice) {
    auto& box = part<Box>(place);
    for (auto& text : texts) {
        auto& chip = box.add<Button>(text.empty() ? "无" : text, "choice");
        chip.setChosen(text == *choice);
        chip.onClick([this, &box, &chip, text, choice] {
            *choice = text;
            for (auto& other : box.children())
                if (auto* button = dynamic_cast<Button*>(other.get())) button->setChosen(button == &chip);
            setText("txtName", order.chosen());
        });
    }
}

void InfluenceNameListWin::confirm() {
    if (!getInfluence(order.power)) return close();
    const Outcome outcome = order.carryOut();
    if (!outcome.done) return showAlert(outcome.words);
    showAlert(outcome.words, whileOpen([this] { close(); }));
}
