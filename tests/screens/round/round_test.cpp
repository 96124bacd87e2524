#include "core/Member.h"
#include "core/Random.h"
#include "core/Waiting.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "data/codes/Powers.h"
#include "data/codes/People.h"
#include "kit/Alerts.h"
#include "kit/KitTest.h"
#include "map/view/GameMap.h"
#include "model/army/Army.h"
#include "model/city/City.h"
#include "model/court/CourtActions.h"
#include "model/diplomacy/Agreements.h"
#include "model/hero/Captives.h"
#include "model/hero/Journeys.h"
#include "model/influence/Announce.h"
#include "model/influence/Bonds.h"
#include "model/orders/ArmyOrder.h"
#include "model/orders/GovernorOrder.h"
#include "model/orders/MarchOrder.h"
#include "model/trade/TradeActions.h"
#include "model/trade/TradeCountry.h"
#include "model/world/Stories.h"
#include "model/world/World.h"
#include "screens/round/EndActionWin.h"
#include "screens/round/RealmNews.h"
#include "screens/round/ReportQueue.h"
#include "screens/round/RoundPlay.h"
#include "kit/Beginning.h"
#include "core/DataFolder.h"
#include "data/SaveHeader.h"
#include "stage/Files.h"
#include "stage/TempFolder.h"
#include <SDL2/SDL_keycode.h>

using namespace stage;
using G = GlobalConstant;

/// Remembers what it was asked to show, and takes the time it was given.
struct Watcher : GameMap {
    int days = 0;
    bool running = false, shown = true, bars = true, hidBars = false;
    double seconds = 0;
    std::optional<CityId> center;
    MapPoint point;
    Watcher() { G::myGameMap = this; }
    ~Watcher() override { G::myGameMap = nullptr; }
    void centerOn(MapPoint at) override { point = at; }
    void centerOn(CityId city) override { center = city; }
    void centerOn(ArmyId) override {}
    void pickDestination(const Picking&, std::function<void(const Destination*)>) override {}
    void play(std::vector<Happening>, double time, std::function<void()> done) override {
        ++days, seconds += time;
        Clock::main().after(time * 1000, done);
    }
    void refresh() override {}
    void setRunning(bool on) override { running = on; }
    void setShown(bool on) override { shown = on; }
    void setBarsShown(bool on) override { bars = on, hidBars |= !on; }
};

struct Windows : testing::TestWithParam<int> {
    Member options;
    RunningGame game;
    Screen screen{1600, GetParam(), Stage::Output::Offscreen};
    Driver& player = screen.player;
    World& world = *G::world;
    Windows() {
        options.clearData();
        options.AutoSave = 0;
        G::myActionStatus = false;
        startKit();
    }
    void look(const std::string& name) {
        EXPECT_EQ(player.textFaults(), std::vector<std::string>());
        player.picture(name + (GetParam() == 900 ? "-16x9.png" : "-4x3.png"));
    }
};
INSTANTIATE_TEST_SUITE_P(Screens, Windows, testing::Values(900, 1200));

TEST_P(Windows, aRoundGoesFromTheCommandToTheNextOne) {
    Watcher map;
    const int round = story().nGameRounds;
    const double begun = Clock::main().now();
    announce(news::Reminder, "俘虏赎回"); // as the player's own orders do
    notify(notice::Wedding, "佳期已至");
    tellFreed(*getInfluence(G::InfluenceID)->Leader(),
              *getInfluence(InfluenceId("C2"))->getCityList().front());
    windows::open("StartActionWin");
    EXPECT_TRUE(G::myActionStatus);
    player.wait(0.6);
    player.picture("start.png");
    ASSERT_TRUE(player.waitFor("第五日", 12));
    EXPECT_TRUE(map.running);
    EXPECT_FALSE(isCovered()) << "flags wave while he watches";
    look("running");
    ASSERT_TRUE(player.waitFor("本旬大事", 12));
    EXPECT_LT(Clock::main().now() - begun, 12000);
    EXPECT_EQ(map.days, 10);
    EXPECT_FALSE(map.running);
    EXPECT_EQ(story().nGameRounds, round + 1);
    player.wait(0.6);
    EXPECT_TRUE(isCovered());
    look("end");
    EXPECT_TRUE(player.sees("俘虏赎回") && player.sees("脱身")) << "what was told between rounds isn't lost";
    bool seen = false;
    for (int i = 0; i < 50 && !Window::open().empty(); ++i) {
        seen |= player.sees("佳期已至");
        Window::open().back()->close(), player.wait(0.1);
    }
    EXPECT_TRUE(seen) << "nor is a page";
    EXPECT_FALSE(G::myActionStatus);
    EXPECT_EQ(screen.stage.frameRate, 24);
}

