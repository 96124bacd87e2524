#include "core/Json.h"
#include "model/world/WorldState.h"
#include <nlohmann/json.hpp>

/// Regions that the power holds whole: it has land there, and all their cities.
static std::vector<AreaId> wholeAreas(const StoryInfo& story, InfluenceId power) {
    std::vector<AreaId> areas;
    for (City* city : story.getInfluenceCity(power, PlaceKind::TerritorialPlace))
        if (city->AreaID && std::find(areas.begin(), areas.end(), city->AreaID) == areas.end() &&
            story.isOwnAreaByInfluence(city->AreaID, power))
            areas.push_back(city->AreaID);
    return areas;
}

void World::refreshCity2Influence() {
    objCity2Influence.clear();
    std::vector<AreaId> taken;
    for (City* city : state->story.getCityByCityLook(PlaceKind::RecordedPlace)) {
        Influence* owner = state->story.getInfluenceInfo(city->InfluenceID);
        auto [entry, isNew] = objCity2Influence.try_emplace(owner ? owner->InfluenceID : InfluenceId());
        Holding& holding = entry->second;
        holding.citys.push_back(city->CityID);
        if (owner && isNew) {
            holding.name = owner->InfluenceName;
            holding.color = owner->Color;
            holding.areas = wholeAreas(state->story, owner->InfluenceID);
            taken.insert(taken.end(), holding.areas.begin(), holding.areas.end());
        } else if (!owner && city->AreaID) {
            auto in = [&](const std::vector<AreaId>& list) {
                return std::find(list.begin(), list.end(), city->AreaID) != list.end();
            };
            if (!in(taken) && !in(holding.areas)) holding.areas.push_back(city->AreaID);
        }
    }
}

void World::addThumbVicissitude() {
    Json leaf = Json::array();
    for (Influence* power : state->story.getInfluenceList()) {
        IdList<CityKind> citys;
        IdList<AreaKind> areas;
        for (City* city : state->story.getInfluenceCity(power->InfluenceID)) citys.add(city->CityID);
        for (AreaId area : wholeAreas(state->story, power->InfluenceID)) areas.add(area);
        leaf.push_back({{"InfluenceID", power->InfluenceID.text()},
                        {"InfluenceName", power->InfluenceName},
                        {"Color", power->Color},
                        {"Citys", citys.text()},
                        {"Areas", areas.text()}});
    }
    state->story.addThumbVicissitude(encodeJSON(leaf));
}
