#include "core/Text.h"
#include "data/Lookup.h"
#include "data/PlaceKinds.h"
#include "data/StoryInfo.h"
#include "kit/Window.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include "model/world/Stories.h"
#include "play/Program.h"
#include "screens/city/PlaceOrders.h"

using namespace stage;

/// 曹操 has a place of each kind, with people and money in all of them.
struct Panels : testing::Test {
    Program program{1600, 900, "", std::getenv("PICTURES") ? Stage::Output::Offscreen : Stage::Output::None};
    Driver& player = program.player;
    Influence* power = nullptr;
    void SetUp() override {
        openStory("C1");
        power = getInfluence(GlobalConstant::InfluenceID);
        power->Money = power->Food = 9000000;
        power->dealData();
    }
    City& take(int kind) {
        City* place = nullptr;
        for (City* one : story().getCityByCityLook(kind))
            if (!place || one->isOfPlayer()) place = one;
        if (!place->isOfPlayer()) {
            place->InfluenceID = power->InfluenceID, place->LeaderID.clear();
            place->dealData();
        }
        int sent = 0;
        for (Hero* one : power->getHeroList())
            if (one->IdentityID == IdentityId("I2") && !one->isArmyJob() && !one->isCityLeader() &&
                ++sent <= 2)
                one->Position = place->CityID, one->setHeroAction(false), one->dealData();
        return *place;
    }
    std::vector<MenuEntry> entriesOf(const City& place) {
        std::vector<MenuEntry> all;
        auto* row = dynamic_cast<Container*>(player.find("mOrders"));
        if (!row) return all;
        for (auto& child : row->children())
            if (auto* button = dynamic_cast<Button*>(child.get())) {
                const auto menu = placeMenu(button->text(), place);
                if (menu.empty()) all.push_back(placeOrder(button->text(), place));
                else all.insert(all.end(), menu.begin(), menu.end());
            }
        return all;
    }
};

TEST_F(Panels, everyEntryOpensOrSaysWhyNot) {
    std::set<std::string> seen; // a window looks the same in every place
    int opened = 0, off = 0;
    for (auto [kind, panel] : {std::pair(+PlaceKind::AnyCity, "CityAffairWin"),
                               {PlaceKind::Village, "CountryAffairWin"},
                               {PlaceKind::Town, "FortressAffairWin"},
                               {PlaceKind::Port, "PortAffairWin"},
                               {PlaceKind::Pass, "PassAffairWin"},
                               {PlaceKind::TrainingGround, "TrainingAffairWin"},
                               {PlaceKind::Mine, "OreAffairWin"},
                               {PlaceKind::ScenicPlace, "ViewAffairWin"}}) {
        City& place = take(kind);
        windows::open(panel, place.CityID);
        player.wait(0.3);
        const auto entries = entriesOf(place);
        EXPECT_GE(entries.size(), 8u) << panel;
        const std::size_t below = Window::open().size();
        for (const MenuEntry& entry : entries) {
            const std::string where = std::string(panel) + " " + entry.text;
            if (!entry.refusal.empty()) {
                ++off;
                EXPECT_NE(entry.refusal, "尚未开放") << where << " leads nowhere";
                continue;
            }
            entry.action();
            player.wait(0.05);
            EXPECT_GT(Window::open().size(), below) << where << " opens nothing";
            if (entry.text == "关内探索") {
                EXPECT_TRUE(player.sees(place.Name + " · 关内探索"));
            }
            if (seen.insert(entry.text).second) {
                player.wait(0.2);
                EXPECT_EQ(player.textFaults(Window::open().back()->name), std::vector<std::string>())
                    << where;
                player.picture(where + ".png");
            }
            while (Window::open().size() > below) Window::open().back()->close();
            ++opened;
        }
        while (!Window::open().empty()) Window::open().back()->close();
    }
    EXPECT_GT(opened, 3 * off) << off << " are off, though there is money, and people who have time";
}

/// A lord of one town has his court there, and sends envoys from it.
TEST(LordsWithoutACity, holdCourtWhereTheyLive) {
    Program program{1600, 900, "lord-",
                    std::getenv("PICTURES") ? Stage::Output::Offscreen : Stage::Output::None};
    program.toMap("C44"); // 宋建
    Driver& player = program.player;
    const City& town = *getInfluence(InfluenceId("C44"))->Leader()->getPosition();
    ASSERT_FALSE(town.isMatchCityLook(PlaceKind::AnyCity));
    windows::open("FortressAffairWin", town.CityID);
    player.wait(0.5);
    program.look("town", Window::open().back()->name);
    player.tap("宫廷内务");
    player.wait(0.3);
    player.picture("lord-court.png");
    player.back();
    player.tap("外交贸易");
    player.wait(0.3);
    player.picture("lord-envoys.png");
    player.tap("派遣使者");
    player.wait(0.3);
    program.look("embassy", Window::open().back()->name);
    player.tap("确认");
    player.wait(0.3);
    EXPECT_TRUE(player.sees("臣立即出发")) << "he sets out";
}
