/*
 * Rotates the automatic saves of the running game and sets aside those of games it would
 * overwrite. The stamp `AutoSave` in a save's header ties this together: it orders the files, and
 * an equal stamp in the running game means that the game stems from that very save. `save` raises
 * the stamp, moves a newest file with another stamp out of the way, writes to the slot of the
 * round and tidies up after success. `nameGame` has to come before the first save of a new game.
 */
#include "data/AutoSaves.h"
#include "core/DataFolder.h"
#include "core/GlobalConstant.h"
#include "data/SaveHeader.h"
#include "data/StoryInfo.h"
#include "stage/Files.h"
#include <algorithm>
#include <chrono>
#include <filesystem>

namespace files = stage::files;

static constexpr std::size_t MOST_LEFT = 4; ///< games that were left for others

/// So exact that no two saves or games have the same.
static std::int64_t milliseconds(std::chrono::system_clock::time_point time) {
    return std::chrono::floor<std::chrono::milliseconds>(time.time_since_epoch()).count();
}
static std::int64_t now() { return milliseconds(std::chrono::system_clock::now()); }
// The file clock may count from another epoch, so its time is converted before it is compared with
// stamps. A file whose time can't be read gets 0 and sorts as the oldest.
static std::int64_t written(const std::string& path) {
    std::error_code gone;
    const auto time = std::filesystem::last_write_time(path, gone);
    return gone ? 0 : milliseconds(std::chrono::file_clock::to_sys(time));
}

namespace {
struct AutoSave {
    std::string path, game;
    std::int64_t time = 0;
};
} // namespace

/// What can't be read is somebody's game as well: of another account, or of a later program.
static AutoSave read(const std::string& path) {
    const SaveHeader header = SaveHeader::read(path);
    return {path, header.config.Game.empty() ? path : header.config.Game,
            header.config.AutoSave ? header.config.AutoSave : written(path)};
}

static std::vector<AutoSave> saves(bool ofRunning) {
    std::vector<AutoSave> all;
    if (ofRunning) {
        for (const char* file : datafolder::AUTO_GAMES)
            if (files::exists(datafolder::path(file))) all.push_back(read(datafolder::path(file)));
    } else {
        const std::string begin = datafolder::path(datafolder::AUTO_LEFT);
        const std::string folder = begin.substr(0, begin.rfind('/') + 1);
        for (const std::string& file : files::list(folder))
            if ((folder + file).starts_with(begin)) all.push_back(read(folder + file));
    }
    std::ranges::sort(all, std::greater(), &AutoSave::time);
    return all;
}

/// Without the save of this `time`, through which the running game has come: nobody needs it any more. When
/// there are too many, those go first whose game has most of them.
static void tidy(const std::string& running, std::int64_t time) {
    std::vector<AutoSave> left = saves(false);
    // An entry leaves the list only if its file could be removed; otherwise it still counts
    // towards the limit.
    std::erase_if(left, [&](const AutoSave& one) { return one.time == time && files::remove(one.path); });
    while (left.size() > MOST_LEFT) {
        // The smallest pair goes: three saves of another game give -3, two of the running game -2
        // - 1 = -3 as well, and then the older time decides.
        auto gone = std::ranges::min_element(left, {}, [&](const AutoSave& one) {
            const auto ofSameGame = std::ranges::count(left, one.game, &AutoSave::game);
            return std::pair(-ofSameGame - (one.game == running), one.time);
        });
        saveformat::spare(gone->path);
        files::remove(gone->path);
        left.erase(gone);
    }
}

void autosaves::nameGame(StoryInfo& game) {
    game.config().Game = std::to_string(now());
    game.config().AutoSave = 0;
}

void autosaves::save(StoryInfo& game, std::function<void()> done,
                     std::function<void(const std::string& why)> failed) {
    ConfigRow& header = game.config();
    // Adding 1 to the old stamp keeps it rising even when the clock was set back.
    const std::int64_t before = std::exchange(header.AutoSave, std::max(now(), header.AutoSave + 1));
    auto undone = [=, &game](const std::string& why) {
        // The address is compared first, as `game` may no longer be the current one when the
        // failure arrives.
        if (GlobalConstant::dataStoryInfo == &game) game.config().AutoSave = before;
        failed(why);
    };
    if (!game.getInfluenceInfo(InfluenceId(header.InfluenceID))) // who only looks on has a file of his own
        return game.saveData(datafolder::AUTO_WATCHED, std::move(done), undone, true);

    const std::vector<AutoSave> latest = saves(true);
    const bool isElsewhere = !latest.empty() && latest.front().time != before;
    // Say the slots hold 100, 200 and 300 and the game was taken up at 200: 300 is moved away
    // before the write can reach its slot.
    if (isElsewhere)
        files::move(latest.front().path, datafolder::path(datafolder::AUTO_LEFT) +
                                             std::to_string(latest.front().time) + ".sqlite");
    // nGameRound is 0 to 2, so rounds in a row take different slots.
    game.saveData(
        datafolder::AUTO_GAMES[game.nGameRound],
        [=, name = header.Game] {
            // Waits for the write to succeed; until then the earlier save is still needed.
            if (isElsewhere) tidy(name, before);
            done();
        },
        undone, true);
}

// A stamp of 0 matches nothing, or a game never saved so would fit a header without a stamp.
std::optional<Calendar> autosaves::last(const StoryInfo& game) {
    for (const char* file : datafolder::AUTO_GAMES)
        if (const SaveHeader header = SaveHeader::read(datafolder::path(file));
            header.config.AutoSave && header.config.AutoSave == game.config().AutoSave)
            return header;
    return std::nullopt;
}

std::vector<std::string> autosaves::files() {
    std::vector<AutoSave> all = saves(true);
    for (const AutoSave& one : saves(false)) all.push_back(one);
    if (const std::string watched = datafolder::path(datafolder::AUTO_WATCHED); files::exists(watched))
        all.push_back(read(watched));
    std::ranges::sort(all, std::greater(), &AutoSave::time);
    std::vector<std::string> paths;
    for (const AutoSave& one : all) paths.push_back(one.path);
    return paths;
}