/// As the map screen answers the key.
static void press(Driver& player) { goBack(), player.wait(0.05); }

/// What the player sees on top, by its name.
static std::string top() { return Window::open().empty() ? "" : Window::open().back()->name; }

TEST_P(Windows, reportsComeOneByOneHoweverTheyAreClosed) {
    Watcher map;
    const InfluenceId us = G::InfluenceID, them("C2");
    ASSERT_TRUE(getInfluence(them));
    City* ours = getInfluence(us)->getCityList().front();
    world.reports<TurnResult>() = {{.type = news::PowerEnds, .content = "远方的势力灭亡了！"},
                                   {.type = {14}, .content = "农田丰收", .city = ours->CityID}};
    std::string taken = getInfluence(them)->InfluenceName + "占领了";
    const auto theirs = getInfluence(them)->getCityList();
    for (City* city : {theirs.front(), theirs.back()}) { // what a stranger takes is one line
        taken += (city == theirs.front() ? "" : "、") + city->Name;
        world.reports<TurnResult>().push_back({.type = news::PlaceTaken,
                                               .content = city->Name + "易主",
                                               .city = city->CityID,
                                               .influence2 = them});
        announceOf(news::PlaceRises, *city, "升级了！");
    }
    // Who took a place for some days, and lost it again, isn't told.
    world.reports<TurnResult>().insert(
        world.reports<TurnResult>().begin(),
        {.type = news::PlaceTaken, .content = "旋得旋失", .city = theirs.front()->CityID, .influence2 = us});
    world.reports<TurnResult>().push_back(
        {.type = news::ArmyBeaten,
         .content = "某军已被" + ours->Name + "军歼灭", // a man of that name
         .influence1 = us,
         .point = MapPoint{30, 40}});
    world.reports<TurnResult>().push_back(
        {.type = news::ArmyBeaten, .content = "别军已被歼灭", .influence1 = them, .influence2 = us});
    world.reports<CampaignPage>() = {{{"第一页", "", "围城"}}, {{"第二页", "", "渡江"}}};
    world.reports<EncounterPage>() = {{{"相逢", "", "夜谈"}}};
    world.reports<BanditRaid>() = {{"甲"}, {ours->Name}};
    ours->CultureID = culture::Nomad; // strangers to their lord, and rather restless
    world.reports<Notice>() = {{.type = 1, .content = "某人"},
                               {.type = 2, .content = "某人", .title = "另有标题"}};
    world.reports<EnvoyArrival>() = {{HeroId("nobody"), them}}; // stale
    Request stale{.type = 10}, plain{.content = "援军已到"}, offer{.type = 20};
    stale.influence = InfluenceId("gone"), offer.influence = them;
    world.reports<Request>() = {stale, plain, offer};
    getInfluence(us)->getLeagueInfo(them)->isLeague = 0;
    G::myActionStatus = true;

    showTurnResult();
    EXPECT_FALSE(G::myActionStatus);
    EXPECT_TRUE(player.sees("农田丰收"));
    EXPECT_FALSE(player.sees("旋得旋失"));
    EXPECT_TRUE(player.sees(getInfluence(them)->InfluenceName + "的别军已被歼灭"));
    ASSERT_TRUE(player.sees("我方某军已被"));
    EXPECT_LT(player.findText("我方某军已被")->toStage({}).y, player.findText("农田丰收")->toStage({}).y)
        << "losses come first";
    EXPECT_FALSE(player.sees("远方的势力灭亡了！"));
    player.tap("其他势力的消息");
    EXPECT_TRUE(player.sees("远方的势力灭亡了！"));
    EXPECT_TRUE(player.sees(taken)) << taken;
    EXPECT_TRUE(player.sees(taken.substr(taken.find("了") + 3) + "升级了！")) << "so is what has risen";
    look("results");
    player.tap("我方某军已被"); // the window steps aside for the place
    EXPECT_TRUE(map.point.x == 30 && map.point.y == 40 && !map.center) << "where it fell";
    player.tap(Point{800, 450});
    player.tap("农田丰收");
    EXPECT_EQ(map.center, ours->CityID);
    EXPECT_FALSE(player.sees("农田丰收"));
    player.tap(Point{800, 450});
    player.tap("农田丰收");
    screen.stage.keyDown(SDLK_RETURN);
    EXPECT_TRUE(player.sees("农田丰收")) << "any key or tap leads back";
    player.doubleTap("mCancel");
    EXPECT_TRUE(player.sees("第一页")) << "who clicks twice reads it all the same";
    press(player);
    EXPECT_TRUE(player.sees("第二页"));
    player.tap("btnClose");
    EXPECT_TRUE(player.sees("相逢"));
    look("page");
    Window::open().back()->close();
    player.wait(0.1);
    EXPECT_TRUE(player.sees("我方据点甲、" + ours->Name + "正受到贼兵攻击"));
    EXPECT_TRUE(player.sees(ours->Name + "百姓与我异俗，赋税再轻也难太平，可在朝会上命礼部“施恩故土”。"));
    look("notice");
    player.tap("txtContent"); // the panel keeps its taps
    EXPECT_TRUE(player.sees("贼寇侵袭"));
    player.tap(Point{20, 20});
    EXPECT_TRUE(player.sees("辞官下野"));
    press(player);
    EXPECT_TRUE(player.sees("另有标题"));
    press(player);
    player.tap("我方使者已不能为我方出使，此行作罢。");
    EXPECT_TRUE(player.sees("援军已到"));
    player.tap("援军已到");

    // Whoever clicks on in a hurry decides nothing.
    const std::string question = "希望我方结盟，是否执行？";
    ASSERT_TRUE(player.sees(question));
    const Point yes = player.find("mConfirm")->toStage({20, 20});
    screen.stage.pointerDown(yes), screen.stage.pointerUp(yes);
    EXPECT_TRUE(player.sees(question));
    player.wait(0.5);
    screen.stage.keyDown(SDLK_ESCAPE);
    EXPECT_TRUE(player.sees(question)) << "nor does the key for what was there before";
    player.wait(0.6);
    look("question");
    player.tap("mConfirm");
    EXPECT_EQ(getInfluence(us)->getLeagueInfo(them)->isLeague, 1);
    EXPECT_TRUE(player.sees("求之不得！求之不得也！"));
    world.reports<Notice>() = {{.type = 3, .content = "答复之后"}}; // what an answer brings comes next
    player.tap("求之不得！求之不得也！");
    EXPECT_TRUE(player.sees("答复之后"));
    press(player);
    EXPECT_EQ(top(), "");
}

