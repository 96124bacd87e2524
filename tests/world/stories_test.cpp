#include "Check.h"
#include "data/RuleLookups.h"
#include "model/city/City.h"
#include "model/world/Game.h"
#include "model/world/World.h"
#include "stage/Files.h"
#include <gtest/gtest.h>

namespace fs = std::filesystem;

/// What the builder writes the game reads, whole.
TEST(Stories, Open) {
    Problems problems;
    Texts texts{fs::path(SOURCE_FOLDER) / "content", problems,
                fs::path(GAME_FOLDER) / "land" / "terrain.txt"};
    fs::path game = fs::temp_directory_path() / "stories-open";
    fs::remove_all(game);
    auto stories = makeStories(texts);
    ASSERT_FALSE(stories.empty());
    std::string usual = stage::files::programFolder();
    stage::files::setProgramFolder(game.string() + "/"); // where the rules lie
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
    }
    stage::files::setProgramFolder(usual);
    fs::remove_all(game);
}
