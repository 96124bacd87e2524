#pragma once
#include "model/action/Timed.h"
#include <map>
#include <optional>

class Army;
class City;
class Influence;

/// Standing orders of the player's post stations, which keep recruits in their garrisons and goods in their
/// stores: men for an army in the field, and goods or grain from a place. Each sends a convoy now and then,
/// or says why it can't.

/// Men for the troops of an army, and who organises it.
struct StationSupport {
    struct Men {
        int slot = 0; ///< of the army's five
        ArmyStyleId style;
        int count = 0;
        void describe(auto& form) {
            form.member("index", slot), form.member("style", style), form.member("count", count);
        }
    };
    HeroId officer;
    std::vector<Men> men;
    std::optional<std::string> state;        ///< why the last convoy didn't leave
    std::optional<std::vector<int>> wounded; ///< whom a convoy brings back, by slot
    std::optional<CityId> from;              ///< where a convoy set out
    void describe(auto& form) {
        form.member("hero", officer), form.member("army", men), form.member("info", state);
        form.member("hurtsoldier", wounded), form.member("from", from);
    }
};

struct ArmySupport : StationSupport {
    static constexpr auto kind = "R114";
    static constexpr Ending ending{Then::GoesOn, Then::Ends};
    static constexpr int EVERY = 10, RANGE = 3000; ///< days; map pixels from a station to the army
    ArmyId army;
    void describe(auto& form) { form.object(army), StationSupport::describe(form); }
    bool onDay(Action& action);

  private:
    std::string dispatch(); ///< why not; empty when a convoy has left
};
struct SupportConvoy : StationSupport {
    static constexpr auto kind = "R115";
    static constexpr Ending ending{Then::GoesOn, Then::Arrives};
    ArmyId army;
    void describe(auto& form) { form.object(army), StationSupport::describe(form); }
    void onLastDay();
};
struct SupportReturn : StationSupport {
    static constexpr auto kind = "R116";
    static constexpr Ending ending{Then::GoesOn, Then::Arrives};
    CityId place;
    void describe(auto& form) { form.object(place), StationSupport::describe(form); }
    void onLastDay();
};

/// Goods that an officer buys in a place every so many days.
struct StationTransport {
    struct Load {
        SpecialityId goods;
        int count = 0;
        void describe(auto& form) { form.member("id", goods), form.member("count", count); }
    };
    CityId station, from;
    HeroId officer;
    std::vector<Load> loads;
    int every = 0, journey = 0; ///< days
    std::optional<std::string> state;
    std::optional<ActionId> sentBy; ///< a delivery: which order sent it
    void describe(auto& form) {
        form.object(station);
        form.member("city", from), form.member("hero", officer), form.member("speciality", loads);
        form.member("days", every), form.member("move_days", journey), form.member("info", state);
        form.member("action_id", sentBy);
    }
    double cost() const;
    double price() const; ///< what the treasury pays of it
    double food() const;  ///< what the goods are worth in grain, as the officer trades them
};
struct GoodsTransport : StationTransport {
    static constexpr auto kind = "R117";
    static constexpr Ending ending{Then::GoesOn, Then::Ends};
    bool onDay(Action& action);
};
struct GoodsDelivery : StationTransport {
    static constexpr auto kind = "R118";
    static constexpr Ending ending{Then::GoesOn, Then::Arrives};
    void onLastDay();
};
struct FoodTransport : StationTransport {
    static constexpr auto kind = "R120";
    static constexpr Ending ending{Then::GoesOn, Then::Ends};
    bool onDay(Action& action);
};
struct FoodDelivery : StationTransport {
    static constexpr auto kind = "R121";
    static constexpr Ending ending{Then::GoesOn, Then::Arrives};
    void onLastDay();
};

/// Who carries out a standing order; governors give them nothing else to do.
std::vector<HeroId> standingOfficers();
/// A power's stations, the nearest to that spot first.
std::vector<City*> stationsNear(const Influence& power, int x, int y);
/// What men and their weapons cost a power: money, and goods from the stations' stores.
struct SupportCost {
    int men = 0;
    double money = 0;
    std::map<std::string, double> goods;
};
SupportCost costOf(const StationSupport& support, const Army& army);
double storedAt(const std::vector<City*>& stations, const std::string& goods);
