#include "core/GlobalConstant.h"
#include "core/Random.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "data/codes/Places.h"
#include "model/army/Army.h"
#include "model/goods/Speciality.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include "model/orders/StationOrder.h"
#include "model/round/Round.h"
#include "model/trade/CaravanOrder.h"
#include "model/trade/GoodsOrder.h"
#include "model/trade/TradeOrders.h"
#include "model/world/Game.h"
#include "model/world/Soundness.h"
#include "model/world/World.h"
#include "stage/Files.h"
#include <gtest/gtest.h>

/// A ruler who trades out of mere whim, on every road, at every market and in every foreign country.
struct TradingDecade : testing::TestWithParam<int> {
    int caravans = 0, purchases = 0, deliveries = 0, abroad = 0;

    static bool coin() { return randomReal() < 0.5; }
    template <class List> static auto* anyOf(const List& list) {
        auto* one = randomOf(list);
        return one ? *one : nullptr;
    }
    void sendCaravan(const City& place) {
        CaravanOrder order = CaravanOrder::proposal(place);
        if (const City* other = anyOf(order.targets()); other && coin()) order.target = other->CityID;
        order.ending = int(3 * randomReal()), order.byPost = coin();
        order.escort = int(order.most() * randomReal() / 10);
        caravans += order.carryOut().done;
    }
    void tellCaravan() {
        Army* team = anyOf(story().getInfluenceBusinessArmyList(GlobalConstant::InfluenceID));
        if (!team) return;
        if (team->isOut) callBackCaravan(*team);
        else if (coin()) disbandCaravan(*team);
        else caravans += CaravanOrder::of(*team).carryOut().done;
    }
    void buy(const City& place) {
        MarketOrder once = MarketOrder::proposal(place);
        once.count = int(once.most() * randomReal());
        StandingOrder standing = StandingOrder::proposal(place);
        standing.count = int(500 * randomReal());
        FriendsOrder friends = FriendsOrder::proposal(place);
        if (const Speciality* goods = anyOf(friends.offers()))
            friends.loads = {{goods->SpecialityID,
                              int(std::min(friends.most(*goods), friends.capacity()) * randomReal())}};
        purchases += once.carryOut().done + standing.carryOut().done + friends.carryOut().done;
    }
    void supply(City& station) {
        if (!station.Leader())
            if (Hero* hero = anyOf(story().getOfficalListWithoutLeader(GlobalConstant::InfluenceID)))
                station.setLeader(hero->HeroID);
        deliveries += SupportOrder::proposal(station).carryOut().done +
                      TransportOrder::proposal(station, coin()).carryOut().done;
    }
    /// An office comes and goes; what is ordered there is as good or foolish as chance has it.
    void tradeAbroad(City& office) {
        if (!office.Leader())
            if (Hero* hero = anyOf(story().getOfficalListWithoutLeader(GlobalConstant::InfluenceID)))
                office.setLeader(hero->HeroID);
        TradeCountry* country = anyOf(story().getTradeCountryList());
        auto whim = [](auto order) {
            for (GoodsCount& load : order.loads)
                if (coin()) load.count = int(order.most(load) * randomReal());
            return order;
        };
        AidOrder aid = whim(AidOrder::proposal(office, *country));
        aid.money = int(10'000 * randomReal()), aid.food = int(10'000 * randomReal());
        abroad += RelationOrder{office.CityID, country->CountryID}.carryOut().done +
                  whim(ExportOrder::proposal(office, *country)).carryOut().done +
                  whim(ImportOrder::proposal(office, *country)).carryOut().done;
        if (const Outcome sent = aid.carryOut(); sent.done) sent.then(), ++abroad;
        if (randomReal() < 0.05) country->brokenFriendly();
    }
    void orderSomething() {
        Influence* we = getInfluence(GlobalConstant::InfluenceID);
        if (!we) return;
        we->setMoney(100'000);
        const auto offices = we->getCityList(coin() ? PlaceKind::LandTradePlace : PlaceKind::SeaTradePlace);
        City* place = anyOf(randomReal() < 0.2 && !offices.empty() ? offices : we->getCityList());
        if (!place) return;
        if (place->isMatchCityLook(PlaceKind::Station)) supply(*place);
        else if (wayOf(*place) != TradeWay::None) tradeAbroad(*place);
        else if (randomReal() < 0.2) tellCaravan();
        else if (coin()) sendCaravan(*place);
        else buy(*place);
    }
};
INSTANTIATE_TEST_SUITE_P(Seeds, TradingDecade, testing::Values(1, 2, 3));

TEST_P(TradingDecade, ofWhimsLeavesTheRealmSound) {
    std::string error;
    setRandomSeed(std::uint64_t(GetParam()));
    ASSERT_TRUE(openGame(stage::files::programFolder() + "data/sqlite/new/E00008.sqlite", error)) << error;
    GlobalConstant::InfluenceID = getHero(HeroId("H1"))->InfluenceID;
    int stations = 0;
    for (City& place : story().tCity) // nobody holds them at first
        if (place.isMatchCityLook(PlaceKind::Station) && ++stations <= 4)
            place.InfluenceID = GlobalConstant::InfluenceID, place.ArmyCount = 5000, place.dealData();
    int offices = 0; // villages that we hold today; some will be lost
    for (City* place : getInfluence(GlobalConstant::InfluenceID)->getCityList())
        if (place->isMatchCityLook(PlaceKind::Village) && ++offices <= 4)
            place->LookID = offices % 2 ? look::LandTradeOffice : look::SeaTradeOffice, place->dealData();
    for (int round = 1; round <= 360 && !HasFailure(); ++round) {
        for (int order = 0; order < 3; ++order) orderSomething();
        Round().finish();
        if (round % 6 == 0)
            for (auto& fault : findFaults()) ADD_FAILURE() << "round " << round << ": " << fault;
    }
    EXPECT_GT(caravans, 20);
    EXPECT_GT(purchases, 20);
    EXPECT_GT(deliveries, 0);
    EXPECT_GT(abroad, 10);
    EXPECT_FALSE(story().getTradeCountryRecord().empty());
    closeGame();
}
