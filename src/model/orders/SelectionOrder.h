#pragma once
#include "core/Id.h"
#include "model/hero/Hero.h"
#include "model/orders/Outcome.h"
#include <string>
#include <vector>

class Influence;

/// "选拔人才": once a season an official examines the young people of a place. The player takes one of those
/// whom he presents, or nobody.
struct SelectionOrder {
    static constexpr int PRICE = 20000;
    CityId city;
    HeroId examiner;

    static std::string refusalAt(const City& city);
    /// His officials are few for his land, as other lords find new ones year after year, and their wages
    /// leave him most of his income.
    static bool isDue(const Influence& power);
    static std::vector<Hero*> examiners(const City& city); ///< a ruler who is alone there does it himself
    static SelectionOrder proposal(const City& city);      ///< the most learned
    int count() const;                                     ///< of those whom he will present
    std::string refusal() const;
    Outcome carryOut();
    std::vector<Hero> candidates; ///< drafts
};
