#pragma once
#include "core/Id.h"
#include "model/orders/Outcome.h"
#include <vector>

class Hero;
struct HeroTitleRow;

/// "军功论赏": a title for merit goes to exactly as many as it is meant for, and is given once. It costs
/// nothing and takes nobody's time.
struct TitleOrder {
    PowerEventId title;
    std::vector<HeroId> heroes;

    static std::vector<const HeroTitleRow*> titles(); ///< all that there are
    const HeroTitleRow* row() const;                  ///< null while none is chosen
    /// Twice as many as it is meant for, those who deserve it most.
    static std::vector<Hero*> candidates(const HeroTitleRow& title);
    static std::string birthplace(const HeroTitleRow& title); ///< the regions from which they must come

    static bool isGiven(const HeroTitleRow& title);
    static std::string bearers(const HeroTitleRow& title); ///< their names
    static std::string
    missing(const HeroTitleRow& title); ///< what the power lacks to give it; "" for nothing

    std::string refusal() const;
    Outcome carryOut() const;
};
