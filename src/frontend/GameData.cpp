#include "frontend/GameData.h"
#include "core/Constants.h"
#include "core/DataFolder.h"
#include "core/Member.h"
#include "core/Text.h"
#include "core/Waiting.h"
#include "editor/OfficerFile.h"
#include "frontend/DataArchives.h"
#include "kit/Alerts.h"
#include "kit/Music.h"
#include "kit/Window.h"
#include "stage/Files.h"

using namespace stage;
using G = GlobalConstant;

GameData::GameData(int mode) : mode(mode) {
    const bool isFirst = !files::exists(datafolder::path());
    const bool mayWrite = files::makeFolder(datafolder::path(datafolder::SAVES));
    if (mode == Create) create(isFirst);
    if (mode == Reset) {
        Waiting::say("数据正在重置\n如果长时间没有响应，请到应用管理-Orvane-权限管理-打开存储写入权限");
        copyTemplate();
    }
    if (mode == Officers && mayWrite &&
        !OfficerFile::replace(files::programFile("data/sqlite/edit/hero.sqlite")).empty())
        fail();
}

void GameData::create(bool isFirst) {
    const bool isThere = files::exists(datafolder::path(datafolder::CONFIG));
    if (isThere && compareVersion(settings().nVersion, VERSION) <= 0) return finish();
    if (isFirst)
        Waiting::say("数据正在初始化\n如果长时间没有响应，请到应用管理-Orvane-权限管理-打开存储写入权限后，"
                     "重新打开游戏。");
    else if (isThere)
        Waiting::say("数据正在初始化\n如果长时间没有响应，请到应用管理-Orvane-权限管理-打开存储写入权限，"
                     "重新打开游戏。");
    copyTemplate();
}

void GameData::copyTemplate() {
    const bool copied = copyEditFiles(false).empty() && // what the player has made there stays
                        files::copy(files::programFile(std::string("data/") + datafolder::CONFIG),
                                    datafolder::path(datafolder::CONFIG));
    Waiting::end();
    if (!copied) return fail();
    if (Member* member = G::myMember) {
        member->clearData();
        member->clearGameDescription();
    }
    windows::refresh();
    finish();
}

void GameData::finish() {
    std::string error;
    config = GameConfig::open(datafolder::path(datafolder::CONFIG), error);
    if (!config) Log("The old configuration can't be opened: " + error);
    if (mode == Reset) {
        setGameMusic(Music::Title);
        showAlert("重置数据成功！");
    } else windows::open("FrontCover"); // which plays its music and asks for a newer version
}

void GameData::fail() const {
    const bool android = G::myOS == OS_ANDROID;
    if (mode == Reset)
        showAlert(android ? "重置初始失败，请到应用管理-Orvane-权限管理-打开存储写入权限。"
                          : "重置初始失败，请到检查应用的写入权限。");
    else
        showAlert(android ? "数据初始失败，请到应用管理-Orvane-权限管理-打开存储写入权限。"
                          : "数据初始失败，请到检查应用的写入权限。");
}
