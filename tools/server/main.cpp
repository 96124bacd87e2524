#include "server/Service.h"
#include <csignal>
#include <cstdio>
#include <cstring>

/// Runs the service for people until they press Ctrl+C.
int main(int count, char** words) {
    Service::Options options{.folder = "build/server/", .port = 8196, .print = [](const std::string& line) {
                                 std::puts(line.c_str());
                                 std::fflush(stdout);
                             }};
    for (int i = 1; i < count; ++i)
        if (!std::strcmp(words[i], "--real-name")) options.realName = true;
        else if (!std::strcmp(words[i], "--curfew")) options.curfew = true;
        else {
            std::fprintf(stderr, "usage: tools/serve [--real-name] [--curfew]\n"
                                 "--real-name  asks players who they are\n"
                                 "--curfew     minors may not play now\n");
            return 1;
        }
    sigset_t stop;
    sigemptyset(&stop);
    sigaddset(&stop, SIGINT);
    sigaddset(&stop, SIGTERM);
    pthread_sigmask(SIG_BLOCK, &stop, nullptr); // before the threads of the service begin
    try {
        Service service(options);
        std::printf("In the game, under 游戏信息 and 服务器地址, enter %s\nCtrl+C ends it.\n",
                    service.address().c_str());
        std::fflush(stdout);
        int signal = 0;
        sigwait(&stop, &signal);
    } catch (const std::exception& problem) {
        std::fprintf(stderr, "The service can't start: %s\n", problem.what());
        return 1;
    }
}
