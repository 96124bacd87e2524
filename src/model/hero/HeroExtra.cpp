#include "model/hero/HeroExtra.h"
#include "core/Json.h"
#include <nlohmann/json.hpp>

static constexpr std::pair<const char*, double Property::*> holdings[] = {{"area", &Property::area},
                                                                         {"money", &Property::money},
                                                                         {"house", &Property::house},
                                                                         {"people", &Property::people},
                                                                         {"servant", &Property::servant}};
static constexpr const char* relationNames[relationCount] = {
    "benefactor", "teacher",      "bole",      "brother",         "friend",       "student",   "leader",        "subordinate", "colleague",
    "avoidance",  "disagreement", "dissident", "political_enemy", "deadly_enemy", "old_enemy", "family_hatred", "family_feud"};

HeroExtra::HeroExtra(std::string_view json) {
    Json all = decodeJSON(json);
    if (!all.is_object()) {
        others = json;
        return;
    }
    Json unknown = Json::object();
    for (auto& [name, value] : all.items()) {
        if (name == "factions" && value.is_array()) {
            for (auto& text : value) if (text.is_string()) factions.push_back(text);
        } else if (name == "relation" && value.is_object()) {
            for (int i = 0; i < relationCount; ++i)
                if (auto list = value.find(relationNames[i]); list != value.end() && list->is_array())
                    for (auto& id : *list) if (id.is_string()) relations[i].emplace_back(id.get_ref<const std::string&>());
        } else if (value.is_object() && !name.empty() && name[0] == 'C') {
            Property& owned = propertyIn(CityId(name));
            for (auto [member, field] : holdings) owned.*field = jsonReal(value, member);
        } else
            unknown[name] = value;
    }
    if (!unknown.empty()) others = encodeJSON(unknown);
}

std::string HeroExtra::text() const {
    Json all = decodeJSON(others);
    if (!all.is_object()) {
        if (!others.empty()) return others;
        all = Json::object();
    }
    for (auto& [city, owned] : properties) {
        Json& entry = all[city.text()] = Json::object();
        for (auto [member, field] : holdings) if (owned.*field) entry[member] = owned.*field;
    }
    if (!factions.empty()) all["factions"] = factions;
    for (int i = 0; i < relationCount; ++i)
        for (auto id : relations[i]) all["relation"][relationNames[i]].push_back(id.text());
    return all.empty() ? "" : encodeJSON(all);
}

const Property* HeroExtra::property(CityId city) const {
    for (auto& [id, owned] : properties) if (id == city) return &owned;
    return nullptr;
}
Property& HeroExtra::propertyIn(CityId city) {
    for (auto& [id, owned] : properties) if (id == city) return owned;
    return properties.emplace_back(city, Property()).second;
}
