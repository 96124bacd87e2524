#include "core/WindowTable.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "kit/Beginning.h"
#include "kit/KitTest.h"
#include "kit/Window.h"
#include "map/view/CityItem.h"
#include "map/view/LandView.h"
#include "map/view/MainGame.h"
#include "model/city/City.h"
#include "model/influence/Influence.h"
#include "model/world/Game.h"
#include "model/world/World.h"
#include "stage/Files.h"
#include <cmath>

using namespace stage;
using G = GlobalConstant;

/// What a tapped place would open; the real panels stand on a higher floor.
struct PanelStandIn : ::Window {
    inline static CityId opened;
    explicit PanelStandIn(CityId city) : ::Window("AlertWin") { opened = city; }
};
static const WindowEntry<PanelStandIn, CityId> standIn("CityAffairWin");

/// The first story, newly begun, on its map.
struct Play {
    Screen screen;
    Driver& player = screen.player;
    Play(int width, int height)
        : screen(width, height, std::getenv("PICTURES") ? Stage::Output::Offscreen : Stage::Output::None) {
        std::string error;
        EXPECT_TRUE(openGame(files::programFolder() + "data/sqlite/new/E00008.sqlite", error)) << error;
        G::isNewGame = true;
        windows::open("MainGame");
        player.wait(1);
    }
    ~Play() { resetGame(); }
    LandView& land() { return dynamic_cast<MainGame*>(G::myGameMap)->land(); }
};

static double apart(Point a, Point b) { return std::hypot(a.x - b.x, a.y - b.y); }

TEST(Map, opensScrollsZoomsAndOpensPlaces) {
    for (auto [width, height] : {std::pair{1920, 1080}, {1600, 1200}}) {
        Play play(width, height);
        const std::string form = width == 1920 ? "wide" : "narrow";
        const Point middle{width / 2.0, height / 2.0};
        play.player.picture("map-" + form + ".png");
        EXPECT_EQ(play.player.textFaults("mMainTool"), std::vector<std::string>());

        // A new game begins before the ruler's own gate.
        const Point home = play.land().center();
        CityItem* seat = nullptr;
        for (City& city : story().tCity)
            if (city.isOfPlayer() && apart(play.land().getCityItem(city.CityID)->getCenterPoint(), home) < 5)
                seat = play.land().getCityItem(city.CityID);
        ASSERT_TRUE(seat);
        play.player.tap(middle);
        EXPECT_EQ(PanelStandIn::opened, seat->nCityID);
        play.player.back(); // closes it

        // What is dragged follows the pointer; thrown, it runs on a little and stops.
        play.player.drag(middle, middle - Point{300, 120}, 0.4);
        play.player.wait(1.5);
        const Point after = play.land().center();
        EXPECT_GE(after.x - home.x, 290 * 2048.0 / width / play.land().zoom());
        EXPECT_EQ(::Window::open().size(), 0u) << "a drag is no tap";
        play.player.wait(0.5);
        EXPECT_EQ(play.land().center(), after);

        // The wheel keeps what lies under the pointer.
        const Point pointer{width * 0.3, height * 0.6}, under = play.land().toMap(pointer);
        for (int notches : {20, -40, 3}) {
            play.screen.stage.wheel(pointer, notches);
            EXPECT_LT(apart(play.land().toMap(pointer), under), 3) << notches;
            play.player.wait(0.1);
            play.player.picture("map-" + form + "-" + std::to_string(notches) + ".png");
        }
        play.land().lookAt({-5000, 1e6});
        EXPECT_GE(play.land().seen().x, -1) << "beyond the edge there is nothing";
        EXPECT_LE(play.land().seen().bottom(), play.land().size().y + 1);
    }
}
