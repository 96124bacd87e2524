#include "model/court/Favour.h"
#include "core/GlobalConstant.h"
#include "core/Numbers.h"
#include "core/Text.h"
#include "data/Lookup.h"
#include "data/PlaceKinds.h"
#include "data/StoryInfo.h"
#include "data/codes/Places.h"
#include "data/codes/Powers.h"
#include "model/city/City.h"
#include "model/court/Meeting.h"
#include "model/influence/Announce.h"
#include "model/influence/Throne.h"
#include "model/city/Treasury.h"
#include <algorithm>
#include <cmath>

const Favour::Kind FavourAtHome::way{kind, "施恩故土", 180, PlaceKind::HanCity, notice::HomeFavour,
                                     0.2,  false};
const Favour::Kind FavourAbroad::way{kind, "怀柔远夷", 360, PlaceKind::ForeignCity, notice::ForeignFavour,
                                     0.3,  true};
template <> const bool runs<FavourAtHome> = enterKind<FavourAtHome>();
template <> const bool runs<FavourAbroad> = enterKind<FavourAbroad>();

Favour::Gift Favour::gift(int people, const Kind& kind) {
    return {cut(std::ceil(people * 0.1)), cut(std::ceil(people * kind.food)), std::max(1, cut(people * 0.1))};
}

/// In which of our styles a foreign city is built anew.
static LookId rebuilt(LookId foreign) {
    static const std::pair<LookId, LookId> all[] = {
        {look::JapaneseCity, look::HarbourCity}, {look::EuropeanCity, look::HarbourCity},
        {look::SouthSeaCity, look::HarbourCity}, {look::ManchuCity, look::City5},
        {look::NomadCourt, look::WaterCity},     {look::RussianCity, look::WaterCity},
        {look::WesternCity, look::City3}};
    const auto found = std::ranges::find(all, foreign, &std::pair<LookId, LookId>::first);
    return found == std::end(all) ? foreign : found->second;
}

static void tellLoss(const Favour& favour, const char* name) {
    if (GlobalConstant::isPlayer(favour.power))
        tellLapseOf(favour.place, name, "此地已不归我方管辖", "前功尽弃");
}
bool Favour::live(Action& order, const Kind& kind) const {
    City* city = getCity(place);
    Influence* giver = getInfluence(power);
    if (!city || !giver || !story().isOneHouse(city->InfluenceID, power))
        return tellLoss(*this, kind.name), false;
    const Gift gift = Favour::gift(city->People, kind);
    if (!isDue(order.Days - 1) || giver->Money < gift.money || giver->Food < gift.food) return true;
    spendOn(*city, gift.money, *giver);
    giver->setFood(-gift.food);
    city->People = sum(city->People, gift.people);
    if (kind.rebuilds) city->LookID = rebuilt(city->LookID);
    city->dealData();
    order.Days -= interval;
    return true;
}
void Favour::end(const Kind& kind) const {
    City& city = *getCity(place);
    const CultureId culture = getInfluence(power)->CultureID;
    const bool won = city.CultureID != culture;
    if (won) city.CultureID = culture, city.dealData();
    if (!GlobalConstant::isPlayer(power)) return;
    if (won) notify(kind.notice, city.Name + "完成" + kind.name + "。");
    else tellDecreeOf(city, std::string(kind.name) + "期满，百姓早已归化。");
}
std::string Favour::line(const Kind& kind) const {
    const City* city = getCity(place);
    return city ? city->Name + kind.name + "，百姓渐从我俗。" : "";
}

