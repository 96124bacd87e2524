#include "data/Lists.h"
#include "data/codes/Places.h"

static bool isKind(const City& city, int kind) { return isMatchCityLook(city.LookID, kind); }

Cities StoryInfo::getCityByName(const std::string& name) const {
    return which(tCity, [&](City& c) { return c.Name == name; });
}
const Cities& StoryInfo::getCityByCityLook(int kind) const {
    if (kind < 1 || kind >= int(lists->kinds.size())) kind = 0; // no place is of kind 0
    auto& list = lists->kinds[kind];
    if (!list) list = which(tCity, [=](City& c) { return isKind(c, kind); });
    return *list;
}
Cities StoryInfo::getAllCity() const { return all(tCity); }
/// Nothing in the game calls it.
Cities StoryInfo::getAllEmptyCity() const {
    return which(lists->citiesOf({}),
                 [](City& c) { return isKind(c, PlaceKind::RegularCity) || isKind(c, PlaceKind::TownLook); });
}
Cities StoryInfo::getInfluenceCity(InfluenceId power) const { return lists->citiesOf(power); }
Cities StoryInfo::getInfluenceCity(InfluenceId power, int kind) const {
    return which(lists->citiesOf(power), [=](City& c) { return isKind(c, kind); });
}
Cities StoryInfo::getInfluenceCityWithout(InfluenceId power, CityId city) const {
    return which(lists->citiesOf(power), [=](City& c) { return c.CityID != city; });
}
Cities StoryInfo::getInfluenceCityBusiness(InfluenceId power, CityId without) const {
    return which(lists->citiesOf(power),
                 [=](City& c) { return c.CityID != without && isKind(c, PlaceKind::BusinessPlace); });
}
/// Nothing in the game calls it.
City* StoryInfo::getInfluenceLeaderCity(InfluenceId id) const {
    Influence* power = getInfluenceInfo(id);
    Hero* ruler = power ? getHero(power->LeaderID) : nullptr;
    return ruler ? getCity(ruler->Position) : nullptr;
}
Cities StoryInfo::getKingCityList(InfluenceId id) const {
    Influence* power = getInfluenceInfo(id);
    if (!power) return {};
    return which(lists->citiesOf(id), [=](City& c) {
        return c.LevelID == level::Seven && c.CultureID == power->CultureID &&
               isKind(c, PlaceKind::SettledPlace);
    });
}
Cities StoryInfo::getAllCityFromArea(AreaId area) const {
    return lists->cities.under(Lists::cityArea, area.key());
}
Cities StoryInfo::getAllCityFromArea2Influence(AreaId area, InfluenceId power) const {
    return which(lists->cities.under(Lists::cityArea, area.key()),
                 [=](City& c) { return c.InfluenceID == power; });
}
