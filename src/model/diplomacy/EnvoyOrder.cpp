#include "model/diplomacy/EnvoyOrder.h"
#include "core/Distance.h"
#include "core/Numbers.h"
#include "core/Random.h"
#include "core/Text.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "data/Which.h"
#include "model/army/Army.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"
#include "model/influence/Bonds.h"
#include "model/influence/Kin.h"
#include "model/orders/Envoys.h"
#include <algorithm>
#include <cmath>
#include <tuple>

Influence* EnvoyOrder::we() const {
    const City* place = getCity(from);
    return place ? place->getInfluence() : nullptr;
}
Influence* EnvoyOrder::they() const { return getInfluence(target); }
Hero* EnvoyOrder::host() const {
    const Influence* power = they();
    return power ? power->Leader() : nullptr;
}

double EnvoyOrder::skill() const {
    const Hero* hero = getHero(envoy);
    return hero ? hero->Knowledge * (3000.0 + (hero->ShuiKe > 0 ? 1500 : 0) + (hero->GongXin > 0 ? 500 : 0))
                : 0;
}
int EnvoyOrder::closeness() const {
    const Hero *hero = getHero(envoy), *ruler = host();
    return hero && ruler ? hero->getCloseValue(*ruler) : 0;
}
int EnvoyOrder::ties() const {
    Hero *hero = getHero(envoy), *ruler = host();
    return hero && ruler ? hero->getCloseValue2HeroRelation(*ruler, 1) : 0;
}

std::vector<Hero*> ambassadors(const City& place, bool wholePower) {
    auto all = wholePower ? story().getInfluenceOfficalNoAction(place.InfluenceID)
                          : story().getCityOfficalNoAction(place.InfluenceID, place.CityID);
    std::erase_if(all, [](const Hero* one) { return story().isLeaving(one->HeroID); });
    return all;
}

std::string EnvoyOrder::refusalAmong(Counterparts hosts, bool hasActedForIt) const {
    const City* place = getCity(from);
    if (!place || !place->isOfPlayer()) return "此地不归我方管辖。";
    if (!hasActedForIt) {
        const auto officers = ambassadors(*place, wholePower);
        if (officers.empty()) return nobodyFree(*place);
        if (std::find(officers.begin(), officers.end(), getHero(envoy)) == officers.end())
            return "请选择执行人物！";
    }
    const auto powers = counterparts(hosts, *we(), place);
    if (powers.empty()) return "眼下没有合适的政权。";
    return std::find(powers.begin(), powers.end(), they()) == powers.end() ? "请选择目标政权！" : "";
}

/// How far their nearest places lie from each other, in map pixels.
static double apart(const Influence& one, const Influence& other) {
    double least = 1e9;
    for (const City* ours : one.getCityList())
        for (const City* theirs : other.getCityList())
            least = std::min(least, getLineDistance(ours->nX - theirs->nX, ours->nY - theirs->nY));
    return least;
}

void EnvoyOrder::propose(const City& city, Counterparts hosts, const std::function<double()>& asks,
                         bool near) {
    from = city.CityID;
    if (!we()) return;
    const auto officers = forErrands(ambassadors(city, wholePower));
    // A ruler has better things to do, and may not come back.
    auto send = [&] {
        double best = 0;
        envoy = {};
        for (const Hero* hero : officers) {
            const HeroId before = std::exchange(envoy, hero->HeroID);
            const double worth = skill() - (closeness() < 0 ? 1e9 : 0) - (envoy == we()->LeaderID ? 1e8 : 0);
            if (before && worth <= best) envoy = before;
            else best = worth;
        }
    };
    send();
    if (!envoy) return;
    const auto neighbours = neighboursOf(*we());
    std::tuple<bool, double, double> best;
    for (Influence* power : counterparts(hosts, *we(), &city)) {
        const InfluenceId before = std::exchange(target, power->InfluenceID);
        const double price = asks();
        const double way = !near || neighbours.contains(target) ? 0 : apart(*we(), *power);
        const std::tuple rank(price >= 0, way, price);
        if (price < never && (!before || rank < best)) best = rank;
        else target = before;
    }
    send(); // who gets on with their ruler
}

