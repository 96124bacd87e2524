#include "model/court/Decree.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "model/action/Action.h"
#include "model/city/City.h"
#include "model/influence/Announce.h"

void tellDecree(const std::string& words, CityId place, const NewsKind& kind) {
    announce(kind, words, GlobalConstant::InfluenceID, place);
}
void tellDecreeOf(const City& place, const std::string& words) {
    announce({.type = news::DecreeEnds,
              .content = place.Name + words,
              .city = place.CityID,
              .influence2 = GlobalConstant::InfluenceID,
              .alike = {.words = words}});
}
static std::string lapse(const std::string& decree, const std::string& why, const std::string& lost) {
    return decree + "中止：" + why + (lost.empty() ? "。" : "，" + lost + "。");
}
void tellLapseOf(CityId place, const std::string& decree, const std::string& why, const std::string& lost) {
    if (const City* city = getCity(place)) tellDecreeOf(*city, lapse(decree, why, lost));
    else tellDecree(lapse(decree, why, lost));
}
void tellLapse(const std::string& decree, const std::string& why, const std::string& lost, CityId place) {
    tellDecree(lapse(decree, why, lost), place);
}

bool isGivenAway(const City& place) {
    const Influence* we = getInfluence(GlobalConstant::InfluenceID);
    return we && !place.isOfOurHouse() && we->isLeagueWithInfluence(place.InfluenceID);
}

InfluenceId AtOurPlace::giver() const {
    const City* city = getCity(place);
    return city ? city->InfluenceID : InfluenceId();
}
bool AtOurPlace::isLost(const Action& order) const {
    const City* city = getCity(place);
    return !city || !story().isOneHouse(city->InfluenceID, order.InfluenceID); // a corps goes on with it
}
void AtOurPlace::tellEnd(const char* order, const std::string& lost) const {
    tellLapseOf(place, order, "此地已不归我方管辖", lost);
}
