#pragma once
#include "core/Id.h"
#include "model/army/ArmySlots.h"
#include "model/orders/Outcome.h"
#include "model/trade/StationActions.h"
#include <string>
#include <vector>

class Army;
class City;
class Hero;
class Speciality;

/// Standing orders of the post stations. They need a messenger, who is there to carry them out.
std::string noMessenger(const City& station);

/// The stations send men to an army in the field, whenever it has room.
struct SupportOrder {
    CityId station;
    ArmyId army;
    HeroId officer;
    ArmySlots<int> men; ///< for each of its troops

    static SupportOrder proposal(const City& station);
    std::vector<Army*> armies() const;   ///< in the field, and without such an order
    std::vector<Hero*> officers() const; ///< who are in a place, and in no army
    void setArmy(ArmyId army);
    SupportCost cost() const;
    std::string refusal() const;
    Outcome carryOut() const;

  private:
    StationSupport content() const;
};

/// An official of a place sends its goods to the station, again and again: to be stored, or turned into
/// grain.
struct TransportOrder {
    static constexpr int SOONEST = 10, LATEST = 90; ///< days between two

    CityId station, from;
    bool grain = false;
    HeroId officer;
    std::vector<StationTransport::Load> loads;
    int every = 30;

    static TransportOrder proposal(const City& station, bool grain = false);
    void setFrom(CityId place); ///< with its best trader and half of its best good
    std::vector<City*> places() const;
    std::vector<Hero*> officers() const;
    int journey() const; ///< days
    StationTransport content() const;
    std::string refusal() const;
    Outcome carryOut() const;

  private:
    /// For grain what the place has most of. To be stored: of the goods that troops are made from the one
    /// that the station has least of; null when the place has none.
    const Speciality* bestOf(const City& place) const;
    double stored(const Speciality& goods) const;
};
