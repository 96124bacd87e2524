#include "core/WindowTable.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "data/rules/RulesArmy.h"
#include "kit/Beginning.h"
#include "kit/KitTest.h"
#include "kit/Window.h"
#include "map/view/ArmyItem.h"
#include "map/view/CityItem.h"
#include "map/view/LandView.h"
#include "map/view/MainGame.h"
#include "map/view/RescourceTool.h"
#include "model/army/Army.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include "model/world/Game.h"
#include "model/world/World.h"
#include "stage/Files.h"
#include "stage/Movie.h"
#include "stage/Services.h"
#include "stage/TempFolder.h"
#include <SDL2/SDL_hints.h>
#include <cmath>
#include <set>

using namespace stage;
using G = GlobalConstant;

/// What a tapped place would open; the real panels stand on a higher floor.
struct CityAffairWin : ::Window {
    inline static CityId opened;
    explicit CityAffairWin(CityId city) : ::Window("AlertWin") { opened = city; }
};
template <> const bool entered<CityAffairWin> = enterWindow<CityAffairWin, CityId>();

/// The first story, newly begun, on its map.
struct Play {
    Screen screen;
    Driver& player = screen.player;
    Play(int width, int height,
         Stage::Output output = std::getenv("PICTURES") ? Stage::Output::Offscreen : Stage::Output::None)
        : screen(width, height, output) {
        std::string error;
        EXPECT_TRUE(openGame(files::programFolder() + "data/sqlite/new/E00008.sqlite", error)) << error;
        G::isNewGame = true;
        windows::open("MainGame");
        player.wait(1);
    }
    ~Play() { resetGame(); }
    LandView& land() { return dynamic_cast<MainGame*>(G::myGameMap)->land(); }
};

static double apart(Point a, Point b) { return std::hypot(a.x - b.x, a.y - b.y); }

TEST(Map, opensScrollsZoomsAndOpensPlaces) {
    for (auto [width, height] : {std::pair{1920, 1080}, {1600, 1200}}) {
        Play play(width, height);
        const std::string form = width == 1920 ? "wide" : "narrow";
        const Point middle{width / 2.0, height / 2.0};
        play.player.picture("map-" + form + ".png");
        EXPECT_EQ(play.player.textFaults("mMainTool"), std::vector<std::string>());

        // A new game begins before the ruler's own gate.
        const Point home = play.land().center();
        CityItem* seat = nullptr;
        for (City& city : story().tCity)
            if (city.isOfPlayer() && apart(play.land().getCityItem(city.CityID)->getCenterPoint(), home) < 5)
                seat = play.land().getCityItem(city.CityID);
        ASSERT_TRUE(seat);
        play.player.tap(middle);
        EXPECT_EQ(CityAffairWin::opened, seat->nCityID);
        play.player.back(); // closes it

        // What is dragged follows the pointer, and stops with it.
        play.player.drag(middle, middle - Point{300, 120}, 0.4);
        play.player.wait(1.5);
        const Point after = play.land().center();
        EXPECT_LT(apart(after - home, Point{300, 120} * (2048.0 / width / play.land().zoom())), 3);
        EXPECT_EQ(::Window::open().size(), 0u) << "a drag is no tap";

        // The wheel keeps what stands in the middle.
        for (int notches : {20, -40, 3}) {
            play.screen.stage.wheel({width * 0.3, height * 0.6}, notches);
            EXPECT_LT(apart(play.land().center(), after), 3) << notches;
            play.player.wait(0.1);
            play.player.picture("map-" + form + "-" + std::to_string(notches) + ".png");
        }
        play.land().lookAt({-5000, 1e6});
        EXPECT_GE(play.land().seen().x, -1) << "beyond the edge there is nothing";
        EXPECT_LE(play.land().seen().bottom(), play.land().size().y + 1);
    }
}

/// Whoever plays on with the keys may leave the pointer at the edge of a full screen.
TEST(Map, runsOnlyFromAPointerThatHasMoved) {
    SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
    Play play(1600, 900, Stage::Output::Window);
    Stage& stage = play.screen.stage;
    stage.setFullScreen(true);
    ASSERT_TRUE(stage.fullScreen());
    const Point home = play.land().center(), edge{stage.stageWidth() / 2.0, stage.stageHeight() - 50.0};
    windows::open("CityAffairWin", getInfluence(G::InfluenceID)->getCapital()->CityID);
    stage.pointerMove(edge);
    play.player.wait(0.5);
    play.player.back();
    ASSERT_TRUE(::Window::open().empty());
    play.player.wait(3);
    EXPECT_LT(apart(play.land().center(), home), 1);
    stage.pointerMove(edge + Point{5, 0});
    play.player.wait(3);
    EXPECT_GT(play.land().center().y, home.y + 100);
}

