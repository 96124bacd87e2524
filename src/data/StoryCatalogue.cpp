#include "data/StoryCatalogue.h"
#include "core/DataFolder.h"
#include "data/GameFile.h"
#include "data/rules/RuleColumn.h"
#include "stage/Files.h"
#include <algorithm>
#include <set>

RULE_TABLE(StoryRow, "game_story", "ID", "order by Number asc", ID, StoryName, DatabasePath, BackgroundPath,
           isFrozen, StoryMusic, isExtra, Number, GameCode, Type)

StoryCatalogue::StoryCatalogue(std::string path)
    : path(path.empty() ? datafolder::path(datafolder::STORY_LIST) : std::move(path)) {}

static std::vector<StoryRow> readAll(const std::string& path, std::string* damage = nullptr) {
    std::vector<StoryRow> rows;
    std::string error;
    if (auto file = Database::open(path, "", error)) {
        const bool there = file->hasTable(tableOf<StoryRow>().name);
        if (!gamefile::load(*file, rows) || !there)
            error = file->lastError.empty() ? "文件里没有剧本列表。" : file->lastError;
    }
    if (!error.empty()) Log("The list of stories can't be read: " + error);
    if (damage) *damage = error;
    // The list may come from outside. What it names is looked for like all content, and nowhere else.
    for (auto& row : rows)
        for (std::string* path : {&row.BackgroundPath, &row.StoryMusic})
            if (path->starts_with('/')) path->clear();
    return rows;
}
std::vector<StoryRow> StoryCatalogue::ofType(int type) const {
    std::vector<StoryRow> rows = readAll(path);
    std::erase_if(rows, [=](auto& row) { return row.Type != type; });
    return rows;
}
int StoryCatalogue::isExtraStory(const std::string& story) const {
    for (auto& row : readAll(path))
        if (row.ID == story) return row.isExtra;
    return 1;
}

std::string StoryCatalogue::damage() const {
    std::string error;
    readAll(path, &error);
    return error;
}

bool StoryCatalogue::renew(const std::string& own) {
    std::vector<StoryRow> stories = readAll(own);
    const std::size_t ours = stories.size();
    for (const StoryRow& fetched : readAll(path)) {
        const bool isOurs = std::any_of(stories.begin(), stories.begin() + long(ours),
                                        [&](const StoryRow& story) { return story.ID == fetched.ID; });
        // One that an earlier program brought, and this one doesn't, can't be played any more.
        const auto file = stage::files::safeBelow(datafolder::path(), fetched.DatabasePath);
        if (!isOurs && (!fetched.GameCode.empty() || (file && stage::files::exists(*file))))
            stories.push_back(fetched);
    }
    std::string error;
    return (stories.size() > ours && setStoryData(stories, error)) || stage::files::copy(own, path);
}

bool StoryCatalogue::setStoryData(const std::vector<StoryRow>& stories, std::string& error) {
    std::set<std::string> ids;
    error = stories.empty() ? "剧本列表为空。" : "";
    for (auto& story : stories) {
        if (story.ID.empty() || story.StoryName.empty() || story.DatabasePath.empty())
            error = "剧本信息不完整：" + story.ID;
        else if (!ids.insert(story.ID).second) error = "剧本编号重复：" + story.ID;
        else if (!stage::files::safeBelow("/", story.DatabasePath))
            error = "剧本路径无效：" + story.DatabasePath;
    }
    if (!error.empty()) return false;
    SqlTable table = gamefile::empty(tableOf<StoryRow>());
    for (auto& story : stories) gamefile::add(table, tableOf<StoryRow>(), &story);
    return databasewriter::writeNow({table}, path, "", error);
}
