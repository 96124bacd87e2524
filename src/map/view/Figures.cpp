#include "map/view/Figures.h"
#include "stage/Layout.h"
#include "stage/Movie.h"
#include "stage/Painter.h"
#include <optional>
#include <unordered_map>

using namespace stage;

/// What a map has read so far. An army turns at every bend of its way; its pictures are small, and so they
/// stay.
struct FiguresRead {
    struct Figure {
        std::weak_ptr<const Image> image;
        ImagePtr kept;
        std::optional<Rect> part;
    };
    std::unordered_map<std::string, std::optional<Node>> movies; ///< nothing where there is no such file
    std::unordered_map<std::string, Figure> figures;
};
static FiguresRead figuresRead;

void forgetFigures() { figuresRead = {}; }

static const Node* movieText(const std::string& path) {
    auto [entry, isNew] = figuresRead.movies.try_emplace(path);
    if (const Node* text = isNew ? readMovie(path) : nullptr) entry->second = *text;
    return entry->second ? &*entry->second : nullptr;
}

/// Figures stand in pictures with wide margins. Filling those would cost as much as the land below them.
class Trimmed : public DisplayObject {
  public:
    explicit Trimmed(const std::string& path) {
        FiguresRead::Figure& figure = figuresRead.figures[path];
        image = figure.image.lock();
        if (!image) figure.image = image = Image::load(path);
        if (!image) return;
        if (!figure.part) figure.part = drawnPart(*image);
        part = *figure.part;
        if (path.find("/army/") != path.npos) figure.kept = image;
    }
    Rect bounds() const override { return part; }
    void draw(Painter& painter) const override {
        if (!part.empty()) painter.image(image, part, part);
    }

  private:
    ImagePtr image;
    Rect part;
    static Rect drawnPart(const Image& image) {
        int left = image.width(), top = image.height(), right = 0, bottom = 0;
        for (int y = 0; y < image.height(); ++y)
            for (int x = 0; x < image.width(); ++x)
                if (image.pixel(x, y) >> 24 > 3) {
                    left = std::min(left, x), right = std::max(right, x + 1);
                    top = std::min(top, y), bottom = std::max(bottom, y + 1);
                }
        return {double(left), double(top), double(std::max(0, right - left)),
                double(std::max(0, bottom - top))};
    }
};

static const Node* findNode(const Node& node, std::string_view name) {
    if (name.empty() || node.name == name) return &node;
    for (auto& child : node.children)
        if (auto* found = findNode(child, name)) return found;
    return nullptr;
}

bool hasFigure(const std::string& movie) { return movieText(movie); }

bool showFigure(Container& into, const std::string& movie, int number, std::string_view part) {
    into.clear();
    const Node* text = movieText(movie);
    const Node* figure = text ? findNode(*text, part) : nullptr;
    if (!figure) return false;
    for (auto& frame : figure->children) {
        if (frame.kind != "frame") continue;
        number -= int(frame.number("count", 1));
        if (number > 0) continue;
        for (auto& picture : frame.children) {
            Trimmed& made = into.add<Trimmed>(std::string(picture.get("src")));
            made.moveTo(picture.number("x"), picture.number("y"));
        }
        return true;
    }
    return false;
}

void playOnce(Container& over, const std::string& name, Point at) {
    auto movie = loadMovie("asset/figures/" + name + ".movie");
    if (!movie) return;
    Movie& clip = *movie;
    clip.moveTo(at.x, at.y);
    clip.enabled = false;
    over.adopt(std::move(movie));
    clip.gotoAndPlay(1);
    clip.onFrameReached(clip.frameCount(), [&clip] { clip.remove(); });
}
