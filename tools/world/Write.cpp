/*
 * Writes what the stories hold into the databases that the game opens: two for each story, then
 * the catalogue, the officers' editor and the configuration that all share. Each draft gets its
 * tables first and is finished after the last of them. The catalogue combines the stories in
 * memory with their rows in stories.tsv, and the gallery of faces is gathered from the persons of
 * all stories.
 */
#include "Database.h"
#include "Story.h"
#include "core/DataFolder.h"
#include "data/GameConfig.h"
#include "data/GamePackage.h"
#include "data/StoryCatalogue.h"
#include "data/rules/RuleColumn.h"
#include <fstream>
#include <set>

static void writeGame(const Story& story, const std::filesystem::path& file) {
    DatabaseDraft out(file);
    out.table(tableOf<ConfigRow>(), std::vector{story.config});
    out.table(tableOf<Hero>(), story.persons);
    // Tables given an empty vector here and below are those for which a Story holds no rows.
    out.table<HeroHistoryRow>(std::vector<HeroHistoryRow>());
    out.table<HeroIconRow>(story.icons);
    out.table<HeroMarryRow>(story.marriages);
    out.table(tableOf<City>(), story.places);
    out.table(tableOf<Speciality>(), story.goods);
    out.table(tableOf<Army>(), story.armies);
    out.table(tableOf<Influence>(), story.powers);
    out.table<LeagueRow>(story.leagues);
    out.table(tableOf<Item>(), story.items);
    out.table(tableOf<TradeCountry>(), story.countries);
    out.table<TradeRecordRow>(std::vector<TradeRecordRow>());
    out.table(tableOf<Action>(), story.actions);
    out.table<StatisticsRow>(std::vector<StatisticsRow>());
    out.table<AchievementRow>(std::vector<AchievementRow>());
    out.table<ThumbVicissitudeRow>(std::vector<ThumbVicissitudeRow>());
    out.table<InformationVicissitudeRow>(story.chronicle);
    out.table<CityDataRow>(std::vector<CityDataRow>());
    out.table<MapTileRow>(story.tiles);
    out.table<DevelopmentRow>(std::vector<DevelopmentRow>());
    out.finish();
}

void write(const Story& story, const std::filesystem::path& game) {
    writeGame(story, game / "data" / story.databasePath);
    DatabaseDraft out(game / "data" / story.rulesPath);
    // The story is const, so each works on a copy. The row type comes from the container that it
    // hands over, which picks the table without a list of names here.
    Rules rules = story.rules;
    rules.each(
        [&](auto& rows) { out.table<typename std::remove_cvref_t<decltype(rows)>::value_type>(rows); });
    out.finish();
    for (auto& [path, text] : story.notes) {
        // Paths of notes start at the game's folder, not at data/; an ofstream makes no folders,
        // so they come first.
        std::filesystem::create_directories((game / path).parent_path());
        std::ofstream(game / path) << text;
    }
}

/// The gallery of faces for officers of the player's own: everybody's of all the stories, each a whole
/// picture.
static std::vector<HeroIconRow> faces(const std::vector<Story>& stories) {
    std::vector<HeroIconRow> all;
    std::set<std::string> known;
    for (auto& story : stories)
        for (auto& person : story.persons) {
            const std::string& portrait = person.ThumbPath;
            // From the first '[' to the last ']': "a[b]c" yields "b". Without a '[' npos + 1 wraps
            // to 0 and the part starts at the beginning.
            const auto from = portrait.find('[') + 1, to = portrait.rfind(']');
            // Sameness is judged by the whole path, not by the part in brackets; the first person
            // with a portrait lends it sex and culture.
            if (to == portrait.npos || !known.insert(portrait).second) continue;
            HeroIconRow& face = all.emplace_back();
            // The new row is already counted, so the first face gets "0001" and the twelfth
            // "0012"; four digits keep text order up to 9999.
            face.ID = std::to_string(10000 + all.size()).substr(1); // ids are sorted as texts
            face.ThumbPath = portrait.substr(from, to - from);
            face.Sex = person.Sex, face.CultureID = person.CultureID;
        }
    return all;
}

/// The list of stories and the empty databases of the officers' editor. The game copies them from `edit/`
/// into its data folder and compares them with the ones below `data/`, so both are written. Beside the latter
/// lies the template of the old configuration.
void writeCatalogue(const std::vector<Story>& stories, const Texts& texts,
                    const std::filesystem::path& game) {
    std::vector<StoryRow> list;
    Sheet sheet(texts.folder / "stories" / "stories.tsv", texts.problems);
    for (auto& story : stories) {
        // Such a story stays out of the list, yet its persons still add to the faces.
        if (!story.type) continue;
        StoryRow& row = list.emplace_back();
        // A story with a type must have its row in the sheet, as the result of find is used at
        // once.
        auto& line = *sheet.find(story.code);
        line.fill(row, tableOf<StoryRow>());
        // Must follow fill, which sets the fields that are read and replaced here.
        row.GameCode = row.ID, row.DatabasePath = "data/" + row.DatabasePath;
        if (row.BackgroundPath.empty())
            row.BackgroundPath =
                std::string("story/Roziz_IzaVav/images/") + (row.Type == 3 ? "battle" : "cover") + ".jpg";
    }
    for (auto folder : {"edit", "data/sqlite/edit"}) {
        DatabaseDraft catalogue(game / folder / "story.sqlite"), officers(game / folder / "hero.sqlite");
        catalogue.table<StoryRow>(list);
        catalogue.finish();
        officers.table(tableOf<Hero>(), std::vector<HeroFields>());
        officers.finish();
        DatabaseDraft icons(game / folder / "icon.sqlite"), packages(game / folder / "package.sqlite");
        icons.table<HeroIconRow>(faces(stories));
        icons.finish();
        packages.table<PackageRow>(std::vector<PackageRow>());
        packages.finish();
    }
    const std::filesystem::path config = game / "data" / datafolder::CONFIG;
    std::filesystem::remove(config); // made anew, so that its settings are this version's
    std::string why;
    // The exception ends the run in main before the stamp is written, so the next run starts over.
    if (!GameConfig::open(config, why)) throw std::runtime_error("config.sqlite: " + why);
}