/// Also where the text names only the other side, or a realm that has a name of its own.
TEST_P(Windows, theRealmsOwnMattersStandAboveTheFold) {
    Influence &we = *getInfluence(G::InfluenceID), &they = *getInfluence(InfluenceId("C2"));
    we.InfluenceName = "魏国", we.StyleID = Influence::getInfluenceLevelID(3), we.dealData();
    Hero& ruler = *we.Leader();
    const std::string late = ruler.getFullName();
    Hero& heir = **(story().getHeroList(we.InfluenceID).end() - 1);
    heir.ParentID = ruler.HeroID, heir.Sex = "男", heir.HealthyID = health::Adult, heir.isShow = 1;
    heir.DeathRound = story().nGameRounds + 999;
    we.Money = 900000, we.Food = 900000;
    TradeCountry draft;
    draft.CountryID = CountryId("K1"), draft.Name = "大宛";
    const CountryId country =
        story().tTradeCountry.add(draft.CountryID, std::make_unique<TradeCountry>(draft)).CountryID;
    we.getCityList().front()->ArmyCount = 5000;
    Influence& corps = *getInfluence(InfluenceId("C5"));
    corps.setCorps(we);
    auto changeHands = [&](const City& place, const std::string& name,
                           const std::vector<InfluenceId>& takers) {
        InfluenceId holder = we.InfluenceID;
        for (std::size_t i = 0; i < takers.size(); ++i)
            announce({news::PlaceTaken,
                      name + "已被" + std::vector{"乙", "丙", "丁"}[i] + "占领",
                      place.CityID,
                      {},
                      std::exchange(holder, takers[i]),
                      takers[i]});
    };
    const struct {
        std::vector<std::string> lines; // from the top
        std::function<void()> happens;
    } cases[] = {
        {{"归还粮食3000石", "归还金钱2000两"},
         [&] {
             LoanOfState{we.InfluenceID, they.InfluenceID, 3000, 2000}.onLastDay();
         }},
        {{"的联盟期满"}, [&] { Coalition{.enemy = they.InfluenceID}.onLastDay(); }},
        {{"外贸交易"}, [&] { Export{.country = country, .way = 1, .power = we.InfluenceID}.onLastDay(); }},
        {{"资源已经送达"}, [&] { Aid{.country = country, .power = we.InfluenceID}.onLastDay(); }},
        {{"我城已被乙占领，又被" + they.InfluenceName + "夺去",
          "我镇已被乙占领，又被" + corps.InfluenceName + "的军团夺回"},
         [&] { // from whoever took it first, or after him
             changeHands(*they.getCityList().front(), "我城",
                         {InfluenceId("C3"), InfluenceId("C4"), they.InfluenceID});
             changeHands(*corps.getCityList().front(), "我镇", {InfluenceId("C3"), corps.InfluenceID});
         }},
        {{"我方粮草不继"}, [&] { we.refreshUseFoodPerDay(), we.Food = 0, we.setAllArmyDismissByFood(); }},
        {{"魏国的君主" + ruler.getFullName(), heir.getFullName() + "继承了"}, [&] { ruler.setDeath(); }}};
    for (auto& one : cases) {
        G::myActionStatus = true;
        one.happens();
        announce(news::PlaceRises, "远方小城升级了！", they.InfluenceID);
        showTurnResult();
        player.wait(0.1);
        EXPECT_FALSE(player.sees("远方小城")) << "only what is far away is folded";
        double above = 0;
        for (const std::string& line : one.lines) {
            ASSERT_TRUE(player.sees(line)) << line;
            EXPECT_GT(player.findText(line)->toStage({}).y,
                      std::exchange(above, player.findText(line)->toStage({}).y));
        }
        if (&one + 1 == std::end(cases)) look("own");
        Window::open().back()->close();
    }
}

