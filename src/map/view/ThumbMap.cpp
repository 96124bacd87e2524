#include "map/view/ThumbMap.h"
#include "core/GlobalConstant.h"
#include "core/Text.h"
#include "data/Lookup.h"
#include "data/PlaceKinds.h"
#include "data/StoryInfo.h"
#include "data/codes/Places.h"
#include "map/view/CityItem.h"
#include "map/view/LandView.h"
#include "model/city/City.h"
#include "model/influence/Influence.h"
#include "stage/Picture.h"
#include "stage/Shape.h"
#include "stage/Stage.h"
#include <set>

using namespace stage;

ThumbMap::ThumbMap(LandView& land) : land(land) {
    setSkin("hint");
    const double width = 330, edge = 8;
    ratio = width / land.size().x;
    Rect room{0, 0, width, land.size().y * ratio};
    auto& place = add<Placed<Container>>();
    place.byHand = true;
    content = &place;
    content->moveTo(edge, edge);
    content->clip = room;
    Picture& picture = content->add<Picture>(story().config().ThumbMapPath);
    picture.size = {room.width, room.height};
    fog = &content->add<Shape>(), marks = &content->add<Shape>(), frame = &content->add<Shape>();
    fixedWidth = width + 2 * edge, fixedHeight = room.height + 2 * edge;
    x = -fixedWidth, alpha = 0, visible = false;
    for (Shape* layer : {fog, marks, frame}) layer->enabled = false;
    picture.on(Event::Press, [this](EventInfo& event) { lookAt(event.local); });
    picture.on(Event::Move, [this](EventInfo& event) {
        if (Stage::current()->pointerIsDown()) lookAt(event.local);
    });
    refreshThumbMap();
}

void ThumbMap::setShow() {
    stopTweens();
    visible = true;
    tween(
        {.seconds = 0.2, .goals = {{Motion::X, 16}, {Motion::Alpha, 1}}, .ease = Ease::CircIn, .delay = 0.2});
}

void ThumbMap::setHide() {
    stopTweens();
    tween({.seconds = 0.2,
           .goals = {{Motion::X, -fixedWidth}, {Motion::Alpha, 0}},
           .ease = Ease::CircIn,
           .done = [this] { visible = false; }});
}

void ThumbMap::lookAt(Point local) {
    if (!GlobalConstant::myActionStatus) land.lookAt(local * (1 / ratio));
}

void ThumbMap::refreshThumbMap() {
    const ConfigRow& header = story().config();
    std::string now =
        GlobalConstant::InfluenceID.text() + "/" + (header.ShowMask > 0 ? header.MaskArea + "/" : "");
    for (const City* city : story().getAllCityList())
        now += city->InfluenceID.text() + (city->EventID == state::War ? "!" : ",");
    if (now == drawn) return;
    drawn = now;
    fog->clear();
    double width = header.MapUnitWidth * ratio, height = header.MapUnitHeight * ratio;
    std::set<int> covered;
    if (header.ShowMask > 0 && header.MapColumns > 0)
        for (auto& text : split(header.MaskArea, ','))
            if (int index = std::atoi(text.c_str()); index >= 0 && covered.insert(index).second)
                fog->rect(
                    {index % header.MapColumns * width, index / header.MapColumns * height, width, height},
                    {.fill = 0x17130fu, .fillAlpha = 0.6});
    marks->clear();
    // The player's cities, and whatever of his is under attack.
    for (const City* city : story().getInfluenceCity(GlobalConstant::InfluenceID)) {
        const Point at = Point{city->nX + 280.0, city->nY + 160.0} * ratio;
        if (city->EventID == state::War)
            marks->ellipse({at.x - 13, at.y - 13, 26, 26}, {.line = 0xa8322au, .lineWidth = 4});
        else if (city->isMatchCityLook(PlaceKind::AnyCity))
            marks->ellipse(
                {at.x - 7, at.y - 7, 14, 14},
                {.fill = colorOf(city->getInfluence()->Color), .line = 0xfffaf0u, .lineWidth = 2.5});
    }
    getMapPosition();
}

void ThumbMap::getMapPosition() {
    Rect view = land.seen();
    frame->clear();
    frame->rect({view.x * ratio, view.y * ratio, view.width * ratio, view.height * ratio},
                {.fill = 0xfffaf0u, .line = 0xa8322au, .lineWidth = 3, .fillAlpha = 0.18});
}
