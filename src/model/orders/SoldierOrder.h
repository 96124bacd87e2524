#pragma once
#include "core/Id.h"
#include "model/orders/Outcome.h"
#include <string>

class City;

/// An official leads soldiers and conscripts of a place to another. One that isn't ours yet they are to hold
/// once it has been taken; if it is still foreign when they come, they turn to the nearest of ours.
struct SoldierOrder {
    CityId from, to;
    HeroId officer;
    int soldiers = 0, conscripts = 0;
    bool comesHome = true;
    bool byPost = false; ///< over the post roads, in a third of the days

    /// From a place of ours the best commander, with what the neighbour in the greatest danger lacks and this
    /// place can spare; for a foreign one the nearest of ours that has men and somebody to lead them.
    static SoldierOrder proposal(const City& city);
    /// Soldiers whom it can do without, whoever lies next door.
    static int spareIn(const City& city);
    /// What the goal lacks, also against those who march on it, as far as this place can spare it.
    static SoldierOrder proposal(const City& city, const City& goal);
    /// Men who hold the walls, also when two thirds are out as an army. None in a mine: nobody marches on it.
    static int wantedIn(const City& city);
    static std::string refusalAt(const City& city); ///< why no men can be sent to hold it
    int led() const;                                ///< men whom the officer can lead
    int mostSoldiers() const, mostConscripts() const;
    int tooMany() const; ///< who finds no room there, and will live among its people
    int days() const;
    double food() const;
    std::string refusal() const;
    Outcome carryOut() const;
};
