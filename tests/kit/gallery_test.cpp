#include "core/Waiting.h"
#include "data/Lookup.h"
#include "core/Constants.h"
#include "kit/Alerts.h"
#include "kit/Choose.h"
#include "kit/DateTimeTool.h"
#include "kit/Entry.h"
#include "kit/Help.h"
#include "kit/HeroColumns.h"
#include "kit/HeroFilter.h"
#include "kit/Loading.h"
#include "kit/Menu.h"
#include "kit/OrderForm.h"
#include "kit/Pickers.h"
#include "KitTest.h"
#include "model/hero/Hero.h"
#include "stage/Theme.h"

using namespace stage;

/// Opens the kit's windows as a player sees them, at both shapes of screen. PICTURES=folder keeps what it
/// saw.
struct Gallery : testing::TestWithParam<int> {
    RunningGame game;
    Screen screen{1600, GetParam(), Stage::Output::Offscreen};
    Driver& player = screen.player;
    void look(const std::string& name) {
        player.wait(0.3);
        EXPECT_EQ(player.textFaults(), std::vector<std::string>()) << name;
        player.picture(name + (GetParam() == 900 ? "-16x9.png" : "-4x3.png"));
    }
    static std::vector<Hero*> officers() {
        std::vector<Hero*> all;
        for (int i = 1; i <= 300; ++i)
            if (Hero* hero = getHero(HeroId("H" + std::to_string(i)))) all.push_back(hero);
        return all;
    }
    Gallery() {
        for (Hero* hero : officers())
            hero->ThumbPath = R"({"thumb":[{"type":0,"path":"story/Roziz_IzaVav/images/role/)" +
                              hero->HeroID.text() + ".jpg\"}]}";
    }
};
INSTANTIATE_TEST_SUITE_P(Screens, Gallery, testing::Values(900, 1200));

TEST_P(Gallery, alertsAndQuestions) {
    int answers = 0;
    showConfirm(
        "春耕在即，此时征兵恐误农时。陛下当真要从长安征发三千人么？", [&] { ++answers; }, nullptr,
        getHero(HeroId("H2")));
    look("confirm");
    EXPECT_TRUE(goBack());
    player.tap("确定");
    EXPECT_EQ(answers, 1);
    showAlert("金钱不足。");
    look("alert");
    std::string speech;
    for (int i = 0; i < 60; ++i) speech += "民为贵，社稷次之，君为轻。";
    showAlert(speech, getHero(HeroId("H5")));
    look("alert-long");
}

TEST_P(Gallery, help) {
    showHelp("nobody");
    look("help");
    player.tap("返回");
    EXPECT_FALSE(findWindow<CityActionDescriptionWin>());
}

TEST_P(Gallery, pickingOfficers) {
    std::vector<Hero*> picked;
    Hero* opened = nullptr;
    auto& window =
        chooseFrom<Hero>("选择人物", heroColumns("学识 商才 攻心", [&](Hero& hero) { opened = &hero; }),
                         officers(), {}, 3, [&](std::vector<Hero*> heroes) { picked = heroes; });
    auto shown = window.list().shown<Hero>();
    ASSERT_GT(shown.size(), 10u);
    EXPECT_GE(shown[0]->Knowledge, shown[1]->Knowledge) << "the best stand first";
    player.tap(shown[1]->getFullName());
    EXPECT_EQ(opened, shown[1]);
    window.list().list().rowClicked(0);
    window.list().list().rowClicked(2);
    look("officers");
    player.tap("学识");
    EXPECT_LE(window.list().shown<Hero>()[0]->Knowledge, window.list().shown<Hero>()[1]->Knowledge);
    player.tap("确认");
    EXPECT_EQ(picked, (std::vector<Hero*>{shown[0], shown[2]}));
    auto& again = chooseFrom<Hero>("选择人物", heroColumns("学识"), officers(), {shown[0]}, 3, nullptr);
    again.list().list().rowClicked(1);
    EXPECT_EQ(again.list().chosen<Hero>().size(), 2u) << "whom he has chosen before he keeps";
}

TEST_P(Gallery, oneOfAFew) {
    int chosen = -2;
    chooseOne("加强幅度", {"增加壹成", {"增加两成", "耗金加倍"}, {"增加叁成", "库金不足", false}}, 0,
              [&](int i) { chosen = i; });
    look("choice");
    player.tap("增加叁成");
    player.tap("增加两成");
    player.tap("确认");
    EXPECT_EQ(chosen, 1);
}

TEST_P(Gallery, whatIsChosenStandsInView) {
    std::vector<Option> options;
    for (int i = 0; i < 30; ++i) options.push_back({"第" + std::to_string(i) + "阵"});
    chooseOne("选择阵型", options, 25, nullptr);
    EXPECT_TRUE(player.sees("第25阵"));
    EXPECT_FALSE(player.sees("第2阵"));
}

