#include "kit/Dialogue.h"
#include "core/GlobalConstant.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "data/codes/People.h"
#include "data/codes/Powers.h"
#include "data/rules/RulesHero.h"
#include "kit/Alerts.h"
#include "kit/Music.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"

std::string getHeroDialog(const Hero* hero, const std::string& scene, const std::string& fallback) {
    const StoryInfo* game = GlobalConstant::dataStoryInfo;
    if (!hero || !game || scene.empty()) return fallback;
    auto lines = game->getHeroDialog2(scene, hero->HeroID);
    RuleLookups::Speaker kind{hero->IdentityID == identity::Ruler,
                              hero->IdentityID == identity::Consort,
                              hero->Sex,
                              hero->PersonalityID,
                              hero->AmbitionID,
                              hero->QualityID,
                              hero->CultureID};
    if (lines.empty()) lines = game->getHeroDialog(scene, kind);
    if (lines.empty()) {
        kind.culture = culture::Han; // who has no words of his own people speaks like the Han
        lines = game->getHeroDialog(scene, kind);
    }
    if (lines.empty()) return fallback;
    const auto& line = *lines.front(); // they come in random order
    const std::string& voice = hero->getHeroAge() < 30 ? line.ChildVoice : line.AdultVoice;
    if (!voice.empty()) setGameVoiceByURL(voice);
    return line.Content.empty() ? fallback : line.Content;
}

void getHeroFeedback(const Hero* hero, const std::string& scene, const std::string& fallback,
                     std::function<void()> then, const std::string& suffix) {
    showAlert(getHeroDialog(hero, scene, fallback) + suffix, hero, std::move(then));
}

const Hero* whoAnswers(HeroId officer) {
    const Hero* hero = getHero(officer);
    const Influence* power = getInfluence(GlobalConstant::InfluenceID);
    return power && power->LeaderID == officer ? nullptr : hero;
}
