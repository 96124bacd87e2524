#include "core/GlobalConstant.h"

stage::Stage* GlobalConstant::myStage = nullptr;
int GlobalConstant::myStageWidth = 0, GlobalConstant::myStageHeight = 0;
double GlobalConstant::myScale = 1, GlobalConstant::WindowMode = 0;
std::string GlobalConstant::myOS = "MacOS", GlobalConstant::myOSAll;
stage::Container *GlobalConstant::mainContainer = nullptr, *GlobalConstant::objContainer = nullptr,
                 *GlobalConstant::openningContainer = nullptr, *GlobalConstant::winContainer = nullptr,
                 *GlobalConstant::ctrlContainer = nullptr, *GlobalConstant::infoContainer = nullptr;
StoryInfo* GlobalConstant::dataStoryInfo = nullptr;
World* GlobalConstant::world = nullptr;
GameMap* GlobalConstant::myGameMap = nullptr;
InfluenceId GlobalConstant::InfluenceID;
std::string GlobalConstant::myGameCode;
bool GlobalConstant::isExtraStory = false;
Member* GlobalConstant::myMember = nullptr;
std::string GlobalConstant::myDatabasePath;
bool GlobalConstant::myActionStatus = false, GlobalConstant::myArmyMoveStatus = false,
     GlobalConstant::myActionEvent = false, GlobalConstant::isNewGame = false,
     GlobalConstant::isTrainingMode = false, GlobalConstant::isGameOver = false;
