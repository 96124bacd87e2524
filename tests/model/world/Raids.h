#pragma once
#include "core/GlobalConstant.h"
#include "data/StoryInfo.h"
#include "model/army/Army.h"
#include "model/city/City.h"
#include "model/city/Expedition.h"
#include "model/world/World.h"
#include <stdexcept>

/// An army of its garrison, under the best who are free there.
inline Army& raiseAt(City& place, int men) {
    const auto officers = groupOfficers(place.getArmyOtherHero(), 80, false);
    Army* army = officers.empty() ? nullptr : raiseFromGarrison(place, officers.front(), men, City::siege);
    return army ? *army : throw std::runtime_error("no army in " + place.Name);
}
/// An enemy marches: half of his men.
inline Army& attack(City& from, const City& place, int men) {
    from.ArmyCount = 2 * men;
    Army& army = raiseAt(from, men);
    marchOut(army, from, GlobalConstant::world->getPath2City(from, place).path, place.CityID);
    return army;
}

/// A place of the same power near this one, and the foreign place next door from which it can be attacked.
struct Border {
    City *ours = nullptr, *theirs = nullptr;
    explicit Border(const City& seat) {
        for (City* near : seat.getNearCity2Influence(seat.InfluenceID))
            for (City* foreign : near->getNearCity())
                if (foreign->InfluenceID && foreign->InfluenceID != seat.InfluenceID &&
                    !groupOfficers(foreign->getArmyOtherHero(), 80, false).empty())
                    ours = near, theirs = foreign;
        if (!ours) throw std::runtime_error("nobody lives beside " + seat.Name);
    }
};
