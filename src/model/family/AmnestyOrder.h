#pragma once
#include "core/Id.h"
#include "model/orders/Outcome.h"

class City;
class Influence;

/// A decree for the whole realm: soldiers go home, prisoners too, and the granaries are opened. Each measure
/// is 1 when it is to be carried out.
struct AmnestyOrder {
    CityId city;
    int dismissReserves = 0, cutGarrisons = 0, freePrisoners = 0, openGranaries = 0;

    static AmnestyOrder proposal(const City& city);
    /// What each measure would do now, together with the chosen ones that come before it.
    struct Effects {
        int reserves = 0, garrisons = 0;
        int lostReserves = 0, lostGarrisons = 0; ///< men for whom their place has no room
        int prisoners = 0, homeless = 0;         ///< whose power has no place left: they become commoners
        int food = 0;                            ///< what is handed out
        double growth = 0;                       ///< of the people, up to 0.3
        bool relief = false;                     ///< so much that cities celebrate it
    };
    Effects effects() const;
    std::string refusal() const;
    Outcome carryOut();

  private:
    Effects run(bool inEarnest) const;
};

/// In the story of the Tang the peoples of the four quarters may hail an emperor who has just been merciful.
void hailAsKhagan(Influence& power);
