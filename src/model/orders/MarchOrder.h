#pragma once
#include "core/Id.h"
#include "model/orders/Outcome.h"
#include <array>
#include <optional>
#include <string>
#include <vector>

class Army;
class City;
class Influence;

/// Where an army goes, and how it behaves on the way: to a place (one of its own is entered, any other
/// attacked), after another army, or to a spot of the land.
struct MarchOrder {
    ArmyId army;
    CityId city;
    ArmyId enemy;
    struct Spot {
        int x = 0, y = 0; ///< map pixels
    };
    std::optional<Spot> spot;
    CityId retreat; ///< where it falls back to
    // What it does once it is there
    int work = 0;            ///< on open land: 1 a camp … 5 an ambush, as `Army::beginWork` has them
    bool asItStands = false; ///< before a siege it doesn't take up the formation that breaks walls
    bool comesHome = false;  ///< from a place of ours, when its men have rested

    const Army* draft = nullptr; ///< an army that isn't raised yet: where it could go, as long as it stands

    /// How the army reacts: left to its leader, always, never. The record has other numbers for it.
    enum Reaction { Leader, Always, Never };
    struct Switch {
        int Army::*field;
        const char* name;
        const char* meaning;
        int always, never;
    };
    static const std::array<Switch, 5> switches;
    std::array<Reaction, 5> reactions{};

    /// What it did last, or, for an army at rest, the place near it that is easiest to take and to keep;
    /// while its own is attacked, the attacker.
    static MarchOrder proposal(const Army& army);
    static std::vector<City*>
    targets(const Army& army); ///< places near it that it could take, the weakest first
    /// It has a place to take, and nobody becomes an enemy by it: to begin a war is for the ruler alone.
    bool isDue() const;
    /// Where an army waits better that can take nothing from here and isn't needed: one that a siege has left
    /// with few men where there are enough to fill it up, one in a mine in a city. Null: it stays.
    static const City* quartersFor(const Army& army);
    /// Where one goes that stands far behind the border, and no enemy near it: to a place that a neighbour
    /// could take, else to one that has no army yet. No two go to the same one. Null: it stays.
    static const City* borderFor(const Army& army);

    struct Way {
        std::string path;    ///< "" when there is none
        int days = 0;        ///< until it enters its goal, or begins to fight for it or for the barrier
        double food = 0;     ///< that the army eats until then
        double money = 0;    ///< that the water costs
        int lost = 0;        ///< men, to enemy places that it passes too closely
        CityId worst;        ///< the one that costs most of them
        CityId barrier;      ///< a pass or port that it has to take first, and where it stays
        bool closed = false; ///< or that turns people without arms back
        std::vector<CityId> prizes;   ///< places that it takes in passing
        std::vector<CityId> provoked; ///< places that it strikes in passing, whose lords are at peace with us
        std::optional<Spot> end;      ///< where it will stand then: on water men are easily hit
        CityId beside;                ///< another enemy place, the strongest that fires at who stands there
        int hit = -1;                 ///< the last ten days in which it was fired at in passing
        /// Days, from 0, on which it stands confused: an official of its goal has outwitted its officers.
        struct Ruse {
            int from = 0, until = 0;
            bool holds(int day) const { return day >= from && day < until; }
        } ruse;
        int delayed = 0;        ///< days of the way that such ruses cost
        int confused = 0;       ///< and those that it stands confused already
        int tired = 0;          ///< morale that the way costs
        int sails = 0;          ///< days that it spends on water
        int camps = 0;          ///< the day on which the men are worn out; 0: it gets there
        bool dissolves = false; ///< and run away, for want of dry land or money for a camp
        struct Stay {
            int lost = 0;      ///< men, after it has come
            bool wins = false; ///< the place beside it falls
        } stay;                ///< on open ground, until the ten days are over
    };
    Way way() const;
    /// The same of any army, also a draft, along a path; `target` is where it wants to fight. Without one it
    /// is the whole way, on open ground with the `work` that it does there.
    static Way along(const Army& army, const std::string& path, CityId target = {},
                     std::optional<int> work = {});

    /// What the scouts expect of a siege, both sides as they stand today.
    struct Siege {
        int defenders = 0, days = 0; ///< 0 days: it can't be won, or nobody can say
        bool close = false;          ///< it could as well be lost
        bool sallies = false;        ///< the garrison may come out and beat one army after another
        bool tires = false;          ///< because the men are worn out before
        bool dissolves = false;      ///< and run away
        bool afloat = false;         ///< they can be reached only from the water
        bool relief = false;         ///< neighbours are strong enough to send some
        int coming = 0;              ///< men of its lord who are on their way there already
        int called = 0;              ///< men whom a new season calls up there before it ends
        bool early = false;          ///< others of ours take the place before it comes
        bool refuses = false;        ///< its leader may turn round, or let go once the walls fire at him
        ArmyId waiting;              ///< an enemy army in the field beside its way, with more men
        CityId lurking;              ///< an enemy place from which more men are likely to cross its way
        std::vector<ArmyId> friends; ///< others of ours who will stand there with it
        std::vector<ArmyId> apart;   ///< and those sent there who won't: they come too early or too late
        std::vector<ArmyId> faint;   ///< or their leaders think the walls too strong, and will turn round
        bool isSure() const { return days > 0 && !close && !refuses; }
    };
    Siege siege(const Way& way) const; ///< of its target, after this way
    Siege siege() const { return siege(Way()); }
    Siege siegeOf(CityId place, const Way& way, const Army* with = nullptr) const; ///< or of what lies before
    /// One of ours at rest, with whom the place would surely fall, in so many days; null: nobody near would
    /// make the difference.
    struct Companion {
        const Army* army = nullptr;
        int days = 0;
    };
    Companion companion(CityId place, const Way& way) const;
    CityId besieged(const Way& way) const;                    ///< or of whom the work at its end strikes
    FormationId formation() const;                            ///< in which it sets out
    InfluenceId opponent() const;                             ///< whom the order attacks
    bool breaksPeace() const;                                 ///< and with whom there is no war yet
    std::vector<Influence*> newEnemies(const Way& way) const; ///< he, and who is struck in passing
    /// Armies of lords at peace with us that were sent against the same place. They will go on when we have
    /// it, and that is war.
    std::vector<ArmyId> rivals() const;

    std::string workRefusal() const; ///< why nothing can be built at its end
    std::string refusal() const;
    Outcome carryOut() const; ///< without words: the general knows

  private:
    const Army* marcher() const;
    bool isThere() const { return city || enemy || spot; }
    void instruct(Army& marcher) const; ///< how to react
};
