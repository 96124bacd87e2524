#include "model/court/Stores.h"
#include "core/Numbers.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "model/goods/Speciality.h"
#include <algorithm>

int roomFor(const std::string& goods, InfluenceId power) {
    int room = 0;
    for (const Speciality* stock : story().getCitySpecialityByName(power, goods))
        room = sum(room, std::max(0, stock->most() - stock->Count));
    return room;
}
int mostOf(const std::string& goods, InfluenceId power) {
    int most = 0;
    for (const Speciality* stock : story().getCitySpecialityByName(power, goods))
        most = sum(most, stock->most());
    return most;
}
double gainedBy(double share, const Speciality& stock, int rounds) {
    const double room = std::max(0, stock.most() - stock.Count), made = stock.getSpecialityAdd();
    return (std::min(room, rounds * made * (1 + share)) - std::min(room, rounds * made)) / rounds;
}
