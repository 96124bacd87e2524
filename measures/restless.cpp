#include "Apart.h"
#include "Options.h"
#include "play/Restless.h"
#include <algorithm>
#include <map>
#include <string>
#include <thread>

/// ./bench restless [--players N] [--rounds N] [--luck N] [--years N] [--together N]: many players who never
/// tire, each with his own luck and in a program of his own, so that a crash is one more thing that he has
/// found. Prints each fault once: how many met it, the luck of the first and his last twenty taps. `--players
/// 1 --luck 17` does again what the seventeenth did, with PICTURES=folder also what he saw.

namespace {
struct Found {
    int players = 0;
    std::string first; ///< as he told it
};

/// What a player has told: one piece for each fault.
std::vector<std::string> pieces(const std::string& told) {
    std::vector<std::string> all;
    for (std::size_t at = 0; at < told.size();) {
        const std::size_t end = std::min(told.find('\n', at), told.size() - 1) + 1;
        const std::string line = told.substr(at, end - at);
        if (line.starts_with("fault: ")) all.push_back(line);
        else if (line.starts_with("played: ")) break;
        else if (!all.empty()) all.back() += line;
        at = end;
    }
    return all;
}

/// Its first line; of a crash also where in the game it happened.
std::string kindOf(const std::string& fault) {
    std::string kind = fault.substr(0, fault.find('\n'));
    const std::size_t stack = fault.find("\n  where:");
    if (stack == fault.npos) return kind;
    for (std::size_t at = stack; (at = fault.find("/src/", at)) != fault.npos; ++at) {
        const std::string place = fault.substr(at + 5, fault.find_first_of(" \n", at) - at - 5);
        if (!place.starts_with("stage/")) return kind + " in " + place;
    }
    return kind;
}
} // namespace

int main(int count, char** words) {
    int players = 20, rounds = 12, luck = 1, years = 3,
        together = std::max(1, int(std::thread::hardware_concurrency()) / 2);
    readOptions(count, words,
                {{"--players", players},
                 {"--rounds", rounds},
                 {"--luck", luck},
                 {"--years", years},
                 {"--together", together}});
    std::map<std::string, Found> all;
    int fallen = 0, taps = 0, orders = 0, ended = 0;
    runApart(
        players, together,
        [&](int player) {
            Restless one(std::uint64_t(luck + player), years);
            one.play(rounds);
            std::fprintf(stderr, "played: %d %d %d\n", one.taps, one.ordersGiven, one.roundsPlayed);
        },
        [&](int player, const std::string& told, bool whole) {
            fallen += !whole;
            for (auto& fault : pieces(told)) {
                Found& found = all[kindOf(fault)];
                if (!found.players++) found.first = fault;
            }
            int his[3] = {};
            if (const std::size_t end = told.rfind("played: "); end != told.npos)
                std::sscanf(told.c_str() + end, "played: %d %d %d", &his[0], &his[1], &his[2]);
            taps += his[0], orders += his[1], ended += his[2];
            if (std::getenv("TAPS")) std::fprintf(stderr, "%s", told.c_str());
        });

    std::vector<std::pair<std::string, Found>> faults(all.begin(), all.end());
    std::ranges::stable_sort(faults, std::ranges::greater(),
                             [](auto& fault) { return fault.second.players; });
    for (auto& [kind, found] : faults)
        std::printf("%s\n  met by %d of %d players\n%s\n", kind.c_str(), found.players, players,
                    found.first.substr(found.first.find('\n') + 1).c_str());
    std::printf("players %d count\ntaps %d count\norders %d count\nrounds %d count\n", players, taps, orders,
                ended);
    std::printf("fallen %d count\nfaults %d count\n", fallen, int(faults.size()));
    return faults.empty() ? 0 : 1;
}
