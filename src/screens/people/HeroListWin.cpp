#include "screens/people/HeroListWin.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "kit/Entry.h"
#include "kit/HeroColumns.h"
#include "kit/Pickers.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"

static const WindowEntry<CityHeroWin, CityId> cityEntry("CityHeroWin");
static const WindowEntry<InfluenceOfficalWin> powerEntry("InfluenceOfficalWin");

HeroListWin::HeroListWin() : Window("HeroListWin") {
    auto& list = part<SortedList>("mList");
    std::vector<Column<Hero>> columns{heroNameColumn()};
    for (const char* caption : {"年龄", "性别", "统帅", "武艺", "智谋", "学识", "忠诚"})
        columns.push_back(heroColumn(caption, 96));
    columns.push_back(heroColumn("功勋", 124));
    columns.push_back({"所在", 140, [](const Hero& hero) {
                           return hero.getPosition() ? hero.getPosition()->Name : "在外";
                       }});
    columns.push_back(heroColumn("政权", 140));
    columns.push_back(heroColumn("官职", 190));
    list.setColumns(columns);
    list.sortBy(0);
    list.onRow<Hero>([&list](Hero& hero) { openHeroProfile(list.shown<Hero>(), hero); });
    // Searching and filtering begin again with everybody, each in place of the other.
    onClick("mFilter", [this, &list] {
        askHeroFilter(whileOpen([&list](const HeroFilter& filter) {
            list.keep<Hero>([filter](const Hero& hero) { return fitsHeroFilter(hero, filter); });
        }));
    });
    onClick("mSearch", [this, &list] {
        askText({.title = "请输入关键字"}, whileOpen([&list](const std::string& key) {
                    list.keep<Hero>([key](const Hero& hero) {
                        for (auto& name : {hero.getFullName(), hero.Name2, hero.Name3})
                            if (name.find(key) != name.npos) return true;
                        return false;
                    });
                }));
    });
    setShown("mScope", false);
}

void HeroListWin::refresh() { part<SortedList>("mList").setRows(people()); }

CityHeroWin::CityHeroWin(CityId id) : city(id) {
    if (const City* place = getCity(city)) setText("mPanel", place->Name + " · 人物资料");
}
std::vector<Hero*> CityHeroWin::people() const { return story().getCityHero(city); }

InfluenceOfficalWin::InfluenceOfficalWin() {
    setShown("mScope", true);
    onClick("mScope", [this] {
        everybody = !everybody;
        setText("mScope", everybody ? "政权人物" : "全部人物"); // what the next tap shows
        part<SortedList>("mList").keep<Hero>(nullptr);
        refresh();
    });
}
std::vector<Hero*> InfluenceOfficalWin::people() const {
    return everybody ? story().getAllHero() : story().getHeroList(GlobalConstant::InfluenceID);
}
