#include "screens/realm/LandWin.h"
#include "core/GlobalConstant.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "map/view/GameMap.h"

/// What nobody sees need not be drawn: the land below takes longer than this map.
static void showGreatMap(bool shown) {
    if (GameMap* map = GlobalConstant::myGameMap) map->setShown(shown), map->setBarsShown(shown);
}

LandWin::LandWin(const char* layout, std::function<void()> begin) : Window(layout) {
    fit = 1;
    setSkin("desk");
    showGreatMap(false);
    onClosed([] {
        if (!findWindow<LandWin>()) showGreatMap(true);
    });
    map().load(story().config().CityThumbMap, [this, begin = std::move(begin)] {
        map().show(RealmMap::View::Whole);
        for (const char* part : {"mapFrame", "AreaMark"}) map().fade(part, 0);
        begin();
    });
}
