/*
 * Lays the roads between places with a search for the cheapest way over a grid of square cells.
 * Ground::layRoads keeps one Surveyor for all roads, because each way found makes its cells
 * cheaper for the next; the order of laying therefore shapes the net. Roads between neighbouring
 * places come first, then those that tie founded sites to them. Each road is marked in the mask,
 * where later steps can keep clear of it.
 */
#include "Ground.h"
#include "Noise.h"
#include <algorithm>
#include <cmath>
#include <queue>

namespace land {

namespace {

/// Finds the easiest way between two places. Mountains cost most, then water; where others have gone before,
/// it is easier still, so that roads join.
class Surveyor {
  public:
    explicit Surveyor(const Ground& ground) : ground(ground) {
        for (int row = 0; row < down; row++)
            for (int column = 0; column < across; column++) {
                double x = west + (column + 0.5) * step, y = north + (row + 0.5) * step,
                       rise = ground.mountains.at(x, y);
                float& price = toll[size_t(row) * across + column];
                // Flat ground costs 1, a rise of 0.5 costs 3.25 and a full rise 10. Sea replaces
                // the price with 40, while other water adds 5 to it.
                price = float(1 + 9 * rise * rise + 2 * ground.swamp.at(x, y));
                if (ground.isSea(x, y)) price = 40;
                else if (ground.mask.at(x, y) & Water) price += 5;
            }
        const Texts& texts = ground.texts;
        // Owners are compared by address later, so the list of places must not move while the
        // surveyor is in use.
        for (size_t i = 0; i < texts.places.size(); i++)
            cover(texts.places[i].box, [&](size_t at) { owner[at] = &texts.places[i]; });
        for (const Place& site : texts.founded) cover(site.box, [&](size_t at) { toll[at] += 4; });
    }

    /// Empty when it would lead over the sea.
    Line way(const Place& from, const Place& to) {
        // A cell's number is row * across + column, so % gives the column and / the row. The slack
        // of 16 cells is 800 units on each side of the box round both ends.
        int start = index(from.door()), end = index(to.door()),
            slack = 16; // it strays no farther from the straight
        int left = std::max(0, std::min(start % across, end % across) - slack);
        int right = std::min(across - 1, std::max(start % across, end % across) + slack);
        int top = std::max(0, std::min(start / across, end / across) - slack);
        int bottom = std::min(down - 1, std::max(start / across, end / across) + slack);
        // The guess must never exceed the real cost, or the way found might not be the cheapest.
        // The lowest price of a cell is 1 * 0.5 when trodden, and 0.45 stays below it; lower the
        // one and the other must follow.
        auto ahead = [&](int at) {
            return float(std::hypot(at % across - end % across, at / across - end / across)) * 0.45f;
        };
        std::priority_queue<std::pair<float, int>, std::vector<std::pair<float, int>>, std::greater<>> open;
        // A new round makes all costs of earlier searches stale at once, without clearing the
        // arrays.
        round++;
        cost[start] = 0, before[start] = -1, seen[start] = round;
        open.push({0, start});
        while (!open.empty() && open.top().second != end) {
            auto [promise, at] = open.top();
            open.pop();
            // A cell that became cheaper is pushed again and its older entry stays in the queue;
            // this skips it. The small margin absorbs float rounding.
            if (promise > cost[at] + ahead(at) + 1e-3f) continue;
            for (int dy = -1; dy <= 1; dy++)
                for (int dx = -1; dx <= 1; dx++) {
                    int column = at % across + dx, row = at / across + dy, next = row * across + column;
                    if ((!dx && !dy) || column < left || row < top || column > right || row > bottom)
                        continue;
                    // Crossing the box of a third place costs 25 a step. It stands outside the
                    // product, so trodden cells do not lessen it.
                    float strange = owner[next] && owner[next] != &from && owner[next] != &to ? 25 : 0;
                    float price =
                        cost[at] + (dx && dy ? 1.414f : 1.0f) * (toll[next] * trodden[next] + strange);
                    if (seen[next] == round && price >= cost[next]) continue;
                    cost[next] = price, before[next] = at, seen[next] = round;
                    open.push({price + ahead(next), next});
                }
        }
        Line way;
        bool bySea = false;
        // Follows the steps back until the -1 of the start, so the line runs from `to` to `from`.
        for (int at = end; at >= 0; at = before[at]) {
            way.push_back({west + (at % across + 0.5) * step, north + (at / across + 0.5) * step});
            bySea = bySea || ground.shore.at(way.back().x, way.back().y) < -90;
            // The minimum holds a cell at half price however many roads share it.
            trodden[at] = std::min(trodden[at], 0.5f);
        }
        if (bySea || way.size() < 3) return {};
        for (Point& at : way) // all roads wind alike, so that they still meet
            at = at + Point{clouds(at.x / 210, at.y / 210, 95, 2) - 0.5,
                            clouds(at.x / 210, at.y / 210, 97, 2) - 0.5} *
                          95;
        // Each pass reads the old line and writes a copy, so no point sees a neighbour already
        // moved. The two ends stay put; a point at 4 between two at 0 comes to 2.
        for (int pass = 0; pass < 7; pass++) {
            Line soft = way;
            for (size_t i = 1; i + 1 < way.size(); i++)
                soft[i] = way[i] * 0.5 + (way[i - 1] + way[i + 1]) * 0.25;
            way = std::move(soft);
        }
        return way;
    }

