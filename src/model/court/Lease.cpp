#include "model/court/Lease.h"
#include "core/Distance.h"
#include "core/GlobalConstant.h"
#include "core/Numbers.h"
#include "core/Text.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "model/city/City.h"
#include "model/court/Agenda.h"
#include "model/court/Meeting.h"
#include "model/influence/Announce.h"
#include "model/world/World.h"
#include <algorithm>
#include <cmath>

template <> const bool runs<Lease> = enterKind<Lease>();

static Cities placesOf(InfluenceId id) {
    const Influence* power = getInfluence(id);
    return power ? power->getCityList() : Cities();
}

/// The rent of a place for so much land; the longer the lease still runs, the dearer.
static Lease::Due rentOf(City& place, double land, int rent, int daysLeft, int foodPrice) {
    const double price = place.getPrice2FieldHire(rent, getMathSQRT(10000 + daysLeft), foodPrice);
    return {&place, cut(land), price, std::ceil(land * price)};
}
std::vector<Lease::Due> Lease::due(int daysLeft) const {
    std::vector<Due> all;
    const Influence* landlord = getInfluence(power);
    for (CityId id : places)
        if (City* place = getCity(id); landlord && place && story().isOneHouse(place->InfluenceID, power))
            all.push_back(rentOf(*place, place->getExtraContent(City::hire_fields), rent, daysLeft,
                                 landlord->FoodPrice));
    return all;
}
double Lease::compensation(int daysLeft) const {
    double food = 0;
    for (const Due& one : due(daysLeft))
        food += std::ceil(one.place->getPrice2FieldHire(rent, getMathSQRT(10000 + daysLeft), 1));
    return food;
}
void Lease::giveBack() const {
    for (CityId id : places)
        if (City* place = getCity(id)) place->addExtraContent(City::hire_fields, 0);
}

bool Lease::onDay(Action& order) {
    Influence* landlord = getInfluence(power);
    if (!landlord || !landlord->isPlayer()) return false;
    const int left = order.Days - 1;
    if (left % 30 != 0 || landlord->FoodPrice <= 0) return true;
    double total = 0;
    for (const Due& one : due(left)) {
        const double store = one.place->getExtraContent(City::money),
                     paid = store >= one.money ? one.money : 0;
        if (paid > 0) one.place->addExtraContent(City::money, store - paid);
        total += paid;
        GlobalConstant::world->addUseInfo2("filed_hire", {{"name", one.place->Name},
                                                          {"id", one.place->CityID.text()},
                                                          {"ripe", one.place->getCityRipe()},
                                                          {"field", one.land},
                                                          {"price", one.price},
                                                          {"money", one.money},
                                                          {"use_money", paid}});
    }
    if (total > 0) landlord->setMoney(total);
    bookMoney(*landlord, "field2hire", total);
    return true;
}
std::string Lease::line() const { return "官田出租于" + std::to_string(places.size()) + "地。"; }

/// What a place can let to its tenants.
static int landFor(const City& place, double share) {
    return std::min(cut(place.getExtraContent(City::household_farm) * share * 10),
                    place.getHireFieldEnabled());
}

Lease LeaseOrder::lease() const {
    Lease lease;
    if (!Meeting::held()) return lease;
    lease.power = Meeting::held()->power;
    lease.rent = int(rents[rent].value), lease.share = shares[share].value,
    lease.days = int(terms[term].value);
    for (City* place : placesOf(lease.power))
        if (landFor(*place, lease.share) > 0) lease.places.push_back(place->CityID);
    return lease;
}
/// Households of tenants in all places of the power.
static double allTenants() {
    double all = 0;
    if (Meeting::held())
        for (City* place : placesOf(Meeting::held()->power))
            all += place->getExtraContent(City::household_farm);
    return all;
}
double LeaseOrder::tenants() const { return std::floor(allTenants() * shares[share].value); }
double LeaseOrder::offered() const { return std::floor(allTenants() * shares[share].value * 10); }
double LeaseOrder::let() const {
    double land = 0;
    for (CityId id : lease().places) land += landFor(*getCity(id), shares[share].value);
    return land;
}
double LeaseOrder::income() const {
    const Lease terms = lease();
    const int foodPrice = courtPower() ? courtPower()->usualFoodPrice() : 0; // today's is gone by then
    double money = 0;
    for (CityId id : terms.places) {
        City& place = *getCity(id);
        const double due =
            rentOf(place, landFor(place, terms.share), terms.rent, terms.days - 30, foodPrice).money;
        if (place.getExtraContent(City::money) >= due) money += due;
    }
    return money;
}

std::string LeaseOrder::refusal() const {
    return Meeting::held() ? agendaItem(19).refusal(*Meeting::held()) : "朝会已经结束。";
}
Prospects LeaseOrder::prospects() const {
    return {{"涉及佃户", doNumber(tenants(), 2, "户")},
            {"出租亩数", doNumber(offered(), 2, "亩")},
            {"实际可租", doNumber(let(), 2, "亩")},
            {"首月租金", doNumber(income(), 2, "两")}};
}
std::string LeaseOrder::advice() const {
    if (let() <= 0) return "各地没有可以出租的官田。订约之后，撤销以前不能另订新约。";
    const int level = int(rents[rent].value);
    if (level == 1) return "租金实惠，民心不变。租金随粮价涨落。期满或撤销以前，不能另订新约。";
    return "出租之地民忠与治安降为" + std::to_string(level) + "分之一，人口流失" + std::to_string(level - 1) +
           "%。租金随粮价涨落。期满或撤销以前，不能另订新约。";
}

Outcome LeaseOrder::carryOut() const {
    if (std::string why = refusal(); !why.empty()) return refused(why);
    const Lease terms = lease();
    double total = 0;
    for (CityId id : terms.places) {
        City& place = *getCity(id);
        const int land = landFor(place, terms.share);
        total += land;
        place.addExtraContent(City::hire_fields, land);
        place.MinZhong /= terms.rent, place.ZhiAn /= terms.rent;
        place.People = cut(std::floor(place.People - place.People * (terms.rent - 1) / 100.0));
        place.dealData();
    }
    if (!file(terms, terms.days)) return refused("此事未能施行。");
    return done("陛下，已实际出租官田" + doNumber(total) + "亩。");
}
