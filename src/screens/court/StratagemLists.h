#pragma once
#include "core/Id.h"
#include "kit/HeroColumns.h"

/// The pickers of the court: who carries an order out, where it goes, which army it is about. They offer the
/// records that they are given, the best for the order first.
///     chooseOfficial(order.officials(), order.official, "智谋 学识",
///                    {"预计增加", [order](const Hero& hero) { … }}, whileOpen([this](HeroId id) { … }));
template <class T> struct Achieved { ///< what each of them would bring
    std::string caption;
    std::function<Cell(const T&)> cell;
};
/// Of the one who is chosen: the first caption says what he is there for, so that nobody takes him for the
/// order's victim.
std::vector<Column<Hero>> officialColumns(const std::string& figures, const char* role = "执行官员");
void chooseOfficial(const std::vector<Hero*>& offered, HeroId chosen, const std::string& figures,
                    const Achieved<Hero>& achieved, std::function<void(HeroId)> then);
/// With `figures` the list shows these instead of people, land and garrison.
void choosePlace(const std::vector<City*>& offered, CityId chosen, const Achieved<City>& achieved,
                 std::function<void(CityId)> then, const std::vector<Column<City>>& figures = {});
void chooseArmy(const std::vector<Army*>& offered, ArmyId chosen, const Achieved<Army>& achieved,
                std::function<void(ArmyId)> then);
/// Goods of foreign places: first whose, then which.
void chooseGoods(const std::vector<Speciality*>& offered, SpecialityId chosen,
                 const Achieved<Speciality>& achieved, std::function<void(SpecialityId)> then);
