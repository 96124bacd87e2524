#include "model/court/TitleOrder.h"
#include "data/StoryInfo.h"
#include "data/rules/RulesCity.h"
#include "data/rules/RulesHero.h"
#include "data/rules/RulesInfluence.h"
#include "model/city/City.h"
#include "model/court/Meeting.h"
#include "model/hero/Hero.h"
#include "model/influence/Announce.h"
#include "data/Lookup.h"
#include <algorithm>
#include <set>

std::vector<const HeroTitleRow*> TitleOrder::titles() { return story().getHeroTitleList(); }
const HeroTitleRow* TitleOrder::row() const {
    for (auto* one : titles())
        if (title && one->ID == title) return one;
    return nullptr;
}

/// The names of regions, once each, joined by ",".
static std::string namesOf(const IdList<AreaKind>& areas) {
    std::vector<std::string> names;
    for (AreaId id : areas)
        if (auto* area = story().getCityArea(id); area && !std::ranges::count(names, area->Area))
            names.push_back(area->Area);
    std::string all;
    for (auto& name : names) all += (all.empty() ? "" : ",") + name;
    return all;
}
std::string TitleOrder::birthplace(const HeroTitleRow& title) { return namesOf(title.BornPlace); }

std::vector<Hero*> TitleOrder::candidates(const HeroTitleRow& title) {
    const Influence* we = courtPower();
    const Hero* ruler = we ? we->Leader() : nullptr;
    if (!ruler || title.Count <= 0) return {};
    std::set<std::string> homes; // persons know the place of their birth by its name
    for (City& place : story().tCity)
        if (place.AreaID && title.BornPlace.has(place.AreaID)) homes.insert(place.Name);
    auto merit = [&title](const Hero* h) {
        return h->Credit * title.HeroCredit + h->Control * title.HeroControl + h->Power * title.HeroPower +
               h->Intelligence * title.HeroIntelligence + h->Knowledge * title.HeroKnowledge;
    };
    std::vector<Hero*> all = story().getHeroListWithoutTitle(we->InfluenceID);
    std::erase_if(all, [&](const Hero* h) {
        const int age = h->getHeroAge();
        return (!homes.empty() && !homes.contains(h->Place)) || age < title.HeroAgeMin ||
               age > title.HeroAgeMax || std::abs(h->Friendly - ruler->Friendly) >= title.FriendlyValue;
    });
    std::ranges::stable_sort(all, std::greater(), merit);
    all.resize(std::min(all.size(), std::size_t(2 * title.Count)));
    return all;
}

bool TitleOrder::isGiven(const HeroTitleRow& title) {
    return courtPower() && courtPower()->isEvent(title.ID);
}
std::string TitleOrder::bearers(const HeroTitleRow& title) {
    std::string names;
    if (courtPower())
        for (const Hero* hero : courtPower()->getHeroList())
            if (hero->Name3 == title.Name) names += (names.empty() ? "" : "、") + hero->getFullName();
    return names;
}

std::string TitleOrder::missing(const HeroTitleRow& title) {
    const Influence* we = courtPower();
    if (!we) return "没有势力可以封赏。";
    std::string all;
    auto lacks = [&all](const std::string& what) { all += (all.empty() ? "" : "；") + what; };
    if (we->Famous < title.InfluenceFamous)
        lacks("声望须达" + std::to_string(title.InfluenceFamous) + "，现为" + std::to_string(we->Famous));
    if (title.InfluenceStyle) {
        const int level = we->level(), lowest = Influence::getInfluenceLevel(title.InfluenceStyle);
        auto* rank = story().getInfluenceStyle(title.InfluenceStyle);
        if (level < 1 || level > lowest)
            lacks("君主须位至" + (rank ? rank->Style.of(we->CultureID) : title.InfluenceStyle.text()));
    }
    if (!title.Area.empty()) {
        const auto held = we->getWholeArea();
        if (std::ranges::none_of(held, [&](AreaId area) { return title.Area.has(area); }))
            lacks("须全据" + namesOf(title.Area));
    }
    if (const int fit = int(candidates(title).size()); fit < title.Count)
        lacks("须有" + std::to_string(title.Count) + "人合乎条件，现有" + std::to_string(fit) + "人");
    return all;
}

std::string TitleOrder::refusal() const {
    const HeroTitleRow* chosen = row();
    if (!chosen) return "请选择封号。";
    if (isGiven(*chosen)) return "此封号已经赐出。";
    if (heroes.empty()) return "请选择人物。";
    if (int(heroes.size()) != chosen->Count)
        return int(heroes.size()) > chosen->Count ? "人数过多。" : "人数过少。";
    const auto fit = candidates(*chosen);
    for (HeroId id : heroes)
        if (!std::ranges::count(fit, id, &Hero::HeroID)) return "所选人物不合封赏条件。";
    return missing(*chosen);
}

Outcome TitleOrder::carryOut() const {
    if (std::string why = refusal(); !why.empty()) return refused(why);
    Influence& we = *courtPower();
    const std::string name = row()->Name;
    we.setEvents(title);
    for (HeroId id : heroes) {
        Hero& hero = *getHero(id);
        hero.Name3 = name;
        hero.dealData();
        remember(hero, "被" + we.InfluenceName + "封赏为" + name + "。");
    }
    return done(heroes.size() > 1 ? "臣等必鞠躬尽瘁，死而后已。" : "臣必鞠躬尽瘁，死而后已。");
}
