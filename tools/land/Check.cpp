#include "Check.h"
#include "data/PlaceKinds.h"
#include <algorithm>
#include <queue>
#include <set>

namespace land {

namespace {

struct Cells {
    const std::string& codes;
    bool walkable(int index) const {
        return std::string_view("02469abdegh").find(codes[index]) != std::string_view::npos;
    }

    /// How many cells a search from one to the other looks at, or nothing when there is no way.
    int search(int from, int to) const {
        std::vector<int> cost(codes.size(), 1 << 30);
        std::priority_queue<std::pair<int, int>, std::vector<std::pair<int, int>>, std::greater<>> open;
        auto ahead = [&](int index) {
            int dx = std::abs(index % cellsAcross - to % cellsAcross),
                dy = std::abs(index / cellsAcross - to / cellsAcross);
            return 10 * std::max(dx, dy) + 4 * std::min(dx, dy);
        };
        std::set<int> done;
        cost[from] = 0, open.push({ahead(from), from});
        while (!open.empty()) {
            int index = open.top().second;
            open.pop();
            if (!done.insert(index).second) continue;
            if (index == to) return int(done.size());
            for (int dy = -1; dy <= 1; dy++)
                for (int dx = -1; dx <= 1; dx++) {
                    int column = index % cellsAcross + dx, row = index / cellsAcross + dy,
                        next = row * cellsAcross + column;
                    if (column < 0 || row < 0 || column >= cellsAcross || row >= cellsDown || !walkable(next))
                        continue;
                    int price = cost[index] + (dx && dy ? 14 : 10);
                    if (price < cost[next]) cost[next] = price, open.push({price + ahead(next), next});
                }
        }
        return 0;
    }
};

} // namespace

std::vector<std::string> check(const Texts& texts, const std::string& terrain) {
    std::vector<std::string> problems;
    auto wrong = [&](const char* file, const Place& place, const std::string& what) {
        problems.push_back(std::string(file) + (place.line ? ":" + std::to_string(place.line) : "") + ": " +
                           place.name + (place.id.empty() ? "" : " (" + place.id + ")") + " " + what);
    };
    const char* master = "places/places.tsv";
    Cells cells{terrain};
    std::set<std::string> ids, names, used;
    for (const Place& place : texts.places) {
        if (!ids.insert(place.id).second) wrong(master, place, "has an id that another place has");
        if (!names.insert(place.name).second) wrong(master, place, "has a name that another place has");
        if (!texts.areas.count(place.area)) wrong(master, place, "lies in no known region: " + place.area);
        used.insert(place.area);
        if (!place.box.onSheet()) {
            wrong(master, place, "stands beyond the edge of the map");
            continue;
        }
        char under = terrain[cellAt(place.stand)];
        if (!cells.walkable(cellAt(place.stand)) || under == '6' || under == 'g' || under == 'h')
            wrong(master, place, std::string("stands on ground where no army can fight: ") + under);
        for (const Place& other : texts.places)
            if (&other > &place && other.box.meets(place.box)) wrong(master, place, "overlaps " + other.name);

        std::set<std::string> near(place.near.begin(), place.near.end());
        if (near.size() != place.near.size()) wrong(master, place, "lists a neighbour twice");
        if (near.count(place.id)) wrong(master, place, "is its own neighbour");
        if (place.isScenic() && !near.empty()) wrong(master, place, "is a sight and must have no neighbours");
        if (!place.isScenic() && near.empty()) wrong(master, place, "has no neighbours");
        bool small = false;
        for (const std::string& id : near) {
            const Place* other = texts.place(id);
            if (!other) {
                wrong(master, place, "has a neighbour that does not exist: " + id);
                continue;
            }
            small = small || isMatchCityLook(other->look, PlaceKind::SmallPlace);
            if (!place.isScenic() && !other->isScenic() &&
                std::find(other->near.begin(), other->near.end(), place.id) == other->near.end())
                wrong(master, place, "names " + other->name + " a neighbour, which does not name it");
            if (id < place.id) continue;
            int looked = cells.search(cellAt(place.stand), cellAt(other->stand));
            if (!looked) wrong(master, place, "cannot be reached from " + other->name);
            if (looked > 1000)
                wrong(master, place,
                      "is too far around from " + other->name +
                          ": armies give up after 1000 cells, this takes " + std::to_string(looked));
        }
        if (place.isCity() && !small)
            wrong(master, place, "has no town, village, port or pass among its neighbours");
    }
    for (const auto& [id, name] : texts.areas)
        if (!used.count(id)) problems.push_back("places/area.tsv: " + name + " (" + id + ") holds no place");

    // What great works found must find free ground, and a picture that shows it.
    for (const Place& site : texts.founded) {
        const char* sites = site.line ? "land/founded.tsv" : "what great works found";
        if (!site.box.onSheet()) {
            wrong(sites, site, "would stand beyond the edge of the map");
            continue;
        }
        const Place* nearest = nullptr;
        for (const Place& place : texts.places)
            if (!place.isScenic() && (!nearest || art::length(place.stand - site.stand) <
                                                      art::length(nearest->stand - site.stand)))
                nearest = &place;
        if (!cells.walkable(cellAt(site.stand))) wrong(sites, site, "would stand on closed ground");
        else if (!cells.search(cellAt(nearest->stand), cellAt(site.stand)))
            wrong(sites, site, "could not be reached from " + nearest->name);
        for (const Place& place : texts.places)
            if (!place.from &&
                cellAt(place.stand) == cellAt(site.stand)) // later places are what the work has left
                wrong(sites, site, "would stand on " + place.name);
        if (site.hasFigure()) continue;
        std::set<std::string> bare;
        Box picture = site.picture();
        for (double x : {picture.left, picture.right})
            for (double y : {picture.top, picture.bottom})
                if (std::string tile = tileAt({x, y}); !texts.shows(tile, site.work)) bare.insert(tile);
        for (const std::string& tile : bare)
            wrong(sites, site, "would reach onto tile " + tile + ", which has no picture " + site.work);
    }
    // Walls and canals are seen only on pictures that show their work.
    for (const Feature& line : texts.features) {
        if (line.kind != "wall" && line.kind != "canal") continue;
        std::set<std::string> bare;
        for (Point point : art::curve(line.points)) {
            std::string tile = tileAt(point);
            if (!texts.shows(tile, line.word("work"))) bare.insert(tile);
        }
        for (const std::string& tile : bare)
            problems.push_back("land/han.land: " + line.name + " runs over tile " + tile +
                               ", which has no picture " + line.word("work"));
    }
    return problems;
}

} // namespace land
