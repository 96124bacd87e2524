#include "model/search/SearchOrder.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "model/action/Action.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"
#include "model/influence/Kin.h"
#include "model/orders/Envoys.h"
#include <algorithm>
#include <cmath>
#include <tuple>

const OrderChance& SearchOrder::odds() const {
    static const OrderChance* const all[] = {&searchForTreasure, &searchForMoney, &searchForPeople};
    return *all[std::clamp(aim, 0, 2)];
}

SearchOrder SearchOrder::proposal(const City& city, int aim) {
    SearchOrder order{city.CityID, {}, aim};
    const Heroes idle = forErrands(story().getCityOfficalNoAction(city.InfluenceID, city.CityID));
    const auto best = std::ranges::max_element(idle, {}, [&](const Hero* hero) {
        // Of equals the least learned goes: the others have more to do.
        return std::tuple(order.odds().chance(*hero, city) * readinessOf(*hero), !hero->isInfluenceLeader(),
                          -hero->Knowledge);
    });
    if (best != idle.end()) order.officers = {(*best)->HeroID};
    return order;
}

/// Whoever has been told to search here for a great work finds the way to it open.
SearchOrder SearchOrder::proposal(const City& city) {
    const PlaceRule rule = city.isOfPlayer() ? placeRuleAt(city) : PlaceRule();
    return proposal(city, rule.kind != PlaceRule::Nothing && rule.waitsFor.empty() ? 2 : 0);
}

int SearchOrder::percent() const {
    const City* place = getCity(city);
    double failure = 1;
    for (HeroId id : officers)
        if (const Hero* officer = getHero(id); officer && place)
            failure *= 1 - odds().chance(*officer, *place);
    return wholePercent(1 - failure);
}

PlaceRule SearchOrder::waiting() const {
    const City* place = getCity(city);
    return place && aim == 2 ? placeRuleAt(*place) : PlaceRule();
}

bool SearchOrder::isCertain() const {
    const PlaceRule rule = waiting();
    return rule.kind != PlaceRule::Nothing && rule.waitsFor.empty() &&
           (!rule.leader || std::ranges::count(officers, rule.leader) > 0);
}

std::string SearchOrder::refusal() const {
    const City* place = getCity(city);
    if (!place || !place->isOfPlayer()) return "此地不归我方管辖。";
    const Heroes idle = story().getCityOfficalNoAction(place->InfluenceID, city);
    const bool able =
        std::ranges::all_of(officers, [&](HeroId id) { return std::ranges::count(idle, getHero(id)) > 0; });
    return officers.empty() || !able ? "请选择执行人物！" : "";
}

Outcome SearchOrder::carryOut() {
    if (std::string why = refusal(); !why.empty()) return refused(why);
    history = {};
    if (const PlaceRule rule = waiting(); rule.kind != PlaceRule::Nothing) {
        std::ranges::stable_partition(officers,
                                      [&](HeroId id) { return id == rule.leader; }); // he goes first
        history = meetAt(city, officers);
        if (history.kind != Encounter::Nothing) return done();
    }
    const std::vector<HeroId> lucky = odds().chosen(officers, *getCity(city));
    for (HeroId id : lucky) {
        Hero& officer = *getHero(id);
        const double learned = (150 - officer.Knowledge) * Action::getRandom() * 0.5;
        officer.updateHeroExperience(Ability::Knowledge, int(std::ceil(learned)));
    }
    for (HeroId id : officers) getHero(id)->setHeroAction(true);
    if (lucky.empty()) return done("陛下，臣不才，未能取得任何收获！");
    run.emplace(ExploreInsideAction::Style(aim + 1), lucky, "S19");
    return done();
}
