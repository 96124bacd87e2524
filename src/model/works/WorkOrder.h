#pragma once
#include "core/Id.h"
#include "model/orders/Outcome.h"
#include "model/world/Reports.h"
#include <map>
#include <string>

class City;
class Influence;
struct GreatWork;

/// An official asks leave to begin the great work of a place.
struct WorkOrder {
    CityId place;
    HeroId official;

    /// The work that can be thought of there now, though much may be missing; null for none.
    const GreatWork* work() const;
    std::vector<std::string> missing() const; ///< a line each, with its figures
    std::string refusal() const;              ///< in his words, and below them all that is missing
    /// Why nobody asks for it today: what is missing, or that the ruler has put it off. Empty when he is
    /// asked.
    std::string waitsFor() const;
    void putOff() const;          ///< he said no: for a year nobody asks again
    std::string question() const; ///< what it takes, and whether to begin
    Outcome carryOut() const;     ///< without words where `news` tells the realm
    Notice news() const;          ///< a page about the beginning; type 0 for none
};

/// Conscripts who must stand ready in a place, or its works stand still.
int conscriptsForWorks(const City& place);
/// Goods that the works of a power will still take: those that go on, and those that wait for nothing else.
std::map<std::string, double> goodsForWorks(const Influence& power);
