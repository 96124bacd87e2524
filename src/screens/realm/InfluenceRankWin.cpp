#include "core/GlobalConstant.h"
#include "data/Lookup.h"
#include "kit/PowerColumns.h"
#include "kit/Window.h"
#include "model/influence/Influence.h"

/// "晋升条件": what the player's next title asks for, and how far he is.
struct InfluenceRankWin : Window {
    InfluenceRankWin() : Window("InfluenceRankWin") {
        auto& list = part<SortedList>("mConditions");
        list.setColumns(conditionColumns(520));
        list.empty = "陛下已登至尊之位。";
    }
    void refresh() override {
        const Influence* power = getInfluence(GlobalConstant::InfluenceID);
        if (!power) return close();
        part<SortedList>("mConditions").setRows(nextRankAsks(*power));
        const std::string next = power->getNextLevelName();
        setText("txtAdvice", "现为" + power->getInfluenceStyle() + "。" +
                                 (next.empty() ? ""
                                               : "每季之初论功，条件齐备便晋升为" + next +
                                                     priceOfNextRank(*power) + "。"));
    }
};
template <> const bool entered<InfluenceRankWin> = enterWindow<InfluenceRankWin>();
