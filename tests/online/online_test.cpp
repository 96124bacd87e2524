#include "core/DataFolder.h"
#include "core/Member.h"
#include "core/Waiting.h"
#include "kit/Alerts.h"
#include "kit/KitTest.h"
#include "kit/Loading.h"
#include "online/DownloadFile.h"
#include "online/NetData.h"
#include "stage/Archive.h"
#include "stage/Server.h"
#include "stage/TempFolder.h"
#include <chrono>
#include <nlohmann/json.hpp>

using namespace stage;

class Online : public testing::Test {
  protected:
    TempFolder home;
    Server server;
    Screen screen;
    Member member;
    std::string ended;
    Online() {
        GlobalConstant::myDatabasePath = home.path;
        startKit();
    }

    void waitForAll() {
        int quiet = 0; // an archive is unpacked after its transfer, and then the next one begins
        for (auto until = std::chrono::steady_clock::now() + std::chrono::seconds(20);
             quiet < 5 && std::chrono::steady_clock::now() < until; usleep(1000))
            screen.stage.tick(10), quiet = http::underway() ? 0 : quiet + 1;
    }
    std::function<void(const Json&)> note(const char* word) {
        return [this, word](const Json& reply) {
            ended += word + (reply.is_null() ? "-" : jsonText(reply, "name")) + " ";
        };
    }
};

TEST_F(Online, requestsRunSideBySideAndEachHasItsEnd) {
    server.pages = {{"/good", R"({"result":true,"name":"a"})"},
                    {"/refused", R"({"result":false,"msg":"密码不对。","name":"b"})"},
                    {"/page", "<html>Error</html>"}};
    NetId silent = getNetData(
        {.address = server.address + "/silent", .onOk = note("ok:"), .onFail = note("no:"), .isNeed = false});
    int ends = 0;
    for (auto [path, end] : {std::pair("/good", "ok:a "),
                             {"/refused", "no:b "},
                             {"/page", "no:- "},
                             {"/missing", "no:- "},
                             {"/cut", "no:- "}}) {
        auto check = [&ends, path = path, end = std::string(end)](const char* word) {
            return [&ends, path, end, word](const Json& reply) {
                ++ends;
                EXPECT_EQ(word + (reply.is_null() ? "-" : jsonText(reply, "name")) + " ", end) << path;
            };
        };
        getNetData({.address = server.address + path,
                    .onOk = check("ok:"),
                    .onFail = check("no:"),
                    .isNeed = false});
    }
    for (int i = 0; i < 5000 && ends < 5; ++i) usleep(1000), screen.stage.tick(1);
    EXPECT_EQ(ends, 5) << "one that gets no answer holds nobody up";
    EXPECT_FALSE(findWindow<AlertWin>()) << "who doesn't wait for it isn't told";
    cancelNetData(silent);
    waitForAll();
    EXPECT_EQ(ended, "") << "who was cancelled hears nothing";
}

TEST_F(Online, whoWaitsIsToldWhatWentWrong) {
    server.pages = {{"/refused", R"({"result":false,"msg":"密码不对。"})"}, {"/page", "<html>Error</html>"}};
    netPatience = {0.3, 0.3};
    for (auto [path, isTimeOut, words] : {std::tuple("/refused", true, "密码不对。"),
                                          {"/page", true, "服务器没有给出可用的答复"},
                                          {"/cut", true, "网络有问题，请检查！"},
                                          {"/silent", true, "网络超时，请稍后重试"},
                                          {"/slow", true, "网络超时，请稍后重试"},
                                          {"/silent", false, "网络有问题，请检查！"}}) {
        getNetData({.address = server.address + path, .isTimeOut = isTimeOut});
        EXPECT_TRUE(findWindow<LoadingMC>()) << path;
        waitForAll();
        screen.player.wait(0.5);
        EXPECT_TRUE(screen.player.sees(words)) << path;
        GlobalConstant::infoContainer->clear();
    }
    netPatience = {};
}

/// Whatever a service says, the player reads the beginning and plays on.
TEST_F(Online, aRefusalOfAnyLengthIsShown) {
    std::string lines;
    for (int i = 0; i < 20000; ++i) lines += "不行\\n";
    server.pages["/long"] = R"({"result":false,"msg":")" + lines + "\"}";
    getNetData({.address = server.address + "/long"});
    waitForAll();
    screen.player.wait(0.5);
    EXPECT_TRUE(screen.player.sees("不行"));
    EXPECT_EQ(screen.player.textFaults("AlertWin"), std::vector<std::string>());
}

