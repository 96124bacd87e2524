#pragma once
#include <algorithm>
#include <atomic>
#include <cstddef>
#include <cstdlib>
#include <thread>
#include <vector>

/// Does `count` pieces of work, each of which is told its number, on all processors or as many as JOBS
/// allows.
template <class Work> void inParallel(std::size_t count, const Work& work) {
    std::atomic<std::size_t> next = 0;
    const char* limit = std::getenv("JOBS");
    const std::size_t hands =
        std::max(1, limit ? std::atoi(limit) : int(std::thread::hardware_concurrency()));
    std::vector<std::jthread> threads;
    for (std::size_t i = 0; i < std::min(hands, count); ++i)
        threads.emplace_back([&] {
            for (std::size_t piece; (piece = next++) < count;) work(piece);
        });
}
