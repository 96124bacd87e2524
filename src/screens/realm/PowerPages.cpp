#include "data/Lookup.h"
#include "model/army/Army.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include "screens/realm/BookWin.h"
#include "screens/realm/Lead.h"

/// What stands behind the figures of a power: its armiesOf, its peopleOf, its men.

static std::function<void()> toPlace(const City& place) {
    return [id = place.CityID] {
        if (City* city = getCity(id)) showPlace(*city);
    };
}
static std::function<void()> toArmy(const Army& army) {
    return [id = army.ArmyID] {
        if (Army* one = getArmy(id)) showArmy(*one);
    };
}

static std::vector<BookLine> armiesOf(const Influence& power) {
    std::vector<BookLine> all;
    for (Army* army : power.getArmyList())
        all.push_back({{army->Name, army->getArmyType(), army->Leader() ? army->Leader()->getFullName() : "",
                        army->isOut ? "在外" : army->getPositionName(), army->Morale, army->getHurtSoldier(),
                        army->isOfPeople() ? 0 : army->getArmyCount()},
                       toArmy(*army)});
    return all;
}
static std::vector<BookLine> peopleOf(const Influence& power) {
    std::vector<BookLine> all;
    for (City* place : power.getCityList())
        if (place->People > 0)
            all.push_back({{place->Name, place->getCityLookName(), place->People}, toPlace(*place)});
    return all;
}
static std::vector<BookLine> menOf(const Influence& power) {
    std::vector<BookLine> all;
    for (City* place : power.getCityList())
        if (place->ArmyCount > 0)
            all.push_back({{place->Name, place->getCityLookName(), place->ArmyCount}, toPlace(*place)});
    for (Army* army : power.getArmyList())
        if (!army->isOfPeople())
            all.push_back({{army->Name, army->getArmyType(), army->getArmyCount()}, toArmy(*army)});
    return all;
}

static const bool entersPower = enterBooks(
    {{"InfluenceAllArmyListWin",
      "政权部队",
      {"部队", "类型", "主帅", "所在", "士气", "伤员", "兵力"},
      "人",
      armiesOf,
      "还没有部队。在据点的“军事战略”里点“管理部队”，从驻军中组建一支。"},
     {"InfluencePeopleDetailWin", "各地人口", {"据点", "类型", "人口"}, "人", peopleOf, "没有属地。"},
     {"InfluenceArmyCountDetailWin",
      "各处兵力",
      {"据点与部队", "类型", "兵力"},
      "人",
      menOf,
      "没有驻军，也没有部队。"}});
