#pragma once
#include "stage/Files.h"
#include <cstdio>
#include <functional>
#include <map>
#include <string>
#include <sys/wait.h>
#include <unistd.h>

/// Runs jobs 0 to `count` - 1, each in a process of its own and so many at a time: a crash ends one job, and
/// whatever a game keeps in memory ends with it. `done` gets what the job has written to the standard error,
/// and whether it came to its end. Call it before anything has started a thread.
inline void runApart(int count, int together, const std::function<void(int job)>& run,
                     const std::function<void(int job, const std::string& told, bool whole)>& done) {
    char name[] = "/tmp/measure-XXXXXX";
    const std::string folder = std::string(mkdtemp(name)) + "/";
    std::map<pid_t, int> jobs;
    auto await = [&] {
        int status = 0;
        const pid_t ended = wait(&status);
        const int job = jobs[ended];
        jobs.erase(ended);
        const std::string file = folder + std::to_string(job);
        const auto told = stage::files::read(file);
        stage::files::remove(file);
        done(job, told ? std::string(told->begin(), told->end()) : "", status == 0);
    };
    for (int job = 0; job < count; ++job) {
        if (int(jobs.size()) >= together) await();
        std::fflush(nullptr);
        const pid_t child = fork();
        if (!child) {
            if (!std::freopen((folder + std::to_string(job)).c_str(), "w", stderr)) _exit(1);
            std::setvbuf(stderr, nullptr, _IOLBF, 0); // what a crash leaves behind shall be whole
            run(job);
            std::fflush(nullptr);
            _exit(0);
        }
        jobs[child] = job;
    }
    while (!jobs.empty()) await();
    stage::files::remove(folder);
}
