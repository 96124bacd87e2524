#include "model/court/Overseers.h"
#include "core/Distance.h"
#include "core/Numbers.h"
#include "core/Random.h"
#include "data/Lookup.h"
#include "data/PlaceKinds.h"
#include "data/StoryInfo.h"
#include "data/rules/RulesCity.h"
#include "model/city/City.h"
#include "model/court/Meeting.h"
#include "model/court/Stores.h"
#include "model/goods/Speciality.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include "model/world/AskAbove.h"
#include <algorithm>
#include <cmath>

template <> const bool runs<Collection> = enterKind<Collection>();
template <> const bool runs<Overseer> = enterKind<Overseer>();

std::string nameOf(AreaId area) {
    const AreaRow* row = story().getCityArea(area);
    return row ? row->Area : "";
}

// "关港税赋"

/// The place's people, and who trades with it.
static std::vector<City*> marketsOf(const City& place) {
    auto near = place.getNearCity2Influence(place.InfluenceID);
    std::erase_if(near, [&](const City* city) {
        return city == &place || !city->isMatchCityLook(PlaceKind::SettledPlace);
    });
    return near;
}
static double taxesOn(const Collection& levy, double (*fundsOf)(const City&)) {
    const City* city = getCity(levy.place);
    if (!city) return 0;
    double funds = fundsOf(*city);
    for (const City* near : marketsOf(*city)) funds += fundsOf(*near);
    return getMathSQRT(funds) / 365 * levy.days;
}
static double fundsNow(const City& city) { return city.getFund4BusinessTeam(); }
/// In January they begin anew.
static double fundsOfAYear(const City& city) {
    const CityYear* last = story().getCityData(city.CityID).of(story().nGameYear - 1);
    return std::max(fundsNow(city), last ? last->fund : 0);
}
double Collection::taxes() const { return taxesOn(*this, fundsNow); }
int Collection::yield() const { return std::max(0, cutDown(taxes() - corrupted * 1000)); }
int Collection::expected() const {
    return std::max(0, cutDown(taxesOn(*this, fundsOfAYear) - corrupted * 1000));
}
bool Collection::onDay(Action&) const {
    const City* city = getCity(place);
    const bool ours = city && story().isOneHouse(city->InfluenceID, power);
    if (ours && official()) return true;
    tellLapseOf(place, "关港税赋", ours ? whyLost() : "此地已不归我方管辖", "税款尽失");
    return false;
}
void Collection::onLastDay() const {
    const City& city = *getCity(place);
    const int money = yield();
    getInfluence(power)->setMoney(money);
    tellDecreeOf(city, "关港税赋期满，" + (money > 0      ? "入库" + std::to_string(money) + "两。"
                                           : taxes() >= 1 ? "税款不敷官员所取，分文未得。"
                                                          : "往来商队没有盈利，无税可收。"));
    const auto near = marketsOf(city);
    City* const* fallback = randomOf(near);
    graft(fallback ? *fallback : nullptr);
}
std::string Collection::line() const {
    const City* city = getCity(place);
    return city ? city->Name + "征收关港税赋，预计" + std::to_string(expected()) + "两。" : "";
}

// "官营监督"

double Overseer::tax(const City& work, double tax) const {
    return std::max(0.0, tax + work.tradeDuty() * (more() - 1) - 500 * corrupted);
}
std::optional<Overseer> overseerOf(const City& place) {
    if (!place.isOfPlayer() || !place.isMatchCityLook(PlaceKind::StateWork)) return {};
    return current<Overseer>(place.AreaID);
}
double overseenTax(const City& city, double tax) {
    const auto overseer = overseerOf(city);
    return overseer ? overseer->tax(city, tax) : tax;
}
bool Overseer::onDay(Action&) const {
    const bool ours = !story().getAllCityFromArea2Influence(area, power).empty();
    if (ours && official()) return true;
    tellLapse(nameOf(area) + "官营监督", ours ? whyLost() : "我方在此已无据点");
    return false;
}
void Overseer::onLastDay() const {
    tellDecree(nameOf(area) + "官营监督期满，监督官员回朝复命。");
    auto places = story().getAllCityFromArea2Influence(area, power);
    std::erase_if(places, [](const City* city) { return !city->isMatchCityLook(PlaceKind::SettledPlace); });
    City* const* fallback = randomOf(places);
    graft(fallback ? *fallback : nullptr);
}
std::string Overseer::line() const { return "监督" + nameOf(area) + "的官营产业。"; }

