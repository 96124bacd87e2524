#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "kit/KitTest.h"
#include "kit/Pickers.h"
#include "kit/Window.h"
#include "model/city/City.h"
#include "data/codes/People.h"
#include "model/goods/Item.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include "model/orders/ExileOrder.h"
#include "model/orders/OfficeOrder.h"
#include "model/world/Soundness.h"
#include "stage/Files.h"
#include <SDL2/SDL_keycode.h>

using namespace stage;

/// The first story, played by 曹操.
struct CaoCao : testing::Test {
    void SetUp() override {
        std::string error;
        ASSERT_TRUE(openGame(files::programFolder() + "data/sqlite/new/E00008.sqlite", error)) << error;
        ruler = getHero(HeroId("H1"));
        ASSERT_EQ(ruler->getFullName(), "曹操");
        GlobalConstant::InfluenceID = ruler->InfluenceID;
        seat = ruler->getPosition();
    }
    void TearDown() override { closeGame(); }
    void look(const std::string& name) {
        player.wait(0.3);
        EXPECT_EQ(player.textFaults(), std::vector<std::string>()) << name;
        player.picture(name + ".png");
    }
    /// What may stand further down in the list that is open.
    void tapInList(const std::string& list, const std::string& text) {
        for (int i = 0; i < 60 && !player.sees(text); ++i) player.scroll(list, -3);
        player.tap(text);
    }
    Hero* ruler = nullptr;
    City* seat = nullptr;
    Screen screen{1600, 900, Stage::Output::Offscreen};
    Driver& player = screen.player;
};

TEST_F(CaoCao, isBoundToLiuBeiChainByChain) {
    openHeroProfile({ruler}, *ruler);
    player.tap("关系");
    EXPECT_THROW(player.tap("查看关系"), std::exception); // until somebody is chosen
    player.tap("选择人物");
    look("powers");
    tapInList("mContent", "刘备");
    player.tap("mConfirm");
    look("people");
    tapInList("mList", "刘备");
    player.tap("mConfirm");
    player.tap("查看关系");
    look("chains");
    EXPECT_TRUE(player.sees("双方关系图"));
    const HeroId other = getHero(HeroId("H196"))->HeroID;
    const auto chains = ruler->getHeroRelation(other);
    EXPECT_GT(chains.size(), 5u);
    for (auto& chain : chains) {
        EXPECT_LE(chain.size(), 5u);
        for (std::size_t i = 1; i < chain.size(); ++i)
            EXPECT_EQ(getHero(chain[i - 1])->getHeroRelation2ExtraContent(other).empty(), chain[i] != other);
    }
}

/// Who taps the one that a list of several proposes takes him, who taps another wants him instead; the next
/// taps add.
TEST_F(CaoCao, sendsForWhomHeTaps) {
    for (auto [form, part] : {std::pair{"CityHRRewardWin", "mPeople"}, {"CityHRCallHeroWin", "mList"}})
        for (bool another : {false, true}) {
            windows::open(form, seat->CityID);
            auto& list = dynamic_cast<SortedList&>(*player.find(part));
            const auto all = list.shown<Hero>(), proposed = list.chosen<Hero>();
            ASSERT_EQ(proposed.size(), 1u) << form;
            const int row = int(std::ranges::find(all, proposed[0]) - all.begin()), next = row ? 0 : 1;
            list.list().rowClicked(another ? next : row);
            EXPECT_EQ(list.chosen<Hero>(), std::vector{all[std::size_t(another ? next : row)]}) << form;
            list.list().rowClicked(another ? row : next);
            EXPECT_EQ(list.chosen<Hero>().size(), 2u) << form;
            Window::open().back()->close();
        }
}

