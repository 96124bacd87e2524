#include "model/orders/TaxOrder.h"
#include "core/GlobalConstant.h"
#include "core/Member.h"
#include "data/Lookup.h"
#include "data/PlaceKinds.h"
#include "data/StoryInfo.h"
#include "model/city/City.h"
#include "model/city/Season.h"
#include "model/city/Unrest.h"
#include "model/influence/Influence.h"
#include "model/orders/OrderChance.h"
#include <algorithm>

static bool canBeRobbed(const City& city) {
    return settings().MakeThief > 0 && city.isMatchCityLook(PlaceKind::RegularCity);
}
int TaxOrder::mostInPeace(const City& city) {
    int rate = 100;
    while (canBeRobbed(city) && rate >= 0 && breedsBandits(city, rate)) --rate;
    return rate;
}

/// Who lowers it for the sake of peace gets it back when order has improved.
TaxOrder TaxOrder::proposal(const City& city) {
    constexpr int usual = 25;
    const int peaceful = mostInPeace(city);
    if (!canBeRobbed(city) || peaceful <= tooLittle) return {city.CityID, city.Tax, {}};
    return {city.CityID, std::min({peaceful, std::max(usual, city.Tax), most(city)}), {}};
}
std::string TaxOrder::refusalAt(const City& city) { return proposal(city).refusal(); }
int TaxOrder::most(const City& city) { return std::clamp(city.Tax + 10, 0, 100); }

std::string TaxOrder::refusal() const {
    const City* place = getCity(city);
    if (!place) return "操作错误！";
    if (!place->isOfPlayer()) return "此地不归我方管辖。";
    const bool isLesson = GlobalConstant::isTrainingMode; // it waits until it has been learnt
    if (story().nGameMonth > 1 && !isLesson) return "陛下，税率仅允许每年一月或二月调整。";
    if (place->isModifyTax && !isLesson) return "陛下，本据点税率已设置完毕，不宜再次调整。";
    return rate < 0 || rate > most(*place) ? "税率每年至多提高十分。" : "";
}

std::vector<City*> TaxOrder::places() const {
    City* place = getCity(city);
    if (!place) return {};
    std::vector<City*> all{place};
    if (const Influence* power = getInfluence(place->InfluenceID); power && !kinds.empty())
        for (City* other : power->getCityList()) {
            bool wanted = std::any_of(kinds.begin(), kinds.end(),
                                      [&](int kind) { return other->isMatchCityLook(kind); });
            if (wanted && other != place && !other->isModifyTax) all.push_back(other);
        }
    return all;
}

TaxOrder::Yield TaxOrder::yield(bool changed) const {
    Yield sum;
    for (const City* place : places()) {
        City trial = *place;
        if (changed) trial.Tax = rate;
        sum.money +=
            trial.isMatchCityLook(PlaceKind::PortOrPass) ? trial.getBusinessValue() : trial.getCityPerTax();
        sum.food += trial.getCityPerFood();
        sum.people += growthOf(trial), sum.called += calledUpFrom(trial);
    }
    return sum;
}

std::vector<City*> TaxOrder::robbed() const {
    auto all = places();
    std::erase_if(all,
                  [this](const City* place) { return !canBeRobbed(*place) || !breedsBandits(*place, rate); });
    return all;
}

Outcome TaxOrder::carryOut() const {
    if (std::string why = refusal(); !why.empty()) return refused(why);
    for (City* place : places()) place->updateCityTax(rate);
    static const char* verdicts[] = {
        "陛下慷慨，不取百姓分文，然何以养兵？", "陛下英明，此举必定安民养息。",
        "陛下英明，此举必定保国安民。",         "陛下，切记取于民用于民。",
        "非常时期，实属无奈，然切莫长久。",     "陛下……此举势必导致臣民出走，哀嚎遍野。",
        "陛下……为政者不为民，当心众叛亲离。",   "陛下！此举等同抢掠，必失信于天下。"};
    const HeroId governor = getCity(city)->LeaderID;
    return done(verdicts[std::clamp((rate - 1) / 10, 0, 7)], "",
                rate > 10 ? mayMeetEvents(city, {governor}, "S1", taxOrder) : nullptr);
}
