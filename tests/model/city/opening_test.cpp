#include "core/GlobalConstant.h"
#include "data/Lists.h"
#include "data/Lookup.h"
#include "data/SampleGame.h"
#include "data/rules/Rules.h"
#include "model/world/World.h"
#include "stage/Files.h"
#include <gtest/gtest.h>
#include <unistd.h>

TEST(Stations, areFoundedOnceBesideTheirHosts) {
    auto rules = std::make_shared<Rules>(*sampleRules());
    rules->tCityStation.push_back({CityId("ST1"), "驿站", CityId("C3"), 30, -20});
    rules->tCityStation.push_back({CityId("ST2"), "驿站", CityId("C999"), 0, 0});
    RunningGame game(sampleGame({}, rules), InfluenceId("C1"));
    game.world->foundStations();
    City* station = getCity(CityId("ST1"));
    ASSERT_TRUE(station);
    EXPECT_EQ(station->nX, getCity(CityId("C3"))->nX + 30);
    EXPECT_TRUE(isMatchCityLook(station->LookID, PlaceKind::Station));
    EXPECT_TRUE(station->InfluenceID.empty());
    EXPECT_EQ(game.story->tCity.size(), 61);
    game.world->foundStations();
    EXPECT_EQ(game.story->tCity.size(), 61);

    auto battle = sampleGame({}, rules);
    battle->config().ID = "S00001";
    RunningGame other(std::move(battle), InfluenceId("C1"));
    other.world->foundStations();
    EXPECT_EQ(getCity(CityId("ST1")), nullptr);
}

TEST(Opening, aBadFileLeavesTheRunningGameAlone) {
    namespace files = stage::files;
    const std::string folder = ::testing::TempDir() + "opening-" + std::to_string(::getpid()) + "/",
                      before = files::programFolder();
    files::makeFolder(folder);
    files::setProgramFolder(folder);
    writeSampleRules(folder);
    auto game = sampleGame();
    game->config().InfluenceID = "C2";
    game->getCity(CityId("C1"))->NongGeng = 5000;
    std::string error;
    ASSERT_TRUE(game->saveNow(folder + "good.sqlite", error)) << error;
    files::writeText(folder + "bad.sqlite", "no game");

    ASSERT_TRUE(openGame(folder + "good.sqlite", error)) << error;
    EXPECT_EQ(GlobalConstant::InfluenceID, "C2");
    EXPECT_EQ(getCity(CityId("C1"))->NongGeng, City::MAX_PROPERTY) << "values are put in order at once";
    StoryInfo* running = GlobalConstant::dataStoryInfo;
    EXPECT_FALSE(openGame(folder + "bad.sqlite", error));
    EXPECT_NE(error, "");
    EXPECT_EQ(GlobalConstant::dataStoryInfo, running);
    closeGame();
    EXPECT_EQ(GlobalConstant::world, nullptr);
    files::setProgramFolder(before);
    files::remove(folder);
}
