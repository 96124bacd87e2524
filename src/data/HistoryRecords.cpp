/*
 * Turns the JSON texts of a game's records into structs and back. HeroHistory and StoryOpening
 * take the members they know out of the parsed object and keep the remainder as text in others,
 * from which text() starts again, so unknown members survive a round trip. CityYears only cuts its
 * text into years and leaves the reading of a year to its record. Tables of names and member
 * pointers drive both directions, so reading and writing can't drift apart.
 */
#include "data/HistoryRecords.h"
#include "core/Json.h"
#include "core/Numbers.h"
#include <nlohmann/json.hpp>

/// What a type keeps of an object whose members it doesn't know.
static std::string rest(const Json& object) { return object.empty() ? "" : encodeJSON(object); }
// Moves the member out and erases it, so that what is left at the end is exactly what nobody read.
// A missing member comes back as null, over which a loop makes no turns.
static Json take(Json& object, const char* name) {
    auto found = object.find(name);
    if (found == object.end()) return Json();
    Json value = std::move(*found);
    object.erase(found);
    return value;
}

// The names are those in the stored texts, whatever their spelling; with a changed one, the old
// value would no longer be found and would land in others.
static constexpr std::pair<const char*, int HeroHistory::*> counters[] = {
    {"battle_days", &HeroHistory::battle_days},
    {"retreat_count", &HeroHistory::retreat_count},
    {"be_annihiation", &HeroHistory::be_annihiation},
    {"annihiation_city", &HeroHistory::annihiation_city},
    {"annihiation_army", &HeroHistory::annihiation_army}};

// Brings a text into the form that text() can insert unquoted: a JSON array stays one, anything
// else becomes "[]".
std::string HeroHistory::layers(std::string_view json) {
    Json list = decodeJSON(json);
    return list.is_array() ? encodeJSON(list) : "[]";
}

HeroHistory::HeroHistory(std::string_view json) {
    Json all = decodeJSON(json);
    if (!all.is_object()) return;
    for (auto& e : take(all, "history"))
        history.push_back({jsonInt(e, "round"), jsonText(e, "content"), jsonText(e, "terminal_influence")});
    for (auto& e : take(all, "influence")) {
        // The layers come either as an array or as a string that itself holds the JSON of an
        // array; both end up as the text of an array.
        const Json thumb = e.is_object() ? take(e, "thumb") : Json();
        influence.push_back({jsonInt(e, "round"),
                             thumb.is_array()
                                 ? encodeJSON(thumb)
                                 : layers(thumb.is_string() ? thumb.get_ref<const std::string&>() : ""),
                             jsonText(e, "name")});
    }
    for (auto& e : take(all, "offical"))
        offical.push_back({jsonInt(e, "round"), jsonText(e, "influence"), jsonText(e, "offical")});
    Json places = take(all, "city"), skills = take(all, "skill");
    if (places.is_object())
        for (auto& [look, count] : places.items())
            city.push_back({LookId(look), jsonInt(places, look.c_str())});
    if (skills.is_object())
        for (auto& [id, e] : skills.items())
            skill.push_back({SkillId(id), jsonInt(e, "count"), jsonInt(e, "kill")});
    // Erased only when present; a counter that the text lacks keeps its initial value.
    for (auto [name, member] : counters)
        if (all.contains(name)) this->*member = jsonInt(all, name), all.erase(name);
    // Has to come last, after all known members are out. From {"x":1,"battle_days":3} only {"x":1}
    // remains.
    others = rest(all);
}
// Continues the object kept in others. Since the constructor took the known members out of it,
// none is written twice. Empty lists and counters at zero are left out.
std::string HeroHistory::text() const {
    JsonText out(others.empty() ? "{}" : others);
    // Writes what the three lists share, the array and the round of each entry; write adds the
    // members of the particular list.
    auto list = [&](const char* name, auto& entries, auto write) {
        if (entries.empty()) return;
        out.name(name).begin('[');
        for (auto& e : entries) out.begin('{').name("round").value(e.round), write(e), out.end('}');
        out.end(']');
    };
    list("history", history, [&](auto& e) {
        out.name("content").value(e.content);
        if (!e.terminal_influence.empty()) out.name("terminal_influence").value(e.terminal_influence);
    });
    // thumb is JSON already, so it goes in as it is; as a plain value it would become a quoted
    // string.
    list("influence", influence,
         [&](auto& e) { out.name("thumb").encoded(e.thumb).name("name").value(e.name); });
    list("offical", offical,
         [&](auto& e) { out.name("influence").value(e.influence).name("offical").value(e.offical); });
    // An object with the looks as names, not an array. Opening and closing depend on the same
    // test, or the braces would not match.
    if (!city.empty()) out.name("city").begin('{');
    for (auto& e : city) out.name(e.look.text()).value(e.count);
    if (!city.empty()) out.end('}');
    if (!skill.empty()) out.name("skill").begin('{');
    for (auto& e : skill)
        out.name(e.skill.text()).begin('{').name("count").value(e.count).name("kill").value(e.kill).end('}');
    if (!skill.empty()) out.end('}');
    for (auto [name, member] : counters)
        if (this->*member) out.name(name).value(this->*member);
    return out.end('}').text;
}

