#pragma once
#include "model/action/Timed.h"
#include "model/court/Decree.h"
#include "model/hero/HeroExtra.h"

class Hero;

/// "盗墓摸金": an official and his men dig in an old tomb, ten days at a time, until nothing is left in it or
/// nobody is left of them.
struct TombDig {
    static constexpr auto kind = "R102";
    static constexpr Ending ending{Then::GoesOn, Then::ComesHome};
    CityId tomb;
    HeroId hero;
    int men = 0;
    CityId from; ///< the garrison to which they return
    void describe(auto& form) {
        form.object(tomb), form.member("hero", hero);
        form.member("armycount", men), form.member("city", from);
    }
    bool onDay(Action& dig);
    std::string line() const;
    std::string daysLeft(int) const { return "无"; } ///< until the tomb is empty or the men are gone

    int yield(double luck) const, lost(double luck) const; ///< money and men, in ten days; luck from 0 to 1
    std::string comeHome() const;                          ///< the men, in words

  private:
    std::string whyEnded() const;
    void wear(City& place) const;
    std::string treasure() const; ///< what the last of them comes upon
};

struct TombOrder {
    HeroId official;
    CityId tomb;
    int soldiers = 0;

    static TombOrder proposal();
    std::vector<Hero*> officials() const;
    std::vector<City*> tombs() const; ///< of ours, the empty ones too
    int most() const;                 ///< that the garrison has and he may lead
    TombDig dig() const;

    /// Who will never forgive it: descendants, and the people of that country.
    struct Grudge {
        Hero* hero;
        std::optional<Relation> ruler;
        Relation official;
    };
    std::vector<Grudge> grudges() const;

    Prospects prospects() const;
    std::string advice() const;
    std::string refusal() const;
    Outcome carryOut() const;
};
