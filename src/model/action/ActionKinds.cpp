#include "model/action/ActionKinds.h"
#include <unordered_map>

static std::unordered_map<ActionStyleId, ActionDay>& kinds() {
    static std::unordered_map<ActionStyleId, ActionDay> table;
    return table;
}

void registerActionKinds(std::initializer_list<ActionKindRow> rows) {
    for (auto& row : rows) kinds()[ActionStyleId(row.kind)] = row.day;
}

ActionDay actionKind(ActionStyleId kind) {
    static const bool ready = [] {
        registerTravelKinds();
        registerArmyKinds();
        registerSettlementKinds();
        registerTradeKinds();
        return true;
    }();
    (void)ready;
    auto found = kinds().find(kind);
    return found == kinds().end() ? nullptr : found->second;
}
