#include "core/Constants.h"
#include "core/DataFolder.h"
#include "core/Member.h"
#include "data/GamePackage.h"
#include "editor/OfficerFile.h"
#include "kit/Alerts.h"
#include "kit/Cards.h"
#include "kit/Portrait.h"
#include "online/Addresses.h"
#include "online/DownloadFile.h"
#include "online/NetData.h"
#include "stage/Clock.h"
#include "stage/Files.h"
#include "stage/Picture.h"
#include <cmath>
#include <nlohmann/json.hpp>

using namespace stage;
using G = GlobalConstant;

/// Portraits that a server offers: fetched, chosen for all faces, thrown away again.
class DownloadPackageListWin : public Window {
  public:
    DownloadPackageListWin();
    void refresh() override;

  private:
    void showPackage(Box& card, const PackageRow& package);
    void askForDeletion(Box& card, const PackageRow& package);
    void update();
    void take(const Json& reply);
};

template <> const bool entered<DownloadPackageListWin> = enterWindow<DownloadPackageListWin>();

/// "" for the program's own. All faces in view change with it.
static void choosePackage(const std::string& id) {
    if (!G::myMember) return;
    G::myMember->nPackage = id;
    G::myMember->saveShareObject();
    reloadPortraits(*G::mainContainer);
}

/// What is wrong with it, or "".
static std::string copyCatalogue() {
    const std::string source = files::programFile(datafolder::PACKAGE_LIST);
    if (!files::exists(source)) return "启动头像包数据库失败。";
    return files::copy(source, datafolder::path(datafolder::PACKAGE_LIST)) ? "" : "初始化头像包数据库失败。";
}

/// Who was made before faces were kept by themselves keeps his as well.
static void keepOfficersFaces() {
    std::string error;
    for (const Hero& officer : OfficerFile::getNewHeroList(error)) keepFace(officer.ThumbPath);
}

static void resetPackages() {
    if (std::string fault = copyCatalogue(); !fault.empty()) return showAlert(fault);
    keepOfficersFaces();
    const std::string all = datafolder::path(datafolder::PACKAGES);
    for (auto& name : files::list(all)) // the player's own portraits stay
        if (all + name + "/" != datafolder::path(datafolder::OWN_PORTRAITS)) files::remove(all + name);
    reloadPortraits(*G::mainContainer);
    windows::refresh();
    showAlert("重置成功。");
}

static void download(const PackageRow& package) {
    const std::string folder = GamePackage::folder(package.ID);
    if (package.ZipURL.empty() || folder.empty()) return showAlert("很抱歉，下载信息出错，请重新尝试下载。");
    auto done = [id = package.ID] {
        GamePackage().setPackageDone(id, true);
        reloadPortraits(*G::mainContainer);
        windows::refresh();
    };
    DownloadFile(package.ZipURL, folder, "", {.onOk = done}, true);
}

static void deletePackage(const PackageRow& package) {
    keepOfficersFaces();
    if (!GamePackage().deletePackage(package.ID)) return;
    if (std::string folder = GamePackage::folder(package.ID); !folder.empty()) files::remove(folder);
    if (settings().nPackage == package.ID) choosePackage("");
    windows::refresh();
    showAlert("删除成功！");
}

DownloadPackageListWin::DownloadPackageListWin() : Window("DownloadPackageListWin") {
    onClick("mOriginal", [] {
        choosePackage("");
        windows::refresh();
        showAlert("已默认设置原版头像包。");
    });
    onClick("mUpdate", [this] { update(); });
    onClick("mReset", [] { showConfirm("是否重置头像包数据库？", resetPackages); });
    if (files::exists(datafolder::path(datafolder::PACKAGE_LIST))) return;
    if (std::string fault = copyCatalogue(); !fault.empty()) showAlert(fault);
}

