#include "frontend/SavedGames.h"
#include "core/Constants.h"
#include "core/DataFolder.h"
#include "core/Text.h"
#include "data/SaveHeader.h"
#include "stage/Files.h"
#include <algorithm>

using namespace stage;

static constexpr const char* ending = ".sqlite";

void SavedGame::read() {
    SaveHeader header = SaveHeader::read(path);
    unreadable = header.unreadable;
    if (!unreadable.empty()) return;
    story = header.config.StoryName;
    power = header.config.InfluenceID == "GOD" ? "观战" : header.InfluenceName;
    date = getYearAndMonth2String(header.nGameRounds) + ARR_MONTH_PART[header.nGameRound];
    saved = header.config.SaveTime;
    version = header.config.Version;
}

std::vector<SavedGame> savedGames() {
    std::vector<SavedGame> all;
    std::string folder = datafolder::path(datafolder::SAVES);
    files::makeFolder(folder);
    for (const std::string& file : files::list(folder))
        if (file.ends_with(ending) && !files::isFolder(folder + file))
            all.push_back({folder + file, file.substr(0, file.size() - std::string(ending).size()),
                           files::modified(folder + file)});
    std::stable_sort(all.begin(), all.end(), [](auto& a, auto& b) { return a.time > b.time; });
    return all;
}

std::string savePath(const std::string& name) {
    bool plain = !name.empty() && name[0] != '.' && name.size() <= 200 &&
                 name.find_first_of("/\\:*?\"<>|\n\t") == name.npos;
    return plain ? datafolder::path(datafolder::SAVES) + name + ending : "";
}
