#include "kit/Curves.h"
#include "kit/GoodsTable.h"
#include "kit/Help.h"
#include "kit/Loading.h"
#include "kit/Music.h"
#include "kit/OrderForm.h"
#include "kit/Portrait.h"
#include "kit/RankStrip.h"
#include "kit/RealmMap.h"
#include "kit/SortedList.h"
#include "kit/Stepper.h"

using namespace stage;

void registerKitParts() {
    static bool done = false;
    if (std::exchange(done, true)) return;
    registerPart("portrait", [](Container& into, const Node& node) -> DisplayObject& {
        auto& portrait = into.add<Portrait>();
        portrait.close = node.flag("close");
        return portrait;
    });
    registerPart("rankStrip",
                 [](Container& into, const Node&) -> DisplayObject& { return into.add<RankStrip>(); });
    registerPart("curves", [](Container& into, const Node& node) -> DisplayObject& {
        auto& curves = into.add<Curves>();
        curves.empty() = node.get("empty", curves.empty());
        return curves;
    });
    registerPart("realmMap",
                 [](Container& into, const Node&) -> DisplayObject& { return into.add<RealmMap>(); });
    auto asLaidOut = [](SortedList& table, const Node& node) -> DisplayObject& {
        table.list().rowHeight = node.number("row", table.list().rowHeight);
        table.empty = node.get("empty", table.empty);
        return table;
    };
    registerPart("table", [=](Container& into, const Node& node) -> DisplayObject& {
        return asLaidOut(into.add<SortedList>(), node);
    });
    registerPart("goodsTable", [=](Container& into, const Node& node) -> DisplayObject& {
        return asLaidOut(into.add<GoodsTable>(), node);
    });
    registerPart("amount", [](Container& into, const Node& node) -> DisplayObject& {
        return into.add<Amount>(std::string(node.get("caption")), std::string(node.get("unit")));
    });
    registerPart("choices", [](Container& into, const Node& node) -> DisplayObject& {
        return into.add<Choices>(std::string(node.get("caption")));
    });
    registerPart("stepper", [](Container& into, const Node& node) -> DisplayObject& {
        return into.add<Stepper>(std::string(node.get("caption")), std::string(node.get("hint")),
                                 node.flag("arrows", true));
    });
    registerPart("officers", [](Container& into, const Node& node) -> DisplayObject& {
        return into.add<OfficerSlot>(std::string(node.get("figures")));
    });
    registerPart("help", [](Container& into, const Node& node) -> DisplayObject& {
        auto& button = into.add<Button>("?", "help");
        button.onClick([&button, page = std::string(node.get("page"))] {
            const DisplayObject* window = &button; // without a name it is the page of the window around it
            while (page.empty() && window->parent() && !dynamic_cast<const ::Window*>(window))
                window = window->parent();
            showHelp(page.empty() ? windows::className(typeid(*window)) : page);
        });
        return button;
    });
}

void startKit() {
    registerKitParts();
    startSounds();
    listenToKeys();
    showWaiting();
}
