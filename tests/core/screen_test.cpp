/*
 * Checks the size and scale that each screen mode gives the stage, how a panel too large for the
 * canvas is shrunk, and the white border of QR codes. Screen, system and mode are shared by the
 * whole program, so the order of the steps in the first test matters, between openScreen and
 * closeScreen.
 */
#include "core/Constants.h"
#include "core/GlobalConstant.h"
#include "core/Screen.h"
#include "stage/Services.h"
#include "stage/Shape.h"
#include "stage/Stage.h"
#include <gtest/gtest.h>

using G = GlobalConstant;

TEST(Screen, modesGiveTheStageItsSize) {
    stage::Stage stage(stage::Stage::Output::None, 1000, 500);
    openScreen(stage);
    // On a desktop, mode 1 takes 0.8 of the screen at 16:9: 768 gives 614 high and 1091 wide. Mode
    // 2 is 4:3 at half the height. On a phone the mode is width by height, so 1.5 makes 1620 of
    // 1080, and 0 takes the whole screen, laid on its side if need be. The scale is the width
    // divided by 2048.
    const struct {
        stage::Point screen;
        std::string os;
        double mode;
        int width, height;
        double scale;
    } cases[] = {
        {{1920, 1080}, OS_MAC, 1, 1536, 864, 0.75},
        {{1920, 1080}, OS_WINDOWS, 2, 720, 540, 0.3515625},
        {{1366, 768}, OS_MAC, 1, 1091, 614, 0.53271484375},
        {{1080, 1920}, OS_MAC, 1, 864, 486, 0.421875},
        {{2340, 1080}, OS_ANDROID, 1.5, 1620, 1080, 0.791015625},
        {{2340, 1080}, OS_IOS, 2.0, 2160, 1080, 1.0546875},
        {{1080, 2340}, OS_ANDROID, 0, 2340, 1080, 2340 / 2048.0},
    };
    for (auto& c : cases) {
        stage::platform::setScreen(c.screen);
        G::myOS = c.os;
        setScreenMode(c.mode);
        EXPECT_EQ(G::myStageWidth, c.width) << c.screen.x << " " << c.mode;
        EXPECT_EQ(G::myStageHeight, c.height) << c.screen.x << " " << c.mode;
        EXPECT_EQ(G::myScale, c.scale);
        EXPECT_EQ(G::WindowMode, c.mode);
        EXPECT_EQ(stage.stageWidth(), c.width);
    }
    // The last row's screen is still set. On a phone the big window is the whole 2340, not 0.8 of
    // it.
    G::myOS = OS_ANDROID;
    setBigWindow();
    EXPECT_EQ(G::WindowMode, 1) << "a phone has no windows";
    EXPECT_EQ(G::myStageWidth, 2340);
    G::myOS = OS_MAC;

    // The canvas is 2048 wide and 1152 high.
    stage.resize(1024, 576);
    // A panel inside the canvas stays as it is, even at 1945, which is more than 0.9 of 2048. A
    // larger one shrinks in proportion to 1843 by 1036: 4096 by 1200 is held by its width and
    // becomes 1843 by 539.9.
    const struct {
        double width, height, fittedWidth, fittedHeight;
    } sizes[] = {{1945, 1000, 1945, 1000},
                 {2252.8, 1000, 1843, 818.1},
                 {1000, 2304, 449.7, 1036},
                 {4096, 1200, 1843, 539.9}};
    for (auto& c : sizes) {
        auto& panel = stage.add<stage::Shape>();
        panel.rect({0, 0, c.width, c.height}, {});
        fixWindow(&panel, 0.9);
        EXPECT_NEAR(panel.width(), c.fittedWidth, 0.1);
        EXPECT_NEAR(panel.height(), c.fittedHeight, 0.1);
    }
    closeScreen();
}

TEST(Screen, qrCodesKeepTheirMargin) {
    EXPECT_FALSE(makeQRCode("", 600));
    EXPECT_FALSE(makeQRCode("text", 0));
    auto code = makeQRCode("https://example.org/verify?id=1", 600);
    ASSERT_TRUE(code);
    EXPECT_LE(code->width(), 600);
    EXPECT_GT(code->width(), 500);
    // Walks down the diagonal from the corner to the first pixel that isn't white. A blank picture
    // would run past 500 and fail below.
    int margin = 0;
    while (margin < code->width() && code->pixel(margin, margin) == 0xffffffff) ++margin;
    EXPECT_GE(margin, 10);
    EXPECT_LT(margin, 120) << "there is a code in it";
}
