#include "core/DataFolder.h"
#include "server/Service.h"
#include "stage/Files.h"
#include <csignal>
#include <cstdio>
#include <cstring>
#include <filesystem>

/// Beside the saves that its accounts open: a build is thrown away, an account must not be. Those that an
/// earlier version kept in the build come along.
static std::string accountsFolder() {
    namespace fs = std::filesystem;
    const std::string folder = stage::files::userFolder() + datafolder::NAME + "-server",
                      coming = folder + ".new";
    if (!fs::exists(folder) && fs::exists("build/server/book.json")) {
        fs::remove_all(coming);
        fs::create_directories(coming);
        fs::copy("build/server", coming, fs::copy_options::recursive);
        fs::rename(coming, folder);
    }
    return folder + "/";
}

/// Runs the service for people until they press Ctrl+C.
int main(int count, char** words) {
    Service::Options options{.port = 8196, .print = [](const std::string& line) {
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
        options.folder = accountsFolder();
        Service service(options);
        std::printf(
            "In the game, under 游戏信息 and 服务器地址, enter %s\nAccounts lie in %s\nCtrl+C ends it.\n",
            service.address().c_str(), options.folder.c_str());
        std::fflush(stdout);
        int signal = 0;
        sigwait(&stop, &signal);
    } catch (const std::exception& problem) {
        std::fprintf(stderr, "The service can't start: %s\n", problem.what());
        return 1;
    }
}
