#include "data/codes/Places.h"
#include "model/orders/ArmyOrder.h"
#include "model/orders/MarchOrder.h"
#include "model/orders/SoldierOrder.h"
#include "model/round/Round.h"
#include "model/trade/StationActions.h"
#include "model/world/World.h"
#include "screens/army/StoryTest.h"

struct PostRoads : StoryTest {
    void confirm(const char* window, CityId place) {
        windows::open(window, place);
        look(window);
        player.tap("mConfirm");
        player.wait(0.5);
        closeAll();
    }
};
INSTANTIATE_TEST_SUITE_P(Screens, PostRoads, testing::Values(900, 1200));

/// An army takes the station beside the capital. It gets a messenger, and from then on feeds the army with
/// men and the granary with grain.
TEST_P(PostRoads, aStationIsTakenAndSuppliesAnArmy) {
    play("C1");
    power().Money = 9000000, power().Food = 9000000;
    City* station = nullptr;
    for (City& one : story().tCity)
        if (one.LookID == look::PostStation &&
            (!station || std::hypot(one.nX - seat().nX, one.nY - seat().nY) <
                             std::hypot(station->nX - seat().nX, station->nY - seat().nY)))
            station = &one;
    ASSERT_TRUE(station);
    const CityId post = station->CityID;
    ArmyOrder raising = ArmyOrder::proposal(seat());
    raising.share(raising.total() / 3);
    ASSERT_TRUE(raising.carryOut().done);
    const ArmyId army = raising.raised;
    auto march = [&](auto where) {
        MarchOrder order = MarchOrder::proposal(*getArmy(army));
        order.city.clear(), order.enemy.clear(), order.spot.reset();
        where(order);
        EXPECT_EQ(order.refusal(), "");
        order.carryOut();
    };
    march([&](MarchOrder& order) { order.city = post; });
    for (int round = 0; round < 5 && !station->isOfPlayer(); ++round) Round().finish();
    ASSERT_TRUE(station->isOfPlayer());

    windows::open("StationAffairWin", post);
    player.wait(0.5);
    EXPECT_THROW(player.tap("作战支援"), stage::Driver::Stuck) << "nobody is there to see to it";
    closeAll();
    confirm("SetTradeLeaderWin", post);
    SoldierOrder men = SoldierOrder::proposal(seat());
    men.to = post, men.soldiers = 9000;
    ASSERT_TRUE(men.carryOut().done) << men.refusal();
    for (int round = 0; round < 9 && (!station->Leader() || station->ArmyCount < 9000); ++round)
        Round().finish();
    ASSERT_TRUE(station->Leader());
    EXPECT_GE(station->ArmyCount, 9000);

    for (City& one : story().tCity) // no enemy's walls look down on the camp
        if (!one.isOfPlayer() && std::hypot(one.nX - station->nX, one.nY - station->nY) < 1500)
            one.InfluenceID = power().InfluenceID, one.LeaderID.clear(), one.dealData();
    for (auto& [goods, need] : getArmy(army)->getArmySpecialityCount())
        City::addSpeciality2Store(station->Store, goods, 90000, 5);
    march([&](MarchOrder& order) { order.spot = {station->nX + 500, station->nY + 300}, order.work = 1; });
    Round().finish();
    ASSERT_TRUE(getArmy(army) && getArmy(army)->isOut);
    const int before = getArmy(army)->getArmyCount();
    confirm("SupportAdd2StationWin", post);
    confirm("TransportFoodAdd2StationWin", post);
    ASSERT_EQ(running<ArmySupport>(army).size(), 1u);
    ASSERT_EQ(running<FoodTransport>(post).size(), 1u);
    bool grain = false;
    for (int round = 0; round < 9; ++round) {
        Round().finish();
        grain |= GlobalConstant::world->objUseFood["stationtransport"] > 0;
    }
    EXPECT_TRUE(grain) << contentOf<FoodTransport>(*running<FoodTransport>(post).front()).state.value_or("");
    ASSERT_TRUE(getArmy(army));
    EXPECT_GT(getArmy(army)->getArmyCount(), before)
        << contentOf<ArmySupport>(*running<ArmySupport>(army).front()).state.value_or("");
    windows::open("SupportArmy2StationWin", post);
    look("SupportArmy2StationWin-orders");
    const auto& row = dynamic_cast<const stage::Box&>(*player.find("mList/row0"));
    player.tap(row.toStage({row.size().x - 60, row.size().y / 2})); // the cell of 取消, beside the word
    EXPECT_TRUE(running<ArmySupport>(army).empty());
    closeAll();
    windows::open("StationAffairWin", post);
    player.wait(0.5);
    look("StationAffairWin-ours");
}
