#include "screens/trade/OrderRow.h"
#include "data/Lookup.h"
#include "screens/city/PlaceOrders.h"

using namespace stage;

OrderRow::OrderRow(Box& row, CityId place, const windows::Captions& captions,
                   std::map<std::string, Other> others)
    : place(place) {
    for (const std::string& caption : captions) {
        const Other other = others.contains(caption) ? others.at(caption) : Other{caption};
        auto& button = row.add<Button>(other.label);
        if (other.action) {
            button.onClick(other.action);
            continue;
        }
        button.onClick([place, caption, &button] {
            const City* here = getCity(place);
            if (!here) return;
            if (const auto menu = placeMenu(caption, *here); !menu.empty()) openMenu(button, menu);
            else if (const MenuEntry order = placeOrder(caption, *here);
                     order.refusal.empty() && order.action)
                order.action();
        });
        orders.emplace_back(caption, button);
    }
}

void OrderRow::refresh() {
    const City* here = getCity(place);
    for (auto& [caption, button] : orders)
        if (here && button && placeMenu(caption, *here).empty()) {
            const std::string refusal = placeOrder(caption, *here).refusal;
            button->setOn(refusal.empty(), refusal);
        }
}
