#include "model/orders/RecruitOrder.h"
#include "core/GlobalConstant.h"
#include "data/Lookup.h"
#include "data/PlaceKinds.h"
#include "data/StoryInfo.h"
#include "data/codes/Places.h"
#include "model/action/Action.h"
#include "model/action/Remembered.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include "model/orders/Envoys.h"
#include "model/orders/OrderChance.h"
#include "model/orders/Rescue.h"
#include "model/city/Treasury.h"
#include "model/works/WorkOrder.h"
#include "model/world/World.h"
#include <algorithm>
#include <cmath>

RecruitOrder RecruitOrder::proposal(const City& city) {
    RecruitOrder best{city.CityID};
    double most = 0;
    for (const Hero* official : story().getCityOfficalNoAction(city.InfluenceID, city.CityID)) {
        RecruitOrder order{city.CityID, official->HeroID};
        order.men = order.affordable();
        const double worth = order.men * readinessOf(*official);
        if (!best.officer || worth > most) best = order, most = worth;
    }
    return best;
}
std::string RecruitOrder::refusalAt(const City& city) {
    if (city.isRecruitSoldier <= 0) return "";
    return city.isMatchCityLook(PlaceKind::Market)
               ? "此地本旬已购货或招兵，下一旬再来。" // either takes the ten days
               : "每回合只能招兵一次！";
}
/// How many rounds in a row men have been called there; three are as good as more.
static std::string calls(const City& city, int rounds) {
    return "calls " + city.CityID.text() + " " + std::to_string(rounds);
}
static void countCall(const City& city) {
    int rounds = 1;
    for (int before = 1; before <= 3; ++before)
        for (Action* call : runningOf(styleOf<Remembered>(), calls(city, before)))
            rounds = std::min(before + 1, 3), call->deleteAction();
    remember(calls(city, rounds), 20);
}
bool keepsConscripts(const City& city) {
    const int kept = conscriptsForWorks(city);
    return kept > 0 && city.NormalSoldier - RecruitOrder::proposal(city).men < kept &&
           city.EventID != state::War && Threat::to(city).armies.empty() &&
           !lurkingBeside(city, city.getArmyCount());
}
bool RecruitOrder::isRoutine(const City& city) { return isRemembered(calls(city, 3)); }
std::string RecruitOrder::noneToCall(const City& city) {
    return city.NormalSoldier > 0 ? "" : "此地已无可征的兵役，须待人口增长。";
}
int RecruitOrder::most(const City& city, const Hero& officer, bool pressed) {
    int called = officer.Control * (70 + 5 * (officer.RenDe > 0) + 5 * (officer.GongXin > 0));
    if (pressed && city.EventID == state::War) called += called / 2;
    return std::max(
        0, std::min({officer.ArmyCount, called, city.NormalSoldier, City::MAX_ARMYCOUNT - city.ArmyCount}));
}
double RecruitOrder::price(const Hero& officer) {
    return 2 - 0.005 * officer.Control - 0.2 * (officer.RenDe > 0) - 0.2 * (officer.GongXin > 0);
}

int RecruitOrder::most() const {
    const City* place = getCity(city);
    const Hero* hero = getHero(officer);
    return place && hero ? most(*place, *hero, true) : 0;
}
int RecruitOrder::affordable() const {
    const City* place = getCity(city);
    const Influence* power = place ? place->getInfluence() : nullptr;
    const Hero* hero = getHero(officer);
    if (!power || !hero) return 0;
    return int(std::min<double>(most(), std::max(0.0, std::floor(power->Money / price(*hero)))));
}
int RecruitOrder::cost() const {
    const Hero* hero = getHero(officer);
    return hero ? int(std::ceil(men * price(*hero))) : 0;
}

std::string RecruitOrder::refusal() const {
    const City* place = getCity(city);
    if (!place || !place->isOfPlayer()) return "此地不归我方管辖。";
    const Hero* hero = getHero(officer);
    if (!hero || hero->Position != city || hero->InfluenceID != place->InfluenceID || hero->isAction > 0)
        return "请选择执行人物！";
    if (std::string why = noneToCall(*place); !why.empty()) return why;
    if (most() <= 0) return "驻军已满，或此人不能领兵。";
    if (men <= 0) return "请选择招募人数！";
    if (men > most()) return "此人至多能招募" + std::to_string(most()) + "人。";
    const Influence* power = place->getInfluence();
    return power && power->Money < cost() ? "金钱不足！" : "";
}

Outcome RecruitOrder::carryOut() const {
    if (std::string why = refusal(); !why.empty()) return refused(why);
    City& place = *getCity(city);
    Hero& hero = *getHero(officer);
    spendOn(place, cost());
    place.ArmyCount += men;
    place.NormalSoldier -= men;
    if (!place.isRecruitSoldier) countCall(place);
    place.setRecruitSoldier();
    hero.updateHeroExperience(Ability::Control,
                              int(std::ceil((150 - hero.Control) * Action::getRandom() * 0.5)));
    hero.setHeroAction(true);
    if (World* world = GlobalConstant::world)
        world->addPlayerAchievement(World::Achievement::Recruit, men, place.InfluenceID);
    return done("成功招募士兵" + std::to_string(men) + "人。", "", mayMeetEvents(city, {officer}, "S17"));
}
