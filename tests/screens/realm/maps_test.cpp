#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "data/PlaceKinds.h"
#include "data/codes/Powers.h"
#include "kit/KitTest.h"
#include "kit/RealmMap.h"
#include "kit/Window.h"
#include "model/army/Army.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include "model/round/Round.h"
#include "model/world/Stories.h"
#include "model/world/World.h"
#include "screens/realm/History.h"
#include "screens/realm/InfluenceMapWin.h"
#include "stage/TempFolder.h"
#include <filesystem>

using namespace stage;

namespace {

/// The first story as its strongest ruler sees it.
struct RealmMaps : testing::TestWithParam<int> {
    void SetUp() override { openStory("C1"); }
    void TearDown() override { closeGame(); }
    /// Names on a map lie where the land is, and may leave the screen with it.
    void look(const std::string& name, const std::string& within = "") {
        player.wait(0.7);
        EXPECT_EQ(player.textFaults(within), std::vector<std::string>()) << name;
        player.picture(name + (GetParam() == 900 ? "-16x9.png" : "-4x3.png"));
    }
    Screen screen{1600, GetParam(), Stage::Output::Offscreen};
    Driver& player = screen.player;
};
INSTANTIATE_TEST_SUITE_P(Screens, RealmMaps, testing::Values(900, 1200));

TEST_P(RealmMaps, aPowerIsChosenAndItsBooksOpen) {
    windows::open("InfluenceMapWin");
    look("map", "mBar");
    player.tap("显");
    player.wait(0.5);
    const std::string other = getHero(HeroId("H1"))->getInfluence()->InfluenceName;
    player.tap(other);
    look("map-power", "mDetails");
    player.tap("区域"), player.tap("全图");
    look("map-whole", "mDetails");
    player.tap("外交");
    look("map-leagues", "InfluenceLeagueInformationWin");
}

TEST_P(RealmMaps, namesAndLandCanBeSeen) {
    for (int i = 0; i < 36; ++i) Round().finish();
    windows::open("InfluenceMapWin");
    player.wait(0.7);
    RealmMap& map = *Window::open().back()->find<RealmMap>("mMap");
    for (bool areas : {false, true}) {
        if (areas) player.tap("区域");
        auto& names = static_cast<Container&>(*map.marks().children().back()).children();
        EXPECT_GT(names.size(), story().getInfluenceList().size() * 3 / 4);
        auto ink = [&](const DisplayObject& name) { // letters don't fill the height of their lines
            const Rect box = name.boundsIn(map);
            return Rect{box.x + 2, box.y + box.height / 8, box.width - 4, box.height * 3 / 4};
        };
        for (auto& name : names)
            for (auto& other : names) EXPECT_TRUE(&name == &other || !ink(*name).touches(ink(*other)));
    }
    player.tap("国名");
    player.tap("显");
    player.wait(0.5);
    auto& details = *Window::open().back()->find("mDetails");
    auto& list = *Window::open().back()->find("mList");
    for (const char* id : {"C1", "C10", "C2"}) {
        const Influence& power = *getInfluence(InfluenceId(id));
        static_cast<InfluenceMapWin*>(Window::open().back())->select(power);
        player.wait(0.1);
        for (const City* place : power.getCityList(2)) {
            const Point at = map.marks().toStage(map.toPicture(*place));
            EXPECT_GT(at.x, list.toStage({list.width(), 0}).x) << place->Name;
            EXPECT_LT(at.x, details.toStage({0, 0}).x) << place->Name;
        }
        const double zoom = map.zoom();
        map.bring({{}, {}, map.pictureSize().x, map.pictureSize().y});
        static_cast<InfluenceMapWin*>(Window::open().back())->select(power);
        EXPECT_EQ(map.zoom(), zoom) << "a great realm doesn't leave the next one small";
    }
}

TEST_P(RealmMaps, aFinishedWallStandsOnTheMap) {
    auto shown = [&] {
        windows::open("InfluenceMapWin");
        player.wait(0.7);
        const ImagePtr picture = screen.stage.capture();
        Window::open().back()->close();
        player.wait(0.1);
        return std::vector(picture->pixels().begin(), picture->pixels().end());
    };
    const auto before = shown();
    EXPECT_TRUE(shown() == before);
    for (const char* wall : {"E17", "E18", "E19"}) {
        Influence& power = *getInfluence(GlobalConstant::InfluenceID);
        power.Events.add(PowerEventId(wall));
        EXPECT_FALSE(shown() == before) << wall;
        power.Events.remove(PowerEventId(wall));
    }
}

TEST_P(RealmMaps, aPlaceIsColouredAndTappedByItsShape) {
    windows::open("PeopleDensityMapWin");
    player.wait(0.7);
    RealmMap& map = *Window::open().back()->find<RealmMap>("mMap");
    const City& place = *getInfluence(GlobalConstant::InfluenceID)->getCityList(2)[0];
    const Point at = map.marks().toStage(map.toPicture(place));
    auto pixel = [&] {
        player.wait(0.1);
        return screen.stage.capture()->pixel(int(at.x), int(at.y));
    };
    for (Color color : {0x00ff00u, 0x0000ffu}) {
        map.paint(place.CityID.text(), color);
        map.repaint();
        const std::uint32_t shown = pixel();
        EXPECT_GT(color == 0x0000ffu ? shown & 255 : shown >> 8 & 255, 150u) << std::hex << shown;
    }
    CityId tapped;
    map.placeTapped = [&](CityId id) { tapped = id; };
    screen.stage.pointerDown(at);
    screen.stage.pointerUp(at);
    EXPECT_EQ(tapped, place.CityID);
    tapped.clear();
    screen.stage.pointerDown(at);
    screen.stage.pointerMove(at + Point{60, 0});
    screen.stage.pointerUp(at + Point{60, 0});
    EXPECT_FALSE(tapped) << "that was a drag";
}

TEST_P(RealmMaps, armiesOutsideStandOnTheirMap) {
    auto outside = [] { // of the others
        return std::ranges::any_of(story().getAllArmyList(),
                                   [](const Army* army) { return army->isOutside() && !army->isPlayer(); });
    };
    for (int i = 0; i < 60 && (i < 12 || !outside()); ++i) Round().finish();
    windows::open("ArmyMapWin", GlobalConstant::InfluenceID);
    player.wait(0.7);
    player.tap("敌方");
    player.tap("据点");
    look("armies", "mFigures");
    player.tap("全屏");
    look("armies-whole", "mFigures");
    EXPECT_TRUE(player.sees("还原"));
    EXPECT_THROW(player.tap("部队指令"), Driver::Stuck) << "orders reach only our own";
}

TEST_P(RealmMaps, menInAFortAreAnArmyToo) {
    Army& fort = *getInfluence(GlobalConstant::InfluenceID)->getArmyList().at(0);
    const City& home = *getCity(fort.Position);
    fort.setArmyOutside(home.CityID);
    fort.ArmyType = ArmyTypeId("T7"), fort.savePosition(home.nX + 400, home.nY);
    GlobalConstant::world->addArmy(fort);
    windows::open("ArmyMapWin", GlobalConstant::InfluenceID);
    player.wait(0.7);
    look("fort");
    EXPECT_TRUE(player.sees(fort.Name));
}

TEST_P(RealmMaps, aSumLeadsToWhereItComesFrom) {
    for (int i = 0; i < 3; ++i) Round().finish();
    windows::open("InfluenceMoneyInfomationWin");
    player.tap("军队粮饷 ›");
    look("upkeep");
    Army* army = getInfluence(GlobalConstant::InfluenceID)->getArmyList().at(0);
    player.tap(army->Name);
    player.wait(0.3);
    EXPECT_EQ(Window::open().back()->name, "InfluenceArmyEditActionWin");
}

TEST_P(RealmMaps, theBookOfLabourListsTheHanAlone) {
    const Influence& power = *getInfluence(GlobalConstant::InfluenceID);
    const Cities cities = power.getCityList(PlaceKind::AnyCity);
    ASSERT_GE(cities.size(), 2u);
    auto open = [&](const Cities& foreign) {
        for (City* place : foreign) place->CultureID = culture::Nomad, place->dealData();
        windows::open("InfluenceBuildingEvent2CityWin", power.InfluenceID);
        player.wait(0.3);
    };
    open({cities[0]});
    look("labour");
    EXPECT_TRUE(player.sees(cities[1]->Name) && !player.sees(cities[0]->Name));
    Window::open().back()->close();
    open(cities);
    EXPECT_TRUE(player.sees("我方没有需要服徭役的城市。"));
}

TEST_P(RealmMaps, deedsBecomeAPictureOfThePlayers) {
    const TempFolder folder;
    setenv("XDG_PICTURES_DIR", folder.path.c_str(), 1);
    windows::open("ShareAchievement2InfluenceWin", GlobalConstant::InfluenceID);
    player.wait(0.2);
    player.tap("保存图片");
    unsetenv("XDG_PICTURES_DIR");
    int pictures = 0;
    for (auto& file : std::filesystem::directory_iterator(folder.path)) {
        const auto image = Image::load(file.path().string());
        ASSERT_TRUE(image);
        EXPECT_GT(image->width(), 800);
        ++pictures;
    }
    EXPECT_EQ(pictures, 1);
}

/// Two years of conquests and gifts, month after month, each with its page.
TEST_P(RealmMaps, historiesPlayByThemselves) {
    for (int i = 0; i < 72; ++i) Round().finish();
    City& place = *getInfluence(GlobalConstant::InfluenceID)->getCityList(2)[0];
    place.recordHandover(4, *place.getInfluence(), *getInfluence(InfluenceId("C1")));
    const auto months = historyMonths();
    ASSERT_FALSE(months.empty());
    EXPECT_EQ(months.back().pages.back().placeName, place.Name);

    windows::open("VicissitudeMapWin");
    look("rise-begin");
    player.wait(12);
    EXPECT_TRUE(player.sees("播放")) << "it has come to today";
    look("rise-end");
    Window::open().back()->close();

    windows::open("VicissitudeMap2Win");
    player.wait(0.9);
    player.picture(std::string("conquest-begin") + (GetParam() == 900 ? "-16x9.png" : "-4x3.png"));
    player.wait(3);
    look("conquest-page");
    std::size_t pages = 0;
    for (auto& month : months) pages += month.pages.size();
    player.wait(8 * double(pages));
    EXPECT_EQ(Window::open().size(), 1u) << "the last page has gone, and the map stays";
    EXPECT_TRUE(player.sees(months.back().caption));
    Window::open().back()->close();

    windows::open("VicissitudeMap2Win");
    ASSERT_TRUE(player.waitUntil([] { return Window::open().size() == 2; }));
    player.tap("返回");
    player.wait(0.2);
    EXPECT_TRUE(Window::open().empty()) << "one tap leaves, also while a page is shown";
}

/// What "兴亡史" tells, leaf by leaf.
std::vector<std::string> toldHistory(Driver& player) {
    windows::open("VicissitudeMapWin");
    player.wait(0.3);
    Window& window = *Window::open().back();
    auto& time = *window.find<Slider>("mTime");
    std::vector<std::string> leaves;
    for (int leaf = 0; leaf <= int(time.to); ++leaf) {
        time.set(leaf);
        EventInfo moved{Event::Change, &time};
        time.emit(moved);
        leaves.push_back(window.find<TextField>("txtDate")->text() + "\n" +
                         window.find<TextField>("txtChronicle")->text());
    }
    window.close();
    player.wait(0.1);
    return leaves;
}

TEST_P(RealmMaps, historyIsToldInTheOrderOfTimeAlsoAfterLoading) {
    auto play = [](int rounds) {
        while (rounds--) Round().finish();
    };
    auto tells = [](const std::string& leaf, const std::string& what) {
        return leaf.find(what) != std::string::npos;
    };
    EXPECT_TRUE(tells(toldHistory(player).at(0), "184年二月：张角兄弟")) << "what came before the story";
    story().addInformationVicissitude("鄄城失守");
    play(12);
    Influence& renamed = *getInfluence(InfluenceId("C5"));
    const std::string before = renamed.InfluenceName;
    renamed.InfluenceName = "大荆", renamed.dealData();
    play(16);
    const auto told = toldHistory(player);
    EXPECT_TRUE(tells(told.at(0), "鄄城失守"));
    for (auto& leaf : told)
        EXPECT_FALSE(tells(leaf, "大荆自立") || tells(leaf, before + "败亡"))
            << "a new name is no new power: " << leaf;

    const TempFolder folder;
    std::string error;
    ASSERT_TRUE(story().saveNow(folder.path + "/game.sqlite", error)) << error;
    ASSERT_TRUE(openGame(folder.path + "/game.sqlite", error)) << error;
    EXPECT_EQ(toldHistory(player), told);
    play(9);
    auto later = toldHistory(player);
    ASSERT_EQ(later.size(), told.size() + 1);
    later.resize(told.size() - 2); // the last one was today's, and the season before it went on
    EXPECT_EQ(later, std::vector(told.begin(), told.end() - 2));
}

} // namespace
