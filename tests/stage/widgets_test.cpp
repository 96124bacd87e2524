#include "stage/Driver.h"
#include "stage/Theme.h"
#include "stage/Widgets.h"
#include <gtest/gtest.h>
#include <set>

using namespace stage;

struct Widgets : testing::Test {
    Stage stage{Stage::Output::None, 2048, 1152};
    Driver player{stage};
};

TEST_F(Widgets, aListBuildsOnlyTheRowsInView) {
    auto& list = stage.add<ListView>();
    std::set<int> alive;
    int made = 0, clicked = -1, taken = 0;
    list.name = "list";
    list.makeRow = [&](Box& row, int index) {
        ++made;
        alive.insert(index);
        row.on(Event::Removed, [&alive, index](EventInfo&) { alive.erase(index); });
        row.add<TextField>("row " + std::to_string(index), Theme::current().text("text"));
        auto& take = row.add<Button>("take " + std::to_string(index));
        take.ownAlign = Box::Place::End;
        take.onClick([&taken] { ++taken; });
    };
    list.rowClicked = [&](int index) { clicked = index; };
    list.rowHeight = 100;
    list.setSize({800, 450});
    list.setCount(10000);
    EXPECT_EQ(alive, (std::set{0, 1, 2, 3, 4}));
    EXPECT_EQ(made, 5);

    player.tap("row 2");
    EXPECT_EQ(clicked, 2);
    player.tap("take 3");
    EXPECT_EQ(taken, 1);
    EXPECT_EQ(clicked, 2) << "a button on a row is not the row";

    player.scroll("list", -3);
    EXPECT_EQ(list.position(), 360);
    EXPECT_EQ(alive, (std::set{3, 4, 5, 6, 7, 8}));
    list.scrollTo(1e9);
    EXPECT_EQ(list.position(), 10000 * 100 - 450);
    EXPECT_TRUE(list.row(9999));
    EXPECT_FALSE(list.row(0));
    EXPECT_LT(made, 60);

    list.showRow(100);
    EXPECT_EQ(list.position(), 10000);
    list.setCount(3);
    EXPECT_EQ(list.position(), 0);
    EXPECT_EQ(alive.size(), 3u);
    player.scroll("list", -3);
    EXPECT_EQ(list.position(), 0) << "what is all in view doesn't scroll";
    stage.clear(); // the rows know what ends here
}

/// A hint over the speech that follows a tap would hide it.
TEST_F(Widgets, aButtonSaysWhyItIsOffOnceItIsAsked) {
    const std::string why = "此人已经行动过。";
    auto& button = stage.add<Button>("出兵");
    button.moveTo(500, 500), button.setSize({200, 76});
    auto refresh = [&] { button.setOn(false, why); };
    button.onClick(refresh);
    player.tap("出兵");
    refresh(); // as windows do whenever one above them has closed
    EXPECT_FALSE(player.sees(why));
    player.tap(Point{600, 540});
    EXPECT_TRUE(player.sees(why));
    stage.pointerMove({100, 100});
    EXPECT_FALSE(player.sees(why));
    stage.pointerMove({600, 540});
    EXPECT_TRUE(player.sees(why));
}

TEST_F(Widgets, draggingAndHoldingAreNoTaps) {
    auto& list = stage.add<ListView>();
    int clicks = 0;
    list.rowHeight = 100;
    list.rowClicked = [&](int) { ++clicks; };
    list.setSize({800, 450});
    list.setCount(100);
    player.drag({100, 360}, {100, 355}, 0.1);
    EXPECT_EQ(clicks, 1) << "a finger is never quite still";
    player.drag({100, 400}, {100, 200}, 1);
    EXPECT_EQ(clicks, 1);
    double rested = list.position();
    EXPECT_GT(rested, 150);
    player.drag({100, 400}, {100, 200}, 0.1); // a swipe
    player.wait(3);
    EXPECT_GT(list.position(), rested + 400) << "it runs on";
    stage.pointerDown({100, 100});
    player.wait(0.5);
    stage.pointerUp({100, 100});
    EXPECT_EQ(clicks, 1);

    list.scrollTo(0);
    stage.pointerDown({100, 100});
    stage.pointerMove({100, 130});
    stage.pointerMove({100, 440});
    EXPECT_LT(list.position(), -50);
    stage.pointerUp({100, 440});
    player.wait(1);
    EXPECT_EQ(list.position(), 0) << "what is pulled past its end springs back";

    player.drag({790, 10}, {790, 449}, 0.2); // the bar
    player.wait(0.5);
    EXPECT_EQ(list.position(), list.furthest());
}

