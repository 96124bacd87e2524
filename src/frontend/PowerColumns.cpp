#include "frontend/PowerColumns.h"
#include "core/Text.h"
#include "frontend/Neighbours.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"

using namespace stage;

std::vector<Column<Influence>> powerColumns(bool hard) {
    std::vector<Column<Influence>> columns = {
        {"", 90,
         [](const Influence& power) {
             return Cell([&power](Box& place) { place.add<Plate>(power.FlagName, "seal"); });
         }},
        {"国家", 0, [](const Influence& power) { return power.InfluenceName; }},
        {"兵力", 170,
         [](const Influence& power) {
             Cell cell(doNumber(power.getArmyCount()), power.getArmyCount());
             cell.right = true;
             return cell;
         },
         nullptr, true},
        {"据点", 130, [](const Influence& power) { return power.getAllCityCount(); }}};
    if (hard)
        columns.push_back({"难易", 210, [](const Influence& power) {
                               Neighbours around(power);
                               return Cell(around.stars(), around.hardness);
                           }});
    return columns;
}
