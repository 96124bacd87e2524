#include "stage/Driver.h"
#include "stage/Services.h"
#include "stage/Text.h"
#include "stage/Widgets.h"
#include <chrono>
#include <cmath>
#include <cstdlib>
#include <thread>

namespace stage {

/// What of an object lies in view, in pixels of the stage.
static Rect inView(const DisplayObject& object, const Stage& stage) {
    Rect seen = object.matrixToStage().apply(object.bounds());
    auto cut = [&seen](const Rect& by) {
        double left = std::max(seen.x, by.x), top = std::max(seen.y, by.y);
        seen = {left, top, std::min(seen.right(), by.right()) - left,
                std::min(seen.bottom(), by.bottom()) - top};
    };
    cut({0, 0, double(stage.stageWidth()), double(stage.stageHeight())});
    for (const DisplayObject* at = &object; at; at = at->parent())
        if (at->clip) cut(at->matrixToStage().apply(*at->clip));
    return seen;
}

static bool shown(const DisplayObject& object) {
    return object.visible && object.alpha > 0.01 && !object.removed();
}

/// Walks from what is drawn last to what is drawn first.
static DisplayObject* search(Container& from, const Stage& stage,
                             const std::function<bool(DisplayObject&)>& wanted) {
    auto& children = from.children();
    for (std::size_t i = children.size(); i-- > 0;) {
        DisplayObject& child = *children[i];
        if (!shown(child)) continue;
        if (auto* deeper = dynamic_cast<Container*>(&child))
            if (DisplayObject* found = search(*deeper, stage, wanted)) return found;
        if (wanted(child) && !inView(child, stage).empty()) return &child;
    }
    return nullptr;
}

DisplayObject* Driver::find(const std::string& name) const {
    Container* from = &stage;
    for (std::size_t at = 0;;) {
        std::size_t slash = name.find('/', at);
        std::string step = name.substr(at, slash == name.npos ? slash : slash - at);
        DisplayObject* found =
            search(*from, stage, [&](DisplayObject& object) { return object.name == step; });
        if (slash == name.npos || !found) return found;
        from = dynamic_cast<Container*>(found);
        if (!from) return nullptr;
        at = slash + 1;
    }
}

DisplayObject* Driver::findText(const std::string& text) const {
    for (bool whole : {true, false})
        if (auto* found = search(stage, stage, [&](DisplayObject& object) {
                auto* field = dynamic_cast<TextField*>(&object);
                return field &&
                       (whole ? field->text() == text : field->text().find(text) != std::string::npos);
            }))
            return found;
    return nullptr;
}

bool Driver::sees(const std::string& nameOrText) const { return find(nameOrText) || findText(nameOrText); }

void Driver::stuck(const std::string& why) {
    picture("stuck.png");
    std::string texts;
    search(stage, stage, [&](DisplayObject& object) {
        if (auto* field = dynamic_cast<TextField*>(&object);
            field && !field->text().empty() && texts.size() < 600)
            texts += "\n  " + field->text();
        return false;
    });
    throw Stuck(why + "; in view, from the top:" + texts);
}

DisplayObject& Driver::need(const std::string& nameOrText) {
    if (DisplayObject* found = find(nameOrText)) return *found;
    if (DisplayObject* found = findText(nameOrText)) return *found;
    stuck("nothing in view is called \"" + nameOrText + "\"");
}

Point Driver::placeToTap(DisplayObject& object, const std::string& name) {
    for (DisplayObject* at = &object; at; at = at->parent()) {
        auto* button = dynamic_cast<Button*>(at);
        if (!at->enabled || (button && !button->isOn())) stuck("\"" + name + "\" is off");
    }
    if (const std::optional<Point> place = reach(object)) return *place;
    const Rect seen = inView(object, stage);
    const DisplayObject* above = stage.objectAt({seen.x + seen.width / 2, seen.y + seen.height / 2});
    if (!above) stuck("\"" + name + "\" feels no pointer");
    stuck("\"" + name + "\" is covered by \"" + above->name + "\"");
}

std::optional<Point> Driver::reach(const DisplayObject& object) const {
    const Rect seen = inView(object, stage);
    for (Point part :
         {Point{0.5, 0.5}, {0.25, 0.5}, {0.75, 0.5}, {0.5, 0.2}, {0.5, 0.8}, {0.1, 0.1}, {0.9, 0.9}}) {
        const Point p{seen.x + seen.width * part.x, seen.y + seen.height * part.y};
        const DisplayObject* above = stage.objectAt(p);
        if (above &&
            (above->isInside(object) || (object.isInside(*above) && !object.listensTo(Event::Click))))
            return p;
    }
    return std::nullopt;
}

void Driver::tap(const std::string& nameOrText) { tap(placeToTap(need(nameOrText), nameOrText)); }

void Driver::tap(Point p) {
    while (stage.isSecondPress(p)) wait(0.05);
    click(p);
}

void Driver::doubleTap(const std::string& nameOrText) { doubleTap(placeToTap(need(nameOrText), nameOrText)); }
void Driver::doubleTap(Point p) { tap(p), click(p); }

void Driver::click(Point p) {
    stage.pointerMove(p);
    wait(0.03);
    stage.pointerDown(p);
    wait(0.08);
    stage.pointerUp(p);
    wait(0.03);
}

void Driver::rightClick(Point p) {
    stage.pointerMove(p);
    stage.rightClick(p);
    wait(0.03);
}

void Driver::drag(Point from, Point to, double seconds) {
    while (stage.isSecondPress(from)) wait(0.05);
    stage.pointerMove(from);
    stage.pointerDown(from);
    int steps = std::max(2, int(seconds * 60));
    for (int i = 1; i <= steps; ++i) {
        stage.pointerMove(from + (to - from) * (double(i) / steps));
        wait(seconds / steps);
    }
    stage.pointerUp(to);
    wait(0.03);
}

void Driver::scroll(const std::string& name, int notches) {
    Rect seen = inView(need(name), stage);
    Point p{seen.x + seen.width / 2, seen.y + seen.height / 2};
    stage.pointerMove(p);
    for (int i = 0; i < std::abs(notches); ++i) {
        stage.wheel(p, notches > 0 ? 1 : -1);
        wait(0.05);
    }
    wait(0.4);
}

void Driver::type(const std::string& text) {
    if (!stage.focus()) stuck("no field is being written in");
    stage.typeText(text);
    wait(0.03);
}

void Driver::back() {
    stage.back();
    wait(0.03);
}

void Driver::wait(double seconds) {
    for (double left = seconds * 1000; left > 0.01; left -= 1000 / 60.0) {
        // The network keeps its own time, however fast ours runs.
        if (http::underway()) std::this_thread::sleep_for(std::chrono::milliseconds(1));
        stage.tick(std::min(left, 1000 / 60.0));
    }
}

bool Driver::waitUntil(const std::function<bool()>& condition, double seconds) {
    for (double passed = 0; !condition(); passed += 0.05) {
        if (passed >= seconds) return false;
        wait(0.05);
    }
    return true;
}

bool Driver::waitFor(const std::string& nameOrText, double seconds) {
    return waitUntil([&] { return sees(nameOrText); }, seconds);
}

void Driver::picture(const std::string& path) {
    const char* folder = std::getenv("PICTURES");
    if (!folder || !*folder) return;
    std::string file = std::string(folder) + "/" + path;
    files::makeFolder(file.substr(0, file.rfind('/')));
    if (auto image = stage.capture()) image->savePng(file);
}

// Faults of texts

namespace {

struct Line {
    const TextField* field;
    Rect place; // of its letters, in pixels of the stage
    double height;
    std::size_t order; // how much was drawn before it
};

struct Cover {
    const DisplayObject* object;
    Rect place;
    std::size_t order;
    bool solid; // a ground; others are asked pixel by pixel
    bool hides(Point p) const { return place.contains(p) && (solid || object->hits(p, true)); }
};

struct Look {
    const Stage& stage;
    std::vector<Line> lines;
    std::vector<Cover> covers;
    std::vector<std::string> faults;
    std::size_t order = 0;

