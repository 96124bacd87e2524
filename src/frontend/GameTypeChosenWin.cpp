#include "core/DataFolder.h"
#include "core/Waiting.h"
#include "data/StoryCatalogue.h"
#include "frontend/EnterGame.h"
#include "kit/Alerts.h"
#include "kit/Window.h"
#include "online/Addresses.h"
#include "online/DownloadFile.h"
#include "online/NetData.h"
#include "stage/Files.h"
#include <nlohmann/json.hpp>

using namespace stage;

/// What kind of game: the stories and battles of the catalogue, or the tutorial.
class GameTypeChosenWin : public Window {
  public:
    GameTypeChosenWin();

  private:
    void openStories(int type, const std::string& none);
};

/// Takes the list of stories that the publisher's server offers now, with what belongs to it.
void getNewestStory();

template <> const bool entered<GameTypeChosenWin> = enterWindow<GameTypeChosenWin>();

static bool copyCatalogue() {
    return files::copy(files::programFile("data/sqlite/edit/story.sqlite"),
                       datafolder::path(datafolder::STORY_LIST));
}

GameTypeChosenWin::GameTypeChosenWin() : Window("GameTypeChosenWin") {
    closeOnBackdrop();
    onClick("mStory", [this] { openStories(1, "基础剧本内容为空。"); });
    onClick("mAdded", [this] { openStories(2, "新增剧本内容为空。"); });
    onClick("mBattle", [this] { openStories(3, "史实战役内容为空。"); });
    onClick("mTeaching",
            [this] { showConfirm("即将进入新手教学模式，是否继续？", whileOpen([] { enterTutorial(); })); });
    onClick("mReset", [this] {
        showConfirm("是否执行重置剧情数据库？",
                    whileOpen([] { showAlert(copyCatalogue() ? "重置成功。" : "初始化剧情数据库失败。"); }));
    });
    onClick("mUpdate", [] { getNewestStory(); });
    allow("mUpdate", serverAddress().empty() ? NO_SERVER : "");
    if (!files::exists(datafolder::path(datafolder::STORY_LIST)) && !copyCatalogue())
        showAlert("启动剧情数据库失败。请检查此文件夹能否写入：" + datafolder::path());
}

void GameTypeChosenWin::openStories(int type, const std::string& none) {
    StoryCatalogue catalogue;
    auto stories = type == 1   ? catalogue.getNewStoryList()
                   : type == 2 ? catalogue.getNewStoryAddList()
                               : catalogue.getNewBattleList();
    if (stories.empty()) {
        const bool whole = catalogue.damage().empty();
        return showAlert(whole ? none : "剧本列表已经损坏，点“重置剧情”就能恢复。存档不受影响。");
    }
    windows::open("NewStoryWin", type);
    close();
}

void getNewestStory() {
    std::string address = serverPage(URL_NEWEST_STORY);
    Waiting::say("数据加载中");
    auto failed = [](const Json&) {
        Waiting::end();
        showAlert("更新失败。");
    };
    auto received = [failed](const Json& reply) {
        Waiting::end();
        if (!reply.contains("story")) return;
        std::vector<StoryRow> stories;
        for (auto& entry : reply["story"])
            stories.push_back({jsonText(entry, "id"), jsonText(entry, "story_name"),
                               jsonText(entry, "database_path"), jsonText(entry, "background_path"),
                               jsonInt(entry, "frozen"), jsonText(entry, "story_music"),
                               jsonInt(entry, "extra"), jsonInt(entry, "number"),
                               jsonText(entry, "game_code"), jsonInt(entry, "type")});
        std::string error;
        if (!StoryCatalogue().setStoryData(stories, error)) return showAlert("更新失败。" + error);
        std::string package = jsonText(reply, "opennning_package");
        if (package.empty()) return showAlert("更新完成。");
        DownloadFile(package, datafolder::path(), "",
                     {.onOk = [] { showAlert("更新完成。"); },
                      .onFail = [] { showAlert("更新完成，但是相关资源包更新失败。"); }},
                     true);
    };
    getNetData({.address = address, .onOk = received, .onFail = failed, .isNeed = false, .isTimeOut = false});
}