void DownloadPackageListWin::refresh() {
    const bool online = !serverAddress().empty();
    allow("mUpdate", online ? "" : NO_SERVER);
    const auto packages = GamePackage().getPackageList();
    setText("txtAdvice", !packages.empty()
                             ? "头像包换上所有人物的面容，随时可以换回。长按一个头像包，可以删除它。"
                         : online ? "还没有头像包，请点“获取最新”。"
                                  : "还没有头像包。先在“游戏信息”里设置服务器，再来获取。");
    showCards(part<ListView>("mPackages"), int(packages.size()), 2,
              [this, packages](Box& card, int i) { showPackage(card, packages[std::size_t(i)]); });
}

void DownloadPackageListWin::showPackage(Box& card, const PackageRow& package) {
    Container& about = buildLayout(card, "DownloadPackageItem");
    const bool chosen = package.Done == 1 && package.ID == settings().nPackage;
    auto& picture = stage::part<Picture>(about, "mThumb");
    const std::string thumbnail = files::userFolder() + package.ThumbPath;
    if (!package.ThumbPath.empty() && files::exists(thumbnail)) picture.loadLater(thumbnail);
    picture.alpha = package.Done == 1 ? 1 : 0.5;
    stage::part<TextField>(about, "txtName").setText(package.Name);
    stage::part<TextField>(about, "txtAbout")
        .setText(package.Author + (package.Author.empty() || package.ZipSize.empty() ? "" : " · ") +
                 package.ZipSize);
    stage::part<Button>(about, "mDetails").onClick([package] {
        windows::open("DownloadPackageDescriptionWin", package);
    });
    auto& action = stage::part<Button>(about, "mAction");
    action.setText(chosen ? "已选默认" : package.Done == 1 ? "设为默认" : "下载此包");
    action.setChosen(chosen);
    action.onClick([package, chosen] {
        if (chosen) return;
        if (package.Done != 1)
            return showConfirm("需要下载" + package.Name + "吗？", [package] { download(package); });
        showConfirm("设置为默认头像包吗？", [package] {
            choosePackage(package.ID);
            windows::refresh();
            showAlert("已设置" + package.Name + "为默认头像包。");
        });
    });
    askForDeletion(card, package);
}

/// A press that lasts, beside the buttons.
void DownloadPackageListWin::askForDeletion(Box& card, const PackageRow& package) {
    auto pressed = std::make_shared<std::pair<double, double>>(-1, 0); // when, and how far down
    card.on(Event::Press, [pressed, &card](EventInfo& info) {
        *pressed = {Clock::main().now(), info.local.y};
        for (auto* at = info.target; at && at != &card; at = at->parent())
            if (dynamic_cast<Button*>(at)) pressed->first = -1;
    });
    card.on(Event::ReleaseAnywhere, [pressed, package](EventInfo& info) {
        const double since = std::exchange(pressed->first, -1);
        if (since < 0 || Clock::main().now() - since < CLICK_TIME_LONG ||
            std::abs(info.local.y - pressed->second) > CLICK_MOVE_POSITION)
            return;
        showConfirm("是否删除此头像包？", [package] { deletePackage(package); });
    });
}

void DownloadPackageListWin::update() {
    getNetData({.address = serverPage(URL_DOWNLOADPACKAGE),
                .onOk = whileOpen([this](const Json& reply) { take(reply); }),
                .onFail = whileOpen([this](const Json&) { refresh(); })});
}

/// The pictures and descriptions of new packages follow by themselves.
void DownloadPackageListWin::take(const Json& reply) {
    if (!reply.contains("packages")) return;
    std::string error;
    const auto fresh = GamePackage().merge(reply["packages"], error);
    for (auto& [package, thumbnail, json] : fresh) {
        auto fetch = [](const std::string& address, const char* folder, std::function<void()> then) {
            DownloadFile(address, datafolder::path(folder), address.substr(address.rfind('/') + 1),
                         {.onOk = std::move(then), .isNeed = false});
        };
        fetch(json, datafolder::PACKAGE_JSON, nullptr);
        fetch(thumbnail, datafolder::PACKAGE_THUMBS, whileOpen([this] { refresh(); }));
    }
    refresh();
    if (!error.empty()) showAlert("头像包列表没有保存。" + error);
}
