#include "stage/Movie.h"
#include "stage/Shape.h"
#include "stage/Stage.h"
#include <SDL2/SDL_keycode.h>
#include <gtest/gtest.h>

using namespace stage;

struct TreeTest : testing::Test {
    TreeTest() { Clock::main().reset(); }
    Stage stage{Stage::Output::None, 1000, 800};
    Shape& box(Container& in, double x, double y, double size = 100) {
        Shape& made = in.add<Shape>().rect({0, 0, size, size}, {.fill = 0xffffff});
        made.moveTo(x, y);
        return made;
    }
    void click(Point p) { stage.pointerDown(p), stage.pointerUp(p); }
};

TEST_F(TreeTest, windowRemovesItselfInsideItsOwnClick) {
    int timer = 0, frames = 0, clicks = 0, removed = 0, parentClicks = 0;
    Ref<Container> second;
    Container& layer = stage.add<Container>();
    layer.onClick([&] { ++parentClicks; });
    std::function<Container&(std::function<void()>)> open = [&](std::function<void()> closed) -> Container& {
        Container& window = layer.add<Container>();
        box(window, 0, 0).onClick([&window, &clicks] {
            ++clicks;
            window.remove();
            window.remove(); // twice is once
        });
        window.onClick([&] { ADD_FAILURE() << "a removed window hears the click that removed it"; });
        window.after(50, [&] { ++timer; });
        window.every(10, [&] { ++timer; });
        window.onFrame([&] { ++frames; });
        window.tween({.seconds = 0.1,
                      .goals = {{Motion::X, 500}},
                      .done = [&] { ++timer; },
                      .step = [&] { ++frames; }});
        window.on(Event::Removed, [&removed, closed](EventInfo&) {
            ++removed;
            if (closed) closed();
        });
        return window;
    };
    Ref<Container> first = open([&] { second = open(nullptr); });
    frames = 0; // the tween's first step
    click({50, 50});
    EXPECT_FALSE(first);
    ASSERT_TRUE(second);
    EXPECT_TRUE(second->stage());
    EXPECT_EQ(clicks, 1);
    EXPECT_EQ(removed, 1);
    EXPECT_EQ(parentClicks, 1) << "what stands above goes on hearing it";
    second->remove();
    timer = frames = 0;
    stage.tick(1000);
    EXPECT_EQ(timer, 0);
    EXPECT_EQ(frames, 0);
    EXPECT_EQ(layer.childCount(), 0);
}

TEST_F(TreeTest, handlersMayTakeTheTreeApart) {
    Container& parent = stage.add<Container>();
    Container& child = parent.add<Container>();
    int late = 0;
    child.on(Event::Removed, [&](EventInfo&) { parent.remove(); });
    parent.on(Event::Removed, [&](EventInfo&) { parent.add<Container>().after(1, [&] { ++late; }); });
    ListenerId second = 0;
    child.on(Event::Change, [&](EventInfo&) { child.off(second); });
    second = child.on(Event::Change, [&](EventInfo&) { ++late; });
    EventInfo change{Event::Change, &child};
    child.emit(change);
    child.remove();
    EXPECT_TRUE(child.removed() && parent.removed());
    EXPECT_EQ(stage.childCount(), 0);
    stage.tick(100);
    EXPECT_EQ(late, 0);

    // Taken out alive it belongs to the caller, and comes back with its handlers.
    Container& other = stage.add<Container>();
    int added = 0;
    other.on(Event::Added, [&](EventInfo&) { ++added; });
    auto kept = stage.take(other);
    EXPECT_EQ(other.stage(), nullptr);
    stage.adopt(std::move(kept));
    EXPECT_EQ(added, 1);
}

