/*
 * Buttons, pages of which one is seen, and the tabs that turn them. Pointer events set a button's
 * flags; refresh() derives the label's color from its state, showHint() the hint, and draw() the
 * skin. A click on a tab chooses it, shows the page with the same index in the Pages found by name
 * further up, and then emits Change.
 */
#include "stage/Picture.h"
#include "stage/Shape.h"
#include "stage/Skin.h"
#include "stage/Stage.h"
#include "stage/Theme.h"
#include "stage/Widgets.h"
#include <cmath>

namespace stage {

std::function<void()> Button::clickSound;

Button::Button() : Button("") {}

Button::Button(const std::string& text, const std::string& style) : label(&add<TextField>(text)) {
    stretchY = false;
    buttonMode = true;
    childrenEnabled = false;
    label->multiline = false;
    // Fills `look` and the skins, which the sizes, refresh() and draw() use without a check.
    setStyle(style);
    on(Event::RollOver, [this](EventInfo&) { over = true, refresh(), showHint(); });
    on(Event::RollOut, [this](EventInfo&) { over = pressed = false, refresh(), showHint(); });
    on(Event::Press, [this](EventInfo&) {
        if (active) pressed = true, refresh();
        else if (stage()) {
            stage()->cancelClick(); // what is off is never clicked, whoever listens
            // `over` is set here so that the hint appears even if no RollOver came before the
            // press.
            over = true, showHint();
        }
    });
    on(Event::ReleaseAnywhere, [this](EventInfo&) { pressed = false, refresh(); });
    // The hint stands on the stage, not in the button, so it has to be taken away separately.
    on(Event::Removed, [this](EventInfo&) { over = pressed = false, showHint(); });
    on(Event::Click, [](EventInfo& info) {
        info.stop(); // a button on a row is not the row
        if (clickSound) clickSound();
    });
}

void Button::setText(const std::string& text) { label->setText(text); }

const std::string& Button::text() const { return label->text(); }

void Button::setIcon(const std::string& path) {
    // An empty path ends here with the old icon gone and none in its place.
    if (icon) icon->remove();
    icon = nullptr;
    if (path.empty()) return;
    auto& picture = add<Picture>(path);
    double size = look->number("icon", 48);
    picture.size = {size, size};
    icon = &picture;
}

void Button::setStyle(const std::string& name) {
    const Theme& theme = Theme::current();
    style = name;
    look = &theme.style("button", style);
    std::string skin(look->get("skin", name));
    const char* states[] = {"", ".over", ".pressed", ".off", ".chosen"};
    // draw() relies on this order: 0 plain, 1 over, 2 pressed, 3 off, 4 chosen. A state without
    // its own skin uses the plain one.
    for (int i = 0; i < 5; ++i)
        skins[i] = &Skin::named(theme.hasStyle("skin", skin + states[i]) ? skin + states[i] : skin);
    label->format = theme.text(look->get("text", "button"));
    if (style == "close") {
        auto& cross = add<Shape>();
        double middle = look->number("height") / 2, arm = middle * 0.34;
        Shape::Style stroke;
        stroke.line = theme.color("light"), stroke.lineWidth = 5;
        cross.line({{middle - arm, middle - arm}, {middle + arm, middle + arm}}, stroke);
        cross.line({{middle + arm, middle - arm}, {middle - arm, middle + arm}}, stroke);
    }
    refresh();
}

void Button::setOn(bool on, const std::string& why) {
    if (active && !on) over = false; // whoever has just pressed it reads what came of that, and no hint
    active = on, reason = why, buttonMode = on;
    if (!on) pressed = false;
    refresh();
    showHint();
}

void Button::setChosen(bool chosen) {
    isChosen = chosen;
    refresh();
}

void Button::setBadge(const std::string& text) {
    if (badge) badge->remove();
    badge = nullptr;
    if (text.empty()) return;
    badge = &add<Plate>(text, "badge");
    // The badge isn't part of naturalSize(), so it is sized here and setSize() only moves it.
    badge->setSize(measure(*badge, canvasWidth));
    setSize(mySize);
}

void Button::refresh() {
    // Off wins over chosen, and a style without a color for the chosen state falls back to its
    // usual one.
    std::string_view color = !active    ? look->get("offColor", "faint")
                             : isChosen ? look->get("chosenColor")
                                        : "";
    if (color.empty()) color = look->get("color", "ink");
    label->format.color = Theme::current().color(color);
}

void Button::showHint() {
    if (hint) hint->remove();
    if (active || !over || reason.empty() || !stage()) return;
    auto& plate = stage()->add<Plate>(reason, "hint");
    hint = plate;
    // On the stage the scale of the canvas has to be applied by hand: a stage 1024 wide gives 0.5.
    double scale = stage()->stageWidth() / canvasWidth;
    plate.setSize(measure(plate, canvasWidth));
    plate.setScale(scale);
    Rect own = boundsIn(*stage());
    double width = plate.size().x * scale, height = plate.size().y * scale, gap = 10 * scale;
    double top = own.y - height - gap;
    // Centred on the button, but a gap away from the sides. The max() keeps the upper limit from
    // falling below the lower, which clamp() doesn't allow, when the hint is wider than the stage.
    // Without room above, it goes below.
    plate.moveTo(
        std::clamp(own.x + (own.width - width) / 2, gap, std::max(gap, stage()->stageWidth() - width - gap)),
        top > gap ? top : own.bottom() + gap);
}

Point Button::naturalSize(double) const {
    double pad = look->number("pad", 28), text = label->text().empty() ? 0 : std::ceil(label->textSize().x);
    double image = icon ? look->number("icon", 48) + (text > 0 ? 10 : 0) : 0;
    double height = look->number("height", 76);
    // With the default sizes, an icon and a text of 100 ask for 100 + 58 + 56 = 214. Without a
    // text the width is at least the height, unless the style has a minWidth.
    return {std::max(look->number("minWidth", height), text + image + (text > 0 ? 2 * pad : 0)), height};
}

void Button::setSize(Point size) {
    mySize = size;
    Point text = label->textSize();
    double image = icon ? icon->bounds().width + (label->text().empty() ? 0 : 10) : 0;
    // Icon and text are centred as one: in a width of 300, an icon of 48 and a text of 100 begin
    // at 71, the text at 129.
    double left = std::round((size.x - image - (label->text().empty() ? 0 : text.x)) / 2);
    label->moveTo(left + image, std::round((size.y - text.y) / 2));
    if (icon) icon->moveTo(left, std::round((size.y - icon->bounds().height) / 2));
    // A badge 40 wide and 20 high sticks out 12 to the right and 6 at the top.
    if (badge) badge->moveTo(size.x - badge->size().x * 0.7, -badge->size().y * 0.3);
}

void Button::draw(Painter& painter) const {
    skins[!active ? 3 : isChosen ? 4 : pressed ? 2 : over ? 1 : 0]->draw(painter, bounds());
    Container::draw(painter);
}

void Pages::show(int index) {
    page = index;
    int number = 0;
    // An index that fits no child, such as -1, hides them all.
    for (auto& child : children()) child->visible = number++ == page;
    setSize(size());
}

void Pages::show(const std::string& name) {
    for (int i = 0; i < childCount(); ++i)
        if (children()[std::size_t(i)]->name == name) return show(i);
}

Point Pages::naturalSize(double availableWidth) const {
    Point size;
    // Hidden pages are measured too, so the size asked for doesn't depend on which page is shown.
    for (auto& child : children()) {
        Point one = measure(*child, availableWidth);
        size = {std::max(size.x, one.x), std::max(size.y, one.y)};
    }
    return size;
}

void Pages::setSize(Point size) {
    int number = 0;
    // Repeated here so that pages added since the last show() are hidden before the layout.
    for (auto& child : children()) child->visible = number++ == page;
    Box::setSize(size);
}

Tabs::Tabs() {
    flow = Flow::Row;
    stretchY = false;
    gap = Theme::current().size("tabGap");
    padLeft = gap;
    valign = Place::End;
}

Button& Tabs::addTab(const std::string& text, const std::string& tabName) {
    auto& tab = add<Button>(text, "tab");
    tab.name = tabName;
    // The first tab is chosen without turning a page or emitting Change.
    if (buttons().size() == 1) tab.setChosen(true);
    tab.onClick([this, &tab] {
        if (tab.chosen()) return;
        for (Button* other : buttons()) other->setChosen(other == &tab);
        // The page is turned before Change goes out, so listeners already find the new one shown.
        turnPage();
        EventInfo info{Event::Change, this};
        emit(info);
    });
    return tab;
}

std::vector<Button*> Tabs::buttons() const {
    std::vector<Button*> all;
    for (auto& child : children())
        if (auto* button = dynamic_cast<Button*>(child.get()); button && !button->removed())
            all.push_back(button);
    return all;
}

void Tabs::choose(int index) {
    int number = 0;
    // Emits no Change, unlike a click; an index beyond the tabs leaves none chosen.
    for (Button* button : buttons()) button->setChosen(number++ == index);
    turnPage();
}

void Tabs::turnPage() {
    if (pages.empty()) return;
    // The nearest container above in which `pages` is found is used; if there is none yet, nothing
    // happens.
    Container* layout = parent();
    while (layout && !layout->find(pages)) layout = layout->parent();
    if (layout) part<Pages>(*layout, pages).show(chosen());
}

int Tabs::chosen() const {
    int number = 0;
    for (Button* button : buttons()) {
        if (button->chosen()) return number;
        ++number;
    }
    return -1;
}

std::string Tabs::chosenName() const {
    for (Button* button : buttons())
        if (button->chosen()) return button->name;
    return "";
}

void Tabs::draw(Painter& painter) const {
    // The line is drawn first, so the tabs standing on it cover it.
    Skin::named("tabLine").draw(painter, {0, mySize.y - 4, mySize.x, 4});
    Container::draw(painter);
}

} // namespace stage
