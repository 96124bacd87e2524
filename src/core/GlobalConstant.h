#pragma once
#include "core/Id.h"
#include <string>

namespace stage {
class Stage;
class Container;
} // namespace stage
class StoryInfo; // data/: the tables of the running game
class World;     // model/world/: what a round works on
class GameMap;   // map/view/: the open map screen
class Member;    // core/: settings and account

/// What lives as long as the program or the running game, reached from everywhere. Classes of higher floors
/// are only named here. Open windows are not: `openWindow<W>()` of the kit answers them.
struct GlobalConstant {
    // The screen.
    static stage::Stage* myStage;
    static int myStageWidth, myStageHeight; ///< pixels
    static double myScale;                  ///< stage width / 2048: screens are laid out 2048 wide
    static double WindowMode; ///< 0 full, 1 big window, 2 small; on phones a width-to-height ratio
    static std::string myOS, myOSAll;
    static stage::Container *mainContainer, *objContainer, *openningContainer, *winContainer, *ctrlContainer,
        *infoContainer; ///< from bottom to top inside the main one: map, title, windows, nothing, alerts

    // The running game; null or empty while none runs.
    static StoryInfo* dataStoryInfo;
    static World* world;
    static GameMap* myGameMap;      ///< null when a game runs without a screen: no rule may need it
    static InfluenceId InfluenceID; ///< the player's power; "GOD" while only watching
    static std::string myGameCode;
    static bool isExtraStory;

    static Member* myMember;
    static std::string myDatabasePath; ///< the writable root; ends in "/"

    // Held back input.
    static bool myActionStatus;   ///< a round runs
    static bool myArmyMoveStatus; ///< the player picks a destination on the map
    static bool myActionEvent;    ///< a search inside a city runs
    static bool isNewGame;        ///< until the opening of a new game has been read
    static bool isTrainingMode;   ///< the tutorial
    static bool isGameOver;       ///< the player's power has ended

    /// Is it the player's own power? Never while watching.
    static bool isPlayer(InfluenceId power) { return power && power == InfluenceID; }
};