TEST_F(Online, onlyWholeArchivesArriveAndOnlyInTheirFolder) {
    server.pages["/good.zip"] = makeArchive({{"story/new/a.txt", "新"}});
    server.pages["/bad.zip"] = makeArchive({{"fine.txt", "x"}, {"../../outside.txt", "x"}});
    server.pages["/half.zip"] = server.pages["/good.zip"].substr(0, 40);
    server.pages["/empty.zip"] = "";
    std::string folder = home / "data/", items;
    for (const char* bad : {"/bad.zip", "/half.zip", "/empty.zip", "/missing"}) {
        ended.clear(), items.clear();
        DownloadFile2({server.address + "/good.zip", server.address + bad, server.address + "/good.zip"},
                      folder,
                      {.onOk = [&] { ended = "ok"; },
                       .onFail = [&] { ended = "failed"; },
                       .isNeed = false,
                       .onItem = [&](int i) { items += std::to_string(i); }});
        waitForAll();
        EXPECT_EQ(ended, "failed") << bad;
        EXPECT_EQ(items, "0") << bad;
    }
    EXPECT_EQ(files::readText(folder + "story/new/a.txt"), "新");
    EXPECT_EQ(files::list(folder), std::vector<std::string>{"story"});
    EXPECT_FALSE(files::exists(home / "outside.txt"));
}

TEST_F(Online, thePlayerSeesAnArchiveArriveAndTheServerWhoAsks) {
    std::vector<std::pair<std::string, std::string>> many;
    for (int i = 0; i < 1000; ++i) many.emplace_back("many/" + std::to_string(i), "x");
    server.pages["/many.zip"] = makeArchive(many);
    setServerAddress("https://example.org");
    DownloadFile(server.address + "/echo", home / "", "request.txt", {.isNeed = false});
    waitForAll();
    const std::string request = files::readText(home / "request.txt").value_or("");
    for (const char* line :
         {"User-Agent: com.varlow.morvast1s 1.2.3\r\n", "Referer: https://example.org/\r\n"})
        EXPECT_NE(request.find(line), request.npos) << request;

    screen.stage.waitsForPictures = false; // as for a player
    std::string said;
    auto show = std::exchange(Waiting::show, [&](const std::string& text) { said += text + "\n"; });
    DownloadFile(server.address + "/many.zip", home / "data/", "", {.onOk = [&] { ended = "ok"; }}, true);
    for (int i = 0; i < 20000 && ended.empty(); ++i) usleep(1000), screen.stage.tick(10);
    Waiting::show = show;
    EXPECT_EQ(ended, "ok");
    EXPECT_LT(said.find("下载完成，等候解压..."), said.find("保存中，已完成")) << said;
    EXPECT_TRUE(said.ends_with("%\n\n")) << "it ends with the box gone\n" << said;
}

TEST_F(Online, noArchiveReplacesWhatIsThePlayersOwn) {
    const std::string own[] = {"sqlite/save/a.sqlite", "sqlite/AutoGame1.sqlite", "edit/hero.sqlite",
                               "logs/error.log", "packages/self/N1.jpg"};
    for (auto& name : own) server.pages["/" + name] = makeArchive({{"story/a.txt", "a"}, {name, "theirs"}});
    for (auto& name : own) {
        files::writeText(datafolder::path(name), "mine");
        ended.clear();
        DownloadFile(server.address + "/" + name, datafolder::path(), "",
                     {.onOk = [&] { ended = "ok"; }, .onFail = [&] { ended = "failed"; }}, true);
        waitForAll();
        screen.player.wait(0.5);
        EXPECT_EQ(ended, "failed") << name;
        EXPECT_TRUE(screen.player.sees("下载失败！"));
        EXPECT_TRUE(files::readText(datafolder::path(name))->starts_with("mine")) << name; // the log goes on
        EXPECT_FALSE(files::exists(datafolder::path("story/a.txt")));
        GlobalConstant::infoContainer->clear();
    }
}

TEST_F(Online, theServerIsASettingAndSafe) {
    EXPECT_EQ(serverPage("forum"), "");
    for (const char* bad : {"http://a.cn", "https://", "https:///x", "https://a b", "ftp://a",
                            "https://me:secret@a.cn", "http://127.0.0.1:8196/http://127.0.0.1:8196/",
                            "http://127.0.0.1.a.cn", "http://localhost:x@a.cn", "https://a.cn/?x"})
        EXPECT_FALSE(setServerAddress(bad)) << bad;
    EXPECT_TRUE(setServerAddress("http://127.0.0.1:8196")) << "nobody listens on the way to this machine";
    member.MemberID = "a", member.MemberSn = "serial";
    EXPECT_TRUE(setServerAddress("https://example.org"));
    EXPECT_EQ(member.MemberSn, "") << "an account belongs to its server";
    EXPECT_EQ(serverPage("forum", {{"name", "a&b=刘"}}), "https://example.org/forum?name=a%26b%3D%E5%88%98");
    EXPECT_TRUE(setServerAddress(""));
    EXPECT_EQ(serverPage("forum"), "");
}
