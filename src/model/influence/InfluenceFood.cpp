#include "core/Distance.h"
#include "core/GlobalConstant.h"
#include "core/Numbers.h"
#include "core/Random.h"
#include "core/Text.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "data/codes/Powers.h"
#include "model/army/Army.h"
#include "model/city/Ambition.h"
#include "model/city/City.h"
#include "model/city/Harvest.h"
#include "model/hero/Hero.h"
#include "model/influence/Announce.h"
#include "model/influence/Bonds.h"
#include "model/influence/Granary.h"
#include "model/world/World.h"
#include <unordered_map>

/// A power's granary: what fills it, who eats from it, what it holds and what food costs.

// Harvest

void Influence::refreshInfluenceInfo() {
    AllArmyCount = getArmyCount();
    dealData();
}
double Influence::getInfluenceAddFood() const {
    double food = 0;
    for (City* place : getCityList()) food += place->getCityPerFood();
    return food;
}
void Influence::refreshFood2AI() { setFood(getInfluenceAddFood()); }

double Influence::harvestUnder(PowerEventId system, bool landTakenBack) const {
    const bool allots = system == farmland::EqualField && system != getFarmlandSystem(); // when it is decreed
    double food = 0;
    for (const City* place : getCityList()) {
        City trial = *place;
        if (landTakenBack) trial.ExtraContent.private_fields = allots ? allotmentOf(trial) : 0;
        food += trial.getCityPerFood(system);
    }
    return food;
}

/// Smallholders lose their land at each harvest: some rise, more become tenants.
static void moveHouseholds(City& place, PowerEventId system) {
    struct Change {
        const char* system;
        double rise, fall;
    };
    static constexpr Change changes[] = {
        {"U1", 0.01, 0.9}, {"U2", 0.3, 0.6}, {"U3", 0.2, 0.5}, {"U4", 0.2, 0.5}, {"U5", 0.01, 0.9}};
    const double kept = Influence::getFarmlandValue(system).merger,
                 small = place.getExtraContent(City::household);
    for (auto& change : changes) {
        if (system != change.system) continue;
        auto grow = [&](City::Extra kind, double share) {
            place.addExtraContent(kind, std::ceil(place.getExtraContent(kind) + small * (1 - kept) * share));
        };
        grow(City::household_big, change.rise);
        grow(City::household_farm, change.fall);
    }
    place.addExtraContent(City::household, std::ceil(small * kept));
}
static double twoDecimals(double value) { return std::round(value * 100) / 100; }

double Influence::getInfluenceAddFood2Player() {
    const PowerEventId system = getFarmlandSystem();
    double food = 0, money = 0;
    for (City* place : getCityList()) {
        const int ripe = place->getCityRipe();
        if (!isHarvest(ripe, story().nGameMonth)) continue;
        food += place->getCityPerFood();
        place->addExtraContent(
            City::per_food,
            place->People > 0 ? twoDecimals(place->getCityPerFoodWithoutTax() * ripe / place->People) : 0);
        if (system == farmland::TaxByHead && isPlayer()) {
            const double store = place->getExtraContent(City::money);
            const double tax = cut(
                std::min(store, place->getExtraContent(City::private_fields) * 0.4 / std::max(1, FoodPrice)));
            place->addExtraContent(City::money, store - tax);
            money += tax;
        }
        place->addExtraContent(City::earth,
                               twoDecimals(place->getExtraContent(City::earth) / (1.2 - 0.4 * randomReal())));
        moveHouseholds(*place, system);
    }
    if (money > 0) setMoney(money), bookMoney(*this, "food2tax", money);
    return food;
}
void Influence::refreshFood() {
    const double harvest = getInfluenceAddFood2Player();
    setFood(harvest);
    if (World* world = GlobalConstant::world)
        world->addPlayerAchievement(World::Achievement::Food, harvest, InfluenceID);
    bookFood(*this, "tax", harvest);
}

// Use

double Influence::getAllArmyFood() const {
    double food = 0;
    for (Army* army : getArmyList()) food += army->useFoodPerTurn();
    return food;
}
double Influence::getAllCityFood() const {
    double food = 0;
    for (City* place : getCityList()) food += place->useFoodPerTurn();
    return food;
}
double Influence::getUseFood() const { return getAllArmyFood() + getAllCityFood(); }
void Influence::refreshUseFoodPerDay() {
    UseFoodPerDay = cut(getUseFood());
    dealData();
}

/// Days of this round that are still to be eaten for, with today.
static int daysToFeed() { return GlobalConstant::world ? GlobalConstant::world->nActionDays + 1 : 1; }

