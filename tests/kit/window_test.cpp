#include "kit/Alerts.h"
#include "kit/Beginning.h"
#include "kit/Choose.h"
#include "KitTest.h"
#include "kit/Entry.h"
#include "kit/OrderForm.h"
#include <SDL2/SDL.h>

using namespace stage;

TEST(Windows, whatFollowsAnAlertFollowsOnce) {
    Screen screen;
    std::string said;
    auto tell = [&](const char* word) { return [&said, word] { said += word; }; };
    showAlert("第一句", tell("1"));
    showAlert("第二句", tell("2"));
    EXPECT_TRUE(screen.player.sees("事务官"));
    screen.player.tap("第二句");
    EXPECT_EQ(said, "2");
    EXPECT_TRUE(findWindow<AlertWin>());
    EXPECT_TRUE(goBack());
    EXPECT_EQ(said, "21");
    EXPECT_FALSE(findWindow<AlertWin>());
    EXPECT_FALSE(goBack()) << "nothing is open";
    showAlert("第三句", tell("3"));
    GlobalConstant::infoContainer->clear();
    screen.player.wait(1);
    EXPECT_EQ(said, "213");
}

/// A window of the game in small: it shows something that may vanish while it is open.
struct PlaceWin : Window {
    static inline int people = 0, shown = 0;
    explicit PlaceWin(CityId city) : Window("CityActionDescriptionWin"), city(city) {}
    void refresh() override {
        if (people < 0) return close();
        shown = people;
        setText("mPanel", city.text() + std::to_string(people));
        if (news) news->remove();
        news = Ref<Button>(&panel().add<Button>("消息"));
    }
    Ref<Button> news;
    CityId city;
};
template <> const bool entered<PlaceWin> = enterWindow<PlaceWin, CityId>();

TEST(Windows, othersOpenThemByName) {
    EXPECT_TRUE(windows::exists("PlaceWin"));
    EXPECT_FALSE(windows::exists("NotBuiltYetWin"));
    EXPECT_FALSE(windows::open("PlaceWin", CityId("C1"))) << "a game without a screen";
    Screen screen;
    EXPECT_FALSE(windows::open("NotBuiltYetWin", 3));
    ASSERT_TRUE(windows::open("PlaceWin", CityId("C7")));
    EXPECT_EQ(findWindow<PlaceWin>()->city, CityId("C7"));
    EXPECT_DEATH(windows::open("PlaceWin", HeroId("H7")), "PlaceWin opens with");
}

TEST(Windows, theOneBelowShowsWhatHasChanged) {
    Screen screen;
    PlaceWin::people = 5;
    auto& window = openWindow<PlaceWin>(CityId("C1"));
    int calls = 0;
    auto later = window.whileOpen([&] { ++calls; });
    EXPECT_TRUE(screen.player.sees("C15"));
    showAlert("百姓流散。");
    PlaceWin::people = 3;
    findWindow<AlertWin>()->after(10, [] { findWindow<AlertWin>()->close(); });
    screen.stage.tick(16);
    EXPECT_EQ(PlaceWin::shown, 3);
    EXPECT_GT(window.news->size().x, 0) << "nothing is drawn before it has its place";
    later();
    PlaceWin::people = -1; // the place is gone: so is its window
    windows::refresh();
    screen.player.wait(0.1);
    EXPECT_FALSE(findWindow<PlaceWin>());
    later();
    EXPECT_EQ(calls, 1);
    openWindow<PlaceWin>(CityId("C1"));
    EXPECT_FALSE(findWindow<PlaceWin>()) << "it doesn't even open";
}

TEST(Windows, aGameLeavesNoneBehind) {
    RunningGame game;
    Screen screen;
    PlaceWin::people = 1;
    int left = 3; // a queue of reports: each opens the next
    std::function<void()> next = [&] {
        if (left-- > 0) openWindow<PlaceWin>(CityId("C1")).onClosed(next);
    };
    next();
    GlobalConstant::isTrainingMode = true;
    resetGame();
    EXPECT_FALSE(findWindow<PlaceWin>());
    EXPECT_TRUE(GlobalConstant::InfluenceID.empty());
    EXPECT_FALSE(GlobalConstant::isTrainingMode);
    EXPECT_FALSE(goBack());
}

/// The system sends letters, and opens its Chinese input, only while it is told that somebody writes.
TEST(Windows, whoeverIsAskedForANameTypesAtOnce) {
    SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
    Screen screen(1600, 900, Stage::Output::Window);
    screen.player.wait(0.1);
    EXPECT_FALSE(SDL_IsTextInputActive());
    std::string name;
    for (const bool page : {false, true}) {
        askText({.title = "请输入名字", .lines = page}, [&](const std::string& text) { name = text; });
        screen.player.wait(0.3);
        EXPECT_TRUE(SDL_IsTextInputActive());
        screen.player.tap("确定");
        screen.player.wait(0.3);
        EXPECT_FALSE(SDL_IsTextInputActive()) << "nobody writes any more";
    }
}

