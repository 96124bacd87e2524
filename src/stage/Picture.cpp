#include "stage/Picture.h"
#include "stage/Painter.h"

namespace stage {

struct Picture::InView {
    std::string path;
    int halvings = -1, asked = -1; // of the copy shown, and of the one under way; -1: none
    double seen = 0;
};

void Picture::setImage(ImagePtr newImage) {
    ++loading;
    inView = nullptr;
    image = std::move(newImage);
}

bool Picture::load(const std::string& path) {
    setImage(Image::load(path));
    return bool(image);
}

void Picture::loadLater(const std::string& path, std::function<void()> done) {
    int mine = ++loading;
    Image::loadLater(path, [self = Ref<Picture>(this), mine, done = std::move(done)](ImagePtr loaded) {
        if (!self || self->loading != mine) return; // gone, or shows something else by now
        self->image = std::move(loaded);
        if (done) done();
    });
}

void Picture::showInView(const std::string& path, Point newSize) {
    setImage(nullptr);
    size = newSize;
    inView = std::make_shared<InView>(InView{path});
    static constexpr double patience = 5000;
    auto lookAfter = std::make_shared<TimerId>();
    *lookAfter = every(patience, [this, mine = std::weak_ptr(inView), lookAfter] {
        auto state = mine.lock();
        if (!state) return cancel(*lookAfter);
        if (Clock::main().now() - state->seen > patience) image = nullptr, state->halvings = -1;
    });
}

/// While it is drawn: is the copy at hand as sharp as it appears?
void Picture::keepSharp(double scale) const {
    InView& state = *inView;
    state.seen = Clock::main().now();
    int wanted = 0;
    while (scale <= 0.5 && wanted < 9) scale *= 2, ++wanted;
    bool good = state.halvings >= 0 && state.halvings <= wanted && state.halvings >= wanted - 1;
    if (good || state.asked == wanted) return;
    state.asked = wanted;
    auto* self = const_cast<Picture*>(this);
    Image::loadLater(
        state.path,
        [picture = Ref<Picture>(self), mine = std::weak_ptr(inView), wanted](ImagePtr loaded) {
            auto state = mine.lock();
            if (!picture || !state || !loaded) return; // after a failure asking again would not help
            if (state->asked != wanted && state->halvings >= 0) return; // another copy is on its way by now
            picture->image = std::move(loaded);
            state->halvings = wanted;
            if (state->asked == wanted) state->asked = -1;
        },
        wanted);
}

Rect Picture::bounds() const {
    double width = image ? image->width() : 0, height = image ? image->height() : 0;
    return {0, 0, size.x > 0 ? size.x : width, size.y > 0 ? size.y : height};
}

/// Where the three parts of a frame begin and end along one axis, in the picture and as shown.
static void parts(double all, double from, double to, double shown, double source[4], double place[4]) {
    double before = from, after = all - to, corners = before + after;
    double squeeze = corners > shown ? shown / corners : 1; // too small for its corners
    const double sources[4] = {0, from, to, all},
                 places[4] = {0, before * squeeze, shown - after * squeeze, shown};
    std::copy_n(sources, 4, source);
    std::copy_n(places, 4, place);
}

void Picture::draw(Painter& painter) const {
    if (inView) keepSharp(painter.scale());
    if (!image) return;
    Rect all = bounds();
    if (!slices) return painter.image(image, all);
    double fromX[4], fromY[4], toX[4], toY[4];
    parts(image->width(), slices->x, slices->right(), all.width, fromX, toX);
    parts(image->height(), slices->y, slices->bottom(), all.height, fromY, toY);
    for (int row = 0; row < 3; ++row)
        for (int column = 0; column < 3; ++column) {
            Rect from{fromX[column], fromY[row], fromX[column + 1] - fromX[column],
                      fromY[row + 1] - fromY[row]};
            Rect to{toX[column], toY[row], toX[column + 1] - toX[column], toY[row + 1] - toY[row]};
            if (from.empty() || to.empty()) continue;
            // What stretches begins in the middle of a pixel, or the neighbouring part would run into it.
            if (column == 1 && to.width > from.width)
                from.x += 0.5, from.width = std::max(from.width - 1, 1e-3);
            if (row == 1 && to.height > from.height)
                from.y += 0.5, from.height = std::max(from.height - 1, 1e-3);
            painter.image(image, to, from);
        }
}

bool Picture::hitsShape(Point local) const {
    Rect all = bounds();
    if (!image || !all.contains(local)) return false;
    int x = int(local.x / all.width * image->width()), y = int(local.y / all.height * image->height());
    return image->pixel(std::min(x, image->width() - 1), std::min(y, image->height() - 1)) >> 24 > 20;
}

} // namespace stage
