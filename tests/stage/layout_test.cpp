/*
 * Builds layouts from short texts and compares where the parts end up with positions worked out by
 * hand. The text goes through parseLayout and buildLayout onto a Stage without output, and at then
 * measures a part relative to the root. Later changes take effect at the next tick or through
 * arrange. Mistakes in a layout end the program with a message, while a bad movie in the same
 * format just fails to load.
 */
#include "TempFolder.h"
#include "stage/Layout.h"
#include "stage/Movie.h"
#include "stage/Stage.h"
#include "stage/Widgets.h"
#include <gtest/gtest.h>

using namespace stage;

class Layout : public testing::Test {
  protected:
    Stage stage{Stage::Output::None, 2048, 1152};
    // Belongs to the stage and is valid only until the next build, which clears it.
    Box* root = nullptr;

    Box& build(const std::string& text) {
        stage.clear();
        root = &dynamic_cast<Box&>(buildLayout(stage, parseLayout(text, "test"), "test"));
        return *root;
    }
    // Measured from the root and not from the part's own parent, so parts at different depths can
    // be compared.
    Rect at(const std::string& name) const { return part(*root, name).boundsIn(*root); }
};

TEST_F(Layout, rowsShareWhatIsLeftAndNobodyGetsLessThanHeNeeds) {
    build("row width=1000 gap=10 height=100\n"
          "  stack #a width=100\n"
          "  stack #b grow=1\n"
          "  stack #c grow=3\n"
          "  column #d grow=1\n"
          "    stack width=400 height=20\n");
    EXPECT_EQ(at("a"), (Rect{0, 0, 100, 100})) << "a box is as high as its row";
    // Three gaps and "a" leave 870 for five shares, so one share would be 174. That is less than
    // the 400 "d" needs, so it gets 400, and the other 470 split 1 to 3 into 117.5 and 352.5.
    EXPECT_EQ(at("d").width, 400);
    EXPECT_NEAR(at("b").width, 117.5, 0.01);
    EXPECT_NEAR(at("c").width, 352.5, 0.01);
    EXPECT_EQ(at("d").right(), 1000);
    build(
        "row width=500 align=right gap=20\n  stack #a width=100 height=40\n  stack #b width=50 height=80\n");
    // 500 - 100 - 20 - 50 = 330 is left over and goes before the first part. Without a height, the
    // row is as high as its tallest part, 80.
    EXPECT_EQ(at("a").x, 330);
    EXPECT_EQ(root->size(), (Point{500, 80}));
}

TEST_F(Layout, longTextsTakeMoreLinesAndNothingOverlaps) {
    std::string story;
    for (int i = 0; i < 40; ++i) story += "建安元年春三月";
    build("column width=900 pad=20 gap=10\n"
          "  row gap=12\n"
          "    text #caption text=说明\n"
          "    text #long text=\"" +
          story +
          "\"\n"
          "    button #go text=确定\n"
          "  text #below text=下文\n");
    Rect caption = at("caption"), text = at("long"), button = at("go"), below = at("below");
    EXPECT_EQ(part<TextField>(*root, "caption").lineCount(), 1) << "short texts don't break for a long one";
    EXPECT_GT(part<TextField>(*root, "long").lineCount(), 10);
    EXPECT_GE(text.x, caption.right());
    EXPECT_GE(button.x, text.right());
    // The inner edge is 900 minus the padding of 20, with a little room for rounding.
    EXPECT_LE(button.right(), 880.01);
    EXPECT_GE(below.y, text.bottom() + 10);
    EXPECT_NEAR(root->size().y, below.bottom() + 20, 1);

    // A text that changes later moves the others at the next tick, and one that hides makes room.
    part<TextField>(*root, "long").setText("短");
    stage.tick(16);
    EXPECT_LT(at("below").y, 120);
    part(*root, "go").visible = part(*root, "long").visible = false;
    stage.tick(16);
    // Hidden parts take neither width nor height, so only the padding, the caption and one gap lie
    // above.
    EXPECT_NEAR(at("below").y, 20 + at("caption").height + 10, 1);
}

TEST_F(Layout, columnsGiveWayWhereTheyGrow) {
    build("column height=500 gap=10\n  stack height=100 width=50\n  list #list\n  stack #foot height=60 "
          "width=50\n");
    part<ListView>(*root, "list").setCount(500);
    root->arrange();
    // 500 less two gaps of 10, 100 and 60 leaves 320. The list's 500 entries must not push the
    // foot out.
    EXPECT_EQ(at("list").height, 320);
    EXPECT_EQ(at("foot").bottom(), 500);
}

