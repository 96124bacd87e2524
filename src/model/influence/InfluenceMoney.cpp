#include "core/Numbers.h"
#include "core/Random.h"
#include "core/Text.h"
#include "core/GlobalConstant.h"
#include "core/Distance.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "model/army/Army.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"
#include "model/goods/Speciality.h"
#include "model/influence/Announce.h"
#include "model/influence/Codes.h"
#include "model/influence/Shelter.h"
#include "model/influence/Wages.h"
#include "model/world/World.h"

/// A power's money month by month, and the goods that its works and troops use up.

double monthlyTax(const City& place) {
    return place.isMatchCityLook(PlaceKind::PortOrPass) ? place.getBusinessValue() : place.getCityPerTax();
}
double Influence::getInfluenceAddMoney() const {
    double income = 0;
    for (City* place : getCityList()) income += monthlyTax(*place);
    return income;
}
double Influence::getAllHeroIncome() const {
    double pay = 0;
    for (Hero* official : getOffical()) pay += official->getTotalIncome();
    return pay;
}

/// What the player's places can't pay out of the coins of their people, he doesn't get; what finds no room in
/// his treasury they keep.
static void collectTaxes(Influence& power) {
    if (!power.isPlayer()) return power.setMoney(power.getInfluenceAddMoney());
    double total = 0;
    for (City* place : power.getCityList()) {
        const double store = place->getExtraContent(City::money),
                     room = Influence::MAX_MONEY - power.Money - total,
                     tax = std::min({monthlyTax(*place), store, room});
        if (tax <= 0) continue;
        place->addExtraContent(City::money, store - tax);
        if (GlobalConstant::world) GlobalConstant::world->addUseInfo("city_tax", place->CityID.text(), tax);
        total += tax;
    }
    power.setMoney(total);
    bookMoney(power, "tax", total);
}

struct Payment {
    City* place;
    double amount;
};
/// What the state pays is spent where its people live.
static void pay(const std::vector<Payment>& payments) {
    for (auto& [place, amount] : payments) {
        place->addExtraContent(City::money, place->getExtraContent(City::money) + amount);
        place->setCityData2UseMoney(std::trunc(amount));
    }
}

static void payOfficials(Influence& power) {
    City* seat = shelterFor(power, Guest::Goods);
    std::vector<Payment> payments;
    double total = 0;
    for (Hero* official : power.getOffical()) {
        const double income = official->getTotalIncome();
        total += income;
        City* here = official->getPosition();
        if (!here || here->InfluenceID != power.InfluenceID) here = seat;
        if (here) payments.push_back({here, income});
    }
    if (power.Money < total) {
        if (power.isPlayer())
            announce({.type = news::Money,
                      .content = "库金不足，本月" + doNumber(total, 2, "两") + "俸禄未能发放，官员忠诚大减。",
                      .influence1 = power.InfluenceID});
        return power.setAllOfficalHonorByNoMoney();
    }
    power.setMoney(-total);
    pay(payments);
    bookMoney(power, "officalincome", total);
    power.setAllOfficalHonorByIncome();
}

bool paysWorkers(const Influence& power) { return power.level() >= 1 && power.level() <= 6; }
double workersWage(const Influence& power, const City& works) {
    return std::floor(works.People * (0.1 + power.Famous * 0.0005));
}
static void payWorkers(Influence& power) {
    if (!power.isPlayer() || !paysWorkers(power)) return;
    std::vector<Payment> payments;
    double people = 0, total = 0;
    for (City* works : power.getCityList(PlaceKind::StateWork)) {
        const double wage = workersWage(power, *works);
        people += works->People, total += wage;
        payments.push_back({works, wage});
    }
    if (power.Money < total) return;
    power.setMoney(-total);
    pay(payments);
    bookMoney(power, "resourcepeople", people);
    bookMoney(power, "resourceincome", total);
}

/// Computer powers never run dry altogether.
static void helpOut(Influence& power) {
    if (power.isPlayer() || !power.InfluenceID) return;
    const int cities = power.getCityCount();
    if (power.Money < 10000 && cities > 0)
        power.setMoney(cut(power.getPeopleCount() * (0.1 + 0.3 * randomReal()) / cities));
    if (power.Food >= 10000000) return;
    const double food = power.getExtraFood2AI();
    if (power.Money < 0.2 * food) return;
    power.setMoney(-cut(0.1 * food));
    power.setFood(food);
}

void Influence::refreshMoney() {
    collectTaxes(*this);
    payOfficials(*this);
    payWorkers(*this);
    helpOut(*this);
}

double Influence::getExtraFood2AI() const {
    double yield = 0;
    for (City* c : getCityList())
        yield += (c->NongGeng + c->XuMu + c->NongYe + getMathSQRT(double(c->Area) + c->People) + c->MinZhong +
                  c->MinSheng) *
                 (5 + 3 * randomReal());
    return halfUp(getArmyCount() * (0.2 + 0.3 * randomReal()) + yield);
}

void Influence::setAllOfficalHonorByNoMoney() {
    for (Hero* official : getOffical()) {
        official->Honor = cut(std::ceil(official->Honor * 0.9));
        official->dealData();
    }
}
void Influence::setAllOfficalHonorByIncome() {
    Hero* ruler = Leader();
    if (!ruler) return;
    for (Hero* official : getOffical()) {
        int change = 2;
        if (std::abs(ruler->Friendly - official->Friendly) > 100 && official->Honor > 50 &&
            randomReal() > 0.8) {
            const int ease = byCode(official->QualityID.text(), {0, 200, 300, 500, 100});
            if (ease) change -= std::abs(1000 - Famous) / ease;
        }
        official->updateHeroHonor(change);
    }
}

// Goods

static void consume(const Specialities& stocks, int amount) {
    for (Speciality* goods : stocks) {
        if (amount <= 0) return;
        const int used = std::min(amount, goods->Count);
        goods->Count -= used, amount -= used;
        goods->dealData();
    }
}
static bool isOfState(const Speciality& goods) {
    City* place = getCity(goods.CityID);
    return place && place->isMatchCityLook(PlaceKind::StateWork);
}
void Influence::useSpecialitybyName(const std::string& name, int amount) {
    if (!isPlayer() || amount <= 0) return;
    Specialities state, others;
    for (Speciality* goods : story().getCitySpecialityByName(InfluenceID, name))
        (isOfState(*goods) ? state : others).push_back(goods);
    std::reverse(state.begin(), state.end()); // the youngest works give first
    state.insert(state.end(), others.begin(), others.end());
    consume(state, amount);
}
/// Nothing in the game calls it.
void Influence::useOfficalSpecialitybyName(const std::string& name, int amount) {
    if (!isPlayer()) return;
    Specialities stocks = story().getCitySpecialityByName(InfluenceID, name);
    std::erase_if(stocks, [](Speciality* goods) { return !isOfState(*goods); });
    consume(stocks, amount);
}
int Influence::storeSpeciality(const std::string& name, int amount) {
    Specialities stocks = story().getCitySpecialityByName(InfluenceID, name);
    std::ranges::stable_sort(stocks, {}, &Speciality::Count);
    int left = std::max(0, amount);
    for (Speciality* goods : stocks) {
        const int before = goods->Count;
        goods->Count = sum(before, left);
        goods->dealData(); // which knows how much it holds
        left -= std::max(0, goods->Count - before);
    }
    return std::max(0, amount) - left;
}
/// Nothing in the game calls it.
void Influence::useSpecialityForArmy(const std::map<std::string, double>& changes) {
    for (auto& [name, change] : changes)
        if (change < 0) useSpecialitybyName(name, cut(-change));
}
