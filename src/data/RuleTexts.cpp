/*
 * Reads short texts, comma lists and small JSON documents into vectors and numbers, and writes
 * them back. The types follow one pattern: the constructor parses, text() encodes, and lookups
 * walk the parsed values in order. JSON whose outer shape isn't the expected one leaves the value
 * empty, and an empty value is written as an empty text; only Effects keeps such a text and
 * returns it unchanged. Real numbers pass through plain() on their way out.
 */
#include "data/rules/RuleTexts.h"
#include "core/Json.h"
#include "core/Numbers.h"
#include <algorithm>
#include <charconv>
#include <nlohmann/json.hpp>

// An empty text gives no items, but empty items around commas are kept, because an item's position
// decides which culture it is for: "a,,b" gives three items, "a," gives two.
TextList::TextList(std::string_view list) {
    if (list.empty()) return;
    for (;;) {
        auto comma = list.find(',');
        items.emplace_back(list.substr(0, comma));
        if (comma == std::string_view::npos) return;
        list.remove_prefix(comma + 1);
    }
}
std::string TextList::text() const {
    std::string joined;
    // The address marks the first item. Testing whether joined is empty would drop the comma after
    // an empty first item, and so shift all later ones.
    for (auto& item : items) (joined += &item == items.data() ? "" : ",") += item;
    return joined;
}
bool TextList::has(std::string_view item) const { return std::ranges::find(items, item) != items.end(); }

/// C1 is entry 0; a code without a number counts as C1.
static std::size_t entryOf(CultureId culture) {
    const std::string& code = culture.text();
    int number = 1;
    // C12 gives 12 and so entry 11. Without readable digits from_chars leaves the 1 alone, and max
    // lifts C0 to 1, so the subtraction can't fall below zero.
    if (code.size() > 1) std::from_chars(code.data() + 1, code.data() + code.size(), number);
    return std::size_t(std::max(number, 1) - 1);
}
// Beyond the end of the list the last item that isn't empty counts. With "a,b," C3 gets its own
// empty entry, but C4 gets b. The reference leads into the list or to a static empty string, so
// use it only while the list stays unchanged.
const std::string& TextList::of(CultureId culture) const {
    static const std::string none;
    auto entry = entryOf(culture);
    if (entry < items.size()) return items[entry];
    for (auto item = items.rbegin(); item != items.rend(); ++item)
        if (!item->empty()) return *item;
    return none;
}
// Doesn't fall back on other entries as of() does, and returns a copy.
std::string TextList::exactly(CultureId culture) const {
    auto entry = entryOf(culture);
    return entry < items.size() ? items[entry] : "";
}

/// Numbers are written as people write them: 2, not 2.0.
static Json plain(double number) {
    if (number == double(std::int64_t(number))) return std::int64_t(number);
    return number;
}

Amounts::Amounts(std::string_view json) {
    Json all = decodeJSON(json);
    if (!all.is_object()) return;
    for (auto& [name, amount] : all.items()) goods.emplace_back(name, jsonReal(all, name.c_str()));
}
std::string Amounts::text() const {
    if (goods.empty()) return "";
    Json all = Json::object();
    for (auto& [name, amount] : goods) all[name] = plain(amount);
    return encodeJSON(all);
}
// An unknown name gives 0, the same as a good listed with the amount 0.
double Amounts::of(std::string_view name) const {
    for (auto& [good, amount] : goods)
        if (good == name) return amount;
    return 0;
}

Needs::Needs(std::string_view json) {
    Json all = decodeJSON(json);
    if (!all.is_array()) return;
    // The array's order is kept both ways, and a name may occur twice, unlike in Amounts, where
    // names are keys of an object.
    for (auto& entry : all) goods.push_back({jsonText(entry, "name"), jsonReal(entry, "count")});
}
std::string Needs::text() const {
    if (goods.empty()) return "";
    Json all = Json::array();
    for (auto& need : goods) all.push_back({{"name", need.name}, {"count", plain(need.count)}});
    return encodeJSON(all);
}