TEST_P(Windows, newEnemiesAndFriendsAreNamedOnTop) {
    const InfluenceId them("C2"), friends("C3"), former("C4");
    Influence& we = *getInfluence(G::InfluenceID);
    we.getLeagueInfo(them)->isLeague = 0;
    story().updateInfluenceLeague(we.getLeagueInfo(former), 1, story().nGameRounds, 1);
    const RealmFigures before = RealmFigures::now();
    we.setInfluenceEnemy(them);
    story().updateInfluenceLeague(we.getLeagueInfo(friends), 1, story().nGameRounds, 36);
    we.getLeagueInfo(former)->isLeague = 0;
    openWindow<EndActionWin>(before);
    EXPECT_TRUE(player.sees("我方与" + getInfluence(former)->InfluenceName + "的盟约期满，彼此不再是盟友"));
    EXPECT_TRUE(player.sees(getInfluence(them)->InfluenceName + "与我方开战！"));
    EXPECT_TRUE(player.sees(getInfluence(friends)->InfluenceName + "与我方结为同盟，为期1年"));
    look("bonds");
    Window::open().back()->close();
    openWindow<EndActionWin>(RealmFigures::now());
    EXPECT_FALSE(player.sees("与我方开战！")) << "an old war is no news";
    Window::open().back()->close();
    we.getLeagueInfo(friends)->BeginRound -= 33;
    openWindow<EndActionWin>(RealmFigures::now());
    EXPECT_TRUE(player.sees("我方与" + getInfluence(friends)->InfluenceName + "的盟约还有30天期满"));
}

/// On the march, in a place that was taken, at home again, or no more.
TEST_P(Windows, whatAnArmyHasLostIsTold) {
    const Influence& we = *getInfluence(G::InfluenceID);
    City& place = *we.getCityList().front();
    City& home = *we.getCityList().back();
    std::size_t raised = 0;
    auto raise = [&](const char* name, City& at, int fallen) {
        Army draft = at.makeArmyToFight();
        draft.Name = name, draft.ArmyCount[0] = 9000, draft.LeaderID = we.getOffical()[raised++]->HeroID;
        Army& army = *story().addArmy(draft);
        army.setArmyCountKill(fallen, false);
        return &army;
    };
    raise("甲军", place, 3371);
    const Army& first = *raise("小甲军", place, 52);
    Army& marching = *raise("丙军", place, 100);
    marching.Position.clear(), marching.isOut = 1, marching.ArmyX = place.nX, marching.ArmyY = place.nY,
                               marching.dealData();
    const HeroId former = marching.LeaderID;
    marching.LieutenantID = we.getOffical()[raised++]->HeroID;
    marching.removeOfficer(former); // and the army has another id
    raise("丁军", home, 7500);
    raise("戊军", home, 640)->setArmyDismiss();
    Army& beaten = *raise("己军", home, 9000);
    announce({.type = news::ArmyBeaten,
              .content = "己军已被歼灭",
              .army = beaten.ArmyID,
              .influence1 = we.InfluenceID});
    beaten.removeArmy();
    announce({.type = news::PlaceTaken,
              .content = place.Name + "已被小甲军占领",
              .city = place.CityID,
              .army = first.ArmyID,
              .influence2 = we.InfluenceID});
    const double soldiers = RealmFigures::now().soldiers;
    Army& settlers = *raise("庚队", place, 0);
    settlers.ArmyType = armyType::Settlers, settlers.isOut = 1, settlers.dealData();
    EXPECT_EQ(RealmFigures::now().soldiers, soldiers) << "they are people on their way";
    openWindow<EndActionWin>();
    look("losses");
    for (const char* words : {"已被小甲军占领，折损52人，甲军折损3371人", "我军现有8900人，本旬折损100人",
                              "我军现有1500人，本旬折损7500人", "戊军折损640人，已不在编",
                              "己军已被歼灭，折损9000人", "同行百姓9000人。"})
        EXPECT_TRUE(player.sees(words)) << words;
    Window::open().back()->close();
    openWindow<EndActionWin>();
    EXPECT_FALSE(player.sees("折损")) << "once";
    Window::open().back()->close();
}

