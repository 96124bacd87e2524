#include "kit/Menu.h"
#include "model/city/City.h"
#include "stage/Stage.h"
#include "stage/Theme.h"

using namespace stage;
using windows::Places;

MenuEntry MenuEntry::offered(const std::string& caption, const City* place) {
    const Places whose = !place ? Places::All : place->isOfPlayer() ? Places::Ours : Places::Foreign;
    const windows::Offer* offer = windows::offered(caption, whose);
    if (!offer || (offer->places == Places::Foreign && whose == Places::Ours))
        return {caption, nullptr, "尚未开放"};
    MenuEntry entry{caption, [offer, id = place ? place->CityID : CityId()] { offer->open(id); }};
    if (!place) return entry;
    if (offer->places == Places::Ours && whose == Places::Foreign) entry.refusal = "此地不归我方管辖。";
    else if (offer->refusal) entry.refusal = offer->refusal(*place);
    return entry;
}

PopupMenu::PopupMenu(const std::vector<MenuEntry>& entries) {
    name = "menu";
    isWindow = true;
    setSkin("popup");
    flow = Flow::Grid;
    columns = entries.size() > 8 ? 2 : 1;
    padLeft = padRight = padTop = padBottom = Theme::current().size("gap");
    gap = Theme::current().size("tight");
    for (auto& entry : entries) {
        auto& button = add<Button>(entry.text, "menu");
        button.setOn(entry.refusal.empty(), entry.refusal);
        button.onClick([this, action = entry.action] {
            auto next = action;
            remove();
            if (next) next();
        });
    }
}

PopupMenu& openMenu(DisplayObject& beside, const std::vector<MenuEntry>& entries) {
    Stage& stage = *Stage::current();
    auto& menu = stage.add<PopupMenu>(entries);
    double scale = stage.stageWidth() / canvasWidth, gap = 8 * scale;
    menu.setSize(measure(menu, canvasWidth));
    menu.setScale(scale);
    Point size = menu.size() * scale;
    Rect button = beside.boundsIn(stage);
    // Below the button, or above it where there is no room.
    double y = button.bottom() + gap + size.y <= stage.stageHeight() ? button.bottom() + gap
                                                                     : button.y - gap - size.y;
    menu.moveTo(std::clamp(button.x, gap, std::max(gap, stage.stageWidth() - size.x - gap)),
                std::max(gap, y));

    Ref<PopupMenu> open(menu);
    auto listener = std::make_shared<ListenerId>();
    *listener = stage.on(Event::Release, [open, listener](EventInfo& info) {
        Stage& stage = *Stage::current();
        if (!open) return stage.off(*listener);
        if (!open->hits(info.stage)) open->remove();
    });
    beside.on(Event::Removed, [open](EventInfo&) { // a window takes its menu with it
        if (open) open->remove();
    });
    return menu;
}

bool closeMenu() {
    Stage* stage = Stage::current();
    if (!stage) return false;
    for (auto& child : stage->children())
        if (auto* menu = dynamic_cast<PopupMenu*>(child.get())) return menu->remove(), true;
    return false;
}
