#pragma once
#include "core/Id.h"
#include "model/army/Army.h"
#include "model/orders/Outcome.h"
#include "model/trade/Caravan.h"

/// "组建商队": an official takes goods from one of our places to another, with an escort from the garrison.
/// The same order sends on a caravan that stands there already.
struct CaravanOrder {
    static constexpr int ESCORT = 200;
    /// What follows the sale, as the player reads it; the record has numbers of its own.
    static constexpr struct {
        const char* name;
        int mode;
    } endings[] = {{"往返贸易", 1}, {"就地留驻", 0}, {"主帅回乡", 2}};

    CityId city, target;
    HeroId leader;
    int escort = ESCORT;
    int ending = 0;
    bool byPost = false; ///< unseen and unharmed, over the post roads
    ArmyId team;         ///< that stands in the place; empty for a new one

    /// Who carries most and isn't missed, to this place or to the one that gains most.
    static CaravanOrder proposal(const City& city, const City* target = nullptr);
    static CaravanOrder of(const Army& caravan);
    std::vector<Hero*> leaders() const;
    std::vector<City*> targets() const; ///< whoever gains most first
    void choosePlace();                 ///< the first of them
    bool hasPostRoad() const;           ///< stations of ours at both ends
    int most() const;                   ///< men
    CaravanRun run() const;
    CaravanRun loadFor(const City& place) const; ///< without the way: for comparing places
    std::string refusal() const;
    std::string warning() const; ///< whom it will have to fight
    Outcome carryOut() const;

  private:
    Army draft() const;
};
