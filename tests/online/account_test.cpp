#include "core/DataFolder.h"
#include "core/Member.h"
#include "core/Waiting.h"
#include "kit/Alerts.h"
#include "kit/KitTest.h"
#include "kit/Loading.h"
#include "online/Account.h"
#include "online/NetData.h"
#include "online/SignIn.h"
#include "server/Service.h"
#include "stage/Files.h"
#include "stage/Services.h"
#include "stage/TempFolder.h"
#include <chrono>
#include <unistd.h>

using namespace stage;
using account::Ends;
using Fault = Service::Fault;

class Account : public testing::Test {
  protected:
    TempFolder far, home; // the service's and the player's; the later one takes what the program writes
    std::vector<std::string> printed;
    std::unique_ptr<Service> service = std::make_unique<Service>(Service::Options{
        .folder = far / "", .print = [this](const std::string& line) { printed.push_back(line); }});
    Screen screen;
    Member member;

    Account() {
        GlobalConstant::myDatabasePath = home.path;
        startKit();
        setServerAddress(service->address());
        Log("something went wrong");
        files::writeText(home / "file", "a save, or officers");
    }
    ~Account() override { netPatience = {}; }

    using Request = std::function<void(Ends)>;
    /// How it ended: "ok", "failed", or "" when nothing has followed.
    std::string ask(const Request& request) {
        std::string end;
        request({.onOk = [&](const Json&) { end = "ok"; }, .onFail = [&] { end = "failed"; }});
        for (auto until = std::chrono::steady_clock::now() + std::chrono::seconds(20);
             http::underway() && std::chrono::steady_clock::now() < until; usleep(1000))
            screen.stage.tick(1);
        return end;
    }
    /// Closes what has been read.
    bool reads(const std::string& words) {
        screen.player.wait(0.5);
        const bool there = screen.player.sees(words);
        GlobalConstant::infoContainer->clear();
        return there;
    }
    void signUp() {
        ask(account::getEquipmentSn);
        ASSERT_EQ(ask([](Ends ends) { account::getMemberRegister("a@b.cn", "secret", "", "", ends); }), "ok");
        ASSERT_TRUE(member.isLogin);
    }
};

/// Whatever happens to a request, the player reads why, nothing of his has changed, and the next try works.
TEST_F(Account, everyRequestCanFailAndBeRepeated) {
    signUp();
    const std::string file = home / "file", api = api::ACCOUNT;
    auto save = [file](Ends ends) { account::sendGameSave(2, file, "{}", "1.2.3", ends); };
    const std::vector<std::pair<const char*, Request>> requests = {
        {api::DEVICE_REGISTER, account::getEquipmentSn},
        {api::SAVE_PRESAVE, save},
        {api::SAVE_POSTSAVE, save},
        {api::SAVE_LIST, [](Ends ends) { account::getGameSaveList(false, ends); }},
        {api::SAVE_UPGRADE, [](Ends ends) { account::updateGameSave(2, ends); }},
        {api::LOG, account::sendLog},
        {api::HERO_UPLOAD, [file](Ends ends) { account::uploadNewHeroData(file, ends); }},
        {api::HERO_PRESAVE, [file](Ends ends) { account::sendNewHeroRecord(file, ends); }},
        {api::STATUS, account::getAccountStatus},
        {api::PASSCODE, account::getAccountPasscode},
        {api::ABANDON, account::getMemberAccountAbandon}};
    for (auto& [path, request] : requests) {
        for (auto [fault, words] : {std::pair(Fault::Refuses, "服务器现在不接受这个请求。"),
                                    {Fault::CutsOff, "网络有问题，请检查！"},
                                    {Fault::Silent, "网络"}}) {
            service->setFault(api + path, fault);
            if (fault == Fault::Silent) netPatience = {0.5, 0.5};
            EXPECT_EQ(ask(request), "failed") << path;
            EXPECT_FALSE(findWindow<LoadingMC>()) << path;
            EXPECT_TRUE(reads(words)) << path;
            EXPECT_TRUE(member.isLogin) << path;
        }
        service->setFault(api + path, Fault::Works);
        netPatience = {};
        EXPECT_EQ(ask(request), "ok") << path;
    }
    service.reset();
    for (auto& [path, request] : requests) {
        EXPECT_EQ(ask(request), "failed") << path;
        EXPECT_TRUE(reads("网络有问题，请检查！")) << path;
    }
    EXPECT_TRUE(files::exists(datafolder::path(datafolder::LOG)));
}

/// The service forgets its tokens when it ends, the accounts stay.
TEST_F(Account, aServiceThatWasStartedAnewTakesThePlayerBack) {
    signUp();
    auto status = [](Ends ends) { account::getAccountStatus(ends); };
    auto restart = [this] {
        service.reset();
        service = std::make_unique<Service>(Service::Options{.folder = far / ""});
        member.store.set("server", service->address());
    };
    ASSERT_EQ(ask(status), "ok");
    restart();
    EXPECT_EQ(ask(account::checkAccount), "ok") << "an old token doesn't speak against the account";
    restart();
    EXPECT_EQ(ask(status), "failed");
    EXPECT_TRUE(reads("登录已经过期，请重新登录。"));
    EXPECT_EQ(ask(status), "ok") << "what was refused is asked with a new token";
    restart();
    member.logoutAccount();
    EXPECT_EQ(ask([](Ends ends) { account::getMemberLogin("a@b.cn", "secret", ends); }), "ok");
    EXPECT_EQ(ask(status), "ok");
}

