#include "editor/OfficerRules.h"
#include "core/DataFolder.h"
#include "data/RuleFile.h"
#include "data/SaveHeader.h"
#include "data/StoryCatalogue.h"
#include "stage/Files.h"

namespace files = stage::files;

static std::shared_ptr<const Rules> firstRules() {
    std::string error = "no story is listed";
    for (const StoryRow& story : StoryCatalogue().getNewStoryList())
        for (const std::string& folder : {datafolder::path(), files::programFolder()}) {
            const auto file = files::safeBelow(folder, story.DatabasePath);
            if (!file || !files::exists(*file)) continue;
            if (auto rules = openRules(SaveHeader::read(*file).config.BaseInfoPath, error)) return rules;
        }
    Log("Officers are made without rules: " + error);
    return nullptr;
}

std::shared_ptr<const RuleLookups> officerRules() {
    static std::weak_ptr<const RuleLookups> held;
    auto rules = held.lock();
    if (!rules) held = rules = std::make_shared<const RuleLookups>(firstRules());
    return rules;
}
