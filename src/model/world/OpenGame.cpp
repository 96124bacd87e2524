#include "data/Lists.h"
#include "model/world/Game.h"
#include "model/world/World.h"

static std::unique_ptr<RunningGame> running;

bool openGame(const std::string& path, std::string& error) {
    auto story = StoryInfo::open(path, error);
    if (!story) return false;
    InfluenceId player(story->config().InfluenceID);
    running.reset();
    running = std::make_unique<RunningGame>(std::move(story), player);
    // Values from a file are put in order once, here.
    for (City& city : running->story->tCity) city.dealData();
    // TODO(model/hero, model/influence, model/army): the same for persons, powers, armies, treasures, goods and countries
    running->world->foundStations();
    running->world->refreshCity2Influence();
    return true;
}
void closeGame() { running.reset(); }
