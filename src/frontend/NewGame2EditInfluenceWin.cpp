#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "frontend/NewGameWin.h"
#include "frontend/PowerLook.h"
#include "kit/Alerts.h"
#include "kit/Flags.h"
#include "kit/OrderForm.h"
#include "kit/PowerColumns.h"
#include "model/influence/Influence.h"
#include "model/influence/Throne.h"

using namespace stage;

/// "编辑剧情": what the powers of the story that is open begin with. Each change counts at once, for the game
/// that begins.
class NewGame2EditInfluenceWin : public Window {
  public:
    NewGame2EditInfluenceWin() : Window("NewGame2EditInfluenceWin") {
        auto& list = part<SortedList>("mList");
        auto columns = powerColumns();
        columns.resize(2); // flag and name
        columns.push_back({"库金", 190, [](const Influence& power) { return power.Money; }, nullptr, true});
        columns.push_back(
            {"可选", 110, [](const Influence& power) { return power.Selectable > 0 ? "是" : "否"; }});
        list.setColumns(columns);
        list.most = 1;
        list.onChoice = [this, &list] {
            const auto chosen = list.chosen<Influence>();
            if (!chosen.empty()) power = chosen.front()->InfluenceID;
            refresh();
        };
        amount("mMoney", &Influence::Money, Influence::MAX_MONEY);
        amount("mFood", &Influence::Food, Influence::MAX_FOOD);
        amount("mFamous", &Influence::Famous, 99999);
        part<Switch>("mSelectable").on(Event::Change, [this](EventInfo&) {
            change([this](Influence& power) { power.Selectable = part<Switch>("mSelectable").isOn; });
        });
        onClick("mRestore", [this] {
            showConfirm("剧本将恢复原样，自建的势力也会消失，是否继续？", whileOpen([this] {
                            if (auto* game = findWindow<NewGameWin>()) game->restore();
                            refresh();
                        }));
        });
    }
    void refresh() override {
        const auto powers = story().getInfluenceList();
        if (!getInfluence(power)) power = powers.empty() ? InfluenceId() : powers.front()->InfluenceID;
        auto& list = part<SortedList>("mList");
        list.setRows(powers);
        Influence* chosen = getInfluence(power);
        if (!chosen) return close();
        list.setChosen<Influence>({chosen});
        showPowerLook(part<Box>("mLook"), PowerLook(*chosen), whileOpen([this](const PowerLook& look) {
                          if (isNameTaken(look.name, power))
                              return showAlert("已有势力名为“" + look.name + "”，请另取名称。");
                          change([&](Influence& power) { look.applyTo(power); });
                      }));
        part<Amount>("mMoney").set(chosen->Money);
        part<Amount>("mFood").set(chosen->Food);
        part<Amount>("mFamous").set(chosen->Famous);
        part<Switch>("mSelectable").set(chosen->Selectable > 0);
    }

  private:
    void amount(const char* name, int Influence::*value, int most) {
        auto& field = part<Amount>(name);
        field.range = [most] { return NumberRange{0, most}; };
        field.changed = [this, &field, value] {
            change([number = field.value(), value](Influence& power) { power.*value = number; });
        };
    }
    void change(const std::function<void(Influence&)>& edit) {
        Influence* chosen = getInfluence(power);
        if (!chosen) return;
        edit(*chosen);
        chosen->dealData();
        if (auto* game = findWindow<NewGameWin>()) game->takeChanges();
        refresh();
    }
    InfluenceId power; ///< whose figures are shown
};
template <> const bool entered<NewGame2EditInfluenceWin> = enterWindow<NewGame2EditInfluenceWin>();
