#include "kit/RealmMap.h"
#include "core/Constants.h"
#include "data/Lookup.h"
#include "data/PlaceKinds.h"
#include "data/StoryInfo.h"
#include "model/city/City.h"
#include "stage/Stage.h"
#include <algorithm>
#include <cmath>

using namespace stage;

RealmMap::RealmMap() {
    content = &add<Placed<Container>>();
    content->byHand = true;
    sheet = &content->add<Picture>();
    markLayer = &content->add<Container>();
    grow = 1;
    listen();
}

// The parts

/// A part is a picture, or a movie of which one frame is shown; a frame holds one picture or none.
void RealmMap::read(const Node& movie) {
    auto fetch = [this](const Node& node, std::size_t part, std::size_t frame) {
        ++missing;
        Image::loadLater(std::string(node.get("src")), [self = Ref<RealmMap>(this), part, frame](ImagePtr i) {
            if (!self) return;
            self->parts[part].frames[frame].image = std::move(i);
            --self->missing;
        });
    };
    auto frameOf = [](const Node& node, std::string label) {
        return Frame{
            std::move(label), nullptr, {node.number("x"), node.number("y")}, {node.number("size"), 0}};
    };
    parts.reserve(movie.children.size());
    for (const Node& node : movie.children) {
        Part& part = parts.emplace_back(Part{node.name, {node.number("x"), node.number("y")}});
        const std::size_t index = parts.size() - 1;
        if (node.kind == "picture") {
            part.frames.push_back({});
            fetch(node, index, 0);
            continue;
        }
        for (const Node& frame : node.children) {
            const Node* picture = frame.children.empty() ? nullptr : &frame.children[0];
            part.frames.push_back(picture ? frameOf(*picture, frame.name) : Frame{frame.name});
        }
        for (std::size_t i = 0; i < node.children.size(); ++i)
            if (!node.children[i].children.empty()) fetch(node.children[i].children[0], index, i);
    }
}

void RealmMap::load(const std::string& path, std::function<void()> ready) {
    parts.clear();
    missing = 0;
    if (!path.ends_with(".movie")) {
        sheet->loadLater(path, [this, ready = std::move(ready)] {
            if (!sheet->shown()) return;
            show(shown);
            if (ready) ready();
        });
        return;
    }
    const Node* text = readMovie(path);
    if (!text) return;
    read(*text);
    auto waiting = std::make_shared<ListenerId>();
    *waiting = onFrame([this, waiting, ready = std::move(ready)] {
        if (missing) return;
        auto then = ready;
        off(*waiting);
        repaint();
        show(shown);
        if (then) then();
    });
}

const RealmMap::Part* RealmMap::find(const std::string& name) const {
    auto found = std::ranges::find(parts, name, &Part::name);
    return name.empty() || found == parts.end() ? nullptr : &*found;
}
RealmMap::Part* RealmMap::find(const std::string& name) {
    return const_cast<Part*>(std::as_const(*this).find(name));
}
void RealmMap::paint(const std::string& name, std::optional<Color> color) {
    if (Part* part = find(name)) part->color = color;
}
void RealmMap::fade(const std::string& name, double alpha) {
    if (Part* part = find(name)) part->alpha = alpha;
}
void RealmMap::clearColors() {
    for (Part& part : parts) part.color.reset();
}
void RealmMap::showFrame(const std::string& name, const std::string& label) {
    Part* part = find(name);
    if (!part) return;
    for (std::size_t i = 0; i < part->frames.size(); ++i)
        if (part->frames[i].label == label || (label.empty() && !i) || label == std::to_string(i + 1)) {
            part->frame = i;
            return;
        }
}

