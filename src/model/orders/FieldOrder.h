#pragma once
#include "core/Id.h"
#include "model/army/ArmySlots.h"
#include "model/orders/Outcome.h"
#include "model/city/Supplies.h"
#include <string>
#include <vector>

class Army;
class City;

/// An official of a place helps one of our armies in the field, or misleads one of the enemy's.
struct FieldOrder {
    enum Deed { Encourage, Reinforce, Confuse, FakeOrder };
    static constexpr int RANGE = 2000, STRATAGEM_PRICE = 5000; ///< map pixels from the place; money

    CityId city;
    Deed deed = Encourage;
    HeroId official;
    ArmyId army;
    int men = 0; ///< who go to reinforce it

    /// The best official, and the army that needs it most.
    static FieldOrder proposal(const City& city, Deed deed = Encourage);
    std::vector<Army*> armies() const; ///< in reach, the nearest first
    const char* nobodyNear() const;    ///< what is said when there are none
    bool isStratagem() const { return deed >= Confuse; }

    int days() const;             ///< until it has an effect
    int lasts() const;            ///< how many days the army is in high spirits, or in confusion
    int morale() const;           ///< of an army that is encouraged
    int chance() const;           ///< that a false order is believed, in 100
    int most() const;             ///< men who can still join
    ArmySlots<int> share() const; ///< how they are spread over its troops
    Supplies cost() const;
    std::string refusal() const;
    Outcome carryOut() const;
};
