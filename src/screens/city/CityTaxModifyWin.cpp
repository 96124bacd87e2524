#include "core/Text.h"
#include "data/Lookup.h"
#include "data/PlaceKinds.h"
#include "kit/OrderForm.h"
#include "model/city/City.h"
#include "model/city/Unrest.h"
#include "model/court/Favour.h"
#include "model/orders/TaxOrder.h"
#include <cmath>

/// "调整税率": a place's tax for this year.
struct CityTaxModifyWin : FormOf<TaxOrder> {
    explicit CityTaxModifyWin(CityId city);
    void show() override;
    std::string advice() const override;
};
template <>
const bool entered<CityTaxModifyWin> = enterWindow<CityTaxModifyWin, CityId>({"调整税率",
                                                                              TaxOrder::refusalAt});

/// The switches by which other places of the power get the same rate.
static const std::pair<const char*, int> spreads[] = {
    {"mToCity", 2}, {"mToPort", 51}, {"mToTown", 32}, {"mToCountry", 31}, {"mToPass", 50}};

CityTaxModifyWin::CityTaxModifyWin(CityId city) : FormOf("CityTaxModifyWin", city) {
    amount("mNewTax", order.rate, [city] { return TaxOrder::most(*getCity(city)); });
    for (auto& [name, kind] : spreads)
        onClick(name, [this, &name, kind] {
            const bool chosen = std::erase(order.kinds, kind) == 0;
            if (chosen) order.kinds.push_back(kind);
            part<stage::Button>(name).setChosen(chosen);
            refresh();
        });
}

void CityTaxModifyWin::show() {
    part<stage::ValueField>("mNowTax").set(std::to_string(getCity(city)->Tax) + "%");
    const std::size_t places = order.places().size();
    setText("mYield", places > 1 ? "所得变化　共" + std::to_string(places) + "处" : "所得变化");
    const TaxOrder::Yield now = order.yield(false), then = order.yield(true);
    auto change = [&](const char* value, double before, double after, const char* unit, bool growth = false) {
        const double by = std::trunc(after) - std::trunc(before);
        part<stage::ValueField>(value).set((growth && after >= 1 ? "+" : "") +
                                               doNumber(std::trunc(after), 2, unit),
                                           by ? (by > 0 ? "+" : "-") + doNumber(std::abs(by)) : "", by > 0);
    };
    change("mMoney", now.money, then.money, "两");
    change("mFood", now.food, then.food, "石");
    change("mPeople", now.people, then.people, "人", true);
}

/// Who takes too much breeds robbers: where, and what would be little enough.
static std::string robbersUnder(const TaxOrder& order) {
    const auto robbed = order.robbed();
    const City& first = robbed.empty() ? *getCity(order.city) : *robbed.front();
    const int peaceful = TaxOrder::mostInPeace(first);
    const std::string bound = first.Name + "不高于" + std::to_string(peaceful) + "%便可太平";
    if (robbed.empty()) return peaceful < 100 ? bound + "。" : "";
    const std::string favour = favourFor(first);
    const std::string remedy = // strangers put up with no tax at all
        !isUnderStrangers(first) ? "不收税也难免：先要提高民忠和治安。"
        : isBeingWon(first)      ? "百姓与我异俗，不收税也难免，施恩期满才得太平。"
        : favour.empty()         ? "百姓与我异俗，不收税也难免，除非驻军三十万。"
                         : "百姓与我异俗，不收税也难免：可在朝会上命礼部“" + favour + "”。";
    return "税率" + std::to_string(order.rate) + "%，" + first.Name +
           (robbed.size() > 1 ? "等" + std::to_string(robbed.size()) + "处" : "") + "每季有" +
           (isUnderStrangers(first) ? "六" : "一") + "成可能闹贼兵，" +
           (peaceful < 0                      ? remedy
            : peaceful <= TaxOrder::tooLittle ? bound + "，但所得无几，不如先提高民忠和治安。"
                                              : bound + "。");
}

std::string CityTaxModifyWin::advice() const {
    const std::string limits = // a pupil may try as often as he likes
        std::string(GlobalConstant::isTrainingMode ? "" : "本地税率一年只能设定一次，") +
        "每次至多提高十分。";
    const double men = order.yield(true).called;
    const std::string called =
        men >= 1 ? "每季人口的增减，已扣去应征服役的" + doNumber(men, 2, "人") + "。" : "";
    const std::string robbers = robbersUnder(order);
    if (!order.robbed().empty()) return limits + robbers + called;
    const bool grain = getCity(city)->isMatchCityLook(PlaceKind::StateWork);
    return limits + robbers + "税率决定每月的库金" +
           (grain ? "和每年的军粮收入。" : "收入，征粮多少由田制而定。") + "税越重，人口增长越慢。" + called;
}
