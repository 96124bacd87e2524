#include "model/diplomacy/GiftOrder.h"
#include "model/events/Deadlines.h"
#include "core/Distance.h"
#include "core/Numbers.h"
#include "core/Random.h"
#include "data/Lookup.h"
#include "data/PlaceKinds.h"
#include "data/StoryInfo.h"
#include "data/Which.h"
#include "model/city/City.h"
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
/// Others can't be given away: their people would be left behind.
static bool isEmpty(const City& place) {
    return place.getCityOffical().empty() && place.getCityPrisoner().empty() &&
           place.getCityArmyList().empty() &&
           std::ranges::none_of(story().getPastKing2(),
                                [&](const Hero* emperor) { return emperor->Position == place.CityID; });
}

static constexpr int luck = 10; ///< so far from its forecast a gift may end

GiftOrder GiftOrder::proposal(const City& city) {
    GiftOrder order;
    constexpr int never = 1000; // friendship isn't worth a far journey
    order.propose(city, Counterparts::Others, [&] { return never - order.gain(); });
    // The smallest sum that can't fail, if the treasury can spare it. It is paid only when they take it.
    const Influence* home = order.we();
    for (const int most = home && order.they() ? home->Money / 10 : 0; order.money <= most;
         order.money += 1000)
        if (order.gain() > luck) return order;
    order.money = 0;
    return order;
}

int GiftOrder::gain() const {
    const Influence* home = we();
    if (!home || !they()) return 0;
    const City* given = getCity(place);
    return cut(std::ceil((10.0 * money + food + skill() + (given ? valueOf(*given) : 0)) / 80000 -
                         (100 - home->getLeagueFriendly(target) - closeness()) / 10.0));
}
std::string GiftOrder::forecast() const {
    if (std::string warning = atOdds(); !warning.empty()) return warning;
    const int more = gain();
    if (more <= 0) return "陛下，您提出的条件不能打动对方，败兴而归！";
    return "陛下，您提出的条件足以增加双方的友好！（预计友好度+" + std::to_string(more) + "）" +
           (more > luck ? "" : "但对方未必肯收。");
}

std::string GiftOrder::refusal() const {
    if (std::string why = refusalAmong(Counterparts::Others); !why.empty()) return why;
    const City* given = getCity(place);
    if (place && (!given || given->InfluenceID != we()->InfluenceID || given->CityID == from))
        return "割让的据点不归我方管辖。";
    return given && !isEmpty(*given) ? "割让的据点必须先清空城内官员、部队和囚犯，天子所居也不能割让。" : "";
}

/// Gifts become soldiers, and soldiers march on whom both have as an enemy.
void GiftOrder::deliver(Influence& home, Influence& other) {
    const double spent = getMathSQRT(2.0 * pay(home, other, money) + payFood(home, other, food));
    if (City* given = getCity(place)) {
        given->recordHandover(4, home, other);
        given->removeLeader(); // he may be on a journey
        given->InfluenceID = other.InfluenceID;
        given->dealData();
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
    int more = cut((closeness() < 0 ? 0 : gain()) + luck * (2 * randomReal() - 1));
    for (const Action* wish : running<CampaignForMoney>(target)) // he has asked for it
        if (place && contentOf<CampaignForMoney>(*wish).target == place) more = std::max(1, more);
    reward(*getHero(envoy));
    if (more <= 0) answer("无功不受禄，大人请回吧", "S25");
    else {
        befriend(home, other, more);
        deliver(home, other);
        answer("贵家陛下太客气了，请大人复命，吾愿结交友好。（双方友好度+" + std::to_string(more) + "）",
               "S24");
        freeCaptives(other);
    }
    return done("遵命，臣立即前往" + other.InfluenceName, "S23");
}
