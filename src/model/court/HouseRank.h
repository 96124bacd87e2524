#pragma once
#include "core/Id.h"
#include "model/orders/Outcome.h"
#include <vector>

class Hero;
class Influence;
struct OfficeRow;

/// The ranks of an emperor's house: his consorts, his sons, the empress and the heir. They are free, final
/// and given at once, a rank that somebody holds can't be given again.
struct HouseRank {
    enum Kind { Consort = 2, Prince, Empress, Heir }; ///< as the table of offices counts them
    Kind kind = Consort;
    OfficeId rank;
    HeroId person;

    /// What the power can give, the highest first; of empress and heir there is one.
    static std::vector<const OfficeRow*> ranks(Kind kind);
    static std::string nameOf(const OfficeRow& rank);
    static Hero* holder(const OfficeRow& rank);
    static bool isOpen(const OfficeRow& rank); ///< nobody holds it, or only a captive
    /// Living consorts and grown sons; an empress is one of the consorts with a rank, an heir has one too.
    /// Who is empress or heir is offered no lower rank.
    static std::vector<Hero*> candidates(Kind kind);
    static std::string whyNobody(Kind kind); ///< while there are no candidates

    std::string refusal() const;
    /// What the person says. The court tells of an empress and an heir in `notice`, with its picture.
    Outcome carryOut();
    std::string notice;
    int picture = 0;
};
