#include "core/Text.h"
#include "data/StoryInfo.h"
#include "data/rules/RulesArmy.h"
#include "kit/Alerts.h"
#include "model/court/Forging.h"
#include "screens/court/DecreeForm.h"

/// "锻造兵器": where, under which name, who they are, and how much time the smiths have.
struct SetupSpecialArmyWin : DecreeForm<ForgingOrder> {
    SetupSpecialArmyWin();
    void show() override;
};
template <> const bool entered<SetupSpecialArmyWin> = enterWindow<SetupSpecialArmyWin>();

/// One of its five bodies: what kind of troops, and how many.
struct SetupSpecialArmyStyleWin : OrderForm {
    using Chosen = std::function<void(ArmyStyleId, int men)>;
    SetupSpecialArmyStyleWin(ForgingOrder order, int slot, Chosen then);

  protected:
    std::string refusal() const override;
    std::string advice() const override;
    Outcome carryOut() override;

  private:
    ForgingOrder order; ///< with this body as it would be
    int slot;
    Chosen then;
};
template <>
const bool entered<SetupSpecialArmyStyleWin> =
    enterWindow<SetupSpecialArmyStyleWin, ForgingOrder, int, SetupSpecialArmyStyleWin::Chosen>({}, [] {
        return &openWindow<SetupSpecialArmyStyleWin>(ForgingOrder::proposal(), 0, [](ArmyStyleId, int) {});
    });

static constexpr const char* bodies[] = {"第一分队", "第二分队", "第三分队", "第四分队", "第五分队"};

SetupSpecialArmyWin::SetupSpecialArmyWin() : DecreeForm(25, ForgingOrder::proposal(), "SetupSpecialArmyWin") {
    place(
        "选择城市", &ForgingOrder::place, [this] { return order.places(); }, {}, [this] { order.clear(); });
    choice(
        "部队名称", [this] { return order.name; },
        [this] {
            askText({.title = "请输入名称", .text = order.name, .most = 8},
                    whileOpen([this](const std::string& name) { take(order.name, name); }));
        });
    terms(order.term);
    for (int slot = 0; slot < 5; ++slot)
        onClick("mArmyStyle" + std::to_string(slot + 1), [this, slot] {
            if (!getCity(order.place)) return showAlert("请先选择城市。");
            openWindow<SetupSpecialArmyStyleWin>(order, slot,
                                                 whileOpen([this, slot](ArmyStyleId kind, int men) {
                                                     order.troops[slot] = kind, order.men[slot] = men;
                                                     refresh();
                                                 }));
        });
    using Need = ForgingOrder::Need;
    auto& list = part<SortedList>("mList");
    list.setColumns<Need>(
        {{"所需资源", 0,
          [](const Need& need) {
              std::string name = need.goods;
              for (int i = 0; i < need.depth; ++i) name = "　" + name;
              return Cell(name);
          }},
         {"所需数量", 220, [](const Need& need) { return Cell(cut(need.amount)); }, nullptr, true},
         {"现存数量", 220, [](const Need& need) { return Cell(need.stock); }, nullptr, true},
         {"不足", 420,
          [](const Need& need) {
              const int missing = need.missing();
              Cell cell(missing ? std::to_string(missing) + (need.covered ? "，以材料锻造" : "") : "－",
                        missing);
              cell.right = true;
              if (!need.covered) cell.color = "seal";
              return cell;
          },
          nullptr, true}});
    list.empty = "选定兵种和人数之后，这里列出所需的兵器和材料。";
    speaker = [this] {
        const City* place = getCity(order.place);
        return place ? place->LeaderID : HeroId();
    };
}
void SetupSpecialArmyWin::show() {
    DecreeForm::show();
    const Army army = order.army();
    for (int slot = 0; slot < 5; ++slot) {
        const std::string number = std::to_string(slot + 1);
        setText("mArmyStyle" + number,
                order.troops[slot] ? army.getArmyStyleName(order.troops[slot]) : "选择兵种");
        setText("txtArmyCount" + number, order.men[slot] > 0 ? std::to_string(order.men[slot]) : "－");
    }
    part<SortedList>("mList").setRows(order.needs());
}

/// A line of its list.
struct TroopKind {
    ArmyStyleId id;
};
static std::string namesOf(const Army::Goods& goods) {
    std::string all;
    for (auto& [name, amount] : goods) all += (all.empty() ? "" : "、") + name + doNumber(amount);
    return all;
}

SetupSpecialArmyStyleWin::SetupSpecialArmyStyleWin(ForgingOrder chosen, int slot, Chosen then)
    : OrderForm("SetupSpecialArmyStyleWin"), order(std::move(chosen)), slot(slot), then(std::move(then)) {
    setText("mPanel", bodies[slot]);
    std::vector<TroopKind> kinds;
    int now = -1;
    for (ArmyStyleId id : order.kinds()) {
        if (id == order.troops[slot]) now = int(kinds.size());
        kinds.push_back({id});
    }
    auto figure = [](const char* caption, double width, auto value) {
        return Column<TroopKind>{
            caption, width,
            [value](const TroopKind& kind) { return Cell(value(*story().getArmyStyle(kind.id))); }, nullptr,
            true};
    };
    auto& list = part<SortedList>("mList");
    list.setColumns<TroopKind>(
        {{"兵种名称", 220, [](const TroopKind& kind) { return Cell(story().getArmyStyle(kind.id)->Style); }},
         figure("野战", 120, [](const ArmyStyleRow& row) { return row.Attack; }),
         figure("攻城", 120, [](const ArmyStyleRow& row) { return row.CityAttack; }),
         figure("防御", 120, [](const ArmyStyleRow& row) { return row.toughness(); }),
         figure("每人费用", 180,
                [](const ArmyStyleRow& row) { return Cell(doNumber(row.Price) + "两", row.Price); }),
         {"百人所需兵器", 0, [](const TroopKind& kind) {
              Army::Goods hundred;
              for (auto& [name, each] : story().getArmyStyle(kind.id)->Resource.goods)
                  hundred[name] = each * 100;
              return Cell(namesOf(hundred));
          }}});
    list.most = 1; // before its rows, which then answer taps
    list.setRows(kinds);
    if (now >= 0) list.choose(now);
    list.onChoice = [this, &list] {
        const auto picked = list.chosen<TroopKind>();
        order.troops[this->slot] = picked.empty() ? ArmyStyleId() : picked.front()->id;
        refresh();
    };
    amount("mAmount", order.men[slot], [this] { return order.most(this->slot); });
}
std::string SetupSpecialArmyStyleWin::refusal() const {
    return order.men[slot] > 0 && !order.troops[slot] ? "请选择兵种。" : "";
}
std::string SetupSpecialArmyStyleWin::advice() const {
    if (order.men[slot] <= 0)
        return "城中还有" + std::to_string(order.most(slot)) + "人可编入此队。人数为零，此队便空缺。";
    const std::string arms = namesOf(order.army().getSpecialityCountByStyle(slot));
    return arms.empty() ? "此队不需兵器。" : "此队需要" + arms + "。";
}
Outcome SetupSpecialArmyStyleWin::carryOut() {
    const int men = order.men[slot];
    then(men > 0 ? order.troops[slot] : ArmyStyleId(), men);
    return done();
}
