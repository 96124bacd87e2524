#include "model/family/EveningOrder.h"
#include "core/Numbers.h"
#include "core/Random.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "data/Which.h"
#include "data/codes/People.h"
#include "data/rules/RulesHero.h"
#include "model/city/City.h"
#include "model/family/Household.h"
#include "model/hero/Hero.h"
#include <algorithm>

EveningOrder EveningOrder::proposal(const City& city) { return {city.CityID}; }

std::vector<Hero*> EveningOrder::consorts(const City& city) {
    const Hero* ruler = rulerOf(city);
    if (!ruler) return {};
    return which(story().getHeroWife(ruler->HeroID), [&](const Hero& wife) {
        return wife.isShow > 0 && wife.HealthyID != health::Dead && wife.IdentityID != identity::Captive &&
               wife.InfluenceID == ruler->InfluenceID;
    });
}

std::string EveningOrder::refusal() const {
    const City* place = getCity(city);
    if (!place) return "此地不归我方管辖。";
    if (std::string why = rulerTakesNoWife(*place); !why.empty()) return why;
    const auto offered = consorts(*place);
    if (offered.empty()) return "陛下尚无妃嫔，可先娶妻纳妾。";
    return std::find(offered.begin(), offered.end(), getHero(consort)) == offered.end() ? "请选择妃子！" : "";
}

static bool mayBear(const Hero& woman) {
    const int age = woman.getHeroAge();
    return age >= 18 && age <= 45 && woman.getHeroChildren_Mother().size() < 3;
}

Outcome EveningOrder::carryOut() {
    if (std::string why = refusal(); !why.empty()) return refused(why);
    Hero &ruler = *rulerOf(*getCity(city)), &wife = *getHero(consort);
    scene = {ruler.HeroID, consort};
    if (const auto evenings = story().getHeroWifeDialogByRandom(); !evenings.empty()) {
        const auto& evening = *evenings.front();
        scene.text = evening.Dialog;
        auto learn = [&](int HeroFields::*experience, int points, const char* name) {
            if (!points) return;
            ruler.*experience = sum(ruler.*experience, points);
            scene.changes.push_back({std::string(name) + "经验", std::to_string(ruler.*experience),
                                     (points > 0 ? "+" : "") + std::to_string(points), points > 0});
        };
        learn(&HeroFields::ControlExperience, evening.ControlExperience, "统帅");
        learn(&HeroFields::PowerExperience, evening.PowerExperience, "武艺");
        learn(&HeroFields::IntelligenceExperience, evening.IntelligenceExperience, "智谋");
        learn(&HeroFields::KnowledgeExperience, evening.KnowledgeExperience, "学识");
    }
    ruler.setHeroAction(true), wife.setHeroAction(true);
    ruler.dealData(), wife.dealData();
    if (mayBear(wife) && chance(0.1)) ruler.addHeroChild2(wife);
    return done();
}
