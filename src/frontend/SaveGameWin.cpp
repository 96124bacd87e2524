#include "core/Constants.h"
#include "core/DataFolder.h"
#include "core/Member.h"
#include "data/AutoSaves.h"
#include "data/FileOperation.h"
#include "frontend/EnterGame.h"
#include "frontend/SavedGames.h"
#include "kit/Alerts.h"
#include "kit/Choose.h"
#include "kit/SortedList.h"
#include "kit/Window.h"
#include "online/NetData.h"

using namespace stage;

/// The saved games, the newest first. A tap goes on with one. The files are read one after the other while
/// the window is open already; one that can't be read stands in the list with its reason.
class SaveGameWin : public Window {
  public:
    SaveGameWin();

  private:
    void deleteSave(const std::string& name, const std::string& path);
    void showSaves(); ///< those that have been read so far
    void chooseAutoSave();
    std::vector<SavedGame> saves = savedGames();
    std::size_t read = 0;
};

template <> const bool entered<SaveGameWin> = enterWindow<SaveGameWin>();

/// A game that runs is lost unless it was saved, so the player is asked.
static void load(const std::string& path) {
    if (!GlobalConstant::dataStoryInfo) loadGame(path);
    else showConfirm("读取后，当前征途中尚未保存的进度将会丢失，是否继续？", [path] { loadGame(path); });
}

SaveGameWin::SaveGameWin() : Window("SaveGameWin") {
    auto& list = part<SortedList>("mList");
    auto text = [](std::string SavedGame::*field) {
        return [field](const SavedGame& game) { return Cell(game.*field); };
    };
    list.setColumns<SavedGame>(
        {{"存档", 0, text(&SavedGame::name)},
         {"剧情", 170,
          [](const SavedGame& game) {
              Cell cell(game.unreadable.empty() ? game.story : "无法读取");
              if (!game.unreadable.empty()) cell.color = "seal";
              return cell;
          }},
         {"势力", 130, text(&SavedGame::power)},
         {"年份", 260, text(&SavedGame::date)},
         {"存档时间", 430,
          [](const SavedGame& game) { return Cell(game.unreadable.empty() ? game.saved : game.unreadable); }},
         {"", 130, [this](const SavedGame& game) {
              return Cell([this, name = game.name, path = game.path](Box& place) {
                  place.add<Button>("删除", "mark").onClick([this, name, path] { deleteSave(name, path); });
              });
          }}});
    list.onRow<SavedGame>([](SavedGame& game) {
        if (game.unreadable.empty()) load(game.path);
        else showAlert("这个存档无法读取：" + game.unreadable + "其他存档不受影响。");
    });
    onClick("mAuto", [this] { chooseAutoSave(); });
    allow("mOnline", serverAddress().empty() ? NO_SERVER : settings().isLogin ? "" : "请先登录账户");
    onClick("mOnline", [this] {
        windows::open("OnlineGameSaveWin");
        close();
    });
    if (saves.empty()) showSaves(); // the list says so
    every(20, [this] {
        if (read < saves.size()) saves[read++].read(), showSaves();
    });
}

void SaveGameWin::deleteSave(const std::string& name, const std::string& path) {
    showConfirm("确定删除存档“" + name + "”？删除后无法找回。", whileOpen([this, path] {
                    const std::string home = datafolder::path();
                    if (!FileOperation::DeleteFile(home, path.substr(home.size())))
                        return showAlert("删除存档失败！");
                    read -= std::erase_if(saves, [&](const SavedGame& save) { return save.path == path; });
                    showSaves();
                }));
}

void SaveGameWin::showSaves() {
    part<SortedList>("mList").setRows(std::vector<SavedGame>(saves.begin(), saves.begin() + long(read)));
}

void SaveGameWin::chooseAutoSave() {
    std::vector<SavedGame> found;
    std::vector<Option> names;
    for (const std::string& path : autosaves::files()) {
        SavedGame game{path};
        game.read();
        const bool good = game.unreadable.empty();
        names.emplace_back(good ? game.story + "·" + game.power + "·" + game.date : "无法读取",
                           good ? game.saved : game.unreadable, good);
        found.push_back(game);
    }
    if (found.empty()) return showAlert("还没有自动存档。打开“自动保存”后，每次执行命令前都会存一份。");
    const auto last = std::ranges::find(names, true, &Option::on);
    chooseOne("选择存档", names, last == names.end() ? -1 : int(last - names.begin()), [found](int chosen) {
        if (chosen >= 0) load(found[std::size_t(chosen)].path);
    });
}
