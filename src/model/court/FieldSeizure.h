#pragma once
#include "model/court/Decree.h"

class City;
class Hero;

/// "强征私田": all places of the power give their private land to the state, for a compensation that goes
/// into their stores. How they take it depends on what the land is worth and on the hold that the state has
/// there.
struct FieldSeizure {
    HeroId official;
    int level = 0; ///< a place in `levels`

    struct Level {
        const char* name;
        int factor;
    };
    static constexpr Level levels[] = {{"诱惑", 10}, {"吸引", 6}, {"适中", 4}, {"无偿", 2}, {"查抄", 0}};

    enum Answer {
        Rebels,   ///< its strongest man breaks away with it
        Flees,    ///< nobody leads them: a tenth of the people go, and riots
        Fights,   ///< half the land, a tenth of the people go, and riots
        Protests, ///< half the land, and riots
        Refuses,  ///< nothing
        HasNone,  ///< nothing to give
        Obeys,    ///< all its land
        Rejoices  ///< all its land, and people come
    };
    struct Verdict {
        CityId place;
        double land = 0;
        double compensation = 0;
        Answer answer = Refuses;
        HeroId rebel;
        const char* words() const;
    };
    Verdict verdictOf(const City& place) const;
    std::vector<Verdict> verdicts() const;

    static FieldSeizure proposal();
    static std::vector<Hero*> officials();
    double land() const; ///< private, in all places
    double cost() const;
    Prospects prospects() const;
    std::string advice() const;

    std::string refusal() const;
    Outcome carryOut(); ///< tells of places that broke away in `notice`
    std::string notice;
};
