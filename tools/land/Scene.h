#pragma once
#include "Ground.h"

namespace land {

/// Something that stands on the ground. Everything of the map is laid out once; a tile draws what reaches
/// into it, from the north southward, so that nearer things cover farther ones and no seam shows.
struct Thing {
    enum Kind : uint8_t { Peak, Hill, Pine, Leaf, Reed, Dune, Tuft, Wave, Bridge, Settlement, Wall, Junk };
    Kind kind;
    float x, y;             ///< where it stands
    float size = 1;         ///< height of a mountain, else a factor
    float toX = 0, toY = 0; ///< the far end of a bridge or a piece of wall
    uint32_t seed = 0;
    int place = -1; ///< of the list that its work tells
    Box reach() const;
};

/// Plots side by side, turned a little as the land asks.
struct Farm {
    static constexpr double wide = 26, high = 17;
    Point middle;
    double turn;
    uint32_t seed;
    std::vector<Point> plots; ///< their corners, from the middle
    Box reach() const { return Box{middle.x, middle.y, middle.x, middle.y}.grown(190); }
};

struct Scene {
    explicit Scene(Ground& ground);
    const Ground& ground;
    std::vector<Farm> farms;
    std::vector<Thing> things;                       ///< from the north southward
    std::map<std::string, std::vector<Thing>> works; ///< what a finished work adds

  private:
    void sow(Ground& ground);
    void raise(Ground& ground);
    void plant(Ground& ground);
    void build(Ground& ground);
};

void draw(art::Canvas& canvas, const Thing& thing, const Scene& scene);
void drawPeak(art::Canvas& canvas, const Thing& peak, const Ground& ground);
void drawHill(art::Canvas& canvas, const Thing& hill, const Ground& ground);
void drawSettlement(art::Canvas& canvas, const Place& place, bool onWater);
void drawFarm(art::Canvas& canvas, const Farm& farm);

} // namespace land
