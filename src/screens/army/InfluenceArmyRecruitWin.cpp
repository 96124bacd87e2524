#include "core/Text.h"
#include "data/Lookup.h"
#include "kit/OrderForm.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"
#include "model/influence/Granary.h"
#include "model/influence/Influence.h"
#include "model/orders/RecruitOrder.h"
#include "model/trade/GoodsOrder.h"
#include <algorithm>

/// "招募兵员": an officer makes soldiers of those who are liable to serve.
struct InfluenceArmyRecruitWin : FormOf<RecruitOrder> {
    explicit InfluenceArmyRecruitWin(CityId city);
    void show() override;
    std::string advice() const override;
    std::string feeding() const;
};
template <>
const bool entered<InfluenceArmyRecruitWin> = [] {
    windows::offer({"招募学员", RecruitOrder::noneToCall, windows::Places::Ours,
                    [](CityId ground) { openWindow<InfluenceArmyRecruitWin>(ground); }});
    return enterWindow<InfluenceArmyRecruitWin, CityId>({"招募兵员", RecruitOrder::refusalAt});
}();

InfluenceArmyRecruitWin::InfluenceArmyRecruitWin(CityId city) : FormOf("InfluenceArmyRecruitWin", city) {
    officer("mHero", order.officer, {.source = Offer::Idle}, [this] {
        if (order.officer) order.men = order.affordable();
    });
    auto& men = amount("mAmount", order.men, [this] { return order.most(); });
    men.refusal = [this] { return order.officer ? "" : "请先选择执行人物！"; };
    speaker = nullptr; // the counsellor counts them
}

void InfluenceArmyRecruitWin::show() {
    const City* place = getCity(city);
    auto change = [&](const char* value, int now, int by) {
        part<stage::ValueField>(value).set(doNumber(now),
                                           by ? (by > 0 ? "+" : "-") + doNumber(std::abs(by)) : "", by > 0);
    };
    change("mGarrison", place->ArmyCount, order.men);
    change("mServing", place->NormalSoldier, -order.men);
    setText("mCost", doNumber(order.cost(), 2, "两"));
}

/// With these men the granary lasts so long; nothing when the harvests feed them all.
std::string InfluenceArmyRecruitWin::feeding() const {
    const Influence* power = getCity(city)->getInfluence();
    if (!power) return "";
    const int days = forecastOf(*power, power->getUseFood() + order.men * dailyRation).days;
    return days >= Granary::endless ? "" : "。招募之后，军粮可支" + std::to_string(days) + "天";
}
std::string InfluenceArmyRecruitWin::advice() const {
    const Hero& hero = *getHero(order.officer);
    char price[16];
    std::snprintf(price, sizeof price, "%.2f", RecruitOrder::price(hero));
    return hero.getFullName() + "可招募最大人数为" + std::to_string(order.most()) + "人，每人花费金钱" +
           price + "两" + feeding() +
           (StandingOrder::runningAt(city) ? "。招兵会终止这里的自动交易。" : "。");
}