bool isBeingWon(const City& city) {
    auto isHere = [&](const Action* order) { return contentOf<Favour>(*order).place == city.CityID; };
    return std::ranges::any_of(running<FavourAtHome>(), isHere) ||
           std::ranges::any_of(running<FavourAbroad>(), isHere);
}
const char* favourFor(const City& city) {
    const Influence* ruler = city.getInfluence();
    if (!ruler || ruler->CultureID != culture::Han || !whyNoCourt(*ruler).empty()) return "";
    return (city.isMatchCityLook(FavourAtHome::way.kindOfPlace) ? FavourAtHome::way : FavourAbroad::way).name;
}
/// The place has fallen: what was begun there ends, and is told.
void City::deleteActions() {
    for (auto* kind : {&FavourAtHome::way, &FavourAbroad::way})
        for (Action* order : runningOf(ActionStyleId(kind->code)))
            if (const Favour favour = contentOf<Favour>(*order); favour.place == CityID) {
                tellLoss(favour, kind->name);
                order->deleteAction();
            }
}

static const Favour::Kind& kindOf(int number) { return number == 40 ? FavourAtHome::way : FavourAbroad::way; }
static std::vector<City*> foreignPlaces(const Meeting& court, const Favour::Kind& kind) {
    const Influence* power = court.getPower();
    if (!power || power->CultureID != culture::Han) return {};
    auto all = power->getCityList(kind.kindOfPlace);
    std::erase_if(all, [](const City* city) { return city->CultureID == culture::Han || isBeingWon(*city); });
    return all;
}

std::string FavourOrder::refusalOf(int number, const Meeting& court) {
    return foreignPlaces(court, kindOf(number)).empty() ? "陛下，没有可执行的据点。" : "";
}
FavourOrder FavourOrder::proposal(int number) {
    FavourOrder order{&kindOf(number), {}};
    if (const City* largest = bestOf(order.places(), [](const City& city) { return city.People; }))
        order.place = largest->CityID;
    return order;
}
std::vector<City*> FavourOrder::places() const {
    const Meeting* court = Meeting::held();
    return court ? foreignPlaces(*court, *kind) : std::vector<City*>();
}

FavourOrder::Course FavourOrder::course() const {
    const City* city = getCity(place);
    Course course;
    if (!city) return course;
    course.people = city->People;
    for (int left = kind->days; left > 0; ++course.days) {
        if (!Favour::isDue(--left)) continue;
        const Favour::Gift gift = Favour::gift(course.people, *kind);
        ++course.gifts, left -= Favour::interval;
        course.money += gift.money, course.food += gift.food;
        course.people = sum(course.people, gift.people);
    }
    return course;
}
Prospects FavourOrder::prospects() const {
    const City* city = getCity(place);
    if (!city) return {};
    const Course course = this->course();
    const Favour::Gift first = Favour::gift(city->People, *kind);
    return {{"首次拨款", std::to_string(first.money) + "两"},
            {"首次拨粮", std::to_string(first.food) + "石"},
            {"共需金钱", doNumber(course.money) + "两"},
            {"共需粮食", doNumber(course.food) + "石"},
            {"所需时间", std::to_string(course.days) + "至" + std::to_string(kind->days) + "天"},
            {"预计人口", doNumber(course.people)}};
}
std::string FavourOrder::advice() const {
    return std::string("期满之日，当地百姓改从我俗。其间分") + std::to_string(course().gifts) +
           "次拨付，金钱留在当地，人口随之增长" + (kind->rebuilds ? "，城池改建" : "") +
           "。库存不足时便不拨付，只是多费时日。";
}
std::string FavourOrder::refusal() const {
    const Meeting* court = Meeting::held();
    if (!court) return "朝会已经结束。";
    const auto places = this->places();
    if (places.empty()) return "陛下，没有可执行的据点。";
    return std::ranges::count(places, getCity(place)) ? "" : "请选择目标据点。";
}
Outcome FavourOrder::carryOut() const {
    if (std::string why = refusal(); !why.empty()) return refused(why);
    const Favour favour{Meeting::held()->power, place};
    const ActionId filed =
        kind->rebuilds ? file(FavourAbroad{favour}, kind->days) : file(FavourAtHome{favour}, kind->days);
    return filed ? done("爱卿乃吾之左膀右臂，就按卿家的意思去办。") : refused("此令未能下达。");
}
