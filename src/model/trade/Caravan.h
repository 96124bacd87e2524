#pragma once
#include "core/Id.h"
#include <optional>
#include <string>
#include <vector>

class Army;
class City;
class Speciality;

/// The next run of a caravan from one of our places to another: what it would load and pay, what it may fetch
/// there, or what it waits for. The same plan is shown in its form and carried out by its place.
struct CaravanRun {
    struct Load {
        SpecialityId goods;
        std::string name;
        int price = 0, stock = 0, count = 0;
        Speciality* own = nullptr; ///< null: from the market
    };
    std::string refusal; ///< why it doesn't leave; empty when it does
    std::vector<Load> loads;
    double value = 0; ///< of the goods, where they come from
    double cost = 0;  ///< what the power pays for them and for new men of the escort
    int recruits = 0;
    std::string path;
    int days = 0;

    // As the market stands today, and with ordinary luck
    double income = 0;
    int rounds = 0; ///< until the people there have bought it all
    int prosperity = 0;
    struct Met {
        std::string name;
        double count = 0;
    };
    std::vector<Met> needs; ///< of its next level, which the goods meet
    double merit() const;   ///< what the run is worth to the power
};
/// Without the way, which takes long to find: for comparing places.
CaravanRun loadCaravan(const City& from, const City& to, const Army& caravan);
CaravanRun planCaravan(const City& from, const City& to, const Army& caravan);

std::string dangersOn(const std::string& path, const Army& caravan); ///< whom it will have to fight
int expectedSale(const Army& caravan, const City& market);

/// What a city of ours lacks most to rise, and which of our places would send it.
struct Shortage {
    std::string goods;
    double count = 0;
    City* source = nullptr; ///< null: no caravan would bring it
    int stock = 0;          ///< in all our other places
    // Where we have none
    const City* market = nullptr; ///< of ours, where it can be bought, be it from friends
    const City* maker = nullptr;  ///< the nearest place that makes it, whosever it is
};
std::optional<Shortage> shortageOf(const City& city);

double unsoldOf(const Army& caravan);      ///< what the people will pay for its goods at both ends of its way
std::string waitsFor(const Army& caravan); ///< one that stands in a place; empty while it travels
std::string refusalToCallBack(const Army& caravan);
City* homeOf(const Army& caravan);   ///< where it set out, or what is nearest when that is lost
void callBackCaravan(Army& caravan); ///< home with its goods, where it is dissolved
void disbandCaravan(Army& caravan);  ///< its men join the garrison of the place where it stands
