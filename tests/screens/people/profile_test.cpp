#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "data/codes/People.h"
#include "kit/KitTest.h"
#include "kit/Loading.h"
#include "kit/Pickers.h"
#include "kit/Window.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"
#include "screens/people/InfluenceHeroWin.h"
#include "stage/Files.h"
#include "stage/Movie.h"

using namespace stage;

struct FirstStory : testing::TestWithParam<int> {
    void SetUp() override {
        std::string error;
        ASSERT_TRUE(openGame(files::programFolder() + "data/sqlite/new/E00008.sqlite", error)) << error;
    }
    void TearDown() override { closeGame(); }
    void look(const std::string& name) {
        player.wait(0.3);
        EXPECT_EQ(player.textFaults(), std::vector<std::string>()) << name;
        player.picture(name + (GetParam() == 900 ? "-16x9.png" : "-4x3.png"));
    }
    Screen screen{1600, GetParam(), Stage::Output::Offscreen};
    Driver& player = screen.player;
};
INSTANTIATE_TEST_SUITE_P(Screens, FirstStory, testing::Values(900, 1200));

TEST_P(FirstStory, everyPageOfAPersonCanBeRead) {
    const Hero& ruler = *getHero(HeroId("H1"));
    openHeroProfile(story().getHeroList(ruler.InfluenceID), ruler);
    look("profile");
    for (const char* page : {"技能物品", "仕途传记", "血缘氏族", "家庭成员"}) {
        player.tap(page);
        look(std::string("profile-") + page);
    }
    // Another face, one of whose layers moves.
    const std::string face = R"({"thumb":[{"type":0,"path":"asset/images/waiter.jpg"},)"
                             R"({"type":0,"path":"asset/figures/living/birds.movie"}]})";
    findWindow<InfluenceHeroWin>()->resetHeroImage(ruler.HeroID, face);
    EXPECT_EQ(ruler.ThumbPath, face);
    player.tap("个人资料");
    look("profile-moving");
    const auto& layers =
        static_cast<Container&>(*dynamic_cast<Container*>(player.find("mIcon"))->children()[0]);
    ASSERT_EQ(layers.childCount(), 2);
    EXPECT_TRUE(dynamic_cast<Movie*>(layers.children()[1].get()));
}

TEST_P(FirstStory, theDeadHaveNeitherPlaceNorPay) {
    const Hero& father = *getHero(getHero(HeroId("H311"))->ParentID);
    ASSERT_EQ(father.HealthyID, health::Dead);
    windows::open("InfluenceHeroWin", std::vector{father.HeroID}, 0);
    look("profile-dead");
    EXPECT_TRUE(player.sees("已故"));
    EXPECT_FALSE(player.sees("俸禄"));
    for (const char* button : {"mGotoPosition", "mGetPosition", "mProperty"})
        EXPECT_FALSE(dynamic_cast<Button&>(*player.find(button)).isOn()) << button;
}

TEST_P(FirstStory, theWoundedLookIt) {
    Hero& ruler = *getHero(HeroId("H1"));
    ASSERT_TRUE(ruler.setStatus(condition::Wounded));
    openHeroProfile({&ruler}, ruler);
    look("profile-wounded");
    EXPECT_TRUE(player.sees("重伤")) << "else he would seem to be a fool";
}

TEST_P(FirstStory, thePlayersPeopleAndAllOthers) {
    GlobalConstant::InfluenceID = getHero(HeroId("H1"))->InfluenceID;
    windows::open("InfluenceOfficalWin", GlobalConstant::InfluenceID);
    look("people");
    EXPECT_TRUE(player.sees("mLife"));
    story().config().NoDead = 1;
    windows::refresh();
    player.wait(0.1);
    EXPECT_FALSE(player.sees("mLife")) << "where nobody dies, nobody's years are counted";
    EXPECT_FALSE(player.sees("吕布"));
    player.tap("全部人物");
    player.tap("人物搜索");
    player.tap("txtContent");
    player.type("吕布");
    player.tap("确定");
    player.tap("吕布");
    look("people-found");
    EXPECT_TRUE(player.sees("技能物品"));
}

/// A person's page in the sample realm, opened over another window.
struct Profile : testing::Test {
    void SetUp() override {
        people = story().getCityOffical(InfluenceId("C1"), CityId("C1"));
        ASSERT_GE(people.size(), 3u);
        people.resize(3);
        openWindow<ChooseWin>("选择人物", 1);
        openHeroProfile(people, *people[0]);
    }
    RunningGame game;
    Screen screen;
    Driver& player = screen.player;
    std::vector<Hero*> people;
};

TEST_F(Profile, arrowsLeafThroughTheListAndPassOverTheDead) {
    player.tap("往上");
    EXPECT_TRUE(player.sees(people[2]->getFullName()));
    story().deleteHero(people[0]->HeroID);
    player.tap("往下");
    EXPECT_TRUE(player.sees(people[1]->getFullName()));
}

TEST_F(Profile, aMarkStaysWithThePerson) {
    player.tap("定位");
    EXPECT_TRUE(people[0]->isGetPosition());
    player.tap("定位");
    EXPECT_FALSE(people[0]->isGetPosition());
}

TEST_F(Profile, whoIsSoughtOnTheMapClearsTheScreen) {
    player.tap("寻找");
    EXPECT_TRUE(Window::open().empty());

    // On a journey there is something to say, and it stays when the windows go.
    people[1]->Position = {};
    people[1]->dealData();
    people[1]->addMoveAction(CityId("C2"), 12);
    openHeroProfile(people, *people[1]);
    player.tap("寻找");
    EXPECT_TRUE(player.sees(people[1]->getFullName() + "正在前往" + getCity(CityId("C2"))->Name +
                            "中，预计12天到达。"));
    ASSERT_EQ(Window::open().size(), 1u);
    player.tap("正在前往");

    // Nobody knows where he is: everything stays.
    people[1]->clearAction();
    openHeroProfile(people, *people[1]);
    player.tap("寻找");
    EXPECT_TRUE(player.sees("武将信息有误"));
    EXPECT_EQ(Window::open().size(), 2u);
}

TEST_F(Profile, aWindowThatMustBeAnsweredStays) {
    while (goBack()) {
    }
    auto& busy = openWindow<RunningTipsWin>();
    openHeroProfile(people, *people[0]);
    player.tap("寻找");
    EXPECT_TRUE(player.sees("陛下，请先处理眼前的事务。"));
    EXPECT_FALSE(busy.removed());
}
