#pragma once
#include "Scenery.h"

/// The small people of the map and the notices: some 40 high, standing on the point they are given.
namespace art {

/// The eight headings of everything that moves, in the order in which movies number them.
struct Heading {
    int dx, dy;
};
inline constexpr Heading headings[8] = {{1, -1}, {-1, -1}, {-1, 1}, {1, 1}, {0, -1}, {0, 1}, {1, 0}, {-1, 0}};

enum class Troop {
    Foot,
    Spear,
    Chariot,
    Horse,
    HorseBow,
    Bow,
    Crossbow,
    Elephant,
    Ram,
    Thrower,
    Armoured,
    Guard,
    Raider,
    Porter,
    Worker,
    Merchant,
    Scout,
    Sabre,
    Camel,
    Tower,
    Ladder,
    Wagon
};
Troop troopCalled(std::string_view name);
bool isLarge(Troop troop); ///< engines, elephants, wagons
bool isMounted(Troop troop);

struct Uniform {
    Color coat{0x7a4a3a}, metal{0x8b918d}, plume{0xa8322a}, skin{0xe6bf95};
};

void person(Canvas& c, double x, double y, double size, Troop troop, Heading heading, const Uniform& u = {},
            double step = 0);
void horse(Canvas& c, double x, double y, double size, Heading heading, Color coat, double step = 0);
void camel(Canvas& c, double x, double y, double size, Heading heading);
/// One fighter with what carries him.
void fighter(Canvas& c, double x, double y, double size, Troop troop, Heading heading, const Uniform& u = {},
             double step = 0);
/// `count` of them, in a wedge toward where they go, around the point.
void troop(Canvas& c, double x, double y, double size, Troop kind, Heading heading, int count,
           const Uniform& u = {}, double step = 0);

/// People of the notices, larger and still: a ruler, an official, a woman, a peasant … with arms as told.
enum class Pose { Stand, Bow, Kneel, Raise, Point };
void actor(Canvas& c, double x, double y, double size, std::string_view who, Pose pose = Pose::Stand,
           bool left = false);

} // namespace art
