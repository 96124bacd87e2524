#include "model/city/HandOver.h"
#include "core/GlobalConstant.h"
#include "model/army/ArmyTasks.h"
#include "model/city/City.h"
#include "model/city/Expedition.h"
#include "model/influence/Influence.h"
#include "model/influence/Shelter.h"
#include <algorithm>
#include <utility>

int menWithoutRoom(const City& place) { return std::max(0, place.ArmyCount - place.garrisonLimit(false)); }

void handOver(const std::vector<City*>& places, InfluenceId owner) {
    struct Leaving {
        City* place;
        const Influence* lord;
        int men;
    };
    std::vector<Leaving> leaving;
    for (City* place : places) { // all of them first: who leaves one finds no home in the next
        const Influence* old = place->getInfluence();
        const int men = old && owner && !GlobalConstant::isPlayer(owner) ? menWithoutRoom(*place) : 0;
        if (men) leaving.push_back({place, old, men});
        place->InfluenceID = owner;
        place->takeSoldiers(std::exchange(place->ArmyCount, 0) - men);
        place->dealData();
    }
    for (auto& [place, lord, men] : leaving)
        if (const City* home = shelterFor(*lord, Guest::Official, *place))
            file(Transfer{home->CityID, men, {}, {}, 0, place->CityID, lord->InfluenceID},
                 daysOfRetreat(*place, *home));
        else place->takeSoldiers(men), place->dealData();
}
