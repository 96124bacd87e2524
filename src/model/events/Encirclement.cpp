#include "core/Distance.h"
#include "core/GlobalConstant.h"
#include "core/Numbers.h"
#include "core/Random.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "data/codes/People.h"
#include "model/influence/Dealings.h"
#include "model/events/Events.h"
#include "model/army/Army.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"
#include "model/goods/Item.h"
#include "model/influence/Announce.h"
#include "model/world/World.h"
#include <algorithm>

/// What hunger takes from a surrounded place, by the men who surround it: at least 0.5 %, at most as much
/// more.
struct Hunger {
    int men;
    double people, reserves, garrison, leastGarrison;
};
static constexpr Hunger hunger[] = {
    {300000, 0.055, 0.065, 0.045, 0.005}, {250000, 0.045, 0.055, 0.035, 0.005},
    {200000, 0.035, 0.045, 0.025, 0.005}, {150000, 0.025, 0.035, 0.015, 0.005},
    {100000, 0.015, 0.025, 0.01, 0.005},  {50000, 0.005, 0.015, 0.003, 0.002}};

static void starve(City& city, const Armies& camps, const Influence& besieger) {
    int ring = 0, men = 0;
    for (Army* army : camps) { // four others must stand apart from it, or there is a gap
        auto apart = [&](Army* other) {
            return other != army &&
                   getLineDistance(other->ArmyX - army->ArmyX, other->ArmyY - army->ArmyY) > 150;
        };
        if (std::count_if(camps.begin(), camps.end(), apart) > 3) ++ring, men += army->getArmyCount();
    }
    auto tier = std::find_if(std::begin(hunger), std::end(hunger), [&](auto& row) { return men > row.men; });
    if (ring <= 3 || tier == std::end(hunger)) return;
    auto lose = [](int& value, double range, double least) {
        value -= product(value, range * randomReal() + least);
    };
    lose(city.People, tier->people, 0.005);
    lose(city.NormalSoldier, tier->reserves, 0.005);
    lose(city.ArmyCount, tier->garrison, tier->leastGarrison);
    city.dealData();
    notify(notice::GreatSiege, besieger.InfluenceName + "的" + std::to_string(ring) + "路大军包围" +
                                   city.Name + "，城内百姓出逃，守军饿死不计其数。");
}

void refreshEncircleCity() {
    Influence* player = getInfluence(GlobalConstant::InfluenceID);
    if (!player) return;
    Armies camps;
    for (Army* army : story().getInfluenceArmyOutList(player->InfluenceID))
        if (army->kind() == Army::Camp || army->kind() == Army::Tower || army->kind() == Army::Fortress)
            camps.push_back(army);
    if (camps.size() < 5) return;
    for (City* city : story().getAllCity()) {
        if (city->isOfPlayer() ||
            (!city->isMatchCityLook(PlaceKind::AnyCity) && !city->isMatchCityLook(PlaceKind::SmallPlace)))
            continue;
        if (city->InfluenceID && player->isLeagueWithInfluence(city->InfluenceID)) continue;
        const MapPoint middle = World::getCenterPoint(*city);
        Armies near;
        for (Army* army : camps)
            if (getLineDistance(army->ArmyX - middle.x, army->ArmyY - middle.y) < 500) near.push_back(army);
        if (near.size() > 3) starve(*city, near, *player);
    }
}

void exploreItems() {
    Items hidden = story().getAllItemCityInside();
    if (hidden.size() > 5) hidden.resize(5);
    std::vector<HeroId> used;
    for (Item* treasure : hidden) {
        City* city = getCity(treasure->CityID);
        Influence* owner = city ? city->getInfluence() : nullptr;
        if (!owner || treasure->InfluenceID) continue;
        for (Hero* hero : story().getCityHero(city->CityID)) {
            const bool able = hero->TanSuo > 0 || hero->Knowledge > 86 || hero->AmbitionID == ambition::None;
            if (!able || hero->isShow <= 0 || !hero->InfluenceID ||
                GlobalConstant::isPlayer(hero->InfluenceID))
                continue;
            if (std::find(used.begin(), used.end(), hero->HeroID) != used.end()) continue;
            used.push_back(hero->HeroID);
            hand(*treasure, *owner);
            announce(news::TreasureFound,
                     "据说" + city->Name + "发现了宝物“" + treasure->Name + "”，已被" + owner->InfluenceName +
                         "所得。",
                     owner->InfluenceID, city->CityID);
            break;
        }
    }
}
