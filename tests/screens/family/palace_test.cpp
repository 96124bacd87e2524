#include "core/Random.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "data/codes/People.h"
#include "data/codes/Powers.h"
#include "kit/Alerts.h"
#include "kit/KitTest.h"
#include "model/army/Army.h"
#include "model/city/City.h"
#include "model/family/ImperialAudience.h"
#include "model/goods/Item.h"
#include "model/hero/Hero.h"
#include "model/influence/Bonds.h"
#include "model/world/World.h"
#include "screens/city/PlaceOrders.h"
#include "screens/round/ReportQueue.h"
#include "stage/Files.h"

using namespace stage;

/// The menu "宫廷内务" through its windows.
struct Court : testing::TestWithParam<int> {
    void TearDown() override { closeGame(); }
    Influence& we() { return *getInfluence(GlobalConstant::InfluenceID); }
    Hero& ruler() { return *we().Leader(); }
    void play(const char* ruler) { // the first story
        std::string error;
        ASSERT_TRUE(openGame(files::programFolder() + "data/sqlite/new/E00008.sqlite", error)) << error;
        GlobalConstant::InfluenceID = getHero(HeroId(ruler))->InfluenceID;
        setRandomSeed(1);
        startKit();
    }
    void order(const char* caption) {
        const MenuEntry entry = placeOrder(caption, *ruler().getPosition());
        ASSERT_EQ(entry.refusal, "") << caption;
        entry.action();
        player.wait(0.3);
    }
    void look(const std::string& name) {
        player.wait(0.3);
        EXPECT_EQ(player.textFaults(), std::vector<std::string>()) << name;
        player.picture(name + (GetParam() == 900 ? "-16x9.png" : "-4x3.png"));
    }
    void pick(const std::string& name) { // in the picker on top; on the name itself stands his page
        for (int i = 0; i < 40 && !player.findText(name); ++i)
            player.scroll("ChooseWin/mList", -3), player.wait(0.2);
        ASSERT_TRUE(player.findText(name)) << name;
        const Rect row = player.findText(name)->boundsIn(screen.stage);
        const Rect list = player.find("ChooseWin/mList")->boundsIn(screen.stage);
        player.tap(Point{list.right() - 60, row.y + row.height / 2});
        player.tap("ChooseWin/mConfirm");
        player.wait(0.2);
    }
    void readAll() {
        for (int i = 0; i < 40 && !Window::open().empty(); ++i)
            Window::open().back()->back(), player.wait(0.3);
        EXPECT_TRUE(Window::open().empty());
    }
    /// The matter is pleaded, answered and done.
    void listen(const std::string& name) {
        for (const char* step : {"-plea", "-answer"}) {
            look(name + step);
            player.tap("txtWords");
        }
        look(name + "-report");
    }
    Screen screen{1600, GetParam(), Stage::Output::Offscreen};
    Driver& player = screen.player;
};
INSTANTIATE_TEST_SUITE_P(Screens, Court, testing::Values(900, 1200));

TEST_P(Court, theEmperorIsAskedForFavours) {
    play("H529"); // 杨奉 has him in his city
    const ImperialAudience audience{ruler().Position};
    windows::open("CityAffairWin", ruler().Position);
    player.wait(0.3);
    player.tap("宫廷内务");
    look("menu");
    player.tap("觐见天子");
    look("audience");
    player.tap("入朝请安");
    listen("greeting");
    EXPECT_TRUE(player.sees("君臣友好度"));
    readAll();
    EXPECT_NE(placeOrder("觐见天子", *ruler().getPosition()).refusal, "") << "everybody was there";

    for (Hero* hero : story().getOfficalList(we().InfluenceID)) hero->setHeroAction(false); // ten days later
    order("觐见天子");
    player.tap("申请褒奖");
    look("whom-to-honour");
    player.tap("ChooseWin/mCancel"); // he thinks better of it
    player.wait(0.2);
    player.tap("申请褒奖");
    const Hero& official = *audience.people(ImperialAudience::Honour).front();
    const int total = official.getHeroTotal();
    pick(official.getFullName());
    listen("honour");
    EXPECT_GT(official.getHeroTotal(), total);
    readAll();
}

