#include "core/Text.h"
#include "data/Lookup.h"
#include "kit/OrderForm.h"
#include "model/city/City.h"
#include "model/influence/Announce.h"
#include "model/influence/Granary.h"
#include "model/influence/Influence.h"
#include "model/orders/DischargeOrder.h"
#include <algorithm>

/// "解甲归田": soldiers go home before they starve.
struct InfluenceArmyDismissSoldierWin : FormOf<DischargeOrder> {
    explicit InfluenceArmyDismissSoldierWin(CityId city);
    void show() override;
    std::string advice() const override;
    int needed() const { return Influence::getLastDays2Year(); }
};
template <>
const bool entered<InfluenceArmyDismissSoldierWin> =
    enterWindow<InfluenceArmyDismissSoldierWin, CityId>({"解甲归田"});

InfluenceArmyDismissSoldierWin::InfluenceArmyDismissSoldierWin(CityId city)
    : FormOf("InfluenceArmyDismissSoldierWin", city) {
    amount("mMen", order.men, [this] { return order.most(); });
    for (auto [button, all] : {std::pair{"mHere", false}, {"mEverywhere", true}})
        onClick(button, [this, all = all] {
            order.everywhere = all;
            order.men = std::min(order.men, order.most());
            refresh();
        });
}

static std::string lasting(int days) {
    return days >= Granary::endless ? "充足" : std::to_string(days) + "日";
}

void InfluenceArmyDismissSoldierWin::show() {
    part<stage::Button>("mHere").setChosen(!order.everywhere);
    part<stage::Button>("mEverywhere").setChosen(order.everywhere);
    setText("mGarrison", doNumber(order.garrisons()) + "人");
    setText("mStaying", doNumber(order.garrisons() - order.men) + "人");
    setText("mNow", lasting(order.days(false)));
    part<stage::ValueField>("mThen").set(lasting(order.days(true)));
    setText("mNeeded", std::to_string(needed()) + "日");
}

std::string InfluenceArmyDismissSoldierWin::advice() const {
    if (order.men > order.garrisons() / 2)
        return "过半守军将要离去，据点恐难自保。国库若有余钱，不如先买入军粮，少遣散一些。";
    std::vector<std::string> places;
    for (auto [place, men] : order.leaving()) places.push_back(place->Name);
    const std::string from = order.everywhere ? "先减" + someOf(places, "处据点") + "的闲兵。" : "";
    return from + (order.days(true) < needed()
                       ? "军粮仍支撑不到下次收成，其余要靠陆续买粮，或过些日子再遣散一些。"
                       : "归田的将士成为当地百姓，不再耗用军粮。军粮足够支撑到下次收成。");
}
