#include "screens/army/InfluenceArmyRecruitWin.h"
#include "core/Text.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "kit/Alerts.h"
#include "kit/Pickers.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"
#include <algorithm>

using namespace stage;

static const WindowEntry<InfluenceArmyRecruitWin, CityId> entry("InfluenceArmyRecruitWin");

InfluenceArmyRecruitWin::InfluenceArmyRecruitWin(CityId city)
    : OrderForm("InfluenceArmyRecruitWin"), order{city} {
    part<OfficerSlot>("mHero").choose = [this] {
        pickHeroes({.city = order.city, .source = 1, .set = 21, .chosen = {order.officer}},
                   whileOpen([this](std::vector<HeroId> chosen) {
                       order.officer = chosen.empty() ? HeroId() : chosen.front();
                       auto& men = part<Amount>("mAmount");
                       if (order.officer) men.set(std::min(men.value(), order.most()));
                       refresh();
                   }));
    };
    amount("mAmount", [this] { return NumberRange{0, order.most()}; });
    part<Amount>("mAmount").refusal = [this] { return order.officer ? "" : "请先选择执行人物！"; };
}

void InfluenceArmyRecruitWin::show() {
    const City* place = getCity(order.city);
    if (!place) return close();
    order.men = amount("mAmount");
    setText("mPanel", place->Name + " · 招募兵员");
    part<OfficerSlot>("mHero").set(order.officer ? std::vector{order.officer} : std::vector<HeroId>());
    auto change = [&](const char* value, int now, int by) {
        part<Value>(value).set(doNumber(now), by ? (by > 0 ? "+" : "-") + doNumber(std::abs(by)) : "",
                               by > 0);
    };
    change("mGarrison", place->ArmyCount, order.men);
    change("mServing", place->NormalSoldier, -order.men);
    setText("mCost", doNumber(order.cost(), 2, "两"));
}

std::string InfluenceArmyRecruitWin::advice() const {
    const Hero& hero = *getHero(order.officer);
    char price[16];
    std::snprintf(price, sizeof price, "%.2f", RecruitOrder::price(hero));
    return hero.getFullName() + "可招募最大人数为" + std::to_string(order.most()) + "人，每人花费金钱" +
           price + "两";
}

void InfluenceArmyRecruitWin::carryOut() {
    const std::string words = order.carryOut();
    windows::refresh();
    showAlert(words);
    close();
}
