#include "kit/Alerts.h"
#include "kit/Help.h"
#include "KitTest.h"

using namespace stage;

/// Opens the kit's windows as a player sees them, at both shapes of screen. PICTURES=folder keeps what it saw.
struct Gallery : testing::TestWithParam<int> {
    Screen screen{1600, GetParam(), Stage::Output::Offscreen};
    Driver& player = screen.player;
    void look(const std::string& name) {
        player.wait(0.3);
        EXPECT_EQ(player.textFaults(), std::vector<std::string>()) << name;
        player.picture(name + (GetParam() == 900 ? "-16x9.png" : "-4x3.png"));
    }
};
INSTANTIATE_TEST_SUITE_P(Screens, Gallery, testing::Values(900, 1200));

TEST_P(Gallery, alerts) {
    int answers = 0;
    showConfirm("春耕在即，此时征兵恐误农时。陛下当真要从长安征发三千人么？", [&] { ++answers; });
    look("confirm");
    player.tap("确定");
    EXPECT_EQ(answers, 1);
    showAlert("金钱不足。");
    look("alert");
}

TEST_P(Gallery, help) {
    showHelp(999);
    look("help");
    player.tap("返回");
    EXPECT_FALSE(findWindow<CityActionDescriptionWin>());
}
