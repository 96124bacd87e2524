#include "core/GlobalConstant.h"
#include "core/Random.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "data/codes/People.h"
#include "data/codes/Powers.h"
#include "model/events/Events.h"
#include "model/round/Round.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"
#include "model/influence/Announce.h"
#include "model/influence/Bonds.h"
#include "model/world/World.h"
#include <algorithm>
#include <unordered_map>

static constexpr int allianceRounds = 36;

static void addOnce(std::vector<InfluenceId>& list, InfluenceId id) {
    if (std::find(list.begin(), list.end(), id) == list.end()) list.push_back(id);
}

/// A computer power binds itself to its neighbours, whatever stood between them: the lower follows the
/// higher, or they ally. Nobody is put over the player unasked.
static void seekBonds(Influence& power) {
    auto isCorps = [](const Influence& one) { return story().headOf(one.InfluenceID) != one.InfluenceID; };
    if (isCorps(power)) return; // its lord speaks for it
    std::vector<InfluenceId> neighbours;
    for (City* city : power.getCityList())
        for (CityId id : city->NearCity)
            if (City* near = getCity(id); near && near->InfluenceID && near->InfluenceID != power.InfluenceID)
                addOnce(neighbours, near->InfluenceID);
    for (InfluenceId id : neighbours) {
        Influence* other = getInfluence(id);
        if (!other || isCorps(*other) || other->StyleID == rank::Emperor || power.level() <= 0 ||
            other->level() <= 0 || power.level() == other->level())
            continue;
        Hero* ruler = other->Leader();
        if (!ruler) continue;
        const bool proud = ruler->AmbitionID == ambition::Throne ||
                           ruler->AmbitionID == ambition::SecondToOne ||
                           ruler->AmbitionID == ambition::Distinction;
        const bool higher = power.level() < other->level();
        Influence& lower = higher ? *other : power;
        if (proud == higher) part(power, *other), ally(power, *other, allianceRounds);
        else if (!lower.isPlayer()) lower.setAttached(higher ? power : *other);
    }
}

using Bond = std::pair<const Influence*, const Influence*>;
/// Treaties that run out together. Whoever had most of them is told with all his partners in one line; where
/// these were bound to each other as well, as in a coalition, it tells of them all.
static void tellOfEnds(std::vector<Bond> ended) {
    while (!ended.empty()) {
        std::unordered_map<const Influence*, int> bonds;
        for (auto [one, two] : ended) ++bonds[one], ++bonds[two];
        auto [center, partner] = *std::ranges::max_element(
            ended, {}, [&](const Bond& bond) { return std::max(bonds[bond.first], bonds[bond.second]); });
        if (bonds[partner] > bonds[center]) std::swap(center, partner);
        std::vector<const Influence*> circle{center};
        for (auto [one, two] : ended)
            if (one == center || two == center) circle.push_back(one == center ? two : one);
        auto isWithin = [&](const Bond& bond) {
            return std::ranges::count(circle, bond.first) && std::ranges::count(circle, bond.second);
        };
        const auto within = std::size_t(std::ranges::count_if(ended, isWithin));
        const bool coalition = within >= circle.size() && within * 4 >= circle.size() * (circle.size() - 1);
        std::erase_if(ended, [&, one = center](const Bond& bond) {
            return coalition ? isWithin(bond) : bond.first == one || bond.second == one;
        });
        std::vector<std::string> names;
        for (const Influence* one : circle) names.push_back(one->InfluenceName);
        const std::string others = someOf({names.begin() + 1, names.end()}, "家");
        announce({.type = news::BondEnds,
                  .content = coalition           ? someOf(names, "家") + "彼此的盟约期满。"
                             : names.size() == 2 ? names[0] + "提出与" + others + "解除联盟，即时生效"
                                                 : names[0] + "与" + others + "的盟约期满。",
                  .influence1 = center->InfluenceID,
                  .influence2 = partner->InfluenceID});
    }
}

void refreshLeagues() {
    const StoryInfo& date = story();
    std::vector<InfluenceId> gone;
    std::unordered_map<InfluenceId, std::size_t>
        bound; // to how many computer powers each stands other than neutral
    std::vector<Bond> ended;
    for (LeagueRow& bond : story().tInfluenceLeague) {
        Influence *one = getInfluence(bond.InfluenceID1), *two = getInfluence(bond.InfluenceID2);
        if (!one) addOnce(gone, bond.InfluenceID1);
        if (!two) addOnce(gone, bond.InfluenceID2);
        if (!one || !two) continue;
        if (bond.isLeague && one->isShow && two->isShow && !one->isPlayer() && !two->isPlayer())
            ++bound[bond.InfluenceID1], ++bound[bond.InfluenceID2];
        if (roundsLeft(bond) == 0) {
            bond.isLeague = 0;
            if (one->isPlayer() || two->isPlayer())
                continue; // told when the round is over: by then he may have a new treaty
            ended.push_back({one, two});
        }
    }
    tellOfEnds(std::move(ended));
    for (InfluenceId id : gone) story().clearInfluenceLeague(id);
    approachPlayer();
    if (!date.isSecRoundOfMonth()) return;
    Influences others = date.getInfluenceList_Other(GlobalConstant::InfluenceID);
    const std::size_t each = others.size() - 1;
    std::erase_if(others, [&](Influence* power) { return bound[power->InfluenceID] >= each; });
    if (!others.empty()) seekBonds(**randomOf(others));
}
