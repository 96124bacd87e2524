#include "model/city/HandOver.h"
#include "core/GlobalConstant.h"
#include "data/Lookup.h"
#include "model/city/City.h"
#include "model/city/Expedition.h"
#include "model/influence/Shelter.h"
#include <algorithm>
#include <utility>

int menWithoutRoom(const City& place) { return std::max(0, place.ArmyCount - place.garrisonLimit(false)); }

void handOver(City& place, InfluenceId owner) {
    const Influence* old = place.getInfluence();
    const int men = old && owner && !GlobalConstant::isPlayer(owner) ? menWithoutRoom(place) : 0;
    if (const City* home = men ? shelterFor(*old, Guest::Official, place) : nullptr)
        send(place, *home, {men}, daysOfRetreat(place, *home));
    place.InfluenceID = owner;
    place.takeSoldiers(std::exchange(place.ArmyCount, 0));
    place.dealData();
}