Effects::Effects(std::string_view json) {
    Json all = decodeJSON(json);
    if (!all.is_object()) {
        // Kept for text() to hand back. An object without members leaves this empty, so it is
        // written as an empty text.
        unread = json;
        return;
    }
    for (auto& [kind, values] : all.items()) {
        Effect effect{kind, {}};
        // A kind whose value isn't an object is still listed, without values, so find() sees it.
        // Values other than strings are held as their JSON text, and text() writes them back as
        // strings.
        if (values.is_object())
            for (auto& [name, value] : values.items())
                effect.values.emplace_back(name,
                                           value.is_string() ? value.get<std::string>() : encodeJSON(value));
        effects.push_back(std::move(effect));
    }
}
std::string Effects::text() const {
    if (effects.empty()) return unread;
    Json all = Json::object();
    for (auto& effect : effects) {
        Json values = Json::object();
        for (auto& [name, value] : effect.values) values[name] = value;
        all[effect.kind] = std::move(values);
    }
    return encodeJSON(all);
}
// The pointer leads into effects and holds only until that vector changes; nullptr means the kind
// isn't listed.
const Effects::Effect* Effects::find(std::string_view kind) const {
    for (auto& effect : effects)
        if (effect.kind == kind) return &effect;
    return nullptr;
}
std::string Effects::Effect::text(std::string_view name) const {
    for (auto& [key, value] : values)
        if (key == name) return value;
    return "";
}
int Effects::Effect::number(std::string_view name) const {
    // A missing name or a text that doesn't start with a number leaves 0. Of "12x" the 12 is read.
    std::string value = text(name);
    double number = 0;
    std::from_chars(value.data(), value.data() + value.size(), number);
    return cut(number);
}
bool Effects::Effect::has(std::string_view name) const {
    return std::ranges::any_of(values, [&](auto& value) { return value.first == name; });
}

AttackArmies::AttackArmies(std::string_view json) {
    Json all = decodeJSON(json);
    if (!all.is_array()) return;
    for (auto& entry : all) {
        Army army;
        for (auto& part : TextList(jsonText(entry, "ArmyCount")).items) {
            // A part that can't be read counts as 0 instead of being skipped, so the later shares
            // keep their positions.
            double share = 0;
            std::from_chars(part.data(), part.data() + part.size(), share);
            army.share.push_back(share);
        }
        army.Morale = jsonInt(entry, "Morale", army.Morale);
        army.FormationID = jsonText(entry, "FormationID", army.FormationID);
        army.Status = jsonText(entry, "Status", army.Status);
        army.ArmyStyle = jsonText(entry, "ArmyStyle", army.ArmyStyle);
        army.BoatStyle = jsonText(entry, "BoatStyle", army.BoatStyle);
        army.Experience = jsonInt(entry, "Experience", army.Experience);
        armies.push_back(std::move(army));
    }
}
std::string AttackArmies::text() const {
    if (armies.empty()) return "";
    Json all = Json::array();
    for (auto& army : armies) {
        Json entry = Json::object();
        // Without shares the key is left out; the other keys are written for every army.
        if (!army.share.empty()) {
            std::string parts;
            for (double share : army.share) (parts += parts.empty() ? "" : ",") += encodeJSON(plain(share));
            entry["ArmyCount"] = parts;
        }
        entry["Morale"] = army.Morale;
        entry["FormationID"] = army.FormationID;
        entry["Status"] = army.Status;
        entry["ArmyStyle"] = army.ArmyStyle;
        entry["BoatStyle"] = army.BoatStyle;
        entry["Experience"] = army.Experience;
        all.push_back(std::move(entry));
    }
    return encodeJSON(all);
}

AttackCost::AttackCost(std::string_view json) {
    Json all = decodeJSON(json);
    if (!all.is_object()) return;
    // A missing group is replaced by an empty object, so the fields below are read in the same way
    // with or without it.
    Json city = all.value("CityCost", Json::object()), power = all.value("InfluenceCost", Json::object());
    ArmyCount = jsonInt(city, "ArmyCount"), People = jsonInt(city, "People");
    NormalSoldier = jsonInt(city, "NormalSoldier");
    Money = jsonInt(power, "Money"), Food = jsonInt(power, "Food");
}
// Zeros are left out, then groups without members, so a cost of nothing becomes an empty text.
// Money of 500 alone gives {"InfluenceCost":{"Money":500}}.
std::string AttackCost::text() const {
    Json all = Json::object(), city = Json::object(), power = Json::object();
    for (auto [name, value] :
         {std::pair{"ArmyCount", ArmyCount}, {"People", People}, {"NormalSoldier", NormalSoldier}})
        if (value) city[name] = value;
    for (auto [name, value] : {std::pair{"Money", Money}, {"Food", Food}})
        if (value) power[name] = value;
    if (!city.empty()) all["CityCost"] = std::move(city);
    if (!power.empty()) all["InfluenceCost"] = std::move(power);
    return all.empty() ? "" : encodeJSON(all);
}
