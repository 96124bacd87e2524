#include "model/hero/Journeys.h"
#include "core/Numbers.h"
#include "core/Random.h"
#include "core/GlobalConstant.h"
#include "data/Lookup.h"
#include "data/PlaceKinds.h"
#include "data/StoryInfo.h"
#include "data/codes/People.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include "model/influence/Shelter.h"
#include "model/world/World.h"
#include <algorithm>
#include <cmath>

bool isNowhere(const Hero& person) {
    return !person.getPosition() && !person.isArmyJob() && !story().isLeaving(person.HeroID);
}

bool isSomebodyComingTo(const City& place) {
    return std::ranges::any_of(
               running<Journey>(),
               [&](const Action* way) { return contentOf<Journey>(*way).to == place.CityID; }) ||
           std::ranges::any_of(running<TakingOffice>(), [&](const Action* way) {
               return contentOf<TakingOffice>(*way).city == place.CityID;
           });
}

static void settle(Hero& traveller, CityId place) {
    traveller.Position = place;
    traveller.dealData();
}

/// The journey goes on: the place was lost to another power, or is gone.
static void travelOn(Hero& traveller, City* lost) {
    Influence* power = traveller.IdentityID == identity::Free ? nullptr : traveller.getInfluence();
    if (const City* refuge = power ? shelterFor(traveller, lost) : nullptr) {
        traveller.moveCity(refuge->CityID);
        return;
    }
    // Whoever rules still has his armies, or his power ends with its last place.
    const bool rules = power && traveller.isInfluenceLeader();
    if (rules && power->isTerminal(true)) power->setInfluenceTerminal();
    else if (!rules && traveller.IdentityID != identity::Free) traveller.clearOffical2();
    if (lost) return settle(traveller, lost->CityID);
    auto places = randomSort(story().getNormalCityList());
    if (!places.empty()) traveller.moveCity(places.front()->CityID);
}

static void arrive(Hero& traveller, City* target) {
    if (target && (target->InfluenceID == traveller.InfluenceID || traveller.IdentityID == identity::Free))
        settle(traveller, target->CityID);
    else travelOn(traveller, target);
}
void Journey::onLastDay() {
    if (Hero* hero = getHero(traveller)) arrive(*hero, getCity(to));
}

/// What an estate fit for a governor costs him. His power buys it for him when it can.
static double priceOfEstate(const City& city, const Hero& governor, const Influence& power) {
    const Hero* ruler = power.Leader();
    double land = city.Area * 0.001 + city.People * 0.001 + governor.Credit * 0.1;
    double houses = std::max(1.0, std::ceil(std::sqrt(std::max(0.0, city.getBoom()))));
    double staff = std::max(1, int(city.getCityOffical().size()));
    double close = ruler ? governor.getCloseValue(*ruler) : 0,
           gap = ruler ? governor.getFriendlyDValue(ruler) : 0;
    return std::max(0.0, std::ceil(land * city.getFieldPrice() + houses + staff * 30 +
                                   city.getCityPerTax() * 0.001 - close * 1000 - (500 - gap) * 100));
}

void TakingOffice::onLastDay() {
    Hero* governor = getHero(this->governor);
    if (!governor) return;
    City* city = getCity(this->city);
    Influence* power = getInfluence(this->power);
    World* world = GlobalConstant::world;

    if (city && power && city->InfluenceID == power->InfluenceID &&
        governor->InfluenceID == power->InfluenceID) {
        settle(*governor, city->CityID);
        std::string arrives = inYellow(governor->getFullName()) + "到达" + inGreen(city->Name);
        const bool isAwaited = replaces == city->LeaderID; // he was to hand over the seat
        if (city->Leader() && city->LeaderID != governor->HeroID && !isAwaited) {
            if (world && power->isPlayer())
                world->addSelfInfo(arrives + "，但此城太守已有人选，只能原地等待指令。",
                                   World::getCenterPoint(*city));
            return;
        }
        const bool station = city->isMatchCityLook(PlaceKind::Station);
        const bool governs = !station && !city->isMatchCityLook(PlaceKind::LandTradePlace) &&
                             !city->isMatchCityLook(PlaceKind::SeaTradePlace);
        const std::string post = governs ? "太守" : station ? "驿使" : "主官";
        bool owns = false; // an estate, where people live
        if (governs && power->LeaderID != governor->HeroID) {
            double price = priceOfEstate(*city, *governor, *power);
            if ((owns = power->Money >= price)) power->setMoney(-price);
        }
        city->setLeader(governor->HeroID, owns);
        governor->setHistory(story().nGameRounds,
                             "被" + power->InfluenceName + "任命为" + city->Name + "的" + post + "。");
        governor->meetOfficials(*city);
        if (world && power->isPlayer())
            world->addSelfInfo(arrives + (governs ? "，并委派为此城太守。" : "，就任" + post + "。"),
                               World::getCenterPoint(*city));
        return;
    }
    arrive(*governor, city); // the seat is lost, he isn't
}

template <> const bool runs<Journey> = enterKind<Journey>();
template <> const bool runs<TakingOffice> = enterKind<TakingOffice>();
