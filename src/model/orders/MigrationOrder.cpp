#include "model/orders/MigrationOrder.h"
#include "core/Distance.h"
#include "core/Numbers.h"
#include "core/Random.h"
#include "data/Lookup.h"
#include "model/city/Settlers.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include "model/orders/OrderChance.h"
#include "model/city/Treasury.h"
#include <algorithm>
#include <cmath>

MigrationOrder MigrationOrder::proposal(const City& city) { return {city.CityID}; }
int MigrationOrder::surplus(const City& place) {
    return std::max(0, sum(place.People, std::int64_t(place.NormalSoldier) - place.Area));
}

int MigrationOrder::most() const {
    const City* place = getCity(from);
    const Hero* hero = getHero(officer);
    if (!place || !hero) return 0;
    const int led = cut(hero->ArmyCount *
                        (1 + hero->Control / 80.0 + hero->Intelligence / 120.0 + hero->Knowledge / 150.0 +
                         0.2 * (hero->RenDe > 0) + 0.1 * (hero->GongXin > 0)));
    return std::max(0, std::min({surplus(*place), place->People, led}));
}

static int distance(CityId from, CityId to) {
    const City *one = getCity(from), *other = getCity(to);
    return one && other ? cut(getLineDistance(one->nX - other->nX, one->nY - other->nY)) : 0;
}
int MigrationOrder::days() const { return (distance(from, to) + 49) / 50; }
double MigrationOrder::money() const { return people * 2.0; }
double MigrationOrder::food() const {
    const Hero* hero = getHero(officer);
    if (!hero) return 0;
    const double pace = 1 - 0.2 * (hero->ShenSu > 0) - 0.15 * (hero->ChongFeng > 0) - hero->Control * 0.001;
    const double way = distance(from, to) * pace;
    return std::max(0.0, (1 + (way * way - 10.0 * hero->Credit) / 100000) *
                             people); // merit saves food, it makes none
}

std::string MigrationOrder::refusal() const {
    const City *place = getCity(from), *target = getCity(to);
    if (!place || !place->isOfPlayer()) return "此地不归我方管辖。";
    if (surplus(*place) <= 0) return "此地地广人稀，无须移民。";
    const Hero* hero = getHero(officer);
    if (!hero || hero->Position != from || hero->InfluenceID != place->InfluenceID || hero->isAction > 0)
        return "请选择人物！";
    if (most() <= 0) return "此人没有部下，带不动百姓。";
    if (people <= 0) return "请选择移民人数！";
    if (people > most()) return "此人至多能带" + std::to_string(most()) + "人。";
    if (!target || target == place || target->InfluenceID != place->InfluenceID) return "请选择目标据点！";
    const Influence* power = place->getInfluence();
    if (power && power->Money < money()) return "金钱不足！";
    return power && power->Food < food() ? "粮食不足！" : "";
}

Outcome MigrationOrder::carryOut() const {
    if (std::string why = refusal(); !why.empty()) return refused(why);
    City& place = *getCity(from);
    Hero& hero = *getHero(officer);
    hero.setHeroAction(true);
    const double eaten = food();
    spendOn(place, money());
    place.getInfluence()->setFood(-eaten);
    place.People -= people;
    place.dealData();
    const double journey = days();
    const int lost = clamped(
        people / (hero.YiShu > 0 ? 200.0 : 100.0) * (journey * journey * randomReal() / 10000), 0, people);
    file(Migration{from, to, people - lost}, int(journey));
    return done("遵命，臣即刻安排民众前往" + getCity(to)->Name + "。", "S94",
                mayMeetEvents(from, {officer}, "S20"));
}
