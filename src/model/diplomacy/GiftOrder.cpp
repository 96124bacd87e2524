#include "model/diplomacy/GiftOrder.h"
#include "model/events/Deadlines.h"
#include "core/Distance.h"
#include "core/Numbers.h"
#include "core/Random.h"
#include "core/Text.h"
#include "data/Lookup.h"
#include "data/PlaceKinds.h"
#include "data/StoryInfo.h"
#include "data/Which.h"
#include "model/city/City.h"
#include "model/city/HandOver.h"
#include "model/influence/Dealings.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include <algorithm>
#include <cmath>

/// What a place is worth to whom it is given.
static double valueOf(const City& place) {
    double order = 0, culture = 0;
    for (int City::*value : {&City::ChengFang, &City::MinZhong, &City::MinSheng, &City::NongYe, &City::GongYe,
                             &City::ShangYe, &City::ShengYu, &City::ZhiAn})
        order += place.*value;
    for (int City::*value :
         {&City::NongGeng, &City::XuMu, &City::GongYi, &City::JunShi, &City::WuQi, &City::YiShu,
          &City::JianZhu, &City::XueShu, &City::ZongJiao, &City::KaiHua, &City::HangHai, &City::YiXue})
        culture += place.*value;
    return place.People + 5.0 * place.NormalSoldier + 100.0 * place.ArmyCount + 10 * order + 20 * culture;
}
/// Who would be left behind if it were given away; "" when it is empty.
static std::string whoIsIn(const City& place) {
    std::vector<std::string> who;
    if (!place.getCityOffical().empty()) who.push_back("官员");
    if (const auto armies = place.getCityArmyList().size()) // the map shows no caravans
        who.push_back(armies == story().getCityBusinessArmyList(place.CityID).size() ? "商队" : "部队");
    if (!place.getCityPrisoner().empty()) who.push_back("囚犯（可录用或处斩）");
    if (std::ranges::count(story().getPastKing2(), place.CityID, &Hero::Position)) who.push_back("天子");
    return join(who, "、");
}

static constexpr int luck = 10;           ///< so far from its forecast a gift may end
static constexpr double worthOne = 80000; ///< what one more point of friendship costs

GiftOrder GiftOrder::proposal(const City& city) {
    GiftOrder order; // who waits for a place of ours comes first, and wants nothing else
    order.propose(city, Counterparts::Others, [&] { return order.ready().empty() ? never : 0; });
    order.offerReady();
    if (order.place) return order;
    constexpr int warmest = -1000;
    order.propose(city, Counterparts::Others, [&] { // gifts become soldiers there
        return order.missing() > 0 && !order.isUnderAttack() ? warmest + order.coolness() : never;
    });
    // A gift that they take whatever the luck, or what the treasury can spare.
    const Influence* home = order.we();
    if (!home || !order.they()) return order;
    order.money = int(std::min<double>(order.priceOf(luck + 1), std::max(0, home->Money) / 10000 * 1000));
    if (order.gain() <= 0) order.money = 0; // the form says then what it takes
    return order;
}

int GiftOrder::missing() const {
    return we() && they() ? std::max(0, 100 - we()->getLeagueFriendly(target)) : 0;
}
/// How much of a gift is lost on them. An envoy's words make up for it.
double GiftOrder::coolness() const { return (missing() - closeness()) / 10.0 - skill() / worthOne; }
int GiftOrder::gain() const {
    const City* given = getCity(place);
    const double worth = (10.0 * money + food + (given ? valueOf(*given) : 0)) / worthOne;
    return closeness() < 0 ? 0 : cut(std::ceil(worth - coolness()));
}
double GiftOrder::priceOf(int friendly) const {
    const City* given = getCity(place);
    const double lacking = (friendly - 1 + coolness()) * worthOne - food - (given ? valueOf(*given) : 0);
    return std::max(1.0, std::floor(lacking / 10000) + 1) * 1000;
}
static bool hasAsked(InfluenceId power, CityId place) {
    return isWanted<CampaignForMoney>(power, place) || isWanted<EmperorsGift>(power, place);
}
bool GiftOrder::isWanted() const { return place && hasAsked(target, place); }
std::vector<City*> GiftOrder::awaited() const {
    return which(we() ? we()->getCityList() : std::vector<City*>(),
                 [&](const City& one) { return hasAsked(target, one.CityID); });
}
std::vector<CityId> GiftOrder::ready() const {
    std::vector<CityId> all;
    for (const City* one : awaited())
        if (whoIsIn(*one).empty()) all.push_back(one->CityID);
    return all;
}
std::string GiftOrder::hindrance() const {
    std::string all;
    for (const City* one : awaited())
        if (const std::string who = whoIsIn(*one); !who.empty())
            all += "对方所求的" + one->Name + "尚有" + who + "。";
    for (const City& one : story().tCity)
        if (const std::string way = hasAsked(target, one.CityID) ? wayToOwn(one) : ""; !way.empty())
            all += "对方所求的" + way + "才能割让。";
    return all;
}
void GiftOrder::offerReady() {
    const auto places = ready();
    place = places.empty() ? CityId() : places.front();
}

