#include "Story.h"
#include <algorithm>
#include <charconv>
#include <set>

/// Lists of names are written many to a cell, parted by blanks; each becomes a row. Where two columns hold
/// lists, the shorter one begins again.
template <class Row> constexpr std::string_view namesInCells = "";
template <> constexpr std::string_view namesInCells<HeroFamilyNameRow> = "FamilyName";
template <> constexpr std::string_view namesInCells<HeroLastNameRow> = "LastName";
template <> constexpr std::string_view namesInCells<HeroName2Row> = "Name2 Name3";
template <> constexpr std::string_view namesInCells<HeroChildNameRow> = "Name";
template <> constexpr std::string_view namesInCells<ArmyNameRow> = "Name";
template <> constexpr std::string_view namesInCells<CityNameRow> = "Name";

static const StoredColumn* columnOf(const TableInfo& table, std::string_view name) {
    auto found = std::ranges::find(table.columns, name, &StoredColumn::name);
    return found == table.columns.end() ? nullptr : &*found;
}

/// The column by which others call a row; null where nobody does.
static const StoredColumn* idOf(const TableInfo& table) {
    const StoredColumn* id = columnOf(table, *table.key ? table.key : "ID");
    return id && id->type == StoredColumn::Text ? id : nullptr;
}

/// The line's lists become a row each. Names that the same people had before (the same culture, sex, style)
/// give way to them.
template <class Row>
static void addNames(std::vector<Row>& rows, std::size_t& common, const Sheet::Row& line) {
    const TableInfo& table = tableOf<Row>();
    const std::vector<std::string> lists = split(std::string(namesInCells<Row>), ' ');
    Row record;
    line.fill(record, table);
    auto ofTheSame = [&](const Row& row) {
        return std::ranges::all_of(table.columns, [&](auto& column) {
            return column.name == std::string_view("ID") ||
                   std::ranges::find(lists, column.name) != lists.end() ||
                   column.get(&row).text() == column.get(&record).text();
        });
    };
    const auto end = rows.begin() + std::ptrdiff_t(common),
               kept = std::remove_if(rows.begin(), end, ofTheSame);
    common = std::size_t(kept - rows.begin());
    rows.erase(kept, end);
    std::vector<std::vector<std::string>> cells;
    std::size_t count = 0;
    for (auto& column : lists) count = std::max(count, cells.emplace_back(split(line[column], ' ')).size());
    for (std::size_t i = 0; i < count; ++i) {
        for (std::size_t c = 0; c < cells.size(); ++c)
            if (!cells[c].empty())
                columnOf(table, lists[c])->set(&record, Value(cells[c][i % cells[c].size()]));
        rows.push_back(record);
    }
}

/// What `rows` holds already is common to all stories: a line with the id of such a row changes what its
/// cells name, all others are added.
template <class Row>
static void readTable(std::vector<Row>& rows, const std::filesystem::path& folder, const Texts& texts) {
    const TableInfo& table = tableOf<Row>();
    std::string_view name = table.name;
    Sheet sheet(folder / (std::string(name) + ".tsv"), texts.problems);
    if (name == "city_speciality_icon")
        sheet.expect(table, {"Buy", "Sell", "Capacity", "Upgrade", "Favoured", "Introduction"});
    else sheet.expect(table);
    const StoredColumn* id = idOf(table);
    std::size_t common = rows.size();
    for (auto& line : sheet) {
        if constexpr (!namesInCells<Row>.empty()) {
            addNames(rows, common, line);
            continue;
        }
        Row* known = nullptr;
        for (std::size_t i = 0; id && i < common && !known; ++i)
            if (id->get(&rows[i]).text() == line[id->name]) known = &rows[i];
        line.fill(known ? *known : rows.emplace_back(), table);
        // Who misspells a common row names little of it.
        for (auto& column : table.columns)
            if (id && common && !known && column.type == StoredColumn::Text && !line.has(column.name) &&
                std::all_of(rows.begin(), rows.begin() + std::ptrdiff_t(common),
                            [&](const Row& row) { return !column.get(&row).text().empty(); }))
                line.wrong(column.name, "a new row needs it, and no common one has this id");
    }
    if constexpr (requires(Row row) { requires std::same_as<decltype(row.ID), int>; })
        if (!sheet.empty())
            for (std::size_t i = 0; i < rows.size(); ++i) rows[i].ID = int(i) + 1;
}

