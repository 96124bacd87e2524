#include "frontend/Neighbours.h"
#include "model/army/Army.h"
#include "data/Lookup.h"
#include "model/city/City.h"
#include "model/influence/Influence.h"
#include <algorithm>
#include <map>

/// Men under arms and men to call up, and what feeds them.
static double strength(const Influence& power) {
    return power.getArmyCount() + power.getSoldierCount() / 4 + power.getPeopleCount() / 200;
}

Neighbours::Neighbours(const Influence& power) {
    std::map<const Influence*, double> found;
    for (City* place : power.getCityList())
        for (CityId id : place->NearCity)
            if (City* near = getCity(id))
                if (Influence* other = getInfluence(near->InfluenceID);
                    other && other->InfluenceID != power.InfluenceID)
                    found.emplace(other, 0);
    double own = std::max(1.0, strength(power)), around = 0;
    for (auto& [other, value] : found) {
        value = strength(*other);
        powers.push_back(other);
        around = std::max(around, value / own);
    }
    std::sort(powers.begin(), powers.end(), [&](auto* a, auto* b) {
        return found[a] != found[b] ? found[a] > found[b] : a->InfluenceID.text() < b->InfluenceID.text();
    });
    // What lies open is lost first, whoever takes it: places without a governor, or with few men.
    double open = 0;
    const auto places = power.getCityList();
    for (const City* place : places) open += !place->Leader() + (place->getArmyCount() < 5000);
    open /= 2.0 * std::max<double>(1, double(places.size()));
    hardness = open < 0.15 ? 1 : open < 0.35 ? 2 : open < 0.55 ? 3 : open < 0.75 ? 4 : 5;
    // Who is stronger than all around him has time to fill them.
    hardness = std::max(1, hardness - (around < 0.6 ? 2 : around < 1.1 ? 1 : 0));
}

std::string Neighbours::stars() const {
    std::string text;
    for (int i = 1; i <= 5; ++i) text += i <= hardness ? "★" : "☆";
    return text;
}

std::string Neighbours::hardnessText() const {
    static constexpr const char* words[] = {"根基稳固", "进退有余", "群雄环伺", "强邻压境", "九死一生"};
    return stars() + " " + words[hardness - 1];
}
