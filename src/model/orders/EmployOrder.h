#pragma once
#include "core/Id.h"
#include "model/orders/Outcome.h"
#include <string>
#include <vector>

class City;
class Hero;

/// An official tries to win a free person or a prisoner for his power.
struct EmployOrder {
    CityId city;
    HeroId person, adviser;

    static std::vector<Hero*> offered(const City& city); ///< all in the power's places
    static std::string refusalAt(const City& city);      ///< there is nobody to ask
    enum Mood { Unwilling, Wavering, Willing };
    static Mood mood(const City& city, const Hero& person, const Hero& adviser);
    static const char* name(Mood mood);
    static double reluctance(const City& city, const Hero& person,
                             const Hero& adviser);            ///< below 0 he joins, give or take 10
    static int loyalty(const City& city, const Hero& person); ///< as it will be once he has joined
    static bool canBeKept(const City& city, const Hero& person); ///< by gifts, should he not be content
    /// The head of his clan, who will call him away to another lord.
    static const Hero* callOf(const City& city, const Hero& person);
    static HeroId bestAdviser(const City& city, const Hero* person = nullptr);

    /// The one who would come most gladly and may stay, and who could bring him.
    static EmployOrder proposal(const City& city);
    std::string refusal() const;
    Outcome carryOut() const; ///< answers with the person's words; whether he joined, his power tells
};
