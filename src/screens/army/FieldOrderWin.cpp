#include "core/Text.h"
#include "data/Lookup.h"
#include "kit/OrderForm.h"
#include "model/army/Army.h"
#include "model/army/Stratagem.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include "model/orders/FieldOrder.h"

/// What a place does for or against an army in the field: four windows with one layout.
struct FieldOrderWin : FormOf<FieldOrder> {
    FieldOrderWin(CityId city, FieldOrder::Deed deed, const std::string& title);
    void show() override;
    std::string advice() const override;
};

struct InfluenceArmyEncourageWin : FieldOrderWin {
    explicit InfluenceArmyEncourageWin(CityId city)
        : FieldOrderWin(city, FieldOrder::Encourage, "激励军心") {}
};
struct InfluenceArmyRescueWin : FieldOrderWin {
    explicit InfluenceArmyRescueWin(CityId city) : FieldOrderWin(city, FieldOrder::Reinforce, "救援增兵") {}
};
struct InfluenceArmyDisturbWin : FieldOrderWin {
    explicit InfluenceArmyDisturbWin(CityId city) : FieldOrderWin(city, FieldOrder::Confuse, "扰乱敌军") {}
};
struct InfluenceArmyFakeOrderWin : FieldOrderWin {
    explicit InfluenceArmyFakeOrderWin(CityId city)
        : FieldOrderWin(city, FieldOrder::FakeOrder, "假传指令") {}
};
template <>
const bool entered<FieldOrderWin> = enterWindow<InfluenceArmyEncourageWin, CityId>({"激励军心"}) &&
                                    enterWindow<InfluenceArmyRescueWin, CityId>({"救援增兵"}) &&
                                    enterWindow<InfluenceArmyDisturbWin, CityId>({"扰乱敌军"}) &&
                                    enterWindow<InfluenceArmyFakeOrderWin, CityId>({"假传指令"});

FieldOrderWin::FieldOrderWin(CityId city, FieldOrder::Deed deed, const std::string& title)
    : FormOf("FieldOrderWin", city) {
    if (const City* place = getCity(city)) order = FieldOrder::proposal(*place, deed);
    setText("mPanel", title);
    officer("mHero", order.official, {.source = Offer::Envoys});
    auto& armies = part<SortedList>("mArmies");
    armies.setColumns<Army>(
        {{"部队", 0, [](const Army& a) { return Cell(a.Name); }},
         {"势力", 170,
          [](const Army& a) { return Cell(a.getInfluence() ? a.getInfluence()->InfluenceName : "无主"); }},
         {"主帅", 170, [](const Army& a) { return Cell(a.Leader() ? a.Leader()->getFullName() : "－"); }},
         {"兵力", 140, [](const Army& a) { return Cell(a.getArmyCount()); }, nullptr, true},
         {"士气", 110, [](const Army& a) { return Cell(a.Morale); }, nullptr, true},
         {"状态", 130, [](const Army& a) { return Cell(a.getArmyStatus()); }},
         {"日程", 110,
          [city](const Army& a) {
              const City* place = getCity(city);
              return Cell(place ? messengerDays(*place, a) : 0);
          },
          nullptr, true}});
    armies.most = 1;
    armies.empty = order.nobodyNear();
    armies.onChoice = [this, &armies] {
        const auto chosen = armies.chosen<Army>();
        order.army = chosen.empty() ? ArmyId() : chosen.front()->ArmyID;
        order.men = std::min(order.men, order.most());
        refresh();
    };
    amount("mMen", order.men, [this] { return order.most(); }).refusal = [this] {
        return order.army ? "" : "请先选择部队！";
    };
    setShown("mMen", deed == FieldOrder::Reinforce);
    setShown("mEffect", deed != FieldOrder::Reinforce);
}

void FieldOrderWin::show() {
    auto& armies = part<SortedList>("mArmies");
    armies.setRows(order.armies());
    armies.setChosen(std::vector{getArmy(order.army)});
    auto& effect = part<stage::ValueField>("mEffect");
    if (order.deed == FieldOrder::FakeOrder)
        effect.setCaption("成功机会"), effect.set(std::to_string(order.chance()) + "%");
    else if (order.deed == FieldOrder::Encourage) {
        const Army* target = getArmy(order.army);
        effect.setCaption("士气");
        effect.set(target ? std::to_string(target->Morale) + "→" + std::to_string(order.morale()) : "－");
    } else effect.setCaption("持续"), effect.set(std::to_string(order.lasts()) + "日");
    setText("mDays", std::to_string(order.days()) + "日");
    setText("mCost", doNumber(order.cost().money, 2, "两"));
}

std::string FieldOrderWin::advice() const {
    switch (order.deed) {
    case FieldOrder::Encourage: return "犒赏三军，士气大振。士气以一百为限，低落时前去最为合算。";
    case FieldOrder::Reinforce: {
        std::string bought;
        for (auto& [goods, count] : order.cost().bought)
            bought += (bought.empty() ? "库存不足，须购买" : "、") + goods + doNumber(count);
        return bought.empty() ? "从本地驻军中拨出援兵，按此军各队人数分配。兵器由库存供给。" : bought + "。";
    }
    case FieldOrder::Confuse: return "混乱的敌军寸步难行，正是进攻的良机。";
    case FieldOrder::FakeOrder: return "敌将若信以为真，便会率军撤退。官员智谋越是高出对方，越容易得手。";
    }
    return "";
}