Prices GiftOrder::prices() const {
    const City* given = getCity(place);
    if (!given) return {};
    Prices all{priceOfLeaving({place})};
    if (const int men = given->ArmyCount - menWithoutRoom(*given); men > 0)
        all.push_back({Price::Army, {doNumber(men) + "人"}, "交出守军{}"});
    return all;
}
std::string GiftOrder::forecast() const {
    const std::string price = listed(prices()), lost = price.empty() ? "" : "此举将" + price + "。";
    if (isWanted()) return "陛下，对方正要此地，必会收下。" + lost;
    if (std::string warning = atOdds(); !warning.empty()) return warning;
    const int least = std::min(missing(), gain() - luck), most = std::min(missing(), gain() + luck - 1);
    if (most <= 0) return "陛下，您提出的条件不能打动对方，只会败兴而归！";
    return (gain() > 0 ? "陛下，您提出的条件足以增加双方的友好！" : "陛下，您提出的条件恐怕不能打动对方！") +
           (least <= 0 ? "（友好度至多+" + std::to_string(most) + "，对方也可能分文不收）"
                       : "（预计友好度+" + (least < most ? std::to_string(least) + "～" : "") +
                             std::to_string(most) + "）") +
           lost;
}

std::string GiftOrder::refusal() const {
    if (std::string why = refusalAmong(Counterparts::Others); !why.empty()) return why;
    const City* given = getCity(place);
    if (place && (!given || given->InfluenceID != we()->InfluenceID || given->CityID == from))
        return "割让的据点不归我方管辖。";
    if (given && !whoIsIn(*given).empty())
        return "割让的据点必须先清空城内官员、部队和囚犯，天子所居也不能割让。";
    if (isWanted()) return "";
    const std::string& name = they()->InfluenceName;
    if (!missing()) return name + "与我方已亲密无间，不必再赠。";
    if (money || food || place) return "";
    return "请备下礼物。" +
           (closeness() < 0 ? "" : "赠金" + doNumber(priceOf(luck + 1), 2, "两，") + name + "必会收下。");
}

/// Gifts become soldiers, and soldiers march on whom both have as an enemy.
void GiftOrder::deliver(Influence& home, Influence& other) {
    const double spent = getMathSQRT(2.0 * pay(home, other, money) + payFood(home, other, food));
    if (City* given = getCity(place)) {
        given->recordHandover(4, home, other);
        given->removeLeader(); // he may be on a journey
        handOver(*given, other.InfluenceID);
    }
    const Hero* ruler = other.Leader();
    int marches =
        ruler && ruler->ArmyCount > 10000 ? clamped(100 * spent / (ruler->ArmyCount - 10000), 0, 5) : 0;
    const auto places = randomSort(which(other.getCityList(), [](const City& one) {
        return !one.isMatchCityLook(PlaceKind::Mine) && !one.isMatchCityLook(PlaceKind::ScenicLook);
    }));
    for (City* one : places) {
        one->ArmyCount = sum(one->ArmyCount, cut(100 * spent) / int(places.size()));
        one->dealData();
        if (marches > 0 && one->sendArmyToCityByGiveFriendly(home.InfluenceID)) --marches;
    }
}

Outcome GiftOrder::carryOut() {
    if (std::string why = refusal(); !why.empty()) return refused(why);
    Influence &home = *we(), &other = *they();
    const bool wanted = isWanted();
    int more = std::min(missing(), cut(gain() + luck * (2 * randomReal() - 1)));
    if (wanted) more = std::min(missing(), std::max(1, more));
    reward(*getHero(envoy));
    if (more <= 0 && !wanted) answer("无功不受禄，大人请回吧", "S25");
    else {
        befriend(home, other, more);
        deliver(home, other);
        answer("贵家陛下太客气了，请大人复命，吾愿结交友好。（双方友好度+" + std::to_string(more) + "）",
               "S24");
        freeCaptives(other);
    }
    return done("遵命，臣立即前往" + other.InfluenceName, "S23");
}