TEST_P(Court, whoDeposesTheEmperorHasHisPeopleAgainstHim) {
    play("H529");
    Influence& friendly = *story().getInfluenceList_Culture(culture::Han).back();
    ally(we(), friendly, 180);
    Hero& emperor = *ImperialAudience{ruler().Position}.emperor();
    const auto idle = ImperialAudience{ruler().Position}.attendants().size();
    order("觐见天子");
    player.tap("废黜天子");
    look("deposition-asked");
    EXPECT_TRUE(player.sees("处死天子" + emperor.getFullName() + "，失去盟友"));
    EXPECT_TRUE(player.sees("开战"));
    player.tap("mConfirmWin/mRefuse");
    player.wait(0.3);
    player.tap("mLeave");
    player.wait(0.3);
    EXPECT_NE(emperor.HealthyID, health::Dead);
    EXPECT_TRUE(we().isLeagueWithInfluence(friendly.InfluenceID));
    EXPECT_EQ(ImperialAudience{ruler().Position}.attendants().size(), idle) << "a look costs nobody his time";

    order("觐见天子");
    player.tap("废黜天子");
    player.tap("mConfirmWin/mConfirm");
    listen("deposition");
    readAll();
    for (Influence* power : story().getInfluenceList_Culture(culture::Han))
        EXPECT_TRUE(power == &we() || we().isEnemyWithInfluence(power->InfluenceID)) << power->InfluenceName;
}

TEST_P(Court, someWomenSayYes) {
    play("H36"); // 吕布
    order("娶妻纳妾");
    player.tap("选择对象");
    Hero& bride = *getHero(HeroId("H279"));
    if (bride.IdentityID == identity::Free) bride.getEmployed(we().InfluenceID, ruler().Position);
    ruler().getPosition()->setLeader(bride.HeroID);
    pick("貂蝉");
    look("wedding");
    EXPECT_TRUE(player.sees("入宫后仍任原职"));
    player.tap("mConfirm");
    look("wedding-done");
    EXPECT_TRUE(player.sees("结为夫妻"));
    EXPECT_EQ(getHero(HeroId("H279"))->IdentityID, identity::Consort);
    readAll();
    EXPECT_NE(placeOrder("娶妻纳妾", *ruler().getPosition()).refusal, "");

    ruler().setHeroAction(false);
    order("传唤妃子");
    player.tap("点此选择人物");
    pick("貂蝉");
    look("evening");
    player.tap("mConfirm");
    look("evening-done");
    EXPECT_TRUE(player.sees("经验"));
    readAll();
}
TEST_P(Court, someSayNoAndWhy) {
    play("H196"); // 刘备
    order("娶妻纳妾");
    player.tap("选择对象");
    pick("糜夫人");
    look("wedding-vain");
    EXPECT_TRUE(player.sees("声望尚缺")) << "he can read it before he asks";
    player.tap("mConfirm");
    look("wedding-refused");
    EXPECT_TRUE(player.sees("志向相去太远"));
    readAll();
    EXPECT_EQ(ruler().isAction, 0);
}

TEST_P(Court, heGivesWivesAndVisitsFriends) {
    play("H1");
    order("结缘赐婚");
    player.tap("选择女方");
    EXPECT_TRUE(player.sees("请先选择男方！"));
    Window::open().back()->back(), player.wait(0.3);
    player.tap("选择男方");
    look("grooms");
    pick("枣祗");
    player.tap("选择女方");
    look("brides");
    pick("程婉");
    look("match");
    player.tap("mConfirm");
    look("match-done");
    readAll();
    EXPECT_TRUE(story().getHeroMarry(HeroId("H18"), HeroId("H719")));

    order("拜访会友");
    player.tap("点此选择人物");
    look("hosts");
    pick("荀彧");
    look("visit");
    player.tap("mConfirm");
    look("visit-done");
    readAll();
    EXPECT_EQ(ruler().isAction, 1);
}

