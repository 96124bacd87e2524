#pragma once
#include "Ink.h"

/// Buildings and land as the map, the views and the notices show them. Everything stands on the point it is
/// given, and measures are in map pixels: a house is some 40 wide.
namespace art {

enum class Culture { Han = 1, Nomad, Japan, India, West, Manchu, Europe, Tibet, South, Slav };

/// What a people builds with.
struct Build {
    Color wall{0xd9c9a4}, roof{0x4b5a5d}, timber{0x9a5338}, plaster{0xe9dcc0};
    Culture culture = Culture::Han;
};
Build buildOf(Culture culture);

void shadow(Canvas& c, double x, double y, double half, double depth);
void roof(Canvas& c, double x, double y, double half, double height, Color color, double lift = 1);
void house(Canvas& c, const Build& b, double x, double y, double size = 1);
void hall(Canvas& c, const Build& b, double x, double y, double half, int tiers);
void pagoda(Canvas& c, const Build& b, double x, double y, double half, int tiers);
void wall(Canvas& c, const Build& b, double x1, double y1, double x2, double y2, double height);
void gate(Canvas& c, const Build& b, double x, double y, double half, double height, int tiers);
void yurt(Canvas& c, double x, double y, double half, Color felt);
void tent(Canvas& c, double x, double y, double half, Color cloth);
void palisade(Canvas& c, double x1, double y1, double x2, double y2, double height);

/// A walled city of level 1 to 10 around (280, 190) on a sheet of 560 x 330.
void city(Canvas& c, Culture culture, int level, bool harbour);

void camp(Canvas& c, const std::string& look, int level); ///< L20 to L31, on the sheet of a city
void pass(Canvas& c, const Build& b, bool ruined);        ///< around (93, 122)

void pine(Canvas& c, double x, double y, double size);
void willow(Canvas& c, double x, double y, double size);
void mountain(Canvas& c, double x, double y, double half, double height, std::uint64_t seed,
              Color wash = Rock);
void range(Canvas& c, double from, double to, double y, double height, std::uint64_t seed, Color wash = Rock);
void cloud(Canvas& c, double x, double y, double size, Color color = Paper);
void waves(Canvas& c, const Line& area, Color color = Water);
void fields(Canvas& c, double x, double y, int columns, int rows, double size, std::uint64_t seed,
            bool ripe = false);
void flame(Canvas& c, double x, double y, double size);
void smoke(Canvas& c, double x, double y, double size);
void banner(Canvas& c, double x, double y, double height, Color color, std::string_view sign = "");
enum class Boat { Junk, Tower, War, Gun, Sail, Treasure, Raft };
void boat(Canvas& c, Boat kind, double x, double y, double size, Color sail = DeepPaper);

} // namespace art
