#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "kit/KitTest.h"
#include "kit/Window.h"
#include "model/army/Army.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include "model/orders/ArmyOrder.h"
#include "stage/Files.h"

using namespace stage;

struct Pictures : testing::TestWithParam<int> {
    Screen screen{1600, GetParam(), Stage::Output::Offscreen};
    void SetUp() override {
        std::string error;
        ASSERT_TRUE(openGame(files::programFolder() + "data/sqlite/new/E00008.sqlite", error)) << error;
        story().setInfluenceID(InfluenceId("C16"));
        GlobalConstant::InfluenceID = InfluenceId("C16");
    }
    void TearDown() override { closeGame(); }
    template <class... A> void look(const char* name, A... arguments) {
        windows::open(name, arguments...);
        screen.player.wait(0.4);
        EXPECT_EQ(screen.player.textFaults(), std::vector<std::string>()) << name;
        screen.player.picture(std::string(name) + (GetParam() == 900 ? "-16x9.png" : "-4x3.png"));
        while (!Window::open().empty()) Window::open().back()->close(), screen.player.wait(0.1);
    }
};
INSTANTIATE_TEST_SUITE_P(Screens, Pictures, testing::Values(900, 1200));

TEST_P(Pictures, all) {
    const CityId home = getInfluence(InfluenceId("C16"))->Leader()->Position;
    for (const char* name : {"InfluenceAddArmyWin", "InfluenceArmyListWin", "InfluenceArmyRecruitWin", "CityHRLeaderWin",
                             "CityAffairManageWin", "CityHREmployWin", "CityHRMoveHeroWin", "CityImmigrantWin"})
        if (windows::exists(name)) look(name, home);
    Army* army = ArmyOrder::proposal(*getCity(home)).carryOut();
    ASSERT_TRUE(army);
    look("InfluenceArmyListWin", home);
    look("InfluenceArmyPlanWin", army->ArmyID);
    look("InfluenceArmyEditActionWin", army->ArmyID);
    look("ArmyPositionListWin", std::vector<ArmyId>{army->ArmyID, story().getAllArmyList().front()->ArmyID});
}
