#pragma once
#include "kit/Pickers.h"

/// People by their four abilities, as the great affairs of a power ask for them.
struct Staff {
    enum Source {
        Idle = 1,         ///< officials of the place who haven't acted
        Acted = 2,        ///< those who have
        Free = 3,         ///< of the place, in no army and on no errand, without the governor
        Subjects = 4,     ///< of the power, but the ruler
        Titled = 5,       ///< idle officials of the power with an office, in no army
        Prisoners = 6,    ///< of the place
        Residents = 7,    ///< of the power in the place, but the ruler
        Movable = 8,      ///< the same as `Free`
        Elsewhere = 9,    ///< `Free` in each of the power's other places
        Builders = 10,    ///< `Free` with 神工, and better than 80 in command and learning
        Architects = 11,  ///< 90
        Craftsmen = 12,   ///< 70
        Commoners = 13,   ///< all of the land
        Overlooked = 14,  ///< subjects whose abilities are small
        Strategists = 15, ///< subjects whose wit is above 75
    };
    CityId city;
    Source source = Idle;
    int most = 1; ///< how many can be chosen
    std::vector<HeroId> chosen = {};
    std::string title = "选择人物";
    std::vector<Hero*> people = {}; ///< these, instead of a source
};
std::vector<Hero*> staffOffered(Staff::Source source, const City* place);
void pickStaff(const Staff& wish, std::function<void(std::vector<HeroId>)> then);

class CityHRHeroListWin : public CityAffairHeroListWin {
  public:
    CityHRHeroListWin(const Staff& wish, std::function<void(std::vector<HeroId>)> then);
};
