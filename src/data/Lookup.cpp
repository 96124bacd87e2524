/*
 * Answers lookups by id from the tables of the running game, each through story(), so that without
 * a game they search an empty one.
 */
#include "data/Lookup.h"
#include "core/GlobalConstant.h"
#include "data/StoryInfo.h"

StoryInfo& story() {
    if (GlobalConstant::dataStoryInfo) return *GlobalConstant::dataStoryInfo;
    // Built on the first call that needs it and shared afterwards, so whatever is written into it
    // stays.
    static StoryInfo none;
    return none;
}

Hero* getHero(HeroId id) { return story().tHero.find(id); }
City* getCity(CityId id) { return story().tCity.find(id); }
Army* getArmy(ArmyId id) { return story().tArmy.find(id); }
Influence* getInfluence(InfluenceId id) { return story().tInfluence.find(id); }
Item* getItem(ItemId id) { return story().tItem.find(id); }
Speciality* getSpeciality(SpecialityId id) { return story().tCitySpeciality.find(id); }
Action* getAction(ActionId id) { return story().tRoundAction.find(id); }
TradeCountry* getTradeCountry(CountryId id) { return story().tTradeCountry.find(id); }
