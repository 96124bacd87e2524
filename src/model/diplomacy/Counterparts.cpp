#include "model/diplomacy/Counterparts.h"
#include "data/StoryInfo.h"
#include "data/Lookup.h"
#include "data/Which.h"
#include "model/city/City.h"
#include "model/influence/Influence.h"

/// Foreign cultures don't know each other's ranks.
static Influences lowerRanks(const Influences& list, const Influence& power) {
    return which(list, [&](const Influence& one) {
        return one.CultureID != power.CultureID || (power.level() > 0 && power.level() <= one.level());
    });
}

/// Nobody submits to his own house or threatens it, and for a corps its lord speaks.
static Influences strangers(Influences list, const Influence& power) {
    std::erase_if(
        list, [&](const Influence* one) { return story().isOneHouse(one->InfluenceID, power.InfluenceID); });
    return list;
}
static Influences lords(Influences list) {
    std::erase_if(list,
                  [](const Influence* one) { return story().headOf(one->InfluenceID) != one->InfluenceID; });
    return list;
}
/// With whom it can make a treaty: a corps can't end its lord's wars.
static Influences unbound(const Influence& power) {
    Influences all = lords(story().getInfluenceList_NoLeague(power.InfluenceID));
    if (const Influence* head = getInfluence(story().headOf(power.InfluenceID)); head && head != &power)
        std::erase_if(all,
                      [&](const Influence* one) { return head->isEnemyWithInfluence(one->InfluenceID); });
    return all;
}

std::unordered_set<InfluenceId> neighboursOf(const Influence& power) {
    std::unordered_set<InfluenceId> owners;
    for (const City* place : power.getCityList())
        for (const City* near : place->getNearCity()) owners.insert(story().headOf(near->InfluenceID));
    return owners;
}

std::vector<Influence*> counterparts(Counterparts kind, const Influence& power, const City* place) {
    const StoryInfo& game = story();
    const InfluenceId id = power.InfluenceID;
    switch (kind) {
    case Counterparts::Unbound: return unbound(power);
    case Counterparts::Bound: return game.getInfluenceList_League(id);
    case Counterparts::Others: return lords(game.getInfluenceList_Other(id));
    case Counterparts::LowerRanks:
        return lowerRanks(lords(strangers(game.getInfluenceList_OtherWithoutAttachedAndCorps(id), power)),
                          power);
    case Counterparts::Neighbours:
        return which(game.getInfluenceList_NoLeague(id),
                     [owners = neighboursOf(power)](const Influence& one) {
                         return owners.contains(one.InfluenceID);
                     });
    case Counterparts::HigherRanks:
        return which(lords(strangers(game.getInfluenceList_Other(id), power)), [&](const Influence& one) {
            return one.CultureID != power.CultureID || (one.level() > 0 && power.level() > one.level());
        });
    case Counterparts::Promotable:
        return which(lords(game.getInfluenceList_Other(id)),
                     [&](const Influence& one) { return power.level() > 0 && one.level() > 5; });
    case Counterparts::SameCulture:
        return lords(strangers(game.getInfluenceList_Culture(power.CultureID), power));
    case Counterparts::Partners:
        if (!place) return {};
        return which(strangers(game.getInfluenceList_League(place->InfluenceID), *place->getInfluence()),
                     [&](const Influence& one) {
                         return power.getLeagueFriendly(one.InfluenceID) < 50 &&
                                !power.isEnemyWithInfluence(one.InfluenceID);
                     });
    }
    return {};
}
