#include "screens/court/StratagemLists.h"
#include "data/Lookup.h"
#include "kit/Choose.h"
#include "kit/GoodsTable.h"
#include "model/army/Army.h"
#include "model/city/City.h"
#include "model/goods/Speciality.h"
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

std::vector<Column<Hero>> officialColumns(const std::string& figures, const char* role) {
    auto all = heroColumns(figures);
    all.front().title = role;
    return all;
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

void chooseGoods(const std::vector<Speciality*>& offered, SpecialityId chosen,
                 const Achieved<Speciality>& achieved, std::function<void(SpecialityId)> then) {
    std::vector<std::pair<InfluenceId, std::vector<SpecialityId>>> owners; // who has none comes last
    for (const Speciality* goods : offered) {
        const InfluenceId owner = getCity(goods->CityID)->InfluenceID;
        auto found = std::ranges::find(owners, owner, &decltype(owners)::value_type::first);
        if (found == owners.end()) found = owners.insert(owner ? owners.begin() : owners.end(), {owner, {}});
        found->second.push_back(goods->SpecialityID);
    }
    int now = -1;
    std::vector<Option> options;
    for (auto& [owner, goods] : owners) {
        if (std::ranges::count(goods, chosen)) now = int(options.size());
        const Influence* power = getInfluence(owner);
        options.emplace_back(power ? power->InfluenceName : "无主", std::to_string(goods.size()) + "处货物");
    }
    chooseOne("选择势力", options, now, [=](int i) {
        if (i < 0) return;
        std::vector<Speciality*> all;
        for (SpecialityId id : owners[std::size_t(i)].second) all.push_back(getSpeciality(id));
        const Column<Speciality> place{"产地", 220,
                                       [](const Speciality&goods) {
                                           const City* city = getCity(goods.CityID);
                                           return city ? city->Name : std::string();
                                       }},
            price{"售价", 140, [](const Speciality&goods) { return goods.Sell; }, nullptr, true};
        choose("选择物资", columnsOf(goodsNameColumn(), achieved, {place, goodsStockColumn(), price}), all,
               getSpeciality(chosen), &Speciality::SpecialityID, then);
    });
}
