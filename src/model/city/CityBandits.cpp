#include "core/GlobalConstant.h"
#include "core/Member.h"
#include "core/Numbers.h"
#include "core/Random.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "data/codes/Places.h"
#include "data/codes/Powers.h"
#include "model/influence/Announce.h"
#include "model/army/Army.h"
#include "model/city/Expedition.h"
#include "model/city/Unrest.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include "model/world/World.h"
#include <algorithm>

/// Armies that rise in the land around a place and march on it: bandits where it is badly governed, nomads in
/// winter, volunteers for a cause, raiders from abroad.

/// A way to the place from somewhere in the ring of cells around it.
static std::string wayFromAround(const City& city, InfluenceId power) {
    World& world = *GlobalConstant::world;
    const Terrain& land = world.terrain;
    const int reach = city.getHitRange();
    const MapPoint center = World::getCenterPoint(city);
    const int left = land.columnOf(center.x - reach - land.cellWidth),
              right = land.columnOf(center.x + reach + land.cellWidth);
    const int top = land.rowOf(center.y - reach - land.cellHeight),
              bottom = land.rowOf(center.y + reach + land.cellHeight);
    std::vector<MapPoint> ring;
    for (int column = left; column <= right; ++column)
        for (int row = top; row <= bottom; ++row)
            if ((column == left || column == right || row == top || row == bottom) &&
                land.at(column, row).isRoad)
                ring.push_back({column, row});
    for (MapPoint start : randomSort(ring)) {
        std::string path = world.findPath(start, world.cellAt(center), power);
        if (!path.empty()) return path;
    }
    return "";
}

/// One strong body in front and what is left behind it.
static void fillSlots(Army& army, int men) {
    army.ArmyCount[0] = cut(men * (0.2 + 0.2 * randomReal()));
    for (int i = 1; i < 4; ++i) army.ArmyCount[i] = cut(men * 0.2 * randomReal());
    army.ArmyCount[4] = men - army.ArmyCount[0] - army.ArmyCount[1] - army.ArmyCount[2] - army.ArmyCount[3];
}

/// Puts a drafted army of this many men before the place. `officer(post)` answers who takes a post, or null.
/// Null when nobody leads it, or no way leads from anywhere around.
template <class Officer> static Army* riseAgainst(City& city, Army draft, int men, Officer officer) {
    const std::string path = wayFromAround(city, draft.InfluenceID);
    if (path.empty()) return nullptr;
    Officers officers{officer(City::leader)};
    if (!officers.leader) return nullptr;
    officers.lieutenant = officer(City::lieutenant);
    officers.counsellor = officer(City::counsellor);
    draft.LeaderID = officers.leader->HeroID;
    if (officers.lieutenant) draft.LieutenantID = officers.lieutenant->HeroID;
    if (officers.counsellor) draft.CounsellorID = officers.counsellor->HeroID;
    fillSlots(draft, men);
    Army* army = raise(draft, draft.getInfluence());
    if (!army) return nullptr;
    army->setNewAIArmyExperience();
    army->AttackCity = city.CityID;
    army->isOut = 1;
    army->saveMovePath(path);
    army->setStartPosition();
    army->dealData();
    GlobalConstant::world->addArmy(*army);
    return army;
}

/// Commoners without a master who wait for their hour, in random order.
class Adventurers {
  public:
    Hero* next() {
        if (men.empty()) return nullptr;
        Hero* man = men.back();
        men.pop_back();
        return man;
    }

  private:
    Heroes men = randomSort(story().getAllSimpleHeroForThief());
};

static int armiesFor(int strength) { return strength < 50000 ? 2 : strength < 100000 ? 3 : 4; }
static int menOfEach(int strength, int armies) {
    return std::max(18000, cut(std::max(18000.0, strength * (1.1 + 0.3 * armies * randomReal())) / armies));
}

bool isUnderStrangers(const City& city) {
    const Influence* power = city.getInfluence();
    return city.CultureID && power && power->CultureID != city.CultureID;
}
bool breedsBandits(const City& city, int tax) {
    const double order =
        (city.MinZhong + city.ZhiAn + city.ArmyCount / 100.0 + 10 * double(city.getCityOffical().size())) *
        (1 - tax / 50.0);
    return order * (isUnderStrangers(city) ? 0.2 : 1) < 1000 && city.getArmyCount() < 300000;
}

void City::setThiefToCity(int banditArmies) {
    if (settings().MakeThief <= 0 || !InfluenceID || banditArmies > 20 ||
        !isMatchCityLook(PlaceKind::RegularCity))
        return;
    const int soldiers = getArmyCount();
    if (soldiers > 0 && EventID != state::War && breedsBandits(*this, Tax) &&
        randomReal() > (isUnderStrangers(*this) ? 0.4 : 0.9))
        makeThief2City(soldiers);
}

void City::makeThief2City(int strength) {
    World* world = GlobalConstant::world;
    if (!world) return;
    Adventurers pool;
    int armies = armiesFor(strength), men = menOfEach(strength, armies);
    for (int i = 0; i < armies; ++i) {
        Army* army = riseAgainst(*this, makeArmyToThief(), men, [&](Post post) -> Hero* {
            if (Hero* man = pool.next()) {
                man->Position.clear();
                man->dealData();
                return man;
            }
            return post == leader ? nullptr : settle(makeThiefHero(post)); // a band needs a man with a name
        });
        if (!army || !isOfPlayer()) continue;
        auto& named = world->reports<BanditRaid>();
        if (std::find(named.begin(), named.end(), BanditRaid{Name}) == named.end()) named.push_back({Name});
    }
}

void City::setThiefToCityByNomad() {
    int soldiers = getArmyCount();
    if (!GlobalConstant::world || soldiers <= 0 || soldiers >= 300000) return;
    for (int i = 0; i < 3; ++i)
        riseAgainst(*this, makeArmyToNomad(), std::min(18000, soldiers),
                    [&](Post post) { return settle(makeThiefHero(post, culture::Nomad)); });
}

void City::makeVolunteer2City(InfluenceId power, int strength, int armies) {
    if (!GlobalConstant::world) return;
    Adventurers pool;
    if (armies == 0) armies = armiesFor(strength);
    int men = menOfEach(strength, armies);
    for (int i = 0; i < armies; ++i)
        riseAgainst(*this, makeArmyToVolunteer(power), men, [&](Post post) {
            Hero* man = pool.next();
            if (!man) return settle(makeVolunteerHero(post, power));
            man->setOffical(power, {});
            return man;
        });
}

void City::setTradeThiefToCity(CultureId culture, const std::string& country) {
    World* world = GlobalConstant::world;
    if (!world) return;
    int men = product(getArmyCount(), 2 * (0.6 + 0.5 * randomReal())) / 2;
    for (int i = 0; i < 2 && men > 0; ++i) {
        Army* army = riseAgainst(*this, makeArmyToTradeThief(culture), men,
                                 [&](Post post) { return settle(makeThiefHero(post, culture)); });
        if (!army) continue;
        announceOf(news::Reminder, *this, "受到" + country + "的" + army->Name + "的袭击。");
    }
}
