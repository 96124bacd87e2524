#include "core/GlobalConstant.h"
#include "core/Numbers.h"
#include "core/Random.h"
#include "data/StoryInfo.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include "data/Lookup.h"
#include "data/codes/People.h"
#include "model/hero/SpecialSkills.h"
#include "model/influence/Shelter.h"
#include "model/world/World.h"
#include <algorithm>
#include <array>

/// Wounds and high spirits change the abilities while they last.
struct Condition {
    const char* code;
    double factor;
    int bonus;
    const char* next; ///< what it becomes by the next round
};
static const Condition& conditionOf(HeroStatusId id) {
    static constexpr Condition conditions[] = {{"S1", 0.2, 0, ""}, // until somebody heals him
                                               {"S2", 0.4, 0, "S3"},
                                               {"S3", 0.8, 0, "S4"},
                                               {"S5", 1, 10, "S4"},
                                               {"S6", 1, 20, "S5"}};
    static constexpr Condition normal{"S4", 1, 0, ""};
    if (id != condition::Well)
        for (auto& c : conditions)
            if (id == c.code) return c;
    return normal;
}

/// What he can when he is well. Games of earlier days kept only what the condition has left.
static std::array<int, 4> healthyAbilities(const Hero& h) {
    const Condition& now = conditionOf(h.StatusID);
    const bool kept = std::ranges::any_of(lostAbilities, [&](auto lost) { return h.*lost != 0; });
    std::array<int, 4> healthy;
    for (int i = 0; i < 4; ++i)
        healthy[i] =
            kept ? h.*abilities[i] + h.*lostAbilities[i] : cut((h.*abilities[i] - now.bonus) / now.factor);
    return healthy;
}

/// Nothing in the game calls it.
void Hero::recoverHeroStatus() {
    const auto healthy = healthyAbilities(*this);
    for (int i = 0; i < 4; ++i) this->*abilities[i] = healthy[i], this->*lostAbilities[i] = 0;
    StatusID = condition::Well;
}

bool Hero::setStatus(HeroStatusId id) {
    if (id == StatusID) return true;
    const Condition& then = conditionOf(id);
    const auto healthy = healthyAbilities(*this);
    auto changed = [&](int ability) { return cut(ability * then.factor) + then.bonus; };
    if (std::ranges::any_of(healthy, [&](int ability) {
            return changed(std::min(ability, MAX_HERO_PROPERTY)) > MAX_HERO_PROPERTY;
        }))
        return false;
    for (int i = 0; i < 4; ++i) {
        this->*abilities[i] = changed(healthy[i]);
        this->*lostAbilities[i] = healthy[i] - this->*abilities[i];
    }
    StatusID = id;
    dealData();
    return true;
}

void Hero::refreshHeroStatus() {
    if (IdentityID == identity::Free && Honor > 0) Honor = 0, dealData();
    if (!StatusID || StatusID == condition::Well) return;
    if (GlobalConstant::world && GlobalConstant::world->objHeroStatus.contains(HeroID)) return;
    if (const char* next = conditionOf(StatusID).next; *next) setStatus(HeroStatusId(next));
}

/// Whose power is gone is nobody's man; captives and a dethroned king stay what they are.
void Hero::checkNormal() {
    if (HealthyID != health::Adult || isShow <= 0 || getInfluence()) return;
    const bool held = IdentityID == identity::Captive || IdentityID == identity::PastEmperor;
    const bool carries = BingShu || BingQi || JingShu || ShiShu || WuPin1 || WuPin2;
    if (!InfluenceID && (held || (IdentityID == identity::Free && ArmyCount == 0 && Income == 0 && !carries)))
        return;
    if (!held) IdentityID = identity::Free;
    ArmyCount = Income = 0;
    setInfluence({});
}

void Hero::checkHeroPosition() {
    if (!InfluenceID || !Position || IdentityID == identity::Captive || IdentityID == identity::PastEmperor)
        return;
    City* here = getPosition();
    if (here && here->InfluenceID == InfluenceID) return;
    if (Influence* power = getInfluence()) {
        if (const City* home = shelterFor(*this, here)) {
            Position = home->CityID;
            dealData();
        } else if (power->isTerminal(power->LeaderID == HeroID)) power->setInfluenceTerminal();
        return;
    }
    clearOffical2();
    if (here) return;
    if (auto place = randomOf(story().getNormalCityList())) {
        Position = (*place)->CityID;
        dealData();
    }
}