static constexpr double leastHunger = 1; // a handful of men share what the others eat: nobody hears of it
/// What is missing each day of this round, beyond what lies there.
static double missingToday(const Influence& power) {
    return power.UseFoodPerDay - double(power.Food) / daysToFeed();
}
void Influence::useFood() {
    if (isPlayer() && missingToday(*this) >= leastHunger) drawOnCorps(*this, 0, 1); // they feed their lord
    if (missingToday(*this) >= leastHunger) {
        if (InfluenceID) setAllArmyDismissByFood();
        if (isShow <= 0) return; // nothing was left of it
        refreshUseFoodPerDay();
    }
    const int eaten = std::min(Food, UseFoodPerDay);
    setFood(-eaten);
    bookFood(*this, "armyuse", eaten);
}

namespace {
/// Who goes home so that the others can eat: first a share of each garrison, then whole armies, the smallest
/// first.
struct Hungry {
    double garrisons = 0; ///< of each, that share
    Armies armies;
    double men = 0;
    Hungry(const Influence& power, double unfed) {
        double inside = 0;
        for (const City* place : power.getCityList()) inside += place->ArmyCount;
        garrisons = inside > 0 ? std::clamp(unfed / (inside * dailyRation), 0.0, 1.0) : 0;
        men = inside * garrisons, unfed -= men * dailyRation;
        armies = power.getArmyList();
        std::ranges::stable_sort(armies, {}, [](const Army* army) { return army->getArmyCount(); });
        auto fed = armies.begin();
        for (; fed != armies.end() && unfed > 1e-6; ++fed)
            unfed -= (*fed)->useFoodPerTurn(), men += (*fed)->getArmyCount();
        armies.erase(fed, armies.end());
    }
};
} // namespace

int menWithoutFood(const Influence& power) {
    double unfed = power.getUseFood() - power.Food / 10.0;
    if (power.isPlayer() && unfed >= leastHunger)
        for (const Influence* corps : houseOf(power))
            if (corps != &power) unfed -= forecastOf(*corps).spare() / 10;
    return unfed < leastHunger ? 0 : cut(std::ceil(Hungry(power, unfed).men));
}

static double dismiss(City& place, double share) {
    const int leaving = cut(std::ceil(place.ArmyCount * share));
    if (leaving <= 0) return 0;
    // Whom the reserves can't take goes back to the fields.
    const int listed = std::min(leaving, City::MAX_NORMALSOLDIER - place.NormalSoldier);
    place.NormalSoldier += listed;
    place.People = sum(place.People, leaving - listed);
    place.ArmyCount -= leaving;
    place.dealData();
    return leaving;
}
/// Men of garrisons who have gone home in these ten days.
struct Starved : std::unordered_map<InfluenceId, double> {};

void Influence::setAllArmyDismissByFood() {
    const Hungry hungry(*this, missingToday(*this));
    double gone = 0;
    for (City* place : getCityList()) gone += dismiss(*place, hungry.garrisons);
    World* world = GlobalConstant::myActionStatus ? GlobalConstant::world : nullptr;
    const std::string whose = isPlayer() ? "我方" : InfluenceName;
    if (world && gone > 0) { // each day, but it is told once
        double& all = world->ofRound<Starved>()[InfluenceID];
        auto line = [&] { return whose + "粮草不继，各据点守军" + doNumber(all, 2, "人") + "解甲归田。"; };
        std::erase_if(world->reports<TurnResult>(),
                      [before = line()](const TurnResult& told) { return told.content == before; });
        all += gone;
        announce({.type = news::ArmyDissolved, .content = line(), .influence1 = InfluenceID});
    }
    std::vector<std::string> names;
    bool ends = false;
    for (Army* army : hungry.armies) {
        if (ends) break;
        if (story().getArmy(army->ArmyID) != army) continue;
        names.push_back(army->Name);
        if (world)
            world->addInformationItem(inYellow(InfluenceName) + "的部队" + inGreen(army->Name) +
                                          "因粮食不足，被迫解散",
                                      MapPoint{army->ArmyX, army->ArmyY}, InfluenceID);
        army->setArmyDismiss();
        ends = isTerminal();
    }
    if (world && !names.empty())
        announce({.type = news::ArmyDissolved,
                  .content = whose + "的" + someOf(names, "支部队") + "因粮食不足，被迫解散。",
                  .influence1 = InfluenceID});
    if (ends) setInfluenceTerminal();
}

// Price

/// `luck` is 0 to 1: the greater, the more food for a coin.
static int priceWith(const Influence& power, double luck) {
    double yield = 0, people = 0;
    for (City* place : power.getCityList())
        yield += place->getCityPerFoodWithoutTax(), people += place->People;
    const double troops = power.getArmyCount();
    const double stock = troops > 0 ? 2000 * getMathSQRT(power.Food - 3.6 * troops) : 0;
    const int base = people > 0 ? cut((yield + stock) * 160 / people) : 10;
    static constexpr int least[] = {0, 6, 4, 10, 8}; // per cent, spring to winter
    const double share = std::ceil((least[story().season()] + 4 * luck) / 100 * base);
    return std::max(1, cut(share / (1 + power.BuyFoodCount / 10.0)));
}
int Influence::getFoodPrice() const { return priceWith(*this, randomReal()); }
int Influence::usualFoodPrice() const { return priceWith(*this, 0.5); }
void Influence::refreshFoodPrice() {
    FoodPrice = getFoodPrice();
    dealData();
}

