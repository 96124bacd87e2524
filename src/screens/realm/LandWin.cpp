#include "screens/realm/LandWin.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"

LandWin::LandWin(const char* layout, std::function<void()> begin) : Window(layout) {
    fit = 1;
    map().load(story().config().CityThumbMap, [this, begin = std::move(begin)] {
        map().show(RealmMap::View::Whole);
        for (const char* part : {"mapFrame", "AreaMark"}) map().fade(part, 0);
        begin();
    });
}
