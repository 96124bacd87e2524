#include "model/court/RegionOrder.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "data/codes/People.h"
#include "data/rules/RulesCity.h"
#include "data/rules/RulesInfluence.h"
#include "model/court/Meeting.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include <algorithm>

std::vector<const AreaRow*> RegionOrder::regions() {
    std::vector<const AreaRow*> all;
    if (const Influence* power = courtPower())
        for (AreaId id : power->getWholeArea())
            if (auto* area = story().getCityArea(id)) all.push_back(area);
    return all;
}
Hero* RegionOrder::holder(AreaId region) {
    const OfficeRow* title = story().getAreaConferment(region);
    const auto holders = title && Meeting::held() ? story().getOffical2Hero(Meeting::held()->power, title->ID)
                                                  : std::vector<Hero*>();
    return holders.empty() ? nullptr : holders.front();
}
std::vector<Hero*> RegionOrder::officials() {
    if (!Meeting::held()) return {};
    std::vector<Hero*> all = Meeting::held()->free();
    std::erase(all, Meeting::held()->ruler());
    return all;
}
const OfficeRow* RegionOrder::title() const { return region ? story().getAreaConferment(region) : nullptr; }

std::string RegionOrder::nameOf(const OfficeRow& title) {
    const Influence* power = courtPower();
    return power ? title.Offical.of(power->CultureID) : "";
}

RegionOrder RegionOrder::proposal() {
    RegionOrder order;
    for (auto* area : regions())
        if (!order.region && story().getAreaConferment(area->ID) && !holder(area->ID))
            order.region = area->ID;
    const auto all = officials();
    const auto best =
        std::ranges::max_element(all, {}, [](const Hero* h) { return std::pair(!h->OfficalID, h->Credit); });
    if (best != all.end()) order.official = (*best)->HeroID;
    return order;
}

std::string RegionOrder::refusal() const {
    if (regions().empty()) return "须完整据有一个地区，才能封疆。";
    if (!std::ranges::count(officials(), official, &Hero::HeroID)) return "请选择目标人物。";
    return title() && std::ranges::count(regions(), region, &AreaRow::ID) ? "" : "请选择目标地区。";
}

/// So great a man changes how others stand to him: those beside him without an office, and those elsewhere
/// who hold one and deserved it more.
static void findFriendsAndRivals(Hero& risen) {
    for (Hero* other : story().getOfficalListWithoutLeader(risen.InfluenceID)) {
        if (other == &risen) continue;
        auto feel = [&](Relation his, Relation others) {
            risen.addRelation(his, other->HeroID), other->addRelation(others, risen.HeroID);
        };
        const int apart = risen.getFriendlyDValue(other),
                  years = std::abs(risen.getHeroAge() - other->getHeroAge());
        if (other->Position == risen.Position) {
            if (other->OfficalID) continue;
            if (apart > 200 && other->Credit > risen.Credit)
                feel(Relation::political_enemy, Relation::dissident);
            else if (apart < 20 && years <= 5) feel(Relation::friend_, Relation::friend_);
            else if (apart >= 20 && apart < 40 && years >= 6 && years <= 15)
                feel(Relation::subordinate, Relation::leader);
        } else if (other->OfficalID && other->Credit > 1.1 * risen.Credit &&
                   other->getHeroTotal() > risen.getHeroTotal() && apart > 100) {
            risen.addRelation(apart > 300   ? Relation::disagreement
                              : apart > 200 ? Relation::dissident
                                            : Relation::political_enemy,
                              other->HeroID);
        }
    }
}

Outcome RegionOrder::carryOut() const {
    if (std::string why = refusal(); !why.empty()) return refused(why);
    Hero& hero = *getHero(official);
    hero.setHeroAction(true);
    if (!hero.setOffical2(Meeting::held()->power, title()->ID)) return done();
    findFriendsAndRivals(hero);
    return done("多谢陛下，臣感激不尽", "S17");
}
