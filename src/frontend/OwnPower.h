#pragma once
#include "core/Id.h"
#include "frontend/PowerLook.h"
#include "model/orders/Outcome.h"
#include <string>
#include <vector>

class City;
class Hero;

/// "新增": own officers found a power in the story that is open, at a place that nobody owns. It has as much
/// as the smallest powers there.
struct OwnPowerOrder {
    static constexpr int mostOfficers = 10; ///< in all such powers of a game
    HeroId ruler;
    std::vector<HeroId> followers;
    CityId place;
    PowerLook look;

    static OwnPowerOrder proposal();
    static std::string refusalAt();         ///< what speaks against any
    static std::vector<Hero*> candidates(); ///< own officers without a lord
    static std::vector<City*> places();     ///< the largest first
    static int room();                      ///< how many officers may still find a power
    void setRuler(HeroId officer);          ///< name, flag and colour follow him
    void setPlace(CityId city);             ///< so does a colour that the player hasn't chosen
    struct Means {
        int money = 0, food = 0, garrison = 0;
    };
    static Means means(); ///< the average of the powers that hold fewest places
    std::string refusal() const;
    Outcome carryOut() const;
};
