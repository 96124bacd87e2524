#include "model/court/ForeignGoods.h"
#include "core/Distance.h"
#include "core/Numbers.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "model/city/City.h"
#include "model/court/Meeting.h"
#include "model/court/Stores.h"
#include "model/goods/Speciality.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include "model/influence/Shelter.h"
#include "model/trade/GoodsOrder.h"
#include "model/world/World.h"
#include <algorithm>
#include <cmath>

template <> const bool runs<Acquisition> = enterKind<Acquisition>();
template <> const bool runs<Plunder> = enterKind<Plunder>();

static City* placeOf(SpecialityId goods) {
    const Speciality* stock = getSpeciality(goods);
    return stock ? getCity(stock->CityID) : nullptr;
}
static std::string nameOf(SpecialityId goods) {
    const Speciality* stock = getSpeciality(goods);
    return stock ? stock->Name : "资源";
}

bool GoodsErrand::goesOn(const char* what, const std::string& lost, bool hostile) const {
    const City* place = placeOf(goods);
    const bool isOurs =
        place && (hostile ? story().isOneHouse(place->InfluenceID, power) : place->InfluenceID == power);
    const std::string why = !place ? "此地已无这种货物" : isOurs ? place->Name + "已归我方所有" : whyLost();
    if (!why.empty()) tellLapse(what + nameOf(goods), why, lost, place ? place->CityID : CityId());
    return why.empty();
}

// "物资采购"

void Acquisition::onLastDay() const {
    Speciality& stock = *getSpeciality(goods);
    City& seller = *placeOf(goods);
    Influence& buyer = *getInfluence(power);
    const int afford = price > 0 ? buyer.Money / price : count;
    const int bought = buyer.storeSpeciality(stock.Name, std::min({stock.Count, count, afford}));
    if (bought <= 0)
        return tellDecree("采购资源“" + stock.Name + "”无功而返：" +
                              (stock.Count <= 0 ? "对方已无存货。"
                               : afford <= 0    ? "库金不足。"
                                                : "我方库房已满。"),
                          seller.CityID, news::GoodsFromAbroad);
    const double paid = double(bought) * price;
    buyer.setMoney(-paid);
    seller.addExtraContent(City::money, seller.getExtraContent(City::money) + paid);
    stock.Count -= bought;
    stock.dealData();
    tellDecree("成功采购资源“" + stock.Name + "”" + std::to_string(bought) + "份。", seller.CityID,
               news::GoodsFromAbroad);
    graft(getCity(official()->Position));
}
std::string Acquisition::line() const {
    const City* seller = placeOf(goods);
    return seller ? "前往" + seller->Name + "采购" + nameOf(goods) + std::to_string(count) + "份。" : "";
}

// "掠夺资源"

double Plunder::attack() const {
    const Hero* leader = getHero(hero);
    return soldiers + (leader ? 100.0 * leader->Control : 0);
}
double Plunder::defence() const {
    const City* place = placeOf(goods);
    if (!place) return 0;
    const Hero* governor = place->Leader();
    return place->getArmyCount() + place->ChengFang + (governor ? 100.0 * governor->Control : 0);
}
City* Plunder::home() const {
    City* start = getCity(from);
    const Influence* ours = getInfluence(power);
    return start && start->InfluenceID == power ? start
           : ours                               ? shelterFor(*ours, Guest::Official, start)
                                                : nullptr;
}
void Plunder::dismiss() const {
    if (City* place = home()) place->ArmyCount = sum(place->ArmyCount, soldiers), place->dealData();
}
bool Plunder::onDay(Action&) const {
    const City* place = home();
    const std::string men = std::to_string(soldiers) + "名士兵";
    if (goesOn("掠夺", place ? men + "返回" + place->Name : men + "未能归来", true)) return true;
    dismiss();
    return false;
}
void Plunder::onLastDay() const {
    Speciality& stock = *getSpeciality(goods);
    const CityId where = stock.CityID;
    if (defence() <= 0 || attack() <= defence())
        return tellDecree("掠夺资源“" + stock.Name + "”失败，掠夺人马全军覆没。", where,
                          news::GoodsFromAbroad);
    dismiss();
    const bool empty = stock.Count <= 0;
    const int taken = getInfluence(power)->storeSpeciality(stock.Name, stock.Count);
    if (taken <= 0)
        return tellDecree("掠夺资源“" + stock.Name + "”得手，但" + (empty ? "对方已无存货" : "我方库房已满") +
                              "，人马空手而归。",
                          where, news::GoodsFromAbroad);
    stock.Count -= taken;
    stock.dealData();
    tellDecree("成功掠夺资源“" + stock.Name + "”" + std::to_string(taken) + "份。", where,
               news::GoodsFromAbroad);
    graft(home());
}
std::string Plunder::line() const {
    const City* target = placeOf(goods);
    return target ? "前往" + target->Name + "掠夺" + nameOf(goods) + "。" : "";
}

