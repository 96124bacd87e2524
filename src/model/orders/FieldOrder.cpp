#include "model/orders/FieldOrder.h"
#include "core/GlobalConstant.h"
#include "core/Random.h"
#include "data/Lookup.h"
#include "data/codes/Armies.h"
#include "model/army/Army.h"
#include "model/army/ArmyTasks.h"
#include "model/army/Stratagem.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include "model/orders/ArmyOrder.h"
#include "model/orders/Envoys.h"
#include "model/orders/MarchOrder.h"
#include "model/city/Treasury.h"
#include "model/world/World.h"
#include <algorithm>
#include <cmath>

std::vector<Army*> FieldOrder::armies() const {
    const City* place = getCity(city);
    const Influence* power = place ? place->getInfluence() : nullptr;
    if (!power || !GlobalConstant::world) return {};
    auto all = GlobalConstant::world->armiesNear(place->nX, place->nY, RANGE);
    std::erase_if(all, [&](const Army* one) {
        if (!one->isFighting() || (deed == FakeOrder && one->kind() != Army::Field)) return true;
        if (!isStratagem()) return one->InfluenceID != power->InfluenceID;
        return one->InfluenceID == power->InfluenceID ||
               (one->getInfluence() && !power->isEnemyWithInfluence(one->InfluenceID));
    });
    std::stable_sort(all.begin(), all.end(), [&](const Army* a, const Army* b) {
        return messengerDays(*place, *a) < messengerDays(*place, *b);
    });
    return all;
}

const char* FieldOrder::nobodyNear() const {
    return deed == FakeOrder ? "附近没有会听令撤退的敌军。贼兵和据守营垒者不受此计。"
           : isStratagem()   ? "附近没有与我方交战的敌军。"
                             : "附近没有我方在外的部队。";
}

/// Days until it is inside one of our places anyway; 0 when it isn't on its way there.
static int entersIn(const Army& army) {
    const City* home = army.MovePath.empty() ? nullptr : getCity(army.TargetCity);
    if (!home || home->InfluenceID != army.InfluenceID || army.AttackCity) return 0;
    const MarchOrder::Way way = MarchOrder::along(army, army.MovePath, home->CityID);
    return way.barrier || way.camps ? 0 : way.days;
}
/// It is behind walls before anybody finds it in the field.
static bool isGoneBy(const Army& army, int days) {
    const int enters = entersIn(army);
    return enters && enters <= days;
}

static bool canPlot(const Hero& hero) { return hero.Intelligence > 80; }
/// The ruler's family helps out where no official is clever enough.
static HeroId plotterIn(const City& city) {
    const Hero* best = getHero(bestEnvoy(city, &Hero::Intelligence));
    if (!best || !canPlot(*best))
        for (const Hero* one : envoysAt(city))
            if (canPlot(*one) && (!best || one->Intelligence > best->Intelligence)) best = one;
    return best ? best->HeroID : HeroId();
}

FieldOrder FieldOrder::proposal(const City& city, Deed deed) {
    FieldOrder order{city.CityID, deed};
    order.official = order.isStratagem() ? plotterIn(city) : bestEnvoy(city, &Hero::Control);
    const Hero* hero = getHero(order.official);
    const Army* best = nullptr;
    auto need = [&](const Army& one) {
        switch (deed) {
        case Encourage: return isGoneBy(one, messengerDays(city, one)) ? -1000 : -one.Morale;
        case Reinforce: return one.getMaxArmyCount() - one.getArmyCount();
        default:
            return hero && outwits(*hero, one) && !(deed == Confuse && one.getLeaderSolo2Chaos())
                       ? one.getArmyCount()
                       : 0;
        }
    };
    for (const Army* one : order.armies())
        if (!best || need(*one) > need(*best)) best = one;
    if (best) order.army = best->ArmyID;
    if (deed == Reinforce) order.men = std::min(order.most(), city.ArmyCount / 2) / 100 * 100;
    return order;
}

int FieldOrder::days() const {
    const City* place = getCity(city);
    const Army* target = getArmy(army);
    return place && target ? messengerDays(*place, *target) : 0;
}
int FieldOrder::lasts() const {
    const Hero* hero = getHero(official);
    const Army* target = getArmy(army);
    if (!hero || !target) return 0;
    return deed == Encourage ? 5 + hero->Control / 20 : deed == Confuse ? confusionLasts(*hero, *target) : 0;
}
int FieldOrder::morale() const {
    const Army* target = getArmy(army);
    return target ? std::min(target->Morale + Army::ENCOURAGEMENT, Army::MAX_MORALE_PROPERTY) : 0;
}
int FieldOrder::chance() const {
    const Hero* hero = getHero(official);
    const Army* target = getArmy(army);
    return hero && target && outwits(*hero, *target) ? std::min(80, 30 + 2 * lead(*hero, *target)) : 0;
}

