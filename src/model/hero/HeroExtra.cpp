#include "model/hero/HeroExtra.h"
#include "core/DataFolder.h"
#include "core/Json.h"
#include <nlohmann/json.hpp>

static constexpr std::pair<const char*, double Property::*> holdings[] = {{"area", &Property::area},
                                                                          {"money", &Property::money},
                                                                          {"house", &Property::house},
                                                                          {"people", &Property::people},
                                                                          {"servant", &Property::servant}};
static constexpr const char* relationNames[relationCount] = {
    "benefactor",      "teacher",      "bole",      "brother",       "friend",       "student",
    "leader",          "subordinate",  "colleague", "avoidance",     "disagreement", "dissident",
    "political_enemy", "deadly_enemy", "old_enemy", "family_hatred", "family_feud"};

static bool isEstate(const Json& value) {
    return value.is_object() && (value.empty() || std::ranges::any_of(holdings, [&](auto& holding) {
                                     return value.contains(holding.first);
                                 }));
}

HeroExtra::HeroExtra(std::string_view json) {
    Json all = decodeJSON(json);
    if (!all.is_object()) {
        others = json;
        if (!others.empty())
            Log("What a person has and whom he knows can't be read: " + others.substr(0, 80));
        return;
    }
    Json unknown = Json::object();
    for (auto& [name, value] : all.items()) {
        if (name == "factions" && value.is_array()) {
            for (auto& text : value)
                if (text.is_string()) factions.push_back(text);
        } else if (name == "retired" && value.is_number()) retired = value != 0;
        else if (name == "commission" && value.is_object())
            commission = {OfficeId(jsonText(value, "office")), int(jsonReal(value, "loyalty"))};
        else if (name == "relation" && value.is_object()) {
            for (int i = 0; i < relationCount; ++i)
                if (auto list = value.find(relationNames[i]); list != value.end() && list->is_array())
                    for (auto& id : *list)
                        if (id.is_string()) relations[i].emplace_back(id.get_ref<const std::string&>());
        } else if (isEstate(value)) { // under the id of its place
            Property& owned = propertyIn(CityId(name));
            for (auto [member, field] : holdings) owned.*field = jsonReal(value, member);
        } else unknown[name] = value;
    }
    if (!unknown.empty()) others = encodeJSON(unknown);
}

std::string HeroExtra::text() const {
    const bool unread =
        !others.empty() && !decodeJSON(others).is_object(); // it stays until there is more to write
    if (unread && properties.empty() && factions.empty() && !retired && !commission.loyalty &&
        std::all_of(relations.begin(), relations.end(), [](auto& ids) { return ids.empty(); }))
        return others;
    JsonText out(unread || others.empty() ? "{}" : others);
    for (auto& [city, owned] : properties) {
        out.name(city.text()).begin('{');
        for (auto [member, field] : holdings)
            if (owned.*field) out.name(member).value(owned.*field);
        out.end('}');
    }
    if (!factions.empty()) {
        out.name("factions").begin('[');
        for (auto& faction : factions) out.value(faction);
        out.end(']');
    }
    if (retired) out.name("retired").value(1);
    if (commission.loyalty) {
        out.name("commission").begin('{').name("office").value(commission.office.text());
        out.name("loyalty").value(commission.loyalty).end('}');
    }
    bool related = false;
    for (int i = 0; i < relationCount; ++i) {
        if (relations[i].empty()) continue;
        if (!std::exchange(related, true)) out.name("relation").begin('{');
        out.name(relationNames[i]).begin('[');
        for (auto id : relations[i]) out.value(id.text());
        out.end(']');
    }
    if (related) out.end('}');
    return out.text == "{" ? "" : out.end('}').text;
}

const Property* HeroExtra::property(CityId city) const {
    for (auto& [id, owned] : properties)
        if (id == city) return &owned;
    return nullptr;
}
Property& HeroExtra::propertyIn(CityId city) {
    for (auto& [id, owned] : properties)
        if (id == city) return owned;
    return properties.emplace_back(city, Property()).second;
}
