#include "core/Id.h"
#include "data/Lookup.h"
#include "data/PlaceKinds.h"
#include "data/StoryInfo.h"
#include "kit/CityColumns.h"
#include "kit/Entry.h"
#include "kit/Search.h"
#include "kit/Window.h"
#include "model/city/City.h"
#include "model/influence/Influence.h"
#include "screens/realm/Lead.h"
#include <algorithm>

using namespace stage;

/// "政权城市": the places of a power by kind.
class InfluenceCityWin : public Window {
  public:
    explicit InfluenceCityWin(InfluenceId power);
    void refresh() override;

  private:
    InfluenceId power;
    std::vector<std::string> searches;
};

/// "全部城市": every place of the map, whoever owns it.
class AllCityWin : public Window {
  public:
    AllCityWin();
    void refresh() override;
};

/// "周边据点": the neighbours of a place, whoever owns them.
class NearCityWin : public Window {
  public:
    explicit NearCityWin(CityId city);
    void refresh() override;

  private:
    CityId city;
};

template <> const bool entered<InfluenceCityWin> = enterWindow<InfluenceCityWin, InfluenceId>();
template <> const bool entered<AllCityWin> = enterWindow<AllCityWin>();
template <>
const bool entered<NearCityWin> = enterWindow<NearCityWin, CityId>({"周边据点 周边", nullptr,
                                                                    windows::Places::All});

static const char* const powersColumns = "名称 类型 太守 人口 兵役 驻军 官员 规模 综合实力";
static constexpr int byStrength = 8; ///< the last of these columns, and of those of all places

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

InfluenceCityWin::InfluenceCityWin(InfluenceId id) : Window("InfluenceCityWin"), power(id) {
    auto& list = part<SortedList>("mList");
    list.setColumns(cityColumns(powersColumns));
    list.sortBy(byStrength);
    list.onRow<City>(showPlace);
    const Influence* owner = getInfluence(power); // what matters most; a small power has towns and villages
    part<Tabs>("mTabs").choose(owner && owner->getCityCount(PlaceKind::AnyCity) > 0 ? 1 : 0);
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
    onClick("mAll", [this] { switchTo(*this, "AllCityWin"); });
    onClick("mRanks", [this] { switchTo(*this, "CityRankWin"); });
    onClick("mData", [this] { switchTo(*this, "InfluenceCityDataWin"); });
}

void InfluenceCityWin::refresh() {
    const Influence* owner = getInfluence(power);
    if (owner && !owner->isPlayer()) setText("mPanel", owner->InfluenceName + " · 据点");
    auto& kinds = kindsOfTab[part<Tabs>("mTabs").chosen()];
    std::vector<City*> places = story().getInfluenceCity(power);
    std::erase_if(places, [&](const City* place) {
        bool fits = kinds.empty() || std::any_of(kinds.begin(), kinds.end(),
                                                 [&](int kind) { return place->isMatchCityLook(kind); });
        return !fits || !std::all_of(searches.begin(), searches.end(),
                                     [&](const std::string& key) { return isFoundBy(place->Name, key); });
    });
    auto& list = part<SortedList>("mList");
    // A village sought among the cities isn't lost.
    list.empty = searches.size() > 1 ? "上次搜到的据点里没有。不填关键字再搜一次，便看全部。"
                 : !searches.empty() && !kinds.empty() ? "这一类里没有找到，请在“全部”里再找。"
                 : GlobalConstant::isPlayer(power) ? "我方没有这样的据点。"
                                                   : "没有这样的据点。";
    list.setRows(places);
}

AllCityWin::AllCityWin() : Window("AllCityWin") {
    auto& list = part<SortedList>("mList");
    list.setColumns(cityColumns("名称 政权 太守 人口 兵役 驻军 官员 规模 综合实力"));
    list.sortBy(byStrength);
    list.onRow<City>(showPlace);
    onClick("mOurs", [this] { switchTo(*this, "InfluenceCityWin"); });
    onClick("mRanks", [this] { switchTo(*this, "CityRankWin"); });
}
void AllCityWin::refresh() { part<SortedList>("mList").setRows(story().getAllCity()); }

NearCityWin::NearCityWin(CityId id) : Window("NearCityWin"), city(id) {
    auto& list = part<SortedList>("mList");
    list.setColumns(cityColumns(powersColumns));
    list.sortBy(byStrength);
    list.onRow<City>(showPlace);
}
void NearCityWin::refresh() {
    const City* place = getCity(city);
    if (!place) return close();
    setText("mPanel", place->Name + " · 周边据点");
    part<SortedList>("mList").setRows(place->getNearCity());
}