/// Each in one line: who was beaten off and what it cost, who was caught, who has come back.
TEST_P(Windows, whatPlacesAndPeopleWentThroughIsTold) {
    const Influence& we = *getInfluence(G::InfluenceID);
    City& place = *we.getCityList().front();
    place.ArmyCount = 20000;
    const RealmFigures before = RealmFigures::now();
    Army& enemy = *getInfluence(InfluenceId("C2"))->getArmyList().front();
    enemy.AttackCity.clear();
    place.beAttacked(enemy, 700, 100);
    const Heroes theirs = getInfluence(InfluenceId("C3"))->getOffical();
    const Heroes ours = we.getOffical();
    ASSERT_GT(theirs.size(), 2u);
    ASSERT_GT(ours.size(), 3u);
    for (Hero* captive : {theirs[1], theirs[2]})
        captive->IdentityID = identity::Captive, captive->Position = place.CityID, captive->dealData();
    const City& prison = *getInfluence(InfluenceId("C4"))->getCityList().front();
    // The prison has changed hands all day, and the last of them is caught again.
    for (const Hero* back : {ours[1], ours[2], ours[1], ours[2], ours[3]}) tellFreed(*back, prison);
    ours[3]->IdentityID = identity::Captive, ours[3]->dealData();
    place.makeNewHero(); // as an academy does
    openWindow<EndActionWin>(before);
    EXPECT_TRUE(player.sees(place.Name + "击退" + withOwner(enemy.InfluenceID, enemy.Name) + "，折损800人"));
    EXPECT_TRUE(player.sees("俘获" + theirs[1]->getFullName() + "、" + theirs[2]->getFullName() + "，关押在" +
                            place.Name) ||
                player.sees("俘获" + theirs[2]->getFullName() + "、" + theirs[1]->getFullName() + "，关押在" +
                            place.Name));
    EXPECT_TRUE(player.sees(ours[1]->getFullName() + "、" + ours[2]->getFullName() + "从" + prison.Name +
                            "脱身，回到我方"));
    EXPECT_TRUE(player.sees("到" + place.Name + "投效"));
    look("deeds");
    Window::open().back()->close();

    // What is alike is one line, also about people.
    for (Hero* one : {ours[1], ours[2]}) one->OfficalID.clear(), one->setDeath();
    for (const char* name : {"甲", "乙"})
        announce({.type = news::Birth,
                  .content = "某人的部下" + std::string(name) + "的儿子出生了，名为某！",
                  .influence2 = we.InfluenceID,
                  .alike = {.words = "喜得子女。", .person = name, .whose = "某人的部下"}});
    openWindow<EndActionWin>();
    EXPECT_TRUE(player.sees(we.InfluenceName + "的官员" + ours[1]->getFullName() + "、" +
                            ours[2]->getFullName() + "因病去世"));
    EXPECT_TRUE(player.sees("某人的部下甲、乙喜得子女"));
    Window::open().back()->close();

    // What a court has counted in many places is one line with the sum.
    const Cities places = we.getCityList();
    ASSERT_GT(places.size(), 1u);
    for (int i : {0, 1}) Census{{places[i]->CityID}, 700 + i}.onLastDay();
    openWindow<EndActionWin>();
    EXPECT_TRUE(player.sees("清点民户，人口共+1401"));
    Window::open().back()->close();

    // Whom the player knows is named first, and in any case.
    world.reports<TurnResult>().clear();
    int number = 0;
    for (const char* name : {"甲", "乙", "丙", "丁", "戊", "己", "庚", "辛", "壬"})
        announce(
            {.type = news::Death,
             .content = "某国的官员" + std::string(name) + "因病去世，享年50岁",
             .influence2 = GlobalConstant::InfluenceID,
             .alike = {
                 .words = "因病去世。", .person = name, .whose = "某国的官员", .isKnown = ++number > 4}});
    openWindow<EndActionWin>();
    EXPECT_TRUE(player.sees("某国的官员戊、己、庚、辛、壬等9人因病去世"));
    look("deaths");
}

