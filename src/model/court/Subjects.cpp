#include "model/court/Subjects.h"
#include "core/Numbers.h"
#include "core/Random.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "data/codes/People.h"
#include "data/rules/RulesArmy.h"
#include "model/hero/Hero.h"

static bool hasSkill(const Hero& hero, int first, int last) {
    for (int i = first; i <= last; ++i)
        if (hero.getHeroSkillLevel(SkillId("S" + std::to_string(i))) > 0) return true;
    return false;
}
std::span<const Subject> subjects() {
    static const Subject all[] = {
        {"忠君爱国", &Hero::Control, "统帅",
         [](const Hero& h) { return h.QualityID == quality::Loyal || h.QualityID == quality::Fickle; }},
        {"志向高远", &Hero::Knowledge, "学识", [](const Hero& h) { return h.AmbitionID == ambition::None; },
         0, 0},
        {"强健体魄", &Hero::Power, "武艺",
         [](const Hero& h) { return h.GiftID == gift::Prodigy || h.GiftID == gift::Early; }},
        {"兵法战术", &Hero::Power, "武艺", [](const Hero& h) { return hasSkill(h, 1, 15); }, 1, 15},
        {"策略计谋", &Hero::Intelligence, "智谋", [](const Hero& h) { return hasSkill(h, 16, 22); }, 16, 22}};
    return all;
}

std::string teach(const Subject& subject, const Hero& teacher, Hero& pupil) {
    std::string told;
    if (!subject.knows(teacher)) return told;
    if (subject.firstSkill) {
        std::vector<SkillId> known;
        for (int i = subject.firstSkill; i <= subject.lastSkill; ++i)
            if (SkillId skill("S" + std::to_string(i)); teacher.getHeroSkillLevel(skill) > 0)
                known.push_back(skill);
        for (SkillId skill : randomSort(known))
            if (pupil.getHeroSkillLevel(skill) <= 0) {
                pupil.getHeroSkillByID(skill);
                const ArmySkillRow* row = story().getArmySkill(skill);
                told += "习得技能“" + (row ? row->Name : "") + "”。";
                break;
            }
    }
    const int change = halfUp(3 * randomReal() - 1);
    pupil.*subject.ability += change;
    if (change) told += subject.word + std::string(change > 0 ? "+" : "") + std::to_string(change) + "。";
    return told;
}