bool EnvoyOrder::isUnderAttack() const {
    const auto corps = story().getInfluenceCorpsList(we()->InfluenceID);
    return std::ranges::any_of(corps,
                               [&](InfluenceId id) { return getInfluence(id)->isSentAgainst(target); }) ||
           std::ranges::any_of(we()->getArmyList(), [&](const Army* army) {
               const City* place = getCity(army->AttackCity);
               const Army* enemy = getArmy(army->AttackArmy);
               return army->isOut &&
                      ((place && place->InfluenceID == target) || (enemy && enemy->InfluenceID == target));
           });
}

std::string EnvoyOrder::atOdds() const {
    const Hero* hero = getHero(envoy);
    return !hero || closeness() >= 0
               ? ""
               : "陛下，" + hero->getFullName() + "与对方君主不合，不建议此人执行此任务。是否继续？";
}

void EnvoyOrder::reward(Hero& hero) const {
    const double luck = 0.5 + 0.25 * std::min(4, cut(randomReal() * 5));
    hero.updateHeroExperience(Ability::Knowledge, cut(std::ceil((150 - hero.Knowledge) * luck * 0.5)));
    hero.setHeroAction(true);
}

void EnvoyOrder::answer(std::string words, std::string scene) {
    const Hero* ruler = host();
    answers.push_back({ruler ? ruler->HeroID : HeroId(), std::move(words), std::move(scene)});
}
void EnvoyOrder::freeCaptives(Influence& friendly) {
    if (const Influence* home = we(); home && friendly.restoreHero(home->InfluenceID, from))
        answers.push_back({{}, "陛下，两国交好，对方已经归还我方的俘虏！"});
}

/// What is missing in money: a tael counts ten.
static double sumFor(double asked) { return asked < 0 ? 0 : std::floor(asked / 10) + 1; }

double TreatyOrder::asked(double strength, double offered) const {
    const Influence *home = we(), *other = they();
    if (!home || !other) return 0;
    const Hero *ours = home->Leader(), *theirs = other->Leader();
    const double apart = ours && theirs ? ours->getFriendlyDValue(theirs) / 6.0 : 0;
    return std::ceil((100 - home->getLeagueFriendly(target) + apart - 10 * ties()) * strength *
                         years().rounds / 36 -
                     500.0 * (home->Famous - other->Famous) - skill() - offered) -
           closeness();
}
double TreatyOrder::purse() const { return std::max(0, we()->Money) / 4; }
void TreatyOrder::offer(const std::function<double()>& asks) {
    if (!we() || !they()) return;
    for (term = int(std::size(treatyTerms)) - 1; term > 0 && sumFor(asks()) > purse();) --term;
    if (const double sum = sumFor(asks()); sum <= purse()) money = int(sum);
}
Prices TreatyOrder::pricesOfTreaty(const std::vector<Influence*>& partners) const {
    const Influence& home = *we();
    const std::string treaty = "“" + std::string(years().name) + "”";
    return {
        {Price::Treaty,
         namesOf(which(partners,
                       [&](const Influence& one) {
                           const LeagueRow* bond = home.stance(one.InfluenceID);
                           return bond && bond->isLeague == 1 && roundsLeft(*bond) > years().rounds;
                       })),
         "以" + treaty + "取代与{}更长久的盟约"},
        {Price::Treaty,
         namesOf(which(partners,
                       [&](const Influence& one) { return home.isAttachedWithInfluence2(one.InfluenceID); })),
         "不再向{}称臣，改为" + treaty}};
}
std::string TreatyOrder::forecastOf(double asked) const {
    if (std::string warning = atOdds(); !warning.empty()) return warning;
    if (asked < 0)
        return std::string("陛下，您提出的条件") + (asked < -100 ? "过高" : "甚好") +
               "，预计同盟的成功率很高！约期之内，对方仍" + mayChangeLord + "。";
    return "陛下，您提出的条件不足以打动对方！约需金" +
           doNumber(std::ceil((money + sumFor(asked)) / 100) * 100, 2, "两") + "。";
}
