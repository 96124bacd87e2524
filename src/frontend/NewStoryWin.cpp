#include "core/DataFolder.h"
#include "core/Text.h"
#include "data/SaveHeader.h"
#include "data/StoryCatalogue.h"
#include "frontend/NewGameWin.h"
#include "kit/Alerts.h"
#include "kit/Window.h"
#include "online/Addresses.h"
#include "online/DownloadFile.h"
#include "online/NetData.h"
#include "stage/Files.h"
#include "stage/Picture.h"
#include <set>

using namespace stage;

/// The stories of one kind, each with its picture and how it begins. A tap opens the choice of a power.
class NewStoryWin : public Window {
  public:
    explicit NewStoryWin(int type);

  private:
    void showStories();
    std::string fileOf(const StoryRow& story) const;
    void addStory(const StoryRow& story);
    void fetch(const StoryRow& story); ///< what belongs to it, from the server
    int type;
    std::set<std::string> broken; ///< files that a tap couldn't open
};

template <> const bool entered<NewStoryWin> = enterWindow<NewStoryWin, int>();

NewStoryWin::NewStoryWin(int type) : Window("NewStoryWin"), type(type) {
    setText("mPanel", type == 1 ? "基础剧本" : type == 2 ? "新增剧本" : "史实战役");
    showStories();
}

void NewStoryWin::showStories() {
    StoryCatalogue catalogue;
    part<ScrollArea>("mStories").content().clear();
    for (auto& story : type == 1   ? catalogue.getNewStoryList()
                       : type == 2 ? catalogue.getNewStoryAddList()
                                   : catalogue.getNewBattleList())
        addStory(story);
}

/// The list may have come from outside: only files below the program's and the data folder are opened. One
/// that was fetched and can't be read counts for nothing, so that it hides no sound one and can be fetched
/// again.
std::string NewStoryWin::fileOf(const StoryRow& story) const {
    auto below = [&](const std::string& folder) {
        return files::safeBelow(folder, story.DatabasePath).value_or("");
    };
    if (std::string fetched = below(datafolder::path());
        !broken.contains(fetched) && SaveHeader::read(fetched).unreadable.empty())
        return fetched;
    const std::string own = below(files::programFolder());
    return files::exists(own) ? own : "";
}

void NewStoryWin::fetch(const StoryRow& story) {
    auto received = whileOpen([this, story](const Json& reply) {
        const std::string package = jsonText(reply, "game_package");
        if (package.empty()) return showAlert("很抱歉，下载信息出错，请重新尝试下载。");
        auto arrived = whileOpen([this, story] {
            broken.clear(), showStories();
            showAlert(fileOf(story).empty() ? "取来的剧本已经损坏，请重新下载。" : "下载并解压成功！");
        });
        DownloadFile(package, datafolder::path(), "", {.onOk = arrived, .isLookedAt = true}, true);
    });
    getNetData(
        {.address = serverPage(URL_STORY_PACKAGE), .form = {{"game_id", story.GameCode}}, .onOk = received});
}

void NewStoryWin::addStory(const StoryRow& story) {
    auto& card = dynamic_cast<Box&>(buildLayout(part<ScrollArea>("mStories").content(), "NewStoryItem"));
    std::string file = fileOf(story);
    SaveHeader header = SaveHeader::read(file);
    std::string text = header.config.StoryIntroduction;
    const bool absent = file.empty() && !story.isFrozen && !story.GameCode.empty(),
               canFetch = absent && !serverAddress().empty();
    std::string refusal = story.isFrozen ? "这个剧本尚未开放。"
                          : canFetch     ? "这个剧本还没有下载，点一下就去取来。"
                          : absent ? "这个剧本还没有下载。要先在“游戏信息”里设置服务器。"
                          : file.empty()               ? "找不到剧本文件：" + story.DatabasePath
                          : !header.unreadable.empty() ? "剧本文件无法读取：" + header.unreadable
                                                       : "";
    stage::part<Picture>(card, "mPicture").load(story.BackgroundPath);
    stage::part<TextField>(card, "txtName").setText(story.StoryName);
    stage::part<TextField>(card, "txtDate")
        .setText(refusal.empty() ? getYearAndMonth2String(header.nGameRounds) : "");
    stage::part<TextField>(card, "txtIntroduction").setText(refusal.empty() ? text : refusal);
    card.buttonMode = true;
    card.onClick(whileOpen([this, story, file, refusal, canFetch] {
        if (canFetch)
            return showConfirm("需要下载" + story.StoryName + "吗？",
                               whileOpen([this, story] { fetch(story); }));
        if (!refusal.empty()) return showAlert(refusal);
        auto& powers = openWindow<NewGameWin>(file, story.StoryMusic, story.isExtra > 0);
        if (powers.isReady()) return; // this list stays below, for another look
        powers.close();
        broken.insert(file), showStories();
    }));
}
