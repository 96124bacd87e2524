#include "kit/Portrait.h"
#include "core/DataFolder.h"
#include "core/Json.h"
#include "core/Member.h"
#include "model/hero/Hero.h"
#include "stage/Files.h"
#include "stage/Layout.h"
#include "stage/Movie.h"
#include "stage/Painter.h"
#include "stage/Picture.h"
#include "stage/Skin.h"
#include "stage/Stage.h"
#include "stage/Theme.h"
#include <algorithm>
#include <deque>
#include <nlohmann/json.hpp>

using namespace stage;

static std::optional<std::string> programFace(const std::string& path) {
    if (const std::string& package = settings().nPackage; !package.empty()) {
        auto folder = files::safeBelow(datafolder::path(datafolder::PACKAGE_IMAGES), package);
        auto file = folder ? files::safeBelow(*folder, path) : std::nullopt;
        if (file && files::exists(*file)) return file;
    }
    if (path.empty() || path.starts_with('/')) return {};
    std::string file = files::contentFile(path);
    return file.empty() ? std::nullopt : std::optional(file);
}

/// A package is one plain folder; only what lies inside it can be named. When it has gone, there may be a
/// copy.
static std::optional<std::string> packageFace(const std::string& package, const std::string& path) {
    auto below = [&](const char* all) {
        const auto folder = files::safeBelow(datafolder::path(all), package);
        return folder ? files::safeBelow(*folder, path) : std::nullopt;
    };
    const auto file = below(datafolder::PACKAGE_IMAGES), copy = below(datafolder::OWN_PORTRAITS);
    return file && copy && !files::exists(*file) && files::exists(*copy) ? copy : file;
}

/// Pictures at other ages lie beside a person's own: H12-6.jpg shows him in his fifties. Where the last ones
/// aren't drawn, he stays as he was in the years before.
static std::string atAge(const std::string& file, int age) {
    int step = age <= 10 ? 1 : age <= 20 ? 2 : age <= 40 ? 4 : age <= 50 ? 5 : age <= 60 ? 6 : 7;
    std::size_t ending = file.rfind('.');
    if (ending == file.npos) return file;
    do {
        std::string aged = file.substr(0, ending) + "-" + std::to_string(step) + file.substr(ending);
        if (files::exists(aged)) return aged;
    } while (step-- > 4);
    return file;
}

std::vector<std::string> portraitFiles(const std::string& description, int age) {
    std::vector<std::string> all;
    Json json = decodeJSON(description);
    if (!json.is_object() || !json.contains("thumb") || !json["thumb"].is_array()) return all;
    for (const Json& entry : json["thumb"]) {
        if (!entry.is_object()) continue;
        std::string path = jsonText(entry, "path"), package = jsonText(entry, "id");
        int type = jsonInt(entry, "type", -1);
        std::optional<std::string> file;
        if (type == 0) file = programFace(path);
        if (type == 1) file = packageFace(package.empty() ? "F01" : package, path);
        if (type == 2) file = files::safeBelow(datafolder::path(datafolder::PACKAGES), path);
        if (file) all.push_back(age < 0 ? *file : atAge(*file, age));
    }
    return all;
}

bool hasFace(const std::string& description) {
    return std::ranges::any_of(portraitFiles(description), [](auto& file) { return files::exists(file); });
}

bool keepFace(const std::string& description) {
    const std::string packages = datafolder::path(datafolder::PACKAGE_IMAGES);
    for (const std::string& file : portraitFiles(description)) {
        if (!file.starts_with(packages)) continue;
        const std::size_t name = file.rfind('/') + 1, ending = file.rfind('.');
        const std::string folder = file.substr(0, name), stem = file.substr(name, ending - name);
        for (const std::string& one : files::list(folder)) // he as he is, and at other ages
            if ((one == file.substr(name) || one.starts_with(stem + "-")) &&
                !files::copy(folder + one, datafolder::path(datafolder::OWN_PORTRAITS) +
                                               folder.substr(packages.size()) + one))
                return false;
    }
    return true;
}

