#include "core/Text.h"
#include "data/Lookup.h"
#include "kit/Choose.h"
#include "kit/GoodsTable.h"
#include "kit/HeroColumns.h"
#include "kit/OrderForm.h"
#include "model/city/City.h"
#include "model/goods/Speciality.h"
#include "model/hero/Hero.h"
#include "model/orders/StationOrder.h"
#include <algorithm>

/// A standing order for goods, which the station stores or turns into grain.
struct TransportAddWin : FormOf<TransportOrder> {
    TransportAddWin(CityId station, bool grain);
    void show() override;
    std::string advice() const override;

  private:
    void chooseFromWhere();
    void chooseOfficer();
};
struct TransportAdd2StationWin : TransportAddWin {
    explicit TransportAdd2StationWin(CityId station) : TransportAddWin(station, false) {}
};
struct TransportFoodAdd2StationWin : TransportAddWin {
    explicit TransportFoodAdd2StationWin(CityId station) : TransportAddWin(station, true) {}
};
template <>
const bool entered<TransportAddWin> =
    enterWindow<TransportAdd2StationWin, CityId>() && enterWindow<TransportFoodAdd2StationWin, CityId>();

TransportAddWin::TransportAddWin(CityId station, bool grain) : FormOf("TransportAddWin", station) {
    if (const City* place = getCity(station)) order = TransportOrder::proposal(*place, grain);
    setText("mPanel", grain ? "军粮转运" : "物资调拨");
    onClick("mFrom", [this] { chooseFromWhere(); });
    part<OfficerSlot>("mHero").choose = [this] { chooseOfficer(); };
    speaker = [this] { return order.officer; };
    part<GoodsTable>("mGoods").bind(
        order.loads, nullptr, [this] { refresh(); }, "每次发运");
    amount("mEvery", order.every, [] { return TransportOrder::LATEST; });
}

void TransportAddWin::chooseFromWhere() {
    chooseFrom<City>(
        "从何处发运",
        {{"据点", 0, [](const City& c) { return Cell(c.Name); }},
         {"货物", 130, [](const City& c) { return Cell(int(c.getCitySpeciality().size())); }, nullptr, true},
         {"官员", 130, [](const City& c) { return Cell(int(c.getArmyOtherHero().size())); }, nullptr, true}},
        order.places(), {getCity(order.from)}, 1, whileOpen([this](auto chosen) {
            if (!chosen.empty()) order.setFrom(chosen.front()->CityID);
            refresh();
        }));
}
void TransportAddWin::chooseOfficer() {
    chooseFrom<Hero>("押运官员", heroColumns(part<OfficerSlot>("mHero").figures), order.officers(),
                     {getHero(order.officer)}, 1, whileOpen([this](const std::vector<Hero*>& chosen) {
                         order.officer = chosen.empty() ? HeroId() : chosen.front()->HeroID;
                         refresh();
                     }));
}

void TransportAddWin::show() {
    const City* from = getCity(order.from);
    setText("mFrom", from ? from->Name : "点此选择");
    part<OfficerSlot>("mHero").set(order.officer ? std::vector{order.officer} : std::vector<HeroId>());
    part<SortedList>("mGoods").setRows(from ? from->getCitySpeciality() : std::vector<Speciality*>());
    const StationTransport content = order.content();
    int count = 0;
    for (auto& load : order.loads) count += load.count;
    setText("mDays", std::to_string(order.journey()) + "日");
    setText("mCost", doNumber(content.price(), 2, "两"));
    auto& yield = part<stage::ValueField>("mYield");
    yield.setCaption(order.grain ? "每次得粮" : "每次入库");
    yield.set(order.grain ? doNumber(int(content.food()), 2, "石") : doNumber(count, 2, "份"));
}
std::string TransportAddWin::advice() const {
    return order.grain ? "点货物设定数量。官员沿途以货换粮，能力越高，得粮越多。途中驿站失守，货物尽失。"
                       : "点货物设定数量。货物存入驿站，可供作战支援时打造兵器。途中驿站失守，货物尽失。";
}
