#include "CourtScreen.h"
#include "data/codes/Places.h"
#include "data/codes/Powers.h"
#include "kit/SortedList.h"
#include "model/army/Army.h"
#include "model/court/CourtActions.h"
#include "model/orders/ArmyOrder.h"
#include "model/round/Round.h"

using namespace stage;

struct Court : CourtScreen {};
INSTANTIATE_TEST_SUITE_P(Screens, Court, testing::Values(900, 1200));

TEST_P(Court, aMeetingFromTheCityToTheLastReport) {
    ArmyOrder raise = ArmyOrder::proposal(*seat);
    ASSERT_TRUE(raise.carryOut().done);
    Hero& spy = *seat->getCityOfficalWithoutLeader().front();
    spy.FuBing = spy.TanSuo = 1;

    windows::open("CityAffairWin", seat->CityID);
    int taps = 0;
    for (const char* button :
         {"宫廷内务", "朝堂议政", "全部", "mConfirm", "工部长史", "组织垦荒", "mConfirm"}) {
        player.tap(button), ++taps;
        player.wait(0.2);
        if (taps == 3) look("court-select");
        if (taps == 4) look("court-hall");
        if (taps == 5) look("court-menu");
    }
    EXPECT_EQ(taps, 7);
    hear("天后耕地+");

    // Two governors plead; one is heard.
    std::vector<City*> stricken = Meeting::held()->places();
    std::erase_if(stricken, [](const City* city) { return city->Leader()->isAction; });
    ASSERT_GE(stricken.size(), 2u);
    for (City* city : {stricken[0], stricken[1]}) city->EventID = state::Plague, city->dealData();
    player.tap("卿家启奏");
    look("court-plea");
    player.tap("确定");
    look("court-grant");
    player.tap("mConfirm");
    hear("措施已执行");
    player.tap("卿家启奏");
    player.tap("取消");
    hear("眼下财务紧缺");

    seat->setNextNeed(); // as if it had risen before
    seat->ExtraContent.need->push_back({"青砖", 1e9});
    struct Given {
        const char *ministry, *order, *answer;
    };
    for (auto& [ministry, order, answer] : {Given{"兵部长史", "刺探敌情", "刺探敌情，并将于"},
                                            {"工部长史", "加强生产", "天内增产"},
                                            {"工部长史", "改进商品", "后改进当地商品价格"},
                                            {"工部长史", "物资调配", "陛下，"},
                                            {"户部长史", "清点民户", "天后人口+"},
                                            {"礼部长史", "教导子弟", "教导下，学有所成"},
                                            {"礼部长史", "育民兴教", "90天后完成育民兴教"},
                                            {"兵部长史", "训练部队", "30天后完成部队训练"}}) {
        player.tap(ministry);
        player.tap(order);
        look(std::string("court-") + order);
        for (const char* choice : {"mHero", "mTarget"}) { // each picker says what everybody would bring
            player.tap(choice);
            look(std::string("court-") + order + "-" + choice);
            goBack();
            player.wait(0.1);
        }
        player.tap("mConfirm");
        hear(answer);
    }
    goBack();
    EXPECT_TRUE(Meeting::held()) << "only its own button ends it";
    player.tap("朝会结束");
    EXPECT_FALSE(Meeting::held());
    EXPECT_TRUE(power->Leader()->isAction);
    for (Hero* hero : Meeting::invited(*seat)) EXPECT_TRUE(hero->isAction) << hero->getFullName();

    std::string told;
    for (int round = 0; round < 9; ++round) {
        Round().finish();
        for (auto& line : GlobalConstant::world->reports<TurnResult>()) told += line.content + "\n";
        for (auto& page : GlobalConstant::world->reports<Notice>()) told += page.title + page.content + "\n";
    }
    for (const char* result : {"组织垦荒，耕地+", "清点民户，人口+", "改进商品，当地价格提高", "完成育民兴教",
                               "的刺探敌情已完成", "完成部队训练"})
        EXPECT_NE(told.find(result), std::string::npos) << result;
    EXPECT_TRUE(running<Boost>().empty());
}

/// A village chief with one man, a court of fifteen, and an emperor with more guests than seats.
TEST_P(Court, theHallFitsTheCourt) {
    for (Hero* hero : story().getAllSimpleHero())
        if (power->getOffical().size() < 40) hero->setOffical(power->InfluenceID, seat->CityID);
    struct Size {
        LevelId level;
        RankId rank;
        int guests;
    };
    for (auto& [level, rank, guests] : {Size{level::One, rank::Chief, 1},
                                        {level::Four, rank::Governor, 15},
                                        {level::Capital, rank::Emperor, 40}}) {
        seat->LevelID = level, power->StyleID = rank, power->Famous = 4000;
        std::vector<HeroId> all;
        for (const Hero* hero : power->getOffical())
            if (int(all.size()) < guests) all.push_back(hero->HeroID);
        ASSERT_EQ(int(all.size()), guests);
        power->Leader()->isAction = 0;
        ASSERT_EQ(Meeting::begin(seat->CityID, all).words, "");
        windows::open("InfluenceMeetingWin");
        look("hall-" + std::to_string(guests));
        player.tap("朝会结束");
    }
}

TEST_P(Court, oneTapFillsTheHallWithGovernorsFirst) {
    power->Famous = 0;
    const auto invited = Meeting::invited(*seat);
    const std::string room = std::to_string(Meeting::quota(*seat));
    ASSERT_LT(Meeting::quota(*seat), int(invited.size()));
    windows::open("InfluenceMeetingSelectWin", seat->CityID);
    player.wait(0.2);
    const Heroes others(invited.end() - Meeting::quota(*seat), invited.end());
    dynamic_cast<SortedList&>(*player.find("mList")).setChosen(others); // a full hall, of whoever there was
    player.tap("全部");
    EXPECT_TRUE(player.sees(room + " / " + room));
    player.tap("mConfirm");
    player.wait(0.2);
    ASSERT_TRUE(Meeting::held());
    for (const Hero* hero : invited)
        EXPECT_TRUE(!hero->isCityLeader() || std::ranges::count(Meeting::held()->attendees, hero->HeroID));
}

/// Nobody else calls an official his right hand.
TEST_P(Court, theRulerSpeaksForHimselfWhereHeDecides) {
    City* abroad = nullptr;
    for (City* one : power->getCityList(PlaceKind::AnyCity))
        if (one != seat) abroad = one;
    ASSERT_TRUE(abroad);
    abroad->CultureID = culture::Nomad, abroad->dealData();
    holdCourt();
    order("礼部长史", "施恩故土");
    player.tap("mConfirm");
    player.wait(0.2);
    ASSERT_TRUE(player.sees("爱卿乃吾之左膀右臂"));
    EXPECT_TRUE(findWindow<AlertWin>()->find<stage::TextField>("mRole")->text().ends_with(
        power->Leader()->getFullName()));
}