/// One of the player's armies, standing before a gate of his.
static Army& marchOut() {
    for (Army& army : story().tArmy)
        if (army.isPlayer()) {
            const MapPoint gate = World::getCenterPoint(*getCity(army.Position));
            army.setArmyOutside(army.Position);
            army.savePosition(gate.x, gate.y + 100);
            G::world->addArmy(army);
            return army;
        }
    throw std::runtime_error("the player has no army");
}

TEST(Map, aDestinationIsChosenByTappingItsFlag) {
    Play play(1600, 900);
    Army& army = marchOut();
    G::myGameMap->refresh();
    G::myGameMap->centerOn(army.ArmyID);
    int answers = 0;
    std::optional<GameMap::Destination> chosen;
    auto answer = [&](const GameMap::Destination* there) {
        ++answers;
        chosen = there ? std::optional(*there) : std::nullopt;
    };
    G::myGameMap->pickDestination({army.ArmyID}, answer);
    play.player.back();
    EXPECT_EQ(answers, 1);
    EXPECT_FALSE(chosen) << "left without an order";
    EXPECT_FALSE(G::myArmyMoveStatus);

    G::myGameMap->pickDestination({army.ArmyID}, answer);
    const Point spot{1100, 500};
    play.player.tap(spot);
    play.player.picture("destination.png");
    EXPECT_EQ(answers, 1) << "one tap only shows the way";
    play.player.wait(0.5);
    EXPECT_TRUE(play.player.sees("mThumbMap")) << "far goals are found on it";
    EXPECT_EQ(play.player.textFaults("GetPath"), std::vector<std::string>());
    DisplayObject* flag = play.land().marks().children().back().get();
    play.player.tap(flag->toStage({15, -60}));
    ASSERT_TRUE(chosen);
    EXPECT_EQ(answers, 2);
    EXPECT_FALSE(chosen->path.empty());
    EXPECT_LT(apart({double(chosen->point.x), double(chosen->point.y)}, play.land().toMap(spot)), 3);
    EXPECT_TRUE(G::winContainer->visible);
    play.player.wait(0.5);
    EXPECT_FALSE(play.player.sees("mThumbMap")) << "it goes as it came";

    City& home = *getInfluence(G::InfluenceID)->getCapital();
    G::myGameMap->pickDestination({.draft = std::make_shared<Army>(home.makeArmyToFight())}, [](auto*) {});
    G::myGameMap->centerOn(home.CityID);
    play.player.wait(0.5);
    play.player.tap(play.land().getCityItem(home.CityID)->nameplate().toStage({0, 15}));
    EXPECT_TRUE(play.player.sees("他们就在此地")) << "nobody searches at home";
    play.player.back();

    // A place is meant by its name as well as by its figure.
    const City* mine = nullptr;
    for (const City& one : story().tCity)
        if (one.isMatchCityLook(PlaceKind::Mine) && !one.isOfPlayer() && one.InfluenceID &&
            (!mine || std::hypot(one.nX - army.ArmyX, one.nY - army.ArmyY) <
                          std::hypot(mine->nX - army.ArmyX, mine->nY - army.ArmyY)))
            mine = &one;
    ASSERT_TRUE(mine);
    G::myGameMap->pickDestination({army.ArmyID}, answer);
    G::myGameMap->centerOn(mine->CityID);
    play.player.wait(0.5);
    DisplayObject& brand = play.land().getCityItem(mine->CityID)->nameplate();
    play.player.tap(brand.toStage({0, 15}));
    EXPECT_TRUE(play.player.sees("的" + mine->Name + "约"));
    play.player.tap("mRefuse");
    --answers;
    G::myGameMap->centerOn(army.ArmyID);

    // Before he attacks or enters a place he is asked, and a no leaves everything as it was.
    const City& place = *army.getInfluence()->getNearestOtherCity(army.ArmyX, army.ArmyY);
    auto tapLand = [&](MapPoint there) {
        play.player.tap(play.land().marks().toStage({double(there.x), double(there.y)}));
    };
    for (const char* word : {"取消", "确定"}) {
        G::myGameMap->pickDestination({army.ArmyID}, answer);
        G::myGameMap->centerOn(place.CityID);
        tapLand(World::getCenterPoint(place));
        play.player.tap("mConfirm");
        EXPECT_TRUE(play.player.sees("“ " + place.Name + " ”！"));
        play.player.tap(word);
        EXPECT_EQ(chosen.has_value(), std::string(word) == "确定");
        EXPECT_FALSE(G::myArmyMoveStatus);
    }
    EXPECT_EQ(answers, 4);
    EXPECT_EQ(chosen->city, place.CityID);

    // Where he can't go or mustn't strike, the choosing ends with the reason.
    army.getInfluence()->getLeagueInfo(place.InfluenceID)->isLeague = 1;
    G::myGameMap->pickDestination({army.ArmyID}, answer);
    G::myGameMap->centerOn(place.CityID);
    tapLand(World::getCenterPoint(place));
    play.player.tap("mConfirm");
    EXPECT_TRUE(play.player.sees("陛下，不能攻击友方“ " + place.Name + " ”！"));
    EXPECT_FALSE(G::myArmyMoveStatus);
    EXPECT_EQ(answers, 5);
    EXPECT_FALSE(chosen);
    play.player.back();
    G::myGameMap->pickDestination({army.ArmyID}, answer);
    MapPoint wild{2050, 2050}; // where no way leads
    while (!G::world->getPath(army, wild, 1).grid.empty() || !G::world->citiesNear(wild.x, wild.y, 0).empty())
        if ((wild.x += 100) > 14000) wild = {2050, wild.y + 100};
    G::myGameMap->centerOn(wild);
    tapLand(wild);
    EXPECT_TRUE(play.player.sees("陛下，此路不可行！"));
    EXPECT_FALSE(G::myArmyMoveStatus);
    EXPECT_EQ(answers, 6);
    goBack();

    // Without an army the first tap names a place, or none.
    for (MapPoint there : {World::getCenterPoint(place), wild}) {
        G::myGameMap->pickDestination({}, answer);
        G::myGameMap->centerOn(there);
        tapLand(there);
        ASSERT_TRUE(chosen);
        EXPECT_EQ(chosen->city, there.x == wild.x ? CityId() : place.CityID);
    }
}