    void tell(const TextField& field, const std::string& what) {
        std::string where;
        for (const DisplayObject* at = &field; at && where.empty(); at = at->parent()) where = at->name;
        faults.push_back("\"" + field.text() + "\"" + (where.empty() ? "" : " in " + where) + " " + what);
    }

    void walk(const DisplayObject& object) {
        if (!shown(object)) return;
        ++order;
        if (auto* field = dynamic_cast<const TextField*>(&object)) return read(*field);
        auto* container = dynamic_cast<const Container*>(&object);
        auto* box = dynamic_cast<const Box*>(&object);
        if (!container || (box && box->hasGround())) {
            Rect place = inView(object, stage);
            if (!place.empty() && object.alpha > 0.6)
                covers.push_back({&object, place, order, container != nullptr});
        }
        if (container)
            for (auto& child : container->children()) walk(*child);
    }

    void read(const TextField& field) {
        if (field.text().empty()) return;
        Matrix toStage = field.matrixToStage();
        double scale = std::hypot(toStage.a, toStage.b);
        Point size = field.textSize();
        bool wide = field.boxWidth > 0 && size.x > field.boxWidth + 1;
        bool high = field.boxHeight > 0 && size.y > field.boxHeight + 2;
        if ((wide || high) && !field.editable) tell(field, "is longer than its place");

        // What scrolls may leave its window that way, but not sideways; what stands on a map goes with the
        // land.
        Rect window{0, 0, double(stage.stageWidth()), double(stage.stageHeight())};
        const char* left = "leaves the stage";
        bool scrollsX = false, scrollsY = false;
        for (const DisplayObject* at = &field; at; at = at->parent()) {
            if (auto* area = dynamic_cast<const ScrollArea*>(at))
                (area->horizontal ? scrollsX : scrollsY) = true;
            else if (at->listensTo(Event::Wheel)) scrollsX = scrollsY = true;
            if (!at->clip) continue;
            window = at->matrixToStage().apply(*at->clip);
            left = "is cut at the edge of its window";
            break;
        }
        bool told = false;
        for (Rect line : field.lines()) {
            // Letters don't fill their line: Chinese ones leave a tenth above and below.
            double air = line.height * 0.14;
            Rect place = toStage.apply(Rect{line.x, line.y + air, line.width, line.height - 2 * air});
            bool out = !scrollsX && (place.x < window.x - 2 || place.right() > window.right() + 2);
            out = out || (!scrollsY && (place.y < window.y - 2 || place.bottom() > window.bottom() + 2));
            if (out && !field.editable && !std::exchange(told, true)) tell(field, left);
            if (!place.touches(window)) continue;
            const double x = std::max(place.x, window.x), y = std::max(place.y, window.y);
            place = {x, y, std::min(place.right(), window.right()) - x,
                     std::min(place.bottom(), window.bottom()) - y}; // what a list hides covers nobody
            lines.push_back({&field, place, line.height * scale, order});
        }
    }

