#include "core/GlobalConstant.h"
#include "data/StoryInfo.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include "data/Lookup.h"
#include "data/codes/People.h"
#include "model/hero/SpecialSkills.h"
#include <algorithm>

void Hero::dealData() {
    auto bounded = [](int ability) { return std::clamp(ability, MIN_HERO_PROPERTY, MAX_HERO_PROPERTY); };
    const bool isWell = !StatusID || StatusID == condition::Well;
    for (int i = 0; i < 4; ++i) {
        int &now = this->*abilities[i], &lost = this->*lostAbilities[i];
        // What office and treasures lift above the limit waits beside the ability until they are taken back.
        const int above = now + lost - MAX_HERO_PROPERTY,
                  kept = above > 0 ? std::clamp(bonusOf(*this, abilities[i]), 0, above) : 0;
        const int healthy = bounded(now + lost) + kept;
        now = bounded(isWell ? healthy : now), lost = healthy - now;
    }
    Honor = IdentityID == identity::Ruler ? MAX_HERO_HONOR : std::clamp(Honor, 0, MAX_HERO_HONOR);
    // Affinities lie on a ring; nothing moves them by more than one turn.
    if (Friendly > MAX_FRIENDLY) Friendly -= MAX_FRIENDLY;
    else if (Friendly < 0) Friendly += MAX_FRIENDLY;
    ArmyCount = std::max(ArmyCount, 0), Income = std::max(Income, 0), Credit = std::max(Credit, 0);
    for (auto skill : specialSkills) this->*skill = std::max(this->*skill, 0);

    Attack = (Control + Power * 3) / 2;
    Fighting = Control + Intelligence + Power;
    Defense = (Control + Knowledge) / 4 + Power;
    Agility = Power * 2 + Intelligence;
    Skill = (Power + Knowledge) * 3 / 2;
    Spirit = (Intelligence + Knowledge) * 3 / 2;

    isChengXiang = Control >= 105 && Intelligence >= 80;
    isJunShi = Control >= 70 && Intelligence >= 105;
    isTongShuai = Control >= 105 && Power >= 90;
    isJiangJun = Control >= 90 && Power >= 105;
    isXianRen = Intelligence >= 95 && Knowledge >= 90;
    isDiShi = Intelligence >= 105 && Knowledge >= 100;
    isXiaKe = Power >= 110 && Knowledge >= 70;
    isNengJiang = Power >= 90 && Knowledge >= 90;
    story().changed(*this);
}

bool Hero::addHero() {
    if (!GlobalConstant::dataStoryInfo) return false;
    HeroID.clear();
    Hero* filed = story().addHero(*this);
    filed->dealData();
    HeroID = filed->HeroID;
    return true;
}
bool Hero::isNewHero() const { return HeroID.text().starts_with('N'); }

Influence* Hero::getInfluence() const { return ::getInfluence(InfluenceID); }
City* Hero::getPosition() const { return getCity(Position); }

void Hero::setInfluence(InfluenceId power) {
    InfluenceID = power;
    dealData();
    if (power) setItem2Influence(power);
    else removeAllItem();
}

bool Hero::isGetPosition() const { return story().config().StoryOpenning.markedHeroes.has(HeroID); }
void Hero::setGetPosition(bool mark) {
    auto& marked = story().config().StoryOpenning.markedHeroes;
    if (mark) marked.add(HeroID);
    else marked.remove(HeroID);
}
