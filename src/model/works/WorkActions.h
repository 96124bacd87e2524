#pragma once
#include "model/action/Timed.h"

struct Labourers { ///< on their way to the great works of a place
    static constexpr auto kind = "R145";
    CityId place;
    double people = 0;
    void describe(auto& form) { form.object(place), form.target(people); }
    void onLastDay();
    std::string line() const;
};
struct Palace { ///< for an emperor
    static constexpr auto kind = "R61";
    HeroId emperor;
    CityId place;
    void describe(auto& form) { form.object(emperor), form.target(place); }
};

// The great walls, as they are built
struct WallWork {
    InfluenceId power;
    void describe(auto& form) { form.object(power); }
};
struct MoNanWall : WallWork {
    static constexpr auto kind = "R22";
};
struct GuanZhongWall : WallWork {
    static constexpr auto kind = "R23";
};
struct LiangZhouWall : WallWork {
    static constexpr auto kind = "R24";
};
