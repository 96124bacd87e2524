/*
 * Shows the player's officers as cards and starts everything that can be done with them. refresh()
 * reads the file anew, filters by `keyword`, sorts, and bars the buttons that make no sense at the
 * moment. Making, changing and copying go through NewHeroInfoWin, while deleting, resetting and
 * downloading go to OfficerFile, and afterwards the list is read again. Both a reset and a
 * download replace the whole file, and ask first when there is one to lose.
 */
#include "editor/NewHeroListWin.h"
#include "core/DataFolder.h"
#include "core/Member.h"
#include "editor/NewHeroInfoWin.h"
#include "editor/OfficerFile.h"
#include "editor/OfficerPortrait.h"
#include "editor/OfficerRules.h"
#include "kit/Alerts.h"
#include "kit/Cards.h"
#include "kit/Choose.h"
#include "kit/Entry.h"
#include "kit/Portrait.h"
#include "kit/Search.h"
#include "online/Account.h"
#include "online/NetData.h"
#include "stage/Files.h"
#include <algorithm>
#include <ctime>
#include <strings.h>

using namespace stage;

template <> const bool entered<NewHeroListWin> = enterWindow<NewHeroListWin>();

// Sends the file as it lies on the disk, so there must be one. The callbacks hold nothing of the
// window and can run after it is closed.
static void upload() {
    if (!OfficerFile::exists()) return showAlert("因缺失文件，上传失败，请重置！");
    showConfirm("此操作将会覆盖网上数据，切记，切记，不能恢复。是否执行？", [] {
        account::uploadNewHeroData(
            datafolder::path(datafolder::HERO_LIST),
            {.onOk = [](const Json&) { showAlert("上传成功。用您自己的图片做的头像留在本机，没有上传。"); },
             .onFail = [] { showAlert("上传失败"); }});
    });
}

NewHeroListWin::NewHeroListWin() : Window("NewHeroListWin"), rules(officerRules()) {
    onClick("mSearch", [this] {
        askText({.title = "请输入关键字"},
                whileOpen([this](const std::string& text) { keyword = text, refresh(); }));
    });
    onClick("mNew", [this] { edit(NewHeroInfoWin::newOfficer()); });
    onClick("mReset", [this] {
        // Without a file nothing can be overwritten, so the question is left out and the choice of
        // a source comes at once.
        if (!OfficerFile::exists()) return initNewHeroDb(true);
        showConfirm("此操作将会覆盖本地数据，切记，切记，不能恢复。是否执行？",
                    whileOpen([this] { initNewHeroDb(true); }));
    });
    onClick("mUpload", [] { upload(); });
    onClick("mDownload", [this] { download(false); });
    onClick("mOld", [this] { download(true); });
}

void NewHeroListWin::onAdded() {
    Window::onAdded();
    // If the player takes no source here, no file is made; the list is then empty, and the first
    // officer he saves creates it.
    if (!OfficerFile::exists()) initNewHeroDb(false);
}

// One hit among full name, `Name2` and `Name3` is enough.
static bool matches(const Hero& officer, const std::string& keyword) {
    return isFoundBy(officer.getFullName(), keyword) || isFoundBy(officer.Name2, keyword) ||
           isFoundBy(officer.Name3, keyword);
}

void NewHeroListWin::refresh() {
    std::string error;
    std::vector<Hero> officers = OfficerFile::getNewHeroList(error);
    // Noted before the filter runs, so that the text below can tell an empty file from a search
    // without a hit.
    const bool none = officers.empty();
    std::erase_if(officers, [this](const Hero& officer) { return !matches(officer, keyword); });
    // Stable, so that people of the same family name stay in the order of the file.
    std::ranges::stable_sort(officers, [](const Hero& a, const Hero& b) {
        return strcasecmp(a.FamilyName.c_str(), b.FamilyName.c_str()) < 0;
    });
    // An empty text lets the button be used, another one is the reason why not. A missing server
    // comes before a missing login, since logging in wouldn't help there.
    const std::string offline = serverAddress().empty() ? NO_SERVER
                                : settings().isLogin    ? ""
                                                        : "请先登录账户",
                      damaged = error.empty() ? "" : "武将数据库无法读取，请先重置或下载。";
    allow("mDownload", offline), allow("mOld", offline);
    allow("mUpload", offline.empty() ? damaged : offline); // it would replace a good one
    // Adding is barred as well when the file can't be read, since OfficerFile would refuse the
    // change. The reset stays open as the way out.
    allow("mNew", damaged);
    setShown("txtEmpty", officers.empty());
    // On an error the list is empty too, so the error has to be asked for first; otherwise a
    // damaged file would look like one without officers.
    setText("txtEmpty", !error.empty() ? error + "\n点“重置”可以恢复最近备份，或者从头开始。"
                        : none ? "还没有自建的武将。点“添加”造一位，他会出现在每一局新的征途中。"
                               : "没有找到这样的武将。");
    // The closure takes its own copy of the list, as the local one ends with this method. Index i
    // then means the same officer whenever a card is built.
    showCards(part<ListView>("mContent"), int(officers.size()), 2, [this, officers](Box& place, int i) {
        const Hero& officer = officers[std::size_t(i)];
        Container& card = buildLayout(place, "NewHeroItem");
        showOfficer(stage::part<Portrait>(card, "mPicture"), officer);
        auto say = [&card](const char* part, const std::string& text) {
            stage::part<TextField>(card, part).setText(text);
        };
        say("txtName", officer.getFullName());
        say("txtControl", "统帅：" + std::to_string(officer.Control));
        say("txtPower", "武艺：" + std::to_string(officer.Power));
        say("txtIntelligence", "智谋：" + std::to_string(officer.Intelligence));
        say("txtKnowledge", "学识：" + std::to_string(officer.Knowledge));
        say("txtAge", "年龄：" + std::to_string(officer.BirthRound));
        say("txtSex", "性别：" + officer.Sex);
        // Each handler holds its own officer as he was when the card was built. OfficerFile finds
        // him again by his id.
        stage::part(card, "mEdit").onClick([this, officer] { edit(officer); });
        stage::part(card, "mCopy").onClick([this, officer] {
            Hero copy = officer;
            // Without the id the form adds him as somebody new instead of overwriting the
            // original. His personality stays, and with it the form keeps his abilities and traits
            // instead of drawing new ones.
            copy.HeroID.clear();
            // The form won't save until family name and first name are entered again, so a copy
            // can't go into the file under the name of its model by oversight.
            for (auto text :
                 {&Hero::FamilyName, &Hero::Name, &Hero::Name2, &Hero::Name3, &Hero::Introduction})
                (copy.*text).clear();
            edit(copy);
        });
        stage::part(card, "mDelete").onClick([this, officer] { remove(officer); });
    });
}

