#include "data/StoryInfo.h"
#include "data/Lookup.h"
#include "model/action/Timed.h"
#include "stage/Layout.h"
#include <unordered_map>

static std::unordered_map<ActionStyleId, ActionKindEntry>& kinds() {
    static std::unordered_map<ActionStyleId, ActionKindEntry> table;
    return table;
}

bool enterActionKind(std::string_view kind, ActionKindEntry entry) {
    if (!kinds().emplace(ActionStyleId(kind), std::move(entry)).second)
        stage::stopProgram("two kinds of order have the code " + std::string(kind));
    return true;
}
const ActionKindEntry* actionKind(ActionStyleId kind) {
    auto found = kinds().find(kind);
    return found == kinds().end() ? nullptr : &found->second;
}

std::vector<Action*> runningOf(ActionStyleId kind) { return story().getActionByStyle(kind); }
std::vector<Action*> runningOf(ActionStyleId kind, const std::string& object) {
    return story().getActionByObject(object, kind);
}