TEST_P(Court, aChildIsNamedServesAndInherits) {
    play("H36");
    Hero& mother = *getHero(HeroId("H281"));
    Hero* son = nullptr;
    while (!son) {
        ruler().addHeroChild2(mother);
        auto& births = GlobalConstant::world->reports<ChildNaming>();
        if (getHero(births.back().child)->Sex == "男") son = getHero(births.back().child);
        else births.clear();
    }
    showTurnResult();
    player.wait(0.3);
    for (auto [field, name] : {std::pair("mName", "霸"), {"mName2", "子强"}, {"mName3", "飞将"}}) {
        dynamic_cast<stage::Input&>(*player.find(field)).setText(""); // one is proposed
        player.tap(field), player.type(name);
    }
    player.tap("mConfirm");
    look("child-named");
    EXPECT_EQ(son->getFullName(), "吕霸");
    readAll();

    son->BirthRound -= 9 * 36;
    order("子女出仕");
    look("service");
    EXPECT_TRUE(player.sees("吕霸")) << "he has only one";
    player.tap("mTeacher");
    pick("陈宫");
    look("service-taught");
    player.tap("mConfirm");
    look("service-done");
    readAll();
    EXPECT_EQ(son->IdentityID, identity::Official);
    ASSERT_TRUE(we().addInfluenceCorps(*son, {we().getCityList(PlaceKind::SettledPlace).back()}, 0, 0, {}));

    const HeroId old = ruler().HeroID;
    order("退位让贤");
    player.tap("点此选择人物");
    look("heirs");
    pick("吕霸");
    look("abdication");
    EXPECT_TRUE(player.sees("吕霸尚无子嗣"));
    player.tap("mConfirm");
    player.wait(0.5);
    look("abdication-asked");
    EXPECT_TRUE(player.sees("解散军团“吕霸”") && player.sees("功勋全部清零"));
    player.tap("mConfirmWin/mConfirm");
    look("abdication-done");
    readAll();
    EXPECT_EQ(we().LeaderID, son->HeroID);
    EXPECT_EQ(getHero(old)->IdentityID, identity::Free);
}

TEST_P(Court, anAmnestySaysWhatItWillDo) {
    play("H1");
    order("大赦天下");
    player.tap("执行"); // the last of the four
    look("amnesty");
    player.tap("mConfirm");
    look("amnesty-proclaimed");
    EXPECT_TRUE(player.sees("开仓济民，瑞泽天下。"));
    readAll();
}

/// Whoever has the seal, a name and a great city takes the throne; what must follow does so at once.
TEST_P(Court, theThroneIsTakenBeforeTheRoundIsOver) {
    playGame(sampleGame(), InfluenceId("C1"));
    startKit();
    City& seat = *ruler().getPosition();
    Hero& emperor = *story().getHeroList(we().InfluenceID).back();
    emperor.clearOffical2();
    emperor.IdentityID = identity::PastEmperor, emperor.Position = seat.CityID;
    emperor.dealData();
    Item seal;
    seal.ItemID = ItemId("I104"), seal.Name = "传国玉玺", seal.InfluenceID = we().InfluenceID;
    story().changed(story().tItem.add(seal.ItemID, std::make_unique<Item>(seal)));
    we().Famous = 6000;
    seat.LookID = LookId("L1"), seat.LevelID = LevelId("L8"), seat.dealData();
    for (Hero* hero : story().getOfficalListWithoutLeader(we().InfluenceID))
        if (!hero->isArmyJob()) hero->Position = seat.CityID, hero->dealData();
    order("觐见天子");
    player.tap("废黜天子");
    player.tap("mConfirmWin/mConfirm");
    player.wait(0.2), player.tap("txtWords");
    player.wait(0.2), player.tap("txtWords");
    EXPECT_EQ(we().StyleID, rank::Emperor);
    look("throne");
    EXPECT_TRUE(player.sees("已称帝。"));
    for (const char* next : {"InfluenceNameListWin", "InfluenceKingdomWin"}) {
        Window::open().back()->close();
        look(std::string("throne-") + next);
        ASSERT_FALSE(Window::open().empty());
        EXPECT_TRUE(player.find(next)) << next;
    }
}

TEST_P(Court, kingsSitInOldSeats) {
    playGame(sampleGame(), InfluenceId("C1"));
    startKit();
    for (Influence& power : story().tInfluence) // of whom one is called Wu
        power.InfluenceName = power.InfluenceID.text();
    City& seat = *getCity(CityId("C2"));
    ruler().Position = seat.CityID, ruler().dealData();
    order("割据称王");
    look("kingship-missing");
    player.tap("mCancel");
    Item sword;
    sword.ItemID = ItemId("TS01"), sword.Name = "吴王剑", sword.InfluenceID = we().InfluenceID;
    story().changed(story().tItem.add(sword.ItemID, std::make_unique<Item>(sword)));
    we().Famous = 1200;
    seat.LookID = LookId("L1"), seat.LevelID = LevelId("L7"), seat.dealData();
    order("割据称王");
    look("kingship");
    player.tap("mConfirm");
    player.wait(0.5);
    player.tap("mConfirmWin/mConfirm");
    look("kingship-proclaimed");
    EXPECT_TRUE(player.sees("改国号“吴国”"));
    readAll();
    EXPECT_NE(placeOrder("割据称王", seat).refusal, "") << "a king has no conditions to meet any more";
}
