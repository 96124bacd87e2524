#include "play/Crash.h"
#include <csignal>
#include <cstdio>
#include <execinfo.h>
#include <link.h>
#include <sys/wait.h>
#include <unistd.h>
#include <vector>

static constexpr int signals[] = {SIGSEGV, SIGABRT, SIGFPE, SIGBUS, SIGILL, SIGALRM};
static constexpr unsigned patience = 120; ///< seconds for one tap, of a machine that may be busy
static std::function<std::string()> playing;

static void showStack() {
    static std::uintptr_t base = 0;
    dl_iterate_phdr(
        [](dl_phdr_info* info, std::size_t, void*) {
            base = info->dlpi_addr;
            return 1;
        },
        nullptr);
    void* frames[40];
    const int count = backtrace(frames, 40);
    static char program[512], addresses[40][24];
    const auto length = readlink("/proc/self/exe", program, sizeof program - 1);
    program[std::max<long>(0, length)] = 0;
    std::vector<char*> words{const_cast<char*>("addr2line"), const_cast<char*>("-Cfpe"), program};
    for (int i = 2; i < count; ++i) {
        std::snprintf(addresses[i], sizeof addresses[i], "%lx", std::uintptr_t(frames[i]) - base - 1);
        words.push_back(addresses[i]);
    }
    words.push_back(nullptr);
    const pid_t child = fork();
    if (!child) {
        dup2(STDERR_FILENO, STDOUT_FILENO);
        execvp(words[0], words.data());
        _exit(1);
    }
    int status;
    waitpid(child, &status, 0);
}

static void hear(int signal) {
    std::string text =
        std::string("fault: ") + (signal == SIGALRM ? "the program hangs" : "the program crashes");
    if (playing) text += "\n" + playing();
    text += "\n  where:\n";
    [[maybe_unused]] auto written = write(STDERR_FILENO, text.data(), text.size());
    showStack();
    std::signal(signal, SIG_DFL);
    raise(signal == SIGALRM ? SIGKILL : signal);
}

void crash::watch(std::function<std::string()> player) {
    playing = std::move(player);
    static char stack[1 << 16]; // a handler of its own, for a program that has called itself too deep
    const stack_t own{stack, 0, sizeof stack};
    sigaltstack(&own, nullptr);
    struct sigaction action {};
    action.sa_handler = playing ? hear : SIG_DFL;
    action.sa_flags = playing ? int(SA_ONSTACK | SA_RESETHAND) : 0;
    for (int signal : signals) sigaction(signal, &action, nullptr);
    void* warm[1];
    backtrace(warm, 1); // its first call takes memory, which a crashed program may not have
    alarm(playing ? patience : 0);
}
void crash::stillAlive() { alarm(patience); }
