/*
 * Sends real requests to a small Server that runs for each test and checks replies, failures and
 * cancelling. Answers arrive through a callback while the main Clock is advanced, so ask sends a
 * request, lets settle drive the clock until nothing is underway, and returns the one reply.
 */
#include "Server.h"
#include "TempFolder.h"
#include "stage/Clock.h"
#include "stage/Services.h"
#include <chrono>
#include <gtest/gtest.h>

using namespace stage;

class Http : public testing::Test {
  protected:
    Server server;
    TempFolder folder;

    // The callback writes to locals of this method, so settle has to see the request through
    // before it returns. Counting the calls catches an answer that comes twice or not at all.
    http::Reply ask(http::Request request) {
        http::Reply answer;
        int calls = 0;
        http::send(std::move(request), [&](http::Reply reply) { answer = std::move(reply), ++calls; });
        EXPECT_EQ(calls, 0) << "the answer never comes before the call is over";
        settle();
        EXPECT_EQ(calls, 1);
        return answer;
    }
    void settle() {
        // Each round sleeps a real millisecond for the network and moves the clock by 10. The
        // bound keeps a stuck request from hanging the test.
        for (int i = 0; i < 10000 && http::underway(); ++i) {
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
            Clock::main().advance(10);
        }
        // One more step after the last request gives a late or wrongly kept callback its chance to
        // run.
        Clock::main().advance(50);
    }
};

TEST_F(Http, answers) {
    for (std::string method : {"GET", "POST", "PUT"}) {
        // The length 5 keeps the null byte inside the body, which a C string would cut to "a".
        std::string body = method == "GET" ? "" : std::string("a\0b=1", 5);
        auto reply = ask({.method = method,
                          .address = server.address + "/echo?q=1",
                          .headers = {{"X-Own", "一"}},
                          .body = body});
        EXPECT_TRUE(reply.ok()) << reply.error;
        EXPECT_TRUE(reply.body.starts_with(method + " /echo?q=1 HTTP/1.1\r\n"));
        EXPECT_NE(reply.body.find("X-Own: 一\r\n"), std::string::npos);
        EXPECT_TRUE(reply.body.ends_with("\r\n\r\n" + body));
        EXPECT_EQ(reply.headers["x-kind"], "Echo");
    }
    std::string path = folder / "new/reply.txt";
    std::uint64_t seen = 0;
    EXPECT_TRUE(ask({.address = server.address + "/moved",
                     .toFile = path,
                     .progress = [&](auto got, auto) { seen = got; }})
                    .ok());
    // "/echo" in the file shows that the redirect was followed and that only the final reply was
    // written, in a folder that had to be made first.
    EXPECT_TRUE(files::readText(path)->starts_with("GET /echo"));

    ::setenv("http_proxy", server.address.c_str(), 1); // it would be asked for the whole address
    EXPECT_TRUE(ask({.address = server.address + "/echo"}).body.starts_with("GET /echo"));
    ::unsetenv("http_proxy");
}

TEST_F(Http, failsInWordsAndKeepsFiles) {
    std::string path = folder / "kept.txt";
    files::writeText(path, "old");
    for (const char* page : {"/missing", "/cut", "/silent", "/file"}) {
        // All four write to a file that already exists, so a failed reply must neither replace it
        // nor leave a part beside it.
        auto reply = ask({.address = server.address + page, .patience = 0.15, .toFile = path});
        EXPECT_FALSE(reply.ok()) << page;
        EXPECT_NE(reply.error, "") << page;
    }
    EXPECT_EQ(ask({.address = server.address + "/missing"}).status, 404);
    EXPECT_EQ(ask({.address = server.address + "/silent", .patience = 0.1}).error, "no answer in time");
    EXPECT_EQ(ask({.address = server.address + "/echo", .maxBytes = 10}).error, "the reply is too large");
    EXPECT_EQ(ask({.address = "file:///etc/hostname"}).status, 0);
    EXPECT_EQ(ask({.address = "http://127.0.0.1:1/"}).status, 0);
    const std::string other = "http://127.1" + server.address.substr(server.address.rfind(':')) + "/echo";
    EXPECT_EQ(ask({.address = other}).status, 0) << "unencrypted, and not known to be this machine";
    EXPECT_EQ(ask({.method = "POST", .address = server.address + "/away", .body = "password"}).status, 0);
    // The patience of 5 is far from used up, so it is the limit on the whole request that ends it.
    EXPECT_TRUE(ask({.address = server.address + "/slow", .patience = 5, .limit = 0.3}).late);
    EXPECT_EQ(files::readText(path), "old");
    EXPECT_EQ(files::list(folder.path), std::vector<std::string>{"kept.txt"});

    bool called = false;
    http::cancel(http::send({.address = server.address + "/echo"}, [&](http::Reply) { called = true; }));
    settle();
    EXPECT_FALSE(called);
    // Letters outside ASCII are encoded byte by byte from UTF-8, and a space becomes %20, not a
    // plus.
    EXPECT_EQ(http::percentEncode("a b&一"), "a%20b%26%E4%B8%80");
}