TEST_F(Widgets, aButtonThatIsOffSaysWhy) {
    auto& button = stage.add<Button>("出征");
    int clicks = 0, sounds = 0;
    Button::clickSound = [&] { ++sounds; };
    button.onClick([&] { ++clicks; });
    button.moveTo(500, 500);
    button.setSize(button.naturalSize(1000));
    button.setOn(false, "没有士兵");
    EXPECT_THROW(player.tap("出征"), Driver::Stuck);
    player.tap(Point{550, 530});
    EXPECT_EQ(clicks + sounds, 0);
    EXPECT_TRUE(player.sees("没有士兵"));
    stage.pointerMove({10, 10});
    EXPECT_FALSE(player.sees("没有士兵"));
    button.setOn(true);
    player.tap("出征");
    EXPECT_EQ(clicks, 1);
    EXPECT_EQ(sounds, 1);
    Button::clickSound = nullptr;
}

TEST_F(Widgets, playersChangeValues) {
    auto& root =
        buildLayout(stage,
                    parseLayout("column width=600 gap=10\n"
                                "  tabs #tabs pages=pages\n    tab #one text=甲\n    tab #two text=乙\n"
                                "  pages #pages\n    text text=第一页\n    text text=第二页\n"
                                "  slider #slider from=0 to=100 step=10\n  switch #switch\n"
                                "  input #input allowed=0-9 max=3\n",
                                "test"),
                    "test");
    std::string changes;
    for (const char* name : {"tabs", "slider", "switch", "input"})
        part(root, name).on(Event::Change, [&changes, name](EventInfo&) { changes += name[0]; });
    EXPECT_TRUE(player.sees("第一页") && !player.sees("第二页"));
    player.tap("乙");
    player.tap("乙");
    EXPECT_TRUE(player.sees("第二页") && !player.sees("第一页"));
    EXPECT_EQ(part<Tabs>(root, "tabs").chosenName(), "two");
    player.tap("slider");
    EXPECT_EQ(part<Slider>(root, "slider").value, 50);
    player.tap("switch");
    EXPECT_TRUE(part<Switch>(root, "switch").isOn);
    player.tap("input");
    player.type("12x34");
    EXPECT_EQ(part<Input>(root, "input").text(), "123");
    EXPECT_EQ(changes, "tssi");
}

TEST_F(Widgets, textFaultsAreFoundAndOnlyThose) {
    auto faults = [&](const std::string& layout) {
        stage.clear();
        buildLayout(stage, parseLayout(layout, "test"), "test");
        std::string all;
        for (auto& fault : player.textFaults()) all += fault + "\n";
        return all;
    };
    EXPECT_NE(faults("column width=200\n  text lines=no text=这一行字比它的地方长得多\n")
                  .find("longer than its place"),
              std::string::npos);
    EXPECT_NE(faults("stack\n  text text=这里有字 x=10 y=10\n  text text=那里也有字 x=40 y=20\n")
                  .find("run into one another"),
              std::string::npos);
    EXPECT_NE(faults("stack\n  text text=这里有字 x=2000 y=10\n").find("leaves the stage"),
              std::string::npos);
    EXPECT_NE(faults("stack\n  text text=这里有很多字\n  button text=好 width=70\n").find("half covered"),
              std::string::npos);
    // A window over another, a list that scrolls, texts close together: nothing to find.
    EXPECT_EQ(
        faults(
            "stack\n"
            "  text text=这里有很多很多字 x=100 y=100\n"
            "  panel x=0 y=0 width=900 height=700 title=上\n"
            "    text text=\"一\\n二\\n三\"\n    text text=四\n    scroll\n"
            "      text "
            "text="
            "\"一\\n二\\n三\\n一\\n二\\n三\\n一\\n二\\n三\\n一\\n二\\n三\\n一\\n二\\n三\\n一\\n二\\n三\"\n"),
        "");
    for (int height : {1152, 1536}) {
        stage.clear();
        stage.resize(2048, height);
        part<ListView>(buildLayout(stage, "gallery"), "mList").setCount(30);
        player.wait(0.1);
        EXPECT_EQ(player.textFaults(), std::vector<std::string>()) << height;
    }
}