TEST_F(Layout, gridsKeepTheirColumns) {
    build("grid columns=3 width=620 gap=10\n"
          "  stack #a height=10\n  stack #b height=50\n  stack #c\n  stack #d height=20\n");
    // Two gaps leave 600 for three equal columns, so the third starts at 2 * 210 = 420. "d" lies
    // below the first row, whose height of 50 comes from "b", plus the gap.
    EXPECT_EQ(at("a").width, 200);
    EXPECT_EQ(at("c").x, 420);
    EXPECT_EQ(at("d"), (Rect{0, 60, 200, 20}));
    build("grid columns=2 width=600 gap=10\n"
          "  stack width=90\n  stack #b grow=1 height=10\n  stack width=40\n  stack #d height=10\n");
    // The first column is as wide as its widest part, 90. With the gap, "b" starts at 100 and gets
    // the remaining 500.
    EXPECT_EQ(at("b"), (Rect{100, 0, 500, 10})) << "who grows in the first row takes the rest";
    EXPECT_EQ(at("d").x, 100);
}

TEST_F(Layout, partsWithAPlaceStandThere) {
    build("stack width=400 height=300 align=center valign=middle\n"
          "  stack #middle width=100 height=100\n  stack #corner x=390 y=-5 width=20 height=20\n");
    EXPECT_EQ(at("middle"), (Rect{150, 100, 100, 100}));
    // A part with its own x and y is neither aligned nor pulled back inside, even where it sticks
    // out on the right and at the top.
    EXPECT_EQ(at("corner"), (Rect{390, -5, 20, 20}));
}

TEST_F(Layout, mistakesNameTheFileAndTheLine) {
    // Runs each death test in a freshly started process, as forking while other threads run could
    // leave locks held in the child.
    testing::FLAGS_gtest_death_test_style = "threadsafe";
    EXPECT_DEATH(part<Button>(build("column\n  text #txtName\n"), "mConfirm"),
                 "\"test\" has no part \"mConfirm\".*Button");
    // A part of the right name but the wrong kind counts as missing, too.
    EXPECT_DEATH(part<Button>(build("column\n  text #txtName\n"), "txtName"),
                 "\"test\" has no part \"txtName\".*Button");
    for (auto [text, message] : std::vector<std::pair<std::string, std::string>>{
             {"column\n  button txet=a\n", "test, line 2: a button knows no \"txet\""},
             {"column\n\n  buton\n", "test, line 3: no kind of part is called \"buton\""},
             {"column\n      text\n", "test, line 2"},
             {"column\n  text text=\"a\n", "test, line 2: .*closing"},
             {"column gap=wdie\n", "test, line 1: gap=wdie"},
             {"text\n", "must hold others"}})
        EXPECT_DEATH(build(text), message);
    EXPECT_DEATH(buildLayout(stage, "nowhere"), "nowhere.layout");
}

TEST_F(Layout, moviesAreTheSameFormat) {
    TempFolder folder;
    files::writeText(folder / "m.movie", "movie play=no # a remark\n"
                                         "  text #always text=\"一\\n二\"\n"
                                         "  frame #rest count=3\n    text #a text=甲 x=5 y=7\n"
                                         "  frame #go\n    row\n      text #b text=乙\n");
    auto movie = loadMovie(folder / "m.movie");
    ASSERT_TRUE(movie);
    // "rest" spans three frames and "go" adds one.
    EXPECT_EQ(movie->frameCount(), 4);
    EXPECT_EQ(movie->labels(), (std::vector<std::string>{"rest", "go"}));
    EXPECT_EQ(movie->find<TextField>("always")->text(), "一\n二");
    EXPECT_EQ(movie->find("a")->x, 5);
    // Frames count from 1, so 3 is the last of "rest" and "go" is 4. Visibility is checked on the
    // parent, because the frame is switched and not the text in it.
    movie->gotoAndStop(3);
    EXPECT_TRUE(movie->find("a")->parent()->visible);
    movie->gotoAndStop("go");
    EXPECT_FALSE(movie->find("a")->parent()->visible);
    for (const char* broken : {"", "column\n", "movie\n  nonsense\n", "movie\n  text text=\"a\n"}) {
        files::writeText(folder / "broken.movie", broken);
        EXPECT_FALSE(loadMovie(folder / "broken.movie"))
            << "a bad file from outside must not end the program";
    }
    EXPECT_FALSE(loadMovie(folder / "none.movie"));
}
