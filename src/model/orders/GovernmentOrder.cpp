#include "model/orders/GovernmentOrder.h"
#include "core/GlobalConstant.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "model/action/Action.h"
#include "model/city/City.h"
#include "model/court/Meeting.h"
#include "model/hero/Hero.h"
#include "model/influence/Announce.h"
#include "model/city/Treasury.h"
#include "model/orders/Envoys.h"
#include "model/trade/StationActions.h"
#include "model/world/World.h"
#include <algorithm>
#include <cmath>

std::span<const GovernmentOrder::Field> GovernmentOrder::fields() {
    static const std::vector<Field> all = [] {
        auto work = [](int City::*value) {
            for (auto& one : governmentWorks())
                if (one.value == value) return one;
            return governmentWorks().front();
        };
        GovernmentWork fields = work(&City::NongYe),
                       water = fields; // who reads the seasons, and who reads the ground
        fields.ability[0] = fields.ability[1] = &Hero::Knowledge;
        water.ability[0] = water.ability[1] = &Hero::Intelligence;
        return std::vector<Field>{{"开垦农田", "农业", fields, "学识"},
                                  {"兴修水利", "农业", water, "智谋"},
                                  {"培练百工", "工业", work(&City::GongYe), "智谋"},
                                  {"修筑工事", "城防", work(&City::ChengFang), "统帅"},
                                  {"巡查街道", "治安", work(&City::ZhiAn), "武艺"},
                                  {"修桥筑路", "民生", work(&City::MinSheng), "统帅"},
                                  {"赠医施药", "民忠", work(&City::MinZhong), "智谋"},
                                  {"商贾贸易", "商业", work(&City::ShangYe), "学识"}};
    }();
    return all;
}
std::span<const GovernmentOrder::Effort> GovernmentOrder::efforts() {
    static constexpr Effort all[] = {{"全力以赴", 60, 1}, {"量力而行", 10, 0.5}, {"略作修补", 5, 0.25}};
    return all;
}

static int expected(const GovernmentOrder& order, const Hero& official, double luck) {
    return workGain(GovernmentOrder::fields()[std::size_t(order.field)].work, official,
                    GovernmentOrder::efforts()[std::size_t(order.effort)].share, luck, 0);
}

/// Who may be proposed. Whoever has a standing order could no longer send his convoy.
static std::vector<Hero*> handsFor(const City& city) {
    auto all = story().getCityOfficalNoAction(city.InfluenceID, city.CityID);
    const auto busy = standingOfficers();
    std::erase_if(
        all, [&](const Hero* one) { return isNeededAtCourt(*one) || std::ranges::count(busy, one->HeroID); });
    if (all.size() == 1 && growsByPlan(city)) all.clear();
    return all;
}

HeroId GovernmentOrder::best(CityId city, int field) {
    const City* place = getCity(city);
    if (!place) return {};
    const GovernmentOrder order{city, field};
    auto officials = handsFor(*place);
    if (officials.empty()) officials = story().getCityOfficalNoAction(place->InfluenceID, city);
    HeroId best;
    double most = 0;
    for (const Hero* one : officials)
        if (const double worth = expected(order, *one, 1) * readinessOf(*one); !best || worth > most)
            best = one->HeroID, most = worth;
    return best;
}

void GovernmentOrder::turnTo(int work) {
    const City* place = getCity(city);
    field = work;
    official = place && !handsFor(*place).empty() ? best(city, work) : HeroId();
}

GovernmentOrder GovernmentOrder::proposal(const City& city) {
    const auto all = fields(); // where nobody has time, what lags behind is shown
    const auto lowest = std::ranges::min_element(all, {}, [&](auto& one) { return city.*one.work.value; });
    GovernmentOrder best{city.CityID, int(lowest - all.begin())};
    int most = 0;
    for (const Hero* one : handsFor(city))
        for (int field = 0; field < int(fields().size()); ++field) {
            const int room = City::MAX_PROPERTY - city.*fields()[std::size_t(field)].work.value;
            const GovernmentOrder order{city.CityID, field, 0, one->HeroID};
            if (const int gain = std::min(room, expected(order, *one, 1)); gain > most)
                best = order, most = gain;
        }
    return best;
}

GovernmentOrder::Gain GovernmentOrder::gain() const {
    const City* place = getCity(city);
    const Hero* hero = getHero(official);
    if (!place || !hero) return {};
    const int room = City::MAX_PROPERTY - place->*fields()[std::size_t(field)].work.value;
    return {std::min(room, expected(*this, *hero, 0.5)), std::min(room, expected(*this, *hero, 1.5))};
}

std::string GovernmentOrder::refusal() const {
    const City* place = getCity(city);
    if (!place || !place->isOfPlayer()) return "此地不归我方管辖。";
    if (place->*fields()[std::size_t(field)].work.value >= City::MAX_PROPERTY) return "已经做到极致。";
    const auto idle = story().getCityOfficalNoAction(place->InfluenceID, city);
    if (idle.empty()) return nobodyFree(*place);
    if (std::ranges::none_of(idle, [this](const Hero* one) { return one->HeroID == official; }))
        return official || !handsFor(*place).empty() ? "请选择执行人物！"
               : idle.size() == 1 && isNeededAtCourt(*idle.front())
                   ? "只剩陛下未行动，可留待本月朝会，也可亲自治理。"
               : growsByPlan(*place) ? "余下的人按发展方针行事更有成效，也可点选一位。"
                                     : "余下的人另有差事，也可点选一位。";
    const Influence* power = place->getInfluence();
    return power && power->Money < efforts()[std::size_t(effort)].cost ? "金钱不足！" : "";
}

Outcome GovernmentOrder::carryOut() const {
    if (std::string why = refusal(); !why.empty()) return refused(why);
    City& place = *getCity(city);
    Hero& hero = *getHero(official);
    const Field& chosen = fields()[std::size_t(field)];
    const int cost = efforts()[std::size_t(effort)].cost, before = place.*chosen.work.value;
    const double luck = Action::getRandom();
    spendOn(place, cost);
    bookMoney(*place.getInfluence(), "citydevelopment", cost);
    place.setCityData2UseMoney(cost);
    place.*chosen.work.value += expected(*this, hero, luck);
    place.dealData();
    static const std::pair<int Hero::*, Ability> kinds[] = {{&Hero::Control, Ability::Control},
                                                            {&Hero::Power, Ability::Power},
                                                            {&Hero::Intelligence, Ability::Intelligence},
                                                            {&Hero::Knowledge, Ability::Knowledge}};
    for (auto& [ability, kind] : kinds)
        if (ability == chosen.work.ability[0])
            hero.updateHeroExperience(kind, int(std::ceil((150 - hero.*ability) * luck * 0.5)));
    hero.setCredit(10);
    hero.setHeroAction(true);
    return done(std::string(chosen.name) + "已毕，" + place.Name + chosen.effect + "增加" +
                std::to_string(place.*chosen.work.value - before) + "。");
}