// These three tables serve the constructor and text() alike: a new figure needs its member and one
// entry in the table of its type. The ids are handled apart, as they have types of their own.
static constexpr std::pair<const char*, std::string CityYear::*> yearTexts[] = {
    {"year", &CityYear::year},
    {"influence_name", &CityYear::influence_name},
    {"leader_name", &CityYear::leader_name},
    {"leader_icon", &CityYear::leader_icon},
    {"title", &CityYear::title}};
static constexpr std::pair<const char*, int CityYear::*> yearNumbers[] = {
    {"area", &CityYear::area},
    {"people", &CityYear::people},
    {"tax", &CityYear::tax},
    {"normal_soldier", &CityYear::normal_soldier},
    {"nonggeng", &CityYear::nonggeng},
    {"xumu", &CityYear::xumu},
    {"gongyi", &CityYear::gongyi},
    {"junshi", &CityYear::junshi},
    {"wuqi", &CityYear::wuqi},
    {"yishu", &CityYear::yishu},
    {"jianzhu", &CityYear::jianzhu},
    {"xueshu", &CityYear::xueshu},
    {"zongjiao", &CityYear::zongjiao},
    {"kaihua", &CityYear::kaihua},
    {"hanghai", &CityYear::hanghai},
    {"yixue", &CityYear::yixue},
    {"minzhong", &CityYear::minzhong},
    {"nongye", &CityYear::nongye},
    {"gongye", &CityYear::gongye},
    {"shangye", &CityYear::shangye},
    {"chengfang", &CityYear::chengfang},
    {"zhian", &CityYear::zhian},
    {"minsheng", &CityYear::minsheng},
    {"shengyu", &CityYear::shengyu}};
static constexpr std::pair<const char*, double CityYear::*> yearValues[] = {
    {"foodprice", &CityYear::foodprice},     {"boom", &CityYear::boom},
    {"production", &CityYear::production},   {"fund", &CityYear::fund},
    {"tax_value", &CityYear::tax_value},     {"food_value", &CityYear::food_value},
    {"build_money", &CityYear::build_money}, {"use_speciality", &CityYear::use_speciality}};

// Unlike HeroHistory, it keeps no remainder: members that are neither in the tables nor among the
// three ids are dropped.
CityYear::CityYear(std::string_view json) {
    Json e = decodeJSON(json);
    influence_id = InfluenceId(jsonText(e, "influence_id"));
    leader_id = HeroId(jsonText(e, "leader_id"));
    level = LevelId(jsonText(e, "level"));
    for (auto [name, member] : yearTexts) this->*member = jsonText(e, name);
    for (auto [name, member] : yearNumbers) this->*member = jsonInt(e, name);
    for (auto [name, member] : yearValues) this->*member = jsonReal(e, name);
}
/// Most places have no governor and no trade for most of a hundred years, so what is nothing isn't written.
std::string CityYear::text() const {
    JsonText out;
    auto write = [&](const char* name, const auto& value) {
        // Compared with the empty value of its own type: "", 0 or 0.0. This relies on the reading
        // functions giving the same for a member that is missing.
        if (value != std::decay_t<decltype(value)>()) out.name(name).value(value);
    };
    write("influence_id", influence_id.text()), write("leader_id", leader_id.text());
    write("level", level.text());
    for (auto [name, member] : yearTexts) write(name, this->*member);
    for (auto [name, member] : yearNumbers) write(name, this->*member);
    for (auto [name, member] : yearValues) write(name, this->*member);
    return out.end('}').text;
}

