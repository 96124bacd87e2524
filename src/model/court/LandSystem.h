#pragma once
#include "model/court/Decree.h"
#include "model/influence/Influence.h"
#include <span>

/// "颁布制度": how the land of the power is held and taxed. It changes in January, once all land is the
/// state's and the people have enough to eat.
struct LandSystemOrder {
    PowerEventId system;

    struct System {
        PowerEventId code;
        const char* name;
        const char* description;
    };
    static std::span<const System> systems();
    static LandSystemOrder proposal(); ///< the one in force

    Prospects prospects() const;
    std::string advice() const { return "改制之后，下次收成即按新制征收。"; }
    std::string refusal() const;
    Outcome carryOut() const;
};