// What can be had

static std::vector<Speciality*> foreignGoods(const Meeting* court, ActionStyleId unless,
                                             bool (*fits)(const Influence& we, const City& place)) {
    std::vector<Speciality*> all;
    if (!court) return all;
    const Influence& we = *court->getPower();
    const auto ours = story().getInfluenceResource(we.InfluenceID);
    for (Speciality* goods : story().getAllCitySpecialityList2()) {
        const City* place = getCity(goods->CityID);
        if (place && place->InfluenceID != we.InfluenceID && place->GongYe >= goods->Upgrade &&
            ours.contains(goods->Name) && fits(we, *place) &&
            runningOf(unless, goods->SpecialityID.text()).empty())
            all.push_back(goods);
    }
    return all;
}
static int daysBetween(const City* from, const City* to) {
    if (!from || !to) return 0;
    const MapPoint a = World::getCenterPoint(*from), b = World::getCenterPoint(*to);
    return std::max(9, cut(std::ceil(getLineDistance(a.x - b.x, a.y - b.y) * 0.002)));
}

/// Without what others are already on their way to fetch.
static int ourRoomFor(SpecialityId goods) {
    const Meeting* court = Meeting::held();
    if (!court || !getSpeciality(goods)) return 0;
    const std::string name = nameOf(goods);
    int room = roomFor(name, court->power);
    for (const Action* action : running<Acquisition>())
        if (const auto purchase = contentOf<Acquisition>(*action); nameOf(purchase.goods) == name)
            room -= purchase.count;
    for (const Action* action : running<Plunder>())
        if (const Speciality* prey = getSpeciality(contentOf<Plunder>(*action).goods);
            prey && prey->Name == name)
            room -= prey->Count;
    return std::max(0, room);
}

