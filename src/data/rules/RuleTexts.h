#pragma once
#include "core/Id.h"
#include <string>
#include <string_view>
#include <utility>
#include <vector>

/// A comma list in which empty items count: "尚书,,大人".
struct TextList {
    std::vector<std::string> items;

    TextList() = default;
    explicit TextList(std::string_view commaList);
    std::string text() const;
    bool has(std::string_view item) const;
    /// For lists with one entry a culture, C1 first; an entry may be empty. Beyond the list the last filled
    /// one serves.
    const std::string& of(CultureId culture) const;
    std::string exactly(CultureId culture) const; ///< "" beyond the list
};

/// Goods and how much of each, as JSON: {"铁矿": 0.5}
struct Amounts {
    std::vector<std::pair<std::string, double>> goods;

    Amounts() = default;
    explicit Amounts(std::string_view json);
    std::string text() const;
    double of(std::string_view name) const; ///< 0 for what isn't asked for
};

/// Goods that a next level takes, as JSON: [{"name": "木材", "count": 500}]
struct Needs {
    struct Need {
        std::string name;
        double count = 0;
    };
    std::vector<Need> goods;

    Needs() = default;
    explicit Needs(std::string_view json);
    std::string text() const;
};

/// What an officer event does, as JSON: {"get_item": {"item_id": "I104"}}
struct Effects {
    struct Effect {
        std::string kind;
        std::vector<std::pair<std::string, std::string>> values;
        std::string text(std::string_view name) const; ///< "" when it isn't given
        int number(std::string_view name) const;       ///< cut to a whole number, 0 when it isn't given
        bool has(std::string_view name) const;
    };
    std::vector<Effect> effects;
    std::string unread; ///< a text that could not be read, kept as it was

    Effects() = default;
    explicit Effects(std::string_view json);
    std::string text() const;
    const Effect* find(std::string_view kind) const;
};

/// The armies of a dated attack, as a JSON list.
struct AttackArmies {
    struct Army {
        std::vector<double> share; ///< of the target's strength, for each troop body; empty = 2,000 men each
        int Morale = 80;
        std::string FormationID = "F1", Status = "S1", ArmyStyle = "S1,S1,S1,S1,S1", BoatStyle = "B1";
        int Experience = 1000;
    };
    std::vector<Army> armies;

    AttackArmies() = default;
    explicit AttackArmies(std::string_view json);
    std::string text() const;
};

/// What a dated attack costs: taken from the city, and added to the attacking power (a payment is negative).
struct AttackCost {
    int ArmyCount = 0, People = 0, NormalSoldier = 0;
    int Money = 0, Food = 0;

    AttackCost() = default;
    explicit AttackCost(std::string_view json);
    std::string text() const;
};