/// Nobody signs out of an account that he can't come back to without having read so.
TEST_F(Account, whoSignsOutReadsWhetherHisSavesWillOpenAgain) {
    signUp();
    const std::string path = std::string(api::ACCOUNT) + api::STATUS;
    auto question = [this] {
        ask([](Ends) { signin::signOut("退出？", nullptr); });
        EXPECT_FALSE(findWindow<LoadingMC>());
        screen.player.wait(0.5);
        const bool lost = screen.player.sees("可能再也打不开"),
                   back = screen.player.sees("要重新登录这个账户");
        GlobalConstant::infoContainer->clear();
        EXPECT_NE(lost, back);
        return lost;
    };
    EXPECT_FALSE(question());
    service->book["accounts"].clear();
    EXPECT_TRUE(question());
    EXPECT_EQ(ask(account::getAccountPasscode), "failed");
    EXPECT_TRUE(reads("服务器上没有这个账户。"));
    service.reset();
    EXPECT_TRUE(question());
    setServerAddress("");
    EXPECT_TRUE(question());
}

TEST_F(Account, withoutATokenNothingIsSignedAndTheReasonIsTold) {
    signUp();
    service->setFault(std::string(api::ACCOUNT) + api::TOKEN, Fault::Refuses);
    const int before = service->requests();
    EXPECT_EQ(ask(account::sendLog), "failed");
    EXPECT_EQ(service->requests(), before + 1);
    EXPECT_TRUE(reads("获得游戏授权失败！"));
}

TEST_F(Account, aLogIsWelcomeFromEverybodyAndASaveOnlyFromWhoHasSignedIn) {
    EXPECT_EQ(ask(account::sendLog), "ok");
    EXPECT_EQ(ask([this](Ends ends) { account::uploadNewHeroData(home / "file", ends); }), "failed");
    EXPECT_TRUE(reads("请重新登录"));
    member.MemberSn = "../../..";
    EXPECT_EQ(ask(account::sendLog), "failed") << "a name that leads out of the service's folder";
}

/// A save lies in its slot only when all of it has come; a broken transfer leaves the earlier one there.
TEST_F(Account, aBrokenTransferLeavesTheEarlierSaveInItsSlot) {
    signUp();
    auto send = [this](const std::string& words) {
        files::writeText(home / "file", words);
        return ask([&](Ends ends) { account::sendGameSave(1, home / "file", R"({"name":"甲"})", "", ends); });
    };
    auto stored = [this] {
        Json saves;
        ask([&](Ends) {
            account::getGameSaveList(false, {.onOk = [&](const Json& reply) { saves = reply; }});
        });
        std::string url = jsonText(saves["saves"][0], "url");
        EXPECT_EQ(jsonText(saves["saves"][0], "extra"), R"({"name":"甲"})");
        EXPECT_EQ(jsonText(saves["saves"][0], "version"), "1.1.8");
        ask([&](Ends ends) { account::downloadGameSave(url, home.path, "back", ends); });
        return files::readText(home / "back").value_or("");
    };
    ASSERT_EQ(send("first"), "ok");
    ASSERT_EQ(stored(), "first");
    service->setFault(std::string(api::ACCOUNT) + api::SAVE_POSTSAVE, Fault::Refuses);
    EXPECT_EQ(send("second, and longer"), "failed");
    EXPECT_EQ(stored(), "first");
}

/// What one player sends costs no other his account.
TEST_F(Account, theBookKeepsWhatItCanAndSaysWhenItCant) {
    auto signUp = [this](const char* email) {
        return ask([&](Ends ends) { account::getMemberRegister(email, "secret", "", "", ends); });
    };
    auto book = far / "book.json";
    EXPECT_EQ(signUp("x\xff@b.cn"), "failed");
    EXPECT_TRUE(reads("不是文字"));
    files::makeFolder(book + "/in the way");
    EXPECT_EQ(signUp("w@b.cn"), "failed");
    EXPECT_TRUE(reads("磁盘写不进去"));
    files::remove(book);
    EXPECT_EQ(signUp("w@b.cn"), "ok");
    service.reset();
    service = std::make_unique<Service>(Service::Options{.folder = far / ""});
    setServerAddress(service->address());
    EXPECT_EQ(ask([](Ends ends) { account::getMemberLogin("w@b.cn", "secret", ends); }), "ok");
}

TEST_F(Account, secretsAreNeitherPrintedNorKeptInTheClear) {
    signUp();
    ask(account::sendLog);
    const std::string book = files::readText(far / "book.json").value_or(""),
                      here = files::readText(files::userFolder() + "QMRV1s.json").value_or("");
    ASSERT_NE(book.find("a@b.cn"), book.npos);
    for (auto& secret : {std::string("secret"), member.MemberToken}) {
        EXPECT_EQ(book.find(secret), book.npos);
        EXPECT_EQ(here.find(secret), here.npos);
        for (auto& line : printed) EXPECT_EQ(line.find(secret), line.npos) << line;
    }
}

TEST_F(Account, aNewRequestTakesThePlaceOfTheOneUnderWay) {
    std::string ended;
    account::getEquipmentSn({.onOk = [&](const Json&) { ended += "first "; }});
    EXPECT_EQ(ask(account::getToken), "ok");
    EXPECT_EQ(ended, "");
    EXPECT_EQ(member.EquipmentSn, "");
}
