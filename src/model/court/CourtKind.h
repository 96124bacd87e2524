#pragma once
#include "model/court/Meeting.h"
#include "model/orders/Outcome.h"
#include <string>
#include <vector>

class Army;
class City;
class Hero;
struct CourtOrder;

/// What one of the nine orders of the meeting is: whom it needs, what it is about, what is chosen beside
/// that, and what it brings. Each is a struct that says all that is its own; what it doesn't say is as here.
struct CourtKind {
    enum Target { Place, Troops, Pupil };
    struct Term {
        const char* name;
        int days;
    };
    struct Merit { ///< what tells the rows of a picker apart
        std::string caption, text;
        double value; ///< the greater the better
    };

    int number = 0; ///< on the agenda
    Target target = Place;
    const char* wanted = "地点";     ///< the word for what it is about
    const char* figures = "";        ///< that matter for who carries it out
    const char* brings = "预计增加"; ///< the caption of what it will bring
    const char* unit = "";           ///< of that
    bool grants = true;              ///< the player says how much money goes with it
    std::vector<Term> terms = usualTerms();
    const char* noOfficial = "堂下各人已有任务。"; ///< said when nobody can be sent,
    const char* noTarget = "";                     ///< when there is nothing that it could be about,
    const char* noneProposed = "";                 ///< and when the form could choose nothing that pays

    virtual ~CourtKind() = default;

    // Whom and what it can be given
    virtual bool suits(const Hero&) const { return true; }
    virtual std::vector<City*> places(const Meeting&) const { return {}; }
    virtual std::vector<Army*> armies(const Meeting&) const { return {}; }
    virtual std::vector<Hero*> children(const Meeting&) const { return {}; }
    virtual std::vector<std::string> choices(const CourtOrder&) const { return {}; }
    /// The best official, the place that gains most and as much money as comes back; of the third choices the
    /// first that brings something.
    virtual CourtOrder propose(CourtOrder order) const;
    virtual int choicesToTry(const std::vector<City*>&) const { return 1; } ///< before that is given up

    // What it brings
    virtual int days(const CourtOrder& order) const;
    virtual int price(const CourtOrder& order) const; ///< what the treasury pays
    virtual double gain(const CourtOrder& order, const Hero& official) const = 0;
    virtual double effect(const CourtOrder& order) const; ///< of its gain, as much as stores and prices take
    virtual std::string gains(const CourtOrder& order) const;
    virtual std::string expected(const CourtOrder& order) const { return gains(order); }
    virtual Merit merit(const CourtOrder& order, bool ofPlace) const;
    virtual double worth(const CourtOrder& order) const; ///< to compare officials, places and armies

    // Giving it
    virtual std::string vain(const CourtOrder&) const { return ""; }
    virtual std::string advice(const CourtOrder&) const = 0;
    virtual std::string refusal(const CourtOrder&) const { return ""; } ///< of the third choice
    virtual Outcome carryOut(const CourtOrder& order, Meeting& court) const = 0;

  protected:
    static std::vector<Term> usualTerms();
    static std::vector<std::string> namesOf(const auto& choices) {
        std::vector<std::string> names;
        for (auto& choice : choices) names.push_back(choice.name);
        return names;
    }
};

std::vector<const CourtKind*> ordersAtPlaces(), ordersForPeople();
