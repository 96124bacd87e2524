#include "core/Text.h"
#include "data/Lookup.h"
#include "kit/OrderForm.h"
#include "model/city/City.h"
#include "model/orders/RevokeOrder.h"

/// "弃城屠城": a place that can't be held is left, and may be sacked before.
struct CityRevokeWin : FormOf<RevokeOrder> {
    explicit CityRevokeWin(CityId city);
    void show() override;
    std::string advice() const override;
    std::string question() override;
};
template <>
const bool entered<CityRevokeWin> = enterWindow<CityRevokeWin, CityId>({"弃城屠城", RevokeOrder::refusalAt});

CityRevokeWin::CityRevokeWin(CityId city) : FormOf("CityRevokeWin", city) {
    for (auto [button, sacks] : {std::pair{"mLeave", false}, {"mSack", true}})
        onClick(button, [this, sacks = sacks] {
            order.sacks = sacks;
            refresh();
        });
}
void CityRevokeWin::show() {
    const City &place = *getCity(city), *refuge = order.refuge();
    part<stage::Button>("mLeave").setChosen(!order.sacks);
    part<stage::Button>("mSack").setChosen(order.sacks);
    setText("mRefuge", refuge ? refuge->Name : "－");
    setText("mDays", std::to_string(order.days()) + "日");
    setText("mGarrison", doNumber(place.ArmyCount, 2, "人"));
    setText("mOfficials", std::to_string(place.getCityOffical().size()) + "人");
    setText("mPrisoners", std::to_string(place.getCityPrisoner().size()) + "人");
    part<stage::ValueField>("mPeople").set(
        doNumber(place.People), order.sacks ? "-" + doNumber(place.People - place.People / 2) : "", false);
}
std::string CityRevokeWin::advice() const {
    if (!order.sacks) return "守军与官员撤往最近的我方据点，俘虏放归。百姓留在原地，此地从此无主。";
    return "撤离之前纵兵屠城：百姓的钱币与货物尽数带走，人口与治理折损一半。声望降" +
           std::to_string(RevokeOrder::FAME) + "，各势力友好降" + std::to_string(RevokeOrder::FRIENDSHIP) +
           "，忠义之士忠诚降" + std::to_string(RevokeOrder::LOYALTY) + "。";
}
std::string CityRevokeWin::question() {
    return "陛下，当真要" + std::string(order.sacks ? "屠尽" : "放弃") + getCity(city)->Name + "吗？";
}
