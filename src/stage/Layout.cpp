/*
 * Turns indented text into a tree of nodes and builds display objects from it. `parse` makes the
 * tree; `build` finds the maker for a node's kind, sets the common properties, goes down into the
 * children and then looks for a property nobody has read. A mistake at any depth is thrown as a
 * `Mistake` with its message complete, and the public functions catch it: layouts end the program,
 * movies give null. `Building::now` tells the code underneath which file is being built, so it is
 * set before `build` runs.
 */
#include "stage/Layout.h"
#include "stage/Files.h"
#include "stage/Movie.h"
#include "stage/Theme.h"
#include <charconv>
#include <cstdio>
#include <cstdlib>
#include <cxxabi.h>

namespace stage {

// `abort` need not flush open streams, so the message goes out first. No destructors or exit
// handlers run.
void stopProgram(const std::string& why) {
    std::fprintf(stderr, "%s\n", why.c_str());
    std::fflush(stderr);
    std::abort();
}

namespace {

struct Mistake {
    std::string what;
};

/// The file whose parts are being built, for messages and for pictures that lie beside it.
struct Building {
    const std::string& name;
    Building* before;
    // Builds may nest: `before` brings back the outer file's name, also when a `Mistake` unwinds
    // the inner build.
    static inline Building* now = nullptr;
    explicit Building(const std::string& name) : name(name), before(std::exchange(now, this)) {}
    ~Building() { now = before; }
};

[[noreturn]] void wrong(const std::string& file, int line, const std::string& what) {
    throw Mistake{file + ", line " + std::to_string(line) + ": " + what};
}

/// One line after its blanks: a kind, a name, properties, a remark.
Node parseLine(std::string_view text, int line, const std::string& file) {
    Node node;
    node.line = line;
    std::size_t at = 0;
    auto blank = [&](std::size_t i) { return i >= text.size() || text[i] == ' ' || text[i] == '\r'; };
    auto word = [&](std::string_view until) {
        std::size_t from = at;
        while (!blank(at) && until.find(text[at]) == until.npos) ++at;
        return std::string(text.substr(from, at - from));
    };
    while (true) {
        while (at < text.size() && blank(at)) ++at;
        if (at >= text.size()) break;
        if (text[at] == '#') {
            if (blank(++at)) break; // a remark
            node.name = word("");
        } else if (node.kind.empty()) {
            node.kind = word("=");
        } else {
            // `play` alone gives "yes", `play=no` gives "no", and `play=` an empty text, which
            // `number` and `flag` take as not given.
            std::string key = word("="), value = "yes";
            if (!blank(at) && ++at < text.size() && text[at] == '"') {
                value.clear();
                // A backslash before n makes a line break; before another character it falls away,
                // so an escaped quote doesn't end the text.
                for (++at; at < text.size() && text[at] != '"'; ++at)
                    if (text[at] == '\\' && at + 1 < text.size())
                        value += text[++at] == 'n' ? '\n' : text[at];
                    else value += text[at];
                if (at++ >= text.size()) wrong(file, line, "a text without its closing \"");
            } else if (at > 0 && text[at - 1] == '=') {
                value = word("");
            }
            if (key.empty() || !node.properties.emplace(key, value).second)
                wrong(file, line, "\"" + key + "\" twice or empty");
        }
    }
    if (node.kind.empty()) wrong(file, line, "no kind of part");
    return node;
}

Node parse(std::string_view text, const std::string& file) {
    // Entry i is the latest part at depth i, held by value. It moves into its parent once
    // complete, so no pointer into a growing vector is needed.
    std::vector<Node> open; // from the root to the latest part
    Node root;
    // Completes the parts from `depth` downwards, deepest first; with 0 the outermost one becomes
    // `root`.
    auto close = [&](std::size_t depth) {
        while (open.size() > depth) {
            Node done = std::move(open.back());
            open.pop_back();
            if (open.empty()) root = std::move(done);
            else open.back().children.push_back(std::move(done));
        }
    };
    int line = 0;
    while (!text.empty()) {
        std::string_view row = text.substr(0, text.find('\n'));
        text.remove_prefix(std::min(text.size(), row.size() + 1));
        ++line;
        std::size_t blanks = row.find_first_not_of(" \r");
        if (blanks == row.npos ||
            (row[blanks] == '#' && (blanks + 1 == row.size() || row[blanks + 1] == ' ')))
            continue;
        // A part may stand at most one level below the latest one: after `panel` and a `row` with
        // two blanks, `open` holds 2, so four blanks pass, while six give 3 and are refused.
        if (row[blanks] == '\t' || blanks % 2 || blanks / 2 > open.size())
            wrong(file, line, "each depth is two blanks more");
        if (blanks == 0 && (!root.kind.empty() || !open.empty()))
            wrong(file, line, "a second outermost part");
        close(blanks / 2);
        open.push_back(parseLine(row.substr(blanks), line, file));
    }
    close(0);
    if (root.kind.empty()) wrong(file, line, "no part at all");
    return root;
}

// Made at its first use, so kinds can be registered even while other files' static objects are
// being set up.
std::map<std::string, PartMaker, std::less<>>& makers() {
    static std::map<std::string, PartMaker, std::less<>> all;
    return all;
}

Placement::Place placeOf(const Node& node, std::string_view key) {
    using Place = Placement::Place;
    // Both axes share these words: `align=top` means the same as `align=left`.
    static const std::map<std::string_view, Place> words = {
        {"left", Place::Start},     {"top", Place::Start},     {"start", Place::Start},
        {"center", Place::Middle},  {"right", Place::End},     {"bottom", Place::End},
        {"end", Place::End},        {"middle", Place::Middle}, {"", Place::Auto},
        {"stretch", Place::Stretch}};
    auto found = words.find(node.get(key));
    if (found == words.end()) layoutMistake(node, std::string(key) + "=" + std::string(node.get(key)));
    return found->second;
}

/// What every kind of part understands.
void setCommon(DisplayObject& object, const Node& node) {
    object.name = node.name;
    // The present values are the fallbacks, so what the maker has set stays unless the file gives
    // another.
    object.x = node.number("x", object.x), object.y = node.number("y", object.y);
    object.visible = node.flag("visible", object.visible);
    object.alpha = node.number("alpha", object.alpha);
    auto* place = dynamic_cast<Placement*>(&object);
    if (!place) return;
    double size = node.number("size");
    place->grow = node.number("grow", place->grow);
    // `width` wins over `size`: `size=250 width=100` gives 100 by 250.
    place->fixedWidth = node.number("width", size > 0 ? size : place->fixedWidth);
    place->fixedHeight = node.number("height", size > 0 ? size : place->fixedHeight);
    place->minWidth = node.number("minWidth", place->minWidth),
    place->maxWidth = node.number("maxWidth", place->maxWidth);
    place->minHeight = node.number("minHeight", place->minHeight);
    place->maxHeight = node.number("maxHeight", place->maxHeight);
    place->byHand = node.has("x") || node.has("y") || place->byHand;
    if (node.has("self")) place->ownAlign = place->ownValign = placeOf(node, "self");
    auto* outer = dynamic_cast<Box*>(&object);
    if (!outer) return;
    if (node.has("pad"))
        outer->padLeft = outer->padRight = outer->padTop = outer->padBottom = node.number("pad");
    // The narrower word wins: `pad=10 padX=20 padLeft=5` gives 5 left, 20 right, 10 above and
    // below. The inner `number` runs in any case, so `padX` counts as read even when unused.
    outer->padLeft = node.number("padLeft", node.number("padX", outer->padLeft));
    outer->padRight = node.number("padRight", node.number("padX", outer->padRight));
    outer->padTop = node.number("padTop", node.number("padY", outer->padTop));
    outer->padBottom = node.number("padBottom", node.number("padY", outer->padBottom));
    // Padding goes to the part itself, but arranging to the box that its children are built into.
    auto* box = dynamic_cast<Box*>(&outer->inside());
    if (!box) return;
    box->gap = node.number("gap", box->gap);
    box->columns = int(node.number("columns", box->columns));
    if (node.has("align")) box->align = placeOf(node, "align");
    if (node.has("valign")) box->valign = placeOf(node, "valign");
}

DisplayObject& build(Container& into, const Node& node);

void buildChildren(Container& into, const Node& node) {
    for (const Node& child : node.children) build(into, child);
}

/// What stands in a frame is shown with it; the rest of a movie always.
void buildMovie(Movie& movie, const Node& node) {
    for (const Node& child : node.children) {
        if (child.kind != "frame") {
            build(movie, child);
            continue;
        }
        // A count below 1 becomes 1. Frames don't pass through `setCommon`, so `x` or `visible` on
        // one is a mistake.
        buildChildren(movie.addFrame(child.name, std::max(1, int(child.number("count", 1)))), child);
        if (auto key = child.unread(); !key.empty())
            layoutMistake(child, "a frame knows no \"" + std::string(key) + "\"");
    }
    if (!node.flag("play", true)) movie.gotoAndStop(1);
}

// The order matters: the maker and `setCommon` read their properties first, and the check for
// unread ones waits for the children, because `buildMovie` still reads `play`.
DisplayObject& build(Container& into, const Node& node) {
    auto maker = makers().find(node.kind);
    if (maker == makers().end()) layoutMistake(node, "no kind of part is called \"" + node.kind + "\"");
    DisplayObject& object = maker->second(into, node);
    setCommon(object, node);
    // A `Movie` is a `Container` too; tested later, its frames would be built as ordinary parts.
    if (auto* movie = dynamic_cast<Movie*>(&object)) buildMovie(*movie, node);
    else if (auto* box = dynamic_cast<Box*>(&object)) buildChildren(box->inside(), node);
    else if (auto* container = dynamic_cast<Container*>(&object)) buildChildren(*container, node);
    else if (!node.children.empty()) layoutMistake(node, "nothing can stand in a " + node.kind);
    if (auto key = node.unread(); !key.empty())
        layoutMistake(node, "a " + node.kind + " knows no \"" + std::string(key) + "\"");
    return object;
}

/// Files read so far; one that has changed since is read again.
const Node& readNode(const std::string& path, const std::string& name) {
    struct Known {
        std::string edition;
        std::unique_ptr<Node> node;
    };
    static std::map<std::string, Known> files;
    // Taken before the text, so a change between the two shows as another edition at the next
    // call.
    const std::string edition = files::edition(path);
    auto found = files.find(path);
    if (found != files.end() && found->second.edition == edition) return *found->second.node;
    auto text = files::readText(path);
    if (!text) throw Mistake{"there is no layout " + path};
    auto node = std::make_unique<Node>(parse(*text, name));
    // A file read again replaces its old node, which ends the references answered earlier for this
    // path.
    Known& known = files[path] = {edition, std::move(node)};
    return *known.node;
}

} // namespace

void registerStandardParts(); // Parts.cpp

// Marks the property as read by its place in the map's order. Places from 63 on share the last
// bit, so reading one of them covers the others. Properties must not be added or removed after the
// first reading, or the marks would point at the wrong ones.
std::string_view Node::get(std::string_view key, std::string_view otherwise) const {
    auto found = properties.find(key);
    if (found == properties.end()) return otherwise;
    asked |=
        std::uint64_t(1) << std::min<std::size_t>(63, std::size_t(std::distance(properties.begin(), found)));
    return found->second;
}

bool Node::has(std::string_view key) const { return properties.contains(key); }

// With `gap`, `text` and `width` at places 0, 1 and 2, reading the first and the last makes
// `asked` 5, and `text` is answered. `has` leaves no mark.
std::string_view Node::unread() const {
    std::size_t place = 0;
    for (auto& [key, value] : properties)
        if (!(asked >> std::min<std::size_t>(63, place++) & 1)) return key;
    return {};
}

// The whole text must be a number: `12px` isn't one and is looked up among the theme's sizes. A
// node of the kind `sizes` gets no such lookup and fails at once.
double Node::number(std::string_view key, double otherwise) const {
    std::string_view text = get(key);
    if (text.empty()) return otherwise;
    double value = 0;
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
    if (error == std::errc() && end == text.data() + text.size()) return value;
    if (kind != "sizes" && Theme::current().hasSize(text)) return Theme::current().size(text);
    layoutMistake(*this,
                  std::string(key) + "=" + std::string(text) + " is no number and no size of the theme");
}

bool Node::flag(std::string_view key, bool otherwise) const {
    std::string_view text = get(key);
    if (text.empty()) return otherwise;
    if (text != "yes" && text != "no") layoutMistake(*this, std::string(key) + " is yes or no");
    return text == "yes";
}

// Throws a type that no other file can name; it passes through the makers to the public functions
// here.
void layoutMistake(const Node& node, const std::string& what) {
    wrong(Building::now ? Building::now->name : "a layout", node.line, what);
}

void registerPart(const std::string& kind, PartMaker maker) { makers()[kind] = std::move(maker); }

Node parseLayout(std::string_view text, const std::string& name) {
    try {
        return parse(text, name);
    } catch (const Mistake& mistake) {
        stopProgram(mistake.what);
    }
}

const Node& readLayout(const std::string& name) {
    try {
        return readNode(files::programFile("layouts/" + name + ".layout"), name);
    } catch (const Mistake& mistake) {
        stopProgram(mistake.what);
    }
}

Container& buildLayout(Container& into, const std::string& name) {
    return buildLayout(into, readLayout(name), name);
}

Container& buildLayout(Container& into, const Node& root, const std::string& name) {
    registerStandardParts();
    Building building(name);
    try {
        auto* outermost = dynamic_cast<Container*>(&build(into, root));
        if (!outermost) layoutMistake(root, "the outermost part must hold others");
        // `missingPart` reads `layoutName` later. Arranging waits until the whole tree stands,
        // because sizes follow from contents.
        if (auto* box = dynamic_cast<Box*>(outermost)) {
            box->layoutName = name;
            box->arrange();
            box->keepArranged();
        }
        return *outermost;
    } catch (const Mistake& mistake) {
        stopProgram(mistake.what);
    }
}

std::unique_ptr<Movie> loadMovie(const std::string& path) {
    registerStandardParts();
    Building building(path);
    try {
        const Node& root = readNode(files::contentFile(path), path);
        // Owns the parts while they are built, so a mistake takes them away with it; `take` then
        // frees the movie for the caller.
        Container holder;
        auto* movie = dynamic_cast<Movie*>(&build(holder, root));
        if (!movie) layoutMistake(root, "the outermost part must be a movie");
        return std::unique_ptr<Movie>(static_cast<Movie*>(holder.take(*movie).release()));
    } catch (const Mistake& mistake) {
        std::fprintf(stderr, "%s\n", mistake.what.c_str());
        return nullptr;
    }
}

// The node stays in the store of `readNode`: the caller must not delete it, nor keep it past a
// later reading of a changed file.
const Node* readMovie(const std::string& path) {
    const std::string file = files::contentFile(path);
    try {
        return files::exists(file) ? &readNode(file, path) : nullptr;
    } catch (const Mistake& mistake) {
        std::fprintf(stderr, "%s\n", mistake.what.c_str());
        return nullptr;
    }
}

// While `movies/a/b.layout` is being built, `./x.png` becomes `movies/a/x.png`. A name without a
// slash has an empty folder, since npos + 1 is 0, and leaves `x.png`. Under an absolute folder
// `files::safeBelow` decides, and no answer from it gives an empty name.
std::string pictureOfLayout(const std::string& source) {
    if (!source.starts_with("./") || !Building::now) return source;
    const std::string& file = Building::now->name;
    const std::string folder = file.substr(0, file.rfind('/') + 1), beside = source.substr(2);
    return folder.starts_with('/') ? files::safeBelow(folder, beside).value_or("") : folder + beside;
}

// The nearest named box upwards gives the layout's name. The direct children come next, because
// the caller may hold the container that the layout was built into.
void missingPart(const Container& layout, std::string_view name, const char* type) {
    std::string where;
    auto look = [&](const DisplayObject* object) {
        auto* box = dynamic_cast<const Box*>(object);
        if (box && where.empty()) where = box->layoutName;
    };
    for (const DisplayObject* above = &layout; above; above = above->parent()) look(above);
    for (auto& child : layout.children()) look(child.get());
    int status = 0;
    char* plain = abi::__cxa_demangle(type, nullptr, nullptr, &status);
    stopProgram("the layout \"" + where + "\" has no part \"" + std::string(name) + "\" of the type " +
                (plain ? plain : type));
}

} // namespace stage
