#include "core/Constants.h"
#include "core/Text.h"
#include "data/Lookup.h"
#include "data/SaveHeader.h"
#include "data/StoryInfo.h"
#include "frontend/SavedGames.h"
#include "kit/Alerts.h"
#include "kit/SortedList.h"
#include "kit/Window.h"
#include "model/influence/Influence.h"
#include "stage/Files.h"

using namespace stage;
using G = GlobalConstant;

/// Saves the running game under a name. A tap on an earlier save takes its name, and nothing is replaced
/// unasked.
class GameSaveWin : public Window {
  public:
    GameSaveWin();

  private:
    void save();
    void write(const std::string& path);
};

template <> const bool entered<GameSaveWin> = enterWindow<GameSaveWin>();

/// Two games of one ruler begin on the same day, and would call their first saves alike.
static bool isOfAnotherGame(const std::string& path) {
    return files::exists(path) && SaveHeader::read(path).config.Game != story().config().Game;
}

GameSaveWin::GameSaveWin() : Window("GameSaveWin") {
    auto& list = part<SortedList>("mList");
    list.setColumns<SavedGame>({{"已有存档", 0, [](const SavedGame& game) { return Cell(game.name); }},
                                {"存档时间", 330, [](const SavedGame& game) { return Cell(game.saved); }}});
    list.onRow<SavedGame>([this](SavedGame& game) { setText("mName", game.name); });
    std::vector<SavedGame> saves = savedGames();
    for (auto& game : saves) game.read();
    list.setRows(saves);
    if (!G::dataStoryInfo) return;
    Influence* power = getInfluence(G::InfluenceID);
    const std::string proposed = (power ? power->InfluenceName : "观战") + " " +
                                 getYearAndMonth2String(G::dataStoryInfo->nGameRounds) +
                                 ARR_MONTH_PART[G::dataStoryInfo->nGameRound];
    std::string name = proposed;
    for (int i = 2; isOfAnotherGame(savePath(name)); ++i) name = proposed + " " + std::to_string(i);
    setText("mName", name);
    onClick("mConfirm", [this] { save(); });
}

void GameSaveWin::save() {
    std::string path = savePath(part<Input>("mName").text());
    if (path.empty()) return showAlert("请给存档起一个名字。名字里不能有 / \\ : * ? \" < > | 这些符号。");
    if (!files::exists(path)) return write(path);
    showConfirm(std::string("已有同名的存档，") + (isOfAnotherGame(path) ? "属于另一局征途，" : "") +
                    "是否用现在的进度替换它？",
                whileOpen([this, path] { write(path); }));
}

void GameSaveWin::write(const std::string& path) {
    StoryInfo& game = *G::dataStoryInfo;
    const auto before = game.markSaved();
    game.saveData(path, whileOpen([this] {
                      close();
                      showAlert("进度已经保存。");
                  }),
                  [before, &game](const std::string& why) {
                      if (G::dataStoryInfo == &game) game.markSaved(before);
                      showAlert("保存失败：" + why + "原来的存档没有改动，请检查磁盘空间和写入权限。");
                  });
}