TEST(Map, aDayIsShownWithoutChangingAnything) {
    Play play(1600, 900);
    Army& army = marchOut();
    const ArmyId id = army.ArmyID;
    G::myGameMap->refresh();
    const MapPoint from{army.ArmyX, army.ArmyY}, to{from.x + 300, from.y + 100};
    army.savePosition(to.x, to.y);
    const int men = army.getArmyCount();
    ArmyItem& item = *play.land().getArmyItem(id);
    int done = 0;
    const CityId home = army.FromCity;
    G::myGameMap->play({{Happening::March, id, {}, {}, {from, {from.x + 200, from.y}, to}},
                        {Happening::CityStrike, id, {}, home, {}, 120},
                        {Happening::Fire, id, {}, home, {}, 80},
                        {Happening::Vanish, ArmyId("Anobody")}},
                       0.8, [&] { ++done; });
    play.player.wait(0.2);
    EXPECT_GT(item.x, from.x + 20) << "it is on its way";
    EXPECT_LT(item.x, to.x - 20);
    play.player.wait(0.4);
    play.player.picture("day.png");
    EXPECT_EQ(done, 0);
    play.player.wait(0.4);
    EXPECT_EQ(done, 1);
    EXPECT_EQ(item.x, to.x);
    EXPECT_EQ(army.getArmyCount(), men);
}

TEST(Map, ABattleSkillIsSeenOnWhoeverItHits) {
    Play play(1600, 900);
    Army& army = marchOut();
    const ArmyId id = army.ArmyID;
    G::myGameMap->refresh();
    G::myGameMap->centerOn(id);
    Happening skill{Happening::Skill, id, {}, army.FromCity, {}, 250}, seen = skill;
    skill.skill = SkillId("S30"), skill.hero = army.LeaderID;
    seen.skill = SkillId("S18"), seen.otherArmy = id, seen.amount = 0, seen.outwitted = true,
    seen.spread = true;
    const sound::SoundId last = sound::play("asset/music/ButtonVoice.ogg");
    G::myGameMap->play({skill, seen}, 2.5, nullptr);
    play.player.wait(0.5);
    EXPECT_TRUE(sound::playing(last + 1)) << "it is heard as well";
    EXPECT_FALSE(sound::playing(last + 2)) << "once, wherever it spreads";
    play.player.picture("skill-name.png");
    EXPECT_TRUE(play.player.sees(army.Leader()->getFullName())) << "his name stands by his face";
    play.player.wait(0.8);
    play.player.picture("skill-hit.png");
    play.player.wait(3);
    EXPECT_EQ(play.land().effects().childCount(), 0) << "nothing is left behind";

    for (const char* end : {"wounded", "missed", "badly", "dying"}) { // the arrow takes the blow's place
        skill.text = end;
        G::myGameMap->play({skill, {Happening::Speak, id, {}, {}, {}, 0, "看准那面将旗！"}}, 1, nullptr);
        play.player.wait(0.4);
        EXPECT_TRUE(play.player.sees("看准那面将旗！"));
        play.player.picture(std::string("shot-") + end + "-cry.png");
        play.player.wait(1.1);
        play.player.picture(std::string("shot-") + end + "-flight.png");
        play.player.wait(0.9);
        play.player.picture(std::string("shot-") + end + ".png");
        Movie* shot = nullptr;
        for (auto& film : play.land().effects().children())
            if (auto* movie = dynamic_cast<Movie*>(film.get()); movie && movie->hasLabel(end)) shot = movie;
        ASSERT_TRUE(shot) << end;
        EXPECT_EQ(shot->currentLabel(), end);
        play.player.wait(3);
    }
    EXPECT_EQ(play.land().effects().childCount(), 0);

    // A film that was fetched and has none of the parts is left out, and the day goes on.
    TempFolder fetched;
    files::setContentFolder(fetched.path);
    files::writeText(fetched / story().getArmySkill(skill.skill)->AttackMovie, "movie\n  frame\n");
    int done = 0;
    G::myGameMap->play({skill}, 1, [&] { ++done; });
    play.player.wait(1.5);
    EXPECT_EQ(done, 1);
    files::setContentFolder("");
}