// The orders

static int priceOf(const std::vector<City*>& places) {
    double values = 0;
    for (const City* city : places) values += city->GongYi + city->GongYe + city->YiShu + city->ShangYe;
    return cut(std::ceil(values * getMathSQRT(Influence::getLastDays2Year())));
}
static std::vector<Hero*> freeOfficials() { return freeAtCourt(); }
static HeroId
mostAble(const std::vector<Hero*>& officials) { // honesty first: a thief costs more than he earns
    const Hero* best = bestForErrand(officials, [](const Hero& hero) {
        return hero.getHeroTotal() - 1000 * hero.getHeroCorruptedValue();
    });
    return best ? best->HeroID : HeroId();
}

static std::vector<City*> taxable(const Influence* power) {
    auto all = power ? power->getCityList(PlaceKind::PortOrPass) : std::vector<City*>();
    std::erase_if(all, [](const City* city) { return !running<Collection>(city->CityID).empty(); });
    return all;
}
std::string LevyOrder::refusalAt(const Meeting& court) {
    return taxable(court.getPower()).empty() ? "陛下，没有关港可执行此任务。" : "";
}
LevyOrder LevyOrder::proposal() {
    LevyOrder order{{}, mostAble(freeOfficials())};
    double most = 0;
    LevyOrder trial = order;
    for (const City* city : order.places())
        if (trial.place = city->CityID; trial.expected() - trial.price() > most)
            order = trial, most = trial.expected() - trial.price();
    return order;
}
std::vector<Hero*> LevyOrder::officials() const { return freeOfficials(); }
std::vector<City*> LevyOrder::places() const {
    const Meeting* court = Meeting::held();
    return taxable(court ? court->getPower() : nullptr);
}
int LevyOrder::price() const {
    City* city = getCity(place);
    if (!city) return 0;
    std::vector<City*> all{city};
    for (City* near : city->getNearCity2Influence(city->InfluenceID))
        if (near != city) all.push_back(near);
    return priceOf(all);
}
Collection LevyOrder::levy() const {
    const Hero* hero = getHero(official);
    return {hero ? Errand::of(*hero) : Errand(), place, Influence::getLastDays2Year()};
}
Prospects LevyOrder::prospects() const {
    return {{"执行费用", std::to_string(price()) + "两"},
            {"执行时长", std::to_string(Influence::getLastDays2Year()) + "天"},
            {"预计税款", std::to_string(expected()) + "两"}};
}
std::string LevyOrder::advice() const {
    return std::string(expected() < price() ? "税款不抵费用。" : "") +
           "费用留在当地百姓手中。岁末按往来商队的资金征税入库，官员的贪腐从中扣除。";
}
std::string LevyOrder::refusal() const {
    const Meeting* court = Meeting::held();
    if (!court) return "朝会已经结束。";
    const auto places = this->places();
    if (places.empty()) return "我方没有尚未征税的港口或关隘。";
    if (!std::ranges::count(places, getCity(place)))
        return "请选择关港。眼下往来的商队太少，各处税款都不抵费用。";
    const auto officials = this->officials();
    if (officials.empty()) return "堂下各人已有任务。";
    if (!std::ranges::count(officials, getHero(official))) return "请选择官员。";
    if (expected() <= 0) return "眼下往来的商队太少，征不到税款。";
    return court->getPower()->Money < price() ? "金钱不足。" : "";
}
Outcome LevyOrder::carryOut() const {
    if (std::string why = refusal(); !why.empty()) return refused(why);
    const Collection levy = this->levy();
    return Meeting::held()->commission(levy, levy.days, official, getCity(place), price())
               ? done("臣，必完成任务。")
               : refused("此令未能下达。");
}

