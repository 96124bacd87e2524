#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "data/codes/People.h"
#include "kit/Choose.h"
#include "kit/Window.h"
#include "map/view/GameMap.h"
#include "model/army/Army.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include "model/orders/ArmyOrder.h"
#include "model/research/ResearchOrder.h"
#include "play/Program.h"
#include <SDL2/SDL_keycode.h>

using namespace stage;
using G = GlobalConstant;

/// What the player's hand means, on the map of the first story.
struct Hand : testing::TestWithParam<std::pair<int, int>> {
    Program program{GetParam().first, GetParam().second, GetParam().first == 1600 ? "hand-" : "hand-high-"};
    Driver& player = program.player;
    void SetUp() override { program.toMap(); }
    static City& seat() { return *getInfluence(G::InfluenceID)->Leader()->getPosition(); }
    static std::string top() { return Window::open().empty() ? "" : Window::open().back()->name; }
    Point middleOf(const char* button) {
        const Rect place = player.find(button)->boundsIn(program.stage);
        return {place.x + place.width / 2, place.y + place.height / 2};
    }
};
INSTANTIATE_TEST_SUITE_P(Screens, Hand, testing::Values(std::pair(1600, 900), std::pair(1280, 960)));

TEST_P(Hand, aDoubleClickOpensAndGivesNoOrder) {
    const int men = seat().ArmyCount, armies = int(seat().getCityFightArmyList().size());
    windows::open("CityAffairWin", seat().CityID);
    player.wait(0.5);
    player.doubleTap("组建部队");
    EXPECT_EQ(top(), "InfluenceAddArmyWin");
    EXPECT_EQ(seat().ArmyCount, men);
    EXPECT_EQ(int(seat().getCityFightArmyList().size()), armies);
    player.back(), player.back();

    program.unfoldMenu();
    const Point execute = middleOf("mDeal");
    player.doubleTap(execute);
    player.wait(0.3);
    program.look("execute", "ConfirmWin");
    EXPECT_EQ(top(), "ConfirmWin") << "the question is still to be answered";
    EXPECT_FALSE(G::myActionStatus);
    player.tap(execute);
    EXPECT_TRUE(G::myActionStatus) << "the answer lies where the hand rests";
    ASSERT_TRUE(player.waitFor("继续", 60));
}

/// What follows an order, and the question before a grave one, have to be read first.
TEST_P(Hand, twoQuickEntersGiveOneOrder) {
    auto enterTwice = [&] {
        for (int i = 0; i < 2; ++i) program.stage.keyDown(SDLK_RETURN), player.wait(0.2);
        player.wait(0.4);
    };
    City& home = seat();
    home.getInfluence()->Money = 1000000;
    windows::open("CityAffairTechnologyListWin", home.CityID);
    windows::open("CityAffairTechnologyDevelopmentWin", home.CityID,
                  ResearchOrder::proposal(home).technology);
    player.wait(0.5);
    const int known = home.TechnologyID.size();
    enterTwice();
    EXPECT_EQ(home.TechnologyID.size(), known + 1);
    while (!Window::open().empty()) Window::open().back()->close(), player.wait(0.1);

    Hero& prisoner = *getInfluence(InfluenceId("C2"))->getHeroList().back();
    prisoner.setSlave(), prisoner.Position = home.CityID, prisoner.dealData();
    windows::open("CityHRKillWin", home.CityID);
    player.wait(0.3);
    player.tap("CityHRKillWin/row0");
    player.wait(0.5);
    enterTwice();
    EXPECT_TRUE(player.sees("人死不能复生"));
    EXPECT_NE(prisoner.HealthyID, health::Dead);
    program.stage.keyDown(SDLK_RETURN);
    EXPECT_EQ(prisoner.HealthyID, health::Dead) << "a slow one is an answer like any other";
}

/// Marked places help most while a goal is chosen; books wait, and say so.
TEST_P(Hand, whileAGoalIsChosenNothingOpensUnseen) {
    windows::open("CityAffairWin", seat().CityID);
    const std::size_t before = Window::open().size();
    G::myGameMap->pickDestination({}, [](const GameMap::Destination*) {});
    player.wait(0.5);
    program.look("choosing", "mMainTool");
    for (const char* figure : {"mMoneyInfo", "mFoodInfo", "mCityInfo"}) {
        player.tap(figure);
        EXPECT_TRUE(player.sees("请先选定目的地")) << figure;
        player.back();
    }
    for (const char* book : {"军情", "簿册"}) EXPECT_THROW(player.tap(book), Driver::Stuck) << book;
    player.tap("定位");
    player.wait(0.3);
    program.look("choosing-marked", "GetPositionWin");
    player.tap("GetPositionWin/txtName");
    EXPECT_TRUE(G::myArmyMoveStatus) << "he still chooses";
    player.back();
    EXPECT_FALSE(G::myArmyMoveStatus);
    EXPECT_EQ(Window::open().size(), before);
    player.back();
    player.tap("簿册");
}

/// Who looks for somebody on the map finds his half filled form again, with what he has chosen.
TEST_P(Hand, windowsStepAsideForTheMapAndComeBack) {
    windows::open("CityAffairTrainingWin", seat().CityID);
    player.tap("CityAffairTrainingWin/mHero/row0");
    const auto offered = findWindow<ChooseWin>()->list().shown<Hero>();
    const auto row = std::ranges::find(offered, "曹纯", &Hero::getFullName) - offered.begin();
    player.doubleTap("ChooseWin/mList/row" + std::to_string(row)); // the second click takes nothing back
    player.tap("ChooseWin/mConfirm");
    ASSERT_EQ(top(), "CityAffairTrainingWin");
    EXPECT_TRUE(player.sees("曹纯"));
    player.tap("CityAffairTrainingWin/mHero/row0");
    player.tap("曹纯");
    ASSERT_EQ(top(), "InfluenceHeroWin");
    player.tap("寻找");
    player.wait(0.3);
    program.look("aside", "LookAtMapWin");
    EXPECT_FALSE(player.sees("能力修炼"));
    player.tap(Point{300, 300});
    EXPECT_TRUE(player.sees("InfluenceHeroWin"));
    player.back(), player.back();
    EXPECT_EQ(top(), "CityAffairTrainingWin");
    EXPECT_TRUE(player.sees("曹纯"));
    player.back();

    ArmyOrder raising = ArmyOrder::proposal(seat());
    ASSERT_TRUE(raising.carryOut().done);
    windows::open("ArmyMapWin", G::InfluenceID); // the list from which he came
    windows::open("InfluenceArmyEditActionWin", raising.raised);
    player.doubleTap("查看位置");
    player.wait(0.3);
    EXPECT_FALSE(player.sees("ArmyMapWin"));
    player.tap(Point{300, 300});
    EXPECT_TRUE(player.sees("ArmyMapWin"));
}
