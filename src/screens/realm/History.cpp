#include "screens/realm/History.h"
#include "core/Json.h"
#include "core/Text.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "model/city/City.h"
#include "model/influence/Influence.h"
#include <algorithm>
#include <nlohmann/json.hpp>

bool Territory::isSamePower(const Territory& other) const {
    return id.empty() || other.id.empty() ? name == other.name || color == other.color : id == other.id;
}

static std::vector<Territory> territoriesOf(const ThumbVicissitudeRow& leaf) {
    std::vector<Territory> all;
    const Json powers = decodeJSON(leaf.Content);
    if (!powers.is_array()) return all;
    for (const Json& power : powers) {
        Territory land{jsonText(power, "InfluenceName"), jsonText(power, "Color"),
                       split(jsonText(power, "Citys"), ',')};
        land.places = int(land.parts.size());
        land.id = jsonText(power, "InfluenceID");
        for (auto& area : split(jsonText(power, "Areas"), ',')) land.parts.push_back(area);
        all.push_back(std::move(land));
    }
    return all;
}

static std::vector<Territory> territoriesNow() {
    std::vector<Territory> all;
    for (const Influence* power : story().getInfluenceList()) {
        Territory land{power->InfluenceName, power->Color, {}};
        for (const City* place : power->getCityList()) land.parts.push_back(place->CityID.text());
        land.places = int(land.parts.size());
        land.id = power->InfluenceID.text();
        for (AreaId area : power->getWholeArea()) land.parts.push_back(area.text());
        all.push_back(std::move(land));
    }
    return all;
}

std::vector<HistoryLeaf> historyLeaves() {
    std::vector<HistoryLeaf> leaves;
    for (auto& leaf : story().getThumbVicissitudeList())
        leaves.push_back({leaf.GameRounds, territoriesOf(leaf)});
    std::ranges::stable_sort(leaves, {}, &HistoryLeaf::from); // a loaded game holds the newest first
    leaves.push_back({story().nGameRounds, territoriesNow()});
    return leaves;
}

std::string HistoryPage::date() const { return "公元" + getYearAndMonth2String(rounds); }

static HistoryPage::Person personOf(const Json& page, const std::string& who) {
    return {jsonText(page, (who + "_name").c_str()), jsonText(page, (who + "_icon").c_str())};
}
static HistoryPage::Side sideOf(const Json& page, const std::string& who, bool conquest) {
    HistoryPage::Side side{jsonText(page, (who + "_name").c_str())};
    if (auto color = page.find(who + "_color"); color != page.end() && color->is_string())
        side.color = color->get<std::string>();
    // A conquest keeps only the face of its rulers; powers mostly bear their names.
    side.ruler = conquest ? HistoryPage::Person{side.name, jsonText(page, (who + "_icon").c_str())}
                          : personOf(page, who + "_leader");
    return side;
}

std::optional<HistoryPage> readPage(const DevelopmentRow& row) {
    const Json kept = decodeJSON(row.Content);
    if (!kept.is_object() || jsonText(kept, "city").empty()) return {};
    HistoryPage page;
    page.rounds = row.GameRounds;
    page.conquered = jsonInt(kept, "type") == 1;
    page.place = jsonText(kept, "city"), page.placeName = jsonText(kept, "city_name");
    if (auto realm = kept.find("citys"); realm != kept.end() && realm->is_object())
        for (auto& [id, power] : realm->items()) {
            Territory land{jsonText(power, "influence_name"), jsonText(power, "color")};
            if (!power.is_object() || (id != "empty" && !power.contains("color"))) continue;
            for (const char* kind : {"citys", "areas"})
                if (auto list = power.find(kind); list != power.end() && list->is_array())
                    for (const Json& part : *list)
                        if (part.is_string() && part != page.place) land.parts.push_back(part);
            page.realm.push_back(std::move(land));
        }
    page.before = sideOf(kept, page.conquered ? "defense_influence" : "influence", page.conquered);
    page.after = sideOf(kept, page.conquered ? "attack_influence" : "target_influence", page.conquered);
    page.leader = personOf(kept, "army_leader"), page.lieutenant = personOf(kept, "army_lieutenant");
    page.counsellor = personOf(kept, "army_counsellor"), page.governor = personOf(kept, "city_leader");
    return page;
}

std::vector<HistoryMonth> historyMonths() {
    std::vector<HistoryMonth> months;
    for (const DevelopmentRow& row : story().getInfluenceDevelopment()) {
        auto page = readPage(row);
        if (!page) continue;
        const int key = row.GameRounds / 36 * 36 + row.GameRounds % 36 / 3;
        auto month = std::ranges::find(months, key, &HistoryMonth::key);
        if (month == months.end())
            month = months.insert(months.end(), {key, getYearAndMonth2String(row.GameRounds), {}});
        month->pages.push_back(std::move(*page));
    }
    std::ranges::stable_sort(months, {}, &HistoryMonth::key);
    return months;
}