TEST_F(TreeTest, timeIsVirtual) {
    Container& object = stage.add<Container>();
    std::vector<double> times;
    Clock& clock = Clock::main();
    double start = clock.now();
    object.after(30, [&] { times.push_back(clock.now() - start); });
    TimerId every = object.every(20, [&] {
        times.push_back(clock.now() - start);
        if (times.size() == 4) object.cancel(every);
    });
    clock.advance(500);
    EXPECT_EQ(times, (std::vector<double>{20, 30, 40, 60}));

    int done = 0;
    object.tween(
        {.seconds = 1, .goals = {{Motion::X, 100}, {Motion::Alpha, 0}}, .ease = Ease::Linear, .done = [&] {
             ++done;
         }});
    clock.advance(500);
    EXPECT_NEAR(object.x, 50, 0.01);
    object.tween({.seconds = 1, .goals = {{Motion::X, 0}}, .ease = Ease::Linear, .delay = 0.1});
    clock.advance(500);
    EXPECT_EQ(done, 1);
    EXPECT_EQ(object.alpha, 0);
    EXPECT_NEAR(object.x, 30, 0.01) << "the newer tween has the place, from where it stood when it began";
    clock.advance(5000);
    EXPECT_EQ(object.x, 0);

    int frames = 0;
    object.onFrame([&] { ++frames; });
    stage.tick(1000);
    EXPECT_NEAR(frames, 24, 1);
    stage.frameRate = 48;
    stage.tick(1000);
    EXPECT_NEAR(frames, 72, 1);
}

TEST_F(TreeTest, curvesBeginAndEndWhereTheyShould) {
    for (int i = 0; i <= int(Ease::ExpoOut); ++i) {
        EXPECT_EQ(eased(Ease(i), 0), 0);
        EXPECT_EQ(eased(Ease(i), 1), 1);
        EXPECT_NEAR(eased(Ease(i), 0.001), 0, 0.06) << i;
        EXPECT_NEAR(eased(Ease(i), 0.999), 1, 0.06) << i;
    }
    EXPECT_NEAR(eased(Ease::CircIn, 0.6), 0.2, 1e-9);
    EXPECT_NEAR(eased(Ease::CircInOut, 0.3), 0.1, 1e-9);
}

TEST_F(TreeTest, pointerFindsWhatLiesOnTop) {
    Container& group = stage.add<Container>();
    group.moveTo(100, 100);
    group.setScale(2);
    group.rotation = 90;              // its right is now down, its down is left
    Shape& low = box(group, 0, -100); // covers 100..300 both ways
    Shape& disc = group.add<Shape>().ellipse({0, -100, 100, 100}, {.fill = 0xff0000});
    EXPECT_EQ(stage.objectAt({200, 200}), &disc);
    EXPECT_EQ(stage.objectAt({105, 105}), &low) << "outside the disc, inside its box";
    EXPECT_TRUE(disc.hits({105, 105}));
    EXPECT_FALSE(disc.hits({105, 105}, true));
    EXPECT_EQ(stage.objectAt({305, 200}), nullptr);
    disc.enabled = false;
    EXPECT_EQ(stage.objectAt({200, 200}), &low);
    group.childrenEnabled = false;
    EXPECT_EQ(stage.objectAt({200, 200}), &group);
    group.clip = Rect{0, -100, 50, 100}; // upper half on the stage
    EXPECT_EQ(stage.objectAt({200, 150}), &group);
    EXPECT_EQ(stage.objectAt({200, 250}), nullptr);
    EXPECT_EQ(group.boundsIn(stage), (Rect{100, 100, 200, 200}));
    low.setWidth(40);
    EXPECT_EQ(low.width(), 40);
    EXPECT_EQ(low.height(), 100);
}

TEST_F(TreeTest, aDoubleClickReachesOnlyTheWindowThatHeardIt) {
    std::string heard;
    auto window = [&](const char* name) -> Shape& {
        Container& made = stage.add<Container>();
        made.isWindow = true;
        Shape& button = box(made, 0, 0);
        button.on(Event::Click,
                  [&heard, name](EventInfo& click) { heard += name, heard += "!?"[click.again]; });
        return button;
    };
    auto click = [&](double x, double pause) {
        TreeTest::click({x, 50});
        stage.tick(pause);
        return std::exchange(heard, "");
    };
    Shape* above = nullptr;
    window("low").onClick([&] {
        if (!above) above = &window("high");
    });
    EXPECT_EQ(click(50, 200), "low!");
    EXPECT_EQ(click(50, 150), "") << "it has only just opened";
    EXPECT_EQ(click(80, 100), "high!") << "elsewhere, so it is meant";
    EXPECT_EQ(click(80, 100), "high?");
    above->onClick([&] { above->parent()->remove(); });
    stage.tick(400);
    EXPECT_EQ(click(80, 200), "high!");
    EXPECT_EQ(click(80, 210), "") << "nor does it reach what lay below";
    EXPECT_EQ(click(80, 0), "low!") << "a slow one is a click like any other";
}

