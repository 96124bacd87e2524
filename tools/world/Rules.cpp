#include "Story.h"
#include <algorithm>
#include <charconv>
#include <set>

/// Lists of names are written many to a cell, parted by blanks; each becomes a row. Where two columns hold
/// lists, the shorter one begins again.
static const std::pair<std::string_view, std::vector<std::string>> namesInCells[] = {
    {"hero_familyname", {"FamilyName"}}, {"hero_lastname", {"LastName"}}, {"hero_name2", {"Name2", "Name3"}},
    {"hero_child_name", {"Name"}},       {"army_name", {"Name"}},         {"city_name", {"Name"}}};

template <class Row>
static void setText(Row& record, const TableInfo& table, std::string_view column, const std::string& text) {
    for (auto& known : table.columns)
        if (column == known.name) known.set(&record, Value(text));
}

template <class Row>
static void readTable(std::vector<Row>& rows, const std::filesystem::path& folder, const Texts& texts) {
    const TableInfo& table = tableOf<Row>();
    std::string_view name = table.name;
    Sheet sheet(folder / (std::string(name) + ".tsv"), texts.problems);
    if (name == "city_speciality_icon")
        sheet.expect(table, {"Buy", "Sell", "Capacity", "Upgrade", "Favoured", "Introduction"});
    else sheet.expect(table);
    const std::vector<std::string>* lists = nullptr;
    for (auto& [listed, columns] : namesInCells)
        if (listed == name) lists = &columns;
    for (auto& line : sheet) {
        Row record;
        line.fill(record, table);
        if (!lists) {
            rows.push_back(std::move(record));
            continue;
        }
        std::vector<std::vector<std::string>> cells;
        std::size_t count = 0;
        for (auto& column : *lists)
            count = std::max(count, cells.emplace_back(split(line[column], ' ')).size());
        for (std::size_t i = 0; i < count; ++i) {
            for (std::size_t c = 0; c < cells.size(); ++c)
                if (!cells[c].empty()) setText(record, table, (*lists)[c], cells[c][i % cells[c].size()]);
            rows.push_back(record);
        }
    }
    // Rows that nobody refers to are numbered in their order.
    if constexpr (requires(Row row) { requires std::same_as<decltype(row.ID), int>; })
        for (std::size_t i = 0; i < rows.size(); ++i)
            if (!rows[i].ID) rows[i].ID = int(i) + 1;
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
    // These have no common rows, and columns of their own.
    static const std::set<std::string_view> told = {"hero_event", "attack_event", "hero_family", "view"};
    story.rules.each([&]<class Row>(std::vector<Row>& rows) {
        if (told.contains(tableOf<Row>().name)) return;
        std::vector<Row> own;
        readTable(own, texts.folder / "stories" / story.code, texts);
        for (Row& row : own) {
            if constexpr (requires { row.ID == std::string_view(); })
                if (auto common = std::ranges::find(rows, row.ID, &Row::ID); common != rows.end()) {
                    *common = std::move(row);
                    continue;
                }
            rows.push_back(std::move(row));
        }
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
