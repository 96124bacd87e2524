#include "core/Text.h"
#include "kit/HoldingColumns.h"
#include "model/court/ConfiscationOrder.h"
#include "model/court/Execution.h"
#include "model/court/Supervision.h"
#include "screens/court/DecreeForm.h"

static std::string nameOf(HeroId id) {
    const Hero* hero = getHero(id);
    return hero ? hero->getFullName() : "";
}

/// "地方监察": who watches the officials of a place, and how long.
struct InfluenceOfficalSuperviseWin : DecreeForm<SupervisionOrder> {
    InfluenceOfficalSuperviseWin() : DecreeForm(23) {
        official("探索 攻心 理义");
        place("选择城市", &SupervisionOrder::place, SupervisionOrder::places,
              {"消耗金钱", &SupervisionOrder::cost});
        choices("mChoices", order.term, [] {
            std::vector<std::string> names;
            for (auto& term : SupervisionOrder::terms) names.push_back(term.name);
            return names;
        });
    }
};
template <> const bool entered<InfluenceOfficalSuperviseWin> = enterWindow<InfluenceOfficalSuperviseWin>();

/// "查没家产": what an official owns, place by place, and who seizes it.
struct InfluenceConfiscatedPropertyWin : DecreeForm<ConfiscationOrder> {
    InfluenceConfiscatedPropertyWin() : DecreeForm(38, ConfiscationOrder::proposal(), "DecreeListForm") {
        official("能力 忠诚 所在", {"贪腐", [](const ConfiscationOrder& trial) {
                                        const Hero* hero = getHero(trial.official);
                                        return hero ? hero->getHeroCorruptedValue() : 0;
                                    }});
        choice(
            "选择目标",
            [this] {
                const Hero* owner = getHero(order.target);
                return owner ? owner->getFullName() + "（月俸：" + doNumber(owner->getTotalIncome()) + "两）"
                             : std::string();
            },
            [this] { chooseTarget(); });
        auto& list = part<SortedList>("mList");
        list.setColumns(holdingColumns(HoldingsBy::Place));
        list.empty = "没有家产。";
    }
    void chooseTarget() {
        auto others = ConfiscationOrder::targets();
        std::erase(others, getHero(order.official));
        chooseOfficial(others, order.target, "官职 所在 能力",
                       {"可查没",
                        [this](const Hero& hero) {
                            return Cell(ConfiscationOrder{hero.HeroID, order.official}.amount());
                        }},
                       whileOpen([this](HeroId id) { take(order.target, id); }));
    }
    void show() override {
        DecreeForm::show();
        const Hero* owner = getHero(order.target);
        part<SortedList>("mList").setRows(owner ? holdingsOf(*owner) : std::vector<HoldingLine>());
    }
};
template <>
const bool entered<InfluenceConfiscatedPropertyWin> = enterWindow<InfluenceConfiscatedPropertyWin>();

/// "处斩官员": whom, and who sees to it.
struct InfluenceSuperviseKillWin : DecreeForm<ExecutionOrder> {
    InfluenceSuperviseKillWin() : DecreeForm(37) {
        official("所在 能力 忠诚", {"所需天数", &ExecutionOrder::days}, nullptr, "监斩官员");
        choice(
            "选择囚犯", [this] { return nameOf(order.prisoner); },
            [this] {
                chooseOfficial(ExecutionOrder::prisoners(), order.prisoner, "所在 政权 能力", {},
                               whileOpen([this](HeroId id) { take(order.prisoner, id); }));
            });
    }
};
template <> const bool entered<InfluenceSuperviseKillWin> = enterWindow<InfluenceSuperviseKillWin>();
