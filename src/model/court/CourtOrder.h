#pragma once
#include "model/court/CourtKind.h"

/// One of the nine orders of the meeting itself, numbered as on the agenda: what the player has chosen. What
/// each of them is stands in its `CourtKind`.
struct CourtOrder {
    int number = 0;
    HeroId official;
    CityId place; ///< one of these three is what it is about
    ArmyId army;
    HeroId child;
    int money = 0;            ///< granted
    int term = 0, choice = 0; ///< places in `terms` and `choices`

    static const std::vector<const CourtKind*>& kinds();
    const CourtKind& kind() const;

    static CourtOrder proposal(int number) { return CourtOrder{number}.kind().propose({number}); }
    void findTeacher(); ///< for another subject, if who was chosen can't teach it

    // Whom and what it can be given, while the meeting lasts
    std::vector<Hero*> officials() const;
    std::vector<City*> places() const;
    std::vector<Army*> armies() const;
    std::vector<Hero*> children() const;
    std::vector<std::string> choices() const { return kind().choices(*this); } ///< of the third choice

    int days() const { return kind().days(*this); }
    int price() const { return kind().price(*this); }
    int most() const;    ///< that can be granted
    double gain() const; ///< what it will bring; 0 as long as something is missing
    std::string gains() const { return kind().gains(*this); }       ///< short: "4.4%"
    std::string expected() const { return kind().expected(*this); } ///< as the form says it
    CourtKind::Merit merit(bool ofPlace) const {
        return kind().merit(*this, ofPlace);
    }                                                       ///< or of its official
    std::string vain() const { return kind().vain(*this); } ///< why it would bring nothing; else empty
    std::string advice() const;
    std::string refusal() const;
    Outcome carryOut() const;
    /// Files what takes days, and answers with these words.
    template <class Order>
    Outcome commission(Meeting& court, const Order& order, City* to, const std::string& words) const {
        return court.commission(order, days(), official, to, price()) ? done(words)
                                                                      : refused("此令未能下达。");
    }
};
