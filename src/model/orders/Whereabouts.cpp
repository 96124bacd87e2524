#include "model/orders/Whereabouts.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "model/army/Army.h"
#include "model/army/ArmyTasks.h"
#include "model/city/City.h"
#include "model/diplomacy/Missions.h"
#include "model/hero/Hero.h"
#include "model/hero/Journeys.h"
#include "model/influence/Influence.h"
#include "model/works/TreasureVoyage.h"

Whereabouts whereIs(const Hero& hero) {
    auto onTheWay = [&](const Action& order, CityId to, const std::string& doing) {
        return Whereabouts{
            true, to, {}, hero.getFullName() + doing + "，预计" + std::to_string(order.Days) + "天到达。"};
    };
    if (hero.getPosition()) return {true, hero.Position, {}};
    for (const Army* army : story().getArmyJob(hero.HeroID))
        if (army->isOutside()) return {true, {}, army->ArmyID};
        else if (getCity(army->Position)) return {true, army->Position, army->ArmyID};
    for (const Action* order : running<Journey>(hero.HeroID))
        if (const City* goal = getCity(contentOf<Journey>(*order).to))
            return onTheWay(*order, goal->CityID, "正在前往" + goal->Name + "中");
    for (const Action* order : running<TakingOffice>(hero.HeroID))
        if (const City* seat = getCity(contentOf<TakingOffice>(*order).city))
            return onTheWay(*order, seat->CityID, "正在前往" + seat->Name + "赴任太守");
    for (const Action* order : running<Embassy>(hero.HeroID)) // an embassy names no place
        if (const Influence* host = getInfluence(contentOf<Embassy>(*order).host))
            return onTheWay(*order, {}, "正在出使前往" + host->InfluenceName + "中");
    for (const Action* order : running<Transfer>())
        if (const auto load = contentOf<Transfer>(*order); load.officer == hero.HeroID)
            if (const City* goal = getCity(load.to))
                return onTheWay(*order, goal->CityID, "正在前往" + goal->Name + "输送兵力");
    for (const Action* order : running<TreasureVoyage>())
        if (const auto voyage = contentOf<TreasureVoyage>(*order); voyage.admiral == hero.HeroID)
            return {true, {}, {}, hero.getFullName() + "正率宝船队远航，尚在海上。"};
    return {};
}
