/*
 * Shows on the land map and in a list how one good is spread over a power's places. refresh()
 * gathers a line for a place that makes or holds the good, fills the list and the totals from
 * these lines, and has paint() shade the map by them. paint() is also handed to the base window as
 * a callback, and refresh() leaves it out while the map isn't loaded. A tap on a row or on the map
 * opens the place.
 */
#include "core/Text.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "data/rules/RulesCity.h"
#include "kit/Figures.h"
#include "kit/SortedList.h"
#include "model/city/City.h"
#include "model/goods/Speciality.h"
#include "model/influence/Influence.h"
#include "screens/realm/LandWin.h"
#include "screens/realm/Lead.h"
#include "stage/Picture.h"
#include <algorithm>

using namespace stage;

/// Where a power makes and stores a good, how much, and what it costs there.
class SpecialityMapWin : public LandWin {
  public:
    SpecialityMapWin(InfluenceId power, const std::string& goods);
    void refresh() override;

  private:
    struct Line {
        // Kept as an id and looked up again at each use, so a line never holds a pointer to a city
        // that is gone.
        CityId place;
        int made, stock, market, buy, sell;
        // What the shading and the total go by: what is made is left out, as it isn't there yet.
        int all() const { return stock + market; }
    };
    void paint();
    InfluenceId power;
    std::string goods;
    std::vector<Line> lines;
};

template <>
const bool entered<SpecialityMapWin> = enterWindow<SpecialityMapWin, InfluenceId, std::string>({}, [] {
    // The first good in store is shown; with nothing in store there is no first element to read,
    // so a fixed name takes its place.
    const auto held = story().getInfluenceResource(GlobalConstant::InfluenceID);
    return &openWindow<SpecialityMapWin>(GlobalConstant::InfluenceID,
                                         held.empty() ? "木材" : held.begin()->first);
});

static constexpr Color amounts[] = {0xefdcae, 0xd9ab6a, 0xb9702f}; // little, some, much

// The base is constructed before power, goods and lines, so the callback it receives must not run
// until this constructor is through.
SpecialityMapWin::SpecialityMapWin(InfluenceId power, const std::string& goods)
    : LandWin("SpecialityMapWin", [this] { paint(); }), power(power), goods(goods) {
    auto number = [](int Line::*value) { return [value](const Line& line) { return Cell(line.*value); }; };
    auto& list = part<SortedList>("mList");
    list.setColumns<Line>({{"据点", 0,
                            [](const Line& line) {
                                const City* place = getCity(line.place);
                                return Cell(place ? place->Name : "");
                            }},
                           {"每旬", 100, number(&Line::made), nullptr, true},
                           {"官存", 110, number(&Line::stock), nullptr, true},
                           {"市存", 110, number(&Line::market), nullptr, true},
                           {"买／卖", 130,
                            [](const Line& line) {
                                Cell cell(std::to_string(line.buy) + "／" + std::to_string(line.sell),
                                          line.buy);
                                cell.right = true;
                                return cell;
                            },
                            nullptr, true}});
    list.sortBy(2);
    auto open = [](CityId id) {
        if (City* place = getCity(id)) showPlace(*place);
    };
    list.onRow<Line>([open](Line& line) { open(line.place); });
    map().placeTapped = open;
}

void SpecialityMapWin::refresh() {
    const Influence* owner = getInfluence(power);
    if (!owner) return close();
    lines.clear();
    int made = 0, stock = 0;
    for (const City* place : owner->getCityList()) {
        Line line{place->CityID, 0, 0, 0, 0, 0};
        for (const Speciality* own : place->getCitySpeciality()) // a pit has several stocks of its clay
            if (own->Name == goods) {
                // Amounts add up over specialities of the same name, but prices don't: those of
                // the last one stand.
                line.made += own->getSpecialityAdd(), line.stock += own->Count;
                line.buy = own->Buy, line.sell = own->Sell;
            }
        for (auto& stored : place->Store.goods)
            if (stored.name == goods) {
                line.market = stored.count;
                // The store's price counts only where the place's own specialities gave no selling
                // price, and then serves for both: 12 in the store shows as “12／12”.
                if (!line.sell) line.buy = line.sell = stored.sell;
            }
        // A place that has run out stays in the list as long as it still makes the good.
        if (!line.made && !line.all()) continue;
        made += line.made, stock += line.all();
        lines.push_back(line);
    }
    setText("txtName", owner->InfluenceName + " · " + goods);
    for (auto* row : story().getAllCitySpecialityIcon())
        if (row->Name == goods) part<Picture>("mIcon").loadLater(row->IconPath);
    showFigures(
        part<Box>("mTotals"),
        {{"据点", std::to_string(lines.size())}, {"每旬出产", doNumber(made)}, {"总存量", doNumber(stock)}},
        3);
    part<SortedList>("mList").setRows(lines);
    if (map().isLoaded()) paint();
}

/// The more a place has, the darker it is. Small places have no land of their own and bear a mark instead.
void SpecialityMapWin::paint() {
    // Starts at 1, so the division below also works when places make the good but none has any in
    // store.
    int most = 1;
    for (const Line& line : lines) most = std::max(most, line.all());
    // A place that no longer has the good gets no line, so its old colour or mark would stay if
    // both weren't cleared first.
    map().clearColors();
    map().marks().clear();
    for (const Line& line : lines) {
        const City* place = getCity(line.place);
        // Thirds of the largest amount, in whole numbers. With 300 as the most, 99 gives 0, 100
        // gives 1 and 200 gives 2; 300 itself gives 3, which min() brings back to the last shade.
        const Color shade = amounts[std::min(2, line.all() * 3 / most)];
        if (!place) continue;
        if (map().has(place->CityID.text())) map().paint(place->CityID.text(), shade);
        else {
            auto& mark = map().marks().add<Plate>("", "badge");
            mark.color = ColorTransform::solid(shade);
            // toPicture() gives the point of the place, and half the mark's size is taken off
            // below so that its middle lies there.
            const Point at = map().toPicture(*place), size = mark.naturalSize(100);
            mark.setSize(size);
            mark.moveTo(at.x - size.x / 2, at.y - size.y / 2);
        }
    }
    map().repaint();
    Box& legend = part<Box>("mLegend");
    // Built anew with each painting; without this the legend would grow by three pairs every time.
    legend.clear();
    for (auto [text, shade] : {std::pair("少", amounts[0]), {"中", amounts[1]}, {"多", amounts[2]}}) {
        legend.add<Plate>("", "badge").color = ColorTransform::solid(shade);
        legend.add<Plate>(text, "plate");
    }
}
