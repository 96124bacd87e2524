#include "screens/army/InfluenceArmySendSoldierWin.h"
#include "core/Text.h"
#include "data/Lookup.h"
#include "kit/OrderForm.h"
#include "model/city/City.h"
#include "model/orders/SoldierOrder.h"

/// "输送兵力": men of one place strengthen another.
struct InfluenceArmySendSoldierWin : FormOf<SoldierOrder> {
    explicit InfluenceArmySendSoldierWin(CityId city,
                                         const std::string& layout = "InfluenceArmySendSoldierWin");
    void show() override;
    void setTarget(const City& place) {
        order = SoldierOrder::proposal(*getCity(order.from), place);
        refresh();
    }
    std::string advice() const override {
        const int more = order.tooMany();
        return more ? getCity(order.to)->Name + "的驻军与兵役名额只够再容" +
                          doNumber(order.soldiers + order.conscripts - more, 2, "人") + "，其余" +
                          doNumber(more, 2, "人") + "到后将解甲为民。"
                    : "将士沿途食用军粮，启程时一并带走。";
    }
};
/// The same for a place that isn't ours yet: the men are to hold it once it has been taken.
struct CitySendSoldierActionWin : InfluenceArmySendSoldierWin {
    explicit CitySendSoldierActionWin(CityId target)
        : InfluenceArmySendSoldierWin(target, "CitySendSoldierActionWin") {}
    std::string advice() const override {
        return "将士前去驻守，待我军攻下此地便入城。若到达时此地仍不属于我方，便转往最近的我方据点。";
    }
};
template <>
const bool
    entered<InfluenceArmySendSoldierWin> = enterWindow<InfluenceArmySendSoldierWin, CityId>({"输送兵力"});
template <>
const bool entered<CitySendSoldierActionWin> = enterWindow<CitySendSoldierActionWin, CityId>(
    {"输送兵力", SoldierOrder::refusalAt, windows::Places::Foreign});

InfluenceArmySendSoldierWin::InfluenceArmySendSoldierWin(CityId city, const std::string& layout)
    : FormOf(layout, city) {
    officer("mHero", order.officer, {.city = order.from, .source = Offer::Envoys}, [this] {
        order.soldiers = std::min(order.soldiers, order.led());
        order.conscripts = std::min(order.conscripts, order.led() - order.soldiers);
    });
    auto first = [this] { return order.officer ? "" : "请先选择执行人物！"; };
    amount("mSoldiers", order.soldiers, [this] { return order.mostSoldiers(); }).refusal = first;
    amount("mConscripts", order.conscripts, [this] { return order.mostConscripts(); }).refusal = first;
    if (order.from == city) place("mTarget", order.to);
    for (auto [button, home] : {std::pair{"mStays", false}, {"mReturns", true}})
        onClick(button, [this, home = home] {
            order.comesHome = home;
            refresh();
        });
}

void InfluenceArmySendSoldierWin::show() {
    const City* from = getCity(order.from);
    setText("mFrom", from ? from->Name : "－");
    setText("mGarrison", doNumber(from ? from->ArmyCount - order.soldiers : 0, 2, "人"));
    setText("mServing", doNumber(from ? from->NormalSoldier : 0, 2, "人"));
    setText("mLed", doNumber(order.led(), 2, "人"));
    setText("mDays", std::to_string(order.days()) + "日");
    setText("mFood", doNumber(order.food(), 2, "石"));
    part<stage::Button>("mStays").setChosen(!order.comesHome);
    part<stage::Button>("mReturns").setChosen(order.comesHome);
}

void sendSoldiers(CityId from, CityId to) {
    if (const City* goal = getCity(to)) openWindow<InfluenceArmySendSoldierWin>(from).setTarget(*goal);
}
