#include "model/influence/TakeOver.h"
#include "core/GlobalConstant.h"
#include "core/Text.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "data/codes/Powers.h"
#include "model/action/Timed.h"
#include "model/army/Army.h"
#include "model/city/City.h"
#include "model/city/HandOver.h"
#include "model/influence/Influence.h"
#include "model/influence/Shelter.h"
#include "model/trade/TradeCountry.h"
#include "model/world/World.h"
#include <utility>

static Armies caravansOf(const Influence& power) {
    Armies all = power.getArmyList();
    std::erase_if(all, [](const Army* army) { return army->kind() != Army::Caravan; });
    return all;
}

/// Each kind of order says what becomes of it.
static void leaveOrders() {
    std::vector<ActionId> orders;
    for (const Action& order : story().tRoundAction) orders.push_back(order.ActionID);
    for (ActionId id : orders)
        if (Action* order = getAction(id); order && isOfPlayer(*order))
            if (auto* kind = actionKind(order->Style); kind && kind->leave) kind->leave(*order);
}
static void leave(const Influence& old) {
    // What an army has no room for turns back, and goes on when its station has fallen.
    for (int ways = 0; ways < 3; ++ways) leaveOrders();
    for (Army* caravan : caravansOf(old)) {
        City* home = getCity(caravan->FromCity);
        if (!home || home->InfluenceID != old.InfluenceID)
            home = shelterFor(old, Guest::Goods, caravan->ArmyX, caravan->ArmyY);
        if (home) home->addBusinessStore(*caravan);
        caravan->setArmyDismiss();
    }
}

std::vector<std::string> endedByLeaving() {
    std::vector<std::string> all;
    const Influence* power = getInfluence(GlobalConstant::InfluenceID);
    if (!power) return all;
    int orders = 0, partners = 0;
    for (const Action& order : story().tRoundAction)
        if (auto* kind = actionKind(order.Style); // those that his list shows
            kind && kind->endsWhenLeft && kind->line && isOfPlayer(order) && !kind->line(order).empty())
            ++orders;
    for (const TradeCountry* country : story().getTradeCountryList()) partners += country->isFriendly > 0;
    const auto caravans = caravansOf(*power).size();
    if (orders) all.push_back(std::to_string(orders) + "件未了的约定和差事就此了结");
    if (caravans) all.push_back(std::to_string(caravans) + "支商队解散，货物归库");
    if (partners) all.push_back("与" + std::to_string(partners) + "个外邦的贸易中断");
    double men = 0;
    for (const City* place : power->getCityList()) men += menWithoutRoom(*place);
    if (men > 0) all.push_back("小邑容不下的" + doNumber(men, 2, "名") + "守军转为兵役");
    return all;
}

void takeOver(Influence& power) {
    StoryInfo& game = story();
    const InfluenceId before = GlobalConstant::InfluenceID;
    if (const Influence* old = getInfluence(before)) leave(*old);
    GlobalConstant::InfluenceID = power.InfluenceID;
    game.setInfluenceID(power.InfluenceID);
    if (const Influence* old = getInfluence(before))
        for (City* place : old->getCityList()) // a player may keep more men in a small place than others do
            place->takeSoldiers(std::exchange(place->ArmyCount, 0)), place->dealData();
    game.formerDeeds[before.text()].swap(game.tPlayerAchievement);
    if (auto deeds = game.formerDeeds.extract(power.InfluenceID.text()))
        game.tPlayerAchievement.swap(deeds.mapped());
    game.tTradeCountryRecord.clear();
    for (TradeCountry* country : game.getTradeCountryList()) country->forgetUs();
    World& world = *GlobalConstant::world;
    world.beginRound(), world.forgetReports(); // they were the old power's, as its books
    world.resumed = true;
    world.uncover(power);
}
