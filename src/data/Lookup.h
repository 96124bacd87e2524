#pragma once
#include "core/Id.h"

class Action;
class Army;
class City;
class Hero;
class Influence;
class Item;
class Speciality;
class StoryInfo;
class TradeCountry;

/// The running game; an empty one while none runs, so that a question always has an answer.
StoryInfo& story();

/// The live record of the running game; null for an empty id, one that nobody has, or when no game is loaded.
Hero* getHero(HeroId id);
City* getCity(CityId id);
Army* getArmy(ArmyId id);
Influence* getInfluence(InfluenceId id);
Item* getItem(ItemId id);
Speciality* getSpeciality(SpecialityId id);
Action* getAction(ActionId id);
TradeCountry* getTradeCountry(CountryId id);
