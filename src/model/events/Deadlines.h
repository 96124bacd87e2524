#pragma once
#include "model/action/Timed.h"

class City;
class Influence;
struct Request;

/// What allies, overlords, neighbours and emperors have asked for has a term. On its last day the map tells
/// whether it was done. What a friend, an overlord or an emperor wanted ends with what binds him to us.

enum class Wisher { Friend, Overlord, Emperor };
bool isOver(InfluenceId power, Wisher as);
void tellOver(std::string wish); ///< its line among pending actions
/// It belongs to a friend of ours now, so the order can't be carried out.
bool isFriends(CityId place, InfluenceId wisher);
/// A corps or a vassal of ours holds it: what comes before it can be given away. "" for any other place.
std::string wayToOwn(const City& place);

/// Nobody wants the same again while its term runs: it would be paid, or blamed, twice.
template <class Demand> bool isWanted(InfluenceId power, auto what) {
    for (const Action* order : running<Demand>(power))
        if (contentOf<Demand>(*order).*Demand::wanted == what) return true;
    return false;
}

/// Another power wants something done about a place.
struct PlaceDemand {
    InfluenceId power;
    CityId place;
    static constexpr auto wanted = &PlaceDemand::place;
    static constexpr bool outlivesPlace = true; ///< it is the one that is to be taken, or given
    void describe(auto& form) { form.object(power), form.target(place); }
};
/// A friend calls for men of ours.
struct AllysCall : PlaceDemand {
    int helped = 0; ///< above 0: they have come
    void describe(auto& form) { form.object(power), form.list(',', place, helped); }
    static constexpr Ending ending{Then::Ends, Then::Ends};
    bool isLost() const { return isOver(power, Wisher::Friend); }
};
struct SaveAlly : AllysCall { ///< to a place of his under attack
    static constexpr auto kind = "R50";
    bool onDay(Action& order);
    void onLastDay();
    void tellLoss() const { tellOver(line()); }
    std::string line() const;
};
struct FightBeside : AllysCall { ///< to one that he attacks
    static constexpr auto kind = "R51";
    bool onDay(Action& order);
    void onLastDay();
    void tellLoss() const { tellOver(line()); }
    std::string line() const;
};
struct TakeForOverlord : PlaceDemand {
    static constexpr auto kind = "R52";
    static constexpr Ending ending{Then::Ends, Then::Ends};
    bool onDay(const Action& order) const;
    void onLastDay();
    bool isLost() const { return isOver(power, Wisher::Overlord) || isFriends(place, power); }
    void tellLoss() const { tellOver(line()); }
    std::string line() const;
};
struct EmperorsOrder : PlaceDemand { ///< take it
    static constexpr auto kind = "R58";
    static constexpr Ending ending{Then::Ends, Then::Ends};
    bool onDay(const Action& order) const;
    void onLastDay();
    bool isLost() const { return isOver(power, Wisher::Emperor) || isFriends(place, power); }
    void tellLoss() const { tellOver(line()); }
    std::string line() const;
};
struct EmperorsGift : PlaceDemand { ///< take it for him
    static constexpr auto kind = "R59";
    static constexpr Ending ending{Then::Ends, Then::Ends};
    bool onDay(const Action& order) const;
    void onLastDay();
    bool isLost() const { return isOver(power, Wisher::Emperor); }
    void tellLoss() const { tellOver(line()); }
    std::string line() const;
};

struct Exile { ///< a governor sent away from his seat
    static constexpr auto kind = "R53";
    static constexpr Ending ending{Then::GoesOn, Then::Arrives};
    HeroId hero;
    CityId place;
    void describe(auto& form) { form.object(hero), form.target(place); }
    void onLastDay();
    std::string line() const;
};
struct TreasureDemand {
    static constexpr auto kind = "R54";
    static constexpr Ending ending{Then::Ends, Then::Ends};
    InfluenceId power;
    ItemId treasure;
    static constexpr auto wanted = &TreasureDemand::treasure;
    void describe(auto& form) { form.object(power), form.target(treasure); }
    bool onDay(const Action& order) const;
    void onLastDay();
    bool isLost() const { return isOver(power, Wisher::Overlord); }
    void tellLoss() const { tellOver(line()); }
    std::string line() const;
};
struct TributeDemand {
    static constexpr auto kind = "R55";
    static constexpr Ending ending{Then::Ends, Then::Ends};
    InfluenceId power;
    int money = 0, food = 0;
    void describe(auto& form) { form.object(power), form.member("money", money), form.member("food", food); }
    void onLastDay();
    bool isLost() const { return isOver(power, Wisher::Overlord); }
    void tellLoss() const { tellOver(line()); }
    std::string line() const;
};

/// A campaign against `target` that a neighbour has asked for, from his place `attack` beside ours, `city`.
struct Campaign {
    InfluenceId power;
    CityId attack, target, city;
    static constexpr auto wanted = &Campaign::target;
    static constexpr bool outlivesPlace = true; ///< who gives `city` away has promised all the same
    void describe(auto& form) {
        form.object(power);
        form.member("attack", attack), form.member("target", target), form.member("city", city);
    }
    std::string line() const;
};
struct PaidCampaign : Campaign { ///< he has given aid for it
    static constexpr auto kind = "R56";
    static constexpr Ending ending{Then::GoesOn, Then::Ends};
    bool onDay(const Action& order) const;
    void onLastDay();
};
struct CampaignForMoney : Campaign { ///< he pays when the term ends, if he has the place
    static double reward(const City& place, const Influence& payer); ///< no more than he has
    static constexpr auto kind = "R57";
    static constexpr Ending ending{Then::GoesOn, Then::Ends};
    bool onDay(const Action& order) const;
    void onLastDay();
    std::string line() const;
};

struct EndOfPower { ///< an emperor wants a power destroyed; `power` is charged with it
    static constexpr auto kind = "R60";
    static constexpr Ending ending{Then::GoesOn, Then::Ends};
    InfluenceId power, enemy;
    static constexpr auto wanted = &EndOfPower::enemy;
    void describe(auto& form) { form.object(power), form.target(enemy); }
    bool onDay(const Action& order) const;
    void onLastDay();
    std::string line() const;
};
