#include "kit/PowerColumns.h"
#include "kit/Flags.h"
#include "model/influence/Influence.h"

std::vector<Column<Influence>> powerColumns() {
    return {{"", 70,
             [](const Influence& power) {
                 return Cell([&power](stage::Box& place) { addSeal(place, &power, power.FlagName); });
             }},
            {"国家", 0, [](const Influence& power) { return power.InfluenceName; }},
            {"兵力", 170, [](const Influence& power) { return power.getArmyCount(); }, nullptr, true},
            {"据点", 130, [](const Influence& power) { return power.getAllCityCount(); }, nullptr, true}};
}

std::vector<Column<Condition>> conditionColumns(int width) {
    return {{"条件", double(width), [](const Condition& one) { return one.caption; }},
            {"现状", 0, [](const Condition& one) { return one.text; }},
            {"", 160, [](const Condition& one) {
                 Cell cell(one.met ? "已备" : "未备");
                 cell.color = one.met ? "jade" : "seal";
                 return cell;
             }}};
}
