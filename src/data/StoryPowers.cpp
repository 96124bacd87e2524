#include "data/Lists.h"
#include "data/codes/Powers.h"
#include "data/rules/Rules.h"
#include <algorithm>
#include <unordered_set>

static bool isThere(const Influence& power) { return power.isShow > 0; }

Influences StoryInfo::getAllInfluenceList() const { return all(tInfluence); }
Influences StoryInfo::getInfluenceList() const { return which(tInfluence, isThere); }
Influence* StoryInfo::getInfluenceInfo(InfluenceId power) const { return tInfluence.find(power); }
Influence* StoryInfo::getInfluenceToShow(InfluenceId id) const {
    Influence* power = tInfluence.find(id);
    return power && isThere(*power) ? power : nullptr;
}
Influences StoryInfo::getKingdom(CultureId culture) const {
    return which(tInfluence,
                 [=](Influence& p) { return p.StyleID == rank::Emperor && p.CultureID == culture; });
}
Influences StoryInfo::getInfluenceList_Culture(CultureId culture) const {
    return which(tInfluence, [=](Influence& p) { return isThere(p) && p.CultureID == culture; });
}
Influences StoryInfo::getInfluenceList_Other(InfluenceId power) const {
    return which(tInfluence, [=](Influence& p) { return isThere(p) && p.InfluenceID != power; });
}

// Relations

static constexpr int strangers = 49; ///< friendliness of two that never had to do with each other

/// Is this power the superior side of the bond?
static bool leads(const LeagueRow& relation, InfluenceId power) {
    return (relation.Attached == 1 && relation.InfluenceID1 == power) ||
           (relation.Attached == 2 && relation.InfluenceID2 == power);
}

/// Does the bond that was filed with this lord still stand?
static bool isCorpsOf(const StoryInfo& story, InfluenceId power, InfluenceId lord) {
    const LeagueRow* bond = story.tInfluenceLeague.find({power, lord});
    return bond && bond->isLeague == 3 && leads(*bond, lord);
}
InfluenceId StoryInfo::headOf(InfluenceId power) const {
    for (std::size_t above = 0; above < lists->corps.size(); ++above) { // a corps may have corps of its own
        const auto bond = std::ranges::find_if(lists->corps, [&](auto& one) {
            return one.first == power && isCorpsOf(*this, power, one.second);
        });
        if (bond == lists->corps.end()) break;
        power = bond->second;
    }
    return power;
}
bool StoryInfo::isOneHouse(InfluenceId one, InfluenceId other) const {
    return one && other && headOf(one) == headOf(other);
}

/// Peace and war are made by the lords, for their corps too; where the lords have none, a corps may fight
/// whom it likes without drawing its lord in.
const LeagueRow* StoryInfo::stance(InfluenceId one, InfluenceId other) const {
    static const LeagueRow none{.Friendly = strangers}, friends{.Friendly = 100, .isLeague = 1};
    if (!one || !other || one == other) return nullptr;
    const LeagueRow* relation = tInfluenceLeague.find({one, other});
    if (const InfluenceId head = headOf(one), others = headOf(other); head != one || others != other) {
        if (head == others) return relation && relation->isLeague == 3 ? relation : &friends;
        if (const LeagueRow* lords = tInfluenceLeague.find({head, others}); lords && lords->isLeague)
            return lords->isLeague > 1 ? &friends : lords; // nobody but the lord himself is a vassal
    }
    return relation ? relation : &none;
}
LeagueRow* StoryInfo::getInfluenceLeague(InfluenceId one, InfluenceId other) {
    if (!one || !other || one == other) return nullptr;
    if (LeagueRow* relation = tInfluenceLeague.find({one, other})) return relation;
    auto relation = std::make_unique<LeagueRow>();
    relation->ID = one.text() + other.text();
    relation->InfluenceID1 = one;
    relation->InfluenceID2 = other;
    relation->Friendly = strangers;
    return &tInfluenceLeague.add({one, other}, std::move(relation));
}
/// Nothing in the game calls it.
std::vector<LeagueRow*> StoryInfo::getInfluenceLeagueList() const { return all(tInfluenceLeague); }

