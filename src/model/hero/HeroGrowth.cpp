#include "core/GlobalConstant.h"
#include "core/Numbers.h"
#include "core/Random.h"
#include "data/StoryInfo.h"
#include "model/army/Army.h"
#include "model/hero/Hero.h"
#include "data/Lookup.h"
#include "model/hero/SpecialSkills.h"
#include "model/world/World.h"
#include <algorithm>
#include <array>

bool Hero::setHeroAction(bool acted) {
    isAction = acted;
    return story().getHero(HeroID) == this;
}

void Hero::updateHeroExperience(Ability ability, int points, bool show) {
    static constexpr int HeroFields::*experience[] = {
        &HeroFields::ControlExperience, &HeroFields::PowerExperience, &HeroFields::IntelligenceExperience,
        &HeroFields::KnowledgeExperience};
    if (int i = int(ability) - 1; i >= 0 && i < 4) this->*experience[i] = sum(this->*experience[i], points);
    Credit = sum(Credit, cut(std::ceil(points / 10.0)));
    updateHeroProperty(show);
}
void Hero::updateHeroProperty(bool show) {
    std::string risen;
    auto rise = [&](int& experience, int& ability, const char* name) {
        if (experience < UPDATE_PROPERTY) return;
        experience %= UPDATE_PROPERTY;
        ++ability;
        (risen += name) += "升级 +1! ";
    };
    rise(ControlExperience, Control, "统帅"), rise(PowerExperience, Power, "武艺");
    rise(IntelligenceExperience, Intelligence, "智谋"), rise(KnowledgeExperience, Knowledge, "学识");
    if (!risen.empty() && show && GlobalConstant::isPlayer(InfluenceID) && GlobalConstant::myActionStatus &&
        GlobalConstant::world)
        GlobalConstant::world->addInformationItem(inYellow(getFullName()) + risen, std::nullopt, InfluenceID);
    dealData();
}

void Hero::updateHeroHonor(int amount) {
    Honor = sum(Honor, amount);
    dealData();
}
void Hero::setCredit(int amount) {
    if (amount == 0) return;
    Credit = std::max(0, sum(Credit, amount));
    ArmyCount = getArmyCount();
    dealData();
}

/// What a year of life does to command, fighting, wit and learning, by gift and age.
void Hero::updateByGenius() {
    using Change = std::array<int, 4>;
    static constexpr Change none{0, 0, 0, 0}, all{1, 1, 1, 1}, mind{0, 0, 1, 1}, prime{2, 2, 1, 1},
        tired{-1, -1, 0, 0}, wise{-1, -1, 1, 1}, frail{-2, -2, 0, 0}, learned{-1, -1, 0, 1},
        old{-1, -1, -1, -1}, scholar{0, 0, 0, 1}, fighter{1, 1, 0, 0};
    static constexpr Change byGift[5][6] = {// from 15, 26, 36, 46, 56 and 66 years on
                                            {prime, all, mind, wise, frail, old},
                                            {all, all, mind, mind, tired, old},
                                            {fighter, all, all, mind, tired, tired},
                                            {none, all, all, all, learned, tired},
                                            {none, none, prime, all, scholar, none}};
    if (randomReal() <= 0.8) return;
    const std::string& gift = GiftID.text();
    const int age = getHeroAge(), g = gift.size() == 2 && gift[0] == 'G' ? gift[1] - '1' : -1;
    if (age < 15 || g < 0 || g > 4) return;
    const Change& change = byGift[g][std::clamp((age - 16) / 10, 0, 5)];
    for (int i = 0; i < 4; ++i) this->*abilities[i] += change[i];
    dealData();
}
