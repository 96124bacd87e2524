#include "core/Constants.h"
#include "core/DataFolder.h"
#include "core/Member.h"
#include "core/Numbers.h"
#include "core/Screen.h"
#include "kit/Alerts.h"
#include "kit/Music.h"
#include "kit/Window.h"
#include "map/view/GameMap.h"
#include "online/Account.h"
#include "online/NetData.h"
#include "stage/Files.h"
#include "stage/Stage.h"
#include <vector>

using namespace stage;
using G = GlobalConstant;

struct GameSetting;

/// The settings: picture and sound on one page, the rules of the game on the other. A choice counts and is
/// kept at once.
class GameSettingWin : public Window {
  public:
    explicit GameSettingWin(bool inGame = false);
    void refresh() override; ///< marks what is chosen

  private:
    void addSetting(const GameSetting& setting, const std::string& page);
    std::vector<std::function<void()>> marks;
};

/// The same from the menu of a running game, with the rules first.
class GameSetting2Win : public GameSettingWin {
  public:
    GameSetting2Win() : GameSettingWin(true) {}
};

template <> const bool entered<GameSettingWin> = enterWindow<GameSettingWin>();
template <> const bool entered<GameSetting2Win> = enterWindow<GameSetting2Win>();

/// A line of the settings: a name, what can be chosen, and which choice holds now.
struct GameSetting {
    const char* name;
    std::vector<const char*> choices;
    std::function<int()> chosen;
    std::function<bool(int)> choose; // false: nobody is there to keep it
};

static bool keep(std::function<void(Member&)> change) {
    if (!G::myMember) return false;
    change(*G::myMember);
    if (!G::myMember->saveShareObject()) showAlert(NOT_KEPT);
    return true;
}

static GameSetting onOff(const char* name, int Member::*field) {
    return {name,
            {"开启", "关闭"},
            [field] { return settings().*field > 0 ? 0 : 1; },
            [field](int choice) {
                bool kept = keep([&](Member& member) { member.*field = choice == 0; });
                // At the title its own piece begins or ends; in a game the season's.
                if (kept && field == &Member::MusicBackground)
                    setGameMusic(G::dataStoryInfo ? Music::Season : Music::Title);
                if (kept && field == &Member::FullView && G::myGameMap) G::myGameMap->refresh();
                return kept;
            }};
}

static constexpr const char* fonts[] = {LIBIAN_SIMPLIFIED, LIBIAN_TRADITIONAL, HEI_SIMPLIFIED};

static std::vector<GameSetting> generalSettings() {
    return {{"默认字体",
             {"隶简", "隶繁", "黑体"},
             [] {
                 const std::string& font = settings().TextFont;
                 return font.empty() || font == fonts[0] ? 0 : font == fonts[1] ? 1 : 2;
             },
             [](int choice) {
                 if (!keep([&](Member& member) { member.TextFont = fonts[choice]; })) return false;
                 useFont(fonts[choice]);
                 return true;
             }},
            {"显示模式",
             {"全屏", "大窗", "小窗"},
             [] { return cut(G::WindowMode); },
             [](int choice) {
                 if (choice != cut(G::WindowMode)) setScreenMode(choice);
                 if (G::myMember && !G::myMember->store.set("windowmode", std::to_string(choice)))
                     showAlert(NOT_KEPT);
                 return true;
             }},
            onOff("背景音乐", &Member::MusicBackground),
            onOff("操作音效", &Member::MusicEffect),
            onOff("动态地图", &Member::FullView),
            onOff("高清优化", &Member::GameSmooth)};
}

static std::vector<GameSetting> ruleSettings() {
    return {{"执行动画",
             {"快速", "正常", "缓慢", "关闭"},
             [] {
                 int pace = settings().DoRunning;
                 return pace < 0 || pace > 3 ? 2 : 3 - pace;
             },
             [](int choice) { return keep([&](Member& member) { member.DoRunning = 3 - choice; }); }},
            onOff("自动保存", &Member::AutoSave),
            onOff("贼兵来袭", &Member::MakeThief),
            onOff("玩家录用", &Member::AutoEmploy),
            onOff("电脑选拔", &Member::AINewHero),
            onOff("电脑录用", &Member::AIEmploy),
            onOff("官员叛变", &Member::AIMutiny),
            onOff("武将生育", &Member::MakeChild),
            onOff("观星事件", &Member::StarEvent),
            onOff("兵民限制", &Member::PeopleLimit),
            onOff("游牧入侵", &Member::NomadAttack),
            onOff("倭寇入侵", &Member::JapanThief)};
}

static void uploadLog() {
    std::string file = datafolder::path(datafolder::LOG);
    if (!files::exists(file)) return showAlert("日志文件不存在，上传请求失败。");
    showConfirm("上传日志文件将有助于官方解决游戏漏洞，是否执行？", [file] {
        account::sendLog({.onOk =
                              [file](const Json&) {
                                  files::remove(file);
                                  showAlert("上传成功。本地日志文件已被清空。");
                              },
                          .onFail = [] { showAlert("上传失败，请重新尝试。"); }});
    });
}

GameSettingWin::GameSettingWin(bool inGame) : Window("GameSettingWin") {
    for (auto& setting : generalSettings()) addSetting(setting, "mGeneral");
    for (auto& setting : ruleSettings()) addSetting(setting, "mRules");
    if (inGame) {
        setText("mPanel", "游戏设置");
        part<Tabs>("mTabs").choose(1);
        part<Pages>("mPages").show(1);
    }
    for (const char* button : {"mNewHero", "mLog"}) setShown(button, !inGame);
    for (auto [button, window] :
         {std::pair("mPackage", "DownloadPackageListWin"), std::pair("mNewHero", "NewHeroListWin")}) {
        allow(button, windows::exists(window) ? "" : "尚未开放");
        onClick(button, [window] { windows::open(window); });
    }
    onClick("mLog", [] { uploadLog(); });
    allow("mLog", serverAddress().empty() ? NO_SERVER : "");
}

void GameSettingWin::addSetting(const GameSetting& setting, const std::string& page) {
    Box& line = dynamic_cast<Box&>(buildLayout(part<Box>(page), "GameSettingItem"));
    stage::part<TextField>(line, "txtName").setText(setting.name);
    auto& choices = stage::part<Box>(line, "mChoices");
    for (std::size_t i = 0; i < setting.choices.size(); ++i) {
        auto& button = choices.add<Button>(setting.choices[i], "mark");
        button.onClick(whileOpen([this, setting, i] {
            if (!setting.choose(int(i))) showAlert("设置失败");
            refresh();
        }));
    }
    marks.push_back([&choices, chosen = setting.chosen] {
        int now = chosen();
        for (int i = 0; i < choices.childCount(); ++i)
            dynamic_cast<Button&>(*choices.children()[std::size_t(i)]).setChosen(i == now);
    });
}

void GameSettingWin::refresh() {
    for (auto& mark : marks) mark();
}
