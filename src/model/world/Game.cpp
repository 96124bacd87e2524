#include "model/world/Game.h"
#include "core/GlobalConstant.h"
#include "data/StoryInfo.h"
#include "model/world/World.h"

RunningGame::RunningGame(std::unique_ptr<StoryInfo> game, InfluenceId player) : story(std::move(game)) {
    GlobalConstant::dataStoryInfo = story.get();
    GlobalConstant::InfluenceID = player;
    world = std::make_unique<World>(*story);
    GlobalConstant::world = world.get();
}
RunningGame::~RunningGame() {
    if (GlobalConstant::dataStoryInfo != story.get()) return; // another game has taken over
    GlobalConstant::world = nullptr;
    GlobalConstant::dataStoryInfo = nullptr;
    GlobalConstant::InfluenceID.clear();
}

static std::unique_ptr<RunningGame> theGame;

RunningGame& playGame(std::unique_ptr<StoryInfo> story, InfluenceId player) {
    theGame.reset();
    theGame = std::make_unique<RunningGame>(std::move(story), player);
    return *theGame;
}
void closeGame() { theGame.reset(); }
