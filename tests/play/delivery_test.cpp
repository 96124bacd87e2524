#include "core/DataFolder.h"
#include "core/Member.h"
#include "data/GamePackage.h"
#include "data/StoryCatalogue.h"
#include "editor/OfficerFile.h"
#include "kit/Portrait.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include "online/Addresses.h"
#include "online/NetData.h"
#include "play/Program.h"
#include "server/Service.h"
#include "sql/Database.h"
#include "stage/Archive.h"
#include "stage/Text.h"
#include <array>
#include <optional>

using namespace stage;
using G = GlobalConstant;

/// A player whose server delivers portraits and a story.
class Delivery : public testing::Test {
  protected:
    Program program{1600, 900, "delivery-"};
    Driver& player = program.player;
    std::optional<Service> service{std::in_place, Service::Options{.folder = program.home / "server/"}};
    Delivery() { EXPECT_TRUE(setServerAddress(service->address())); }

    /// What the program says, whatever came before it; then it is gone.
    void hears(const std::string& words) {
        program.settle();
        player.wait(0.3);
        EXPECT_TRUE(player.sees(words)) << words;
        for (int i = 0; i < 5 && G::infoContainer->childCount(); ++i) player.back(), player.wait(0.3);
        EXPECT_EQ(G::infoContainer->childCount(), 0);
    }
    void confirm(const std::string& button) {
        player.tap(button);
        player.tap("确定");
    }
};

static const Portrait* firstFace(const Container& within) {
    for (auto& child : within.children()) {
        if (auto* face = dynamic_cast<const Portrait*>(child.get())) return face;
        if (auto* inner = dynamic_cast<const Container*>(child.get()))
            if (auto* face = firstFace(*inner)) return face;
    }
    return nullptr;
}

/// How much colour there is in a part of the screen: 0 for greys. Blue counts against red.
static double warmth(Stage& stage, Rect part) {
    ImagePtr image = stage.capture();
    double sum = 0, count = 0;
    for (int y = int(part.y); y < int(part.bottom()); ++y)
        for (int x = int(part.x); x < int(part.right()); ++x, ++count) {
            const std::uint32_t p = image->pixel(x, y);
            sum += double(p >> 16 & 255) - double(p & 255);
        }
    return sum / count;
}

TEST_F(Delivery, greyFacesComeAndGoOnARunningGame) {
    program.toMap();
    windows::open("InfluenceHeroPropertyWin", getInfluence(G::InfluenceID)->Leader()->HeroID);
    player.wait(0.5);
    auto colour = [&] {
        player.wait(0.3);
        const Portrait* face = firstFace(*G::winContainer);
        Rect place = face->matrixToStage().apply(face->bounds());
        return warmth(program.stage, {place.x + 8, place.y + 8, place.width - 16, place.height - 16});
    };
    const double own = colour();
    EXPECT_GT(own, 10);
    program.look("own-face", "InfluenceHeroPropertyWin");

    windows::open("GameSetting2Win");
    player.tap("默认头像");
    player.tap("获取最新");
    program.settle();
    program.look("packages", "DownloadPackageListWin");
    player.tap("详情说明");
    program.look("description", "DownloadPackageDescriptionWin");
    player.back();
    confirm("下载此包");
    hears("下载并解压成功！");
    confirm("设为默认");
    hears("已设置淡墨人物为默认头像包。");
    program.look("packages-chosen", "DownloadPackageListWin");
    player.tap("获取最新");
    program.settle();
    EXPECT_EQ(settings().nPackage, "grey-ink") << "a look at what is new changes no face";
    player.back();
    player.back();
    EXPECT_LT(std::abs(colour()), 4);
    program.look("grey-face", "InfluenceHeroPropertyWin");
    windows::open("DownloadPackageListWin");
    player.tap("使用原版");
    hears("已默认设置原版头像包。");
    player.back();
    EXPECT_NEAR(colour(), own, 1);

    windows::open("DownloadPackageListWin");
    confirm("设为默认");
    hears("已设置淡墨人物为默认头像包。");
    const Point card = player.findText("淡墨人物")->toStage({5, 5});
    program.stage.pointerMove(card);
    program.stage.pointerDown(card);
    player.wait(0.7);
    program.stage.pointerUp(card);
    player.wait(0.3);
    confirm("是否删除此头像包？");
    hears("删除成功！");
    EXPECT_FALSE(files::exists(GamePackage::folder("grey-ink")));
    EXPECT_EQ(settings().nPackage, "");
    player.back();
    EXPECT_NEAR(colour(), own, 1);
}

TEST_F(Delivery, aFetchedStoryShowsItsOwnMap) {
    program.toTitle();
    player.tap("新的征途");
    player.tap("新增剧本");
    hears("新增剧本内容为空。");
    player.tap("更新剧本");
    hears("更新完成。");
    player.tap("新增剧本");
    program.look("story-offered");
    const std::string package = program.home / "server/content/moon.zip";
    ASSERT_TRUE(files::move(package, package + ".whole"));
    auto deliver = [&](const std::string& story, const char* words) {
        ASSERT_TRUE(files::writeText(package, makeArchive({{"sqlite/new/S10001.sqlite", story}})));
        confirm("月夜官渡");
        hears(words);
    };
    deliver("no story", "取来的剧本已经损坏"); // what arrived damaged is offered again,
    const std::string hollow = program.home / "hollow.sqlite";
    std::string error;
    ASSERT_TRUE(files::copy(files::programFolder() + "data/sqlite/new/S00001.sqlite", hollow));
    ASSERT_TRUE(Database::open(hollow, "", error, Database::Write)
                    ->executeSql("update config set BaseInfoPath = 'none.sqlite'"));
    deliver(*files::readText(hollow), "下载并解压成功！"); // and so is what only looks whole,
    player.tap("月夜官渡");                                // as soon as it doesn't open
    hears("缺少剧本规则文件");
    ASSERT_TRUE(files::move(package + ".whole", package));
    confirm("月夜官渡");
    hears("下载并解压成功！");
    program.look("story-here");
    player.tap("月夜官渡");
    player.tap("曹操");
    player.tap("踏上征途");
    ASSERT_TRUE(player.waitFor("GameDescription"));
    G::winContainer->clear();
    ASSERT_TRUE(player.waitFor("开始治理"));
    player.tap("开始治理");
    player.wait(1);
    program.look("story-map", "mMainTool");
    EXPECT_LT(warmth(program.stage, {300, 200, 1000, 500}), -15) << "blue in the moonlight, no yellow earth";
}

