#include "core/Distance.h"
#include "core/Numbers.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "model/army/Army.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"

/// Sums over what a power has, and the scores by which powers are ranked.

template <class Record, class Value> static double total(const std::vector<Record*>& list, Value value) {
    double sum = 0;
    for (const Record* record : list) sum += double(value(*record));
    return sum;
}
static double mean(double sum, std::size_t count) { return count ? sum / double(count) : 0; }

int Influence::getCityCount(int kind) const {
    return int(getCityList(kind ? kind : PlaceKind::AnyCity).size());
}
int Influence::getAllCityCount() const { return int(getCityList().size()); }
int Influence::getArmyCount() const {
    return cut(total(getCityList(), [](auto& c) { return c.ArmyCount; }) +
               total(getArmyList(), [](auto& a) { return a.isOfPeople() ? 0 : a.getArmyCount(); }));
}
double Influence::getPeopleCount() const {
    return total(getCityList(), [](auto& c) { return c.People; });
}
double Influence::getResourcePeopleCount() const {
    return total(getCityList(PlaceKind::StateWork), [](auto& c) { return c.People; });
}
double Influence::getSoldierCount() const {
    return total(getCityList(), [](auto& c) { return c.NormalSoldier; });
}
double Influence::getArea() const {
    return total(getCityList(), [](auto& c) { return c.Area; });
}
double Influence::getInfluencePower() const {
    return total(getCityList(), [](auto& c) { return c.getCityPower(); });
}
double Influence::getInfluenceFoodWithoutTax() const {
    return total(getCityList(), [](auto& c) { return c.getCityPerFoodWithoutTax(); });
}
/// Nothing in the game calls it.
double Influence::getInfluenceMoneyWithoutTax() const {
    return total(getCityList(), [](auto& c) { return c.getCityPerWithoutTax(); });
}
double Influence::getInfluenceAddSoldier() const {
    return total(getCityList(), [](auto& c) { return c.getCityPerSoldier(); });
}

double Influence::getHeroTotal() const {
    return total(getHeroList(), [](auto& h) { return h.getHeroTotal(); });
}
double Influence::getOfficalCredit() const {
    return total(getOffical(), [](auto& h) { return h.Credit; });
}
double Influence::getArmyPower() const {
    return total(getArmyList(), [](auto& a) { return a.getArmyPower(); });
}
double Influence::getArmyAttack() const {
    return total(getArmyList(), [](auto& a) {
        return double(a.getArmyNavyAttack()) + a.getArmyLandAttack() + a.getArmyCityAttack();
    });
}
double Influence::getOfficalAvgAge() const {
    auto officials = getOffical();
    return halfUp(mean(total(officials, [](auto& h) { return h.getHeroAge(); }), officials.size()));
}

/// The mean of some development values over the settled places; the other places count as nothing.
static double averageDevelopment(const Influence& power, int begin, int end) {
    return halfUp(mean(total(power.getCityList(PlaceKind::SettledPlace),
                             [&](auto& c) {
                                 double sum = 0;
                                 for (int i = begin; i < end; ++i) sum += c.*City::DEVELOPMENT[i].value;
                                 return sum / (end - begin);
                             }),
                       power.getCityList().size()));
}
double Influence::getCityAvgManagement() const { return averageDevelopment(*this, 12, 20); }
double Influence::getCityAvgCulture() const { return averageDevelopment(*this, 0, 12); }
double Influence::getYiXueAvg() const {
    auto cities = getCityList();
    return halfUp(100 * mean(total(cities, [](auto& c) { return c.YiXue; }), cities.size())) / 100.0;
}

double Influence::getDivisionValue() const {
    Hero* ruler = Leader();
    double shares = getAllCityCount() + double(getOffical().size());
    if (!ruler || !shares) return 0;
    double friends = 0;
    for (Influence* other : story().getInfluenceList_Other(InfluenceID))
        friends += getLeagueFriendly(other->InfluenceID);
    return (ruler->getHeroTotal() + getMathSQRT(ruler->Credit) + Famous * 0.4 + friends) / shares;
}

double Influence::getInfluenceTotal() const {
    return std::ceil(Famous + getPeopleCount() / 100 + getArea() / 100 + getInfluencePower() / 100 +
                     getAllCityCount() * 10000.0 + getArmyCount() + getSoldierCount() / 4 +
                     getInfluenceAddSoldier() * 10 + Food / 10000.0 + getInfluenceAddFood() / 10 +
                     getInfluenceAddMoney() / 10 + Money / 5000.0);
}
