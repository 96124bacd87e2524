#include "model/orders/TrainingOrder.h"
#include "core/Numbers.h"
#include "core/Random.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "data/rules/RulesArmy.h"
#include "data/rules/RulesCity.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include "model/orders/Envoys.h"
#include "model/orders/OrderChance.h"
#include "model/city/Treasury.h"
#include <algorithm>
#include <array>
#include <cmath>

static const struct {
    const char* name;
    const char* ability;
    int HeroFields::*value;
    Ability kind;
    int CityFields::*school; ///< what of the place helps
} trainings[] = {{"统帅训练", "统帅", &HeroFields::Control, Ability::Control, &CityFields::JunShi},
                 {"武艺训练", "武艺", &HeroFields::Power, Ability::Power, &CityFields::ZhiAn},
                 {"智谋训练", "智谋", &HeroFields::Intelligence, Ability::Intelligence, &CityFields::XueShu},
                 {"学识训练", "学识", &HeroFields::Knowledge, Ability::Knowledge, &CityFields::XueShu}};
static const struct {
    const char* name;
    int HeroFields::*level;
    TechnologyId technology;
} crafts[] = {{"仁德", &HeroFields::RenDe, TechnologyId("T83")},
              {"天机", &HeroFields::TianJi, TechnologyId("T89")},
              {"商才", &HeroFields::ShangCai, TechnologyId("T71")},
              {"医术", &HeroFields::YiShu, TechnologyId("T105")}};

/// The battle skill that a place teaches; null where it has none that a person can learn.
static const ArmySkillRow* skillOf(const City& city) {
    const int number = city.SpecialSkill ? std::atoi(city.SpecialSkill.text().c_str() + 1) : 0;
    return number >= 1 && number <= 22 ? story().getArmySkill(city.SpecialSkill) : nullptr;
}

std::string TrainingOrder::name(const City& city, int lesson) {
    if (lesson < ALL) return trainings[lesson].name;
    if (lesson == ALL) return "综合训练";
    if (lesson > BATTLE_SKILL) return std::string("学习") + crafts[lesson - BATTLE_SKILL - 1].name;
    const ArmySkillRow* skill = skillOf(city);
    return "学习" + (skill ? skill->Name : "特定");
}
std::string TrainingOrder::refusalOf(const City& city, int lesson) {
    if (lesson < BATTLE_SKILL) return "";
    if (lesson == BATTLE_SKILL) return skillOf(city) ? "" : "此地没有可以传授的战法。";
    const auto& craft = crafts[lesson - BATTLE_SKILL - 1];
    if (city.isHaveTechnologyByName(craft.technology)) return "";
    const CityTechnologyRow* technology = story().getCityTechnology(craft.technology);
    return "本地尚未研发" + (technology ? technology->Name : "此项科技") + "。";
}

/// How much a lesson of this kind brings him for each point of luck.
static double worth(const City& place, const Hero& hero, int lesson) {
    auto times = [&](int school) {
        return 5 + 0.3 * (hero.TanSuo > 0) + 0.2 * (hero.TianJi > 0) + school / 500.0;
    };
    if (lesson == TrainingOrder::ALL)
        return std::max(0, cut((480 - hero.getHeroTotal()) / 4.0 * times(place.KaiHua))) / 4.0;
    const auto& training = trainings[lesson];
    return std::max(0, 120 - hero.*training.value) * times(place.*training.school);
}
static int points(double worth, double luck) { return cut(std::ceil(worth * (luck * 40 + 40) / 100)); }

TrainingOrder TrainingOrder::proposal(const City& city) {
    TrainingOrder best{city.CityID};
    double most = -1;
    for (const Hero* hero : story().getCityOfficalNoAction(city.InfluenceID, city.CityID))
        for (int lesson = 0; lesson < ALL; ++lesson) {
            // Who is good at something already shall become better at it.
            const double value =
                hero->*trainings[lesson].value * worth(city, *hero, lesson) * readinessOf(*hero);
            if (value > most) most = value, best.lesson = lesson, best.pupil = hero->HeroID;
        }
    return best;
}

double TrainingOrder::cost() const {
    const City* place = getCity(city);
    const Influence* power = place ? place->getInfluence() : nullptr;
    return power ? std::ceil((isTraining() ? 5000 : 30000) * std::pow(1.25, power->CityTrainingCount)) : 0;
}

TrainingOrder::Gain TrainingOrder::gain() const {
    const City* place = getCity(city);
    const Hero* hero = getHero(pupil);
    if (!place || !hero || !isTraining()) return {};
    const double all = worth(*place, *hero, lesson);
    return {points(all, 0), points(all, 1)};
}

std::string TrainingOrder::refusal() const {
    const City* place = getCity(city);
    if (!place || !place->isOfPlayer()) return "此地不归我方管辖。";
    const Hero* hero = getHero(pupil);
    if (!hero || hero->Position != city || hero->InfluenceID != place->InfluenceID || hero->isAction > 0)
        return "请选择执行人物！";
    if (lesson < 0 || lesson >= LESSONS) return "请选择修炼的科目！";
    if (std::string why = refusalOf(*place, lesson); !why.empty()) return why;
    if (isTraining() && gain().most <= 0) return hero->getFullName() + "在这一科已无可精进。";
    if (place->getInfluence()->Money < cost()) return "修炼金钱不足！";
    const bool known = lesson == BATTLE_SKILL ? std::ranges::count(hero->getHeroSkill(), place->SpecialSkill)
                       : isTraining()         ? false
                                              : hero->*crafts[lesson - BATTLE_SKILL - 1].level > 0;
    return known ? hero->getFullName() + "已经有该技能！" : "";
}

Outcome TrainingOrder::carryOut() const {
    if (std::string why = refusal(); !why.empty()) return refused(why);
    City& place = *getCity(city);
    Influence& power = *place.getInfluence();
    Hero& hero = *getHero(pupil);
    spendOn(place, cost());
    ++power.CityTrainingCount;
    power.dealData();
    std::string words = hero.getFullName() + "谢谢陛下赏识，我";
    if (isTraining()) {
        const double all = worth(place, hero, lesson);
        const char* before = "的";
        for (int i = 0; i < ALL; ++i)
            if (lesson == ALL || lesson == i) {
                const int learned = points(all, randomReal());
                hero.updateHeroExperience(trainings[i].kind, learned);
                words += before + std::string(trainings[i].ability) + "经验+" + std::to_string(learned);
                before = "，";
            }
    } else if (lesson == BATTLE_SKILL) {
        hero.getHeroSkillByID(place.SpecialSkill);
        words = "谢谢陛下赏识，我已经获得技能" + skillOf(place)->Name;
    } else {
        const auto& craft = crafts[lesson - BATTLE_SKILL - 1];
        hero.*craft.level = 1;
        words = std::string("谢谢陛下赏识，我已经获得技能") + craft.name;
    }
    hero.setHeroAction(true);
    hero.dealData();
    return done(words + "！", "", lesson <= BATTLE_SKILL ? mayMeetEvents(city, {pupil}, "S25") : nullptr);
}