AcquisitionOrder AcquisitionOrder::proposal() {
    AcquisitionOrder order;
    const Meeting* court = Meeting::held();
    if (!court) return order;
    if (const Hero* honest =
            bestForErrand(order.officials(), [](const Hero& hero) { return -hero.getHeroCorruptedValue(); }))
        order.official = honest->HeroID;
    AcquisitionOrder trial = order; // what our cities lack to rise, as far as we can spare the money
    std::pair<int, int> most;
    for (const Speciality* stock : order.offered()) {
        const double wanted = wantedByCities(court->power, stock->Name);
        if (trial.goods = stock->SpecialityID; wanted < 1 || trial.price() <= 0) continue;
        const double payable = court->getPower()->Money / 10.0 / trial.price();
        trial.count = cut(std::min({wanted, payable, double(trial.most()), double(trial.room())}));
        if (const std::pair gain(trial.count, -trial.price()); trial.count > 0 && gain > most)
            order = trial, most = gain;
    }
    return order;
}
std::vector<Hero*> AcquisitionOrder::officials() const { return freeAtCourt(); }
std::vector<Speciality*> AcquisitionOrder::offered() const {
    return foreignGoods(Meeting::held(), styleOf<Acquisition>(), [](const Influence& we, const City& place) {
        return !place.InfluenceID || !we.isEnemyWithInfluence(place.InfluenceID);
    });
}
int AcquisitionOrder::days() const {
    const Hero* hero = getHero(official);
    return daysBetween(hero ? getCity(hero->Position) : nullptr, placeOf(goods));
}
int AcquisitionOrder::price() const {
    const Meeting* court = Meeting::held();
    const Hero* hero = getHero(official);
    const City* seller = placeOf(goods);
    if (!court || !hero || !seller) return 0;
    const int friendly = seller->InfluenceID ? court->getPower()->getLeagueFriendly(seller->InfluenceID) : 0;
    return cut(getSpeciality(goods)->Sell * (2 - friendly * 0.01 + hero->getHeroCorruptedValue() * 0.01));
}
int AcquisitionOrder::room() const { return ourRoomFor(goods); }
int AcquisitionOrder::most() const {
    const Speciality* stock = getSpeciality(goods);
    return stock ? stock->Count : 0;
}
Prospects AcquisitionOrder::prospects() const {
    return {{"所需时间", std::to_string(days()) + "天"},
            {"单价", std::to_string(price()) + "两"},
            {"预计费用", std::to_string(std::int64_t(price()) * count) + "两"},
            {"我方库房可容", std::to_string(room()) + "份"}};
}
std::string AcquisitionOrder::advice() const {
    std::string words = "到达时才付款：按当时对方的存货、我方的库金与库房，能买多少买多少。";
    const Meeting* court = Meeting::held();
    if (count > room()) words = "我方库房装不下这么多。" + words;
    else if (double(price()) * count > court->getPower()->Money) words = "眼下库金不够买下这么多。" + words;
    return words;
}
std::string AcquisitionOrder::refusal() const {
    if (!Meeting::held()) return "朝会已经结束。";
    const auto officials = this->officials();
    if (officials.empty()) return "堂下各人已有任务。";
    if (!std::ranges::count(officials, getHero(official))) return "请选择执行官员。";
    const auto offered = this->offered();
    if (offered.empty()) return "与我方和睦的各地，都没有我方也出产的物资。";
    if (!std::ranges::count(offered, getSpeciality(goods)))
        return "请选择目标资源。各城升级所缺的，眼下没有可买的。";
    if (room() <= 0) return "我方库房已满，买来也无处存放。";
    return count <= 0 ? "请选择采购数量。" : "";
}
Outcome AcquisitionOrder::carryOut() const {
    if (std::string why = refusal(); !why.empty()) return refused(why);
    return Meeting::held()->commission(Acquisition{{Errand::of(*getHero(official)), goods}, count, price()},
                                       days(), official)
               ? done("臣，必完成任务。")
               : refused("此令未能下达。");
}

