#include "core/Text.h"
#include "data/Lookup.h"
#include "data/PlaceKinds.h"
#include "data/codes/Powers.h"
#include "kit/Alerts.h"
#include "kit/Figures.h"
#include "kit/SortedList.h"
#include "kit/Window.h"
#include "model/city/City.h"
#include "model/influence/Influence.h"
#include "model/orders/LabourOrder.h"
#include "screens/realm/Lead.h"
#include <cmath>

using namespace stage;

/// "徭役工程": the labour that great works ask of each city, and help for those that bear too much.
class InfluenceBuildingEvent2CityWin : public Window {
  public:
    explicit InfluenceBuildingEvent2CityWin(InfluenceId power);
    void refresh() override;

  private:
    InfluenceId power;
};

template <>
const bool entered<InfluenceBuildingEvent2CityWin> =
    enterWindow<InfluenceBuildingEvent2CityWin, InfluenceId>({"徭役工程"});

/// What is called up, as a part of what the city and those on their way can give.
static double burdenOf(const City& city) {
    const double all = city.getPeople2BuildingEvent() + city.getMovePeople2BuildingEvent();
    return all > 0 ? city.getNowPeople2BuildingEvent() / all : 0;
}

static void moveLabourers(City& city, std::function<void()> then) {
    const LabourOrder order{city.CityID};
    if (std::string why = order.refusal(); !why.empty()) return showAlert(why);
    showConfirm("从" + city.Name + "周边调拨民夫" + doNumber(order.people()) + "人，耗费金钱" +
                    doNumber(order.money()) + "两，军粮" + doNumber(order.food()) +
                    "石。九十天后到达，城市若在途中失守，钱粮尽失。是否执行？",
                [order, then = std::move(then)] { showAlert(order.carryOut().words, then); });
}

InfluenceBuildingEvent2CityWin::InfluenceBuildingEvent2CityWin(InfluenceId id)
    : Window("InfluenceBuildingEvent2CityWin"), power(id) {
    auto& list = part<SortedList>("mList");
    Column<City> order{"调拨民夫", 160, [](const City& c) {
                           const bool free = LabourOrder::refusalAt(c).empty();
                           Cell cell(free ? "调拨" : c.getMovePeople2BuildingEvent() > 0 ? "在途" : "－");
                           if (free) cell.color = "seal";
                           return cell;
                       }};
    order.open = [this](City& city) { moveLabourers(city, whileOpen([this] { refresh(); })); };
    list.setColumns<City>(
        {{"城市", 0, [](const City& c) { return c.Name; }},
         {"农户", 160, [](const City& c) { return c.getCityFarmer(); }, nullptr, true},
         {"佃户", 160, [](const City& c) { return std::trunc(c.ExtraContent.household_farm); }, nullptr,
          true},
         {"徭役量", 160, [](const City& c) { return c.getPeople2BuildingEvent(); }, nullptr, true},
         {"调拨量", 150, [](const City& c) { return c.getMovePeople2BuildingEvent(); }, nullptr, true},
         {"服徭量", 150, [](const City& c) { return c.getNowPeople2BuildingEvent(); }, nullptr, true},
         {"负担", 120,
          [](const City& c) {
              const double burden = burdenOf(c);
              char text[32];
              std::snprintf(text, sizeof text, "%.3f", burden);
              Cell cell(burden ? text : "0", burden);
              cell.right = true;
              cell.color = burden > 1.2 ? "seal" : burden < 0.8 ? "jade" : "";
              return cell;
          },
          nullptr, true},
         {"涉及工程", 260, [](const City& c) { return Cell(join(c.getName2BuildingEvent(), ",")); }},
         order});
    list.sortBy(0);
    list.empty = "我方没有需要服徭役的城市。";
    list.onRow<City>(showPlace);
    closeOnBackdrop();
    setOn("mPeople", windows::exists("PeopleDensityMapWin"), "尚未开放");
    onClick("mPeople", [this] { switchTo(*this, "PeopleDensityMapWin"); });
}

void InfluenceBuildingEvent2CityWin::refresh() {
    const Influence* owner = getInfluence(power);
    double farmers = 0, tenants = 0, supply = 0, demand = 0;
    std::vector<City*> cities;
    for (City* city : owner ? owner->getCityList(PlaceKind::RecordedPlace) : std::vector<City*>()) {
        if (city->CultureID != culture::Han) continue; // nobody registers other peoples
        const double own = city->getCityFarmer(), hired = std::trunc(city->ExtraContent.household_farm);
        farmers += own, tenants += hired, supply += std::trunc(0.2 * own + 0.1 * hired);
        if (city->isMatchCityLook(PlaceKind::AnyCity)) cities.push_back(city);
    }
    if (owner)
        for (PowerEventId work : owner->Events) demand += City::getDataFarmer(work);
    showFigures(part<Box>("mTotals"),
                {{"全境农户数量", doNumber(farmers)},
                 {"全境佃户数量", doNumber(tenants)},
                 {"当前徭役总需求", doNumber(demand)},
                 {"当前徭役总供给", doNumber(supply)}},
                4);
    part<SortedList>("mList").setRows(cities);
}
