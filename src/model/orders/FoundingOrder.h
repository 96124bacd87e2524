#pragma once
#include "core/Id.h"
#include "model/army/Army.h"
#include "model/orders/Outcome.h"
#include "model/city/Supplies.h"
#include <optional>
#include <span>
#include <string>
#include <vector>

class City;
class Hero;

/// Settlers leave a city and found a new place: they march to the site and build there with what was
/// set aside as they left.
struct FoundingOrder {
    enum Kind { Facility, Port, Pass, Town, Station };
    static constexpr int LEAST = 10000; ///< people who go

    CityId city;
    Kind kind = Facility;
    LookId look;    ///< what it becomes
    CityId station; ///< which one, of a post station
    HeroId leader;
    int people = 0;
    std::string name;
    std::optional<MapPoint> site;

    /// The nearest site, the fewest people, and whoever is missed least, for he stays there. A post station
    /// is founded from its own city, whichever station asks for it.
    static FoundingOrder proposal(const City& city, Kind kind = Facility);
    template <Kind kind> static std::string refusalAt(const City& city) { return refusalAt(city, kind); }
    static std::string refusalAt(const City& city, Kind kind);

    struct Work {
        LookId look;
        const char* use; ///< what it is good for
    };
    static std::span<const Work> works(); ///< the facilities
    static std::string refusalOf(const Work& work, const City& city);
    static std::vector<CityId> missingStations(InfluenceId power);
    void setStation(CityId station);
    void setWork(LookId look); ///< it may need another site

    Army party() const; ///< as it would set out
    std::vector<Hero*> leaders() const;
    std::vector<MapPoint> sites() const;
    int most() const;
    int days() const;      ///< on the way
    int worksFor() const;  ///< days of building
    Supplies cost() const; ///< as it stands today
    std::string refusal() const;
    Outcome carryOut() const;

  private:
    HeroId founder() const; ///< a new city has the best: he governs it
    std::string path() const;
    const City* barredBy() const; ///< a foreign place that stands on the way
};