std::string PlunderOrder::refusalAt(const Meeting& court) {
    return court.places().empty() ? "陛下，没有城市可执行此任务。" : "";
}
/// While they are away a third of the garrison stays.
static int mostAway(PlunderOrder order, const City& city) {
    order.place = city.CityID;
    return std::min(order.most(), city.ArmyCount / 3 * 2);
}
PlunderOrder PlunderOrder::proposal() {
    PlunderOrder order;
    if (const City* strongest =
            bestOf(order.places(), [&order](const City& city) { return mostAway(order, city); }))
        order.place = strongest->CityID, order.soldiers = mostAway(order, *strongest);
    auto booty = [order](const Speciality& stock) mutable {
        order.goods = stock.SpecialityID;
        const Plunder raid = order.plunder();
        const bool wins = raid.defence() > 0 && raid.attack() > raid.defence();
        return wins ? double(std::min(stock.Count, order.room())) * stock.Buy : 0;
    };
    if (const Speciality* prey = bestOf(order.offered(), booty); prey && booty(*prey) > 0)
        order.goods = prey->SpecialityID;
    // No more than it takes, and some, since the enemy recruits as well.
    const Plunder raid = order.plunder();
    const int needed = cut(1.2 * raid.defence() - (raid.attack() - order.soldiers));
    if (order.goods) order.soldiers = std::min(order.soldiers, std::max(1000, (needed / 100 + 1) * 100));
    return order;
}
/// Who leads men abroad isn't at home to lead others.
std::vector<City*> PlunderOrder::places() const {
    auto all = governedAtCourt();
    std::erase_if(all, [](const City* city) {
        const Hero* governor = city->Leader();
        return !governor || std::ranges::any_of(running<Plunder>(), [&](auto* raid) {
            return contentOf<Plunder>(*raid).hero == governor->HeroID;
        });
    });
    return all;
}
std::vector<Speciality*> PlunderOrder::offered() const {
    return foreignGoods(Meeting::held(), styleOf<Plunder>(), [](const Influence& we, const City& place) {
        const Influence* owner = place.getInfluence();
        return (owner ? owner->CultureID : place.CultureID) != we.CultureID &&
               !story().isOneHouse(place.InfluenceID, we.InfluenceID);
    });
}
int PlunderOrder::days() const { return daysBetween(getCity(place), placeOf(goods)); }
int PlunderOrder::most() const {
    const City* city = getCity(place);
    const Hero* governor = city ? city->Leader() : nullptr;
    return governor ? std::max(0, std::min(governor->ArmyCount, city->ArmyCount)) : 0;
}
int PlunderOrder::room() const { return ourRoomFor(goods); }
Plunder PlunderOrder::plunder() const {
    const City* city = getCity(place);
    const Hero* governor = city ? city->Leader() : nullptr;
    return {{governor ? Errand::of(*governor) : Errand(), goods}, place, soldiers};
}
Prospects PlunderOrder::prospects() const {
    const Plunder raid = plunder();
    const Speciality* stock = getSpeciality(goods);
    const City* city = getCity(place);
    return {{"所需时间", std::to_string(days()) + "天"},
            {"城中留守", std::to_string(city ? city->ArmyCount - soldiers : 0) + "人"},
            {"对方存货", std::to_string(stock ? stock->Count : 0) + "份"},
            {"我方库房可容", std::to_string(room()) + "份"},
            {"我方战力", std::to_string(cut(raid.attack()))},
            {"对方防御", std::to_string(cut(raid.defence()))}};
}
std::string PlunderOrder::advice() const {
    const Plunder raid = plunder();
    return std::string(raid.attack() <= raid.defence() ? "敌众我寡，若无变故，掠夺人马将全军覆没。"
                                                       : "胜算在我。") +
           "战力是兵力加太守统帅的百倍，防御是对方驻军、城防与太守统帅的百倍之和。得手后人马与资源一同归来，"
           "库房当时容得下多少便带回多少。";
}
std::string PlunderOrder::refusal() const {
    if (!Meeting::held()) return "朝会已经结束。";
    const auto places = this->places();
    if (places.empty())
        return governedAtCourt().empty() ? "与会者中没有太守，无人出兵。"
                                         : "与会太守都领兵在外，须待其归来。";
    if (!std::ranges::count(places, getCity(place))) return "请选择出发城市。";
    const auto offered = this->offered();
    if (offered.empty()) return "异族各地都没有我方也出产的物资。";
    if (!std::ranges::count(offered, getSpeciality(goods))) return "请选择目标资源。";
    if (room() <= 0) return "我方库房已满，得手也带不回一份。";
    if (soldiers < 1000) return "带兵人数不足，建议不少于1000人。";
    return soldiers > most() ? "此城至多能派出" + std::to_string(most()) + "人。" : "";
}
Outcome PlunderOrder::carryOut() const {
    if (std::string why = refusal(); !why.empty()) return refused(why);
    City& city = *getCity(place);
    if (!Meeting::held()->commission(plunder(), days(), city.LeaderID)) return refused("此令未能下达。");
    city.ArmyCount -= soldiers;
    city.dealData();
    return done("臣，必完成任务。");
}
