#include "frontend/Neighbours.h"
#include "core/GlobalConstant.h"
#include "data/Lookup.h"
#include "data/PlaceKinds.h"
#include "model/army/Army.h"
#include "model/city/City.h"
#include "model/city/Expedition.h"
#include "model/influence/Granary.h"
#include "model/influence/Influence.h"
#include <algorithm>
#include <cmath>
#include <map>
#include <utility>

/// Men under arms and men to call up, and what feeds them.
static double strength(const Influence& power) {
    return power.getArmyCount() + power.getSoldierCount() / 4 + power.getPeopleCount() / 200;
}

/// How long its granary lasts once it is the player's, who reaps and stores by rules of his own.
static int daysOfFood(const Influence& power) {
    const InfluenceId seat = std::exchange(GlobalConstant::InfluenceID, power.InfluenceID);
    const int days = forecastOf(power).days;
    GlobalConstant::InfluenceID = seat;
    return days;
}

/// A garrison next door is twice as strong, and can spare more men than there are here.
static bool canBeStormed(const City& place, const Influence& power) {
    const int men = place.getArmyCount();
    return place.isMatchCityLook(PlaceKind::SettledPlace) &&
           std::ranges::any_of(place.getNearCity(), [&](const City* near) {
               return near->InfluenceID && near->InfluenceID != power.InfluenceID &&
                      !power.isLeagueWithInfluence(near->InfluenceID) && menToAttack(*near) > men &&
                      near->getArmyCount() > 2 * men;
           });
}

/// The figures are those of `./bench balance --idle 2`, by which they can be tried again.
static int hardnessOf(const Influence& power, const std::vector<const Influence*>& around) {
    const auto places = power.getCityList();
    // Few places store little. When that is eaten the men go home, and anybody walks in.
    if (places.size() <= 7 && daysOfFood(power) < 720) return 5;
    const double own = std::max(1, power.getArmyCount()), count = std::max<double>(1, double(places.size()));
    double strongest = 0, all = 0;
    for (const Influence* other : around) {
        const double men = other->getArmyCount() / own;
        strongest = std::max(strongest, men), all += men;
    }
    if (places.size() <= 3 && strongest >= 4) return 4;
    // What nobody governs lies open to all, what can be stormed is lost first.
    double open = 0;
    for (const City* place : places) open += !place->Leader() + 6 * canBeStormed(*place, power);
    const double danger = open / count + 0.2 * std::log2(1 + all);
    return danger < 1.3 ? 1 : danger < 1.65 ? 2 : danger < 2.2 ? 3 : 4;
}

Neighbours::Neighbours(const Influence& power) {
    std::map<const Influence*, double> found;
    for (const City* place : power.getCityList())
        for (const City* near : place->getNearCity())
            if (const Influence* other = near->getInfluence(); other && other != &power)
                found.emplace(other, strength(*other));
    for (auto& [other, men] : found) powers.push_back(other);
    std::sort(powers.begin(), powers.end(), [&](auto* a, auto* b) {
        return found[a] != found[b] ? found[a] > found[b] : a->InfluenceID.text() < b->InfluenceID.text();
    });
    hardness = hardnessOf(power, powers);
}

std::string Neighbours::stars() const {
    std::string text;
    for (int i = 1; i <= 5; ++i) text += i <= hardness ? "★" : "☆";
    return text;
}

std::string Neighbours::hardnessText() const {
    static constexpr const char* words[] = {"根基稳固", "进退有余", "群雄环伺", "强邻压境", "九死一生"};
    return stars() + " " + words[hardness - 1];
}