TEST_P(Windows, whereMuchHasGoneIsTold) {
    world.beginRound();
    world.addUseMoney("armydead", 127000), world.addUseMoney("armywater", 9000);
    world.addUseMoney("tax", 250000), world.addUseMoney("officalincome", 9000);
    world.addUseMoney("otherout", 4000), world.addUseMoney("citydevelopment", 3000);
    world.addUseFood("armyuse", 30000);
    City& won = *getInfluence(G::InfluenceID)->getCityList().front();
    announce({.type = news::PlaceTaken,
              .content = won.Name + "已被甲军占领",
              .city = won.CityID,
              .influence2 = G::InfluenceID});
    openWindow<EndActionWin>();
    auto height = [&](const char* words) {
        const DisplayObject* line = player.findText(words);
        return line ? line->toStage({}).y : -1;
    };
    EXPECT_LT(height("已被甲军占领"), height("抚恤阵亡将士，用去12.7万两"));
    EXPECT_TRUE(player.sees("库金收支：税赋+25万两，官员俸禄-9000两，水战消耗-9000两，其他-7000两"));
    EXPECT_FALSE(player.sees("舟师") || player.sees("军粮收支")) << "small or daily";
    look("accounts");
}

TEST_P(Windows, aFailedSaveIsToldAndTheRoundRuns) {
    Watcher map;
    options.AutoSave = 1, options.DoRunning = 0;
    G::myDatabasePath = "/dev/null/";
    const int round = story().nGameRounds;
    std::string said;
    auto show = std::exchange(Waiting::show, [&](const std::string& text) { said += text; });
    windows::open("StartActionWin");
    ASSERT_TRUE(player.waitFor("本旬大事", 20));
    Waiting::show = show;
    EXPECT_TRUE(said.starts_with("自动保存中...")) << said;
    EXPECT_TRUE(!map.hidBars && map.bars) << "a short round would only flash without the map";
    EXPECT_EQ(story().nGameRounds, round + 1);
    EXPECT_TRUE(player.sees("自动保存失败"));
    look("failed-save");
}

TEST_P(Windows, aHeldKeyTurnsPagesDownToTheFirstQuestion) {
    for (int page = 1; page <= 70; ++page)
        world.reports<Notice>().push_back({.type = page, .content = "某事"});
    Request offer{.type = 20};
    offer.influence = InfluenceId("C2");
    getInfluence(G::InfluenceID)->getLeagueInfo(offer.influence)->isLeague = 0;
    world.reports<Request>() = {offer};
    showTurnResult();
    for (int i = 0; i < 120; ++i)
        screen.stage.keyDown(SDLK_RETURN, false, false, true), screen.stage.tick(33);
    EXPECT_TRUE(player.sees("希望我方结盟，是否执行？"));
    GlobalConstant::infoContainer->clear();
}

TEST_P(Windows, theFirstStoryRunsOnItsMap) {
    const std::string path = files::programFolder() + "data/sqlite/new/E00008.sqlite";
    std::string error;
    ASSERT_TRUE(openGame(path, error)) << error;
    G::InfluenceID = InfluenceId("C1");
    windows::open("MainGame");
    player.wait(1);
    const double begun = Clock::main().now();
    windows::open("StartActionWin");
    ASSERT_TRUE(player.waitFor("第四日", 12));
    DisplayObject* under = screen.stage.objectAt({800, 400}); // the land can be moved meanwhile
    EXPECT_TRUE(under && under->isInside(*G::objContainer));
    player.picture(GetParam() == 900 ? "map-day-16x9.png" : "map-day-4x3.png");
    ASSERT_TRUE(player.waitFor("本旬大事", 12));
    EXPECT_LT(Clock::main().now() - begun, 12000);
    player.wait(0.6);
    player.picture(GetParam() == 900 ? "map-end-16x9.png" : "map-end-4x3.png");
    player.tap("mCancel");
    player.wait(0.3);
    player.picture(GetParam() == 900 ? "map-event-16x9.png" : "map-event-4x3.png");
    resetGame();
}

TEST_P(Windows, aStateIsOfferedNoNameThatAnotherBears) {
    const InfluenceId us = G::InfluenceID;
    auto offered = [us] {
        windows::open("InfluenceNameListWin", us);
        std::vector<std::string> names;
        for (auto& child : part<Box>(*Window::open().back(), "mNames").children())
            if (auto* button = dynamic_cast<Button*>(child.get())) names.push_back(button->text());
        Window::open().back()->close();
        return names;
    };
    const auto names = offered();
    ASSERT_FALSE(names.empty());
    const auto powers = story().getInfluenceList();
    Influence& rival = *powers[powers.front()->InfluenceID == us];
    rival.InfluenceName = names.front() + "国";
    EXPECT_EQ(offered(), std::vector(names.begin() + 1, names.end()));
}

