#include "screens/army/StoryTest.h"
#include "kit/Alerts.h"
#include "kit/GoodsTable.h"
#include "data/PlaceKinds.h"
#include "model/influence/Dealings.h"
#include "model/goods/Speciality.h"
#include "model/round/Round.h"
#include "model/trade/Purchases.h"
#include "model/world/World.h"
#include "screens/city/PlaceOrders.h"

using namespace stage;

/// A ruler of the first story trades, through the windows.
struct Merchants : StoryTest {
    void SetUp() override {
        play("C1");
        power().Money = 5'000'000;
        for (City* place : power().getCityList())
            if (place->isMatchCityLook(PlaceKind::Market)) market = place->CityID;
        Hero& buyer = *getHero(HeroId("H12"));
        buyer.Position = market, buyer.dealData();
    }
    std::vector<Army*> teams() { return story().getInfluenceBusinessArmyList(power().InfluenceID); }
    void order(const char* caption, CityId place) { // as the menu of the place does
        const MenuEntry entry = placeOrder(caption, *getCity(place));
        ASSERT_EQ(entry.refusal, "") << caption;
        entry.action();
    }
    void readOn() { // yes to everything, until nothing is left to read
        for (int i = 0; i < 20 && !Window::open().empty(); ++i) {
            player.wait(0.5);
            if (findWindow<ConfirmWin>()) player.tap("mConfirmWin/mConfirm");
            else Window::open().back()->back();
        }
        player.wait(0.5);
    }
    void rounds(int count) {
        while (count-- > 0) Round().finish();
    }
    CityId market;
};
INSTANTIATE_TEST_SUITE_P(Screens, Merchants, testing::Values(900, 1200));

TEST_P(Merchants, aCaravanGoesThereAndBackUntilItsMarketIsLost) {
    order("商队管理", seat().CityID);
    player.tap("组建商队");
    look("caravan");
    player.tap("mConfirm");
    readOn();
    ASSERT_EQ(teams().size(), 1u);
    const ArmyId id = teams()[0]->ArmyID;
    const CityId goal = teams()[0]->TargetCity;
    windows::open("InfluenceArmyEditActionBusinessWin", id);
    look("caravan-outside");
    player.back();
    windows::open("BusinessTeamLineMapWin");
    player.wait(1);
    look("caravan-routes");
    EXPECT_TRUE(player.sees(getCity(goal)->Name));
    player.back();
    for (int i = 0; i < 6 && getArmy(id)->isOut; ++i) rounds(1);
    Army* team = getArmy(id);
    ASSERT_TRUE(team);
    EXPECT_GT(getCity(goal)->Store.goods.size(), 0u) << "it has sold its goods there";

    // Whatever its way home is, the other end falls.
    City& other = *getCity(team->isOut ? team->TargetCity : team->FromCity);
    other.InfluenceID = InfluenceId("C2"), other.dealData();
    const int money = power().Money;
    rounds(2);
    team = getArmy(id);
    if (!team) return; // robbers are about as well
    EXPECT_LT(money - power().Money, 1'000'000) << "it buys nothing that it would lose";
    order("商队管理", seat().CityID);
    look("caravans");
    player.tap("全部");
    EXPECT_TRUE(player.sees(team->Name)) << "from wherever it comes";
    look("caravans-all");
    readOn();
}

TEST_P(Merchants, aMarketBuysForTheCities) {
    City& place = *getCity(market);
    order("特产交易", market);
    player.tap("mSpeciality");
    player.tap("青砖");
    look("goods");
    player.tap("mConfirm");
    player.tap("mCount");
    player.tap("mKeyMax");
    player.tap("mKeyboardWin/mConfirm");
    look("purchase");
    const Speciality& bricks = *place.getCitySpecialityByName("青砖");
    const int before = bricks.Count;
    player.tap("mConfirm");
    readOn();
    EXPECT_GT(bricks.Count, before);
    EXPECT_NE(placeOrder("特产交易", place).refusal, "") << "once a round";

    rounds(1);
    order("自动交易", market);
    player.tap("mCount");
    player.tap("mKey9");
    player.tap("mKey9");
    player.tap("mKeyboardWin/mConfirm");
    look("standing-purchase");
    player.tap("mConfirm");
    readOn();
    EXPECT_EQ(running<StandingPurchase>(market).size(), 1u);
    order("自动交易", market);
    player.tap("mLeave");
    readOn();
    EXPECT_TRUE(running<StandingPurchase>(market).empty());
}

TEST_P(Merchants, friendsSellToo) {
    Hero& buyer = *getHero(HeroId("H12"));
    buyer.Position = market, buyer.isAction = 0, buyer.dealData();
    for (Influence* other : story().getInfluenceList_Other(power().InfluenceID)) ally(power(), *other, 36);
    order("友邦贸易", market);
    GoodsTable* goods = nullptr;
    for (Window* window : Window::open()) goods = &part<GoodsTable>(*window, "mGoods");
    ASSERT_TRUE(goods && goods->count() > 0);
    player.tap(goods->shown<Speciality>()[0]->Name);
    player.tap("mKey9");
    player.tap("mKeyboardWin/mConfirm");
    look("friends");
    player.tap("mConfirm");
    readOn();
    EXPECT_EQ(running<FriendsGoods>(market).size(), 1u);
    rounds(1);
    EXPECT_TRUE(running<FriendsGoods>(market).empty()) << "after nine days it is there";
}
