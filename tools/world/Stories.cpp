#include "Story.h"
#include "core/Json.h"
#include <algorithm>
#include <nlohmann/json.hpp>

CityFields* Story::place(CityId id) {
    auto found = std::ranges::find(places, id, &CityFields::CityID);
    return found == places.end() ? nullptr : &*found;
}
CityFields* Story::placeNamed(const std::string& name) {
    auto found = placeNames.find(name);
    return found == placeNames.end() ? nullptr : place(found->second);
}
HeroFields* Story::person(HeroId id) {
    auto found = std::ranges::find(persons, id, &HeroFields::HeroID);
    return found == persons.end() ? nullptr : &*found;
}
InfluenceFields* Story::power(InfluenceId id) {
    auto found = std::ranges::find(powers, id, &InfluenceFields::InfluenceID);
    return found == powers.end() ? nullptr : &*found;
}
InfluenceFields* Story::powerOf(HeroId ruler) {
    if (!ruler) return nullptr;
    auto found = std::ranges::find(powers, ruler, &InfluenceFields::LeaderID);
    return found == powers.end() ? nullptr : &*found;
}

int roundOf(int year, int month, int part) { return year * 36 + (month - 1) * 3 + part - 1; }
int roundOf(const Sheet::Row& row, std::string_view column) {
    auto parts = split(row[column], '.');
    int date[3] = {0, 1, 1};
    if (parts.empty() || parts.size() > 3) return row.wrong(column, "a date is year.month.part"), 0;
    for (std::size_t i = 0; i < parts.size(); ++i) date[i] = std::atoi(parts[i].c_str());
    if (!date[0] || date[1] < 1 || date[1] > 12 || date[2] < 1 || date[2] > 3)
        row.wrong(column, "no such date");
    return roundOf(date[0], date[1], date[2]);
}

static void readPowers(Story& story, const Texts& texts) {
    Sheet sheet(texts.folder / "stories" / story.code / "influence.tsv", texts.problems);
    sheet.expect(tableOf<Influence>());
    for (auto& line : sheet) {
        InfluenceFields& power = story.powers.emplace_back();
        power.isShow = 1, power.FoodPrice = 5;
        line.fill(power, tableOf<Influence>());
    }
    Sheet bonds(texts.folder / "stories" / story.code / "influence_league.tsv", texts.problems);
    bonds.expect(tableOf<LeagueRow>(), {"Why"});
    for (auto& line : bonds) {
        LeagueRow& bond = story.leagues.emplace_back();
        line.fill(bond, tableOf<LeagueRow>());
        bond.ID = bond.InfluenceID1.text() + bond.InfluenceID2.text();
    }
}

static std::vector<Story> readStories(const Texts& texts) {
    std::vector<Story> stories;
    Sheet sheet(texts.folder / "stories" / "stories.tsv", texts.problems);
    sheet.expect({"ID", "StoryName", "Type", "Number", "DatabasePath", "BaseInfoPath", "BackgroundPath",
                  "StoryMusic"});
    for (auto& line : sheet) {
        Sheet settings(texts.folder / "stories" / line.id() / "config.tsv", texts.problems);
        if (settings.empty()) continue; // announced, not written yet
        Story& story = stories.emplace_back();
        story.code = line.id(), story.type = line.number("Type");
        story.databasePath = line["DatabasePath"], story.rulesPath = line["BaseInfoPath"];
        ConfigRow& config = story.config;
        config.ID = story.code, config.StoryName = line["StoryName"], config.BaseInfoPath = story.rulesPath;
        Json opening = Json::object();
        for (auto& setting : settings) {
            const std::string &key = setting["Key"], &value = setting["Value"];
            if (key == "ai_level") opening[key] = setting.number("Value");
            else if (key == "position_mark") opening[key] = decodeJSON(value);
            else if (key == "Opens" || key == "Tiles" || key == "Persons" || key == "Joins")
                story.settings[key] = value;
            else {
                auto& columns = tableOf<ConfigRow>().columns;
                auto column = std::ranges::find(columns, key, &StoredColumn::name);
                if (column == columns.end()) setting.wrong("Key", "no such setting");
                else column->set(&config, Value(value));
            }
        }
        config.StoryOpenning = StoryOpening(encodeJSON(opening));
        story.icons = readPortraitParts(texts);
        readPowers(story, texts);
    }
    return stories;
}

/// A table with a misspelt name, or one that a story can't have, would change nothing and say nothing.
static void findUnread(const std::filesystem::path& folder, Problems& problems) {
    for (auto& entry : std::filesystem::directory_iterator(folder))
        if (entry.path().extension() == ".tsv" && !problems.read.contains(entry.path()))
            problems.push_back((folder.filename() / entry.path().filename()).string() +
                               ": nobody reads this table");
}

std::vector<Story> makeStories(const Texts& texts) {
    Rules shared = readRules(texts);
    auto stories = readStories(texts);
    for (auto& story : stories) {
        story.rules = shared;
        readOwnRules(story, texts);
        addPlaces(story, texts);
        addPersons(story, texts);
        addOthers(story, texts);
        checkPeople(story, texts);
        findUnread(texts.folder / "stories" / story.code, texts.problems);
    }
    for (auto folder : {"rules", "places", "people"}) findUnread(texts.folder / folder, texts.problems);
    return stories;
}
