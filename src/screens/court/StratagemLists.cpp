#include "screens/court/StratagemLists.h"
#include "data/Lookup.h"
#include "kit/Choose.h"
#include "model/army/Army.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"

/// The name, what it would bring where the order can say that, then the rest.
template <class T>
static std::vector<Column<T>> columnsOf(const Column<T>& name, const Achieved<T>& achieved,
                                        std::vector<Column<T>> rest) {
    std::vector<Column<T>> all{name};
    if (achieved.cell)
        all.push_back({achieved.caption, 220,
                       [cell = achieved.cell](const T& record) {
                           Cell brings = cell(record);
                           brings.right = true;
                           return brings;
                       },
                       nullptr, true});
    all.insert(all.end(), rest.begin(), rest.end());
    return all;
}
template <class T, class Id, class Then>
static void choose(const char* title, const std::vector<Column<T>>& columns, const std::vector<T*>& offered,
                   T* chosen, Id id, Then then) {
    chooseFrom<T>(title, columns, offered, {chosen}, 1, [id, then](const std::vector<T*>& records) {
        then(records.empty() ? std::decay_t<decltype(records[0]->*id)>() : records[0]->*id);
    });
}

void chooseOfficial(const std::vector<Hero*>& offered, HeroId chosen, const std::string& figures,
                    const Achieved<Hero>& achieved, std::function<void(HeroId)> then) {
    auto rest = heroColumns(figures);
    rest.erase(rest.begin());
    choose("选择人物", columnsOf(heroNameColumn(), achieved, rest), offered, getHero(chosen), &Hero::HeroID,
           then);
}

void choosePlace(const std::vector<City*>& offered, CityId chosen, const Achieved<City>& achieved,
                 std::function<void(CityId)> then, const std::vector<Column<City>>& figures) {
    const Column<City> name{"名称", 0, [](const City&city) { return city.Name; }},
        owner{"政权", 200,
              [](const City&city) {
                  const Influence* power = city.getInfluence();
                  return power ? power->InfluenceName : std::string("无主");
              }},
        governor{
            "太守", 180,
            [](const City&city) { return city.Leader() ? city.Leader()->getFullName() : std::string(); }},
        people{"人口", 180, [](const City&city) { return city.People; }, nullptr, true},
        land{"耕地", 180, [](const City&city) { return city.Area; }, nullptr, true},
        garrison{"驻军", 160, [](const City&city) { return city.ArmyCount; }, nullptr, true};
    const bool foreign = !offered.empty() && !offered.front()->isOfPlayer();
    choose("选择地点",
           columnsOf(name, achieved,
                     !figures.empty() ? figures
                     : foreign        ? std::vector{owner, people, garrison}
                                      : std::vector{governor, people, land, garrison}),
           offered, getCity(chosen), &City::CityID, then);
}

void chooseArmy(const std::vector<Army*>& offered, ArmyId chosen, const Achieved<Army>& achieved,
                std::function<void(ArmyId)> then) {
    choose(
        "选择部队",
        columnsOf<Army>(
            {"名称", 0, [](const Army& army) { return army.Name; }}, achieved,
            {{"主帅", 200,
              [](const Army& army) { return army.Leader() ? army.Leader()->getFullName() : std::string(); }},
             {"兵力", 180, [](const Army& army) { return army.getArmyCount(); }, nullptr, true},
             {"经验", 180, [](const Army& army) { return army.Experience; }, nullptr, true}}),
        offered, getArmy(chosen), &Army::ArmyID, then);
}
