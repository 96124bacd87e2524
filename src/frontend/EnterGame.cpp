#include "frontend/EnterGame.h"
#include "core/Constants.h"
#include "core/GlobalConstant.h"
#include "core/Text.h"
#include "core/Waiting.h"
#include "core/WindowTable.h"
#include "data/AutoSaves.h"
#include "data/Lookup.h"
#include "data/StoryCatalogue.h"
#include "data/StoryInfo.h"
#include "frontend/LessonGuide.h"
#include "kit/Alerts.h"
#include "kit/Beginning.h"
#include "model/events/Lessons.h"
#include "model/influence/Influence.h"
#include "model/world/Game.h"
#include "model/world/World.h"
#include "online/Account.h"
#include "online/GotoRegisterIDWin.h"
#include "stage/Files.h"
#include "stage/Stage.h"

using G = GlobalConstant;

/// Food has its price and a besieged place its mark before the first ten days have passed. A saved game
/// brings both along: loading it changes nothing that the player saw.
static void beginStory() {
    for (Influence* power : story().getInfluenceList()) power->refreshFoodPrice();
    G::world->markSieges();
}

void refreshWarnings() {
    for (Influence* power : story().getInfluenceList()) {
        power->refreshUseFoodPerDay();
        power->refreshFoodStatus();
    }
    G::world->getBeAttackedList();
}

static void openMap() {
    refreshWarnings();
    Waiting::say("正在展开地图...");
    G::winContainer->clear();
    for (auto& screen : G::openningContainer->children())
        screen->enabled = false; // the map lets it fade away
    windows::open("MainGame");
    Waiting::end();
    story().markSaved(); // opening the map is no order
    checkPlayable();
}

void enterNewGame(InfluenceId player, bool isExtra) {
    if (!G::dataStoryInfo) return;
    const bool isEdited = story().isChanged();
    G::InfluenceID = player;
    G::dataStoryInfo->setInfluenceID(player);
    autosaves::nameGame(story());
    G::myGameCode = G::dataStoryInfo->config().ID;
    G::isExtraStory = isExtra;
    G::isNewGame = true;
    beginStory();
    const Influence* power = getInfluence(player);
    account::sendNewGameLog(story().config().StoryName, power ? power->InfluenceName : "观看");
    openMap();
    if (isEdited) story().markNeverSaved(); // the powers that the player has changed are in no file
}

/// The file is read before the running game ends.
static bool enterSaved(const std::string& path, const std::string& complaint) {
    Waiting::say("数据加载中");
    std::string error;
    auto game = StoryInfo::open(path, error);
    Waiting::end();
    if (!game) {
        showAlert(complaint + error);
        return false;
    }
    resetGame();
    openGame(std::move(game));
    G::myGameCode = G::dataStoryInfo->config().ID;
    return true;
}

bool loadGame(const std::string& path) {
    if (!enterSaved(path, "存档数据出错，不能读取。")) return false;
    if (!G::InfluenceID) { // a file that names no player can still be watched
        G::InfluenceID = GOD_MODE;
        G::dataStoryInfo->setInfluenceID(GOD_MODE);
    }
    G::isExtraStory = StoryCatalogue().isExtraStory(G::myGameCode);
    G::world->resumed = true;
    openMap();
    return true;
}

void enterTutorial() {
    if (!enterSaved(stage::files::programFile("data/sqlite/new/teaching.sqlite"), "教学剧本无法打开。"))
        return;
    G::myGameCode.clear();
    G::isTrainingMode = true;
    Lessons::current() = {.begun = story().nGameRounds};
    beginStory();
    openMap();
    G::myStage->add<LessonGuide>();
}

std::string lostByLeaving() {
    if (!G::dataStoryInfo) return "";
    const bool isChanged = story().isChanged();
    const int rounds = story().nGameRounds - story().savedRound();
    if (G::isTrainingMode)
        return LessonGuide::wouldBeLost() || (isChanged && !Lessons::current().done)
                   ? "教学进度不会保留，下次要从第一课学起。"
                   : "";
    if (!isChanged) return "";
    if (!G::myGameMap) return "对剧本所作的改动不会保留。"; // he is still choosing a power

    std::string last; // not all is lost then
    if (const auto kept = autosaves::last(story()); kept && kept->nGameRounds >= story().savedRound())
        last =
            "，自动存档停在" + getYearAndMonth2String(kept->nGameRounds) + ARR_MONTH_PART[kept->nGameRound];
    return (rounds > 0                           ? "已有" + std::to_string(rounds) + "旬没有存档"
            : G::myActionStatus && !last.empty() ? "这一旬还没有过完" // it was saved with its orders
            : story().isNeverSaved()             ? "这局征途还没有存档"
                                                 : "本旬下达的命令还没有存档") +
           last + "。";
}
