#include "frontend/Game.h"
#include "core/Constants.h"
#include "core/DataFolder.h"
#include "core/GlobalConstant.h"
#include "core/Member.h"
#include "core/Screen.h"
#include "core/Text.h"
#include "core/WindowTable.h"
#include "frontend/DataArchives.h"
#include "frontend/EnterGame.h"
#include "kit/Alerts.h"
#include "kit/Beginning.h"
#include "kit/Music.h"
#include "stage/Background.h"
#include "stage/Files.h"
#include "stage/Stage.h"
#include <cctype>

using namespace stage;
using G = GlobalConstant;

static void getOS() {
    G::myOSAll = platform::description();
    for (char& c : G::myOSAll) c = char(std::toupper(static_cast<unsigned char>(c)));
    auto has = [](const char* word) { return G::myOSAll.find(word) != std::string::npos; };
    if (has("IPHONE") || has("IPAD")) G::myOS = OS_IOS;
    else if (has("ANDROID")) G::myOS = OS_ANDROID;
    else if (has("WINDOWS")) G::myOS = OS_WINDOWS;
    else G::myOS = OS_MAC; // every other desktop behaves like this one
}

Game::Game(Stage& stage) : stage(stage) {
    G::myDatabasePath = files::userFolder();
    files::setContentFolder(datafolder::path());
    getOS();
    openScreen(stage);
    startKit();
    member = std::make_unique<Member>();
    setScreenMode(std::atof(member->store.get("windowmode").value_or("0").c_str()));
    stage.on(Event::Back, [this](EventInfo&) { doBackAction(); });
    stage.on(Event::Quit, [this](EventInfo& info) {
        if (isWorking()) { // what would be lost shows when a save stands, or has found no room
            info.stop();
            if (!closing) closing = this->stage.after(20, [this] { closing = 0, this->stage.closeWindow(); });
            return;
        }
        const std::string lost = lostByLeaving();
        if (lost.empty() || leaving) return; // who closes the window once more means it
        info.stop();
        showConfirm("陛下，" + lost + "真要就此离开吗？", [this] { exitApplication(); });
        if (auto* question = findWindow<ConfirmWin>()) leaving = *question;
    });
}

Game::~Game() {
    finishWork(); // a save that is being written
    resetGame();
    closeScreen();
}

void Game::exitApplication() { stage.quit(); }

void Game::fail(const std::string& why) {
    Log(why);
    showAlert(why, [this] { exitApplication(); });
}

void Game::doBackAction() {
    if (G::myGameMap || goBack()) return; // an open map knows itself what the key means there
    showConfirm("亲~，你就这样离开我很心疼的哦~", [this] { exitApplication(); });
}

bool Game::isUpgrade() const { return compareVersion(member->nVersion, VERSION) > 0; }

void Game::start() {
    if (files::makeFolder(datafolder::path())) return initFiles();
    fail("读写权限获取失败，游戏被逼关闭。请检查此文件夹能否写入：" + datafolder::path());
}

void Game::initFiles() {
    if (isUpgrade()) {
        member->PermissionConfirm = 0;
        member->saveShareObject();
    }
    if (std::string file = copyEditFiles(isUpgrade()); !file.empty())
        return fail("数据文件无法写入，游戏被逼关闭。请检查磁盘空间和写入权限：" + file);
    checkDataFiles();
}

void Game::checkDataFiles() {
    auto due = dueArchives();
    if (due.empty()) return initGame();
    auto leave = [this] { fail("游戏异常，即将退出。"); };
    showConfirm(
        "数据文件需要更新，否则会影响游戏正常运行，是否执行？",
        [=, this] {
            downloadArchives(
                due, [this] { initGame(); }, leave);
        },
        leave);
}

void Game::initGame() {
    if (isUpgrade()) {
        member->nVersion = VERSION;
        member->saveShareObject();
    }
    windows::open("CompanyLogo");
}
