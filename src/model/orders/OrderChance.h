#pragma once
#include "core/Id.h"
#include <functional>
#include <string>
#include <vector>

class City;
class Hero;

/// May something happen to an officer while he carries out an order in a place? The learned meet more than
/// others, and so do those who are close to their ruler, who serve under a wise counsellor or among loyal
/// people. Each order that luck has a part in is a row of these figures.
struct OrderChance {
    double against = 100, least = 0.6, spread = 0.6; ///< luck sets `against` × (`least` to `least + spread`)
    bool loyalPeople = true;                         ///< they help
    bool wholeLearning = false;                      ///< half points of learning don't count
    bool contentSeeMore = false; ///< all that they have learned helps those who want nothing for themselves

    double chance(const Hero& officer, const City& place) const; ///< from 0 to 1
    int percent(const Hero& officer, const City& place) const;   ///< for the player to see
    std::vector<HeroId> chosen(const std::vector<HeroId>& officers, const City& place) const; ///< by lot
};
inline constexpr OrderChance anyOrder{}, taxOrder{.wholeLearning = true};
/// A search in a place, by what the officers look for; each who has success finds something or meets
/// somebody.
inline constexpr OrderChance searchForTreasure{67, 0.9, 0.3, false, false, true},
    searchForMoney{100, 0.6, 0.4, false}, searchForPeople = anyOrder;
/// A day of a party in the open land: no ruler is near, and no people.
double exploringChance(const Hero& leader);
int wholePercent(double chance);

/// What follows an order once its words have been read: those whom the lot chooses meet one of the events of
/// its scene ("S17").
std::function<void()> mayMeetEvents(CityId place, const std::vector<HeroId>& officers,
                                    const std::string& scene, const OrderChance& odds = anyOrder);

/// The city events take them from here; without a screen nothing happens.
inline std::function<void(const std::vector<HeroId>& officers, const std::string& scene)> cityEvents;
