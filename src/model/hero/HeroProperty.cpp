#include "core/Distance.h"
#include "core/Numbers.h"
#include "core/Random.h"
#include "data/StoryInfo.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include "data/Lookup.h"
#include "data/rules/RulesInfluence.h"
#include <algorithm>

/// What people own, place by place. It stays theirs through captivity and changes of power; whoever holds the
/// place can value it and take it away.

static double Property::*memberOf(Holding kind) {
    switch (kind) {
    case Holding::Area: return &Property::area;
    case Holding::Money: return &Property::money;
    case Holding::House: return &Property::house;
    case Holding::People: return &Property::people;
    case Holding::Servant: return &Property::servant;
    }
    return nullptr;
}

void Hero::addExtraContent(Holding kind, CityId city, double value) {
    if (auto member = memberOf(kind); member && city)
        ExtraContent.propertyIn(city).*member = std::max(value, 0.0);
}
double Hero::getExtraContent(Holding kind, CityId city) const {
    auto member = memberOf(kind);
    const Property* owned = ExtraContent.property(city);
    return member && owned ? owned->*member : 0;
}
/// Nothing in the game calls it.
void Hero::removeExtraContent(Holding kind, CityId city) {
    if (isCity2ExtraContent(city)) addExtraContent(kind, city, 0);
}

double Hero::getHeroServant() const {
    double servants = 0;
    for (auto& [city, owned] : ExtraContent.properties) servants += owned.servant;
    return servants;
}
bool Hero::isCity2ExtraContent(CityId city) const { return ExtraContent.property(city); }
std::vector<City*> Hero::getCity2ExtraContent() const {
    Cities cities;
    for (auto& [id, owned] : ExtraContent.properties)
        if (City* city = getCity(id)) cities.push_back(city);
    return cities;
}
void Hero::removeCity2ExtraContent(CityId city) {
    std::erase_if(ExtraContent.properties, [=](auto& entry) { return entry.first == city; });
}

// How people come to what they own

void Hero::addExtraContent2NewHero(CityId city) {
    if (!city) return;
    Property& owned = ExtraContent.propertyIn(city);
    owned.money += 10, owned.house += 1, owned.people += 3;
}

void Hero::addExtraContent2Conferment() {
    City* city = getPosition();
    Influence* power = getInfluence();
    if (!city && power) city = power->getCapital();
    if (!city && power)
        if (auto any = story().getInfluenceCity(InfluenceID, PlaceKind::AnyCity); !any.empty())
            city = *randomOf(any);
    if (!city) return;
    auto* office = story().getOffical(OfficalID);
    const double troops = office ? office->ArmyCount : 0, merit = office ? office->MinCredit : 0,
                 pay = office ? office->Income : 0;
    Property& owned = ExtraContent.propertyIn(city->CityID);
    // Filled up, not added: whoever is moved from office to office doesn't grow rich of it.
    auto fill = [](double& value, double grant) { value = std::max(value, grant); };
    fill(owned.area, cut(troops * 0.01 + merit * 0.1));
    fill(owned.money, pay);
    fill(owned.house, std::max(1, cut(pay * 0.002)));
    fill(owned.people, 3);
    fill(owned.servant, std::max(1, cut((pay + troops * 0.1) * 0.001)));
}

void Hero::addExtraContent2CityLeader(City& city) {
    if (isInfluenceLeader()) return;
    Property& owned = ExtraContent.propertyIn(city.CityID);
    auto fill = [](double& value, int grant) {
        if (value == 0 && grant > 0) value = grant;
    };
    fill(owned.area, cut(city.Area * 0.001 + city.People * 0.001 + Credit * 0.1));
    fill(owned.money, cut(city.getCityPerTax() * 0.001));
    fill(owned.house, std::max(1, cut(city.getBoom() * 0.001)));
    fill(owned.people, 3);
    fill(owned.servant, std::max(1, cut(double(city.getCityOffical().size()) * 0.001)));
}

// Corruption: how much of the state's money sticks to his hands, 0 to 72.4

double Hero::getHeroCorruptedValue() const {
    Influence* power = getInfluence();
    if (!power) return 0;
    auto factor = [](const std::string& code, std::initializer_list<double> values) {
        std::size_t i = code.size() == 2 ? std::size_t(code[1] - '1') : values.size();
        return i < values.size() ? values.begin()[i] : 0;
    };
    double traits = factor(AmbitionID.text(), {5, 3, 1, 0.5, 0.1}) *
                    factor(PersonalityID.text(), {0.5, 1, 1.5, 2}) *
                    factor(QualityID.text(), {0.2, 4, 3, 1, 5});
    double value =
        traits + getMathSQRT(getFriendlyDValue(getHero(power->LeaderID))) - getMathSQRT(Honor) * 0.4;
    return std::max(0.0, std::round(value * 10) / 10);
}
double Hero::getProperty2HeroCorrupted() const { return std::min(getHeroCorruptedValue() / 100, 1.0); }

// Confiscation

double Hero::getAllProperty2Influence(InfluenceId id, const Hero* assessor) const {
    Influence* power = ::getInfluence(id);
    if (!power) return 0;
    const double kept = assessor ? assessor->getHeroCorruptedValue() : 0, food = power->FoodPrice;
    double value = 0;
    for (auto& [place, owned] : ExtraContent.properties)
        if (City* city = getCity(place); city && city->InfluenceID == id)
            value += owned.area * food * 5 + owned.money +
                     owned.house * std::max(0.0, getMathSQRT(city->getBoom()) - kept) +
                     owned.servant * getMathSQRT(food);
    return std::floor(value);
}
void Hero::getAllProperty2Hero(InfluenceId power, Hero& receiver) {
    if (&receiver == this) return;
    for (City* city : getCity2ExtraContent()) {
        if (city->InfluenceID != power) continue;
        const Property& owned = *ExtraContent.property(city->CityID);
        Property& his = receiver.ExtraContent.propertyIn(city->CityID);
        his.area += owned.area, his.money += owned.money, his.house += owned.house,
            his.servant += owned.servant;
    }
}
void Hero::removeAllProperty2Influence(InfluenceId power) {
    for (City* city : getCity2ExtraContent())
        if (city->InfluenceID == power) removeCity2ExtraContent(city->CityID);
}
