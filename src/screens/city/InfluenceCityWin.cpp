#include "core/Id.h"
#include "data/Lookup.h"
#include "data/PlaceKinds.h"
#include "data/StoryInfo.h"
#include "kit/Entry.h"
#include "kit/SortedList.h"
#include "kit/Window.h"
#include "map/view/GameMap.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"
#include <algorithm>

using namespace stage;

/// "政权城市": the player's places by kind; a tap shows one, and the map goes there.
class InfluenceCityWin : public Window {
  public:
    InfluenceCityWin();
    void refresh() override;

  private:
    std::vector<std::string> searches;
};

template <> const bool entered<InfluenceCityWin> = enterWindow<InfluenceCityWin>();

/// The tabs in their order, and the kinds of place under each; none for all.
static const std::vector<int> kindsOfTab[] = {
    {},
    {PlaceKind::AnyCity},
    {PlaceKind::TownLook, PlaceKind::VillageLook},
    {PlaceKind::Port},
    {PlaceKind::Pass},
    {PlaceKind::ScenicLook},
    {PlaceKind::Mine},
    {PlaceKind::Facility},
    {PlaceKind::OtherPlace, PlaceKind::Station, PlaceKind::PlaceL41}};

InfluenceCityWin::InfluenceCityWin() : Window("InfluenceCityWin") {
    auto& list = part<SortedList>("mList");
    list.setColumns<City>(
        {{"名称", 0, [](const City& c) { return c.Name; }},
         {"类型", 150, [](const City& c) { return Cell(c.getCityLookName()).sortedBy(c.LookID.text()); }},
         {"太守", 160,
          [](const City& c) {
              return Cell(c.Leader() ? c.Leader()->getFullName() : "").sortedBy(c.LeaderID.text());
          }},
         {"人口", 170, [](const City& c) { return c.People; }, nullptr, true},
         {"兵役", 150, [](const City& c) { return c.NormalSoldier; }, nullptr, true},
         {"驻军", 150, [](const City& c) { return c.ArmyCount; }, nullptr, true},
         {"官员", 120, [](const City& c) { return int(c.getCityOffical().size()); }, nullptr, true},
         {"规模", 130, [](const City& c) { return Cell(c.getLevelName()).sortedBy(c.LevelID.text()); }},
         {"综合实力", 190, [](const City& c) { return c.getCityPower(); }, nullptr, true}});
    list.sortBy(0);
    list.onRow<City>([](City& city) {
        if (GameMap* map = GlobalConstant::myGameMap) map->centerOn(city.CityID);
        windows::open("CityDetailsWin", city.CityID);
    });
    part<Tabs>("mTabs").choose(1); // what matters most
    part("mTabs").on(Event::Change, [this](EventInfo&) {
        searches.clear();
        refresh();
    });
    onClick("mSearch", [this] {
        askText({.title = "请输入关键字"}, whileOpen([this](const std::string& key) {
                    if (key.empty()) searches.clear();
                    else searches.push_back(key); // within what the last one has left
                    refresh();
                }));
    });
}

void InfluenceCityWin::refresh() {
    auto& kinds = kindsOfTab[part<Tabs>("mTabs").chosen()];
    std::vector<City*> places = story().getInfluenceCity(GlobalConstant::InfluenceID);
    std::erase_if(places, [&](const City* place) {
        bool fits = kinds.empty() || std::any_of(kinds.begin(), kinds.end(),
                                                 [&](int kind) { return place->isMatchCityLook(kind); });
        return !fits || !std::all_of(searches.begin(), searches.end(), [&](const std::string& key) {
            return place->Name.find(key) != std::string::npos;
        });
    });
    part<SortedList>("mList").setRows(places);
}