TEST_P(Windows, aHighPowerAndAChildGetTheirNames) {
    const InfluenceId us = G::InfluenceID;
    Influence& power = *getInfluence(us);
    Hero& child = **(story().getHeroList(us).end() - 1);
    power.StyleID = RankId("S4");
    power.dealData();
    world.reports<NewRank>() = {{us}, {InfluenceId("gone")}};
    world.reports<NewKingdom>() = {{us}};
    world.reports<ChildNaming>() = {{child.HeroID, power.LeaderID}};
    showTurnResult();
    player.wait(0.2);
    EXPECT_TRUE(player.sees("选取国号"));
    look("state-name");
    player.tap("mConfirm");
    EXPECT_TRUE(player.sees("国号已定为" + power.InfluenceName));
    player.tap("国号已定为");
    player.wait(0.1);
    look("plea");
    player.tap("mAlertWin");
    EXPECT_TRUE(player.sees("是否接受臣子劝谏"));
    player.wait(1);
    player.tap("取消");
    for (int plea = 0; plea < 2; ++plea) // the ruler's answer, and the next one who begs him
        player.tap("mAlertWin"), player.wait(0.1);
    EXPECT_TRUE(player.sees("是否接受臣子劝谏"));
    player.wait(1);
    player.tap("确定");
    player.tap("今即皇帝位");
    player.wait(0.1);
    EXPECT_TRUE(player.sees("子女取名"));
    auto input = [&](const char* field) -> Input& { return dynamic_cast<Input&>(*player.find(field)); };
    EXPECT_EQ(input("mName").text(), child.Name) << "one is proposed";
    input("mName").setText("");
    player.tap("mConfirm");
    player.tap("请替子女取名");
    for (auto [field, name] : {std::pair{"mName", "安"}, {"mName2", "子宁"}, {"mName3", "南山"}}) {
        input(field).setText("");
        player.tap(field);
        player.type(name);
    }
    look("child-name");
    player.tap("mConfirm");
    EXPECT_EQ(child.Name + child.Name2 + child.Name3, "安子宁南山");
    player.tap("以后就叫");
    EXPECT_EQ(top(), "");
}

TEST_P(Windows, whoOnlyWatchesSeesTheWholeRealm) {
    G::InfluenceID = InfluenceId("GOD");
    options.DoRunning = 3;
    for (int round = 0; round < 3; ++round) {
        windows::open("StartActionWin");
        ASSERT_TRUE(player.waitFor("本旬大事", 6)) << "a fast round";
        EXPECT_FALSE(player.sees("军粮"));
        EXPECT_FALSE(player.sees("其他势力的消息"));
        for (int i = 0; i < 50 && !Window::open().empty(); ++i)
            Window::open().back()->close(), player.wait(0.1);
    }
}

/// A neighbour wins over a vassal or an ally: one line says what he was, whom he follows and what that means.
TEST(RealmNews, whoTurnsToAnotherLordIsNamedWithWhatHeWas) {
    RunningGame game;
    Influence &we = *getInfluence(G::InfluenceID), &he = *getInfluence(InfluenceId("C2")),
              &lord = *getInfluence(InfluenceId("C3"));
    getInfluence(InfluenceId("C4"))->setCorps(he); // whose bonds are his: it isn't named beside him
    const std::string name = he.InfluenceName, another = name + "改奉" + lord.InfluenceName + "为宗主，";
    auto allied = [&](int rounds) { part(he, we), ally(he, we, rounds); };
    auto newsOf = [&](const std::function<void()>& happens) {
        const RealmFigures before = RealmFigures::now();
        happens();
        std::string all;
        for (const TurnResult& line : takeNews(before))
            if (line.content.find(name) != std::string::npos) all += line.content;
        return all;
    };
    const struct {
        std::function<void()> was, happens;
        std::string told;
    } cases[] = {
        {[&] { he.setAttached(we); }, [&] { he.setAttached(lord); }, "属国" + another + "与我方开战！"},
        {[&] { allied(180); }, [&] { he.setAttached(we), he.setAttached(lord); },
         "盟友" + another + "与我方开战！"},
        {[&] { allied(180); }, [&] { he.setAttached(lord); }, "盟友" + another + "盟约照旧。"},
        {[&] { allied(180); }, [&] { allied(36); },
         "盟友" + name + "与我方另订盟约，为期1年，更长的旧约作废。"},
        {[&] { he.setAttached(we); }, [&] { allied(36); }, "属国" + name + "与我方改结同盟，为期1年。"}};
    for (const bool war : {false, true}) // between us and the new lord
        for (auto& [was, happens, told] : cases) {
            part(he, we), part(he, lord), part(lord, we);
            if (war) lord.setInfluenceEnemy(we.InfluenceID);
            was();
            EXPECT_EQ(newsOf(happens), told);
        }
    for (Influence* named : {&lord, &he}) { // on a page
        part(he, we);
        auto submits = [&] { he.setAttached(we), notifySubmission({named}, we); };
        EXPECT_EQ(newsOf(submits), named == &he ? "" : name + "成为我方的附属国。");
    }
}

