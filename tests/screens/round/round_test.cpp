#include "core/Member.h"
#include "core/Random.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "kit/Alerts.h"
#include "kit/KitTest.h"
#include "map/view/GameMap.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include "model/world/World.h"
#include "screens/round/ReportQueue.h"
#include "stage/Files.h"

using namespace stage;
using G = GlobalConstant;

/// Remembers what it was asked to show, and takes the time it was given.
struct Watcher : GameMap {
    int days = 0;
    bool running = false, shown = true;
    double seconds = 0;
    std::optional<CityId> center;
    Watcher() { G::myGameMap = this; }
    ~Watcher() override { G::myGameMap = nullptr; }
    void centerOn(MapPoint) override {}
    void centerOn(CityId city) override { center = city; }
    void centerOn(ArmyId) override {}
    void pickDestination(const Picking&, std::function<void(const Destination*)>) override {}
    void play(std::vector<Happening>, double time, std::function<void()> done) override {
        ++days, seconds += time;
        Clock::main().after(time * 1000, done);
    }
    void refresh() override {}
    void setRunning(bool on) override { running = on; }
    void setShown(bool on) override { shown = on; }
    void setBarsShown(bool) override {}
};

struct Windows : testing::TestWithParam<int> {
    Member options;
    RunningGame game;
    Screen screen{1600, GetParam(), Stage::Output::Offscreen};
    Driver& player = screen.player;
    World& world = *G::world;
    Windows() {
        options.clearData();
        options.AutoSave = 0;
        G::myActionStatus = false;
        startKit();
    }
    void look(const std::string& name) {
        EXPECT_EQ(player.textFaults(), std::vector<std::string>());
        player.picture(name + (GetParam() == 900 ? "-16x9.png" : "-4x3.png"));
    }
};
INSTANTIATE_TEST_SUITE_P(Screens, Windows, testing::Values(900, 1200));

TEST_P(Windows, aRoundGoesFromTheCommandToTheNextOne) {
    Watcher map;
    const int round = story().nGameRounds;
    const double begun = Clock::main().now();
    windows::open("StartActionWin");
    EXPECT_TRUE(G::myActionStatus);
    player.wait(0.6);
    player.picture("start.png");
    ASSERT_TRUE(player.waitFor("第五日", 12));
    EXPECT_TRUE(map.running);
    look("running");
    ASSERT_TRUE(player.waitFor("本旬大事", 12));
    EXPECT_LT(Clock::main().now() - begun, 12000);
    EXPECT_EQ(map.days, 10);
    EXPECT_FALSE(map.running);
    EXPECT_EQ(story().nGameRounds, round + 1);
    player.wait(0.6);
    look("end");
    for (int i = 0; i < 50 && !Window::open().empty(); ++i) Window::open().back()->close(), player.wait(0.1);
    EXPECT_FALSE(G::myActionStatus);
    EXPECT_EQ(screen.stage.frameRate, 24);
}
