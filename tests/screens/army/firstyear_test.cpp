#include "kit/Pickers.h"
#include "screens/army/MapTest.h"

struct FirstYear : MapTest {};
INSTANTIATE_TEST_SUITE_P(Screens, FirstYear, testing::Values(900));

/// As somebody plays who opens the game for the first time: he takes what the windows propose.
TEST_P(FirstYear, aSmallPowerHasOnePlaceMoreAtItsEnd) {
    play("C29");
    const int places = power().getAllCityCount();
    const City& home = seat();
    openMap();

    // A governor for a place that has none, and a plan for the seat.
    City* orphan = nullptr;
    for (City* place : power().getCityList())
        if (!place->Leader()) orphan = place;
    ASSERT_TRUE(orphan);
    const CityId orphanId = orphan->CityID;
    windows::open("CityHRLeaderWin", orphanId);
    confirm("确认", "日后到任");
    tapOnMap(home);
    order("城市治理", "任命太守");
    player.tap("全力备战");
    confirm("确认", "依此方针行事");
    EXPECT_EQ(home.DevelopmentID, "D4");

    // Taxes as long as it is spring; walls; soldiers.
    order("城市治理", "调整税率");
    player.tap("推广村落");
    confirm("确认", "陛下英明");
    EXPECT_TRUE(home.isModifyTax);
    const int walls = home.ChengFang, garrison = home.ArmyCount;
    order("城市治理", "修筑工事");
    confirm("执行", "修筑工事已毕");
    player.tap("返回");
    EXPECT_GT(home.ChengFang, walls);
    order("军事战略", "招募兵员");
    confirm("确认", "成功招募士兵");
    EXPECT_GT(home.ArmyCount, garrison);
    closeAll(); // whoever met somebody on the way has a question
    tapOnMap(home);

    // An army, and where it goes.
    order("军事战略", "派兵出战");
    player.tap("组建部队");
    look("first-army");
    EXPECT_FALSE(player.sees("可以不设"));
    player.tap("mCounsellor"), player.tap("不设");
    EXPECT_TRUE(player.sees("可以不设"));
    confirm("组建", "听候号令");
    ASSERT_EQ(home.getCityFightArmyList().size(), 1u);
    player.tap("邻近据点"); // from the map to a list, and back
    player.wait(0.5);
    look("first-near");
    player.tap("ChooseWin/mCancel");
    player.tap("地图选择");
    player.wait(0.5);
    City* village = nullptr; // a weak one in sight
    for (City* near : home.getNearCity())
        if (near->InfluenceID != power().InfluenceID &&
            (!village || near->getArmyCount() < village->getArmyCount()))
            village = near;
    tapOnMap(*village);
    player.picture("first-way.png");
    player.tap("确定"); // there
    player.wait(0.5);
    look("first-question");
    player.tap("确定"); // yes, attack it
    player.wait(0.5);
    look("first-plan");
    player.tap("出征");
    player.wait(0.5);
    closeAll();
    ASSERT_EQ(power().getArmyList().size(), 1u);
    const CityId target = power().getArmyList().front()->AttackCity;
    ASSERT_TRUE(getCity(target));

    bool told = false;
    for (int round = 0; round < 36 && power().getAllCityCount() <= places; ++round)
        told = endTurn(getCity(target)->Name);
    EXPECT_GT(power().getAllCityCount(), places);
    EXPECT_EQ(getCity(target)->InfluenceID, power().InfluenceID);
    EXPECT_TRUE(told);
    EXPECT_TRUE(getCity(orphanId)->Leader());
}