int FieldOrder::most() const {
    const City* place = getCity(city);
    const Army* target = getArmy(army);
    const Hero* leader = target ? target->Leader() : nullptr;
    if (!place || !leader) return 0;
    int room = leader->ArmyCount - target->getArmyCount();
    for (const Action* order : running<Reinforcement>(army)) room -= contentOf<Reinforcement>(*order).total;
    return std::max(0, std::min(room, place->ArmyCount));
}
ArmySlots<int> FieldOrder::share() const {
    ArmySlots<int> parts;
    const Army* target = getArmy(army);
    const int now = target ? target->getArmyCount() : 0;
    if (now <= 0) return parts;
    int left = men, largest = 0; // as they are strong; what can't be parted joins the largest
    for (int i = 0; i < 5; ++i) {
        parts[i] = int(std::int64_t(men) * target->ArmyCount[i] / now);
        left -= parts[i];
        if (target->ArmyCount[i] > target->ArmyCount[largest]) largest = i;
    }
    parts[largest] += left;
    return parts;
}
Supplies FieldOrder::cost() const {
    const City* place = getCity(city);
    const Army* target = getArmy(army);
    Supplies cost;
    if (!place || !target) return cost;
    if (deed == Encourage) cost.money = std::ceil(target->getArmyCount() / 2.0);
    else if (isStratagem()) cost.money = STRATAGEM_PRICE;
    else {
        Army newcomers = *target;
        newcomers.ArmyCount = share(), newcomers.BoatStyle = BoatId(); // there is room in the boats
        cost = ArmyOrder::costOf(newcomers, *place);
    }
    return cost;
}

std::string FieldOrder::refusal() const {
    const City* place = getCity(city);
    if (!place || !place->isOfPlayer()) return "此地不归我方管辖。";
    const auto all = armies();
    if (all.empty()) return nobodyNear();
    if (std::string why = envoyRefusal(*place, official); !why.empty()) return why;
    const Army* target = getArmy(army);
    if (std::find(all.begin(), all.end(), target) == all.end()) return "请选择部队！";
    const Hero& hero = *getHero(official);
    if (isStratagem()) {
        if (!canPlot(hero)) return "此人智谋不足，须高于八十方可用计。";
        if (!outwits(hero, *target))
            return "敌军中有人智谋不在" + hero.getFullName() + "之下，此计瞒不过他。";
        if (isPlottedAgainst(army, place->InfluenceID)) return "已有一计正在途中，不可再施。";
        if (deed == Confuse && target->getLeaderSolo2Chaos())
            return target->Leader()->getFullName() + "治军严整，此计无用。";
        if (deed == Confuse && target->Status == spirits::Chaos) return "敌军已经陷入混乱。";
        if (deed == FakeOrder && target->isRetreat) return "敌军已在撤退。";
    } else if (deed == Encourage) {
        if (!running<Encouragement>(army).empty()) return "已有人前去激励此军。";
        if (isGoneBy(*target, days()))
            return "此军约" + std::to_string(entersIn(*target)) + "日后便进驻" +
                   getCity(target->TargetCity)->Name + "，犒赏赶不上。";
    } else {
        if (place->ArmyCount <= 0) return "此地没有驻军，请先招募兵员。";
        if (most() <= 0) return "此军主帅已不能再多领兵马。";
        if (men <= 0) return "请选择兵力。";
        if (men > most()) return "至多能增兵" + std::to_string(most()) + "人。";
    }
    return place->getInfluence()->Money < cost().money ? "金钱不足！" : "";
}

Outcome FieldOrder::carryOut() const {
    if (std::string why = refusal(); !why.empty()) return refused(why);
    City& place = *getCity(city);
    Hero& hero = *getHero(official);
    Army& target = *getArmy(army);
    const int journey = days();
    const auto price = cost();
    const std::string when = "约" + std::to_string(journey) + "日后";
    switch (deed) {
    case Encourage:
        spendOn(place, price.money);
        target.addEncourageAction(journey, lasts());
        hero.setHeroAction(true);
        return done("遵命，臣即刻前往" + target.Name + "劳军，" + when + "抵达。");
    case Reinforce: {
        const bool lifts = hero.JiLi > 0 || hero.JunXin > 0;
        file(Reinforcement{army, lifts, share(), men, city}, journey);
        pay(place, price, "armysetup");
        place.ArmyCount -= men;
        place.dealData();
        hero.setHeroAction(true);
        return done("援军即刻启程，" + when + "与" + target.Name + "会合。");
    }
    case Confuse:
        spendOn(place, price.money);
        confuse(target, hero, journey);
        return done("遵命，臣已派人混入" + target.Name + "，" + when + "便见分晓。");
    case FakeOrder: {
        const bool believed = randomReal() * 100 < chance();
        spendOn(place, price.money);
        learnFromPlot(hero);
        if (!believed) return done("可惜信使在途中露了破绽，此计未成。");
        file(FalseOrder{{army, place.InfluenceID}}, journey);
        return done("假令已经送出，" + when + target.Name + "便会撤退。");
    }
    }
    return {};
}
