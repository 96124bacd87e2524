#include "model/hero/Casualties.h"
#include "core/Text.h"
#include "model/hero/Hero.h"
#include "model/influence/Announce.h"
#include <algorithm>

void Casualties::add(const Hero& person, const std::string& end) {
    auto found = std::find_if(ends.begin(), ends.end(), [&](auto& group) { return group.first == end; });
    if (found == ends.end()) found = ends.insert(found, {end, {}});
    found->second.push_back(person.getFullName());
}

std::string Casualties::text() const {
    std::vector<std::string> said;
    for (auto& [end, names] : ends) said.push_back(someOf(names, "人") + end);
    return join(said, "，") + "。";
}
void Casualties::tell(CityId place, const std::string& where) const {
    if (!ends.empty())
        announce({.type = news::Captives,
                  .content = where + text(),
                  .city = place,
                  .influence1 = GlobalConstant::InfluenceID});
}
void Casualties::tell(MapPoint point) const {
    if (!ends.empty())
        announce({.type = news::Captives,
                  .content = text(),
                  .influence1 = GlobalConstant::InfluenceID,
                  .point = point});
}