/// Lays one picture over another, in a colour of its own if it has one.
static void blend(Image& onto, const Image& image, Point at, std::optional<Color> color, double alpha) {
    const int left = int(at.x), top = int(at.y);
    const int fromX = std::max(0, -left), toX = std::min(image.width(), onto.width() - left);
    const int fromY = std::max(0, -top), toY = std::min(image.height(), onto.height() - top);
    const std::uint32_t factor = std::uint32_t(alpha * 256);
    for (int y = fromY; y < toY; ++y) {
        const std::uint32_t* from = image.pixels().data() + std::size_t(y) * image.width();
        std::uint32_t* to = onto.pixels().data() + std::size_t(y + top) * onto.width() + left;
        for (int x = fromX; x < toX; ++x) {
            const std::uint32_t share = (from[x] >> 24) * factor >> 8;
            if (!share) continue;
            const std::uint32_t over = color ? *color : from[x], under = to[x];
            if (!(under >> 24)) { // nothing lies below
                to[x] = share << 24 | (over & 0xffffff);
                continue;
            }
            std::uint32_t mixed = 0xff000000;
            for (int shift : {0, 8, 16}) {
                const std::uint32_t a = under >> shift & 255, b = over >> shift & 255;
                mixed |= (a * (255 - share) + b * share + 127) / 255 << shift;
            }
            to[x] = mixed;
        }
    }
}

ImagePtr RealmMap::drawn() const {
    if (parts.empty() || missing || !parts[0].frames[0].image) return nullptr;
    const Image& ground = *parts[0].frames[0].image;
    auto all =
        std::make_shared<Image>(ground.width(), ground.height()); // a copy would pass for the same picture
    if (!bare) std::ranges::copy(ground.pixels(), all->pixels().begin());
    for (std::size_t i = 1; i < parts.size(); ++i) {
        const Part& part = parts[i];
        const Frame* frame = part.frames.empty() ? nullptr : &part.frames[part.frame];
        if (!frame || !frame->image || part.alpha <= 0 || (bare && !part.color)) continue;
        ImagePtr image = frame->image;
        if (const double width = frame->size.x; width > 0 && width != image->width())
            image = image->scaled(int(width), int(width * image->height() / image->width()));
        blend(*all, *image, part.at + frame->at, part.color, part.alpha);
    }
    return all;
}
void RealmMap::repaint() { blink(std::move(blinkers)); }

void RealmMap::blink(std::vector<std::string> names) {
    blinkers = std::move(names);
    if (blinking) cancel(std::exchange(blinking, 0));
    ImagePtr whole = drawn();
    if (!whole) return;
    sheet->setImage(whole);
    if (blinkers.empty()) return;
    std::vector<std::pair<Part*, double>> before;
    for (auto& name : blinkers)
        if (Part* part = find(name)) before.push_back({part, part->alpha}), part->alpha *= 0.5;
    ImagePtr pale = drawn();
    for (auto& [part, alpha] : before) part->alpha = alpha;
    blinking = every(1000, [this, whole, pale] { sheet->setImage(sheet->shown() == whole ? pale : whole); });
}

ImagePtr RealmMap::imageOf(const std::string& name) const {
    const Part* part = find(name);
    return part && !part->frames.empty() ? part->frames[part->frame].image : nullptr;
}
Rect RealmMap::boxOf(const std::string& name) const {
    const ImagePtr image = imageOf(name);
    if (!image) return {};
    const Point at = find(name)->at;
    return {at.x, at.y, double(image->width()), double(image->height())};
}

Picture& RealmMap::lift(const std::string& name) {
    auto& copy = markLayer->add<Picture>();
    if (const Part* part = find(name); part && !part->frames.empty()) {
        copy.setImage(part->frames[part->frame].image);
        copy.moveTo(part->at.x, part->at.y);
    }
    copy.enabled = false;
    return copy;
}

// The view

Point RealmMap::pictureSize() const {
    const Rect box = sheet->bounds();
    return {box.width, box.height};
}
Point RealmMap::toPicture(MapPoint land) const {
    const ConfigRow& header = story().config();
    const double width = double(header.MapColumns) * header.MapUnitWidth,
                 height = double(header.MapRows) * header.MapUnitHeight;
    const Point size = pictureSize();
    return width > 0 && height > 0 ? Point{land.x / width * size.x, land.y / height * size.y} : Point{};
}
Point RealmMap::toPicture(const City& place) const {
    const PlaceShape& shape = shapeOf(place.LookID);
    return toPicture({int(place.nX + shape.x), int(place.nY + shape.y)});
}