/// "This or that?" isn't answered with yes or no, nor by whoever wants to leave or turns pages.
TEST(Windows, aQuestionNamesItsAnswers) {
    Screen screen;
    startKit();
    int answer = 0;
    showPetition(
        "是连夜升堂，还是等他们自己打完？", [&] { answer = 1; }, [&] { answer = 2; }, nullptr, "连夜升堂",
        "等他们打完");
    screen.player.wait(1);
    EXPECT_FALSE(screen.player.sees("确定") || screen.player.sees("取消"));
    screen.stage.keyDown(SDLK_ESCAPE), screen.stage.keyDown(SDLK_RETURN);
    screen.player.back();
    EXPECT_TRUE(findWindow<ConfirmWin>());
    EXPECT_EQ(answer, 0);
    screen.player.wait(0.5);
    for (int key : {SDLK_TAB, SDLK_TAB, SDLK_RETURN}) screen.stage.keyDown(key);
    EXPECT_EQ(answer, 2) << "Tab has chosen the second";
}

TEST(Windows, keysWorkTheTopmost) {
    Screen screen;
    startKit();
    auto press = [&](std::initializer_list<int> keys, bool held = false) {
        for (int key : keys)
            screen.stage.keyDown(key, false, false, held), screen.player.wait(held ? 0.05 : 0.45);
    };
    int number = -1;
    std::string said;
    askNumber({.to = 100, .value = 20}, [&](int chosen) { number = chosen; });
    press({SDLK_3, SDLK_KP_5, SDLK_KP_5}); // more than there is: all of it
    EXPECT_TRUE(screen.player.sees("100"));
    press({SDLK_BACKSPACE, SDLK_BACKSPACE, SDLK_BACKSPACE, SDLK_3, SDLK_KP_0});
    press({SDLK_RETURN}, true);
    EXPECT_EQ(number, -1) << "a held key gives no order";
    press({SDLK_RETURN});
    EXPECT_EQ(number, 30);

    auto ask = [&] {
        showConfirm(
            "是否执行？", [&] { said += "yes "; }, [&] { said += "no "; });
    };
    ask(), ask(), ask();
    press({SDLK_RETURN, SDLK_ESCAPE}, true);
    EXPECT_EQ(said, "");
    press({SDLK_ESCAPE, SDLK_RETURN});
    EXPECT_EQ(said, "no yes ");
    findWindow<ConfirmWin>()->rest(1000); // whoever types on in a hurry decides nothing
    press({SDLK_RETURN, SDLK_ESCAPE});
    EXPECT_TRUE(findWindow<ConfirmWin>());
    screen.player.wait(0.5);
    for (int i = 0; i < 20; ++i) showAlert("一句", [&] { said += "."; });
    press({SDLK_RETURN});
    for (int i = 0; i < 40; ++i) press({SDLK_RETURN}, true);
    EXPECT_EQ(said, "no yes ...................."); // what is read closes, down to the question
    EXPECT_TRUE(findWindow<ConfirmWin>());

    press({SDLK_RETURN});
    int asked = 0; // with nothing open, the back key asks for the end of the round
    screen.stage.on(Event::Back, [&](EventInfo&) { asked += !goBack(); });
    openWindow<PlaceWin>(CityId("C1"));
    PlaceWin::people = 1;
    press({SDLK_ESCAPE, SDLK_ESCAPE}, true);
    EXPECT_FALSE(findWindow<PlaceWin>());
    EXPECT_EQ(asked, 0);
    press({SDLK_ESCAPE});
    EXPECT_EQ(asked, 1);
}

/// An order's form that stays for the next one.
struct StayingForm : OrderForm {
    int given = 0;
    std::string refusal() const override { return ""; }
    Outcome carryOut() override { return ++given, done(""); }
    void answer(const std::string&) override {}
};

/// What appears under the pointer hasn't been read yet; and a row that was chosen stays so.
TEST(Windows, aDoubleClickAnswersNothingUnseen) {
    Screen screen;
    Driver& player = screen.player;
    std::string said;
    showAlert("第一句", [&] { said += "1"; }), showAlert("第二句", [&] { said += "2"; });
    player.doubleTap("第二句");
    EXPECT_EQ(said, "2");
    player.tap("第一句");
    EXPECT_EQ(said, "21");

    int chosen = 7;
    chooseOne("阵型", {{"冲轭阵", ""}, {"八阵图", ""}}, 0, [&](int choice) { chosen = choice; });
    player.doubleTap("八阵图"), player.tap("mConfirm");
    EXPECT_EQ(chosen, 1);
    chooseOne("阵型", {{"冲轭阵", ""}, {"八阵图", ""}}, 0, [&](int choice) { chosen = choice; });
    player.tap("八阵图"), player.tap("八阵图"), player.tap("mConfirm");
    EXPECT_EQ(chosen, -1) << "two slow taps take it back";
}

TEST(Windows, aDoubleClickGivesAnOrderOnce) {
    Screen screen;
    auto& form = openWindow<StayingForm>();
    screen.player.wait(0.1);
    const Point button = form.find<Button>("mConfirm")->toStage({20, 20});
    auto click = [&] {
        screen.stage.pointerDown(button), screen.stage.pointerUp(button), screen.player.wait(0.1);
    };
    click(), click();
    EXPECT_EQ(form.given, 1);
    screen.player.wait(0.3);
    click();
    EXPECT_EQ(form.given, 2);
}
