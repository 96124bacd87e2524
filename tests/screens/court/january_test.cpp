#include "data/StoryInfo.h"
#include "model/round/Round.h"
#include "model/world/World.h"
#include "screens/army/MapTest.h"

struct January : MapTest {
    void holdCourt() {
        tapOnMap(seat());
        order("宫廷内务", "朝堂议政");
        player.tap("全部");
        player.tap("mConfirm");
        player.wait(0.3);
    }
    void endCourt() {
        player.tap("朝会结束");
        player.wait(0.3);
        closeAll(); // the city panel lies below
    }
    /// What he wants most of, on the keypad.
    void most() {
        player.tap("mAmount");
        player.wait(0.2);
        player.tap("最大");
        player.tap("mConfirm");
        player.wait(0.2);
    }
    void decree(const char* ministry, const char* item, bool withAmount, const char* answer) {
        order(ministry, item);
        if (withAmount) most();
        look(std::string("january-") + item);
        confirm("mConfirm", answer);
    }
};
INSTANTIATE_TEST_SUITE_P(Screens, January, testing::Values(900));

/// 曹操 borrows, grants, taxes and supervises; an army takes an old tomb. In February he has it opened, and
/// by the next New Year everybody has reported.
TEST_P(January, isWhenTheCourtOrdersTheYearsBusiness) {
    play("C1");
    openMap();
    GlobalConstant::world->setAILevel(1); // nobody takes the tomb from him
    const Influence& power = this->power();
    City& tomb = *getCity(CityId("C117"));
    ASSERT_FALSE(tomb.InfluenceID) << "it stands empty";

    holdCourt();
    const int money = power.Money;
    order("户部长史", "募集钱粮");
    player.tap("募集金钱");
    player.wait(0.2);
    most();
    look("january-loan");
    confirm("mConfirm", "已募集到金钱");
    EXPECT_GT(power.Money, money);
    decree("户部长史", "官库拨款", true, "臣，必完成任务。");
    order("吏部长史", "关港税赋"); // neither pays today; who wants it all the same chooses himself
    look("january-关港税赋");
    EXPECT_TRUE(player.sees("税款都不抵费用"));
    player.tap("取消");
    player.wait(0.2);
    order("吏部长史", "官营监督");
    player.tap("mPlace");
    player.wait(0.2);
    player.tap("兖州");
    player.tap("mConfirm");
    player.wait(0.2);
    look("january-官营监督");
    confirm("mConfirm", "臣，必完成任务。");
    endCourt();

    // A new army; the one in 雍丘 would have to pass the walls of 相县.
    GlobalConstant::myGameMap->centerOn(World::getCenterPoint(seat()));
    player.wait(0.5);
    tapOnMap(seat());
    order("军事战略", "派兵出战");
    player.tap("组建部队");
    player.wait(0.3);
    confirm("组建", "听候号令");
    GlobalConstant::myGameMap->centerOn(World::getCenterPoint(tomb));
    player.wait(0.5);
    tapOnMap(tomb);
    for (const char* question : {"至留侯祠约", "是否攻击"}) {
        EXPECT_TRUE(player.sees(question));
        player.tap("确定");
        player.wait(0.5);
    }
    look("january-march");
    player.tap("出征");
    player.wait(0.5);
    closeAll();
    endTurn("");
    EXPECT_EQ(tomb.InfluenceID, power.InfluenceID) << "within ten days";
    endTurn("");
    EXPECT_TRUE(endTurn("官库拨款期满"));

    holdCourt();
    decree("兵部长史", "盗墓摸金", true, "臣，必完成任务。");
    order("工部长史", "锻造兵器");
    player.tap("mArmyStyle2");
    player.wait(0.3);
    player.tap("刀盾兵");
    player.tap("mAmount");
    for (const char* key : {"mKey1", "mKey0", "mKey0", "mKey0", "mKey0"}) player.tap(key);
    player.tap("mConfirm"); // of the keypad
    player.wait(0.2);
    look("january-body");
    player.tap("mConfirm");
    player.wait(0.3);
    look("january-锻造兵器");
    confirm("mConfirm", "臣，必完成任务。");
    endCourt();
    EXPECT_TRUE(endTurn("从留侯祠挖掘金钱"));

    std::string told;
    while (story().nGameMonth || story().nGameRound) {
        Round().finish();
        for (auto& line : GlobalConstant::world->reports<TurnResult>()) told += line.content + "\n";
    }
    for (const char* report : {"募集的金钱已全部还清", "官营监督期满", "锻造兵器完成"})
        EXPECT_NE(told.find(report), std::string::npos) << report;
}
