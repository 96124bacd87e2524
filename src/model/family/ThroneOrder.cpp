#include "model/family/ThroneOrder.h"
#include "core/Text.h"
#include "data/Lookup.h"
#include "model/influence/Influence.h"
#include "model/influence/Throne.h"
#include <algorithm>

std::string ThroneOrder::refusal() const {
    const Influence* king = getInfluence(power);
    if (!king || king->level() != 2) return "陛下尚未称王，不能称帝。";
    const auto all = nextRankAsks(*king);
    const auto missing = std::ranges::find(all, false, &Condition::met);
    return missing == all.end() ? "" : "称帝之事尚缺一项：" + missing->caption + "，" + missing->text + "。";
}
Prices ThroneOrder::prices() const {
    const Influence* king = getInfluence(power);
    if (!king) return {};
    return {{Price::Money, {"库金" + doNumber(feeOfNextRank(*king), 2, "两")}, "耗费{}"},
            {Price::Official, namesOf(emperorsHeldBy(*king)), "废旧帝{}为庶民"}};
}
Outcome ThroneOrder::carryOut() const {
    if (std::string why = refusal(); !why.empty()) return refused(why);
    takeNextRank(*getInfluence(power));
    return done();
}
