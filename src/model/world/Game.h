#pragma once
#include "core/Id.h"
#include <memory>
#include <string>

class StoryInfo;
class World;

/// Makes a game the running one, with its world, as long as this object lives. No screen is needed.
class RunningGame {
  public:
    RunningGame(); ///< the sample realm, played by its first power
    explicit RunningGame(std::unique_ptr<StoryInfo> game, InfluenceId player = InfluenceId("C1"));
    ~RunningGame();
    RunningGame(const RunningGame&) = delete;
    std::unique_ptr<StoryInfo> story;
    std::unique_ptr<World> world;
};

/// Opens a game file and plays it from now on, as the power that its header names. When it can't be opened,
/// the game that runs goes on, and `error` says why.
bool openGame(const std::string& path, std::string& error);
void openGame(std::unique_ptr<StoryInfo> story); ///< the same with a file that was read already
RunningGame& playGame(std::unique_ptr<StoryInfo> story,
                      InfluenceId player); ///< the same with one that is open already
void closeGame();
