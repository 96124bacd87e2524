#include "Check.h"
#include "core/Text.h"
#include "data/RuleLookups.h"
#include "model/city/City.h"
#include "model/influence/Influence.h"
#include "model/world/Game.h"
#include "model/world/World.h"
#include "stage/TempFolder.h"
#include <gtest/gtest.h>

namespace fs = std::filesystem;

/// What the builder writes the game reads, whole.
TEST(Stories, Open) {
    Problems problems;
    Texts texts{fs::path(SOURCE_FOLDER) / "content", problems,
                fs::path(GAME_FOLDER) / "land" / "terrain.txt"};
    const TempFolder folder;
    const fs::path game = folder.path;
    auto stories = makeStories(texts);
    ASSERT_FALSE(stories.empty());
    std::string usual = stage::files::programFolder();
    stage::files::setProgramFolder(folder.path); // where the rules lie
    for (auto& story : stories) {
        write(story, game);
        std::string error;
        auto opened = StoryInfo::open((game / "data" / story.databasePath).string(), error);
        ASSERT_TRUE(opened) << story.code << ": " << error;
        EXPECT_EQ(opened->tHero.size(), int(story.persons.size()));
        EXPECT_EQ(opened->tCity.size(), int(story.places.size()));
        EXPECT_EQ(opened->rules().tArmyStyle.size(), story.rules.tArmyStyle.size());
        EXPECT_EQ(opened->tConfig.front().MapMatrix, story.config.MapMatrix);
        RunningGame running(std::move(opened));
        for (City& city : running.story->tCity)
            for (CityId id : city.NearCity) {
                City* near = running.story->getCity(id);
                ASSERT_TRUE(near) << city.Name << " has an unknown neighbour " << id.text();
                EXPECT_NE(running.world->getPath2City(city, *near).path, "")
                    << story.code << ": " << city.Name << " to " << near->Name;
            }
        for (Influence* power : running.story->getInfluenceList()) {
            const int begun = power->Famous;
            power->refreshInfluenceFamous();
            EXPECT_NEAR(begun, power->Famous, 80)
                << story.code << ": the first season's end changes the fame of " << power->InfluenceName;
        }
    }
    stage::files::setProgramFolder(usual);
}

/// Mountains leave one gap at a time, now in the north, now in the south: no search in the game gets through.
TEST(Stories, KeepTheWaysThatAreTooLongToSearch) {
    Story story;
    ConfigRow& map = story.config;
    map.MoveColumns = map.MoveRows = 100, map.MoveUnitWidth = map.MoveUnitHeight = 100;
    map.MapMatrix.assign(10000, '0');
    for (int column = 6; column < 95; column += 4)
        for (int row = 0; row < 99; ++row)
            map.MapMatrix[std::size_t((column % 8 == 6 ? row : 99 - row) * 100 + column)] = '7';
    for (auto [id, x] : {std::pair{"C1", 0}, {"C2", 200}, {"C3", 9300}}) {
        CityFields& place = story.places.emplace_back();
        place.CityID = CityId(id), place.LookID = LookId("L1"), place.nX = x, place.nY = 5000;
    }
    Ways ways;
    addRoutes(story, ways);
    ASSERT_EQ(story.rules.tPath.size(), 4u) << "C1 and C2 are neighbours, and find each other";
    const PathRow& route = story.rules.tPath.front();
    EXPECT_EQ(route.ID, "C1C3");
    int steps = 0, x = -1, y = -1;
    for (auto& cell : split(route.Path, '_')) {
        const int column = std::stoi(cell), row = std::stoi(cell.substr(cell.find(',') + 1));
        EXPECT_EQ(map.MapMatrix[std::size_t(row * 100 + column)], '0');
        if (steps++) {
            EXPECT_LE(std::max(std::abs(column - x), std::abs(row - y)), 1) << cell;
        }
        x = column, y = row;
    }
    EXPECT_GT(steps, 1500);

    story.rules.tPath.clear();
    addRoutes(story, ways);
    EXPECT_EQ(story.rules.tPath.size(), 4u) << "what is known serves the next story on the same map";
}
