#include "core/GlobalConstant.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "kit/Window.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include "model/round/Round.h"
#include "model/world/Game.h"
#include "play/Program.h"
#include "stage/Files.h"

using namespace stage;
using G = GlobalConstant;

namespace {

void openFirstStory(const char* ruler) {
    std::string error;
    ASSERT_TRUE(openGame(files::programFolder() + "data/sqlite/new/E00008.sqlite", error)) << error;
    G::InfluenceID = InfluenceId("GOD");
    for (Influence* power : story().getInfluenceList())
        if (power->Leader() && power->Leader()->getFullName() == ruler) G::InfluenceID = power->InfluenceID;
    story().setInfluenceID(G::InfluenceID);
}
void playRounds(int count) {
    while (count-- > 0) Round().finish();
}

/// Whatever the bars of the map offer opens and can be read: on the first day, after one round and after two
/// years, for a ruler and for somebody who only watches.
struct Overviews : testing::TestWithParam<std::tuple<int, const char*>> {};
INSTANTIATE_TEST_SUITE_P(Realm, Overviews,
                         testing::Combine(testing::Values(0, 1, 72), testing::Values("曹操", "")));

TEST_P(Overviews, openFromTheBars) {
    const auto [rounds, ruler] = GetParam();
    Program program(1600, rounds == 1 ? 1200 : 900, "",
                    std::getenv("PICTURES") ? Stage::Output::Offscreen : Stage::Output::None);
    Driver& player = program.player;
    openFirstStory(ruler);
    playRounds(rounds);
    windows::open("MainGame");
    player.wait(1);
    for (auto* window : Window::open()) window->close();
    program.unfoldMenu();
    auto look = [&](const std::string& name) {
        player.wait(0.6);
        EXPECT_EQ(player.textFaults(Window::open().empty() ? "mMainTool" : Window::open().back()->name),
                  std::vector<std::string>())
            << name;
        player.picture("realm-" + std::to_string(rounds) + (*ruler ? "-" : "-watched-") + name + ".png");
        while (!Window::open().empty()) Window::open().back()->close();
        player.wait(0.1);
    };
    for (const char* button :
         {"mMap", "mArmy", "mInformation", "mCity", "mOffical", "mMoneyInfo", "mFoodInfo"}) {
        if (!*ruler && std::string_view(button).ends_with("Info")) continue; // no figures of his own
        player.tap(button);
        EXPECT_FALSE(Window::open().empty()) << button;
        look(button);
    }
    for (const char* book :
         {"待办事务", "在途人员", "势力物产", "宝物名录", "徭役工程", "历史事件", "货币", "功业"}) {
        player.tap("mBooks");
        player.tap(book);
        if (player.sees("请选择你所属的势力。")) { // whoever only watches has no money and no deeds
            EXPECT_FALSE(*ruler) << book;
            while (G::infoContainer->childCount()) G::infoContainer->children()[0]->remove();
            player.wait(0.1);
            continue;
        }
        EXPECT_FALSE(Window::open().empty()) << book;
        look(book);
    }
}

} // namespace
