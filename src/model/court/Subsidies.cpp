#include "model/court/Subsidies.h"
#include "core/Numbers.h"
#include "core/Random.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "model/city/City.h"
#include "model/court/Meeting.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include "model/orders/Development.h"
#include "model/city/Treasury.h"
#include <algorithm>
#include <cmath>

template <> const bool runs<Subsidy> = enterKind<Subsidy>();

/// An honest man has no corruption to divide by; he counts as the least corrupt.
int Subsidy::gain(int daysLeft) const {
    const City* city = getCity(place);
    if (!city || city->People <= 0) return 0;
    return cut(double(money) / city->People * (total + int((360 - daysLeft) * 0.1)) /
               std::sqrt(std::max(1.0, corrupted)));
}

std::string Subsidy::whyEnded() const {
    const City* city = getCity(place);
    if (!city || !story().isOneHouse(city->InfluenceID, power)) return "此地已不归我方管辖";
    if (!official()) return whyLost();
    return city->LeaderID != hero ? "太守已经换人" : "";
}
/// What each value can still rise by payments, beyond what the governor does himself.
std::vector<double> Subsidy::room(int days) const {
    std::vector<double> all;
    const City* city = getCity(place);
    const Hero* governor = city ? city->Leader() : nullptr;
    if (!governor) return all;
    for (const GovernmentWork& work : governmentWorks()) {
        const double own = growsByPlan(*city) ? days / 10 * workGain(work, *governor, 0.6, 0.5, 0) : 0;
        all.push_back(std::max(0.0, City::MAX_PROPERTY - city->*work.value - own));
    }
    return all;
}
double Subsidy::hopes(int days) const {
    const auto rooms = room(days);
    double each = 0, all = 0; // every value gets its share of the payments
    for (int left = days - 10; left >= 0; left -= 10) each += gain(left) / double(rooms.size());
    for (const double most : rooms) all += std::min(most, each);
    return all;
}
double Subsidy::chance(int days) const {
    const auto rooms = room(days);
    if (rooms.empty()) return 0;
    const double full = double(std::ranges::count(rooms, 0.0)) / double(rooms.size());
    return 1 - std::pow(full, days / 10);
}
void Subsidy::pay(City& city, int daysLeft) {
    const int points = gain(daysLeft);
    spendOn(city, money, *getInfluence(power));
    paid = sum(paid, money);
    if (points > 0) {
        const auto works = governmentWorks();
        int& value = city.*works[std::size_t(randomReal() * double(works.size()))].value;
        const int before = value;
        value = std::min(City::MAX_PROPERTY, sum(value, points));
        gained += value - before;
    }
    city.dealData();
    Hero& governor = *official();
    const auto owned = governor.getCity2ExtraContent();
    if (City* const* where = randomOf(owned)) {
        const CityId id = (*where)->CityID;
        governor.addExtraContent(Holding::Money, id,
                                 governor.getExtraContent(Holding::Money, id) +
                                     cut(money * corrupted * 0.0001));
        governor.dealData();
    }
}
bool Subsidy::onDay(Action& subsidy) {
    if (const std::string why = whyEnded(); !why.empty()) return tellLapseOf(place, "官库拨款", why), false;
    const bool ends = subsidy.countDown();
    if (subsidy.Days % 10) return true;
    if (getInfluence(power)->Money <= money) return tellLapseOf(place, "官库拨款", "库金不足"), false;
    pay(*getCity(place), subsidy.Days);
    if (ends)
        tellDecreeOf(*getCity(place), "官库拨款期满，共拨金钱" + std::to_string(paid) + "两，当地治理提高" +
                                          std::to_string(gained) + "点。");
    keep(subsidy, *this);
    return !ends;
}
std::string Subsidy::line() const {
    const City* city = getCity(place);
    return city ? city->Name + "每旬拨款" + std::to_string(money) + "两。" : "";
}

static std::vector<City*> withoutSubsidy(const Meeting& court) {
    return court.places(Meeting::Governed, nullptr, styleOf<Subsidy>());
}
std::string SubsidyOrder::refusalAt(const Meeting& court) {
    return withoutSubsidy(court).empty() ? "陛下，没有城市可执行此任务。" : "";
}
SubsidyOrder SubsidyOrder::proposal() {
    SubsidyOrder order;
    if (const City* best =
            bestOf(order.places(), [order](const City& city) mutable { // large and yet unfinished
                order.place = city.CityID, order.money = order.most();
                return city.People * order.subsidy().hopes(order.days());
            }))
        order.place = best->CityID;
    return order;
}
std::vector<City*> SubsidyOrder::places() const {
    const Meeting* court = Meeting::held();
    return court ? withoutSubsidy(*court) : std::vector<City*>();
}
int SubsidyOrder::most() const {
    const City* city = getCity(place);
    return city ? cut(0.05 * city->People) : 0;
}
int SubsidyOrder::days() const { return decreeTerms[term].days; }
Subsidy SubsidyOrder::subsidy() const {
    const City* city = getCity(place);
    const Hero* governor = city ? city->Leader() : nullptr;
    return {governor ? Errand::of(*governor) : Errand(), place, money};
}

Prospects SubsidyOrder::prospects() const {
    return {{"共拨款", std::to_string(std::int64_t(money) * days() / 10) + "两"},
            {"治理共提高", "约" + std::to_string(halfUp(subsidy().hopes(days()))) + "点"}};
}
std::string SubsidyOrder::vain() const {
    const Subsidy subsidy = this->subsidy();
    if (subsidy.gain(0) <= 0) return "拨款太少，治理不会提高。";
    if (subsidy.hopes(days()) < 1) return "当地各项治理已近尽善，无须拨款也会圆满。";
    return subsidy.chance(days()) < 0.5 ? "当地治理大半已臻圆满，短期拨款多半落空。" : "";
}
std::string SubsidyOrder::advice() const {
    return "金钱留在当地百姓手中。每次拨款提高一项治理，由太守督办。库金不足或太守换人，即告停止。";
}
std::string SubsidyOrder::refusal() const {
    if (!Meeting::held()) return "朝会已经结束。";
    const auto places = this->places();
    if (places.empty()) return "与会者中没有太守，或其所辖之地都已有拨款。";
    if (!std::ranges::count(places, getCity(place))) return "请选择城市。";
    if (money <= 0) return "请选择拨款。";
    return money > most() ? "每旬至多拨款" + std::to_string(most()) + "两。" : vain();
}
Outcome SubsidyOrder::carryOut() const {
    if (std::string why = refusal(); !why.empty()) return refused(why);
    const Subsidy subsidy = this->subsidy();
    return Meeting::held()->commission(subsidy, days(), subsidy.hero) ? done("臣，必完成任务。")
                                                                      : refused("此令未能下达。");
}