TEST(Map, onlyTheVeryEdgeMovesTheLandBesideABar) {
    Play play(1600, 900);
    auto pushed = [&](double x, double y) { return play.land().pushedBy({x, y}); };
    const Rect bar = play.player.find("mDateTimeTool")->parent()->boundsIn(play.screen.stage);
    EXPECT_EQ(pushed(800, bar.bottom() + 10), Point()) << "here the hand waits";
    EXPECT_EQ(pushed(800, 0), Point(0, 1));
    EXPECT_EQ(pushed(800, 40), Point());
    EXPECT_EQ(pushed(50, 450), Point(1, 0));
    EXPECT_EQ(pushed(1550, 450), Point(-1, 0));
    EXPECT_EQ(pushed(800, 850), Point(0, -1)) << "no bar there";
}

TEST(Map, theBookOfWarOpensWhereItMattersMost) {
    Play play(1600, 900);
    World& world = *G::world;
    world.beginRound();
    for (auto [list, line] : {std::pair{&world.arrSelfInfo, "新官上任"},
                              {&world.arrMutingInfo, "有人密谋"},
                              {&world.arrBeAttackedInfo, "敌军将至"},
                              {&world.arrSelfInfo2, "一城失守"}}) {
        list->push_back({line, {}, {}, {}});
        windows::open("BeAttackedInformationWin");
        play.player.wait(0.3);
        EXPECT_TRUE(play.player.sees(line));
        ::Window::open().back()->close();
    }
}

TEST(Map, fogLiesOnceAndOnlyLifts) {
    std::string error;
    ASSERT_TRUE(openGame(files::programFolder() + "data/sqlite/new/E00008.sqlite", error)) << error;
    World& world = *G::world;
    ConfigRow& header = story().config();
    header.ShowMask = 1;
    world.layFog();
    auto covered = [&] {
        return std::count(header.MaskArea.begin(), header.MaskArea.end(), ',') + !header.MaskArea.empty();
    };
    const auto first = covered();
    const int tiles = header.MapColumns * header.MapRows;
    EXPECT_GT(first, tiles / 2);
    EXPECT_LT(first, tiles - 8) << "the land around the player's places lies open";
    world.layFog();
    EXPECT_EQ(covered(), first);
    world.uncover(MapPoint{900, 900}); // where four tiles meet
    EXPECT_EQ(covered(), first - 4);
    for (int y = 0; y < header.MapRows; ++y)
        for (int x = 0; x < header.MapColumns; ++x)
            world.uncover(MapPoint{x * header.MapUnitWidth, y * header.MapUnitHeight});
    EXPECT_EQ(header.MaskArea, "");
    world.layFog();
    EXPECT_EQ(header.MaskArea, "") << "who has seen everything isn't put back into the fog";
    closeGame();
}

TEST(Map, theTreasuryWritesShortNumbers) {
    struct {
        int value;
        const char *number, *unit;
    } cases[] = {{0, "0", ""},
                 {99999, "99999", ""},
                 {100000, "10", "万"},
                 {199985, "19.9", "万"},
                 {999999999, "99999.9", "万"},
                 {1000000000, "10", "亿"},
                 {2147483647, "21.4", "亿"}};
    for (auto& wanted : cases) {
        ShortFigure shown = shortFigure(wanted.value);
        EXPECT_EQ(shown.number + shown.unit, std::string(wanted.number) + wanted.unit) << wanted.value;
    }
}
