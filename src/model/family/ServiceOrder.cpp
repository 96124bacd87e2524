#include "model/family/ServiceOrder.h"
#include "core/Numbers.h"
#include "core/Random.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "data/codes/People.h"
#include "model/city/City.h"
#include "model/family/Household.h"
#include "model/hero/Hero.h"
#include "model/hero/SpecialSkills.h"
#include "model/influence/Announce.h"
#include "model/influence/Influence.h"
#include <algorithm>

ServiceOrder ServiceOrder::proposal(const City& city) {
    ServiceOrder order{city.CityID};
    if (const auto all = children(city); all.size() == 1) order.child = all.front()->HeroID;
    return order;
}
std::vector<Hero*> ServiceOrder::children(const City& city) {
    const Hero* ruler = rulerOf(city);
    return ruler ? story().getNonageChildren(ruler->HeroID) : std::vector<Hero*>();
}

std::string ServiceOrder::refusal() const {
    const City* place = getCity(city);
    if (!place) return "此地不归我方管辖。";
    if (std::string why = rulerActed(*place); !why.empty()) return why;
    const auto offered = children(*place);
    if (offered.empty()) return "陛下没有年过八岁而尚未成年的子女。";
    if (!std::ranges::count(offered, getHero(child))) return "请选择子女！";
    const auto teachers =
        story().getCityNoActionHeroBesides(place->InfluenceID, city, rulerOf(*place)->HeroID);
    return teacher && !std::ranges::count(teachers, getHero(teacher)) ? "此人不能教导子女，请另请老师。" : "";
}

static void teach(Hero& teacher, Hero& pupil) {
    const double luck = 0.8 + 0.4 * randomReal();
    double share = 0.05;
    if (teacher.RenDe > 0) share += 0.03;
    if (teacher.GongXin > 0) share += 0.02;
    if (teacher.ShuiKe > 0) share += 0.01;
    for (auto ability : abilities) pupil.*ability += cut(std::ceil(teacher.*ability * share * luck));
    for (auto skill : specialSkills) pupil.*skill = teacher.*skill > 0 && randomReal() > 0.5;
    pupil.dealData();
    teacher.setCredit(15);
    teacher.setHeroAction(true);
    pupil.addRelation(Relation::teacher, teacher.HeroID);
    teacher.addRelation(Relation::student, pupil.HeroID);
}

Outcome ServiceOrder::carryOut() const {
    if (std::string why = refusal(); !why.empty()) return refused(why);
    const City& place = *getCity(city);
    const Influence& power = *place.getInfluence();
    Hero& pupil = *getHero(child);
    if (Hero* master = getHero(teacher)) teach(*master, pupil);
    pupil.FamilyID = rulerOf(place)->FamilyID;
    pupil.HealthyID = health::Adult, pupil.isShow = 1, pupil.Position = city;
    pupil.dealData();
    pupil.getEmployed(power.InfluenceID, city);
    pupil.addExtraContent2NewHero(city);
    remember(pupil, pupil.getFullName() + "已经成年，被举荐到" + power.InfluenceName + "势力。");
    return done("父王，吾必为汝所傲！", "S89");
}