TEST(RealmNews, nobodyAsksForAGovernorWhomThePlayerHasNamed) {
    Member options;
    for (bool named : {false, true}) {
        openStory("C8");
        const City& seat = *story().getCityByName("安定").at(0);
        const Army& army = *seat.getCityFightArmyList().at(0);
        ASSERT_EQ(army.LeaderID, seat.LeaderID);
        EXPECT_TRUE(MarchOrder::proposal(army).carryOut().done);
        if (named) {
            EXPECT_TRUE(GovernorOrder::proposal(seat).carryOut().done);
        }
        const auto news = takeNews(RealmFigures::now());
        EXPECT_EQ(std::ranges::count(news,
                                     named ? "安定太守马超率军出征。" : "安定太守马超率军出征，请另委太守。",
                                     &TurnResult::content),
                  1);
        closeGame();
    }
}

/// Most armies of a great realm stand far behind its borders: the line names who has somewhere to go.
TEST(Waiting, onlyArmiesWithAGoalAreNamed) {
    openStory("C10");
    const City& seat = *getInfluence(G::InfluenceID)->getCapital();
    Army few = seat.makeArmyToFight();
    few.Name = "甲军", few.ArmyCount[0] = 10;
    few.LeaderID = story().getArmyOtherHero(G::InfluenceID, seat.CityID)[0]->HeroID;
    story().addArmy(few);
    auto isTold = [](const std::string& words) {
        return std::ranges::any_of(takeNews(RealmFigures::now()), [&](const TurnResult& line) {
            return line.content.find(words) != std::string::npos;
        });
    };
    EXPECT_TRUE(isTold("丹阳的周瑜军整装待发，可以出征，另有2支在各地待命。"));
    Army inland = few; // larger, and more than can be asked
    inland.Position = story().getCityByName("曲阿").at(0)->CityID, inland.ArmyCount[0] = 9000;
    int more = 0;
    for (const Hero* hero : story().getAllArmyOtherHero(G::InfluenceID))
        inland.LeaderID = hero->HeroID, more += bool(story().addArmy(inland));
    ASSERT_GT(more, 8);
    EXPECT_TRUE(isTold("丹阳的周瑜军"));
    for (Army* army : story().getInfluenceArmyInsideList(G::InfluenceID))
        if (army->Position != inland.Position) army->setArmyDismiss();
    getCity(inland.Position)->ArmyCount = 90000;
    EXPECT_TRUE(isTold("在后方无仗可打，可以移驻边境"));
    story().addArmy(few);
    for (Army* army : story().getInfluenceArmyInsideList(G::InfluenceID))
        if (army->Position != seat.CityID) army->setArmyDismiss();
    EXPECT_TRUE(isTold("甲军正在待命，眼下没有可取之处。"));
    ++story().nGameRound;
    EXPECT_FALSE(isTold("正在待命")) << "nothing can be done about it, and he knows";
    closeGame();
}

/// Once a month, as long as an enemy beside it is strong enough and nobody marches yet.
TEST(Waiting, placesThatANeighbourCouldTakeAreNamed) {
    openStory("C10");
    auto warnings = [] {
        std::string all;
        for (const TurnResult& line : takeNews(RealmFigures::now()))
            if (line.content.find("守军单薄") != std::string::npos) all += line.content;
        return all;
    };
    ASSERT_TRUE(story().isFstRoundOfMonth());
    Influence& we = *getInfluence(G::InfluenceID);
    City* weak = nullptr;
    const std::string before = warnings();
    for (City* place : we.getCityList())
        for (City* near : place->getNearCity())
            if (!weak && near->InfluenceID && !near->isOfPlayer() &&
                place->isMatchCityLook(PlaceKind::AnyCity)) {
                weak = place, near->ArmyCount = 200000, near->dealData();
                we.setInfluenceEnemy(near->InfluenceID);
            }
    ASSERT_TRUE(weak);
    EXPECT_EQ(before.find(weak->Name), std::string::npos) << before;
    weak->ArmyCount = 10, weak->dealData();
    EXPECT_NE(warnings().find(weak->Name), std::string::npos) << warnings();
    ++story().nGameRound;
    EXPECT_EQ(warnings(), "");
    closeGame();
}
