#include "core/Text.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "kit/KitTest.h"
#include "kit/Window.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include "stage/Files.h"

using namespace stage;

/// The first story, played by one of its small powers.
struct FirstStory : testing::TestWithParam<int> {
    void SetUp() override {
        std::string error;
        ASSERT_TRUE(openGame(files::programFolder() + "data/sqlite/new/E00008.sqlite", error)) << error;
        for (Influence* one : story().getInfluenceList())
            if (one->Selectable && one->getCityList(2).size() >= 2 && one->getCityList(2).size() <= 4) power = one;
        ASSERT_TRUE(power);
        GlobalConstant::InfluenceID = power->InfluenceID;
        story().setInfluenceID(power->InfluenceID);
    }
    void TearDown() override { closeGame(); }
    void look(const std::string& name) {
        player.wait(0.3);
        EXPECT_EQ(player.textFaults(), std::vector<std::string>()) << name;
        player.picture(name + (GetParam() == 900 ? "-16x9.png" : "-4x3.png"));
    }
    Influence* power = nullptr;
    Screen screen{1600, GetParam(), Stage::Output::Offscreen};
    Driver& player = screen.player;
};
INSTANTIATE_TEST_SUITE_P(Screens, FirstStory, testing::Values(900, 1200));

TEST_P(FirstStory, pictures) {
    City* city = power->getCityList(2).front();
    windows::open("CityAffairWin", city->CityID);
    look("city");
    for (const char* page : {"城市文明", "特产", "综合实力"}) {
        player.tap(page);
        look(std::string("city-") + page);
    }
    player.tap("军事战略");
    look("city-menu");
    player.tap("btnClose");
    for (City* other : story().getNormalCityList2())
        if (other->InfluenceID && !other->isOfPlayer()) {
            windows::open("CityAffairWin", other->CityID);
            look("city-foreign");
            player.tap("人事任命");
            player.tap("本城人物");
            look("persons");
            player.tap("mCancel");
            player.tap("详情");
            look("city-details");
            player.tap("民户构成");
            look("households");
            player.back(), player.back(), player.back();
            break;
        }
    std::set<std::string> seen;
    for (auto [kind, window] : {std::pair(31, "CountryAffairWin"), {51, "PortAffairWin"}, {50, "PassAffairWin"}, {10, "OreAffairWin"}, {34, "ViewAffairWin"}})
        for (City* other : story().getCityByCityLook(kind)) {
            other->InfluenceID = power->InfluenceID;
            other->dealData();
            windows::open(window, other->CityID);
            look(window);
            player.tap("btnClose");
            break;
        }
}
