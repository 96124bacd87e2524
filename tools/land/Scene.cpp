/*
 * Decides what stands where on the land: fields, peaks, hills, plants, settlements, bridges, junks
 * and walls. The steps share the ground's mask, and their order matters: fields claim their soil
 * first, peaks then keep off it and mark their own, and plants avoid both. What belongs to one
 * work goes into a list of its own, the rest into one common list that is sorted at the end.
 * Scattered things draw their chances from their own grid cell, so a change in one cell does not
 * shift the draws of the others.
 */
#include "Scene.h"
#include "Noise.h"
#include <algorithm>
#include <cmath>

namespace land {

using art::Chance;

static Chance chanceAt(int x, int y, int salt) {
    // Coordinates pass through uint32_t first so that a negative one does not spread its sign over
    // the other bits. The salt, in the top bits, separates peaks, hills, plants and junks that
    // share a cell number.
    return Chance(uint64_t(uint32_t(x)) << 32 ^ uint64_t(uint32_t(y)) << 4 ^ uint64_t(salt) << 58);
}

Box Thing::reach() const {
    switch (kind) {
    case Peak: return {x - size, y - size * 1.15, x + size, y + 14.0};
    case Hill: return {x - size * 2.4, y - size * 1.2, x + size * 2.4, y + 10.0};
    case Settlement: return {x - 190.0, y - 190.0, x + 190.0, y + 70.0};
    case Bridge:
    // Either end may lie farther left or higher, so the corners are sorted before the box is
    // widened.
    case Wall: return Box{std::min(x, toX), std::min(y, toY), std::max(x, toX), std::max(y, toY)}.grown(60);
    default: return {x - 60.0, y - 70.0, x + 60.0, y + 20.0};
    }
}

Scene::Scene(Ground& ground) : ground(ground) {
    sow(ground);
    raise(ground);
    plant(ground);
    build(ground);
    // Things farther south come later in the list, as they stand in front. The stable sort keeps
    // those with equal y in the order they were added.
    std::stable_sort(things.begin(), things.end(), [](const Thing& a, const Thing& b) { return a.y < b.y; });
}

/// Fields lie around cities, towns and villages, more where more people eat.
void Scene::sow(Ground& ground) {
    for (const Place& place : ground.texts.places) {
        if (place.from || place.look == "L11" || place.look == "L12" || place.look == "L13" ||
            place.look == "L14" || place.look == "L17" || place.look == "L32")
            continue;
        // Seeded by the id, so the draws do not depend on where the place stands in the list.
        Chance chance(place.id);
        Point middle = place.box.middle();
        double dry =
            std::max({ground.desert.at(middle.x, middle.y), ground.steppe.at(middle.x, middle.y) * 0.7,
                      ground.snow.at(middle.x, middle.y)});
        // A city of 900000 on moist ground wants 7 + 10 = 17 farms, and 8 where dry is 0.5. A town
        // of 40000 wants 3.5, cut to 3.
        int wanted =
            int((place.isCity() ? 7 + place.people / 90000.0 : 2.5 + place.people / 40000.0) * (1 - dry));
        double reach = place.isCity() ? 520 : 330;
        // Six tries for each farm wanted; on crowded or steep ground the place simply ends up with
        // fewer.
        for (int tries = wanted * 6; wanted > 0 && tries > 0; tries--) {
            // The root spreads farms evenly over the area instead of crowding them at the middle.
            // Its lower bound of 0.1 keeps them beyond about 0.32 of the reach, before the circle
            // is flattened.
            double angle = chance.real(0, 2 * M_PI), away = reach * std::sqrt(chance.real(0.1, 1));
            Farm farm{middle + Point{std::cos(angle) * away * 1.15, std::sin(angle) * away * 0.8},
                      chance.real(-0.16, 0.16),
                      uint32_t(chance.below(1 << 30)),
                      {}};
            if (ground.mountains.at(farm.middle.x, farm.middle.y) > 0.12) continue;
            double half = chance.real(50, 125), tall = half * chance.real(0.42, 0.68);
            std::vector<Point> taken;
            for (double y = -tall; y < tall; y += Farm::high)
                for (double x = -half; x < half; x += Farm::wide) {
                    double u = (x + Farm::wide / 2) / half, v = (y + Farm::high / 2) / tall;
                    // Keeps the plots inside an ellipse; the limit is drawn anew for each plot,
                    // which makes the border ragged.
                    if (u * u + v * v > chance.real(0.7, 1.15)) continue;
                    // The middle of the plot after the turn, with the cosine taken as 1 and the
                    // sine as the angle, close enough for at most 0.16 radians. The mask needs
                    // this turned point, while the plot itself is stored unturned for drawFarm.
                    Point at = farm.middle + Point{x + Farm::wide / 2 - (y + Farm::high / 2) * farm.turn,
                                                   y + Farm::high / 2 + (x + Farm::wide / 2) * farm.turn};
                    if (!ground.mask.free({at.x - 15, at.y - 11, at.x + 15, at.y + 11},
                                          Water | Site | Way | Tilled | Channel))
                        continue;
                    farm.plots.push_back({x, y}), taken.push_back(at);
                }
            // A patch of fewer than five plots is dropped. The soil is marked only after this
            // test, so a dropped patch leaves nothing behind in the mask.
            if (farm.plots.size() < 5) continue;
            for (Point at : taken) ground.mask.take(Box{at.x - 15, at.y - 11, at.x + 15, at.y + 11}, Tilled);
            farms.push_back(std::move(farm));
            wanted--;
        }
    }
}

void Scene::raise(Ground& ground) {
    constexpr int dx = 88, dy = 42;
    // The grid runs past the edges of the map, so that peaks rooted outside can still reach into
    // it.
    for (int row = (north - Field::margin) / dy; row < (south + 380) / dy; row++)
        for (int column = (west - Field::margin) / dx; column < (east + 380) / dx; column++) {
            Chance chance = chanceAt(column, row, 1);
            double x = column * dx + chance.real(0, dx), y = row * dy + chance.real(0, dy);
            double rise = ground.mountains.at(x, y - 30);
            // Where the rise is 0.5, a cell gets its peak with a chance of 0.53.
            if (rise < 0.06 || !chance.one(0.28 + 0.5 * rise)) continue;
            // With a peak height of 200 and a rise of 0.5 the base is 144, and the last factor
            // makes it 98 to 161.
            double size = ground.peakHeight.at(x, y) * (0.42 + 0.6 * rise) * chance.real(0.68, 1.12);
            // where a place, a road or a river is near, a lower peak may still stand
            for (int smaller = 0; smaller < 5; smaller++, size *= 0.78) {
                // A size of 100 is tried at 100, 78, 61, 47 and 37. A size of 50 is tried at 50
                // and 39, then given up, because 30 is too small.
                if (size < 34) break;
                double half = size * 0.72;
                // The broad foot must be clear of everything listed. The narrow upper part, tested
                // next, may hide roads and fields behind it but not sites or water. Peak is in
                // neither list, so peaks may overlap into ranges.
                if (!ground.mask.free({x - half, y - size * 0.36, x + half, y + 8},
                                      Water | Site | Way | Tilled | Channel))
                    continue;
                if (!ground.mask.free({x - half * 0.5, y - size * 1.02, x + half * 0.5, y},
                                      Site | Channel | Water))
                    continue;
                Thing peak{Thing::Peak, float(x), float(y), float(size)};
                peak.seed = uint32_t(chance.below(1 << 30));
                things.push_back(peak);
                // Marks the outline row by row, each box only a line high, from 0.85 of the half
                // width at the foot to 0.2 near 0.7 of the height. Plants read these marks.
                for (double up = 0; up < size * 0.7; up += Mask::step) {
                    double wide = half * (0.85 - 0.65 * up / (size * 0.7));
                    ground.mask.take(Box{x - wide, y - up, x + wide, y - up}, Peak);
                }
                break;
            }
        }
    // the rolling land of the south
    for (int row = north / 90; row < south / 90; row++)
        for (int column = west / 170; column < east / 170; column++) {
            Chance chance = chanceAt(column, row, 2);
            double x = column * 170 + chance.real(0, 170), y = row * 90 + chance.real(0, 90);
            // Adds a patch in the north-west: full where x is below 4700 and y below 3200, gone at
            // x 6200 or y 4000.
            double loess = std::clamp((6200 - x) / 1500, 0.0, 1.0) * std::clamp((4000 - y) / 800, 0.0, 1.0);
            // The southern share starts at y 7200 and reaches its limit of 0.75 at y 9150. The
            // clouds then add or take away, so hills come in groups.
            double rolling = std::clamp((y - 7200) / 2600, 0.0, 0.75) + 0.5 * loess +
                             (clouds(x / 700, y / 700, 51, 2) - 0.55) * 2.2;
            if (ground.mountains.at(x, y) > 0.02 || !chance.one(rolling)) continue;
            double size = chance.real(20, 44);
            // Any mark at all keeps a hill away, peaks included, so this loop must follow theirs.
            // Hills leave no mark themselves: they may overlap, and plants can grow on them.
            if (!ground.mask.free({x - size * 2.1, y - size * 1.1, x + size * 2.1, y + 6}, 0xff)) continue;
            Thing hill{Thing::Hill, float(x), float(y), float(size)};
            hill.seed = uint32_t(chance.below(1 << 30));
            things.push_back(hill);
        }
}

void Scene::plant(Ground& ground) {
    constexpr int dx = 34, dy = 24;
    for (int row = north / dy - 2; row < south / dy + 3; row++)
        for (int column = west / dx - 2; column < east / dx + 3; column++) {
            Chance chance = chanceAt(column, row, 3);
            double x = column * dx + chance.real(0, dx), y = row * dy + chance.real(0, dy);
            uint8_t taken = ground.mask.at(x, y);
            Thing thing{Thing::Pine, float(x), float(y)};
            thing.seed = uint32_t(chance.below(1 << 30));
            // Out at sea only a rare wave can appear, and the rest of the loop is skipped.
            if (ground.shore.at(x, y) < -60) {
                if (chance.one(0.012))
                    thing.kind = Thing::Wave, thing.size = float(chance.real(0.7, 1.3)),
                    things.push_back(thing);
                continue;
            }
            // Peak is tested at the point alone and not over the whole box, so trees can crowd
            // close against a mountain.
            if (!ground.mask.free({x - 12, y - 22, x + 12, y + 4}, Water | Site | Way | Tilled | Channel) ||
                taken & Peak)
                continue;
            double dry = std::max(ground.desert.at(x, y), ground.snow.at(x, y) * 0.8),
                   grass = ground.steppe.at(x, y);
            // Looks for mountains 70 units to the south and north, so that woods thicken round
            // their feet.
            double foot = ground.mountains.at(x, y + 70) + ground.mountains.at(x, y - 70) * 1.2;
            double groups = clouds(x / 190, y / 190, 61, 2);
            // Full wood with groups at 0.5 and no mountain near gives 0.015 + 0.6 = 0.615. Full
            // steppe cuts that to a quarter, about 0.15.
            double thick = 0.015 + ground.wood.at(x, y) * std::clamp((groups - 0.30) * 3, 0.0, 0.7) +
                           std::clamp(foot, 0.0, 1.0) * std::clamp((groups - 0.34) * 3.2, 0.0, 0.6) +
                           std::clamp((groups - 0.56) * 2.6, 0.0, 0.42);
            // The cases are tried in turn: a swampy point that misses its chance for a reed can
            // still get what the later ones offer.
            if (ground.swamp.at(x, y) > 0.5 && chance.one(0.16)) {
                thing.kind = Thing::Reed, things.push_back(thing);
            } else if (dry > 0.5) {
                if (chance.one(0.035))
                    thing.kind = Thing::Dune, thing.size = float(chance.real(0.8, 1.6)),
                    things.push_back(thing);
            } else if (chance.one(thick * (1 - 0.9 * dry) * (1 - 0.75 * grass))) {
                // Away from mountains the share of leaf trees grows from 0.25 at y 6500 to 0.95 at
                // y 10000; the others stay pines.
                double south = std::clamp((y - 6500) / 5000, 0.0, 0.7);
                if (foot < 0.25 && chance.one(0.25 + south)) thing.kind = Thing::Leaf;
                thing.size = float(chance.real(0.62, 0.95));
                things.push_back(thing);
            } else if (grass > 0.35 && chance.one(0.09)) {
                thing.kind = Thing::Tuft, things.push_back(thing);
            }
        }
}

void Scene::build(Ground& ground) {
    const Texts& texts = ground.texts;
    auto settle = [](const Place& place, int index, std::vector<Thing>& into) {
        if (place.hasFigure() || place.from) return;
        Thing thing{Thing::Settlement, float(place.box.left + 143), float(place.box.top + 118)};
        // Places count from 0 up and founded sites from -2 down, so the sign tells which list to
        // look in. A founded site's index is -2 - place.
        thing.place = index;
        into.push_back(thing);
    };
    for (size_t i = 0; i < texts.places.size(); i++) settle(texts.places[i], int(i), things);
    for (size_t i = 0; i < texts.founded.size(); i++)
        settle(texts.founded[i], -2 - int(i), works[texts.founded[i].work]);

    // bridges where roads cross water
    std::vector<Point> built;
    // Only roads that belong to no work get bridges, and the two points at either end are passed
    // over. Writing i + 2 < size avoids an unsigned wrap on short roads.
    for (const auto& [road, work] : ground.roads)
        for (size_t i = 2; work.empty() && i + 2 < road.size(); i++) {
            if (!(ground.mask.at(road[i].x, road[i].y) & Water) || ground.shore.at(road[i].x, road[i].y) < 30)
                continue;
            for (const River& river : ground.rivers)
                for (size_t k = 0; k + 1 < river.course.size(); k += 2) {
                    Point at = river.course[k];
                    double wide = river.widthAt(k);
                    // The river must pass within 22 units of the road point and be at most 40
                    // wide.
                    if (art::length(at - road[i]) > 22 || wide > 40) continue;
                    // Neighbouring road points and roads that run together meet the same crossing;
                    // the distance of 190 leaves one bridge there.
                    if (std::any_of(built.begin(), built.end(),
                                    [&](Point p) { return art::length(p - at) < 190; }))
                        continue;
                    Point along = river.course[k + 1] - at;
                    double size = std::max(1e-6, art::length(along));
                    // At right angles to the river, half its width plus 9 for the bank: a width of
                    // 30 gives 24 to each side. The lower limit on size prevents a division by
                    // zero where two points coincide.
                    Point across = Point{-along.y, along.x} * ((wide / 2 + 9) / size);
                    // Turned so that the bridge always runs from left to right.
                    if (across.x < 0) across = across * -1;
                    Thing bridge{Thing::Bridge, float(at.x - across.x), float(at.y - across.y)};
                    bridge.toX = float(at.x + across.x), bridge.toY = float(at.y + across.y);
                    things.push_back(bridge);
                    built.push_back(at);
                }
        }
    // junks on the wide rivers and before the ports
    for (const River& river : ground.rivers)
        for (size_t k = 60; river.width > 33 && k + 60 < river.course.size(); k += 150) {
            Chance chance = chanceAt(int(k), int(river.width), 4);
            // The draw stays below 60 and the loop demands k + 60 < size, so the index is always
            // within the course.
            Point at = river.course[k + size_t(chance.below(60))];
            if (river.widthAt(k) < 30) continue;
            Thing junk{Thing::Junk, float(at.x), float(at.y), float(chance.real(0.2, 0.26))};
            things.push_back(junk);
        }

    for (const Feature* wall : texts.all("wall")) {
        Line course = art::curve(wall->points);
        Point from = course.front();
        for (Point to : course) {
            // Points are skipped until a piece is at least 46 long, and `from` moves only when one
            // is laid, so the pieces join without gaps. A shorter rest at the end gets none.
            if (art::length(to - from) < 46) continue;
            Thing piece{Thing::Wall, float(from.x), float(from.y)};
            piece.toX = float(to.x), piece.toY = float(to.y);
            works[wall->word("work")].push_back(piece);
            from = to;
        }
    }
}

} // namespace land
