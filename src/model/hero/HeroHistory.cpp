#include "core/GlobalConstant.h"
#include "core/Json.h"
#include "data/StoryInfo.h"
#include "model/hero/Hero.h"
#include "data/Lookup.h"
#include <nlohmann/json.hpp>

// His biography. Nothing is written while no game runs.

static StoryInfo* game() { return GlobalConstant::dataStoryInfo; }

bool Hero::setHistory(int round, const std::string& text) {
    if (game()) game()->addHeroHistory(HeroID, round, text);
    return game();
}
bool Hero::setHistory2Influence(int round, const std::string& portrait, const std::string& power) {
    if (!game()) return false;
    Json description = decodeJSON(portrait);
    const bool layered =
        description.is_object() && description.contains("thumb") && description["thumb"].is_array();
    game()->addHeroHistory2Influence(HeroID, round, layered ? encodeJSON(description["thumb"]) : "[]", power);
    return true;
}
bool Hero::setHistory2Offical(int round, const std::string& power, const std::string& post) {
    if (game()) game()->addHeroHistory2Offical(HeroID, round, power, post);
    return game();
}
bool Hero::setHistory2City(LookId look) {
    if (!game() || !look) return false;
    game()->addHeroHistory2City(HeroID, look);
    return true;
}
bool Hero::setHistory2Skill(SkillId skill, int kills) {
    if (!game() || !skill) return false;
    game()->addHeroHistory2Skill(HeroID, skill, kills);
    return true;
}
bool Hero::setHistory2TerminalInfluence(int round, const std::string& text, const std::string& power) {
    if (!game()) return false;
    for (auto& event : game()->getHeroHistory(HeroID).history)
        if (event.round == round && event.content == text) return false;
    game()->addHeroHistory2TerminalInfluence(HeroID, round, text, power);
    return true;
}

static bool count(HeroId hero, int n, void (StoryInfo::*add)(HeroId, int)) {
    if (game()) (game()->*add)(hero, n);
    return game();
}
bool Hero::setHistory2BattleDays(int n) { return count(HeroID, n, &StoryInfo::addHeroHistory2BattleDays); }
bool Hero::setHistory2AnnihiationArmy(int n) {
    return count(HeroID, n, &StoryInfo::addHeroHistory2AnnihiationArmy);
}
bool Hero::setHistory2AnnihiationCity(int n) {
    return count(HeroID, n, &StoryInfo::addHeroHistory2AnnihiationCity);
}
bool Hero::setHistory2BeAnnihiation(int n) {
    return count(HeroID, n, &StoryInfo::addHeroHistory2BeAnnihiation);
}
bool Hero::setHistory2RetreatCount(int n) {
    return count(HeroID, n, &StoryInfo::addHeroHistory2RetreatCount);
}
