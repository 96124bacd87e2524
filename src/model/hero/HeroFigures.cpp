#include "core/Numbers.h"
#include "data/StoryInfo.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include "data/Lookup.h"
#include "data/codes/People.h"
#include "data/rules/RulesHero.h"
#include "model/hero/SpecialSkills.h"
#include <algorithm>

int Hero::getHeroAge() const {
    return ((HealthyID == health::Dead ? DeathRound : story().nGameRounds) - BirthRound) / 36;
}
/// Nothing in the game calls it.
int Hero::getHeroLongevity() const { return (DeathRound - BirthRound) / 36; }

// Pay: what merit, gifts and service are worth, less what the house pays for its food.

double Hero::getTotalIncome() const {
    return std::max(0.0, double(Income) + getCreditIncome() + getAblityIncome() + getExperienceIncome() -
                             getFamilyIncome());
}
int Hero::getCreditIncome() const { return Credit / 3; }
int Hero::getFamilyIncome() const {
    Influence* power = getInfluence();
    return power && power->FoodPrice > 0 ? cut(double(Income) * power->FoodPrice * 0.01) : 0;
}
int Hero::getAblityIncome() const {
    int income = 0;
    for (auto ability : abilities)
        if (int above = this->*ability - 100; above > 0) income += above * above;
    return income;
}
int Hero::getExperienceIncome() const {
    return cut((double(BuBing) + QiBing + GongNu + QiShe + ShuiBing + GongCheng + MouLue + GongYi) / 4);
}

/// Nothing in the game calls it.
int Hero::getFamilyFriendly() const {
    auto* clan = story().getFamily(FamilyID);
    return clan ? clan->Friendly : 0;
}
int Hero::getFriendlyDValue(const Hero* other) const {
    if (!other) return 0;
    int apart = std::abs(Friendly - other->Friendly);
    return apart <= 500 ? apart : std::abs(apart - MAX_FRIENDLY);
}
