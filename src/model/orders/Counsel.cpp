#include "model/orders/PlaceNeeds.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "data/codes/Places.h"
#include "model/army/Army.h"
#include "model/influence/Throne.h"
#include "model/search/SearchOrder.h"
#include "model/works/GreatWorks.h"
#include "model/works/WorkOrder.h"
#include <algorithm>

bool PlaceNeeds::isSeat() const { return power && seatOf(*power) == &city; }

/// Nothing is urgent. Where the great work of the place could begin today for less than half of the treasury,
/// that is said: they were full for years, and nobody knew.
static Counsel whenCalm(const City& city, const Influence* power) {
    const bool alone = power && power->getAllCityCount() <= 1;
    const std::string text =
        city.Name + "一切安好。" + (alone ? "可以" : "可以去看看别处，或") + "执行本回合。";
    const WorkOrder order{city.CityID};
    if (const GreatWork* work = order.work();
        work && power && work->price.money <= power->Money / 2 && order.waitsFor().empty())
        return advise<SearchOrder>(text + "库金充足，此地可以" + ReplaceAll(work->line, "。", "") +
                                       "：派人探索，以寻访为主，便会有人奏请开工。",
                                   Matter::Search, city);
    return {text};
}

/// A warning that nobody can act on doesn't hide what can be done: that is said with it, and comes first.
/// Only men stay where they are needed.
static void tellWayOn(std::vector<Counsel>& all) {
    if (all.empty() || all[0].matter != Matter::None) return;
    const auto next = std::ranges::find_if(all, [](const Counsel& one) {
        return one.matter != Matter::None && one.matter != Matter::March && one.matter != Matter::Raise;
    });
    if (next == all.end()) return;
    next->words = all[0].words + next->words;
    std::rotate(all.begin(), next, next + 1);
    all.erase(all.begin() + 1);
}

static std::vector<Counsel> counselForOurs(const City& city) {
    PlaceNeeds needs{city};
    auto& all = needs.all;
    const Army* enemy = nullptr;
    for (const Army* army : story().getAllArmyList())
        if (army->AttackCity == city.CityID && !army->isPlayer()) enemy = army;
    if (city.EventID == state::War || enemy) return needs.holdOut(enemy), all;

    needs.rescueNeighbour();
    // Once grain is bought, nothing waits for the next purchase.
    const Counsel food = needs.isHungry ? feed(city, *needs.power) : Counsel();
    const bool canWait = needs.isHungry && food.matter == Matter::None && !whyFoodWaits(city).empty();
    if (needs.isHungry && !canWait) all.push_back(food);
    needs.keepLoyal(), needs.buyGoods(), needs.appoint(), needs.garrison(), needs.employ(), needs.honour(),
        needs.makeFriends(), needs.setTaxes(), needs.fillUp(), needs.raise(), needs.march(),
        needs.findPeople();
    const auto urgent = std::ptrdiff_t(all.size());
    needs.findLeader(), needs.callGeneral(), needs.recruitMore(), needs.fetchGoods(), needs.govern(),
        needs.research();
    std::stable_partition(all.begin() + urgent, all.end(),
                          [](const Counsel& one) { return one.matter != Matter::None; });
    if (canWait) all.push_back(food);

    tellWayOn(all);
    if (all.empty()) all.push_back(whenCalm(city, needs.power));
    if (needs.hasArmies && !std::ranges::count(all, Matter::March, &Counsel::matter))
        all.push_back({"", Matter::March, city.CityID}); // never as the first
    return all;
}
std::vector<Counsel> counselFor(const City& city) {
    return city.isOfPlayer() ? counselForOurs(city) : std::vector{counselToTake(city)};
}