    static const Box* layoutOf(const DisplayObject& object) {
        for (const DisplayObject* at = &object; at; at = at->parent())
            if (auto* box = dynamic_cast<const Box*>(at); box && !box->layoutName.empty()) return box;
        return nullptr;
    }

    static bool isByHand(const DisplayObject& object) {
        auto* place = dynamic_cast<const Placement*>(&object);
        return place && place->byHand;
    }
    /// A window above another hides what it likes; within one layout only what was laid over it by hand does,
    /// and whatever floats above a land that can be dragged: its names come out from below.
    bool mayHide(const Cover& cover, const Line& line) const {
        const Box* own = layoutOf(*line.field);
        if (!own || layoutOf(*cover.object) != own) return true;
        for (const DisplayObject* at = cover.object; at && at != own; at = at->parent())
            if (isByHand(*at)) return true;
        for (const DisplayObject* at = line.field; at && at != own; at = at->parent())
            if (isByHand(*at) && at->parent()->listensTo(Event::Move)) return true;
        return false;
    }

    bool hidden(const Line& line, Point p) const {
        for (auto& cover : covers)
            if (cover.order > line.order && cover.hides(p)) return true;
        return false;
    }

    void compare() {
        std::vector<Line> seen;
        for (auto& line : lines) {
            int hiding = 0;
            const Cover* by = nullptr;
            for (double part : {0.1, 0.3, 0.5, 0.7, 0.9}) {
                Point p{line.place.x + line.place.width * part, line.place.y + line.place.height / 2};
                for (auto& cover : covers) {
                    if (cover.order <= line.order || !cover.hides(p)) continue;
                    ++hiding;
                    if (!mayHide(cover, line)) by = &cover;
                    break;
                }
            }
            if (by && hiding < 5)
                tell(*line.field,
                     "is half covered by " + (by->object->name.empty() ? "another part" : by->object->name));
            if (hiding < 5) seen.push_back(line);
        }
        std::sort(seen.begin(), seen.end(), [](auto& a, auto& b) { return a.place.y < b.place.y; });
        for (std::size_t i = 0; i < seen.size(); ++i)
            for (std::size_t j = i + 1; j < seen.size() && seen[j].place.y < seen[i].place.bottom(); ++j) {
                const Line &a = seen[i], &b = seen[j];
                if (a.field == b.field) continue;
                double left = std::max(a.place.x, b.place.x),
                       right = std::min(a.place.right(), b.place.right());
                double top = b.place.y, bottom = std::min(a.place.bottom(), b.place.bottom());
                double small = std::min(a.height, b.height);
                if (right - left < small * 0.15 || bottom - top < small * 0.15) continue;
                bool shadow =
                    a.field->text() == b.field->text() && std::abs(a.place.x - b.place.x) < small * 0.25;
                Point middle{(left + right) / 2, (top + bottom) / 2};
                if (shadow || hidden(a, middle) || hidden(b, middle)) continue;
                tell(*a.field, "and \"" + b.field->text() + "\" run into one another");
            }
    }
};

} // namespace

std::vector<std::string> Driver::textFaults(const std::string& within) const {
    Look look{stage};
    const DisplayObject* from = within.empty() ? &stage : find(within);
    if (!from) return {"nothing in view is called " + within};
    look.walk(*from);
    look.compare();
    return look.faults;
}

} // namespace stage
