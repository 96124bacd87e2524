/*
 * Ties the names of the standard layout parts to functions that make them. Such a function gets
 * the container and the node, adds the new object to the container, sets it up from the node's
 * attributes and returns it; texts and panels also draw on the current theme. A value that can't
 * be used goes to layoutMistake(), and the code after those calls counts on their not returning.
 * registerStandardParts() has to run before a layout uses one of these names.
 */
#include "stage/Movie.h"
#include "stage/Picture.h"
#include "stage/Theme.h"
#include "stage/Widgets.h"

namespace stage {

// Declared by hand, so new parameters there must be repeated here, or the program no longer links.
std::string pictureOfLayout(const std::string& source); // Layout.cpp

static std::string textOf(const Node& node, std::string_view key) { return std::string(node.get(key)); }

static Box& makeBox(Container& into, const Node& node, Box::Flow flow) {
    Box& box = into.add<Box>();
    box.flow = flow;
    if (node.has("style")) box.setSkin(node.get("style"));
    return box;
}

static DisplayObject& makeText(Container& into, const Node& node) {
    static const std::map<std::string_view, Align> sides = {
        {"", Align::Left}, {"left", Align::Left}, {"center", Align::Center}, {"right", Align::Right}};
    const Theme& theme = Theme::current();
    auto& text = into.add<Placed<TextField>>("", theme.text(node.get("style", "text")));
    // Where the texts of a box stand in the middle, their lines do, too.
    auto* box = dynamic_cast<Box*>(&into);
    // Only the default depends on the box: an align of the text itself wins. The box is asked
    // once, while the text is made, so its own align must be set before its children are made. In
    // a row the default stays left.
    bool middle = box && box->align == Box::Place::Middle && box->flow != Box::Flow::Row;
    auto side = sides.find(node.get("align", middle ? "center" : ""));
    // The next line reads through `side`, which points at nothing when the word is unknown.
    if (side == sides.end()) layoutMistake(node, "align is left, center or right");
    text.format.align = side->second;
    if (node.has("color")) {
        if (node.get("color").starts_with('#')) layoutMistake(node, "colours have their names in the theme");
        text.format.color = theme.color(node.get("color"));
    }
    text.stretchX = true;
    text.multiline = node.flag("lines", true);
    text.shrinkToFit = node.flag("shrink");
    // When a node has both, markup wins and the plain text is ignored.
    if (node.has("markup")) text.setMarkup(textOf(node, "markup"));
    else text.setText(textOf(node, "text"));
    return text;
}

static DisplayObject& makePicture(Container& into, const Node& node) {
    auto& picture = into.add<Placed<Picture>>();
    std::string source = textOf(node, "src");
    // Without a source the picture stays empty. The answer of load() isn't looked at: an
    // unreadable file leaves an empty picture and doesn't stop the layout.
    if (!source.empty()) picture.load(pictureOfLayout(source));
    return picture;
}

static DisplayObject& makePanel(Container& into, const Node& node) {
    Panel& panel = into.add<Panel>();
    double margin = Theme::current().size("margin");
    panel.padLeft = panel.padRight = panel.padTop = panel.padBottom = margin;
    panel.gap = Theme::current().size("gap");
    if (node.has("style")) panel.setSkin(node.get("style"));
    if (node.has("title")) panel.setTitle(textOf(node, "title"));
    if (node.has("seal")) panel.setSeal(textOf(node, "seal"));
    if (node.flag("close")) panel.closeButton();
    return panel;
}

static DisplayObject& makeButton(Container& into, const Node& node) {
    Button& button = into.add<Button>(textOf(node, "text"), textOf(node, "style"));
    if (node.has("icon")) button.setIcon(pictureOfLayout(textOf(node, "icon")));
    if (node.has("badge")) button.setBadge(textOf(node, "badge"));
    if (node.flag("chosen")) button.setChosen(true);
    // A reason alone is enough to switch the button off, even where the node says that it is on.
    if (!node.flag("on", true) || node.has("reason")) button.setOn(false, textOf(node, "reason"));
    return button;
}

static DisplayObject& makeValue(Container& into, const Node& node) {
    ValueField& value = into.add<ValueField>();
    value.setCaption(textOf(node, "caption"));
    value.roomForChange = node.has("change");
    value.set(textOf(node, "text"), textOf(node, "change"), node.flag("good", true));
    // The bar exists only when the node names what a full one is; it shares the good flag with the
    // text above.
    if (node.has("full")) value.setBar(node.number("bar"), node.number("full"), node.flag("good", true));
    return value;
}

static DisplayObject& makeSlider(Container& into, const Node& node) {
    Slider& slider = into.add<Slider>();
    slider.from = node.number("from", 0), slider.to = node.number("to", 1),
    slider.step = node.number("step", 0);
    // Range and step are in place before the value is set. Without a value the slider starts at
    // its lower end: from 5 to 10 it stands at 5.
    slider.set(node.number("value", slider.from));
    return slider;
}

static DisplayObject& makeInput(Container& into, const Node& node) {
    Input& input = into.add<Input>();
    input.setText(textOf(node, "text"));
    input.setHint(textOf(node, "hint"));
    // Fractions are cut off: 12.9 becomes 12.
    input.field().maxChars = int(node.number("max"));
    input.field().allowed = textOf(node, "allowed");
    input.field().password = node.flag("password");
    return input;
}

void registerStandardParts() {
    static bool done = false;
    // exchange() hands back the old value, so the first call goes on and later ones change
    // nothing.
    if (std::exchange(done, true)) return;
    using Flow = Box::Flow;
    // The first pair is spelled out because the type of the whole list is taken from it; the bare
    // braces after it couldn't give one.
    for (auto [kind, flow] : {std::pair("row", Flow::Row),
                              {"column", Flow::Column},
                              {"grid", Flow::Grid},
                              {"stack", Flow::Stack}})
        registerPart(kind, [flow](Container& into, const Node& node) -> DisplayObject& {
            // The flow was captured by value, since the loop variable is gone when a layout calls
            // this.
            return makeBox(into, node, flow);
        });
    registerPart("text", makeText);
    registerPart("picture", makePicture);
    registerPart("movie",
                 [](Container& into, const Node&) -> DisplayObject& { return into.add<Placed<Movie>>(); });
    registerPart("panel", makePanel);
    registerPart("button", makeButton);
    registerPart("value", makeValue);
    registerPart("slider", makeSlider);
    registerPart("input", makeInput);
    registerPart("pages", [](Container& into, const Node&) -> DisplayObject& { return into.add<Pages>(); });
    registerPart("tabs", [](Container& into, const Node& node) -> DisplayObject& {
        Tabs& tabs = into.add<Tabs>();
        // Kept as text only; no pages are looked up at this point.
        tabs.pages = textOf(node, "pages");
        return tabs;
    });
    registerPart("tab", [](Container& into, const Node& node) -> DisplayObject& {
        // A tab isn't added to the container directly: its parent makes it, so the parent must be
        // a Tabs.
        auto* tabs = dynamic_cast<Tabs*>(&into);
        if (!tabs) layoutMistake(node, "a tab stands in tabs");
        return tabs->addTab(textOf(node, "text"));
    });
    registerPart("plate", [](Container& into, const Node& node) -> DisplayObject& {
        return into.add<Plate>(textOf(node, "text"), std::string(node.get("style", "plate")));
    });
    registerPart("heading", [](Container& into, const Node& node) -> DisplayObject& {
        return into.add<Heading>(textOf(node, "text"));
    });
    registerPart("switch", [](Container& into, const Node& node) -> DisplayObject& {
        Switch& made = into.add<Switch>();
        made.set(node.flag("on"));
        return made;
    });
    registerPart("bar", [](Container& into, const Node& node) -> DisplayObject& {
        Bar& bar = into.add<Bar>();
        bar.style = node.get("style", "good");
        // With the default of 1 for full, the value is a share: 0.3 alone means 0.3 of 1.
        bar.set(node.number("value"), node.number("full", 1));
        return bar;
    });
    registerPart("scroll", [](Container& into, const Node& node) -> DisplayObject& {
        ScrollArea& area = into.add<ScrollArea>();
        area.horizontal = node.flag("horizontal");
        // ScrollArea sets its content up as a column, which would run the wrong way here.
        if (area.horizontal) area.content().flow = Flow::Row;
        return area;
    });
    registerPart("list", [](Container& into, const Node& node) -> DisplayObject& {
        ListView& list = into.add<ListView>();
        // Without the attribute the row height stays what ListView took from the theme.
        list.rowHeight = node.number("row", list.rowHeight);
        return list;
    });
}

} // namespace stage
