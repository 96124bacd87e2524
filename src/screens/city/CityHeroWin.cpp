#include "screens/city/CityHeroWin.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "kit/HeroColumns.h"
#include "kit/Pickers.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"

static const WindowEntry<CityHeroWin, CityId> entry("CityHeroWin");

CityHeroWin::CityHeroWin(CityId id) : Window("CityHeroWin"), city(id) {
    auto& list = part<SortedList>("mList");
    std::vector<Column<Hero>> columns{heroNameColumn()};
    for (const char* caption : {"年龄", "性别", "统帅", "武艺", "智谋", "学识", "功勋", "政权", "身份", "官职"})
        columns.push_back(heroColumn(caption, caption == std::string("官职") ? 190 : 128));
    list.setColumns(columns);
    list.sortBy(0);
    list.onRow<Hero>([&list](Hero& hero) { openHeroProfile(list.shown<Hero>(), hero); });
    onClick("mFilter", [this, &list] {
        askHeroFilter(whileOpen([&list](const HeroFilter& filter) {
            list.keep<Hero>([filter](const Hero& hero) { return fitsHeroFilter(hero, filter); });
        }));
    });
}

void CityHeroWin::refresh() {
    const City* place = getCity(city);
    if (!place) return close();
    setText("mPanel", place->Name + " · 人物资料");
    part<SortedList>("mList").setRows(story().getCityHero(city));
}
