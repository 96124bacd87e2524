#include "stage/Theme.h"
#include "stage/Skin.h"
#include <charconv>

namespace stage {

Theme& Theme::current() {
    static Theme theme = [] {
        Theme fresh;
        fresh.load();
        return fresh;
    }();
    return theme;
}

static Color parseColor(std::string_view text) {
    Color value = 0;
    auto [end, error] = std::from_chars(text.data() + 1, text.data() + text.size(), value, 16);
    if (text.size() != 7 || text[0] != '#' || error != std::errc() || end != text.data() + text.size())
        stopProgram("the theme has a colour \"" + std::string(text) + "\", which should be like #a8322a");
    return value;
}

void Theme::load(const std::string& name) {
    root = readLayout(name);
    styles.clear(), texts.clear();
    for (const Node& node : root.children) styles[node.kind + " " + node.name] = &node;
    for (const Node& node : root.children) {
        if (node.kind != "text") continue;
        TextFormat& format = texts[node.name];
        format.size = node.number("size", 30);
        format.color = color(node.get("color", "ink"));
        format.bold = node.flag("bold");
        format.letterGap = node.number("letterGap");
        format.lineGap = node.number("lineGap", 8);
    }
    if (!font.empty()) setFont(font);
    Skin::forgetAll();
}

void Theme::setFont(const std::string& registeredName) {
    font = registeredName;
    for (auto& [name, format] : texts) format.font = font;
}

const Node* Theme::find(std::string_view kind, std::string_view name) const {
    std::string key(kind);
    key += ' ';
    key += name;
    auto found = styles.find(key);
    return found == styles.end() ? nullptr : found->second;
}

bool Theme::hasStyle(std::string_view kind, std::string_view name) const { return find(kind, name); }

const Node& Theme::style(std::string_view kind, std::string_view name) const {
    if (const Node* node = find(kind, name)) return *node;
    stopProgram("the theme has no " + std::string(kind) + " \"" + std::string(name) + "\"");
}

Color Theme::color(std::string_view name) const {
    if (name.starts_with('#')) return parseColor(name);
    const Node& colors = style("colors", "");
    auto found = colors.properties.find(name);
    if (found == colors.properties.end())
        stopProgram("the theme has no colour \"" + std::string(name) + "\"");
    return parseColor(found->second);
}

TextFormat Theme::text(std::string_view name) const {
    auto found = texts.find(std::string(name));
    if (found == texts.end()) stopProgram("the theme has no text \"" + std::string(name) + "\"");
    return found->second;
}

bool Theme::hasSize(std::string_view name) const { return style("sizes", "").properties.contains(name); }

double Theme::size(std::string_view name) const {
    if (!hasSize(name)) stopProgram("the theme has no size \"" + std::string(name) + "\"");
    return style("sizes", "").number(name);
}

} // namespace stage