double RealmMap::scaleOf(View wanted) const {
    const Point size = pictureSize();
    const Rect free = room();
    return wanted == View::Whole ? std::min(free.width / size.x, free.height / size.y)
                                 : std::max({1.0, mySize.x / size.x, mySize.y / size.y});
}
void RealmMap::show(View wanted) {
    const Point size = pictureSize();
    if (size.x <= 0 || mySize.x <= 0) return;
    const ConfigRow& header = story().config();
    show(wanted, scaleOf(wanted), toPicture({header.MapX, header.MapY}));
}
void RealmMap::show(View wanted, double scale, Point middle) {
    shown = wanted;
    content->setScale(scale);
    const Rect free = room();
    place(Point{free.x + free.width / 2, free.y + free.height / 2} - middle * scale);
}
void RealmMap::bring(const Rect& land) {
    if (land.empty()) return;
    const Rect free = room();
    const double most = 0.9 * std::min(free.width / land.width, free.height / land.height);
    const double wanted = std::max(zoom(), scaleOf(shown)); // a larger land may have been brought before
    show(shown, std::min(wanted, most), {land.x + land.width / 2, land.y + land.height / 2});
}
void RealmMap::keepClear(double left, double right, double bottom) {
    coveredLeft = left, coveredRight = right, coveredBottom = bottom;
    if (shown == View::Whole) show(shown);
    else place({content->x, content->y});
}
Rect RealmMap::room() const {
    return {coveredLeft, 0, std::max(0.0, mySize.x - coveredLeft - coveredRight),
            std::max(0.0, mySize.y - coveredBottom)};
}

void RealmMap::place(Point offset) {
    const Point size = pictureSize() * zoom();
    const Rect free = room();
    auto held = [](double at, double from, double to, double length) {
        return length <= to - from ? (from + to - length) / 2 : std::clamp(at, to - length, from);
    };
    content->moveTo(held(offset.x, free.x, free.right(), size.x), held(offset.y, 0, free.bottom(), size.y));
    if (viewMoved) viewMoved();
}
bool RealmMap::sees(const DisplayObject& mark) const {
    const Rect at = mark.boundsIn(*this), room = bounds();
    return at.x >= room.x && at.y >= room.y && at.x + at.width <= room.x + room.width &&
           at.y + at.height <= room.y + room.height;
}

void RealmMap::setSize(Point size) {
    const bool changed = size.x != mySize.x || size.y != mySize.y;
    Box::setSize(size);
    clip = bounds();
    if (changed) show(shown);
}

void RealmMap::listen() {
    on(Event::Press, [this](EventInfo& event) {
        pressed = true, dragging = false;
        pressedAt = event.local, pressedView = {content->x, content->y};
        pressedTime = Clock::main().now();
    });
    on(Event::Move, [this](EventInfo& event) {
        if (!pressed) return;
        const Point way = event.local - pressedAt;
        if (!dragging && std::max(std::abs(way.x), std::abs(way.y)) <= CLICK_MOVE_POSITION) return;
        if (!std::exchange(dragging, true)) Stage::current()->cancelClick();
        place(pressedView + way);
    });
    on(Event::ReleaseAnywhere, [this](EventInfo&) { pressed = false; });
    on(Event::Click, [this](EventInfo& event) {
        if (placeTapped && Clock::main().now() - pressedTime <= CLICK_TIME)
            tap((event.local - Point{content->x, content->y}) * (1 / zoom()));
    });
    on(Event::Wheel, [this](EventInfo& event) {
        event.stop();
        const Point size = pictureSize(), from{content->x, content->y};
        if (size.x <= 0) return;
        const double least = std::min(room().width / size.x, room().height / size.y);
        const double next = std::clamp(zoom() * std::pow(1.15, event.wheel), least, std::max(3.0, least));
        const Point under = (event.local - from) * (1 / zoom()); // which stays under the pointer
        content->setScale(next);
        shown = next <= least ? View::Whole : View::Covering;
        place(event.local - under * next);
    });
}

void RealmMap::tap(Point at) {
    for (auto part = parts.rbegin(); part != parts.rend(); ++part) {
        const City* city = getCity(CityId(part->name));
        if (!city || part->frames.empty() || !part->frames[0].image) continue;
        const Image& image = *part->frames[0].image;
        const int x = int(std::floor(at.x - part->at.x)), y = int(std::floor(at.y - part->at.y));
        if (x < 0 || y < 0 || x >= image.width() || y >= image.height() || image.pixel(x, y) >> 24 <= 20)
            continue;
        auto open = placeTapped;
        return open(city->CityID);
    }
}
