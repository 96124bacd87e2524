#include "kit/Help.h"
#include "kit/Portrait.h"

using namespace stage;

void registerKitParts() {
    static bool done = false;
    if (std::exchange(done, true)) return;
    registerPart("portrait", [](Container& into, const Node& node) -> DisplayObject& {
        auto& portrait = into.add<Portrait>();
        portrait.close = node.flag("close");
        return portrait;
    });
    registerPart("help", [](Container& into, const Node& node) -> DisplayObject& {
        auto& button = into.add<Button>("？", "help");
        button.onClick([page = int(node.number("page"))] { showHelp(page); });
        return button;
    });
}