static std::vector<AreaId> unwatched(const Influence* power) {
    std::vector<AreaId> all;
    if (power)
        for (const City* work : power->getCityList(PlaceKind::StateWork))
            if (!std::ranges::count(all, work->AreaID) && !nameOf(work->AreaID).empty() &&
                running<Overseer>(work->AreaID).empty())
                all.push_back(work->AreaID);
    return all;
}
std::string OverseerOrder::refusalAt(const Meeting& court) {
    return unwatched(court.getPower()).empty() ? "陛下，没有区域可执行此任务。" : "";
}
OverseerOrder OverseerOrder::proposal() {
    OverseerOrder order{{}, mostAble(freeOfficials())};
    double most = 0;
    for (AreaId area : order.areas()) {
        const OverseerOrder trial{area, order.official};
        if (const double gain = trial.worth() - trial.price(); gain > most) most = gain, order.area = area;
    }
    return order;
}
std::vector<Hero*> OverseerOrder::officials() const { return freeOfficials(); }
std::vector<AreaId> OverseerOrder::areas() const {
    const Meeting* court = Meeting::held();
    return unwatched(court ? court->getPower() : nullptr);
}
std::vector<City*> OverseerOrder::works() const {
    const Meeting* court = Meeting::held();
    auto all =
        court && area ? story().getAllCityFromArea2Influence(area, court->power) : std::vector<City*>();
    std::erase_if(all, [](const City* city) { return !city->isMatchCityLook(PlaceKind::StateWork); });
    return all;
}
int OverseerOrder::price() const { return priceOf(works()); }
Overseer OverseerOrder::overseer() const {
    const Hero* hero = getHero(official);
    return {hero ? Errand::of(*hero) : Errand(), area, Influence::getLastDays2Year()};
}
int OverseerOrder::tax() const {
    const Overseer overseer = this->overseer();
    double more = 0;
    for (const City* work : works())
        if (const double now = work->getCityPerTax(); now > 0) more += overseer.tax(*work, now) - now;
    return cut(more);
}
double OverseerOrder::worth() const {
    const Overseer overseer = this->overseer();
    double all = double(tax()) * overseer.days / 30;
    for (const City* work : works())
        for (const Speciality* goods : work->getCitySpeciality()) {
            Speciality full = *goods; // from then on he raises what is made
            full.Count = City::MAX_SPECIALITY;
            const int made = std::max(1, goods->getSpecialityAdd()),
                      filling = (full.Count - goods->Count + made - 1) / made;
            all += gainedBy(overseer.more() - 1, full, overseer.days / 10 - filling).worth;
        }
    return std::max(0.0, all);
}
Prospects OverseerOrder::prospects() const {
    const int percent = halfUp(overseer().total / 10.0), tax = this->tax();
    return {{"执行费用", std::to_string(price()) + "两"},
            {"执行时长", std::to_string(Influence::getLastDays2Year()) + "天"},
            {"所得共值", std::to_string(cut(worth())) + "两"},
            {"余产提高", std::to_string(percent / 10) + "." + std::to_string(percent % 10) + "%"},
            {"每月税收", (tax > 0 ? "+" : "") + std::to_string(tax) + "两"}};
}
std::string OverseerOrder::advice() const {
    return std::string(worth() < price() ? "所得不抵费用。" : "") + "费用留在朝会所在的城市。官员越能干，" +
           nameOf(area) + std::to_string(works().size()) +
           "处官营产业的工商税收越高，库房装满后的余产也越多；贪腐的官员侵吞税款。";
}
std::string OverseerOrder::refusal() const {
    const Meeting* court = Meeting::held();
    if (!court) return "朝会已经结束。";
    const auto areas = this->areas();
    if (areas.empty()) return "我方的官营产业都已有人监督。";
    if (!std::ranges::count(areas, area)) return "请选择区域。眼下各处所得都不抵费用，不如缓行。";
    const auto officials = this->officials();
    if (officials.empty()) return "堂下各人已有任务。";
    if (!std::ranges::count(officials, getHero(official))) return "请选择官员。";
    return court->getPower()->Money < price() ? "金钱不足。" : "";
}
Outcome OverseerOrder::carryOut() const {
    if (std::string why = refusal(); !why.empty()) return refused(why);
    Meeting& court = *Meeting::held();
    const Overseer overseer = this->overseer();
    return court.commission(overseer, overseer.days, official, court.getPlace(), price())
               ? done("臣，必完成任务。")
               : refused("此令未能下达。");
}
