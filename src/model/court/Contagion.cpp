#include "model/court/Contagion.h"
#include "core/Distance.h"
#include "data/Lookup.h"
#include "data/PlaceKinds.h"
#include "data/StoryInfo.h"
#include "data/codes/Places.h"
#include "model/city/City.h"
#include "model/court/Relief.h"
#include "model/hero/Hero.h"
#include "model/world/AskAbove.h"
#include <algorithm>

/// A calamity reaches the neighbours, unless somebody there or on the spot knows what to do.
struct Calamity {
    CityEventId event;
    double chance;
    ActionStyleId relief; ///< the order that spares a place
    bool (*spreads)(const City& from);
    std::vector<CityEventId> worse; ///< a neighbour that has one of these is spared
};
static const Calamity calamities[] = {{state::Plague,
                                       0.3,
                                       styleOf<PlagueRelief>(),
                                       [](const City& from) {
                                           const StoryInfo& date = story();
                                           return date.nGameYear % 3 == 0 &&
                                                  (date.nGameMonth < 4 || date.nGameMonth > 10) &&
                                                  from.getHerobyYiShu().empty();
                                       },
                                       {}},
                                      {state::Riot,
                                       0.2,
                                       styleOf<RiotRelief>(),
                                       [](const City& from) {
                                           Hero* governor = from.Leader();
                                           return governor && governor->Control + governor->Power < 160;
                                       },
                                       {state::Plague, state::Riot}},
                                      {state::Locusts,
                                       0.2,
                                       styleOf<LocustRelief>(),
                                       [](const City& from) {
                                           return story().nGameMonth >= 2 && story().nGameMonth <= 6 &&
                                                  from.getHerobyShenNong().empty();
                                       },
                                       {state::Locusts, state::Plague, state::Riot}}};

Contagion contagionFrom(const City& city) {
    const auto calamity = std::ranges::find(calamities, city.EventID, &Calamity::event);
    if (calamity == std::end(calamities) || !calamity->spreads(city)) return {};
    auto relieved = [&](CityId id) { return !runningOf(calamity->relief, id.text()).empty(); };
    if (relieved(city.CityID)) return {};
    Contagion all{calamity->chance, {}};
    for (CityId id : city.NearCity)
        if (City* near = getCity(id); near && near != &city && near->isMatchCityLook(PlaceKind::AnyCity) &&
                                      !isProofAgainst(*near, calamity->event) &&
                                      getLineDistance(near->nX - city.nX, near->nY - city.nY) < 2000 &&
                                      !std::ranges::count(calamity->worse, near->EventID) && !relieved(id))
            all.exposed.push_back(near);
    return all;
}
