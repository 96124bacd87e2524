#pragma once
#include "core/Distance.h"
#include "model/action/Timed.h"
#include "model/orders/Outcome.h"

class Army;
class City;
class Influence;

/// The treasure fleet at sea. It sails a point a day, pays before it sets out on a stage (VoyageStages.h) and
/// tells at its end what it has met. Beyond the map it lies at the southern edge.
struct TreasureVoyage {
    static constexpr auto kind = "R147";
    static constexpr Ending ending{Then::GoesOn, Then::GoesOn};
    InfluenceId power;
    int stage = -1, point = -1;
    int isPaid = 0; ///< the stage into which the next point leads
    int isTold = 0; ///< the end of this one
    HeroId admiral = {};
    void describe(auto& form) {
        form.object(power);
        form.member("index", stage), form.member("position_index", point);
        form.member("condition", isPaid), form.member("action", isTold), form.member("hero", admiral);
    }
    InfluenceId giver() const { return power; }
    bool onDay(Action&);
    std::string line() const, daysLeft(int) const;

    MapPoint position() const;
    /// The picture that shows how far it is: its frame is the stage, counted from 1.
    static constexpr const char* chart = "story/Roziz_IzaVav/swfs/view/voyage.movie";
    std::vector<std::string> lacking() const; ///< what holds it up today

    static std::vector<MapPoint> wayOf(int stage);
    /// Of the player's fleet; nothing when none is at sea.
    static std::optional<TreasureVoyage> underWay();

  private:
    bool relieve(const Influence& owner);
    void bringHome(Influence& owner) const;
    void land() const;
};

/// "船队出海": the leader of an army with treasure ships takes them out to sea.
struct VoyageOrder {
    CityId yard;
    static bool isYard(const City& place);
    static VoyageOrder proposal(const City& city);
    static std::string refusalAt(const City& place);
    Army* fleet() const;
    struct Price {
        std::string what;
        double needed, have;
    };
    std::vector<Price> firstPrice() const; ///< taken on the first day
    static std::string wholePrice(); ///< of all stages, in words; each is paid only from what can be spared
    std::string refusal() const;
    Outcome carryOut() const;
};
