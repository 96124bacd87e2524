#include "kit/Help.h"
#include "kit/Portrait.h"
#include "kit/SortedList.h"

using namespace stage;

void registerKitParts() {
    static bool done = false;
    if (std::exchange(done, true)) return;
    registerPart("portrait", [](Container& into, const Node& node) -> DisplayObject& {
        auto& portrait = into.add<Portrait>();
        portrait.close = node.flag("close");
        return portrait;
    });
    registerPart("table", [](Container& into, const Node& node) -> DisplayObject& {
        auto& table = into.add<SortedList>();
        table.list().rowHeight = node.number("row", table.list().rowHeight);
        table.empty = node.get("empty", table.empty);
        return table;
    });
    registerPart("help", [](Container& into, const Node& node) -> DisplayObject& {
        auto& button = into.add<Button>("？", "help");
        button.onClick([page = int(node.number("page"))] { showHelp(page); });
        return button;
    });
}
