/*
 * Lays out nested boxes in two steps: parts are first measured, then given their places. Questions
 * go from measure() through contentSize() and Box::naturalSize() back to measure(); places go from
 * Box::setSize() through a place method, settle() and put() to the setSize() of the boxes within.
 * Both steps share widths by the same rules, and a Pass lets sizes found once be used again.
 * arrange() starts at the outermost box concerned, and keepArranged() calls it when a number
 * computed from the contents changes.
 */
#include "stage/Box.h"
#include "stage/Picture.h"
#include "stage/Skin.h"
#include "stage/Stage.h"
#include "stage/Text.h"
#include <cmath>
#include <functional>
#include <limits>
#include <typeinfo>

namespace stage {

using Place = Placement::Place;

namespace {

constexpr double endless = std::numeric_limits<double>::infinity();

/// While one lives, contents don't change, so what was measured holds.
struct Pass {
    // Nested calls share the number of the outermost one; the next outermost call gets a new
    // number, which makes all kept sizes stale at once. The first pass has number 1, so an unused
    // entry with pass 0 doesn't match.
    static inline int depth = 0;
    static inline std::uint64_t number = 0;
    Pass() {
        if (depth++ == 0) ++number;
    }
    ~Pass() { --depth; }
};

struct Item {
    DisplayObject* object;
    Placement* place;
    double width = 0, height = 0;
    double grow() const { return place ? place->grow : 0; }
    bool isText() const { return dynamic_cast<TextField*>(object); }
};

// Hidden, removed and hand-placed children are left out here, so they take neither room nor a gap.
std::vector<Item> itemsOf(const Container& box) {
    std::vector<Item> items;
    items.reserve(box.children().size());
    for (auto& child : box.children()) {
        auto* place = dynamic_cast<Placement*>(child.get());
        if (child->visible && !child->removed() && !(place && place->byHand))
            items.push_back({child.get(), place});
    }
    return items;
}

// Asks without a width first, and with one only if the text is too wide and can break or shrink.
// The old boxWidth is put back, because measuring must not change what is shown.
Point textSize(TextField& text, double available) {
    double before = text.boxWidth;
    text.boxWidth = 0;
    Point size = text.textSize();
    if (size.x > available && (text.multiline || text.shrinkToFit)) {
        text.boxWidth = std::max(1.0, available);
        size = text.textSize();
    }
    text.boxWidth = before;
    return {std::ceil(size.x), std::ceil(size.y)};
}

/// Boxes that stand in something that arranges nothing, as in the frames of a movie.
void arrangeInside(Container& container) {
    // put() gives no size to boxes below a plain container, so they get theirs here, before
    // contentSize() reads the container's bounds.
    for (auto& child : container.children())
        if (auto* box = dynamic_cast<Box*>(child.get())) box->setSize(measure(*box, canvasWidth));
        else if (auto* deeper = dynamic_cast<Container*>(child.get())) arrangeInside(*deeper);
}

Point contentSize(DisplayObject& object, double available) {
    // Box is tested before Container, since it is one too and would otherwise be measured by the
    // size it had last.
    if (auto* box = dynamic_cast<Box*>(&object)) return box->naturalSize(available);
    if (auto* text = dynamic_cast<TextField*>(&object)) return textSize(*text, available);
    if (auto* picture = dynamic_cast<Picture*>(&object)) {
        auto& image = picture->shown();
        return image ? Point{double(image->width()), double(image->height())} : Point{};
    }
    if (auto* container = dynamic_cast<Container*>(&object)) arrangeInside(*container);
    // bounds() is in the object's own units, so the scale is applied here; a mirrored object has a
    // negative scale but still a positive size.
    Rect r = object.bounds();
    return {r.width * std::abs(object.scaleX), r.height * std::abs(object.scaleY)};
}

void bind(double& value, double fixed, double least, double most) {
    // For `fixed` and `most`, 0 means no limit. The least is applied last and wins: 500 with a
    // most of 300 and a least of 400 becomes 400.
    if (fixed > 0) value = fixed;
    else value = std::max(most > 0 ? std::min(value, most) : value, least);
}

double widest(const Item& item) { return item.place ? item.place->maxWidth : 0; }
double highest(const Item& item) { return item.place ? item.place->maxHeight : 0; }

/// Where something of `size` stands in a room, and how large it becomes.
void settle(Place place, double from, double room, double most, double& at, double& size) {
    // Auto stays at `from` like Start. In a room of 500, a size of 201 moves by 149 for Middle and
    // by 299 for End; Stretch with a most of 300 becomes 300. A size above the room gives a
    // negative shift for Middle and End.
    if (place == Place::Stretch) size = most > 0 ? std::min(room, most) : room;
    at = from;
    if (place == Place::Middle) at += std::floor((room - size) / 2);
    if (place == Place::End) at += room - size;
}

/// Gives an object its final place.
void put(const Item& item, Rect r) {
    DisplayObject& object = *item.object;
    if (auto* box = dynamic_cast<Box*>(&object)) {
        box->moveTo(r.x, r.y);
        box->setSize({r.width, r.height});
    } else if (auto* text = dynamic_cast<TextField*>(&object)) {
        text->moveTo(r.x, r.y);
        text->boxWidth = r.width;
        text->boxHeight = item.place ? item.place->fixedHeight : 0;
    } else if (auto* picture = dynamic_cast<Picture*>(&object)) {
        picture->moveTo(r.x, r.y);
        picture->size = {r.width, r.height};
    } else { // drawn around its own origin, which may lie anywhere
        // With own.x -20 and a scale of 2, an r.x of 100 puts the origin at 140, so the left edge
        // lies at 140 - 40 = 100. The size isn't changed.
        Rect own = object.bounds();
        object.moveTo(r.x - own.x * object.scaleX, r.y - own.y * object.scaleY);
    }
}

/// Across the flow: what the part wants, else what the box wants, else what becomes its kind.
Place acrossColumn(const Item& item, Place box) {
    // This is only the default: an alignment given by the part or the box goes before it, and
    // before a fixed width.
    bool stretches = item.place ? item.place->stretchX && item.place->fixedWidth <= 0 : item.isText();
    if (item.place && item.place->ownAlign != Place::Auto) return item.place->ownAlign;
    return box != Place::Auto ? box : stretches ? Place::Stretch : Place::Start;
}
Place acrossRow(const Item& item, Place box) {
    if (item.place && item.place->ownValign != Place::Auto) return item.place->ownValign;
    if (box != Place::Auto) return box;
    return item.place && item.place->stretchY && item.place->fixedHeight <= 0 ? Place::Stretch
                                                                              : Place::Middle;
}

/// The widths of parts side by side. `ask` says how wide a part becomes when so much is there.
std::vector<double> shareWidth(const std::vector<double>& grow, double available, bool fill,
                               const std::function<double(std::size_t, double)>& ask) {
    std::size_t count = grow.size();
    std::vector<double> widths(count);
    double sum = 0;
    for (std::size_t i = 0; i < count; ++i) sum += widths[i] = ask(i, endless);
    if (sum > available) {
        // The widest give way first, down to a common width; who can't is left as it is and the others give
        // more.
        std::vector<bool> stiff(count);
        // Another round follows only when a part has become stiff, so the rounds come to an end.
        // 100, 300 and 500 in a room of 600 give the level 250 and the widths 100, 250, 250. If
        // the third needs 400, it becomes stiff, 200 remain for the others, and the next level of
        // 100 gives 100, 100, 400.
        for (bool again = true; again;) {
            again = false;
            double room = available;
            std::vector<double> sorted;
            for (std::size_t i = 0; i < count; ++i)
                if (stiff[i]) room -= widths[i];
                else sorted.push_back(widths[i]);
            std::sort(sorted.begin(), sorted.end());
            // From the narrowest up, whoever fits into an even share of the rest takes what he
            // needs; the first who doesn't fit sets the level for the wider ones.
            double level = 0;
            for (std::size_t i = 0; i < sorted.size(); ++i) {
                // Stiff parts can need more than there is; the level then stays at 0 instead of
                // going negative.
                level = std::max(0.0, std::floor(room / double(sorted.size() - i)));
                if (sorted[i] > level) break;
                room -= sorted[i];
            }
            for (std::size_t i = 0; i < count; ++i)
                if (!stiff[i] && widths[i] > level) {
                    double least = ask(i, level);
                    if (least <= level) continue;
                    widths[i] = least, stiff[i] = again = true;
                }
            if (!again)
                for (std::size_t i = 0; i < count; ++i)
                    if (!stiff[i]) widths[i] = std::min(widths[i], level);
        }
    } else if (fill) {
        // What grows shares the room by its weight, but nobody gets less than he needs.
        std::vector<bool> settled(count);
        // Parts without weight keep their width. With a room of 600, weights 0, 1, 1 and widths
        // 100, 50, 350, the share is 250; the third keeps its 350, which leaves 150 for the
        // second.
        double room = available, weight = 0;
        for (std::size_t i = 0; i < count; ++i)
            if (grow[i] > 0) weight += grow[i];
            else room -= widths[i], settled[i] = true;
        for (bool again = weight > 0; again;) {
            again = false;
            for (std::size_t i = 0; i < count; ++i)
                if (!settled[i] && widths[i] > room * grow[i] / weight) {
                    // This lowers the share of the others, who may now need more than theirs, so
                    // they are looked at again.
                    room -= widths[i], weight -= grow[i];
                    settled[i] = again = true;
                }
            again = again && weight > 0;
        }
        for (std::size_t i = 0; i < count; ++i)
            if (!settled[i]) widths[i] = room * grow[i] / weight;
    }
    return widths;
}

std::vector<double> rowWidths(const std::vector<Item>& items, double available, bool fill) {
    std::vector<double> grow;
    for (auto& item : items) grow.push_back(item.grow());
    return shareWidth(grow, available, fill,
                      [&](std::size_t i, double width) { return measure(*items[i].object, width).x; });
}

struct GridSizes {
    std::vector<double> widths, heights;
};

GridSizes gridSizes(const std::vector<Item>& items, std::size_t columns, double gap, double available,
                    bool fill) {
    // The first row gives the columns their weights; with fewer items than columns, there are only
    // as many columns as items.
    std::vector<double> grow(std::min(columns, items.size()));
    bool grows = false;
    // The assignment stands before the `||`, so it happens for each column whatever `grows`
    // already is.
    for (std::size_t i = 0; i < grow.size(); ++i) grows = (grow[i] = items[i].grow()) > 0 || grows;
    if (!grows) grow.assign(grow.size(), 1);
    double room = available - gap * (double(grow.size()) - 1);
    auto ask = [&](std::size_t column, double width) {
        double widest = 0;
        for (std::size_t i = column; i < items.size(); i += columns)
            widest = std::max(widest, measure(*items[i].object, width).x);
        return widest;
    };
    GridSizes sizes{shareWidth(grow, room, fill, ask), {}};
    // Widths of 100, 60 and 80 ask for 300 rather than 240, because in 240 placeGrid() could not
    // make the columns equal.
    if (!grows && !fill) { // equal columns are as wide as the widest of them, where there is room
        double widest = 0;
        for (double width : sizes.widths) widest = std::max(widest, width);
        if (widest * double(grow.size()) <= room) sizes.widths.assign(grow.size(), widest);
    }
    // Heights follow the widths, since a narrower column can make a text higher. The first item of
    // a row adds its entry, so back() exists.
    for (std::size_t i = 0; i < items.size(); ++i) {
        if (i % columns == 0) sizes.heights.push_back(0);
        sizes.heights.back() =
            std::max(sizes.heights.back(), measure(*items[i].object, sizes.widths[i % columns]).y);
    }
    return sizes;
}

double sum(const std::vector<double>& values, double gap) {
    double all = values.empty() ? 0 : gap * (double(values.size()) - 1);
    for (double value : values) all += value;
    return all;
}

} // namespace

double canvasHeight() {
    Stage* stage = Stage::current();
    // A stage of 1600 by 900 gives 1152, which also serves while there is no stage or it has no
    // width.
    return stage && stage->stageWidth() > 0
               ? std::round(canvasWidth * stage->stageHeight() / stage->stageWidth())
               : 1152;
}

Point measure(DisplayObject& object, double available) {
    Pass pass;
    auto* place = dynamic_cast<Placement*>(&object);
    if (!place) return contentSize(object, available);
    if (place->fixedWidth > 0 && place->fixedHeight > 0) return {place->fixedWidth, place->fixedHeight};
    // The limits are applied before the lookup, so that offers which end at the same width share
    // one kept size.
    if (place->fixedWidth > 0) available = place->fixedWidth;
    else if (place->maxWidth > 0) available = std::min(available, place->maxWidth);
    for (auto& known : place->measured)
        if (known.pass == Pass::number && known.available == available) return known.size;
    Point size = contentSize(object, available);
    // A picture of 400 by 300 with a fixed width of 200 becomes 150 high. This has to come before
    // bind(), which overwrites the side that is divided by.
    if (dynamic_cast<Picture*>(&object) && size.x > 0 &&
        size.y > 0) { // one side given: the other keeps the form
        if (place->fixedWidth > 0) size.y *= place->fixedWidth / size.x;
        else if (place->fixedHeight > 0) size.x *= place->fixedHeight / size.y;
    }
    bind(size.x, place->fixedWidth, place->minWidth, place->maxWidth);
    bind(size.y, place->fixedHeight, place->minHeight, place->maxHeight);
    // The four entries are used in turn; a size that was overwritten is simply measured again.
    place->measured[place->nextMeasured++ % 4] = {Pass::number, available, size};
    return size;
}

Point Box::naturalSize(double available) const {
    Pass pass;
    double padX = padLeft + padRight, padY = headroom + padTop + padBottom, room = available - padX;
    std::vector<Item> items = itemsOf(*this);
    Point size;
    if (flow == Flow::Row) {
        std::vector<double> widths =
            rowWidths(items, room - gap * std::max(0.0, double(items.size()) - 1), false);
        // Heights are asked at the shared widths, because a text that had to give way becomes
        // higher.
        for (std::size_t i = 0; i < items.size(); ++i)
            size.y = std::max(size.y, measure(*items[i].object, widths[i]).y);
        size.x = sum(widths, gap);
    } else if (flow == Flow::Grid) {
        GridSizes sizes = gridSizes(items, std::size_t(std::max(1, columns)), gap, room, false);
        size = {sum(sizes.widths, gap), sum(sizes.heights, gap)};
    } else {
        for (auto& item : items) {
            Point one = measure(*item.object, room);
            size.x = std::max(size.x, one.x);
            size.y = flow == Flow::Column ? size.y + one.y : std::max(size.y, one.y);
        }
        if (flow == Flow::Column && !items.empty()) size.y += gap * (double(items.size()) - 1);
        // itemsOf() has left out the hand-placed children, and only a stack makes room for them:
        // one at x 300 that is 200 wide makes the contents at least 500 wide.
        if (flow == Flow::Stack)
            for (auto& child : children()) {
                auto* place = dynamic_cast<Placement*>(child.get());
                if (!place || !place->byHand || !child->visible) continue;
                Point one = measure(*child, endless);
                size = {std::max(size.x, child->x + one.x), std::max(size.y, child->y + one.y)};
            }
    }
    return {size.x + padX, size.y + padY};
}

void Box::setSize(Point size) {
    Pass pass;
    mySize = size;
    double top = headroom + padTop;
    Rect inner{padLeft, top, size.x - padLeft - padRight, size.y - top - padBottom};
    if (flow == Flow::Row) placeRow(inner);
    else if (flow == Flow::Column) placeColumn(inner);
    else if (flow == Flow::Grid) placeGrid(inner);
    else placeStack(inner);
    // Hand-placed children are no part of the flow, but a box among them still needs a size to
    // arrange its own children.
    for (auto& child : children()) {
        auto* place = dynamic_cast<Placement*>(child.get());
        if (!place || !place->byHand || !child->visible) continue;
        Point one = measure(*child, endless);
        put({child.get(), place}, {child->x, child->y, one.x, one.y});
    }
}

void Box::placeRow(Rect inner) {
    std::vector<Item> items = itemsOf(*this);
    std::vector<double> widths =
        rowWidths(items, inner.width - gap * std::max(0.0, double(items.size()) - 1), true);
    // Something is left over for `align` if the parts don't fill the row: 400 in a room of 600
    // begins 100 further for Middle and 200 for End.
    double left = inner.x, all = sum(widths, gap);
    if (align == Place::Middle) left += std::floor((inner.width - all) / 2);
    if (align == Place::End) left += inner.width - all;
    for (std::size_t i = 0; i < items.size(); ++i) {
        Rect r{left, 0, widths[i], measure(*items[i].object, widths[i]).y};
        settle(acrossRow(items[i], valign), inner.y, inner.height, highest(items[i]), r.y, r.height);
        put(items[i], r);
        left += widths[i] + gap;
    }
}

void Box::placeColumn(Rect inner) {
    std::vector<Item> items = itemsOf(*this);
    double weight = 0, all = items.empty() ? 0 : gap * (double(items.size()) - 1);
    for (auto& item : items) {
        Point size = measure(*item.object, inner.width);
        item.width = size.x, item.height = size.y;
        all += size.y, weight += item.grow();
    }
    // What grows also gives way: a list in a low window becomes lower, the buttons below it stay.
    double left = inner.height - all;
    // `left` is negative if the contents are too high: with 400 there and 500 asked for, a list of
    // 300 that alone grows becomes 200 high.
    if (weight > 0) {
        for (auto& item : items) {
            if (item.grow() <= 0) continue;
            double height = std::max({0.0, item.height + left * item.grow() / weight, item.place->minHeight});
            if (item.place->maxHeight > 0) height = std::min(height, item.place->maxHeight);
            // Counts what this part really took, so that later ones share the rest: with 100 left
            // and two equal weights, a first part that can take only 20 leaves 80 to the second.
            // Earlier parts are not looked at again.
            left -= height - item.height, weight -= item.grow();
            item.height = height;
        }
    }
    double top = inner.y;
    if (valign == Place::Middle) top += std::floor(left / 2);
    if (valign == Place::End) top += left;
    for (auto& item : items) {
        Rect r{0, top, item.width, item.height};
        settle(acrossColumn(item, align), inner.x, inner.width, widest(item), r.x, r.width);
        put(item, r);
        top += item.height + gap;
    }
}

void Box::placeGrid(Rect inner) {
    std::vector<Item> items = itemsOf(*this);
    // Kept at 1 or more, as it is a divisor below.
    std::size_t across = std::size_t(std::max(1, columns));
    GridSizes sizes = gridSizes(items, across, gap, inner.width, true);
    double left = inner.x, top = inner.y;
    for (std::size_t i = 0; i < items.size(); ++i) {
        double height = sizes.heights[i / across], width = sizes.widths[i % across];
        Point own = measure(*items[i].object, width);
        Rect r{0, 0, own.x, own.y};
        settle(acrossColumn(items[i], align), left, width, widest(items[i]), r.x, r.width);
        settle(acrossRow(items[i], valign), top, height, highest(items[i]), r.y, r.height);
        put(items[i], r);
        left += width + gap;
        // After the last column the next row begins, below the highest cell of this one.
        if (i % across == across - 1) left = inner.x, top += height + gap;
    }
}

void Box::placeStack(Rect inner) {
    for (auto& item : itemsOf(*this)) {
        Point own = measure(*item.object, inner.width);
        // Each child gets the whole inner room to stand in, so children may overlap; one that asks
        // for more is held to that room.
        Rect r{0, 0, std::min(own.x, inner.width), std::min(own.y, inner.height)};
        settle(acrossColumn(item, align), inner.x, inner.width, widest(item), r.x, r.width);
        settle(acrossRow(item, valign), inner.y, inner.height, highest(item), r.y, r.height);
        put(item, r);
    }
}

// Only a pointer is kept, so the named skin has to outlive the box.
void Box::setSkin(std::string_view name) { skin = name.empty() ? nullptr : &Skin::named(name); }

Rect Box::bounds() const { return {0, 0, mySize.x, mySize.y}; }

bool Box::takesPointer(Point local) const {
    // A box with neither a skin nor a listener for clicks or presses is not hit itself.
    return (skin || listensTo(Event::Click) || listensTo(Event::Press)) && bounds().contains(local);
}

void Box::draw(Painter& painter) const {
    if (skin) skin->draw(painter, bounds());
    Container::draw(painter);
}

void Box::arrange() {
    // Climbs past containers that are no boxes and stops at the first independent box, else at the
    // highest box there is.
    Box* top = this;
    for (DisplayObject* above = this; above && !top->independent; above = above->parent())
        if (auto* box = dynamic_cast<Box*>(above)) top = box;
    if (top->independent) return top->setSize(top->size());
    Point size = measure(*top, canvasWidth);
    // Without a fixed height the outermost box gets no higher than the canvas; in a column, the
    // growing parts then give way.
    top->setSize({size.x, top->fixedHeight > 0 ? size.y : std::min(size.y, canvasHeight())});
}

/// A number that changes with everything in a container from which sizes follow.
static std::size_t contentsOf(const Container& container) {
    // Gaps, padding, limits and alignment don't enter the number, so whoever changes those has to
    // call arrange() himself.
    std::size_t all = container.children().size();
    auto mix = [&all](std::size_t value) { all = (all ^ value) * 0x9e3779b97f4a7c15ull + (all >> 29); };
    for (auto& child : container.children()) {
        mix(child->visible);
        // What changes inside a hidden part moves nothing, so it isn't looked into.
        if (!child->visible) continue;
        mix(std::hash<const void*>()(child.get())); // one that took the place of its like has no size yet
        if (auto* text = dynamic_cast<TextField*>(child.get())) {
            mix(std::hash<std::string>()(text->source()));
            mix(std::hash<double>()(text->format.size.value_or(0)));
        } else if (auto* picture = dynamic_cast<Picture*>(child.get())) {
            mix(std::hash<const void*>()(picture->shown().get()));
        } else if (auto* deeper = dynamic_cast<Container*>(child.get())) {
            auto* box = dynamic_cast<Box*>(deeper);
            if (!box || !box->independent) mix(contentsOf(*deeper));
        }
    }
    return all;
}

void Box::keepArranged() {
    struct Watch {
        Ref<Box> box;
        std::size_t contents;
        TimerId timer = 0;
    };
    // Shared, because the timer's function needs the id that everyTick() returns only afterwards.
    // The present contents are noted but not arranged, so a first layout has to come from
    // elsewhere.
    auto watch = std::make_shared<Watch>(Watch{Ref<Box>(this), contentsOf(*this)});
    watch->timer = Clock::main().everyTick([watch] {
        Box* box = watch->box.get();
        if (!box) return Clock::main().cancel(watch->timer);
        // Off the stage the old number is kept, so that changes made meanwhile are noticed on
        // return.
        if (!box->stage()) return;
        std::size_t contents = contentsOf(*box);
        if (std::exchange(watch->contents, contents) != contents) box->arrange();
    });
}

} // namespace stage
