#pragma once
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

/// What a place has beside its plain columns: its farm households and who holds its land, the soil, the coins
/// of its people, debts, and what it still needs to rise. The database keeps it as JSON text; members that
/// this program doesn't know are kept as they are.
struct CityExtra {
    std::optional<double> household; ///< smallholders; while unset, 18 % of the people
    double household_big = 0, household_farm = 0;
    double offical_fields = 0, private_fields = 0;
    double earth = 1;    ///< soil, 0.5 to 5
    double per_food = 0; ///< food a head of the last harvest
    double hire_fields = 0, employ_fields = 0, supervise = 0;
    double money = 0; ///< coins held by the people
    double debit_coin = 0, credit_coin = 0;

    struct Need {
        std::string name;
        double count = 0;
    };
    std::optional<double> boom, nextboom;  ///< prosperity, and what the next level asks for
    std::optional<std::vector<Need>> need; ///< goods still wanted for the next level
    std::string others;                    ///< unknown members, as a JSON object

    CityExtra() = default;
    explicit CityExtra(std::string_view json);
    std::string text() const;
};

/// The market of a place: units in stock and their average price, by goods name, in the order in which they
/// came.
struct CityStore {
    struct Goods {
        std::string name;
        int count = 0, sell = 0;
    };
    std::vector<Goods> goods;
    std::string unread; ///< a text that could not be read, kept as it was

    CityStore() = default;
    explicit CityStore(std::string_view json);
    std::string text() const;
    Goods* find(std::string_view name);
    const Goods* find(std::string_view name) const;
};
