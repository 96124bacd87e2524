#pragma once
#include "map/view/LandView.h"
#include "map/view/MainGame.h"
#include "model/world/World.h"
#include "screens/army/StoryTest.h"

/// With the map open, on which the player taps places.
struct MapTest : StoryTest {
    /// An order from a menu of the open city panel.
    void order(const char* menu, const char* entry) {
        player.tap(menu);
        player.tap(entry);
        player.wait(0.3);
    }
    /// Confirms, and hears what his officer says.
    void confirm(const char* button, const char* answer) {
        player.tap(button);
        player.wait(0.5);
        player.tap(answer);
        player.wait(0.3);
    }
    LandView& land() const { return dynamic_cast<MainGame&>(*GlobalConstant::myGameMap).land(); }
    void tapOnMap(const City& place) {
        const MapPoint centre = World::getCenterPoint(place);
        player.tap(land().marks().toStage({double(centre.x), double(centre.y)}));
        player.wait(0.5);
    }
    void openMap() {
        windows::open("MainGame");
        GlobalConstant::myGameMap->centerOn(World::getCenterPoint(seat()));
        player.wait(1);
    }
    /// Ends the turn and reads what there is to read, until the map is free again. True when this was told.
    bool endTurn(const std::string& news) {
        player.tap("mHideButton"); // the menu lies folded when a turn begins
        player.wait(0.6);
        player.tap("执行");
        player.wait(0.5);
        player.tap("确定");
        EXPECT_TRUE(player.waitFor("本旬大事", 60));
        bool told = false;
        for (int i = 0; i < 200 && !Window::open().empty(); ++i) {
            told |= player.sees(news);
            for (const char* way : {"继续", "取消", "btnClose"}) // a click anywhere ends a speech
                if (player.sees(way)) {
                    player.tap(way);
                    break;
                } else if (std::string(way) == "btnClose") player.tap(stage::Point{800, 450});
            player.wait(0.5);
        }
        EXPECT_TRUE(Window::open().empty());
        return told;
    }
};
