#include "core/DataFolder.h"
#include "core/Member.h"
#include "editor/OfficerFile.h"
#include "frontend/EnterGame.h"
#include "frontend/SavedGames.h"
#include "online/Account.h"
#include "online/NetData.h"
#include "play/Program.h"
#include "server/Service.h"
#include "stage/Services.h"
#include <SDL2/SDL_keycode.h>
#include <mutex>
#include <utility>

using namespace stage;
using G = GlobalConstant;

namespace {

/// A service, and players who come to it one after the other, each on a machine of his own.
struct Online : testing::TestWithParam<std::pair<int, int>> {
    TempFolder far;
    std::mutex printing; ///< the service has a thread of its own
    std::string sent;
    Service service{{.folder = far / "", .print = [this](const std::string& line) {
                         const std::lock_guard guard(printing);
                         if (line.starts_with("SMS")) sent = line.substr(line.size() - 6);
                     }}};
    std::string codeBySMS() { ///< once; empty until it comes
        const std::lock_guard guard(printing);
        return std::exchange(sent, "");
    }

    /// Until the service has answered all that was asked of it.
    static void settle(Driver& player) {
        ASSERT_TRUE(player.waitUntil([] { return !http::underway(); }, 20));
        player.wait(0.5);
    }
    static void type(Driver& player, const std::string& field, const std::string& text) {
        player.tap(field);
        player.type(text);
    }
    void connect(Program& program) {
        program.toTitle();
        program.player.tap("游戏信息");
        program.player.tap("服务器地址");
        type(program.player, "txtContent", service.address());
        program.player.tap("确定");
        settle(program.player);
        program.look("information");
        program.player.back();
        program.player.wait(0.5);
    }
    void greeted(Program& program) {
        ASSERT_TRUE(program.player.waitFor("欢迎您来到", 20));
        EXPECT_TRUE(settings().isLogin);
        settle(program.player);
        program.look("greeting", "AlertWin");
        program.player.tap("欢迎您来到");
        program.player.wait(0.3);
    }
    static void signOut(Driver& player) {
        player.tap("游戏信息");
        settle(player);
        player.tap("退出账户");
        player.wait(0.3);
        ASSERT_TRUE(player.waitFor("重新登录这个账户才能打开", 20)) << "the server is asked first";
        player.picture("sign-out.png");
        player.tap("确定");
        player.wait(0.3);
        EXPECT_FALSE(settings().isLogin);
    }
    void signIn(Program& program) {
        program.player.tap("游戏信息");
        program.player.tap("登录账户");
        type(program.player, "txtUserName", "a@b.cn");
        program.stage.keyDown(SDLK_TAB);
        program.player.type("secret!");
        program.look("password");
        program.player.tap("mLogin");
        greeted(program);
    }
};
const std::string longName = "公孙度一九六年十二月上旬的旧存档"; // as long as a name can be
INSTANTIATE_TEST_SUITE_P(Screens, Online, testing::Values(std::pair(1600, 900), std::pair(1280, 960)));

} // namespace

