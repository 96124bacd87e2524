#include "core/Member.h"
#include "kit/Alerts.h"
#include "kit/KitTest.h"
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
    Online() { GlobalConstant::myDatabasePath = home.path; }

    void waitForAll() {
        for (auto until = std::chrono::steady_clock::now() + std::chrono::seconds(20);
             http::underway() && std::chrono::steady_clock::now() < until; usleep(1000))
            screen.stage.tick(10);
    }
    std::function<void(const Json&)> note(const char* word) {
        return [this, word](const Json& reply) {
            ended += word + (reply.is_null() ? "-" : jsonText(reply, "name")) + " ";
        };
    }
};

TEST_F(Online, requestsWaitForOneAnotherAndEachHasItsEnd) {
    server.pages = {{"/good", R"({"result":true,"name":"a"})"},
                    {"/refused", R"({"result":false,"msg":"密码不对。","name":"b"})"},
                    {"/page", "<html>Error</html>"}};
    for (const char* path : {"/good", "/refused", "/page", "/missing", "/cut", "/good"})
        getNetData(
            {.address = server.address + path, .onOk = note("ok:"), .onFail = note("no:"), .isNeed = false});
    waitForAll();
    EXPECT_EQ(ended, "ok:a no:b no:- no:- no:- ok:a ");
    EXPECT_FALSE(findWindow<AlertWin>()) << "who doesn't wait for it isn't told";
}

TEST_F(Online, whoWaitsIsToldWhatWentWrong) {
    server.pages = {{"/refused", R"({"result":false,"msg":"密码不对。"})"}, {"/page", "<html>Error</html>"}};
    for (auto [path, words] :
         {std::pair("/refused", "密码不对。"), std::pair("/page", "服务器没有给出可用的答复"),
          std::pair("/cut", "网络有问题，请检查！")}) {
        getNetData({.address = server.address + path});
        waitForAll();
        screen.player.wait(0.5);
        EXPECT_TRUE(screen.player.sees(words)) << path;
        GlobalConstant::infoContainer->clear();
    }
}

TEST_F(Online, aCancelledRequestIsSilentAndTheNextGoesOn) {
    server.pages = {{"/good", R"({"result":true,"name":"a"})"}};
    NetId first =
        getNetData({.address = server.address + "/silent", .onOk = note("ok:"), .onFail = note("no:")});
    getNetData({.address = server.address + "/good", .onOk = note("ok:")});
    cancelNetData(first);
    waitForAll();
    EXPECT_EQ(ended, "ok:a ");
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

TEST_F(Online, theServerIsASettingAndSafe) {
    EXPECT_EQ(serverPage("forum"), "");
    for (const char* bad :
         {"http://a.cn", "https://", "https:///x", "https://a b", "ftp://a", "https://me:secret@a.cn"})
        EXPECT_FALSE(setServerAddress(bad)) << bad;
    EXPECT_TRUE(setServerAddress("https://example.org"));
    EXPECT_EQ(serverPage("forum", {{"name", "a&b=刘"}}), "https://example.org/forum?name=a%26b%3D%E5%88%98");
    EXPECT_TRUE(setServerAddress(""));
    EXPECT_EQ(serverPage("forum"), "");
}
