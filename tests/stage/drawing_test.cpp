#include "stage/Picture.h"
#include "stage/Shape.h"
#include "stage/Stage.h"
#include "stage/Text.h"
#include "stage/Textures.h"
#include "stage/Widgets.h"
#include <gtest/gtest.h>

using namespace stage;

/// Each case draws a few things on black and looks at telling pixels.
struct DrawingTest : testing::Test {
    DrawingTest() { stage.background = 0; }
    Stage stage{Stage::Output::Offscreen, 200, 200};
    ImagePtr grey = std::make_shared<Image>(10, 10, 0xff808080);
    Picture& square(Container& in, double x, double y, double size) {
        Picture& made = in.add<Picture>(grey);
        made.moveTo(x, y);
        made.setScale(size / 10);
        return made;
    }
    void expect(std::initializer_list<std::tuple<int, int, Color>> pixels, const char* what) {
        auto seen = stage.capture();
        for (auto [x, y, color] : pixels) {
            Color found = seen->pixel(x, y) & 0xffffff;
            for (int shift : {16, 8, 0})
                EXPECT_NEAR(int(found >> shift & 255), int(color >> shift & 255), 3)
                    << what << " at " << x << ", " << y << ": " << std::hex << found;
        }
        stage.clear();
    }
};

TEST_F(DrawingTest, tintsAndOpacity) {
    square(stage, 0, 0, 20);
    square(stage, 20, 0, 20).color = ColorTransform{.redOffset = 50, .blueOffset = -200};
    square(stage, 40, 0, 20).color = ColorTransform::solid(0x336699);
    square(stage, 60, 0, 20).alpha = 0.5;
    Container& faint = stage.add<Container>();
    faint.alpha = 0.5;
    faint.color = ColorTransform{.green = 0, .redOffset = 100};
    square(faint, 80, 0, 20).color = ColorTransform::solid(0x40ff40); // its own tint first, then the group's
    faint.add<Shape>().rect({100, 0, 20, 20}, {.fill = 0x40ff40});
    square(stage, 120, 0, 20).filter = ColorMatrix::brightness(-100);
    Container& filtered = stage.add<Container>();
    filtered.filter = ColorMatrix::saturation(-100);
    filtered.color = ColorTransform::solid(0xff0000);
    square(filtered, 140, 0, 20);
    expect({{10, 10, 0x808080},
            {30, 10, 0xb28000},
            {50, 10, 0x336699},
            {70, 10, 0x404040},
            {90, 10, 0x520020},
            {110, 10, 0x520020},
            {130, 10, 0},
            {150, 10, 0x4e4e4e},
            {170, 10, 0}},
           "tint");
}

TEST_F(DrawingTest, aStretchedPictureIsSmoothUnlessThePlayerWantsItHard) {
    auto two = std::make_shared<Image>(2, 1, 0xff000000);
    two->setPixel(1, 0, 0xffffffff);
    for (auto [smooth, left, right] : {std::tuple(true, 0x666666, 0x999999), {false, 0, 0xffffff}}) {
        Textures::smooth = smooth;
        stage.add<Picture>(two).size = {100, 100};
        expect({{45, 50, left}, {55, 50, right}}, smooth ? "smooth" : "hard");
    }
    Textures::smooth = true;
}

