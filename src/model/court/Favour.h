#pragma once
#include "model/action/Timed.h"
#include "model/court/Decree.h"

class Meeting;

/// "施恩故土", "怀柔远夷": a Han ruler wins a place of foreign ways over to his own. Gifts make it grow and
/// end the wait sooner; without them it only takes longer.
struct Favour {
    InfluenceId power;
    CityId place;
    void describe(auto& form) { form.object(power), form.target(place); }

    struct Kind { ///< in what the two differ
        const char *code, *name;
        int days, kindOfPlace, notice;
        double food;   ///< of each gift, a head
        bool rebuilds; ///< each gift also brings houses of our style
    };
    struct Gift {
        int money = 0, food = 0, people = 0; ///< by how many the place grows
    };
    static Gift gift(int people, const Kind& kind);
    /// A gift saves as many days as lie between two of them.
    static constexpr int interval = 30;
    static bool isDue(int daysLeft) { return daysLeft > interval && daysLeft % interval == 0; }

  protected:
    bool live(Action& order, const Kind& kind) const;
    void end(const Kind& kind) const;
    std::string line(const Kind& kind) const;
};
template <class Way> struct FavourOf : Favour {
    bool onDay(Action& order) const { return live(order, Way::way); }
    void onLastDay() const { end(Way::way); }
    std::string line() const { return Favour::line(Way::way); }
};
struct FavourAtHome : FavourOf<FavourAtHome> {
    static constexpr auto kind = "R143";
    static constexpr Ending ending{Then::GoesOn, Then::Ends};
    static const Kind way;
};
struct FavourAbroad : FavourOf<FavourAbroad> {
    static constexpr auto kind = "R144";
    static constexpr Ending ending{Then::GoesOn, Then::Ends};
    static const Kind way;
};

bool isBeingWon(const City& city);       ///< in either way
const char* favourFor(const City& city); ///< the name of the one that wins such a place; "": he can't

struct FavourOrder {
    const Favour::Kind* kind = nullptr; ///< as the order's number on the agenda says
    CityId place;

    static FavourOrder proposal(int number);
    template <int Number> static std::string refusalAt(const Meeting& court) {
        return refusalOf(Number, court);
    }
    std::vector<City*> places() const;
    struct Course { ///< when every gift is paid
        int days = 0, gifts = 0;
        double money = 0, food = 0;
        int people = 0; ///< at the end
    };
    Course course() const;
    Prospects prospects() const;
    std::string advice() const;
    std::string refusal() const;
    Outcome carryOut() const;

  private:
    static std::string refusalOf(int number, const Meeting& court);
};
