#include "model/family/KingshipOrder.h"
#include "data/Lookup.h"
#include "model/city/City.h"
#include "model/family/Household.h"
#include "model/influence/Influence.h"
#include <algorithm>

KingshipOrder KingshipOrder::proposal(const City& city) { return {city.CityID}; }

std::vector<Condition> KingshipOrder::conditions() const {
    const City* seat = getCity(city);
    const Influence* power = seat ? seat->getInfluence() : nullptr;
    if (!power || power->getInfluenceNameToKing2(*seat).empty()) return {};
    const Claim claim = claimTo(*power, *seat);
    const std::string treasure = power->getItemNameToKing2(*seat);
    return {{"王都信物", treasure.empty() ? "已失传" : treasure, claim.treasure},
            {"声望过千", std::to_string(power->Famous), claim.fame},
            freedom(*power),
            {"五级大城", claim.greatestCity, claim.city}};
}

std::string KingshipOrder::refusalAt(const City& city) {
    if (std::string away = notAtCourt(city); !away.empty()) return away;
    const Influence& power = *city.getInfluence();
    return power.level() == 1 || power.level() == 2 ? "陛下已贵为" + power.getInfluenceStyle() + "。" : "";
}
std::string KingshipOrder::refusal() const {
    const City* seat = getCity(city);
    if (!seat) return "此地不归我方管辖。";
    if (std::string why = refusalAt(*seat); !why.empty()) return why;
    const auto all = conditions();
    if (all.empty()) return seat->Name + "不是古来王都。陛下若移驾王都，并取得当地信物，便可称王。";
    return std::all_of(all.begin(), all.end(), [](auto& one) { return one.met; }) ? "" : "条件尚未齐备。";
}

Outcome KingshipOrder::carryOut() const {
    if (std::string why = refusal(); !why.empty()) return refused(why);
    City& seat = *getCity(city);
    seat.getInfluence()->setToKing2(seat);
    return done();
}