// Storage

double Influence::getInfluenceFoodCapacity() const {
    static constexpr double byLevel[] = {0, 0.1, 0.2, 0.4, 0.5, 0.6, 0.8, 1.2, 1.2};
    double room = 0;
    for (City* place : getCityList()) {
        const int care = place->ChengFang + place->MinZhong + place->NongYe + place->NongGeng;
        room += cut(getMathSQRT(place->Area) * byLevel[place->getValue2Level()] * 200);
        if (Hero* governor = place->Leader()) {
            const int skill = governor->getHeroTotal() + (governor->ShenNong > 0 ? 200 : 0) +
                              (governor->ShenGong > 0 ? 100 : 0) - (governor->FenLiang > 0 ? 50 : 0);
            room += cut(getMathSQRT(skill) * care);
        } else room += 10 * care;
        const bool farm =
            place->Name.find("农庄") != std::string::npos || place->Name.find("农场") != std::string::npos;
        if (farm) room += 50000;
        if (place->isMatchCityLook(PlaceKind::FoodFacility)) room += 1080000;
        if (place->isMatchCityLook(PlaceKind::RecruitFacility)) room += 580000;
    }
    return std::max(0.0, std::ceil(room));
}
double Influence::surplusFood() const { return Food - getInfluenceFoodCapacity(); }
void Influence::refreshLostFood() {
    if (!isPlayer()) return;
    const double excess = surplusFood();
    if (excess <= 0) return;
    setFood(-excess);
    bookFood(*this, "lostfood", excess);
    notify(notice::FoodWasted, "我方因储粮能力不足，被逼放弃粮食" + doNumber(excess) + "石。");
}
void Influence::refreshFoodStatus() {
    if (!isPlayer()) return;
    const Granary granary = forecastOf(*this);
    // Without any grain nobody can be called to arms, also when nobody eats today.
    isFoodShort = granary.missing() > 0 || (Food <= 0 && !getCityList().empty());
}

// Trade of computer powers: whoever has more than he needs until the next year and a reserve sells it,
// whoever has less buys, and sends men home when he can't. The more content the ruler, the greater his
// reserve.

void Influence::refreshInfluenceSellFoodBusiness() {
    if (isPlayer() || !InfluenceID || UseFoodPerDay <= 0) return;
    static constexpr int reserve[] = {0, 200, 240, 280, 320, 360};
    const int surplusDays = Food / UseFoodPerDay - getLastDays2Year() - reserve[ambitionOf(this)];
    if (surplusDays <= 0) return;
    const double surplus = double(surplusDays) * UseFoodPerDay;
    setMoney(cut(surplus / std::max(1, FoodPrice)));
    setFood(-surplus);
}

/// Men go from the garrisons to the reserves; each saves a coin.
static void releaseTroops(Influence& power, int men) {
    const Cities places = power.getCityList(PlaceKind::SettledPlace);
    int released = 0;
    for (City* place : places) {
        const int share = std::min(
            {men / int(places.size()), place->ArmyCount, City::MAX_NORMALSOLDIER - place->NormalSoldier});
        if (share <= 0) continue;
        place->ArmyCount -= share, place->NormalSoldier += share;
        place->dealData();
        released += share;
    }
    power.setMoney(released);
}

void Influence::refreshInfluenceBuyFoodBusiness(int mode) {
    if (isPlayer() || !InfluenceID || UseFoodPerDay <= 0) return;
    static constexpr int reserve[] = {0, 40, 60, 80, 100, 180};
    static constexpr double readiness[] = {1, 0.5, 0.6, 0.7, 0.8, 0.9};
    const int ambition = ambitionOf(this), days = getLastDays2Year() + reserve[ambition];
    const double spend = mode > 0 ? 0.9 : readiness[ambition], price = std::max(1, FoodPrice);
    if (Food / UseFoodPerDay > days) return;
    const double wanted = double(days) * UseFoodPerDay;
    auto affordable = [&] { return std::ceil(Money * spend * price); };
    if (wanted > affordable() + Food) {
        releaseTroops(*this, cut((wanted - affordable() - Food) * 100 / 360));
        const double bought = affordable();
        setMoney(-Money);
        setFood(bought);
    } else if (wanted > Food) {
        const double bought = wanted - Food;
        setMoney(-std::ceil(bought / price));
        setFood(bought);
    }
}
