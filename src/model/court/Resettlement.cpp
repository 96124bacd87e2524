#include "model/court/Resettlement.h"
#include "core/Distance.h"
#include "core/Numbers.h"
#include "data/Lookup.h"
#include "data/PlaceKinds.h"
#include "data/StoryInfo.h"
#include "model/city/City.h"
#include "model/court/Meeting.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include <algorithm>
#include <cmath>

template <> const bool runs<Resettlement> = enterKind<Resettlement>();

int Resettlement::arriving() const { return cut(people * (1 - corrupted / (1000 + total))); }
bool Resettlement::onDay(Action&) const {
    const City* city = getCity(to);
    const bool ours = city && story().isOneHouse(city->InfluenceID, power);
    if (ours && official()) return true;
    tellLapse("前往" + (city ? city->Name : "别处") + "的官窖移民", ours ? whyLost() : "目的地已不归我方管辖",
              std::to_string(people) + "人流散", to);
    return false;
}
void Resettlement::onLastDay() const {
    City& city = *getCity(to);
    const int before = city.People;
    city.People = sum(city.People, arriving());
    city.dealData();
    tellDecree(std::to_string(city.People - before) + "人迁入" + city.Name + "，官窖移民完成。", to);
    graft(&city);
}
std::string Resettlement::line() const {
    const City* city = getCity(to);
    return city ? std::to_string(people) + "人正迁往" + city->Name + "。" : "";
}

static std::vector<City*> worksNear(const Meeting& court) {
    auto all = court.getPower()->getCityList(PlaceKind::StateWork);
    std::erase_if(all, [&](const City* city) { return !court.reaches(*city); });
    return all;
}
std::string ResettlementOrder::refusalAt(const Meeting& court) {
    return worksNear(court).size() < 2 ? "陛下，没有区域可执行此任务。" : "";
}
ResettlementOrder ResettlementOrder::proposal() {
    ResettlementOrder order;
    auto crowd = [](const City& city) { return city.People / (1.0 + city.Area); };
    if (const City* fullest = bestOf(order.places({}), crowd)) order.from = fullest->CityID;
    if (const City* emptiest = bestOf(order.places(order.from), [&](const City& c) { return -crowd(c); }))
        order.to = emptiest->CityID;
    if (const Hero* hero = bestForErrand(order.officials(), [](const Hero& hero) { return hero.ArmyCount; }))
        order.official = hero->HeroID;
    return order;
}
std::vector<Hero*> ResettlementOrder::officials() const { return freeAtCourt(); }
std::vector<City*> ResettlementOrder::places(CityId except) const {
    const Meeting* court = Meeting::held();
    auto all = court ? worksNear(*court) : std::vector<City*>();
    std::erase(all, getCity(except));
    return all;
}
int ResettlementOrder::most() const {
    const City* city = getCity(from);
    const Hero* hero = getHero(official);
    return city && hero ? std::max(0, std::min(hero->ArmyCount, cut(city->People * 0.3))) : 0;
}

static double distance(CityId from, CityId to) {
    const City *one = getCity(from), *other = getCity(to);
    return one && other ? getLineDistance(one->nX - other->nX, one->nY - other->nY) : 0;
}
int ResettlementOrder::days() const {
    return getCity(from) && getCity(to) ? std::max(9, cut(std::ceil(distance(from, to) * 0.002))) : 0;
}
int ResettlementOrder::money() const { return cut(std::ceil(people * distance(from, to) * 0.002)); }
int ResettlementOrder::food() const { return cut(std::ceil(people * days() * 0.01)); }
Resettlement ResettlementOrder::resettlement() const {
    const Hero* hero = getHero(official);
    return {hero ? Errand::of(*hero) : Errand(), from, to, people};
}

Prospects ResettlementOrder::prospects() const {
    return {{"所需费用", std::to_string(money()) + "两"},
            {"所需粮食", std::to_string(food()) + "石"},
            {"所需时间", std::to_string(days()) + "天"},
            {"预计迁入", std::to_string(resettlement().arriving()) + "人"}};
}
std::string ResettlementOrder::advice() const {
    return "费用留在迁出之地。途中官员或目的地有失，移民便会流散。";
}
std::string ResettlementOrder::refusal() const {
    const Meeting* court = Meeting::held();
    if (!court) return "朝会已经结束。";
    if (places({}).size() < 2) return "朝会附近没有两处官营产业，无从移民。";
    const auto sources = places(to), targets = places(from);
    if (!std::ranges::count(sources, getCity(from))) return "请选择迁出区域。";
    if (!std::ranges::count(targets, getCity(to))) return "请选择迁入区域。";
    const auto officials = this->officials();
    if (officials.empty()) return "堂下各人已有任务。";
    if (!std::ranges::count(officials, getHero(official))) return "请选择官员。";
    if (people <= 0) return "请选择移民人数。";
    if (people > most()) return "此人至多能迁走" + std::to_string(most()) + "人。";
    if (court->getPower()->Money < money()) return "金钱不足。";
    return court->getPower()->Food < food() ? "粮食不足。" : "";
}
Outcome ResettlementOrder::carryOut() const {
    if (std::string why = refusal(); !why.empty()) return refused(why);
    Meeting& court = *Meeting::held();
    City& source = *getCity(from);
    if (!court.commission(resettlement(), days(), official, &source, money()))
        return refused("此令未能下达。");
    court.getPower()->setFood(-food());
    source.People -= people;
    source.dealData();
    return done("臣，必完成任务。");
}
