#include "map/view/Figures.h"
#include "stage/Files.h"
#include "stage/Layout.h"
#include "stage/Picture.h"
#include <memory>

using namespace stage;

/// Null when there is no such file. Each is read once.
static const Node* movieText(const std::string& path) {
    static std::unordered_map<std::string, std::unique_ptr<Node>> known;
    auto [entry, isNew] = known.try_emplace(path);
    if (isNew)
        if (auto text = files::readText(files::programFile(path)))
            entry->second = std::make_unique<Node>(parseLayout(*text, path));
    return entry->second.get();
}

static const Node* findNode(const Node& node, std::string_view name) {
    if (name.empty() || node.name == name) return &node;
    for (auto& child : node.children)
        if (auto* found = findNode(child, name)) return found;
    return nullptr;
}

bool hasFigure(const std::string& movie) { return movieText(movie); }

bool showFigure(Container& into, const std::string& movie, int number, std::string_view part) {
    // An army turns at every bend of its way; its pictures are small, and so they stay.
    static std::unordered_map<std::string, ImagePtr> armies;
    into.clear();
    const Node* text = movieText(movie);
    const Node* figure = text ? findNode(*text, part) : nullptr;
    if (!figure) return false;
    for (auto& frame : figure->children) {
        if (frame.kind != "frame") continue;
        number -= int(frame.number("count", 1));
        if (number > 0) continue;
        for (auto& picture : frame.children) {
            std::string source(picture.get("src"));
            Picture& made = into.add<Picture>(source);
            made.moveTo(picture.number("x"), picture.number("y"));
            if (source.find("/army/") != source.npos) armies.try_emplace(source, made.shown());
        }
        return true;
    }
    return false;
}
