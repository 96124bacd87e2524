#pragma once
#include "core/Id.h"
#include "model/orders/Outcome.h"
#include <span>
#include <string>
#include <vector>

class City;
class Hero;

/// An official trains his abilities, or learns what a place can teach. Each lesson that the power has paid
/// for this year makes the next one dearer.
struct TrainingOrder {
    static constexpr int ALL = 4, BATTLE_SKILL = 5, LESSONS = 10; ///< of ten: 0 to 3 one ability each

    CityId city;
    int lesson = 0;
    HeroId pupil;

    static TrainingOrder proposal(const City& city); ///< the keenest mind, in what it can still grow
    static std::string name(const City& city, int lesson);
    static std::string refusalOf(const City& city, int lesson); ///< why it isn't taught there
    double cost() const;
    bool isTraining() const { return lesson <= ALL; }
    struct Gain {
        int least = 0, most = 0;
    };
    Gain gain() const; ///< of experience in each ability that he trains
    std::string refusal() const;
    Outcome carryOut() const;
};
