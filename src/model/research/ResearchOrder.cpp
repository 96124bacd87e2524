#include "model/research/ResearchOrder.h"
#include "core/Numbers.h"
#include "core/Random.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "data/rules/RulesCity.h"
#include "model/action/Action.h"
#include "model/city/City.h"
#include "model/goods/Speciality.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include "model/orders/Envoys.h"
#include "model/city/Treasury.h"
#include "model/research/Technology.h"
#include "model/research/TechnologyEffects.h"
#include <algorithm>

const CityTechnologyRow* ResearchOrder::row() const { return story().getCityTechnology(technology); }

ResearchOrder ResearchOrder::proposal(const City& city, TechnologyId technology) {
    ResearchOrder order{city.CityID, technology, {}};
    if (!technology)
        for (const CityTechnologyRow* row : story().getCityTechnologyList())
            if (isTechnologyReady(*row, &city) && !city.TechnologyID.has(row->ID)) {
                const ResearchOrder next = proposal(city, row->ID);
                if (!order.technology || next.refusal().empty()) order = next;
                if (next.refusal().empty()) break;
            }
    if (const CityTechnologyRow* row = order.row(); row && !order.officer)
        if (auto able = researchers(city, *row); !able.empty()) order.officer = able.front()->HeroID;
    return order;
}

static int skillOf(const Hero& hero) { return (hero.TianJi > 0) + 2 * (hero.TanSuo > 0); }
static bool knowsBoth(const Hero& hero) { return skillOf(hero) == 3; }

Heroes ResearchOrder::researchers(const City& city, const CityTechnologyRow& technology) {
    Heroes able =
        story().getCityHeroTechnologyDevelopment(technology.Knowledge, city.CityID, city.InfluenceID);
    std::ranges::stable_sort(able, {}, [](const Hero* h) { return std::pair(-skillOf(*h), h->Knowledge); });
    return able;
}

std::vector<std::string> ResearchOrder::goodsFor(TechnologyId technology) {
    static const std::pair<const char*, std::vector<std::string>> needs[] = {
        {"T12", {"皮毛"}}, {"T14", {"战马"}}, {"T15", {"战马"}},         {"T16", {"战象"}}, {"T17", {"骆驼"}},
        {"T22", {"硫磺"}}, {"T23", {"棉花"}}, {"T26", {"铜矿", "铁矿"}}, {"T40", {"皮革"}}};
    for (auto& [id, goods] : needs)
        if (technology == id) return goods;
    return {};
}
int ResearchOrder::stockOf(const std::string& good) const {
    const City* place = getCity(city);
    if (!place || !place->InfluenceID) return 0;
    return story().getCitySpecialityCountByName(place->InfluenceID, {good})[good];
}

/// Ships ask a place that has grown large to know the sea; smaller ones may build what they can.
static std::string shipyardMissing(TechnologyId technology, const City& place) {
    static constexpr struct {
        const char *id, *level;
        int seafaring;
    } ships[] = {{"T91", "一", 300}, {"T92", "二", 400}, {"T93", "三", 600}, {"T94", "四", 800}};
    for (int i = 0; i < 4; ++i)
        if (technology == ships[i].id && place.HangHai < ships[i].seafaring && place.getValue2Level() > i)
            return "本城航海值不足" + std::to_string(ships[i].seafaring) + "且城市级别不低于" +
                   ships[i].level + "级！";
    return "";
}

/// Why nobody of the place can be chosen.
static std::string nobodyAble(const City& place, const CityTechnologyRow& wanted) {
    return story().getCityOfficalNoAction(place.InfluenceID, place.CityID).empty()
               ? nobodyFree(place)
               : "此地空闲的官员中，无人学识达到" + std::to_string(wanted.Knowledge) + "且通晓探索或天机。";
}

std::string ResearchOrder::refusal() const {
    const City* place = getCity(city);
    const CityTechnologyRow* wanted = row();
    if (!place || !wanted) return "操作错误！";
    if (!place->isOfPlayer()) return "此地不归我方管辖。";
    const Heroes able = researchers(*place, *wanted);
    if (able.empty()) return nobodyAble(*place, *wanted);
    if (!std::ranges::count(able, getHero(officer))) return "请选择执行人物！";
    if (place->getInfluence()->Money < wanted->Money) return "研发费用不足！";
    std::string missing;
    for (const std::string& good : goodsFor(technology))
        if (stockOf(good) < AMOUNT) missing += good + "数量不足！";
    if (!missing.empty()) return missing;
    if (std::string why = shipyardMissing(technology, *place); !why.empty()) return why;
    return place->TechnologyID.has(technology) || !isTechnologyReady(*wanted, place) ? "操作错误！" : "";
}

bool ResearchOrder::isWorthwhile() const {
    return refusal().empty() && row()->Money <= getCity(city)->getInfluence()->Money / 1000;
}

/// From whichever places have some.
static void useUp(InfluenceId power, const std::string& good) {
    int owed = ResearchOrder::AMOUNT;
    for (Speciality* stock : randomSort(story().getCitySpecialityByName(power, good))) {
        const int taken = std::min(owed, stock->Count);
        owed -= taken, stock->Count -= taken;
        stock->dealData();
        if (owed == 0) return;
    }
}

Outcome ResearchOrder::carryOut() const {
    if (std::string why = refusal(); !why.empty()) return refused(why);
    City& place = *getCity(city);
    Hero& hero = *getHero(officer);
    const int cost = row()->Money;
    if (!place.addTechnology(technology, knowsBoth(hero) ? 20 : 0)) return refused("操作错误！");
    spendOn(place, cost);
    for (const std::string& good : goodsFor(technology)) useUp(place.InfluenceID, good);
    const double learned = (150 - hero.Knowledge) * Action::getRandom() * 0.5;
    hero.setCredit(cut(cost * (knowsBoth(hero) ? 1.2 : 1) / 1000));
    hero.updateHeroExperience(Ability::Knowledge, cut(std::ceil(learned)));
    hero.setHeroAction(true);
    return done(applyTechnology(technology, place, hero));
}