TEST_P(Online, anAccountCarriesASaveFromOneMachineToAnother) {
    auto [width, height] = GetParam();
    const std::string pictures = width == 1600 ? "account-wide-" : "account-high-";
    {
        Program program(width, height, pictures);
        Driver& player = program.player;
        connect(program);
        player.tap("注册账户");
        type(player, "txtUserName", "a@b.cn");
        type(player, "txtUserPassword", "secret!");
        type(player, "txtConfirmPassword", "secret!");
        type(player, "txtUserPhone", "13800000000");
        player.tap("获取");
        std::string code;
        ASSERT_TRUE(player.waitUntil([&] { return !(code = codeBySMS()).empty(); }));
        settle(player);
        type(player, "txtValidCode", code);
        program.look("register");
        player.tap("mRegister");
        greeted(program);
        EXPECT_TRUE(player.sees("群雄逐鹿")) << "the stories stand open";
        player.back();

        signOut(player);
        signIn(program);
        std::string page;
        platform::setPageOpener([&](const std::string& address) { return !(page = address).empty(); });
        player.tap("游戏信息");
        settle(player);
        program.look("signed-in");
        player.tap("剧本编辑");
        EXPECT_TRUE(page.starts_with(service.address() + URL_EDITSTORY + "?gamecode=K73581&passcode="))
            << page;
        std::string content;
        http::send({.address = page}, [&](http::Reply reply) { content = reply.body; });
        settle(player);
        EXPECT_NE(content.find("剧本编辑"), content.npos) << "the passcode opens it";
        platform::setPageOpener(nullptr);
        player.back();
        player.back();
        signOut(player);
        player.tap("游戏信息");
        player.tap("登录账户");
        player.tap("手机登录");
        type(player, "txtUserPhone", "13800000000");
        player.tap("获取");
        ASSERT_TRUE(player.waitUntil([&] { return !(code = codeBySMS()).empty(); }));
        settle(player);
        type(player, "txtValidCode", code);
        program.look("phone");
        player.tap("mLogin");
        greeted(program);

        std::string error;
        ASSERT_TRUE(openGame(files::programFolder() + "data/sqlite/new/E00008.sqlite", error)) << error;
        story().setInfluenceID(InfluenceId("C19"));
        bool saved = false;
        story().saveData(
            savePath(longName), [&] { saved = true; }, nullptr);
        ASSERT_TRUE(player.waitUntil([&] { return saved; }));
        closeGame();
        player.tap("继续征途");
        const std::string list = std::string(api::ACCOUNT) + api::SAVE_LIST;
        service.setFault(list, Service::Fault::Refuses);
        player.tap("网络存档");
        settle(player);
        G::infoContainer->clear();
        program.look("no-list");
        EXPECT_FALSE(player.sees("空位")) << "nobody knows what lies there";
        service.setFault(list, Service::Fault::Works);
        player.tap("重新获取");
        settle(player);
        program.look("no-saves");
        player.tap("上传");
        player.tap(longName);
        program.look("choose-save");
        player.tap("确认");
        ASSERT_TRUE(player.waitFor("上传成功。", 20));
        settle(player);
        player.tap("上传成功。");
        EXPECT_TRUE(player.sees(longName));
        program.look("saves");
        player.back();

        Hero officer;
        officer.FamilyName = "自", officer.Name = "创", officer.BirthRound = 60;
        ASSERT_EQ(OfficerFile::addNewHero(officer), "");
        player.tap("功能设置");
        player.tap("新建武将");
        player.tap("上传");
        player.tap("确定");
        ASSERT_TRUE(player.waitFor("上传成功", 20));
        settle(player);
        G::infoContainer->clear();
        player.back();

        Log("Something went wrong.");
        player.tap("上传日志");
        player.tap("确定");
        ASSERT_TRUE(player.waitFor("本地日志文件已被清空", 20));
        EXPECT_FALSE(files::exists(datafolder::path(datafolder::LOG)));
    }
    Program program(width, height, pictures);
    Driver& player = program.player;
    connect(program);
    signIn(program);
    player.tap("继续征途");
    player.tap("网络存档");
    ASSERT_TRUE(player.waitFor("下载"));
    settle(player);
    player.tap("下载");
    ASSERT_TRUE(player.waitFor("已放进本地存档", 20));
    EXPECT_EQ(G::infoContainer->childCount(), 1) << "he reads once how it ended";
    G::infoContainer->clear();
    player.back();
    player.tap("继续征途");
    EXPECT_TRUE(player.waitFor("群雄逐鹿"));
    program.look("local-save");
    player.tap("自动存档");
    ASSERT_TRUE(player.waitFor("还没有自动存档"));
    player.wait(0.5);
    G::infoContainer->clear();
    player.back();
    ASSERT_TRUE(files::copy(savePath(longName), datafolder::path(datafolder::AUTO_GAMES[1])));
    player.tap("功能设置");
    player.tap("新建武将");
    player.tap("下载");
    player.tap("确定");
    ASSERT_TRUE(player.waitFor("自创", 20));
    settle(player);
    G::infoContainer->clear();
    program.look("officers");
    player.back();
    player.back();
    signOut(player);
    player.tap("继续征途");
    EXPECT_TRUE(player.waitFor("请登录原账户")) << "it isn't broken, it needs its key";
    program.look("locked-save");
    player.tap("自动存档");
    player.wait(0.5);
    program.look("locked-auto-save");
    EXPECT_TRUE(player.sees("CommonSelectWin")) << "and so does this one";
    EXPECT_TRUE(player.sees("请登录原账户"));
}

/// A server that asks who plays: the page is opened in the browser, grown-ups play on, minors only in their
/// hours.
TEST(RealName, isAskedForOnceAndDecidesWhoMayPlayNow) {
    TempFolder far;
    Service service({.folder = far / "", .realName = true, .curfew = true});
    Program program(1600, 900, "account-wide-");
    Driver& player = program.player;
    std::string page;
    platform::setPageOpener([&](const std::string& address) {
        page = address;
        return true;
    });
    auto settle = [&] {
        ASSERT_TRUE(player.waitUntil([] { return !http::underway(); }, 20));
        player.wait(0.5);
    };
    auto answer = [&](const char* age) { // what the buttons of the page send
        http::send({.method = "POST",
                    .address = page,
                    .headers = {{"Content-Type", "application/x-www-form-urlencoded"}},
                    .body = std::string("age=") + age},
                   nullptr);
        settle();
    };
    auto begin = [&] {
        std::string error;
        ASSERT_TRUE(openGame(files::programFolder() + "data/sqlite/new/E00008.sqlite", error)) << error;
        enterNewGame(InfluenceId("C19"));
        settle();
    };
    setServerAddress(service.address());
    program.toTitle();
    settle();
    begin();
    EXPECT_TRUE(player.sees("必须先进行个人实名认证"));
    player.tap("必须先进行个人实名认证");
    ASSERT_TRUE(player.waitFor("FrontCover", 20));
    settle();

    account::getMemberRegister("a@b.cn", "secret!", "", "",
                               {.onOk = [](const Json&) { account::getAccountStatus({}); }});
    settle();
    program.look("real-name", "GotoRegisterIDWin");
    player.back();
    player.tap("已完成");
    settle();
    EXPECT_TRUE(player.sees("获取实名认证信息失败！"));
    G::infoContainer->clear();
    player.tap("在浏览器中打开");
    answer("minor");
    player.tap("已完成");
    settle();
    EXPECT_TRUE(player.sees("实名认证信息成功！"));
    EXPECT_FALSE(player.sees("GotoRegisterIDWin"));
    G::infoContainer->clear();

    begin();
    EXPECT_TRUE(player.sees("当前不是未成年人可使用的时段"));
    player.tap("当前不是未成年人可使用的时段");
    ASSERT_TRUE(player.waitFor("FrontCover", 20));
    answer("adult");
    account::getAccountStatus({});
    settle();
    begin();
    player.wait(1);
    EXPECT_TRUE(G::myGameMap);
    EXPECT_FALSE(player.sees("AlertWin"));
    platform::setPageOpener(nullptr);
}
