#include "core/Distance.h"
#include "core/Numbers.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include <algorithm>
#include <unordered_map>

/// Whom he holds for what. Each person keeps his own view of the others: nothing here writes the other side.

struct RelationKind {
    const char* name;
    double attack; ///< what it does to two who fight in one army
};
static const RelationKind& kindOf(Relation kind) {
    static constexpr RelationKind kinds[relationCount] = {
        {"恩人", 1.15}, {"师表", 1.08}, {"伯乐", 1.04}, {"结义", 1.2},  {"挚友", 1.02}, {"门生", 1.05},
        {"上司", 1},    {"亲信", 1.1},  {"同僚", 1},    {"避让", 0.95}, {"争执", 0.9},  {"异己", 0.98},
        {"政敌", 0.99}, {"死敌", 0.85}, {"宿敌", 0.75}, {"家仇", 0.72}, {"世仇", 0.64}};
    return kinds[int(kind) - 1];
}
static bool isFriendly(int kind) { return kind < int(Relation::colleague); }
static bool isHostile(int kind) { return kind > int(Relation::colleague); }

const char* Hero::getRelationName(Relation kind) { return kindOf(kind).name; }
int Hero::getRelationValue(Relation kind) { return int(Relation::colleague) - int(kind); }

void Hero::addRelation(Relation kind, HeroId other) {
    if (!other || other == HeroID) return;
    auto& list = ExtraContent.related(kind);
    if (std::find(list.begin(), list.end(), other) == list.end()) list.push_back(other);
}

/// Calls `use(kind, id)` for everybody whom he knows, the closest first.
template <class Use> static void eachRelation(const Hero& h, Use use) {
    for (int kind = 1; kind <= relationCount; ++kind)
        for (HeroId id : h.ExtraContent.related(Relation(kind))) use(Relation(kind), id);
}

std::vector<Relation> Hero::getHeroRelation2ExtraContent(HeroId other) const {
    std::vector<Relation> kinds;
    eachRelation(*this, [&](Relation kind, HeroId id) {
        if (id == other) kinds.push_back(kind);
    });
    return kinds;
}
/// Nothing in the game calls it.
int Hero::getHeroRelationTotalValue2ExtraContent() const {
    int total = 0;
    eachRelation(*this, [&](Relation kind, HeroId) { total += getRelationValue(kind); });
    return total;
}

// The people of his own power

static double weightOf(const Hero& h) { return double(h.getMinCredit2Offical()) + h.Credit; }

/// Nothing in the game calls it.
std::vector<HeroId> Hero::getTotalRelation2Hero() const {
    std::vector<HeroId> friends;
    eachRelation(*this, [&](Relation kind, HeroId id) {
        Hero* other = getHero(id);
        if (isFriendly(int(kind)) && other && other->InfluenceID == InfluenceID &&
            std::find(friends.begin(), friends.end(), id) == friends.end())
            friends.push_back(id);
    });
    return friends;
}
/// Nothing in the game calls it.
double Hero::getTotalHeroRelationValue() const {
    double total = 0;
    eachRelation(*this, [&](Relation kind, HeroId id) {
        Hero* other = isFriendly(int(kind)) ? getHero(id) : nullptr;
        if (other && other->InfluenceID == InfluenceID)
            total += getMathSQRT(weightOf(*other)) * getRelationValue(kind) / 10;
    });
    return std::floor(total);
}
/// Nothing in the game calls it.
Hero::Bond Hero::getAgainstHeroRelation() const {
    Bond worst;
    for (int kind = relationCount; isHostile(kind) && !worst.hero; --kind)
        for (HeroId id : ExtraContent.related(Relation(kind))) {
            Hero* other = getHero(id);
            if (!other || other->InfluenceID != InfluenceID) continue;
            double value = weightOf(*other) * getRelationValue(Relation(kind));
            if (worst.value == 0 || value < worst.value) worst = {other, value};
        }
    return worst;
}

std::vector<Hero*> Hero::getRelationHeros(int mode) {
    Heroes others;
    for (int kind = 1; kind <= relationCount; ++kind) {
        if (mode != 0 && !(mode == 1 && isFriendly(kind)) && !(mode == 2 && isHostile(kind))) continue;
        // Who has left the game is forgotten when somebody asks for him.
        std::erase_if(ExtraContent.related(Relation(kind)), [&](HeroId id) {
            Hero* other = getHero(id);
            if (other && std::find(others.begin(), others.end(), other) == others.end())
                others.push_back(other);
            return !other;
        });
    }
    return others;
}

// Closeness

int Hero::getCloseValue(const Hero& other) const {
    int value = 0;
    eachRelation(*this, [&](Relation kind, HeroId id) {
        if (id == other.HeroID) value += getRelationValue(kind);
    });
    eachRelation(other, [&](Relation kind, HeroId id) {
        if (id == HeroID) value += getRelationValue(kind);
    });
    return value;
}

