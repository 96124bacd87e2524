#include "kit/CityColumns.h"
#include "core/Text.h"
#include "data/Lookup.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include <algorithm>

static const struct {
    const char* caption;
    double width;
    Cell (*cell)(const City&);
    bool number = true;
    bool secret = false; ///< told of our own places only
} columns[] = {
    {"名称", 0, [](const City& c) { return Cell(c.Name); }, false},
    {"州", 150, [](const City& c) { return Cell(c.getCityArea()).sortedBy(c.AreaID.text()); }, false},
    {"类型", 150, [](const City& c) { return Cell(c.getCityLookName()).sortedBy(c.LookID.text()); }, false},
    {"政权", 160,
     [](const City& c) {
         const Influence* owner = c.getInfluence();
         return Cell(owner ? owner->InfluenceName : "").sortedBy(c.InfluenceID.text());
     },
     false},
    {"太守", 160,
     [](const City& c) {
         return Cell(c.Leader() ? c.Leader()->getFullName() : "").sortedBy(c.LeaderID.text());
     },
     false},
    {"人口", 170, [](const City& c) { return Cell(c.People); }},
    {"兵役", 150, [](const City& c) { return Cell(c.NormalSoldier); }, true, true},
    {"驻军", 150, [](const City& c) { return Cell(c.getArmyCount()); }, true, true}, // as in its panel
    {"部队", 120, [](const City& c) { return Cell(int(c.getCityArmyList().size())); }, true, true},
    {"官员", 120, [](const City& c) { return Cell(int(c.getCityOffical().size())); }, true, true},
    {"规模", 130, [](const City& c) { return Cell(c.getLevelName()).sortedBy(c.LevelID.text()); }, false,
     true},
    {"综合实力", 190, [](const City& c) { return Cell(c.getCityPower()); }, true, true}};

std::vector<Column<City>> cityColumns(const std::string& captions) {
    std::vector<Column<City>> all;
    for (const std::string& caption : split(captions, ' ')) {
        auto column = std::ranges::find(columns, caption, [](auto& one) { return std::string(one.caption); });
        if (column == std::end(columns)) stage::stopProgram("lists of places know no column " + caption);
        auto cell = [column](const City& city) {
            Cell shown = column->cell(city);
            if (column->secret && !city.isOfOurHouse()) shown.text = "......", shown.color = "faint";
            return shown;
        };
        all.push_back({caption, column->width, cell, nullptr, column->number});
    }
    return all;
}