TEST_F(Delivery, newsAreNewUntilTheyAreRead) {
    program.toTitle();
    program.settle();
    auto marked = [&] { return dynamic_cast<TextField&>(*player.findText("新")).text() == "新"; };
    EXPECT_TRUE(marked());
    player.tap("游戏信息");
    program.look("news");
    EXPECT_TRUE(player.sees("这是本机的试用服务器"));
    player.back();
    player.wait(0.3);
    EXPECT_FALSE(marked());

    for (int line = 0; line < 60; ++line) G::myMember->NoticeContent += "\n新的头像包和剧本已经可以下载。";
    player.tap("游戏信息");
    program.look("long-news");
    player.tap("返回");
}

/// Whatever a server does, the player reads why, keeps what he had, and can go on.
TEST_F(Delivery, troubleCostsNothing) {
    program.toTitle();
    auto open = [&](const char* window) {
        if (window == std::string("NewStoryWin")) windows::open(window, 2);
        else windows::open(window);
    };
    open("DownloadPackageListWin"), player.tap("获取最新"), program.settle(), player.back();
    open("GameTypeChosenWin"), player.tap("更新剧本"), hears("更新完成。"), player.back();
    const auto stories = StoryCatalogue().getNewStoryList().size();

    // What is said when a request is refused, cut off, met with silence, and when the service has gone.
    using Words = std::array<const char*, 4>;
    const Words told{"服务器现在不接受这个请求。", "网络有问题，请检查！", "网络超时，请稍后重试",
                     "网络有问题，请检查！"};
    auto always = [](const char* words, const char* gone) { return Words{words, words, words, gone}; };
    const struct {
        const char *path, *window, *button;
        bool asks;
        Words words;
    } requests[] = {
        {URL_DOWNLOADPACKAGE, "DownloadPackageListWin", "获取最新", false, told},
        {"home/game/content/ink.zip", "DownloadPackageListWin", "下载此包", true,
         always("下载失败！", "下载失败！")},
        {URL_NEWEST_STORY, "GameTypeChosenWin", "更新剧本", false, always("更新失败。", "更新失败。")},
        {"home/game/content/covers.zip", "GameTypeChosenWin", "更新剧本", false,
         always("更新完成，但是相关资源包更新失败。", "更新失败。")},
        {URL_STORY_PACKAGE, "NewStoryWin", "月夜官渡", true, told},
        {"home/game/content/moon.zip", "NewStoryWin", "月夜官渡", true, always("下载失败！", told[3])}};
    using Fault = Service::Fault;
    for (std::size_t trouble = 0; trouble < 4; ++trouble) {
        if (trouble == 3) service.reset();
        for (auto& request : requests) {
            SCOPED_TRACE(request.path + std::string(" ") + request.words[trouble]);
            if (service)
                service->setFault(request.path,
                                  std::array{Fault::Refuses, Fault::CutsOff, Fault::Silent}[trouble]);
            if (trouble == 2) netPatience = {1, 1};
            open(request.window);
            request.asks ? confirm(request.button) : player.tap(request.button);
            hears(request.words[trouble]);
            player.back();
            netPatience = {};
            if (service) service->setFault(request.path, Fault::Works);
        }
    }
    ASSERT_EQ(GamePackage().getPackageList().size(), 1u);
    EXPECT_EQ(GamePackage().getPackageList()[0].Done, 0);
    EXPECT_FALSE(files::exists(GamePackage::folder("grey-ink")));
    EXPECT_EQ(StoryCatalogue().getNewStoryList().size(), stories);
    EXPECT_FALSE(files::exists(datafolder::path("sqlite/new/S10001.sqlite")));
}

TEST_F(Delivery, aResetThrowsAwayWhatWasFetchedAndNothingElse) {
    program.toTitle();
    const std::string own = datafolder::path(datafolder::OWN_PORTRAITS) + "N1.jpg",
                      fetched = GamePackage::folder("old") + "a.jpg";
    files::writeText(own, "mine"), files::writeText(fetched, "theirs");
    Hero officer; // made with a face of a package
    officer.FamilyName = "沈", officer.ThumbPath = R"({"thumb":[{"type":1,"id":"old","path":"a.jpg"}]})";
    ASSERT_EQ(OfficerFile::addNewHero(officer), "");
    windows::open("DownloadPackageListWin");
    player.tap("获取最新");
    program.settle();
    confirm("重置");
    hears("重置成功。");
    EXPECT_TRUE(player.sees("还没有头像包"));
    EXPECT_TRUE(files::exists(own));
    EXPECT_FALSE(files::exists(fetched));
    EXPECT_EQ(files::readText(portraitFiles(officer.ThumbPath).at(0)), "theirs") << "he keeps his face";
}
