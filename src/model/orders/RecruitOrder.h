#pragma once
#include "core/Id.h"
#include "model/orders/Outcome.h"
#include <string>

class City;
class Hero;

/// An officer turns men who are liable to serve into soldiers of the garrison.
struct RecruitOrder {
    CityId city;
    HeroId officer;
    int men = 0;

    /// Whoever can raise most, and as many as he can while the treasury pays.
    static RecruitOrder proposal(const City& city);
    /// A place calls its men up once a round. Only training grounds take pupils as often as one likes, so the
    /// order itself doesn't ask for it.
    static std::string refusalAt(const City& city);
    static bool isRoutine(const City& city);         ///< given there three rounds in a row, until now
    static std::string noneToCall(const City& city); ///< why, where nobody is left to be called up
    /// How many he can raise there. Under siege, with `pressed`, half as many more answer the call.
    static int most(const City& city, const Hero& officer, bool pressed);
    static double price(const Hero& officer); ///< a man

    int most() const;
    int affordable() const;
    int cost() const;
    std::string refusal() const;
    Outcome carryOut() const;
};
/// Works would stand still without its conscripts. They are called only against an enemy.
bool keepsConscripts(const City& city);