TEST_F(TreeTest, aSecondQuickEnterReachesOnlyTheWindowThatHeardIt) {
    int heard = 0;
    stage.on(Event::KeyDown, [&](EventInfo&) { ++heard; });
    auto enter = [&](double pause, bool held = false) {
        stage.keyDown(SDLK_RETURN, false, false, held);
        stage.tick(pause);
        return std::exchange(heard, 0);
    };
    auto open = [&]() -> Container& {
        Container& window = stage.add<Container>().add<Container>(); // it stands on a layer
        window.isWindow = true;
        return window;
    };
    EXPECT_EQ(enter(100), 1);
    EXPECT_EQ(enter(100), 1) << "on the bare stage";
    Container &low = open(), &high = open();
    EXPECT_EQ(enter(100), 0) << "they have only just opened";
    EXPECT_EQ(enter(100, true), 1) << "a held key is known as one";
    stage.tick(200);
    EXPECT_EQ(enter(100), 1);
    high.visible = false;
    EXPECT_EQ(enter(100), 0) << "nor does it reach what lay below";
    stage.keyDown(SDLK_a);
    EXPECT_EQ(std::exchange(heard, 0), 1) << "other keys answer nothing";
    stage.tick(210);
    EXPECT_EQ(enter(0), 1);
    low.remove();
    EXPECT_EQ(enter(0), 0);
}

TEST_F(TreeTest, pressReleaseAndClick) {
    std::string log;
    Container& row = stage.add<Container>();
    Shape& a = box(row, 0, 0);
    Shape& b = box(row, 100, 0);
    auto hear = [&](DisplayObject& object, const char* who) {
        for (auto [event, sign] : {std::pair{Event::Press, "p"},
                                   {Event::Release, "r"},
                                   {Event::ReleaseAnywhere, "R"},
                                   {Event::Click, "c"},
                                   {Event::RollOver, "o"},
                                   {Event::RollOut, "x"}})
            object.on(event, [&log, who, sign](EventInfo&) { log += std::string(who) + sign + " "; });
    };
    auto take = [&] { return std::exchange(log, ""); };
    hear(a, "a"), hear(b, "b"), hear(row, "row-");
    click({50, 50});
    EXPECT_EQ(take(), "ao row-o ap row-p ar row-r aR row-R ac row-c ");
    stage.pointerDown({50, 50}), stage.pointerUp({150, 50});
    EXPECT_EQ(take(), "ap row-p ax bo br row-r aR row-R row-c ") << "both on the row: the row is clicked";
    stage.pointerDown({50, 50});
    take();
    stage.pointerUp({500, 500});
    EXPECT_EQ(take(), "ax row-x aR row-R ");
    stage.tick(1000);
    click({50, 50}), take(), click({50, 50});
    EXPECT_EQ(take(), "ap row-p ar row-r aR row-R ac row-c ");
    stage.pointerDown({50, 50}), take();
    stage.cancelClick(), stage.pointerUp({50, 50});
    EXPECT_EQ(take(), "ar row-r aR row-R ") << "a drag is no click";
    row.enabled = false;
    click({50, 50});
    EXPECT_EQ(take(), "ax row-x ") << "deaf now";
    int back = 0;
    stage.on(Event::Back, [&](EventInfo&) { ++back; });
    stage.rightClick({50, 50});
    row.enabled = true;
    a.on(Event::RightClick, [](EventInfo&) {});
    stage.rightClick({50, 50});
    EXPECT_EQ(back, 1) << "only a right click that nobody took";
}

TEST_F(TreeTest, movies) {
    Movie& movie = stage.add<Movie>();
    for (const char* label : {"rest", "", "walk", "", ""})
        box(movie.addFrame(label), 0, 0, 10.0 * movie.frameCount());
    EXPECT_EQ(movie.width(), 10) << "only the current frame counts";
    EXPECT_FALSE(movie.gotoAndStop("fly"));
    EXPECT_EQ(movie.currentFrame(), 1);
    EXPECT_TRUE(movie.gotoAndPlay("walk"));
    int ended = 0;
    movie.onFrameReached(5, [&] { ++ended, movie.gotoAndStop(1); });
    stage.tick(1000);
    EXPECT_EQ(ended, 1);
    EXPECT_EQ(movie.currentFrame(), 1);
    EXPECT_EQ(movie.currentLabel(), "rest");
    movie.play();
    stage.tick(1000.0 / 24 * 3);
    EXPECT_EQ(movie.currentLabel(), "walk");
}
