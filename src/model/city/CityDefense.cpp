#include "core/Distance.h"
#include "core/Numbers.h"
#include "core/Random.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "data/codes/People.h"
#include "data/codes/Places.h"
#include "data/rules/Rules.h"
#include "model/army/ArmyTasks.h"
#include "model/army/Army.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"

/// How a place fires on armies within reach and withstands a siege, and what its governor earns by it.

static double temper(const Hero& commander, double brave, double timid) {
    return commander.QualityID == quality::Loyal ? brave : commander.QualityID == quality::Fickle ? timid : 0;
}

double City::getCityAttack(int strength) const {
    Hero* h = getCommander();
    double command = h ? 10 + 0.5 * h->Control + 0.3 * h->Power + temper(*h, 30, -20) : 1;
    return std::ceil(strength * (1 + JunShi + 0.5 * WuQi + 0.3 * ZongJiao + 2 * ChengFang) * command) +
           10.0 * NormalSoldier;
}
double City::getCityDefense() const {
    Hero* h = getCommander();
    double command = h ? 0.25 + 0.02 * h->Control + 0.01 * h->Intelligence + temper(*h, 0.2, -0.1) : 1;
    return std::ceil(
        18 *
        (0.5 + 0.002 * ChengFang + 0.001 * MinZhong + 0.0005 * JunShi + 0.0005 * WuQi + 0.0005 * JianZhu) *
        200 * command);
}

City::Damage City::getAttackArmyDamage(const Army& army) const {
    int men = army.getArmyCount();
    if (men <= 0) return {};
    int strength = cut(getMathSQRT(getArmyCount()));
    Hero* governor = Leader();
    double volley = getCityAttack(strength) / army.getFightDefense() +
                    strength * (1 + 0.005 * ChengFang + 0.01 * (governor ? governor->Control : 0));
    Damage damage;
    damage.total = clamped(std::ceil(volley), 0, men);
    damage.killed = std::min(damage.total, cut(std::ceil(damage.total * (0.3 + 0.7 * randomReal()))));
    damage.wounded = damage.total - damage.killed;
    return damage;
}

int City::getAttackRange() const {
    int range = 25;
    if (ArmyCount > 0)
        for (ArmyStyleId style : ArmyStyle)
            if (auto* row = story().getArmyStyle(style)) range = std::max(range, row->AttackRange - 1);
    return range;
}
int City::getAttackTotalRange() const { return getAttackRange() * ATTACKRANGE_UNIT + 50; }
int City::getHitRange() const { return isMatchCityLook(PlaceKind::AnyCity) ? 180 : 96; }

static int hundreds(int men) { return cut(std::ceil(men / 100.0)); }
void City::setCityKillToCredit(int killed) {
    if (Hero* governor = Leader()) governor->setCredit(hundreds(killed));
}
void City::setCityAnnihiationToCredit() {
    if (Hero* governor = Leader()) governor->setCredit(20);
}
void City::setCityDeathToCredit(int dead) {
    if (Hero* governor = Leader()) governor->setCredit(-hundreds(dead));
}

void City::addFightArmyAction(ArmyId army, int days) {
    deleteFightArmyAction(army);
    file(PlaceFires{CityID, army}, days);
    EventID = state::War;
    dealData();
}
void City::deleteFightArmyAction(ArmyId army) {
    for (Action* order : running<PlaceFires>(CityID))
        if (!army || contentOf<PlaceFires>(*order).enemy == army) order->deleteAction();
}
