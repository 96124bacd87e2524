#include "core/Constants.h"
#include "core/DataFolder.h"
#include "core/Text.h"
#include "frontend/SavedGames.h"
#include "kit/Alerts.h"
#include "kit/Choose.h"
#include "online/Account.h"
#include "stage/Files.h"
#include "stage/Services.h"
#include <nlohmann/json.hpp>

using namespace stage;

namespace {

/// One of the places for a save on the server.
struct Slot {
    int number = 0;
    std::string version, url; ///< empty: nothing lies there
    SavedGame save;           ///< what its file says of itself; the file is still on the server
};

/// What travels with a save, so that the list can say what it is.
constexpr std::pair<const char*, std::string SavedGame::*> travelling[] = {{"name", &SavedGame::name},
                                                                           {"story", &SavedGame::story},
                                                                           {"power", &SavedGame::power},
                                                                           {"date", &SavedGame::date},
                                                                           {"time", &SavedGame::saved}};

} // namespace

/// The saves that the player keeps on the server: each goes there and comes back as he says.
class OnlineGameSaveWin : public Window {
  public:
    OnlineGameSaveWin();

  private:
    void ask();
    void showNothing(const char* why);
    void chooseSave(const Slot& slot);
    void upload(int slot, const SavedGame& save);
    void download(const Slot& slot);
    void fetch(const Slot& slot);
};

template <> const bool entered<OnlineGameSaveWin> = enterWindow<OnlineGameSaveWin>();

static std::vector<Slot> emptySlots() {
    std::vector<Slot> all(6);
    for (std::size_t i = 0; i < all.size(); ++i) all[i].number = int(i) + 1;
    return all;
}

OnlineGameSaveWin::OnlineGameSaveWin() : Window("OnlineGameSaveWin") {
    auto text = [](std::string SavedGame::*field) {
        return [field](const Slot& slot) { return Cell(slot.save.*field); };
    };
    auto button = [this](const char* name, bool always, void (OnlineGameSaveWin::*action)(const Slot&)) {
        return [=, this](const Slot& slot) {
            if (!always && slot.url.empty()) return Cell("");
            return Cell([=, this](Box& place) {
                place.add<Button>(name, "mark").onClick([=, this] { (this->*action)(slot); });
            });
        };
    };
    auto& list = part<SortedList>("mList");
    list.setColumns<Slot>(
        {{"位", 70, [](const Slot& slot) { return Cell(slot.number); }},
         {"存档", 0, [](const Slot& slot) { return Cell(slot.url.empty() ? "空位" : slot.save.name); }},
         {"剧情", 170, text(&SavedGame::story)},
         {"势力", 130, text(&SavedGame::power)},
         {"年份", 260, text(&SavedGame::date)},
         {"存档时间", 270,
          [](const Slot& slot) { return Cell(slot.save.saved.substr(0, 16)); }}, // to the minute
         {"", 112, button("上传", true, &OnlineGameSaveWin::chooseSave)},
         {"", 112, button("下载", false, &OnlineGameSaveWin::download)}});
    onClick("mAgain", [this] { ask(); });
    ask();
}

/// No place stands in the list, not even an empty one, before the server has said what lies there.
void OnlineGameSaveWin::showNothing(const char* why) {
    auto& list = part<SortedList>("mList");
    list.empty = why;
    list.setRows(std::vector<Slot>());
}

void OnlineGameSaveWin::ask() {
    showNothing("正在等候服务器列出存档。");
    account::getGameSaveList(
        false, {.onOk = whileOpen([this](const Json& reply) {
                    std::vector<Slot> slots = emptySlots();
                    if (reply.contains("saves"))
                        for (auto& entry : reply["saves"]) {
                            const int number = jsonInt(entry, "slot");
                            if (number < 1 || number > int(slots.size())) continue;
                            Slot& slot = slots[std::size_t(number) - 1];
                            slot.version = jsonText(entry, "version");
                            slot.url = jsonText(entry, "url");
                            const Json extra = decodeJSON(jsonText(entry, "extra"));
                            for (auto [name, field] : travelling) slot.save.*field = jsonText(extra, name);
                            if (slot.save.name.empty()) slot.save.name = "网络存档" + std::to_string(number);
                        }
                    part<SortedList>("mList").setRows(slots);
                }),
                .onFail = whileOpen([this] { showNothing("没有得到服务器上的存档列表，请重新获取。"); })});
}

void OnlineGameSaveWin::chooseSave(const Slot& slot) {
    auto saves = savedGames();
    if (saves.empty()) return showAlert("本机还没有存档。");
    std::vector<Option> names;
    for (SavedGame& save : saves) {
        save.read();
        const bool good = save.unreadable.empty();
        names.emplace_back(save.name, good ? save.story + " " + save.date : "无法读取", good);
    }
    chooseOne("选择要上传的存档", names, -1, whileOpen([this, slot, saves](int chosen) {
                  if (chosen < 0) return;
                  const SavedGame& save = saves[std::size_t(chosen)];
                  if (slot.url.empty()) return upload(slot.number, save);
                  showConfirm("这里已有存档“" + slot.save.name + "”，上传后它会被替换，是否继续？",
                              whileOpen([this, slot, save] { upload(slot.number, save); }));
              }));
}

void OnlineGameSaveWin::upload(int slot, const SavedGame& save) {
    Json extra = Json::object();
    for (auto [name, field] : travelling) extra[name] = save.*field;
    account::sendGameSave(slot, save.path, encodeJSON(extra), save.version,
                          {.onOk = whileOpen([this](const Json&) {
                               showAlert("上传成功。");
                               ask();
                           }),
                           .onFail = [] { showAlert("上传失败，服务器上原来的存档没有变。"); }});
}

/// The server first brings an old save to what this program writes.
void OnlineGameSaveWin::download(const Slot& slot) {
    if (compareVersion(slot.version, VERSION) <= 0) return fetch(slot);
    account::updateGameSave(slot.number, {.onOk = whileOpen([this, slot](const Json&) { fetch(slot); })});
}

/// Among the saves of this machine it stands only once it can be read, and never in place of another.
void OnlineGameSaveWin::fetch(const Slot& slot) {
    const std::string arriving = "sqlite/Arriving.sqlite";
    account::downloadGameSave(slot.url, datafolder::path(), arriving, {.onOk = [slot, arriving](const Json&) {
                                  SavedGame save{datafolder::path(arriving)};
                                  save.read();
                                  const std::string wish =
                                      savePath(slot.save.name).empty() ? "网络存档" : slot.save.name;
                                  std::string name = wish;
                                  for (int i = 2; files::exists(savePath(name)); ++i)
                                      name = wish + std::to_string(i);
                                  if (save.unreadable.empty() && files::move(save.path, savePath(name)))
                                      return showAlert("存档“" + name + "”已放进本地存档。");
                                  files::remove(save.path);
                                  showAlert("这个存档没有放进本地存档：" +
                                            (save.unreadable.empty() ? "磁盘写不进去。" : save.unreadable));
                              }});
}