/// However quickly it comes: nothing is taken before 确认.
TEST_P(Gallery, aSecondTapFreesTheChosenOne) {
    int option = -2;
    chooseOne("加强幅度", {"增加壹成", "增加两成"}, 0, [&](int i) { option = i; });
    player.tap("增加壹成");
    player.tap("确认");
    EXPECT_EQ(option, 0) << "the first tap takes what stands there";
    chooseOne("加强幅度", {"增加壹成", "增加两成"}, 0, [&](int i) { option = i; });
    player.tap("增加两成");
    player.tap("增加两成");
    player.tap("确认");
    EXPECT_EQ(option, -1);
    std::vector<Hero*> heroes = officers();
    SortedList& list = chooseFrom<Hero>("选择人物", heroColumns("学识 商才 攻心"), heroes, {heroes[0]}, 1,
                                        [&](std::vector<Hero*> chosen) { heroes = chosen; })
                           .list();
    const auto shown = list.shown<Hero>(); // the chosen one is in view, and who stands above him
    const std::string name = (*(std::ranges::find(shown, heroes[0]) - 1))->getFullName();
    player.tap(name);
    EXPECT_EQ(list.chosen<Hero>().size(), 1u) << "one tap moves the choice";
    player.tap(name);
    player.tap("确认");
    EXPECT_TRUE(heroes.empty());
}

TEST_P(Gallery, aNameOpensAPageAndTheRowBesideItIsChosen) {
    int opened = 0;
    SortedList& list = chooseFrom<Hero>("选择人物", heroColumns("学识", [&](Hero&) { ++opened; }), officers(),
                                        {}, 1, nullptr)
                           .list();
    const Hero* first = list.shown<Hero>()[0];
    const Rect name = player.findText(first->getFullName())->boundsIn(screen.stage);
    player.tap(Point{name.right() + 40, name.y + name.height / 2});
    EXPECT_EQ(opened, 0);
    EXPECT_EQ(list.chosen<Hero>().size(), 1u);
    player.tap(first->getFullName());
    EXPECT_EQ(opened, 1);
    EXPECT_EQ(list.chosen<Hero>().size(), 1u);
}

TEST_P(Gallery, numbers) {
    int number = -1;
    askNumber({0, 300000, 12000}, [&](int n) { number = n; });
    look("keypad");
    for (const char* key : {"Max", "3", "0", "0"}) player.tap(std::string("mKey") + key);
    EXPECT_EQ(number, -1);
    player.tap("确认");
    EXPECT_EQ(number, 300) << "after 最大 a digit begins anew";
}

TEST_P(Gallery, texts) {
    std::string name;
    askText({.title = "请输入名字", .text = "子龙", .most = 5},
            [&](const std::string& text) { name = text; });
    look("text");
    player.tap("txtContent");
    player.type("管理员");
    player.tap("确定");
    EXPECT_EQ(name, "子龙感谢国家感谢党");
    askText({.title = "请输入名字", .text = "子龙"}, [&](const std::string& text) { name = text; });
    player.type("大汉");
    player.tap("确定");
    EXPECT_EQ(name, "大汉") << "typed at once, in place of what stood there";
    askText({.title = "请输入名字"}, [&](const std::string& text) { name = text; });
    std::string endless;
    for (int i = 0; i < 5000; ++i) endless += "长\n";
    player.type(endless);
    EXPECT_EQ(player.textFaults("InputKeyboardWin"), std::vector<std::string>());
    player.tap("确定");
    EXPECT_EQ(name.size(), 15000u) << "one line, however it was pasted";
    askText({.title = "请输入人物简介", .text = "少时好学，长而从军。", .lines = true},
            [&](const std::string& text) { name = text; });
    look("page");
}

TEST_P(Gallery, menus) {
    auto& button = screen.stage.add<Button>("城市治理");
    button.moveTo(300, 300);
    button.setSize({260, 76});
    auto& below = screen.stage.add<Button>("下一座");
    below.moveTo(900, 300);
    below.setSize({260, 76});
    int taxes = 0, next = 0;
    below.onClick([&] { ++next; });
    button.onClick([&] {
        openMenu(button, {{"任命太守", nullptr},
                          {"调整税率", [&] { ++taxes; }},
                          {"开垦农田", nullptr, "金钱不足。"},
                          MenuEntry::offered("尚未建成的命令")});
    });
    player.tap("城市治理");
    look("menu");
    player.tap("下一座");
    EXPECT_EQ(next, 1) << "the click that closes the menu works on what lies below";
    EXPECT_FALSE(player.sees("调整税率"));
    player.tap("城市治理");
    player.tap("调整税率");
    EXPECT_EQ(taxes, 1);
    EXPECT_FALSE(player.sees("任命太守"));
}

TEST_P(Gallery, waiting) {
    showWaiting();
    Waiting::say("正在保存...");
    Waiting::say("保存中...42%");
    look("loading");
    EXPECT_TRUE(goBack());
    EXPECT_TRUE(player.sees("保存中...42%"));
    Waiting::end();
    EXPECT_FALSE(findWindow<LoadingMC>());
    Waiting::show = nullptr;
    auto& date = GlobalConstant::objContainer->add<DateTimeTool>();
    date.setAction(true);
    showTip("已记入史册。");
    look("date");
    player.wait(5);
    EXPECT_FALSE(player.sees("已记入史册。"));
}

