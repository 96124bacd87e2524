#include "screens/trade/TradeMap.h"
#include "core/GlobalConstant.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "kit/RealmMap.h"
#include "model/influence/Influence.h"
#include "model/trade/TradeActions.h"
#include "screens/realm/PowerLands.h"
#include "stage/Layout.h"
#include "stage/Movie.h"
#include "stage/Picture.h"
#include "stage/Widgets.h"
#include <algorithm>

using namespace stage;

TradeMap::TradeMap(TradeWay way) : way(way) {
    grow = 1;
    const std::string& path = story().config().CityRankFlagPath;
    auto movie = path.empty() ? nullptr : loadMovie(path);
    if (!movie) return;
    land = movie.get();
    adopt(std::move(movie));
    for (const TradeCountry* country : story().getTradeCountryList()) {
        if (auto* other = land->find(way == TradeWay::Sea ? country->LandLine : country->WaterLine))
            other->visible = false;
        auto* flag = land->find(country->CountryID.text());
        if (!flag) continue;
        flag->buttonMode = true;
        flag->onClick([this, id = country->CountryID] {
            if (Button::clickSound) Button::clickSound();
            if (auto open = tapped) open(id);
        });
    }
    showRealm();
    refresh();
}

/// The story's own territory, small, where the realm lies.
void TradeMap::showRealm() {
    auto* place = land->find<Picture>("Realm");
    if (!place || story().config().CityThumbMap.empty()) return;
    const Rect room = place->boundsIn(*land);
    auto& realm = static_cast<RealmMap&>(land->adopt(std::make_unique<RealmMap>(), 1));
    realm.bare = true;
    realm.enabled = false;
    realm.alpha = 0.75;
    realm.moveTo(room.x, room.y);
    realm.load(story().config().CityThumbMap, [&realm, room] {
        const Point size = realm.pictureSize();
        if (size.x <= 0 || size.y <= 0) return;
        realm.setSize(size);
        realm.show(RealmMap::View::Whole);
        realm.scaleX = room.width / size.x, realm.scaleY = room.height / size.y;
        paintPowers(realm, getInfluence(GlobalConstant::InfluenceID)); // too small for their names
        realm.repaint();
    });
    realm.setMask(place);
}

void TradeMap::refresh() {
    if (!land) return;
    for (const TradeCountry* country : story().getTradeCountryList()) {
        const std::string id = country->CountryID.text();
        if (auto* flag = land->find<Movie>(id)) flag->gotoAndStop(country->isFriendly > 0 ? 2 : 1);
        if (auto* state = land->find<Movie>(id + "E"); state && !state->gotoAndStop(country->EventID))
            state->gotoAndStop(1);
        auto* road = land->find<Movie>(way == TradeWay::Sea ? country->WaterLine : country->LandLine);
        const int days = country->daysBy(way);
        if (!road || days <= 0) continue;
        const auto caravans = running<Export>(country->CountryID);
        const int frame = caravans.empty() ? 1 : int(double(caravans.front()->Days) / days * 100);
        road->gotoAndStop(std::clamp(frame, 1, road->frameCount()));
    }
}

/// The first part is the picture of the whole world.
Rect TradeMap::ground() const {
    return land && land->childCount() ? land->children()[0]->bounds() : Rect{0, 0, 2, 1};
}
Point TradeMap::naturalSize(double available) const {
    const Rect world = ground();
    return {available, world.width > 0 ? available * world.height / world.width : available / 2};
}
void TradeMap::setSize(Point size) {
    mySize = size;
    const Rect world = ground();
    if (!land || world.width <= 0 || size.x <= 0) return;
    const double scale = std::min(size.x / world.width, size.y / world.height);
    land->setScale(scale);
    land->moveTo((size.x - world.width * scale) / 2, (size.y - world.height * scale) / 2);
    land->clip = world;
}
