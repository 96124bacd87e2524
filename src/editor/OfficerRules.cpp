#include "editor/OfficerRules.h"
#include "core/DataFolder.h"
#include "data/RuleFile.h"
#include "data/SaveHeader.h"
#include "data/StoryCatalogue.h"
#include "data/rules/Rules.h"
#include "stage/Files.h"

namespace files = stage::files;

static std::shared_ptr<const Rules> rulesOf(const StoryRow& story, std::string& error) {
    for (const std::string& folder : {datafolder::path(), files::programFolder()}) {
        const auto file = files::safeBelow(folder, story.DatabasePath);
        if (!file || !files::exists(*file)) continue;
        if (auto rules = openRules(SaveHeader::read(*file).config.BaseInfoPath, error)) return rules;
    }
    return nullptr;
}
/// Officers serve in every story, so each gives its names: every age had its own.
static std::shared_ptr<const Rules> rulesOfAll() {
    std::string error = "no story is listed";
    std::shared_ptr<Rules> all;
    for (const StoryRow& story : StoryCatalogue().getNewStoryList()) {
        const auto rules = rulesOf(story, error);
        if (rules && all)
            all->tHeroLastName.insert(all->tHeroLastName.end(), rules->tHeroLastName.begin(),
                                      rules->tHeroLastName.end());
        else if (rules) all = std::make_shared<Rules>(*rules);
    }
    if (!all) Log("Officers are made without rules: " + error);
    return all;
}

std::shared_ptr<const RuleLookups> officerRules() {
    static std::weak_ptr<const RuleLookups> held;
    auto rules = held.lock();
    if (!rules) held = rules = std::make_shared<const RuleLookups>(rulesOfAll());
    return rules;
}
