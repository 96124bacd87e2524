#include "core/Text.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "kit/MapNames.h"
#include "kit/RealmMap.h"
#include "kit/Window.h"
#include "map/view/GameMap.h"
#include "model/army/Army.h"
#include "model/army/MovePath.h"
#include "model/city/City.h"
#include "model/world/World.h"
#include "stage/Shape.h"
#include <algorithm>

using namespace stage;

/// "商路": the ways of the player's caravans, and what they have earned this year.
class BusinessTeamLineMapWin : public Window {
  public:
    BusinessTeamLineMapWin();

  private:
    using Route = std::pair<CityId, CityId>;
    RealmMap& map() const { return part<RealmMap>("mMap"); }
    void collect();
    void drawPlaces();
    void placeNames();
    void drawRoute(const Route& route);
    std::vector<Route> routes; ///< each once, in the direction met first
    std::vector<CityId> places;
    std::vector<std::vector<Point>> ways; ///< as they are drawn
    std::vector<Plate*> names;
    double drawnAt = 0; ///< zoom; 0: names have to be placed anew
    Container *lines = nullptr, *marks = nullptr;
    std::size_t drawn = 0; ///< of the routes: to find a way takes its time
    TimerId timer = 0;
};
template <> const bool entered<BusinessTeamLineMapWin> = enterWindow<BusinessTeamLineMapWin>({"商路"});

BusinessTeamLineMapWin::BusinessTeamLineMapWin() : Window("BusinessTeamLineMapWin") {
    fit = 1;
    collect();
    map().viewMoved = [this] { drawPlaces(); };
    map().load(story().config().ArmyThumbMap, [this] {
        lines = &map().marks().add<Container>(), marks = &map().marks().add<Container>();
        map().show(RealmMap::View::Covering, 2,
                   map().toPicture({story().config().MapX, story().config().MapY}));
        drawPlaces();
        timer = every(200, [this] {
            if (drawn < routes.size()) return drawRoute(routes[drawn++]);
            cancel(std::exchange(timer, 0));
        });
    });
    onClick("mZoom", [this] {
        if (!map().isLoaded()) return;
        const bool whole = map().view() != RealmMap::View::Whole;
        if (whole) map().show(RealmMap::View::Whole);
        else
            map().show(RealmMap::View::Covering, 2,
                       map().toPicture({story().config().MapX, story().config().MapY}));
        setText("mZoom", whole ? "正常" : "全屏");
        drawPlaces();
    });
    onClick("mBackground", [this] {
        if (!map().isLoaded()) return;
        const bool dim = !map().isDimmed();
        map().dim(dim);
        setText("mBackground", dim ? "关闭" : "背景");
    });
}

void BusinessTeamLineMapWin::collect() {
    double profit = 0;
    for (const Army* team : story().getInfluenceBusinessArmyList(GlobalConstant::InfluenceID)) {
        profit += team->getBusinessFund();
        const Route way{team->FromCity, team->TargetCity}, back{way.second, way.first};
        for (CityId end : {way.first, way.second})
            if (getCity(end) && std::ranges::count(places, end) == 0) places.push_back(end);
        if (std::ranges::count(routes, way) + std::ranges::count(routes, back) == 0) routes.push_back(way);
    }
    setText("txtFund", doNumber(profit, 2));
    if (places.empty()) setText("txtAdvice", "还没有商队。在据点的“商队管理”里组建一支。");
}

void BusinessTeamLineMapWin::drawPlaces() {
    if (!marks) return;
    if (map().zoom() != drawnAt) placeNames();
    for (Plate* name : names) name->visible = map().sees(*name);
}

/// Names keep their size however far the map is, and stand beside the routes.
void BusinessTeamLineMapWin::placeNames() {
    drawnAt = map().zoom();
    marks->clear();
    names.clear();
    MapNames room(map().pictureSize());
    for (auto& way : ways) room.keep(way);
    const double size = 1 / drawnAt, r = 7 * size;
    auto& strokes = marks->add<Shape>();
    auto& dots = marks->add<Shape>();
    for (CityId id : places)
        if (const City* place = getCity(id)) {
            const Point at = map().toPicture(*place);
            const Rect dot{at.x - r, at.y - r, 2 * r, 2 * r};
            dots.ellipse(dot, {.fill = 0xf3e8cdu, .line = 0x2b2620u, .lineWidth = 2 * size});
            room.keep(dot);
        }
    for (CityId id : places) {
        const City* place = getCity(id);
        if (!place) continue;
        auto& name = marks->add<Plate>(place->Name, "hint");
        name.setSize(measure(name, 300));
        name.setScale(size * 0.9);
        const Point at = map().toPicture(*place);
        const Rect box = room.place(at, {name.width(), name.height()}, 1.4 * r);
        if (box.empty()) {
            name.remove();
            continue;
        }
        name.moveTo(box.x, box.y);
        strokes.line({at, MapNames::nearest(box, at)}, {.line = 0x2b2620u, .lineWidth = 1.5 * size});
        name.buttonMode = true;
        name.onClick([this, id] {
            if (GameMap* land = GlobalConstant::myGameMap) land->centerOn(id);
            close();
        });
        names.push_back(&name);
    }
}

void BusinessTeamLineMapWin::drawRoute(const Route& route) {
    City *from = getCity(route.first), *to = getCity(route.second);
    if (!from || !to || !GlobalConstant::world) return;
    std::vector<Point> way;
    for (MapPoint cell : GlobalConstant::world->getPath2City(*from, *to).grid)
        way.push_back(map().toPicture(cornerOf(cell)));
    if (way.size() < 2) return;
    // Any colour will do, as long as neighbours differ and the paper is seen to lie below.
    static constexpr unsigned inks[] = {0xa8322a, 0x2f5597, 0x3f6f63, 0x7a3f8f, 0xb8600b,
                                        0x1f7a8c, 0x8a1c5b, 0x4a6b1f, 0x5b4a3a, 0xc23b6b};
    lines->add<Shape>().line(
        way, {.line = inks[(drawn - 1) % std::size(inks)], .lineWidth = 5 / map().zoom(), .lineAlpha = 0.8});
    ways.push_back(std::move(way));
    drawnAt = 0;
    drawPlaces();
}