/// Afterwards all are shown again, so that a new one is among them.
void NewHeroListWin::edit(const Hero& officer) {
    openWindow<NewHeroInfoWin>(officer, whileOpen([this] { keyword.clear(); }));
}

void NewHeroListWin::remove(const Hero& officer) {
    // Only the id is kept for the answer. On failure the search and the list stay as they are.
    showConfirm("即将永久删除此武将，是否执行？", whileOpen([this, id = officer.HeroID] {
                    const std::string why = OfficerFile::deleteNewHero(id);
                    if (!why.empty()) return showAlert("武将没有删除：" + why);
                    keyword.clear();
                    refresh();
                }));
}

// In the local time of the device. With a year of four digits the text has 16 characters, well
// within the buffer.
static std::string dateOf(const std::string& file) {
    const std::time_t moment = files::modified(file);
    std::tm local{};
    char text[40];
    std::strftime(text, sizeof text, "%Y-%m-%d %H:%M", localtime_r(&moment, &local));
    return text;
}

/// Without `replace` it only fills the place of a file that is missing.
void NewHeroListWin::initNewHeroDb(bool replace) {
    // `names` and `sources` run in parallel: the choice made from one is the index into the other,
    // so whatever is added to the first must be added to the second.
    std::vector<Option> names = {"完全清空"};
    std::vector<std::string> sources = {files::programFile(datafolder::HERO_LIST)};
    for (const char* backup : datafolder::HERO_LIST_BACKUPS) {
        const std::string file = datafolder::path(backup);
        const bool there = files::exists(file);
        // The first backup is listed even when it is missing, then without a date; later ones only
        // when they exist. With the first missing and the second there, the list has three
        // entries, and taking the middle one ends in the alert below.
        if (!there && sources.size() > 1) continue;
        // `sources` still has the single entry from above when the first backup comes by, and that
        // is how the latest is told from the older ones.
        names.emplace_back(sources.size() == 1 ? "最近备份" : "较早的备份", there ? dateOf(file) : "");
        sources.push_back(file);
    }
    chooseOne("选择重置来源", names, -1, whileOpen([=, this](int choice) {
                  if (choice < 0) return;
                  const std::string& source = sources[std::size_t(choice)];
                  if (!files::exists(source)) return showAlert("启动武将数据库失败。");
                  const std::string why =
                      replace || !OfficerFile::exists() ? OfficerFile::replace(source) : "";
                  if (!why.empty()) return showAlert("初始化武将数据库失败。" + why);
                  keyword.clear();
                  refresh();
                  if (replace) showAlert("重置成功。");
              }));
}

/// The player's account holds his officers as he last sent them, and `old` as an earlier program had them.
void NewHeroListWin::download(bool old) {
    // Nothing is lost when there is no file, so nothing is asked.
    if (!OfficerFile::exists()) return fetch(old);
    showConfirm("此操作将会覆盖本地数据，是否执行？", whileOpen([=, this] { fetch(old); }));
}

/// The new file comes to lie beside the old one, and takes its place only when it holds officers.
void NewHeroListWin::fetch(bool old) {
    const std::string folder = datafolder::path("edit/"), name = "hero_new.sqlite";
    // Copies the two texts and not the window, so a download that ends after the list was closed
    // is still taken in.
    account::downloadNewHeroData(folder, name, old, {.onOk = [=](const Json&) {
                                     const std::string why = OfficerFile::takeIn(folder + name);
                                     // Removed after success and failure alike: by then takeIn()
                                     // has read it, and the next download uses the same name.
                                     files::remove(folder + name);
                                     showAlert(why.empty() ? "下载成功！" : "下载失败：" + why);
                                     windows::refresh();
                                 }});
}
