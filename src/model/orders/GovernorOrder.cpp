#include "model/orders/GovernorOrder.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "data/Which.h"
#include "data/codes/People.h"
#include "data/codes/Places.h"
#include "model/court/Loans.h"
#include "model/hero/Journeys.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include "model/influence/Kin.h"
#include "model/influence/Mutiny.h"
#include "model/orders/ArmyOrder.h"
#include "model/orders/Development.h"
#include "model/orders/RecruitOrder.h"
#include "model/orders/TransferOrder.h"
#include <algorithm>

std::vector<Hero*> GovernorOrder::candidates(const City& city) {
    auto all = story().getOfficalList(city.InfluenceID);
    std::erase_if(all, [&](const Hero* hero) {
        const City* seat = hero->getPosition();
        return !seat || seat->InfluenceID != city.InfluenceID || hero->isArmyJob() ||
               story().isLeaving(hero->HeroID) ||
               (hero->HeroID != city.LeaderID && story().isGovernor(hero->HeroID));
    });
    std::stable_sort(all.begin(), all.end(),
                     [](Hero* a, Hero* b) { return a->getHeroTotal() > b->getHeroTotal(); });
    return all;
}

Hero* GovernorOrder::onHisWay(const City& city) {
    for (Action* order : running<TakingOffice>())
        if (auto way = contentOf<TakingOffice>(*order); way.city == city.CityID) return getHero(way.governor);
    return nullptr;
}

DevelopmentId GovernorOrder::planFor(const City& city) {
    const bool isAtWar = !story().getInfluenceList_Enemy(city.InfluenceID).empty(),
               isKept = keepsConscripts(city);
    if (isAtWar && !isKept && city.NormalSoldier >= 1000 && RecruitOrder::isRoutine(city)) return plan::War;
    const bool isOver =
        city.DevelopmentID == plan::War && (isKept || (!isAtWar && city.NormalSoldier < 1000));
    return city.DevelopmentID && !isOver ? city.DevelopmentID : plan::Everything;
}

GovernorOrder GovernorOrder::proposal(const City& city) {
    GovernorOrder order{city.CityID, city.LeaderID, planFor(city)};
    if (const Hero* coming = onHisWay(city)) order.governor = coming->HeroID;
    if (getHero(order.governor)) return order;
    auto all = candidates(city);
    std::erase_if(all, [&](const Hero* hero) { return mightRiseIn(city, *hero); });
    auto canBeSpared = [&](const Hero& hero) { // who was just sent here may well have come for this
        return hero.Position == city.CityID ? !ArmyOrder::isOnlyGeneral(city, hero) : isToSpare(hero);
    };
    if (const auto spare = which(all, canBeSpared); !spare.empty()) all = spare;
    auto best =
        std::find_if(all.begin(), all.end(), [&](Hero* hero) { return hero->Position == city.CityID; });
    if (best == all.end()) best = all.begin();
    // A governor's plan works in cities. Elsewhere a lesser man will do, as long as one has no office.
    // Nobody sends his mother to a kiln, or a princess to the salt pans.
    if (best != all.end() && (*best)->Position != city.CityID && !city.isMatchCityLook(PlaceKind::AnyCity)) {
        double average = 0;
        const auto court = story().getOfficalList(city.InfluenceID);
        for (const Hero* one : court) average += one->getHeroTotal() / double(court.size());
        const auto sent = forErrands(court);
        const auto spare = std::find_if(all.rbegin(), all.rend(), [&](const Hero* hero) {
            return !hero->OfficalID && !hero->isInfluenceLeader() && !story().isWife(hero->HeroID) &&
                   std::ranges::count(sent, hero);
        });
        best =
            spare == all.rend() || (*spare)->getHeroTotal() > average ? all.end() : std::prev(spare.base());
    }
    order.governor = best == all.end() ? HeroId() : (*best)->HeroID;
    return order;
}

int GovernorOrder::days() const {
    const Hero* hero = getHero(governor);
    return hero && hero->Position != city ? hero->getMoveDays(getCity(city), hero->getPosition()) : 0;
}

std::string GovernorOrder::refusal() const {
    const City* place = getCity(city);
    if (!place || !place->isOfPlayer()) return "此地不归我方管辖。";
    const Hero* coming = onHisWay(*place);
    const bool sameMan = governor == place->LeaderID || (coming && coming->HeroID == governor);
    if (!governor)
        return candidates(*place).empty()  ? "我方暂无可以委任的官员。"
               : proposal(*place).governor ? "请选择太守。" // the player has taken the choice back
                                           : "没有闲员可派，请自行选择。";
    if (sameMan && plan == place->DevelopmentID) return "与现在的任命并无不同。";
    if (sameMan) return "";
    if (std::string why = Loan::bindsGovernor(*place); place->Leader() && !why.empty()) return why;
    if (coming) return coming->getFullName() + "正在赴任途中。";
    const auto all = candidates(*place);
    const Hero* hero = getHero(governor);
    if (std::none_of(all.begin(), all.end(), [&](Hero* one) { return one == hero; }))
        return (hero ? hero->getFullName() : "此人") + "已另有任用。";
    return "";
}

Outcome GovernorOrder::carryOut() const {
    if (std::string why = refusal(); !why.empty()) return refused(why);
    City& place = *getCity(city);
    place.setDevelopment(plan);
    const Hero* coming = onHisWay(place);
    if (governor == place.LeaderID || (coming && coming->HeroID == governor))
        return done("遵命，本地今后依此方针行事。");
    Hero& hero = *getHero(governor);
    letSettle(hero);
    const int journey = days();
    if (!journey) {
        place.setLeader(governor);
        return done(hero.isInfluenceLeader() ? "陛下亲自治理" + place.Name + "，实乃百姓之福。"
                                             : "臣定不负所托，治理好" + place.Name + "。");
    }
    file(TakingOffice{governor, city, place.InfluenceID, place.LeaderID}, journey);
    hero.setHeroAction(true);
    hero.Position.clear();
    hero.dealData();
    return done((hero.isInfluenceLeader() ? "臣等恭送陛下启程，约" : "臣即刻启程，约") +
                std::to_string(journey) + "日后到任。");
}
