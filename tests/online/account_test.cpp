#include "core/DataFolder.h"
#include "core/Member.h"
#include "core/Waiting.h"
#include "core/WindowTable.h"
#include "data/SampleGame.h"
#include "frontend/SavedGames.h"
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
#include <arpa/inet.h>
#include <chrono>
#include <filesystem>
#include <sys/socket.h>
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
    /// The time of the save in a slot, as the list tells it.
    std::string seen(const char* slot) {
        if (!service) return "";
        const Json saves = service->book["accounts"][member.MemberSn].value("saves", Json::object());
        return saves.contains(slot) ? saves[slot].value("time", "") : "";
    }
    /// The same accounts, and none of the tokens.
    void restart() {
        service.reset();
        service = std::make_unique<Service>(Service::Options{.folder = far / ""});
        member.store.set("server", service->address());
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
    auto save = [&](Ends ends) { account::sendGameSave(2, seen("2"), file, "{}", "1.2.3", ends); };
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

/// The service forgets its tokens when it ends, and while this machine sleeps; the accounts stay. The player
/// needn't press twice.
TEST_F(Account, aServiceThatHasForgottenTheTokenTakesThePlayerBack) {
    signUp();
    const std::string officers = home / "file";
    const std::vector<Request> requests = {
        account::getAccountStatus, [&](Ends ends) { account::uploadNewHeroData(officers, ends); },
        [&](Ends ends) { account::downloadNewHeroData(home / "", "back", false, ends); },
        [&](Ends ends) { account::sendGameSave(1, seen("1"), officers, "{}", "", ends); }};
    for (const Request& request : requests) {
        ASSERT_EQ(ask(account::getToken), "ok");
        service->session["tokens"].clear();
        EXPECT_EQ(ask(request), "ok");
        EXPECT_EQ(GlobalConstant::infoContainer->childCount(), 0) << "he reads of no refusal";
    }
    EXPECT_EQ(files::readText(home / "back"), files::readText(officers));
    restart();
    EXPECT_EQ(ask(account::checkAccount), "ok") << "an old token doesn't speak against the account";
    restart();
    EXPECT_EQ(ask(account::getAccountStatus), "ok");
    restart();
    member.logoutAccount();
    EXPECT_EQ(ask([](Ends ends) { account::getMemberLogin("a@b.cn", "secret", ends); }), "ok");
    EXPECT_EQ(ask(account::getAccountStatus), "ok");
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
        return ask([&](Ends ends) {
            account::sendGameSave(1, seen("1"), home / "file", R"({"name":"甲"})", "", ends);
        });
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

/// Two uploads at once, and an answer that comes late: the label always tells what lies there.
TEST_F(Account, twoUploadsIntoOnePlaceDontMix) {
    signUp();
    ASSERT_EQ(ask(account::getToken), "ok");
    auto answer = [&](NetRequest request) {
        Json got;
        request.onOk = request.onFail = [&](const Json& reply) { got = reply; };
        request.isNeed = false;
        ask([&](Ends) { getNetData(request); });
        return got;
    };
    auto post = [&](const char* name, std::vector<std::pair<std::string, std::string>> form) {
        form.insert(form.end(), {{"account", member.MemberSn}, {"slot", "1"}});
        return answer({.address = serverPage(std::string(api::ACCOUNT) + name), .form = form});
    };
    auto prepare = [&](const std::string& name) {
        const std::string text = member.MemberToken + member.MemberSn + "device1" + SIGN_OSS_SAVE.value;
        return post(api::SAVE_PRESAVE, {{"token", member.MemberToken},
                                        {"device", "device"},
                                        {"replaces", ""},
                                        {"extra", name},
                                        {"size", std::to_string(name.size())},
                                        {"signature", sha1(text)}});
    };
    auto put = [&](const Json& place, const std::string& name) {
        answer({.address = jsonText(place, "full_url"),
                .method = NetRequest::Method::Put,
                .bytes = std::make_shared<const std::string>(name),
                .headers = {{"X-Storage-Mark", jsonText(place["http_headers"][0], "value")}}});
    };
    auto finish = [&](const Json& place) {
        return post(api::SAVE_POSTSAVE, {{"upload", jsonText(place, "upload")}});
    };
    const Json a = prepare("first"), b = prepare("second");
    put(b, "second"), put(a, "first");
    EXPECT_FALSE(finish(b).contains("other"));
    EXPECT_TRUE(finish(a).contains("other")) << "the player saw an empty place";
    const std::string mine = far / "accounts/" + member.MemberSn + "/";
    EXPECT_EQ(files::readText(mine + "save-1"), "second");
    EXPECT_EQ(service->book["accounts"][member.MemberSn]["saves"]["1"]["extra"], "second");
    EXPECT_TRUE(prepare("third").contains("other"));
    EXPECT_EQ(files::list(mine), std::vector<std::string>{"save-1"}) << "nothing is left behind";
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
    const std::string whole = *files::readText(book), torn = whole.substr(0, whole.size() - 3);
    service.reset();
    files::writeText(book, torn);
    std::string why;
    try {
        Service(Service::Options{.folder = far / ""});
    } catch (const std::exception& problem) {
        why = problem.what();
    }
    EXPECT_NE(why.find(book), why.npos) << "it doesn't begin without its accounts: " << why;
    EXPECT_EQ(files::readText(book), torn);
    EXPECT_EQ(files::readText(far / "book-sound.json"), whole);
    files::copy(far / "book-sound.json", book);
    restart();
    EXPECT_EQ(ask([](Ends ends) { account::getMemberLogin("w@b.cn", "secret", ends); }), "ok");
}

TEST_F(Account, anAddressIsOneHoweverItIsTypedAndAPhoneHasOneAccount) {
    auto signUp = [&](const char* email, const char* phone) {
        const std::string code = *phone ? service->session["codes"][phone].value("value", "") : std::string();
        return ask([&](Ends ends) { account::getMemberRegister(email, "secret", phone, code, ends); });
    };
    auto signIn = [&](const char* email) {
        return ask([&](Ends ends) { account::getMemberLogin(email, "secret", ends); });
    };
    EXPECT_EQ(signUp("Me@b.cn ", ""), "ok");
    for (const char* typed : {"Me@b.cn ", "me@b.cn", " ME@b.cn"}) EXPECT_EQ(signIn(typed), "ok") << typed;
    EXPECT_EQ(signUp("me@B.cn", ""), "failed");

    const char* phone = "13800000000";
    ask([&](Ends ends) { account::getMemberValidCode2Register(phone, ends); });
    EXPECT_EQ(signUp("one@b.cn", phone), "ok");
    ask([&](Ends ends) { account::getMemberValidCode2Login(phone, ends); });
    EXPECT_EQ(signUp("two@b.cn", phone), "failed");
    EXPECT_TRUE(reads("这个手机号码已经注册过。"));
}

/// A full disk takes nothing away that lay there.
TEST_F(Account, theOfficersStayWhereTheyAreUntilOthersHaveCome) {
    signUp();
    auto upload = [this](Ends ends) { account::uploadNewHeroData(home / "file", ends); };
    auto download = [this](bool old) {
        return ask([&](Ends ends) { account::downloadNewHeroData(home / "", "back", old, ends); });
    };
    EXPECT_EQ(download(false), "failed");
    EXPECT_TRUE(reads("服务器上没有这个文件")) << "that is no fault";
    ASSERT_EQ(ask(upload), "ok");
    service->book["accounts"][member.MemberSn]["officers"] = "1.0.0"; // of the program before the last update
    const std::string full = far / "accounts/" + member.MemberSn + "/hero-coming.sqlite";
    files::makeFolder(full + "/in the way");
    EXPECT_EQ(ask(upload), "failed");
    EXPECT_TRUE(reads("磁盘写不进去"));
    EXPECT_EQ(download(false), "ok");
    files::remove(full);
    files::writeText(home / "file", "new ones");
    EXPECT_EQ(ask(upload), "ok");
    EXPECT_EQ(download(true), "ok");
    EXPECT_EQ(files::readText(home / "back"), "a save, or officers");
}

TEST_F(Account, whoSaysNothingKeepsNobodyWaiting) {
    std::vector<int> silent;
    sockaddr_in there{
        .sin_family = AF_INET,
        .sin_port = htons(uint16_t(std::stoi(service->address().substr(service->address().rfind(':') + 1))))};
    there.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    for (int i = 0; i < 300; ++i) {
        silent.push_back(::socket(AF_INET, SOCK_STREAM, 0));
        ASSERT_EQ(::connect(silent.back(), reinterpret_cast<sockaddr*>(&there), sizeof there), 0);
    }
    netPatience = {3, 3};
    EXPECT_EQ(ask(account::getToken), "ok");
    for (int one : silent) ::close(one);
}

/// Half a megabyte of them would be unpacked to as much as the machine has.
TEST_F(Account, packedBytesAreRefusedUnread) {
    int status = 0;
    ask([&](Ends) {
        http::send({.method = "POST",
                    .address = service->address() + api::ACCOUNT + api::STATUS,
                    .headers = {{"Content-Encoding", "gzip"}},
                    .body = "packed"},
                   [&](const http::Reply& reply) { status = reply.status; });
    });
    EXPECT_EQ(status, 415);
    EXPECT_EQ(service->requests(), 0);
}

/// He signs in or out on a full disk, and reads that the next start won't know of it.
TEST_F(Account, whoSignsInWithoutADiskReadsThatItIsNotKept) {
    const std::string store = files::userFolder() + datafolder::NAME + ".json";
    files::remove(store);
    files::makeFolder(store + "/in the way");
    EXPECT_EQ(ask([](Ends ends) { account::getMemberRegister("a@b.cn", "secret", "", "", ends); }), "ok");
    EXPECT_TRUE(reads("没能写进磁盘"));
    EXPECT_FALSE(member.logoutAccount());
}

TEST_F(Account, anAddressThatComesBackFindsThePlayerSignedIn) {
    signUp();
    const std::string address = service->address();
    ASSERT_TRUE(setServerAddress(""));
    EXPECT_FALSE(isOtherServer(address));
    EXPECT_TRUE(setServerAddress(address));
    EXPECT_TRUE(member.isLogin);
    ASSERT_TRUE(setServerAddress(""));
    EXPECT_TRUE(isOtherServer("https://example.org"));
    EXPECT_TRUE(setServerAddress("https://example.org"));
    EXPECT_FALSE(member.isLogin);
}

TEST_F(Account, aGameOfACenturyGoesUpAndAnEndlessOneIsRefusedInWords) {
    signUp();
    auto save = [&](Ends ends) { account::sendGameSave(2, "", home / "file", "{}", "", ends); };
    std::filesystem::resize_file(home / "file", 80 << 20);
    EXPECT_EQ(ask(save), "ok");
    std::filesystem::resize_file(home / "file", 257 << 20);
    EXPECT_EQ(ask(save), "failed");
    EXPECT_TRUE(reads("这个存档超过256 MB，服务器收不下。"));
}

TEST_F(Account, whatWasTypedToRegisterOutlastsASilentServer) {
    windows::open("GameRegister2Win");
    auto& player = screen.player;
    for (auto [field, text] : {std::pair("txtUserName", "a@b.cn"),
                               {"txtUserPassword", "secret"},
                               {"txtConfirmPassword", "secret"},
                               {"txtUserPhone", "13800000000"},
                               {"txtValidCode", "1"}}) {
        player.tap(field);
        player.type(text);
    }
    service->setFault(std::string(api::ACCOUNT) + api::DEVICE_REGISTER, Fault::CutsOff);
    ask([&](Ends) { player.tap("mRegister"); });
    EXPECT_TRUE(reads("网络有问题"));
    EXPECT_TRUE(player.sees("a@b.cn"));
}

/// The window of saves on the server, with another machine of the same player beside it.
TEST_F(Account, noSaveOnTheServerIsReplacedUnasked) {
    signUp();
    auto& player = screen.player;
    std::string error;
    ASSERT_TRUE(sampleGame()->saveNow(savePath("甲机存档"), error)) << error;
    auto settle = [&] {
        ask([](Ends) {});
        player.wait(0.5);
    };
    auto label = [&] {
        const std::string extra = service->book["accounts"][member.MemberSn]["saves"]["6"]["extra"];
        return jsonText(decodeJSON(extra), "name");
    };
    auto upload = [&](const char* then) { // the last place is the topmost
        player.tap("上传");
        player.wait(0.3);
        player.tap("甲机存档");
        player.tap("确认");
        settle();
        EXPECT_TRUE(player.sees(then)) << then;
    };
    const std::string api = api::ACCOUNT;
    windows::open("OnlineGameSaveWin");
    settle();
    ask([&](Ends ends) { account::sendGameSave(6, "", home / "file", R"({"name":"乙机存档"})", "", ends); });
    upload("这里已有存档“乙机存档”");
    EXPECT_EQ(label(), "乙机存档");
    player.tap("确定");
    settle();
    EXPECT_TRUE(player.sees("上传成功。"));
    EXPECT_EQ(label(), "甲机存档");
    GlobalConstant::infoContainer->clear();

    // What he reads after a failure is what lies there.
    const std::string last = api + api::SAVE_POSTSAVE, list = api + api::SAVE_LIST;
    const struct {
        Fault end, look;
        const char* words;
    } cases[] = {{Fault::LosesAnswer, Fault::Works, "上传成功。"},
                 {Fault::CutsOff, Fault::Works, "服务器上原来的存档没有变。"},
                 {Fault::LosesAnswer, Fault::CutsOff, "不知道服务器上是哪个存档"}};
    for (auto& [end, look, words] : cases) {
        service->book["accounts"][member.MemberSn]["saves"]["6"]["time"] = "2026-01-01 00:00:00";
        player.tap("重新获取");
        settle();
        upload("这里已有存档“甲机存档”");
        service->setFault(last, end), service->setFault(list, look);
        player.tap("确定");
        settle();
        EXPECT_TRUE(player.sees(words)) << words;
        service->setFault(last, Fault::Works), service->setFault(list, Fault::Works);
        GlobalConstant::infoContainer->clear();
    }
    player.tap("重新获取");
    settle();
    for (auto& place : service->session["places"]) place["until"] = 0; // the list has been open for long
    player.tap("下载");
    settle();
    EXPECT_TRUE(player.sees("已放进本地存档"));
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
