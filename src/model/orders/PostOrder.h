#pragma once
#include "core/Id.h"
#include "model/orders/Outcome.h"
#include "model/orders/SoldierOrder.h"
#include <string>
#include <vector>

class Army;
class City;
class Hero;

/// Over the post roads, from a station or its city to another of our cities that has one: officials, an army,
/// soldiers or conscripts.
struct PostOrder {
    enum Load { Officials, Troop, Soldiers, Conscripts };

    CityId station;
    Load load = Officials;
    CityId from, to;
    std::vector<HeroId> officials; ///< who travel
    ArmyId army;
    HeroId leader; ///< of the men
    int men = 0;

    static PostOrder proposal(const City& station, Load load = Officials);
    static City* cityOf(const City& station); ///< that it serves
    static City* stationOf(const City& city); ///< its station, if it belongs to the same power
    std::vector<City*> starts() const, goals() const;
    std::vector<Hero*> travellers() const;
    std::vector<Army*> armies() const;
    SoldierOrder convoy() const;
    int most() const;
    int days() const;
    std::string refusal() const;
    Outcome carryOut() const;
};
