#include "screens/realm/PowerLands.h"
#include "data/PlaceKinds.h"
#include "data/StoryInfo.h"
#include "data/Lookup.h"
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
        PowerLand land{power->InfluenceName, 1e9, 1e9, -1e9, -1e9, serves};
        auto dye = [&](const std::string& part) {
            if (!map.has(part)) return;
            map.paint(part, color);
            const Rect at = map.boxOf(part);
            land.left = std::min(land.left, at.x), land.right = std::max(land.right, at.right());
            land.top = std::min(land.top, at.y), land.bottom = std::max(land.bottom, at.bottom());
        };
        for (const City* place : power->getCityList(PlaceKind::TerritorialPlace)) dye(place->CityID.text());
        for (AreaId area : power->getWholeArea()) dye(area.text());
        if (land.left < land.right) lands.push_back(land);
    }
    return lands;
}

Container& writeNames(RealmMap& map, const std::vector<PowerLand>& lands, double least) {
    auto& labels = map.marks().add<Container>();
    labels.enabled = false;
    for (const PowerLand& land : lands) {
        const double width = land.right - land.left, height = land.bottom - land.top;
        const bool across = width > height;
        std::string text;
        for (std::size_t i = 0; i < land.name.size(); ++i) {
            const bool begins = (land.name[i] & 0xc0) != 0x80;
            if (begins && i && !across) text += "\n";
            text += land.name[i];
        }
        TextFormat format = Theme::current().text("title");
        format.letterGap = 0;
        auto& label = labels.add<TextField>(text, format);
        const Point size = label.textSize();
        const double scale = across ? 0.4 * width / size.x : 0.5 * height / size.y;
        if (scale < least) {
            label.remove();
            continue;
        }
        label.setScale(std::clamp(scale, 0.35, 3.0));
        label.moveTo((land.left + land.right - size.x * label.scaleX) / 2,
                     (land.top + land.bottom - size.y * label.scaleY) / 2);
        label.alpha = 0.9;
    }
    return labels;
}
