#pragma once
#include "core/Id.h"
#include "model/court/Stores.h"
#include "model/orders/Outcome.h"
#include <vector>

class Army;
class City;
class Hero;
class Meeting;

/// One of the nine orders of the meeting itself, numbered as on the agenda. They differ in a row of a table:
/// whom they need, where they go, what is chosen beside that, and what they bring.
struct CourtOrder {
    int number = 0;
    HeroId official;
    CityId place; ///< one of these three is what it is about
    ArmyId army;
    HeroId child;
    int money = 0;            ///< granted
    int term = 0, choice = 0; ///< places in `terms` and `choices`

    enum Target { Place, Troops, Pupil };
    struct Term {
        const char* name;
        int days;
    };
    struct Kind {
        int number;
        Target target;
        const char* wanted;  ///< the word for what it is about: "地点"
        const char* figures; ///< that matter for who carries it out
        const char* brings;  ///< the caption of what it will bring
        bool grants;         ///< the player says how much money goes with it
        std::vector<Term> terms;
        const char* noOfficial; ///< said when nobody can be sent,
        const char* noTarget;   ///< and when there is nothing that it could be about
    };
    static const std::vector<Kind>& kinds();
    const Kind& kind() const;

    /// The best official, the place that gains most and as much money as comes back; of lessons and goods the
    /// first that brings something.
    static CourtOrder proposal(int number);
    void findTeacher(); ///< for another subject, if who was chosen can't teach it

    // Whom and what it can be given, while the meeting lasts
    std::vector<Hero*> officials() const;
    std::vector<City*> places() const;
    std::vector<Army*> armies() const;
    std::vector<Hero*> children() const;
    std::vector<std::string> choices() const; ///< names of the third choice; none where there is none

    int days() const;
    int price() const;         ///< what the treasury pays
    int most() const;          ///< that can be granted
    double gain() const;       ///< what it will bring; 0 as long as something is missing
    std::string gains() const; ///< short: "4.4%"
    struct Merit {             ///< what tells the rows of a picker apart
        const char* caption;
        std::string text;
        double value; ///< the greater the better
    };
    Merit merit(bool ofPlace) const; ///< of its place, or of its official
    std::string expected() const;    ///< as the form says it
    std::string vain() const;        ///< why it would bring nothing; else empty
    std::string advice() const;
    std::string refusal() const;
    Outcome carryOut() const;

  private:
    double brings() const; ///< of its gain, as much as stores and prices can take
    double worth() const;  ///< to compare officials, places and armies
    GoodsGain goods() const;
    CourtOrder bestBoost() const;
};
