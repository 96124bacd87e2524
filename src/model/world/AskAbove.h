#pragma once
#include "core/Id.h"
#include <string>

class Army;
class City;
class Hero;
class Influence;
class Speciality;
struct MapPoint;
struct Settlement;

/// What the rules of the records ask of the subjects above them, which they don't know otherwise. Each answer
/// stands with its subject, in the folder that is named.

// model/court
double orderedProduce(const City& city, const Speciality& goods); ///< what decrees make of a place's produce
double overseenTax(const City& city, double tax);                 ///< what its overseer makes of it
bool isBoundByLoan(const City& seat);                             ///< its governor stands surety there
void mournEmpress(const Influence& power, double share);          ///< what its places still make meanwhile
// model/trade
void tradeOn(City& place, Army& caravan); ///< it sets out for home or for its next market, if that pays
void turnBackConvoys(const Army& gone);   ///< they were on their way to it
bool makesNothing(const City& place);
void passOnLoads(const Speciality& gone); ///< its maker is gone: what is on its way stays goods of that name
// model/works
MapPoint cornerOf(const Settlement& site, const City& from); ///< where a place that a work founds is painted
// model/research
bool isProofAgainst(const City& city, CityEventId calamity); ///< it has learned to prevent it, or is guarded
// model/diplomacy
void recallEnvoy(
    const Hero& ruler); ///< who comes to a throne or gets land on the way turns back, and it is told