/// Faces are 500 pixels wide and mostly shown smaller, so copies are loaded that fit. The last ones shown
/// stay in memory: a list that scrolls back has them at once.
static void showFace(Picture& picture, const std::string& path, double size) {
    struct Kept {
        std::string key;
        ImagePtr image;
    };
    static std::deque<Kept> kept;
    constexpr std::size_t most = 16u << 20; // pixels
    Stage* stage = Stage::current();
    double pixels = size * (stage ? stage->stageWidth() / canvasWidth : 1);
    int halvings = pixels <= 0 || pixels > 250 ? 0 : pixels > 125 ? 1 : 2;
    std::string key = files::edition(path) + '|' + std::to_string(halvings);
    auto place = [](const std::string& key) {
        return std::find_if(kept.begin(), kept.end(), [&](auto& one) { return one.key == key; });
    };
    auto found = place(key);
    if (found != kept.end()) {
        picture.setImage(found->image);
        std::rotate(kept.begin(), found, found + 1);
        return;
    }
    Image::loadLater(
        path,
        [target = Ref<Picture>(picture), key, place](ImagePtr image) {
            if (!image) return;
            if (target) target->setImage(image);
            if (place(key) != kept.end()) return; // two asked for it at once
            kept.push_front({key, image});
            std::size_t all = 0;
            for (auto& one : kept) all += std::size_t(one.image->width()) * one.image->height();
            for (; all > most; kept.pop_back())
                all -= std::size_t(kept.back().image->width()) * kept.back().image->height();
        },
        halvings);
}

Portrait::Portrait() : layers(&add<Container>()) {
    fixedWidth = fixedHeight = Theme::current().size("portrait");
    independent = true; // its size is given: nothing outside follows from the pictures
}

void Portrait::show(const Hero* hero) {
    if (hero) load(hero->ThumbPath, hero->getHeroAge());
    else load("", -1);
}

void Portrait::show(const std::string& description) { load(description, -1); }

void Portrait::load(const std::string& newDescription, int newAge) {
    description = newDescription, age = newAge;
    reload();
}

void Portrait::reload() {
    std::vector<std::string> files = portraitFiles(description, age);
    std::string now;
    for (auto& file : files) now += files::edition(file) + '\n';
    if (now == shown) return;
    shown = now;
    layers->clear();
    count = int(files.size());
    for (auto& file : files)
        if (file.find(".movie") == file.npos) showFace(layers->add<Picture>(), file, fixedWidth * zoom());
        else if (auto movie = loadMovie(file)) layers->adopt(std::move(movie));
    setSize(mySize);
}

void reloadPortraits(Container& all) {
    for (auto& child : all.children()) {
        if (auto* face = dynamic_cast<Portrait*>(child.get())) face->reload();
        else if (auto* inner = dynamic_cast<Container*>(child.get())) reloadPortraits(*inner);
    }
}

Point Portrait::naturalSize(double) const { return {fixedWidth, fixedHeight}; }

void Portrait::setSize(Point size) {
    mySize = size;
    double line = 3, inner = size.x - 2 * line;
    layers->clip = Rect{0, 0, inner, size.y - 2 * line};
    layers->moveTo(line, line);
    for (auto& layer : layers->children()) {
        const Point whole{inner * zoom(), (size.y - 2 * line) * zoom()};
        if (auto* picture = dynamic_cast<Picture*>(layer.get())) picture->size = whole;
        else if (const Rect drawn = layer->bounds(); !drawn.empty())
            layer->scaleX = whole.x / drawn.width, layer->scaleY = whole.y / drawn.height;
        layer->x = inner * (1 - zoom()) / 2;
    }
}

void Portrait::draw(Painter& painter) const {
    Skin::named("portrait").draw(painter, bounds());
    Container::draw(painter);
    Skin::named("portrait.frame").draw(painter, bounds());
}
