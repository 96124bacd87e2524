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
    std::string version, url, time; ///< empty: nothing lies there
    std::string extra;              ///< as it was sent with the save
    SavedGame save;                 ///< what its file says of itself; the file is still on the server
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
    using Slots = std::vector<Slot>;
    void ask(std::function<void(const Slots&)> then = nullptr, std::function<void()> failed = nullptr);
    void showNothing(const char* why);
    void chooseSave(const Slot& slot);
    void offer(const Slot& slot, const SavedGame& save);
    void upload(const Slot& slot, const SavedGame& save);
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

void OnlineGameSaveWin::ask(std::function<void(const Slots&)> then, std::function<void()> failed) {
    showNothing("正在等候服务器列出存档。");
    account::getGameSaveList(false, {.onOk = whileOpen([this, then](const Json& reply) {
                                         Slots slots = emptySlots();
                                         if (reply.contains("saves"))
                                             for (auto& entry : reply["saves"]) {
                                                 const int number = jsonInt(entry, "slot");
                                                 if (number < 1 || number > int(slots.size())) continue;
                                                 Slot& slot = slots[std::size_t(number) - 1];
                                                 slot.version = jsonText(entry, "version");
                                                 slot.url = jsonText(entry, "url");
                                                 slot.time = jsonText(entry, "time");
                                                 slot.extra = jsonText(entry, "extra");
                                                 const Json extra = decodeJSON(slot.extra);
                                                 for (auto [name, field] : travelling)
                                                     slot.save.*field = jsonText(extra, name);
                                                 if (slot.save.name.empty())
                                                     slot.save.name = "网络存档" + std::to_string(number);
                                             }
                                         part<SortedList>("mList").setRows(slots);
                                         if (then) then(slots);
                                     }),
                                     .onFail = whileOpen([this, failed] {
                                         showNothing("没有得到服务器上的存档列表，请重新获取。");
                                         if (failed) failed();
                                     })});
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
                  offer(slot, saves[std::size_t(chosen)]);
              }));
}

/// Nothing there is replaced unasked.
void OnlineGameSaveWin::offer(const Slot& slot, const SavedGame& save) {
    if (slot.url.empty()) return upload(slot, save);
    showConfirm("这里已有存档“" + slot.save.name + "”，上传后它会被替换，是否继续？",
                whileOpen([this, slot, save] { upload(slot, save); }));
}

/// Another machine of the player's may have been quicker, and the last answer may get lost: then the server
/// is asked what lies there now.
void OnlineGameSaveWin::upload(const Slot& slot, const SavedGame& save) {
    Json about = Json::object();
    for (auto [name, field] : travelling) about[name] = save.*field;
    const std::string extra = encodeJSON(about);
    const std::size_t place = std::size_t(slot.number) - 1;
    auto ended = [this, save, place](const Json& reply) {
        if (reply.contains("other"))
            return ask([this, save, place](const Slots& now) { offer(now[place], save); });
        showAlert("上传成功。");
        ask();
    };
    auto failed = [this, slot, extra, place] {
        ask(
            [slot, extra, place](const Slots& now) {
                const bool arrived = now[place].time != slot.time && now[place].extra == extra;
                showAlert(arrived ? "上传成功。" : "上传失败，服务器上原来的存档没有变。");
            },
            [] { showAlert("上传没有得到答复，现在不知道服务器上是哪个存档。请稍后重新获取列表。"); });
    };
    account::sendGameSave(slot.number, slot.time, save.path, extra, save.version,
                          {.onOk = whileOpen(ended), .onFail = whileOpen(failed)});
}

/// The addresses of a list last some minutes, so a new one is fetched. The server first brings an old save to
/// what this program writes.
void OnlineGameSaveWin::download(const Slot& seen) {
    ask([this, seen](const Slots& now) {
        const Slot& slot = now[std::size_t(seen.number) - 1];
        if (slot.time != seen.time || slot.url.empty())
            return showAlert("服务器上的这个存档刚刚换过，请看新的列表再选择。");
        if (compareVersion(slot.version, VERSION) <= 0) return fetch(slot);
        account::updateGameSave(slot.number, {.onOk = whileOpen([this, slot](const Json&) { fetch(slot); })});
    });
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
