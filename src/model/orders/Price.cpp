#include "model/orders/Price.h"
#include "core/Text.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "data/Which.h"
#include "model/action/Timed.h"
#include "model/hero/Hero.h"
#include "model/influence/Announce.h"
#include "model/influence/Bonds.h"
#include "model/influence/Granary.h"
#include "model/influence/Kin.h"

/// By kind: how it reads, and what counts them when they are many.
static constexpr struct {
    const char *words, *unit;
} kinds[] = {{"与{}开战", "家"}, {"失去盟友{}", "家"}, {"与{}结盟", "家"}, {"释放{}", "人"},
             {"失去{}", "人"},   {"让出{}", "处"},     {"献出{}", "件"},   {"解散{}", "支"},
             {"付出{}", "项"},   {"中止{}", "件"}};

std::string listed(const Prices& prices) {
    std::vector<std::string> all;
    for (const Price& price : prices)
        if (!price.names.empty())
            all.push_back(ReplaceAll(price.words.empty() ? kinds[price.kind].words : price.words, "{}",
                                     someOf(price.names, kinds[price.kind].unit)));
    return join(all, "，");
}
std::string questionFor(const Prices& prices) {
    const std::string all = listed(prices);
    return all.empty() ? "" : "陛下，此举将" + all + "。是否执行？";
}

std::vector<std::string> namesOf(const std::vector<Influence*>& powers) {
    std::vector<std::string> names;
    for (const Influence* power : powers) names.push_back(power->InfluenceName);
    return names;
}
std::vector<std::string> namesOf(const std::vector<Hero*>& people) {
    std::vector<std::string> names;
    for (const Hero* person : people) names.push_back(person->getFullName());
    return names;
}

Prices pricesOfWar(const Influence& power, const std::vector<Influence*>& enemies) {
    auto friendly = [&](const Influence& one) { return power.isLeagueWithInfluence(one.InfluenceID); };
    auto peaceful = [&](const Influence& one) { return !power.isEnemyWithInfluence(one.InfluenceID); };
    return {{Price::Friend, namesOf(which(enemies, friendly))},
            {Price::War, namesOf(which(enemies, peaceful))}};
}
Prices pricesOfFollowing(const Influence& power, const Influence& lord) {
    auto former = lordsOf(power);
    std::erase(former, &lord);
    const Tribute first = tributeOf(power, lord, 100); // that is how friends begin
    const std::string text = "向{}称臣，每季纳贡，下次约" + doNumber(first.money, 2, "两") + "、粮" +
                             doNumber(first.food, 2, "石");
    return {{Price::War, namesOf(former), "与现宗主{}开战"}, {Price::Treaty, {lord.InfluenceName}, text}};
}
Price priceOfLeaders(const std::vector<Hero*>& leaving) {
    Price armies{Price::Army, {}, "{}"};
    for (const Hero* leader : leaving)
        if (const std::string fate = leader->fateOfArmy(); !fate.empty()) armies.names.push_back(fate);
    return armies;
}
Prices pricesOfArrest(Hero& official) {
    Prices all{{Price::Official, {official.getFullName()}, "将{}革职下狱"}, priceOfLeaders({&official})};
    const Influence* power = official.getInfluence();
    const std::string heir =
        power ? heirWithout(*power, [&](const Hero& one) { return &one == &official; }) : "";
    if (!heir.empty()) all.push_back({Price::Official, {ReplaceAll(heir, "。", "")}, "{}"});
    return all;
}
Price priceOfLeaving(const std::vector<CityId>& places, const std::function<bool(const Hero&)>& goesAlong) {
    Price ended{Price::Errand, {}, "中止{}，所费尽失"};
    for (const Action* order : story().getActionList()) {
        const auto* kind = isOfPlayer(*order) ? actionKind(order->Style) : nullptr;
        if (!kind || !kind->line) continue;
        const ActionSubject about = kind->about(*order);
        const bool ends =
            (kind->endsWithPlace &&
             std::ranges::any_of(about.places, [&](CityId id) { return std::ranges::count(places, id); })) ||
            (kind->endsWithOfficial && goesAlong && std::ranges::any_of(about.people, [&](HeroId id) {
                 const Hero* official = getHero(id);
                 return official && goesAlong(*official);
             }));
        const std::string line = ends ? kind->line(*order) : "";
        if (!line.empty()) ended.names.push_back(line.substr(0, std::min(line.find("，"), line.find("。"))));
    }
    return ended;
}