/// The end of the object that begins here; npos when it has none.
static std::size_t endOfObject(std::string_view text, std::size_t at) {
    // Counts braces outside of strings. For {"a":{"b":1}} from 0, depth goes 1, 2, 1, 0 and the
    // answer is 13, one past the last brace.
    int depth = 0;
    for (bool quoted = false; at < text.size(); ++at) {
        // Skips the escaped character too, so that \" doesn't end a string.
        if (text[at] == '\\') ++at;
        else if (text[at] == '"') quoted = !quoted;
        else if (!quoted && text[at] == '{') ++depth;
        else if (!quoted && text[at] == '}' && !--depth) return at + 1;
    }
    return std::string_view::npos;
}

// {"196":{…},"197":{…}}: cut into years without reading them.
CityYears::CityYears(std::string_view json) {
    // at stands on the quote that opens a year's name. After a record the search goes on behind
    // its end, so quotes inside records are never taken for names.
    for (std::size_t at = json.find('"'); at != std::string_view::npos; at = json.find('"', at)) {
        std::size_t begin = json.find('{', at), end = endOfObject(json, begin);
        // When no brace follows, begin is npos and endOfObject() gives npos as well, without
        // reading. One record without an end discards all years, so that the text is kept whole
        // below and not in part.
        if (begin == std::string_view::npos || end == std::string_view::npos) {
            years.clear();
            break;
        }
        // Eight characters are enough for the number, and atoi stops at the closing quote:
        // 196":{"a gives 196. If a year occurs twice, the first record stays.
        years.emplace(std::atoi(std::string(json.substr(at + 1, 8)).c_str()),
                      json.substr(begin, end - begin));
        at = end;
    }
    // Text from which no year could be cut, "{}" too, is kept as it came, and text() gives it back
    // unchanged.
    if (years.empty()) unread = json;
}
std::string CityYears::text() const {
    if (years.empty()) return unread;
    std::string all;
    std::size_t length = 0;
    // The 12 covers what surrounds a record: comma or brace, two quotes and the colon make 4,
    // which leaves 8 for the year. It only spares the string from growing in steps.
    for (auto& [year, record] : years) length += record.text().size() + 12;
    all.reserve(length);
    for (auto& [year, record] : years)
        ((all += all.empty() ? "{\"" : ",\"") += std::to_string(year) + "\":") += record.text();
    return all + "}";
}
// nullptr means that the year has no record, so callers have to test for it.
const CityYear* CityYears::of(int year) const {
    auto found = years.find(year);
    return found == years.end() ? nullptr : &found->second.look();
}

// Text that isn't an object is kept whole in others instead of being dropped.
StoryOpening::StoryOpening(std::string_view json) {
    Json all = decodeJSON(json);
    if (!all.is_object()) {
        others = json;
        return;
    }
    // Set only when the text has it, so a level of 0 stays distinct from none.
    if (all.contains("ai_level")) ai_level = jsonInt(all, "ai_level");
    Json marks = take(all, "position_mark"), numbers = take(all, "used_ids");
    all.erase("ai_level");
    // Reads one list of marks into the list of ids of its kind. A missing list adds nothing, and
    // entries that aren't strings are passed over.
    auto read = [&](const char* name, auto& list) {
        if (auto found = marks.find(name); found != marks.end() && found->is_array())
            for (auto& id : *found)
                if (id.is_string())
                    list.add(
                        typename std::decay_t<decltype(list)>::value_type(id.get_ref<const std::string&>()));
    };
    if (marks.is_object()) read("city", markedCities), read("army", markedArmies), read("hero", markedHeroes);
    if (numbers.is_object())
        for (auto& [letters, n] : numbers.items()) used[letters] = jsonInt(numbers, letters.c_str());
    others = rest(all);
}
std::string StoryOpening::text() const {
    Json all = decodeJSON(others);
    // others is also empty when there was no unknown member to keep; then a new object is begun.
    if (!all.is_object()) {
        if (!others.empty() && !ai_level && used.empty()) return others;
        all = Json::object();
    }
    if (ai_level) all["ai_level"] = *ai_level;
    auto write = [&](const char* name, auto& list) {
        // The first id creates position_mark and its list, so empty lists leave no trace. With
        // ai_level 2 and one marked city the object has just ai_level and position_mark, the
        // latter with a city list of one.
        for (auto id : list) all["position_mark"][name].push_back(id.text());
    };
    write("city", markedCities), write("army", markedArmies), write("hero", markedHeroes);
    for (auto& [letters, n] : used) all["used_ids"][letters] = n;
    // With nothing to keep the text is "", not "{}".
    return all.empty() ? "" : encodeJSON(all);
}
