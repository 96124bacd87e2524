#include "screens/realm/PowerLands.h"
#include "core/LandNames.h"
#include "stage/Utf8.h"
#include "data/Lookup.h"
#include "data/PlaceKinds.h"
#include "data/StoryInfo.h"
#include "kit/Flags.h"
#include "model/city/City.h"
#include "model/influence/Influence.h"
#include "stage/Theme.h"
#include <algorithm>

using namespace stage;

std::vector<PowerLand> paintPowers(RealmMap& map, const Influence* lord) {
    std::vector<PowerLand> lands;
    for (const Influence* power : story().getInfluenceList()) {
        const bool serves = lord && (lord->isAttachedWithInfluence(power->InfluenceID) ||
                                     lord->isCorpsByForInfluence(power->InfluenceID));
        const Color color = colorOf((serves ? lord : power)->Color);
        PowerLand land{power->InfluenceName, {}};
        for (const City* place : power->getCityList(PlaceKind::TerritorialPlace)) {
            const std::string part = place->CityID.text();
            if (!map.has(part)) continue;
            map.paint(part, color);
            land.places.push_back(part);
        }
        for (AreaId area : power->getWholeArea()) map.paint(area.text(), color);
        if (!land.places.empty()) lands.push_back(std::move(land));
    }
    return lands;
}

static constexpr int cell = 8; // pixels of the map: fine enough for the smallest land

/// Calls `found` for each cell in which the part has something to show.
template <class Found> static void forCells(const RealmMap& map, const std::string& part, Found found) {
    const ImagePtr image = map.imageOf(part);
    if (!image) return;
    const Rect box = map.boxOf(part);
    const Point whole = map.pictureSize() * (1.0 / cell);
    for (int y = int(box.y) / cell; y * cell < box.bottom() && y < int(whole.y); ++y)
        for (int x = int(box.x) / cell; x * cell < box.right() && x < int(whole.x); ++x) {
            const int left = x * cell + cell / 2 - int(box.x), top = y * cell + cell / 2 - int(box.y);
            if (left >= 0 && top >= 0 && left < image->width() && top < image->height() &&
                image->pixel(left, top) >> 24 > 60)
                found(x, y);
        }
}

/// Light letters with a dark edge, so that they read on every colour.
static void write(Container& labels, const std::string& text, double size, Point middle) {
    TextFormat format = Theme::current().text("title");
    format.letterGap = 0, format.lineGap = 0;
    const double scale = size / *format.size, edge = 1.5 / scale;
    auto& label = labels.add<Container>();
    for (Point at : {Point{-edge, 0}, {edge, 0}, {0, -edge}, {0, edge}, {0, 0}}) {
        const bool face = !at.x && !at.y;
        format.color = Theme::current().color(face ? "light" : "nightDark");
        auto& copy = label.add<TextField>(text, format);
        copy.moveTo(at.x, at.y);
        copy.alpha = face ? 1 : 0.7;
    }
    const Point whole = static_cast<TextField&>(*label.children().back()).textSize();
    label.setScale(scale);
    label.moveTo(middle.x - whole.x * scale / 2, middle.y - whole.y * scale / 2);
}

Container& writeNames(RealmMap& map, const std::vector<PowerLand>& lands, bool areasShown) {
    auto& labels = map.marks().add<Container>();
    labels.enabled = false;
    const Point size = map.pictureSize();
    const int across = int(size.x) / cell, along = int(size.y) / cell;
    std::vector<int> owners(std::size_t(across) * along, -1);
    std::vector<std::pair<int, int>> order; // by size, the greatest first
    for (int i = 0; i < int(lands.size()); ++i) {
        int cells = 0;
        for (auto& part : lands[std::size_t(i)].places)
            forCells(map, part, [&](int x, int y) { owners[std::size_t(y) * across + x] = i, ++cells; });
        order.push_back({-cells, i});
    }
    std::ranges::sort(order);
    LandNames room(std::move(owners), across);
    if (areasShown) forCells(map, "AreaMark", [&](int x, int y) { room.take({x - 1, y - 1, x + 2, y + 2}); });
    for (auto& [cells, i] : order) {
        const std::string& name = lands[std::size_t(i)].name;
        const std::u32string letters = fromUtf8(name);
        std::string down;
        for (char32_t letter : letters) down += (down.empty() ? "" : "\n") + toUtf8({&letter, 1});
        if (auto at = room.place(i, int(letters.size()), 24.0 / cell, 130.0 / cell))
            write(labels, at->down ? down : name, 0.92 * at->letter * cell, {at->x * cell, at->y * cell});
    }
    return labels;
}
