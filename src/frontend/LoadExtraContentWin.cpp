#include "kit/Window.h"
#include "stage/Movie.h"
#include "stage/Picture.h"

using namespace stage;

/// A picture, or one frame of a movie, that an element on the map has to show.
class LoadExtraContentWin : public Window {
  public:
    LoadExtraContentWin(const std::string& path, int frame);
};

template <>
const bool entered<LoadExtraContentWin> = enterWindow<LoadExtraContentWin, std::string, int>({}, [] {
    return &openWindow<LoadExtraContentWin>("story/Roziz_IzaVav/images/events/opening.jpg", 1);
});

LoadExtraContentWin::LoadExtraContentWin(const std::string& path, int frame) : Window("LoadExtraContentWin") {
    auto& place = part<Box>("mContent");
    DisplayObject* shown = nullptr;
    if (!path.ends_with(".movie")) {
        auto& picture = place.add<Placed<Picture>>();
        if (picture.load(path)) shown = &picture;
    } else if (auto movie = loadMovie(path)) {
        movie->gotoAndStop(frame);
        shown = &place.adopt(std::move(movie));
    }
    setShown("txtMissing", !shown);
    if (!shown) return;
    Rect own = shown->bounds();
    shown->setScale(std::min({1.0, 1600 / own.width, 900 / own.height}));
    place.fixedWidth = own.width * shown->scaleX, place.fixedHeight = own.height * shown->scaleY;
}
