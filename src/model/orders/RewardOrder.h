#pragma once
#include "core/Id.h"
#include "model/orders/Outcome.h"
#include <span>
#include <string>
#include <vector>

class City;
class Hero;

/// Money for officials whose loyalty isn't full, wherever they are. It becomes their own.
struct RewardOrder {
    struct Purse {
        int money, loyalty;
    };
    static std::span<const Purse> purses(); ///< what each of them may get

    CityId city;
    std::vector<HeroId> people;
    int purse = 0;
    static std::vector<Hero*> offered(const City& city);
    static std::string refusalAt(const City& city);
    static RewardOrder proposal(const City& city); ///< those who may leave, else the least loyal
    double cost() const { return double(people.size()) * purses()[std::size_t(purse)].money; }
    std::string refusal() const;
    Outcome carryOut() const;
};

/// A feast for those of them who are in the place; they like it best when their ruler sits among them.
struct BanquetOrder {
    static constexpr int PRICE = 500; ///< for each guest
    CityId city;
    std::vector<HeroId> people;
    static std::vector<Hero*> offered(const City& city);
    static std::string refusalAt(const City& city);
    static BanquetOrder proposal(const City& city); ///< all of them
    int loyalty() const;
    double cost() const { return double(people.size()) * PRICE; }
    std::string refusal() const;
    Outcome carryOut() const;
};