/// Pictures are named after what they show, so the tables need not repeat it. A name without a folder is a
/// file of its column's folder.
static void namePictures(Rules& rules) {
    auto name = [](std::string& path, const std::string& otherwise, const std::string& folder,
                   const char* suffix) {
        if (path.empty()) path = otherwise;
        if (!path.empty() && path.find('/') == std::string::npos)
            path = "story/Roziz_IzaVav/" + folder + path + suffix;
    };
    for (auto& row : rules.tCitySpecialityIcon) name(row.IconPath, row.Name, "images/speciality/", ".png");
    for (auto& row : rules.tCityLook) name(row.IconPath, "look-" + row.ID.text(), "swfs/city/", ".movie");
    for (auto& row : rules.tCityBuilding) name(row.ViewPath, row.ID.text(), "swfs/city/", ".movie");
    for (auto& row : rules.tHeroSoloImage) name(row.SoloPath, row.ID.text(), "images/army/", ".png");
    for (auto& row : rules.tArmySkill) {
        if (row.SkillVoice.empty()) row.SkillVoice = row.TargetMovie.empty() ? "strike" : row.TargetMovie;
        if (row.SkillVoice.find('/') == std::string::npos)
            row.SkillVoice = "asset/music/skill-" + row.SkillVoice + ".ogg";
        name(row.AttackMovie, row.ID.text(), "swfs/skill/", ".movie");
        name(row.TargetMovie, "strike", "swfs/skill/hit-", ".movie");
    }
    for (auto& row : rules.tEventsInside) {
        for (auto* images : {&row.EventImage, &row.RoleImage}) // one for all ten cultures
            if (images->items.size() == 1) images->items.resize(10, images->items.front());
        for (auto& image : row.EventImage.items) name(image, "", "images/events/", ".jpg");
        for (auto& image : row.RoleImage.items) name(image, "", "images/role/", ".jpg");
    }
}

/// "{1-24}" in a path stands for a row for each number.
static std::vector<std::string> numbered(const std::string& path) {
    auto open = path.find('{'), dash = path.find('-', open), close = path.find('}', open);
    if (open == std::string::npos || close == std::string::npos) return {path};
    int from = 0, to = 0;
    std::from_chars(path.data() + open + 1, path.data() + dash, from);
    std::from_chars(path.data() + dash + 1, path.data() + close, to);
    std::vector<std::string> all;
    for (int n = from; n <= to; ++n)
        all.push_back(path.substr(0, open) + std::to_string(n) + path.substr(close + 1));
    return all;
}

std::vector<HeroIconRow> readPortraitParts(const Texts& texts) {
    std::vector<HeroIconRow> parts;
    Sheet sheet(texts.folder / "faces" / "hero_icon.tsv", texts.problems);
    sheet.expect(tableOf<HeroIconRow>());
    for (auto& line : sheet)
        for (auto& sex : line.list("Sex"))
            for (auto& type : line.list("Type"))
                for (auto& culture : line.list("CultureID"))
                    for (auto& path : numbered(line["ThumbPath"])) {
                        HeroIconRow& part = parts.emplace_back();
                        part.ID = std::to_string(parts.size());
                        part.Sex = sex, part.Type = type, part.CultureID = CultureId(culture);
                        part.IconPath = line["IconPath"], part.PhotoPath = line["PhotoPath"];
                        part.ThumbPath = "{\"type\":0,\"path\":\"" + path + "\"}";
                    }
    return parts;
}

void readOwnRules(Story& story, const Texts& texts) {
    // These have columns of their own, and others read them.
    static const std::set<std::string_view> told = {"hero_event", "attack_event", "hero_family", "view",
                                                    "city_speciality_icon"};
    story.rules.each([&]<class Row>(std::vector<Row>& rows) {
        if (!told.contains(tableOf<Row>().name))
            readTable(rows, texts.folder / "stories" / story.code, texts);
    });
    namePictures(story.rules);
}

Rules readRules(const Texts& texts) {
    Rules rules;
    for (auto folder : {"rules", "faces", "places"})
        rules.each([&](auto& rows) {
            if (rows.empty()) readTable(rows, texts.folder / folder, texts);
        });
    namePictures(rules);
    Sheet gallery(texts.folder / "faces" / "hero_icon.tsv", texts.problems);
    for (auto& line : gallery)
        for (auto& path : numbered(line["ThumbPath"])) {
            std::string name = path.substr(path.rfind('/') + 1);
            int number = int(rules.tHeroIconPath.size()) + 1;
            rules.tHeroIconPath.push_back({number, path, line["IconPath"], line["PhotoPath"], name});
        }
    return rules;
}
