#pragma once
#include "model/family/PalaceScene.h"
#include "model/orders/Outcome.h"

class City;
class Hero;

/// The ruler asks a woman of his city to be his wife or consort. His name speaks for him, their tempers may
/// speak against it; chance has no part.
struct WeddingOrder {
    CityId city;
    HeroId bride;
    PalaceScene scene; ///< when she has answered
    static WeddingOrder proposal(const City& city);
    static std::vector<Hero*> brides(const City& city);
    double score() const;          ///< she agrees above 0
    int missingFame() const;       ///< so that she agrees; 0 when she does
    std::string sacrifice() const; ///< what she gives up; empty when she serves nobody here
    std::string refusal() const;
    Outcome carryOut();

  private:
    void refuse(const Hero& ruler, const Hero& woman);
};