/// One order after the other through its window: somebody advises, gets an office and a treasure, and loses
/// all of it again.
TEST_F(CaoCao, namesRewardsAndDismissesPeople) {
    Influence& power = *getInfluence(GlobalConstant::InfluenceID);
    power.Money = 500000, power.dealData();
    ASSERT_EQ(findFaults(), std::vector<std::string>());
    auto open = [&](const char* window) {
        windows::open(window, seat->CityID);
        player.wait(0.2);
    };
    auto said = [&] { // what the officer answers is read
        player.wait(0.2);
        ASSERT_FALSE(Window::open().empty());
        Window::open().back()->close();
        player.wait(0.2);
    };

    power.setCounsellor({});
    open("CityHRCounsellorWin");
    player.tap("任命");
    said();
    Hero& adviser = *power.Counsellor();
    for (const Hero* one : power.getHeroList())
        if (one != ruler && isServing(one->IdentityID)) {
            EXPECT_LE(one->Intelligence, adviser.Intelligence);
        }

    Hero* raised = nullptr;
    for (Hero* one : ExileOrder::offered(*seat))
        if (one != &adviser && !ConfermentOrder::deserved(*one).empty()) raised = one;
    ASSERT_TRUE(raised);
    raised->clearOffical();
    const std::array before{raised->Control, raised->Power, raised->Intelligence, raised->Knowledge};
    open("CityHRConfermentWin");
    player.tap("mHero");
    tapInList("mList", raised->getFullName());
    player.tap("ChooseWin/mConfirm");
    player.tap("封赏");
    said();
    EXPECT_NE(raised->OfficalID, "");
    open("CityHRRemoveConfermentWin");
    tapInList("mList", raised->getFullName());
    player.tap("剥夺");
    said();
    EXPECT_EQ(raised->OfficalID, "");
    EXPECT_EQ((std::array{raised->Control, raised->Power, raised->Intelligence, raised->Knowledge}), before);

    Item treasure;
    treasure.ItemID = ItemId("I9001"), treasure.Name = "无名剑", treasure.StyleID = ItemStyleId("S2");
    treasure.InfluenceID = power.InfluenceID, treasure.isShow = 1, treasure.Power = 5;
    story().changed(story().tItem.add(treasure.ItemID, std::make_unique<Item>(treasure)));
    raised->BingQi.clear();
    const int strength = raised->Power;
    openHeroProfile({raised}, *raised);
    player.tap("技能物品");
    player.tap("兵器　－");
    tapInList("mItems", "无名剑");
    look("treasures");
    player.tap("赐予");
    player.wait(0.5); // a double click doesn't take it back
    EXPECT_EQ(raised->BingQi, treasure.ItemID);
    EXPECT_EQ(raised->Power, strength + 5);
    player.tap("收回");
    player.wait(0.2);
    EXPECT_EQ(raised->BingQi, "");
    EXPECT_EQ(raised->Power, strength);
    while (!Window::open().empty()) Window::open().back()->close();

    open("CityHRFireWin");
    tapInList("mList", raised->getFullName());
    player.tap("流放");
    player.tap("确定");
    said();
    EXPECT_EQ(raised->InfluenceID, "");
    EXPECT_EQ(findFaults(), std::vector<std::string>());
}

/// After the willing the form proposes others; who only pressed Enter spent an official's day on a no.
TEST_F(CaoCao, enterAsksOnlyTheWilling) {
    startKit(); // keys are heard
    windows::open("CityHREmployWin", seat->CityID);
    auto& list = dynamic_cast<SortedList&>(*player.find("mList"));
    const auto people = list.shown<Hero>();
    ASSERT_GE(people.size(), 2u);
    for (int apart : {0, 500}) { // the first would gladly serve him, the second never
        Hero& person = *people[apart > 0];
        person.Position = seat->CityID, person.IdentityID = IdentityId("I1"),
        person.Honor = person.Income = 0;
        person.Friendly = (ruler->Friendly + apart) % 1000, person.dealData();
    }
    auto idle = [&] { return story().getCityOfficalNoAction(seat->InfluenceID, seat->CityID).size(); };
    auto& ask = dynamic_cast<Button&>(*player.find("mConfirm"));
    const std::size_t before = idle();
    for (const Hero* one : {people[0], people[1]}) {
        const auto rows = list.shown<Hero>();
        list.list().rowClicked(int(std::ranges::find(rows, one) - rows.begin()));
        EXPECT_EQ(ask.styleName() == "primary", one == people[0]) << one->getFullName();
    }
    look("unwilling");
    screen.stage.keyDown(SDLK_RETURN), player.wait(0.5);
    EXPECT_EQ(idle(), before) << "Enter asks nobody who would say no";
    player.tap("mConfirm");
    EXPECT_EQ(idle(), before - 1) << "the player may";
}