/// Shown powers whose relation to this one passes; `unrelated` decides where there can be none.
template <class Test>
static Influences related(const StoryInfo& story, InfluenceId power, bool unrelated, Test test) {
    return which(story.tInfluence, [&](Influence& other) {
        if (!isThere(other) || other.InfluenceID == power) return false;
        const LeagueRow* relation = story.stance(other.InfluenceID, power);
        return relation ? test(*relation) : unrelated;
    });
}
Influences StoryInfo::getInfluenceList_OtherWithoutAttachedAndCorps(InfluenceId power) const {
    return related(*this, power, true, [](const LeagueRow& r) { return r.isLeague <= 1; });
}
Influences StoryInfo::getInfluenceList_NoLeague(InfluenceId power) const {
    return related(*this, power, true, [](const LeagueRow& r) { return r.isLeague <= 0; });
}
Influences StoryInfo::getInfluenceList_Enemy(InfluenceId power) const {
    return related(*this, power, true, [](const LeagueRow& r) { return r.isLeague < 0; });
}
Influences StoryInfo::getInfluenceList_League(InfluenceId power) const {
    return related(*this, power, false, [](const LeagueRow& r) { return r.isLeague > 0; });
}
Influences StoryInfo::getInfluenceList_Simple(InfluenceId power) const {
    return related(*this, power, false, [](const LeagueRow& r) { return r.isLeague == 0; });
}
Influences StoryInfo::getInfluenceList_Attach(InfluenceId power) const {
    return related(*this, power, false,
                   [=](const LeagueRow& r) { return r.isLeague == 2 && leads(r, power); });
}
Influences StoryInfo::getInfluenceList_Attached(InfluenceId power) const {
    return related(*this, power, false,
                   [=](const LeagueRow& r) { return r.isLeague == 2 && r.Attached && !leads(r, power); });
}
std::vector<InfluenceId> StoryInfo::getInfluenceCorpsList(InfluenceId power) const {
    std::vector<InfluenceId> result;
    for (LeagueRow& r : tInfluenceLeague)
        if (r.isLeague == 3 && leads(r, power))
            result.push_back(r.InfluenceID1 == power ? r.InfluenceID2 : r.InfluenceID1);
    return result;
}

bool StoryInfo::updateInfluenceLeague(LeagueRow* relation, int state, int beginRound, int rounds) {
    if (!relation) return false;
    relation->isLeague = state;
    relation->BeginRound = beginRound;
    relation->Rounds = rounds;
    return true;
}
static InfluenceId inferior(const LeagueRow& relation, InfluenceId superior) {
    return relation.InfluenceID1 == superior ? relation.InfluenceID2 : relation.InfluenceID1;
}
static bool bind(LeagueRow* relation, int state, InfluenceId superior, bool on) {
    if (!relation) return false;
    relation->isLeague = on ? state : 0;
    if (!on) relation->Attached = 0;
    else if (relation->InfluenceID1 == superior) relation->Attached = 1;
    else if (relation->InfluenceID2 == superior) relation->Attached = 2;
    return true;
}
bool StoryInfo::updateInfluenceLeagueAttached(LeagueRow* relation, InfluenceId overlord, bool attach) {
    return bind(relation, 2, overlord, attach);
}
bool StoryInfo::updateInfluenceLeagueCorps(LeagueRow* relation, InfluenceId master, bool on) {
    if (relation && on) {
        const InfluenceId corps = inferior(*relation, master);
        std::erase_if(lists->corps, [&](auto& one) { return one.first == corps; });
        lists->corps.push_back({corps, master});
    }
    return bind(relation, 3, master, on);
}
bool StoryInfo::updateInfluenceLeagueFriendly(LeagueRow* relation, int value) {
    if (relation) relation->Friendly = std::clamp(value, 0, 100);
    return relation;
}
void StoryInfo::clearInfluenceLeague(InfluenceId power) {
    for (LeagueRow& r : tInfluenceLeague)
        if (r.InfluenceID1 == power || r.InfluenceID2 == power)
            tInfluenceLeague.remove({r.InfluenceID1, r.InfluenceID2});
}

// Posts and regions

std::vector<const OfficeRow*> StoryInfo::getInfluenceConfermentList(InfluenceId id) const {
    std::vector<const OfficeRow*> result;
    const Influence* power = getInfluenceInfo(id);
    if (!power) return result;
    std::unordered_set<OfficeId> held;
    for (Hero* hero : lists->heroesOf(id))
        if (hero->OfficalID) held.insert(hero->OfficalID);
    for (auto& post : rules().tInfluenceOffical)
        if (post.StyleID.has(power->StyleID) && !held.contains(post.ID)) result.push_back(&post);
    return result;
}
std::vector<const OfficeRow*> StoryInfo::getInfluenceAllConfermentList(InfluenceId id,
                                                                       const std::vector<int>& types) const {
    std::vector<const OfficeRow*> result;
    if (const Influence* power = getInfluenceInfo(id))
        for (auto& post : rules().tInfluenceOffical)
            if (post.StyleID.has(power->StyleID) &&
                std::find(types.begin(), types.end(), post.Type) != types.end())
                result.push_back(&post);
    return result;
}
bool StoryInfo::isOwnAreaByInfluence(AreaId area, InfluenceId power) const {
    if (!power || tCity.empty()) return false;
    for (City* city : lists->cities.under(Lists::cityArea, area.key()))
        if (city->InfluenceID != power && ::isMatchCityLook(city->LookID, PlaceKind::AnyCity)) return false;
    return true;
}