TEST_F(DrawingTest, aPanelLargerThanAPictureCanBeDoesNoHarm) {
    stage.add<Panel>().setSize({100, 100'000});
    square(stage, 150, 0, 20);
    expect({{160, 10, 0x808080}}, "beside it");
}

TEST_F(DrawingTest, placeAndEdges) {
    Container& outer = stage.add<Container>();
    outer.moveTo(100, 100), outer.rotation = 90, outer.setScale(2);
    square(outer, 0, 0, 20); // covers 60..100 by 100..140
    square(outer, 1000, 0, 20);
    expect({{62, 102, 0x808080}, {98, 138, 0x808080}, {58, 120, 0}, {102, 120, 0}, {80, 98, 0}, {80, 142, 0}},
           "turned");

    Container& window = stage.add<Container>();
    window.clip = Rect{0, 0, 50, 50};
    square(window, 20, 20, 100);
    Picture& masked = square(stage, 100, 0, 100);
    Shape& disc = stage.add<Shape>().ellipse({100, 0, 100, 100}, {.fill = 0xffffff});
    masked.setMask(&disc);
    masked.alpha = 0.5;
    Picture& cut = square(stage, 0, 100, 100);
    Shape& hole = stage.add<Shape>().rect({0, 0, 10, 100}, {.fill = 0});
    hole.moveTo(50, 100);
    cut.setMask(&hole);
    expect({{10, 30, 0},
            {30, 30, 0x808080},
            {52, 30, 0},
            {30, 52, 0},
            {150, 50, 0x404040},
            {104, 4, 0},
            {196, 96, 0},
            {48, 150, 0},
            {55, 150, 0x808080},
            {62, 150, 0}},
           "clip and mask");

    // A frame keeps its corners and stretches its middle.
    auto frame = std::make_shared<Image>(12, 12, 0xffff0000);
    for (int y = 4; y < 8; ++y)
        for (int x = 4; x < 8; ++x) frame->setPixel(x, y, 0xff0000ff);
    Picture& panel = stage.add<Picture>(frame);
    panel.slices = Rect{4, 4, 4, 4}, panel.size = {100, 60};
    expect({{2, 30, 0xff0000}, {7, 30, 0x0000ff}, {92, 52, 0x0000ff}, {98, 30, 0xff0000}, {101, 30, 0}},
           "frame");
}

TEST_F(DrawingTest, shapes) {
    Shape& shape = stage.add<Shape>();
    shape.rect({10, 10, 80, 40}, {.fill = 0xff0000, .line = 0x00ff00, .lineWidth = 4, .fillBottom = 0x0000ff},
               15);
    shape.polygon({{10, 100}, {90, 100}, {90, 180}, {50, 120}, {10, 180}},
                  {.fill = 0xffffff}); // with a bay below
    shape.line({{110, 100}, {190, 180}}, {.line = 0xffff00, .lineWidth = 6});
    shape.rect({110.4, 10.4, 20, 20}, {.line = 0xffffff}); // a hairline stays one sharp pixel
    expect({{12, 12, 0},
            {50, 14, 0xe2001d},
            {50, 46, 0x1600e9},
            {50, 10, 0x00ff00},
            {50, 49, 0x00ff00},
            {50, 110, 0xffffff},
            {50, 140, 0},
            {14, 160, 0xffffff},
            {86, 160, 0xffffff},
            {150, 140, 0xffff00},
            {150, 150, 0},
            {120, 10, 0xffffff},
            {120, 9, 0},
            {120, 11, 0}},
           "shape");
}

TEST_F(DrawingTest, anObjectBecomesAPicture) {
    Container group;
    square(group, 0, 0, 20).alpha = 0.5;
    auto made = stage.capture(group, 40, 40, Matrix{2, 0, 0, 2, 10, 10});
    EXPECT_EQ(made->pixel(5, 5), 0u);
    EXPECT_EQ(made->pixel(30, 30), 0x80808080u) << "colour and opacity stay apart";
    Stage silent(Stage::Output::None, 10, 10);
    EXPECT_EQ(silent.capture(group, 40, 40, Matrix{2, 0, 0, 2, 10, 10})->pixel(30, 30), 0x80808080u);
}

TEST_F(DrawingTest, textIsDrawnWhereItStands) {
    auto& text =
        stage.add<TextField>("", TextFormat{.color = 0xffffff, .size = 40, .align = Align::Center}, 200);
    text.setMarkup("<font color='#ff0000'>口</font>");
    auto seen = stage.capture();
    int red = 0, other = 0, left = 200, right = 0;
    for (int y = 0; y < 200; ++y)
        for (int x = 0; x < 200; ++x) {
            Color color = seen->pixel(x, y) & 0xffffff;
            if (!color) continue;
            (color & 0xffff ? other : red) += 1;
            left = std::min(left, x), right = std::max(right, x);
        }
    EXPECT_GT(red, 100);
    EXPECT_EQ(other, 0);
    EXPECT_NEAR((left + right) / 2.0, 100, 3);
}
