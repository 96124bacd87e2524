#pragma once
#include "model/action/Timed.h"
#include "model/court/Decree.h"

class Hero;

/// "镇压暴乱", "治理蝗灾", "抗击瘟疫": an official fights a calamity in a place. As long as he is at it, it
/// comes from no neighbour and reaches none.
struct Relief {
    CityId place;
    void describe(auto& form) { form.object(place); }
    bool onDay(Action&) const; ///< it ends with the place; whose that is doesn't matter
    std::string line(const char* work) const;
    void tell(const char* work) const;
};
template <class Kind> struct ReliefOf : Relief { ///< three kinds that differ in a code and a name
    void onLastDay() const { tell(Kind::name); }
    std::string line() const { return Relief::line(Kind::name); }
};
struct LocustRelief : ReliefOf<LocustRelief> {
    static constexpr auto kind = "R93", name = "治理蝗灾";
    static constexpr Ending ending{Then::GoesOn, Then::Ends};
};
struct PlagueRelief : ReliefOf<PlagueRelief> {
    static constexpr auto kind = "R94", name = "抗击瘟疫";
    static constexpr Ending ending{Then::GoesOn, Then::Ends};
};
struct RiotRelief : ReliefOf<RiotRelief> {
    static constexpr auto kind = "R95", name = "镇压暴乱";
    static constexpr Ending ending{Then::GoesOn, Then::Ends};
};

struct ReliefOrder {
    struct Calamity;                    ///< in what the three differ
    const Calamity* calamity = nullptr; ///< as the order's number on the agenda says
    HeroId official;
    CityId place;

    static ReliefOrder proposal(int number);
    std::vector<Hero*> officials() const;
    std::vector<City*> places() const;
    const char* placeCaption() const; ///< what such a place is called

    int stricken() const, suffering() const; ///< fields or people, as the calamity strikes them
    int money() const;                       ///< more for each city of ours next to it
    int food() const, days() const;
    Prospects prospects() const;
    std::string advice() const;
    std::string refusal() const;
    Outcome carryOut() const;
};
