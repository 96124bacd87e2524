#include "frontend/LoadExtraContentWin.h"
#include "stage/Files.h"
#include "stage/Movie.h"
#include "stage/Picture.h"

using namespace stage;

template <> const bool entered<LoadExtraContentWin> = enterWindow<LoadExtraContentWin, std::string, int>();

LoadExtraContentWin::LoadExtraContentWin(const std::string& path, int frame) : Window("LoadExtraContentWin") {
    auto& place = part<Box>("mContent");
    DisplayObject* shown = nullptr;
    if (!path.ends_with(".movie")) {
        auto& picture = place.add<Placed<Picture>>();
        if (picture.load(path)) shown = &picture;
    } else if (auto movie = loadMovie(files::programFile(path))) {
        movie->gotoAndStop(frame);
        shown = &place.adopt(std::move(movie));
    }
    setShown("txtMissing", !shown);
    if (!shown) return;
    Rect own = shown->bounds();
    shown->setScale(std::min({1.0, 1600 / own.width, 900 / own.height}));
    place.fixedWidth = own.width * shown->scaleX, place.fixedHeight = own.height * shown->scaleY;
}
