#include "map/view/FleetItem.h"
#include "map/view/Figures.h"
#include "stage/Widgets.h"
#include <cmath>

using namespace stage;

static constexpr double shipSize = 1.5; ///< of an army's

/// It changes its course less readily than an army: a big ship turns slowly.
static int courseOf(Point from, Point to) {
    constexpr double straight = 100;
    const double dx = to.x - from.x, dy = to.y - from.y;
    if (std::abs(dx) <= straight) return dy > 0 ? 6 : 5;
    if (std::abs(dy) <= straight) return dx > 0 ? 7 : 8;
    return dy > 0 ? (dx > 0 ? 4 : 3) : dx > 0 ? 1 : 2;
}

FleetItem::FleetItem(Point at) : from(at), to(at) {
    name = "mFleet";
    buttonMode = true;
    ship = &add<Container>(), brand = &add<Container>();
    ship->setScale(shipSize);
    auto& plate = brand->add<Plate>("宝船队", "hint");
    plate.setSize(measure(plate, 300));
    plate.moveTo(-plate.width() / 2, 0);
    brand->y = 46;
    moveTo(at.x, at.y);
    heading = 8;
    showFigure(*ship, "story/Roziz_IzaVav/swfs/view/BigBoat.movie", heading);
}

void FleetItem::aim(Point next) {
    if (next == to) return;
    from = {x, y}, to = next;
    const int course = courseOf(from, to);
    if (std::exchange(heading, course) != course)
        showFigure(*ship, "story/Roziz_IzaVav/swfs/view/BigBoat.movie", heading);
}

void FleetItem::sail(double progress) {
    const Point at = from + (to - from) * progress;
    moveTo(at.x, at.y);
}

void FleetItem::setZoom(double zoom) { brand->setScale(1 / zoom); }