/// Parents, brothers and sisters, children, and whom he is married to.
static Heroes familyOf(const Hero& h) {
    const bool man = h.Sex == "男";
    Heroes all{getHero(h.ParentID), getHero(h.MotherID)};
    for (auto& some : {story().getHeroBrother(h.ParentID),
                       man ? story().getHeroBrother(h.HeroID) : story().getHeroBrotherByMother(h.HeroID),
                       man ? story().getHeroWife(h.HeroID) : story().getHeroHusband(h.HeroID)})
        all.insert(all.end(), some.begin(), some.end());
    std::erase(all, nullptr);
    return all;
}

void Hero::resent(HeroId whom, std::optional<Relation> friendsAs, std::optional<Relation> familyAs,
                  const City* friendsIn) {
    if (friendsAs)
        for (Hero* one : friendsIn ? friendsIn->getCityOffical() : getRelationHeros())
            if (one != this && one->getCloseValue(*this) > (friendsIn ? 4 : 3))
                one->addRelation(*friendsAs, whom);
    if (!familyAs) return;
    for (Hero* one : familyOf(*this)) one->addRelation(*familyAs, whom);
}

void Hero::meetOfficials(const City& city) {
    for (Hero* official : city.getCityOffical()) {
        if (official == this || !getHeroRelation2ExtraContent(official->HeroID).empty()) continue;
        auto relate = [&](Relation his, Relation mine) {
            official->addRelation(his, HeroID);
            addRelation(mine, official->HeroID);
        };
        const int gap = getFriendlyDValue(official), older = getHeroAge() - official->getHeroAge();
        if (gap > 400) relate(Relation::dissident, Relation::political_enemy);
        else if (gap > 200) relate(Relation::disagreement, Relation::avoidance);
        else if (gap < 10 && older >= 10 && older < 30) relate(Relation::leader, Relation::subordinate);
        else if (gap < 10 && std::abs(older) <= 5) relate(Relation::friend_, Relation::friend_);
    }
}

/// Everybody knows a ruler, so chains through him multiply: a search only follows those from whom the other
/// can still be reached.
struct ChainSearch {
    HeroId target;
    std::size_t longest;                           ///< persons in a chain, both ends included
    std::unordered_map<HeroId, std::size_t> steps; ///< from a person to the target, by the shortest way
    std::unordered_map<HeroId, std::vector<HeroId>> knows;
    std::vector<Hero::Chain> found;

    ChainSearch(HeroId target, int depth) : target(target), longest(std::size_t(depth) + 1) {
        std::unordered_map<HeroId, std::vector<HeroId>> knownBy;
        for (const Hero& one : story().tHero)
            eachRelation(one, [&](Relation, HeroId id) { knownBy[id].push_back(one.HeroID); });
        std::vector<HeroId> edge{target};
        for (std::size_t step = 1; step < longest; ++step)
            for (HeroId id : std::exchange(edge, {}))
                for (HeroId one : knownBy[id])
                    if (one != target && steps.try_emplace(one, step).second) edge.push_back(one);
    }
    void follow(Hero::Chain& path) {
        const HeroId last = path.back();
        const auto left = steps.find(last);
        if (left == steps.end() || path.size() + left->second > longest) return;
        if (left->second == 1) {
            found.push_back(path);
            found.back().push_back(target);
            return;
        }
        auto [entry, isNew] = knows.try_emplace(last);
        if (isNew)
            for (const Hero* next : getHero(last)->getRelationHeros()) entry->second.push_back(next->HeroID);
        const std::vector<HeroId>& others = entry->second;
        for (HeroId next : others) {
            if (std::find(path.begin(), path.end(), next) != path.end()) continue;
            path.push_back(next);
            follow(path);
            path.pop_back();
        }
    }
};
std::vector<Hero::Chain> Hero::getHeroRelation(HeroId target, int depth) {
    ChainSearch search(target, depth);
    Chain path{HeroID};
    search.follow(path);
    return std::move(search.found);
}
int Hero::getCloseValue2HeroRelation(const Hero& other, int depth) {
    auto chains = getHeroRelation(other.HeroID, depth);
    auto longest =
        std::max_element(chains.begin(), chains.end(), [](auto& a, auto& b) { return a.size() < b.size(); });
    if (longest == chains.end()) return 0;
    int total = 0;
    const Hero* before = nullptr;
    for (int i = 0; i < std::min(int(longest->size()), 5); ++i)
        if (const Hero* next = getHero((*longest)[std::size_t(i)])) {
            if (before) total = cut(total + double(before->getCloseValue(*next)) / i);
            before = next;
        }
    return total;
}

double Hero::getAttackAmplification2Relation(const Hero& other) const {
    double factor = 1;
    eachRelation(*this, [&](Relation kind, HeroId id) {
        if (id == other.HeroID) factor *= kindOf(kind).attack;
    });
    return factor;
}
