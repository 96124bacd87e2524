#pragma once
#include "core/Id.h"
#include "model/orders/Price.h"
#include <string>
#include <vector>

class Army;
class City;
class Hero;
class Influence;

/// The ruler before the powerless emperor who lives in his city. He may ask one favour; most of them cost
/// goodwill, and two end the emperor's stay for good.
struct ImperialAudience {
    enum Favour {
        Greeting,
        RepairPalace,
        DeclareWar, ///< on `power`
        GiveTitle,  ///< to `power`
        LendTroops,
        Arrest,  ///< `person`
        Marry,   ///< a daughter, `person`
        Honour,  ///< `person`
        Move,    ///< to `place`
        Restore, ///< and withdraw to `place`
        Depose
    };
    static constexpr const char* captions[] = {"入朝请安", "修缮皇宫", "矫诏攻伐", "册封诸侯",
                                               "御驾讨贼", "捉拿钦犯", "皇家婚事", "申请褒奖",
                                               "强令迁都", "还政天子", "废黜天子"};
    /// How he takes a greeting. Every other favour he grants.
    enum Mood { Praise, WantsPower, Formal, Humble, Ill, Rebuked };
    static Mood moodOf(int roll); ///< 0 to 99

    CityId city;
    InfluenceId power;
    HeroId person;
    CityId place;

    static std::string refusalAt(const City& city); ///< why no audience can be held there

    Influence* we() const;
    Hero* ruler() const;
    Hero* emperor() const; ///< who lives there
    int aversion() const;  ///< 0 like minds to 500

    std::string refusal(Favour favour) const; ///< why he can't ask for it
    std::vector<Influence*> powers(Favour favour) const;
    std::vector<Hero*> people(Favour favour) const;
    std::vector<City*> places(Favour favour) const;

    Prices prices(Favour favour) const; ///< for the power, person or place that is chosen
    /// The idle officials, who have no more time this round once he pleads.
    std::vector<Hero*> attendants() const;
    void attend() const;

    std::string plea(Favour favour) const;
    struct Reply {
        std::string words;
        Mood mood = Formal;
        const char* speaker = nullptr; ///< a courtier speaks for him: his title,
        const char* face = nullptr;    ///< and what he looks like
    };
    Reply reply(Favour favour) const;
    /// Brings it about, and answers with what the player reads. What else there is to tell waits among the
    /// reports.
    std::string conclude(Favour favour, Mood mood = Formal);

  private:
    std::string greet(Mood mood);
    Army* escort() const;   ///< the ruler's own army, if it can take the emperor's troops
    int expedition() const; ///< what those cost, as far as the treasury goes
    std::string declareWar(), giveTitle(), lendTroops(), arrest(), marry(), honour(), move(), restore(),
        depose();
    std::string cost(int goodwill) const;
};
