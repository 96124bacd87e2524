#include "data/Lookup.h"
#include "kit/Figures.h"
#include "kit/HoldingColumns.h"
#include "kit/Pickers.h"
#include "kit/Portrait.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include "core/Text.h"

/// "监察": what one person owns, place by place, and how much of the state's money sticks to his hands.
struct InfluenceHeroPropertyWin : Window {
    explicit InfluenceHeroPropertyWin(HeroId person);
    void refresh() override;
    const HeroId person;
};
/// "资产信息": who owns land, money, houses, household and servants in a place.
struct CityHeroPropertyWin : Window {
    explicit CityHeroPropertyWin(CityId city);
    void refresh() override;
    const CityId city;
};
template <> const bool entered<InfluenceHeroPropertyWin> = enterWindow<InfluenceHeroPropertyWin, HeroId>();
template <>
const bool entered<CityHeroPropertyWin> = enterWindow<CityHeroPropertyWin, CityId>({"资产信息", nullptr,
                                                                                    windows::Places::All});

InfluenceHeroPropertyWin::InfluenceHeroPropertyWin(HeroId id)
    : Window("InfluenceHeroPropertyWin"), person(id) {
    auto& list = part<SortedList>("mList");
    list.setColumns(holdingColumns(HoldingsBy::Place));
    list.sortBy(1);
}

void InfluenceHeroPropertyWin::refresh() {
    const Hero* hero = getHero(person);
    if (!hero) return close();
    setText("mPanel", hero->getFullName() + " · 监察");
    part<Portrait>("mIcon").show(hero);
    const double corruption = hero->getHeroCorruptedValue();
    showFigures(part<stage::Box>("mFigures"),
                {{"境内家产总值", doNumber(hero->getAllProperty2Influence(hero->InfluenceID), 2, "两")},
                 {"月俸", doNumber(hero->getTotalIncome(), 2, "两")},
                 {"贪腐", doNumber(corruption), "", corruption < 15, corruption, 100}},
                3);
    setText("txtVerdict", corruption < 5    ? "为官清廉，两袖清风。"
                          : corruption < 15 ? "偶有小利，尚不伤大体。"
                          : corruption < 24 ? "手脚不净，经手的钱财要留心。"
                                            : "贪墨成性，国库的钱多半入了他的私囊。");
    part<SortedList>("mList").setRows(holdingsOf(*hero));
}

CityHeroPropertyWin::CityHeroPropertyWin(CityId id) : Window("CityHeroPropertyWin"), city(id) {
    auto& list = part<SortedList>("mList");
    list.setColumns(holdingColumns(HoldingsBy::Owner));
    list.sortBy(1);
    list.onRow<HoldingLine>([&list](HoldingLine& line) {
        std::vector<Hero*> owners;
        for (const HoldingLine* one : list.shown<HoldingLine>())
            if (Hero* owner = getHero(one->owner)) owners.push_back(owner);
        if (const Hero* owner = getHero(line.owner)) openHeroProfile(owners, *owner);
    });
}

void CityHeroPropertyWin::refresh() {
    const City* place = getCity(city);
    if (!place) return close();
    setText("mPanel", place->Name + " · 资产信息");
    part<SortedList>("mList").setRows(holdingsIn(city));
}
