#include "map/round/Round.h"
#include "model/world/World.h"
#include "screens/army/StoryTest.h"

struct FirstYear : StoryTest {};
INSTANTIATE_TEST_SUITE_P(Screens, FirstYear, testing::Values(900));

/// As somebody plays who opens the game for the first time: he takes what the windows propose.
TEST_P(FirstYear, aSmallPowerHasOnePlaceMoreAtItsEnd) {
    play("C29");
    const int places = power().getAllCityCount();
    const CityId home = seat().CityID;

    // A governor for a place that has none, and a plan for the seat.
    City* orphan = nullptr;
    for (City* place : power().getCityList())
        if (!place->Leader()) orphan = place;
    ASSERT_TRUE(orphan);
    const CityId orphanId = orphan->CityID;
    windows::open("CityHRLeaderWin", orphanId);
    player.tap("确认");
    player.wait(0.5);
    EXPECT_TRUE(player.sees("日后到任"));
    player.tap("日后到任");
    windows::open("CityHRLeaderWin", home);
    player.tap("全力备战");
    player.tap("确认");
    player.wait(0.5);
    player.tap("依此方针行事");
    EXPECT_EQ(seat().DevelopmentID, "D4");

    // Taxes, as long as it is spring.
    seat().isModifyTax = 0;
    windows::open("CityTaxModifyWin", home);
    player.tap("推广村落");
    player.tap("确认");
    player.wait(0.5);
    player.tap("陛下英明");

    // Works, and soldiers.
    const int walls = seat().ChengFang;
    windows::open("CityAffairManageWin", home);
    player.tap("修筑工事");
    player.tap("执行");
    player.wait(0.5);
    EXPECT_GT(seat().ChengFang, walls);
    player.tap("修筑工事已毕");
    player.tap("返回");
    const int garrison = seat().ArmyCount;
    windows::open("InfluenceArmyRecruitWin", home);
    player.tap("确认");
    player.wait(0.5);
    player.tap("成功招募士兵");
    EXPECT_GT(seat().ArmyCount, garrison);

    // An army, and where it goes.
    windows::open("InfluenceArmyGoListWin", home);
    player.tap("组建部队");
    look("first-army");
    player.tap("组建");
    player.wait(0.5);
    player.tap("听候号令");
    ASSERT_EQ(seat().getCityFightArmyList().size(), 1u);
    const std::string name = seat().getCityFightArmyList().front()->Name;
    player.tap(name);
    look("first-plan");
    player.tap("邻近据点");
    look("first-targets");
    player.tap("确认");
    player.tap("出征");
    player.wait(0.5);
    player.tap("即刻出征");
    ASSERT_EQ(power().getArmyList().size(), 1u);
    const CityId target = power().getArmyList().front()->AttackCity;
    ASSERT_TRUE(getCity(target));

    bool told = false;
    for (int round = 0; round < 36 && power().getAllCityCount() <= places; ++round) {
        Round().finish();
        for (auto& result : GlobalConstant::world->arrTurnResult)
            told |= result.type == 5 && result.city == target;
    }
    EXPECT_GT(power().getAllCityCount(), places);
    EXPECT_EQ(getCity(target)->InfluenceID, power().InfluenceID);
    EXPECT_TRUE(told);
    EXPECT_TRUE(getCity(orphanId)->Leader());
}