  private:
    static constexpr int step = 50, across = (east - west) / step, down = (south - north) / step;
    static int index(Point p) {
        // Points beyond the map are drawn to the nearest edge cell, so the number is always within
        // the arrays.
        return std::clamp(int((p.y - north) / step), 0, down - 1) * across +
               std::clamp(int((p.x - west) / step), 0, across - 1);
    }
    template <class Take> static void cover(const Box& box, Take take) {
        int first = index({box.left, box.top}), last = index({box.right, box.bottom});
        for (int row = first / across; row <= last / across; row++)
            for (int column = first % across; column <= last % across; column++)
                take(size_t(row) * across + column);
    }
    const Ground& ground;
    // Members are initialised in the order they are declared, and those below take their length
    // from toll, so it must stay ahead of them.
    std::vector<float> toll = std::vector<float>(size_t(across) * down),
                       trodden = std::vector<float>(toll.size(), 1);
    std::vector<const Place*> owner = std::vector<const Place*>(toll.size());
    std::vector<float> cost = std::vector<float>(toll.size());
    std::vector<int> before = std::vector<int>(toll.size()), seen = std::vector<int>(toll.size());
    int round = 0;
};

} // namespace

void Ground::layRoads() {
    Surveyor surveyor(*this);
    auto lay = [&](const Place& from, const Place& to, const std::string& work) {
        Line way = surveyor.way(from, to);
        if (way.empty()) return;
        mask.take(way, 46, Way);
        // Where the pictures of a work end, its road would break off: then people walk there without one.
        const bool whole =
            work.empty() || std::ranges::all_of(way, [&](Point at) { return texts.shows(tileAt(at), work); });
        roads.push_back({std::move(way), whole ? work : "unseen"});
    };
    for (const Place& from : texts.places)
        for (const std::string& id : from.near)
            if (const Place* to = texts.place(id); to && to > &from && !from.from && !to->from)
                lay(from, *to, "");
    // Each founded site is tied to the place nearest in a straight line, scenic ones left out; on
    // a tie the earlier place stays.
    for (const Place& site : texts.founded) {
        const Place* nearest = nullptr;
        for (const Place& place : texts.places)
            if (!place.isScenic() && (!nearest || art::length(place.stand - site.stand) <
                                                      art::length(nearest->stand - site.stand)))
                nearest = &place;
        lay(site, *nearest, site.work);
    }
}

} // namespace land
