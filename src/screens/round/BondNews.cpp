#include "screens/round/BondNews.h"
#include "core/GlobalConstant.h"
#include "core/Text.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "model/influence/Announce.h"
#include "model/influence/Bonds.h"
#include "model/influence/Influence.h"
#include "model/world/World.h"
#include "screens/round/RoundPlay.h"
#include <algorithm>
#include <map>

/// What a power was to the player, whom it follows now and how it stands to him, with {} for its name; ""
/// when that is no news.
static std::string changeOf(const Influence& we, const RealmFigures::Tie& was, const RealmFigures::Tie& is) {
    static constexpr const char* titles[] = {"", "", "盟友", "属国", "宗主"};
    const bool isBound = was.bond > RealmFigures::War;
    const Influence* lord = isBound && was.lord != is.lord ? getInfluence(is.lord) : nullptr;
    const std::string who = titles[was.bond] + std::string("{}"),
                      left = who + (lord ? "改奉" + lord->InfluenceName + "为宗主，" : "");
    if (was.bond == is.bond && was.end == is.end)
        return lord && is.bond == RealmFigures::Ally && !we.isLeagueWithInfluence(is.lord)
                   ? left + "盟约照旧。"
                   : "";
    if (is.bond == RealmFigures::War) return left + "与我方开战！";
    if (is.bond == RealmFigures::Vassal) return who + "成为我方的附属国。";
    if (is.bond == RealmFigures::Overlord) return "我方成为{}的附属国，须向其纳贡。";
    const int rounds = we.stance(is.power)->Rounds;
    const bool isRenewed = was.bond == is.bond,
               isShorter = isRenewed && is.end && (!was.end || is.end < was.end);
    return left + "与我方" +
           (isRenewed ? "另订盟约"
            : isBound ? "改结同盟"
                      : "结为同盟") +
           (rounds > 0 ? "，为期" + lengthOfTime(rounds) : "") + (isShorter ? "，更长的旧约作废。" : "。");
}
/// Who submits when a common war ends has a page of his own.
static bool hasPage(InfluenceId vassal) {
    return std::ranges::any_of(GlobalConstant::world->reports<Notice>(), [&](const Notice& page) {
        return std::ranges::count(page.vassals, vassal) > 0;
    });
}
/// Powers bind themselves to the player, or take up arms against him, without asking: he reads it here, all
/// of a kind in one line, as they stand when the ten days are over.
static std::vector<TurnResult> changedBonds(const RealmFigures& before) {
    const Influence* we = getInfluence(GlobalConstant::InfluenceID);
    std::map<std::pair<RealmFigures::Bond, std::string>, std::vector<std::string>> all;
    const auto bonds = RealmFigures::now().bonds;
    for (auto& tie : bonds) {
        const auto old = std::ranges::find(before.bonds, tie.power, &RealmFigures::Tie::power);
        const Influence& power = *getInfluence(tie.power);
        const std::string change = changeOf(*we, old == before.bonds.end() ? RealmFigures::Tie() : *old, tie);
        if (change.empty() || (tie.bond == RealmFigures::Vassal && hasPage(tie.power))) continue;
        all[{tie.bond, change}].push_back(power.InfluenceName);
    }
    std::vector<TurnResult> results;
    for (auto& [change, names] : all) {
        const bool isWar = change.first == RealmFigures::War;
        results.push_back({.type = isWar ? news::Threat : news::NewBond,
                           .content = ReplaceAll(change.second, "{}", someOf(names, "家")),
                           .influence1 = isWar ? we->InfluenceID : InfluenceId(),
                           .influence2 = GlobalConstant::InfluenceID});
    }
    std::vector<std::string> former;
    for (auto& [id, bond, end, lord] : before.bonds)
        if (const Influence* power = story().getInfluenceToShow(id);
            power && bond == RealmFigures::Ally && !std::ranges::count(bonds, id, &RealmFigures::Tie::power))
            former.push_back(power->InfluenceName);
    if (!former.empty() && we && we->isShow > 0) // whose realm has ended reads nothing of treaties
        results.push_back(
            {.type = news::BondEnds,
             .content = "我方与" + someOf(former, "家") + "的盟约期满，彼此不再是盟友，可即刻遣使续盟。",
             .influence2 = GlobalConstant::InfluenceID});
    return results;
}

/// Treaties that he may want to renew, a month before they run out.
static std::vector<TurnResult> endingBonds() {
    const Influence* we = getInfluence(GlobalConstant::InfluenceID);
    std::vector<std::string> names;
    for (auto& [id, bond, end, lord] : RealmFigures::now().bonds)
        if (bond == RealmFigures::Ally && roundsLeft(*we->stance(id)) == 3)
            names.push_back(getInfluence(id)->InfluenceName);
    if (names.empty()) return {};
    return {{.type = news::BondEnds,
             .content = "我方与" + someOf(names, "家") + "的盟约还有30天期满，期满之后方可遣使续盟。",
             .influence2 = GlobalConstant::InfluenceID}};
}

std::vector<TurnResult> bondNews(const RealmFigures& before) {
    std::vector<TurnResult> all = changedBonds(before);
    for (TurnResult& one : endingBonds()) all.push_back(std::move(one));
    return all;
}
