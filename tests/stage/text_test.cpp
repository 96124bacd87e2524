#include "stage/Font.h"
#include "stage/Stage.h"
#include "stage/Text.h"
#include <SDL2/SDL_keycode.h>
#include <gtest/gtest.h>

using namespace stage;

TEST(Text, markupAndEscapes) {
    struct Case {
        const char *markup, *text;
    };
    for (auto [markup, text] : {
             Case{"税率<font color='#a8322a' size='40'>二成</font>，<b>粗</b>", "税率二成，粗"},
             {"一<br/>二<BR>三", "一\n二\n三"},
             {"&lt;b&gt; &amp;amp; &quot;&apos; &#24180;&#x5e74; &unknown; & x",
              "<b> &amp; \"' 年年 &unknown; & x"},
             {"3 < 5 <i>x</i> <font color=", "3 < 5 <i>x</i> <font color="},
             {"</font></b>end</b>", "end"},
             {"", ""},
         }) {
        TextField field;
        field.setMarkup(markup);
        EXPECT_EQ(field.text(), text);
        EXPECT_EQ(field.source(), markup);
    }
    TextField field;
    std::string name = "<b>O'Brien & \"Söhne\"</b>";
    field.setMarkup("名：" + escapeMarkup(name));
    EXPECT_EQ(field.text(), "名：" + name);
    field.setText("\xff\xc3一\xe4\xb8");
    EXPECT_EQ(field.text(), "��一��") << "broken bytes do no harm";
}

TEST(Text, breaksLines) {
    auto lines = [](const std::string& text, double width) {
        return TextField(text, {.size = 30}, width).lineCount();
    };
    EXPECT_EQ(lines("一二三四五六", 90), 2);
    EXPECT_EQ(lines("一二三四五六", 0), 1);
    EXPECT_EQ(lines("一二三。", 90), 2);
    EXPECT_EQ(lines("", 90), 1);
    EXPECT_EQ(lines("一\n\n二", 0), 3);
    EXPECT_GE(lines("wwwwwwwwwwwwwwwwwwwwwwwwwwwwww", 100), 7) << "a word longer than the line is cut";

    // A closing sign takes its letter along instead of beginning a line; an opening one goes with what
    // follows.
    TextField closing("一二三。", {.size = 30}, 90), opening("一二（三", {.size = 30}, 90),
        word("一 abc", {.size = 30}, 70);
    EXPECT_NEAR(closing.textSize().x, 60, 1);
    EXPECT_NEAR(opening.textSize().x, 60, 1);
    EXPECT_NEAR(word.textSize().x, TextField("abc", {.size = 30}).width(), 1);
}

TEST(Text, formatsAndFit) {
    TextField field("", {.size = 30});
    field.setMarkup("一<font size='60'>二</font>");
    EXPECT_NEAR(field.width(), 90, 1);
    field.applyFormat({.size = 20});
    EXPECT_NEAR(field.width(), 40, 1) << "over the markup too";
    field.setText("一二");
    EXPECT_NEAR(field.width(), 60, 1) << "the next text has the field's own format";

    TextField fitted("一二三四五", {.size = 40}, 150);
    fitted.multiline = false;
    EXPECT_NEAR(fitted.textSize().x, 200, 1);
    fitted.shrinkToFit = true;
    EXPECT_LE(fitted.textSize().x, 150.5);
    fitted.boxWidth = 50;
    EXPECT_NEAR(fitted.textSize().x, 120, 1) << "never below 60 %";
    EXPECT_EQ(fitted.width(), 50);
}

TEST(Text, aFontMayDrawTraditionalForms) {
    const Forms forms("text/traditional.txt");
    for (auto [written, drawn] : {std::pair{U"继续征途", U"繼續征途"},
                                  {U"皇后以后征税", U"皇后以後徵稅"},
                                  {U"封后立储，称王后", U"封后立儲，稱王後"},
                                  {U"于禁在下游收干粮", U"于禁在下游收乾糧"},
                                  {U"1 甲", U"1 甲"}}) {
        const std::u32string text = written;
        std::u32string seen;
        for (std::size_t i = 0; i < text.size(); ++i) seen += forms.drawn(text, i);
        EXPECT_TRUE(seen == drawn);
    }
}

struct Typing : testing::Test {
    Stage stage{Stage::Output::None, 500, 500};
    TextField& field = stage.add<TextField>("", TextFormat{.size = 30}, 300);
    int changes = 0;
    Typing() {
        field.editable = true, field.multiline = false, field.boxHeight = 40;
        field.on(Event::Change, [this](EventInfo&) { ++changes; });
        stage.pointerDown({10, 10}), stage.pointerUp({10, 10});
    }
    void keys(std::initializer_list<int> codes) {
        for (int code : codes) stage.keyDown(code);
    }
};

TEST_F(Typing, editsWhatThePlayerTypes) {
    ASSERT_EQ(stage.focus(), &field);
    stage.composeText("zhang");
    EXPECT_EQ(field.text(), "") << "nothing is chosen yet";
    stage.typeText("张飞");
    keys({SDLK_LEFT, SDLK_BACKSPACE});
    stage.typeText("刘");
    EXPECT_EQ(field.text(), "刘飞");
    keys({SDLK_END, SDLK_BACKSPACE, SDLK_HOME, SDLK_BACKSPACE, SDLK_DELETE, SDLK_DELETE});
    EXPECT_EQ(field.text(), "");
    EXPECT_EQ(changes, 5);
    field.maxChars = 3, field.allowed = "0-9A";
    stage.typeText("1x2汉A\n45");
    EXPECT_EQ(field.text(), "12A");
    stage.keyDown(SDLK_a, true);
    stage.typeText("7");
    EXPECT_EQ(field.text(), "7");

    int done = 0, back = 0;
    stage.on(Event::KeyDown, [&](EventInfo& info) { done += info.key == SDLK_RETURN ? 1 : 100; });
    stage.on(Event::Back, [&](EventInfo&) { ++back; });
    keys({SDLK_RETURN, SDLK_b});
    EXPECT_EQ(done, 1) << "letters are no shortcuts while somebody types";
    stage.pointerDown({400, 400}), stage.pointerUp({400, 400});
    EXPECT_EQ(stage.focus(), nullptr);
    keys({SDLK_b, SDLK_ESCAPE});
    EXPECT_EQ(done, 201);
    EXPECT_EQ(back, 1);
}
