#include "model/orders/PrisonerOrder.h"
#include "data/Lookup.h"
#include "model/city/City.h"
#include "model/court/Execution.h"
#include "model/hero/Captives.h"
#include "model/influence/Influence.h"
#include <algorithm>

PrisonerOrder PrisonerOrder::proposal(const City& city) { return {city.CityID, {}}; }
std::vector<Hero*> PrisonerOrder::offered(const City& city) {
    auto all = city.getCityPrisoner();
    std::erase_if(all, [](const Hero* hero) { return isCondemned(*hero); });
    return all;
}
std::string PrisonerOrder::refusalAt(const City& city) {
    return offered(city).empty() ? "此地没有俘虏。" : "";
}

std::string PrisonerOrder::refusal() const {
    const City* place = getCity(city);
    if (!place || !place->isOfPlayer()) return "此地不归我方管辖。";
    const auto all = offered(*place);
    if (all.empty()) return refusalAt(*place);
    if (prisoners.empty()) return "请选择要处斩的俘虏。";
    for (HeroId id : prisoners)
        if (std::none_of(all.begin(), all.end(), [=](Hero* one) { return one->HeroID == id; }))
            return "此人已不在狱中。";
    return "";
}

Outcome PrisonerOrder::carryOut() const {
    if (std::string why = refusal(); !why.empty()) return refused(why);
    Influence& power = *getCity(city)->getInfluence();
    for (HeroId id : prisoners) {
        Hero& prisoner = *getHero(id);
        if (Influence* lord = prisoner.getInfluence(); lord && lord != &power)
            power.setInfluenceFriendly(*lord, power.getLeagueFriendly(lord->InfluenceID) - FRIENDSHIP);
        makeEnemies(prisoner, power.LeaderID);
        prisoner.bePutToDeath(power.InfluenceID);
        power.setFamous(-FAME);
    }
    return done(std::to_string(prisoners.size()) + "名俘虏已经处斩。");
}