/// An order of one officer and one sum.
struct GrantWin : OrderForm {
    static inline int granted = 0;
    HeroId officer;
    int sum = 0, treasury = 50000;
    GrantWin() : OrderForm("OrderForm", CityId("C1")) {
        setText("mPanel", "兴修水利");
        part<Amount>("mAmount").setCaption("拨款");
        amount("mAmount", sum, [this] { return treasury; });
        OrderForm::officer("mHero", officer, {.source = Offer::Officials});
    }
    void show() override { part<ValueField>("mCost").set(std::to_string(sum) + "两"); }
    std::string refusal() const override {
        return !officer ? "请选择执行人物！" : sum <= 0 ? "请设置拨款数量。" : "";
    }
    std::string advice() const override { return "三旬之后见效，期间此人不能另受差遣。"; }
    Outcome carryOut() override {
        if (sum > treasury) return refused("金钱不足！");
        granted = sum;
        return done("臣立即办理，请陛下耐心等候。");
    }
    void answer(const std::string& words) override {
        finish(words, [] { ++answered; });
    }
    static inline int answered = 0;
};

TEST_P(Gallery, orders) {
    openWindow<GrantWin>();
    look("order-empty");
    EXPECT_THROW(player.tap("mConfirm"), Driver::Stuck) << "off as long as somebody is missing";
    player.tap("点此选择人物");
    player.tap("mList/row0");
    player.tap("确认");
    player.tap("mAmount");
    player.tap("最大");
    player.tap("mKeyboardWin/mConfirm");
    look("order");
    auto& window = *findWindow<GrantWin>();
    window.treasury = 49999; // much can happen until he says yes
    player.tap("mConfirm");
    player.tap("金钱不足！");
    EXPECT_EQ(GrantWin::granted, 0);
    window.treasury = 50000;
    player.tap("mConfirm");
    EXPECT_EQ(GrantWin::granted, 50000);
    look("order-done");
    GrantWin::answered = 0;
    EXPECT_TRUE(goBack()) << "the back key closes the answer as a tap does";
    EXPECT_FALSE(findWindow<GrantWin>());
    EXPECT_EQ(GrantWin::answered, 1);
    GrantWin::granted = 0;
}

TEST_P(Gallery, fonts) {
    int count = 0;
    for (const char* font : {LIBIAN_TRADITIONAL, HEI_SIMPLIFIED, "一种没有的字体", LIBIAN_SIMPLIFIED}) {
        Theme::current().setFont(font);
        auto& window =
            chooseFrom<Hero>("选择人物", heroColumns("年龄 政权 忠诚"), officers(), {}, 1, nullptr);
        look(std::string("font-") + std::to_string(++count));
        window.close();
    }
}

TEST_P(Gallery, peopleAndPlacesOfThePower) {
    std::vector<HeroId> heroes;
    auto own = heroesOffered(Offer::Everybody, *getCity(CityId("C1")));
    ASSERT_GT(own.size(), 2u);
    for (Hero* hero : own) hero->ChongFeng = 0;
    own[1]->ChongFeng = 3;
    pickHeroes({.city = CityId("C1"), .source = Offer::Everybody, .figures = "政权 身份 忠诚", .most = 100},
               [&](std::vector<HeroId> chosen) { heroes = chosen; });
    player.tap("筛选");
    look("filter");
    player.tap("冲锋");
    player.tap("匹夫之勇");
    player.tap("雷厉风行");
    player.tap("雷厉风行");
    player.tap("InfluenceOfficalFilterWin/mConfirm");
    player.tap("全部");
    look("heroes");
    player.tap("确认");
    EXPECT_EQ(heroes, std::vector{own[1]->HeroID});

    // A filtered list stands in its own order until it is sorted again, the other way than before.
    for (std::size_t i = 0; i < own.size(); ++i) own[i]->Knowledge = int(10 + i);
    pickHeroes({.city = CityId("C1"), .source = Offer::Everybody, .figures = "学识 神农 神工"}, nullptr);
    SortedList& list = findWindow<CityAffairHeroListWin>()->list();
    const std::vector<Hero*> best(own.rbegin(), own.rend());
    EXPECT_EQ(list.shown<Hero>(), best);
    player.tap("学识");
    player.tap("筛选");
    player.tap("InfluenceOfficalFilterWin/mConfirm");
    EXPECT_EQ(list.shown<Hero>(), own);
    player.tap("学识");
    EXPECT_EQ(list.shown<Hero>(), best);
    player.tap("mCancel");

    std::vector<CityId> cities;
    pickCities({.city = CityId("C1"), .source = CityWish::Others},
               [&](std::vector<CityId> chosen) { cities = chosen; });
    look("cities");
    player.tap("mList/row0");
    player.tap("确认");
    ASSERT_EQ(cities.size(), 1u);
    EXPECT_NE(cities[0], CityId("C1"));
}
