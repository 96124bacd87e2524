#include "model/orders/CoinOrder.h"
#include "core/Numbers.h"
#include "core/Text.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "model/action/Timed.h"
#include "model/city/City.h"
#include "model/influence/Announce.h"
#include "model/influence/Influence.h"
#include "model/influence/Wages.h"
#include <algorithm>
#include <cmath>

double coinsToSpare(const City& place) {
    return std::floor(place.ExtraContent.money - 10 * place.getCityStoreValue() - 2.0 * place.People);
}
double coinsLacking(const City& place) {
    return std::floor(5 * place.getCityStoreValue() - place.ExtraContent.money);
}
/// Whoever rules can't take from his people what they have saved in ten years: half a year's tax, all in all.
static double credit(const City& place) {
    return std::min(coinsToSpare(place), std::floor(6 * monthlyTax(place) - place.ExtraContent.debit_coin));
}
double CoinOrder::most(const City& place) const {
    auto& extra = place.ExtraContent;
    const double limit = what == Borrow    ? credit(place)
                         : what == PayBack ? extra.debit_coin
                         : what == Lend    ? coinsLacking(place)
                                           : std::min(extra.credit_coin, extra.money);
    return std::max(0.0, std::ceil(limit)); // interest leaves fractions; the last coin pays them too
}
int CoinOrder::most() const {
    const Influence* owner = getInfluence(power);
    if (!owner) return 0;
    double sum = 0;
    for (CityId id : places)
        if (const City* place = getCity(id); place && place->InfluenceID == power) sum += most(*place);
    const bool pays = what == PayBack || what == Lend;
    return cut(std::min(sum, double(pays ? owner->Money : Influence::MAX_MONEY - owner->Money)));
}

static double missing(const City& place) { return 3 * monthlyTax(place) - place.ExtraContent.money; }
int CoinOrder::proposed() const {
    if (what != Lend) return most();
    double sum = 0;
    for (CityId id : places)
        if (const City* place = getCity(id))
            sum += std::clamp(std::floor(missing(*place)), 0.0, most(*place));
    return std::min(cut(sum), most());
}

std::string CoinOrder::refusal() const {
    const Influence* owner = getInfluence(power);
    if (!owner || !owner->isPlayer()) return "请选择你所属的势力。";
    if (places.empty()) return "请选择据点！";
    if (most() <= 0)
        return what == Borrow ? "这些据点已无钱可借。"
               : what == PayBack ? (owner->Money > 0 ? "我方没有向这些据点借过钱币。" : "库金不足！")
               : what == Lend ? (owner->Money > 0 ? "这些据点的市面不缺钱币。" : "库金不足！")
                              : "这些据点没有可以归还的钱币。";
    if (coins <= 0) return "请填写数额！";
    return coins > most() ? "至多" + doNumber(most(), 2, "两。") : "";
}

Outcome CoinOrder::carryOut() const {
    if (std::string why = refusal(); !why.empty()) return refused(why);
    double left = coins;
    for (CityId id : places) {
        City* place = getCity(id);
        const double part = place && place->InfluenceID == power ? std::min(left, most(*place)) : 0;
        if (part <= 0) continue;
        left -= part;
        auto& extra = place->ExtraContent;
        const bool toTreasury = what == Borrow || what == CallBack;
        extra.money = std::max(0.0, extra.money + (toTreasury ? -part : part));
        if (what == Borrow || what == PayBack)
            extra.debit_coin = std::max(0.0, extra.debit_coin + (what == Borrow ? part : -part));
        else extra.credit_coin = std::max(0.0, extra.credit_coin + (what == Lend ? part : -part));
        place->dealData();
        getInfluence(power)->setMoney(toTreasury ? part : -part);
    }
    static constexpr const char* said[] = {"已借入", "已归还", "已贷出", "已收回"};
    return done(said[what] + doNumber(coins, 2, "两。"));
}

// Relief

struct CoinShare {
    City* place;
    double coins;
};
static std::vector<CoinShare> sharesOf(InfluenceId power, double (*share)(const City&)) {
    std::vector<CoinShare> all;
    if (const Influence* owner = getInfluence(power))
        for (City* place : owner->getCityList())
            if (const double coins = std::floor(share(*place)); coins > 0) all.push_back({place, coins});
    std::ranges::stable_sort(all, std::greater(), &CoinShare::coins);
    return all;
}
std::string CoinRelief::refusal() const {
    if (sharesOf(power, missing).empty()) return "各地钱币都够三个月的税赋，无须调剂。";
    return sharesOf(power, coinsToSpare).empty() ? "没有据点能匀出钱币。" : "";
}
Outcome CoinRelief::carryOut() const {
    if (std::string why = refusal(); !why.empty()) return refused(why);
    auto givers = sharesOf(power, coinsToSpare);
    std::size_t giver = 0;
    double moved = 0;
    int helped = 0;
    for (auto& [place, wanted] : sharesOf(power, missing)) {
        double left = wanted;
        while (left > 0 && giver < givers.size()) {
            const double part = std::min(left, givers[giver].coins);
            givers[giver].place->ExtraContent.money -= part;
            place->ExtraContent.money += part;
            left -= part, moved += part;
            if ((givers[giver].coins -= part) <= 0) givers[giver++].place->dealData();
        }
        if (left < wanted) ++helped, place->dealData();
    }
    if (giver < givers.size()) givers[giver].place->dealData();
    return done("已为" + std::to_string(helped) + "个据点调剂钱币" + doNumber(moved, 2, "两。"));
}

// The mint

struct Minting {
    static constexpr auto kind = "R119";
    static constexpr Ending ending{Then::GoesOn, Then::GoesOn};
    InfluenceId power;
    int coins = 0; ///< a day
    void describe(auto& form) { form.object(power), form.target(coins); }
    bool onDay(Action&) const {
        Influence* owner = getInfluence(power);
        if (!owner || !owner->isPlayer()) return false;
        if (coins > 0) owner->setMoney(coins), bookMoney(*owner, "makecoin", coins);
        return true;
    }
    void onLastDay() {}
    std::string line() const {
        const Influence* owner = getInfluence(power);
        return owner && owner->isPlayer() ? "每天铸造钱币" + std::to_string(coins) + "枚。" : "";
    }
};
template <> const bool runs<Minting> = enterKind<Minting>();

int MintOrder::ore() const { return story().getCitySpecialityCountByName(power, {"铜矿"})["铜矿"]; }
std::string MintOrder::refusal() const {
    const Influence* owner = getInfluence(power);
    if (!owner || !owner->isPlayer()) return "请选择你所属的势力。";
    if (!running<Minting>(power).empty()) return "钱监正在铸造，完工后才能再下一炉。";
    if (most() <= 0) return "铜矿不足三十份，不能开炉。铜矿多产于南方。";
    if (lots <= 0) return "请填写炉数！";
    return lots > most() ? "现有铜矿至多够" + std::to_string(most()) + "炉。" : "";
}
Outcome MintOrder::carryOut() const {
    if (std::string why = refusal(); !why.empty()) return refused(why);
    getInfluence(power)->useSpecialitybyName("铜矿", lots * ORE);
    file(Minting{power, lots * COINS}, DAYS);
    return done("陛下，钱监已经开炉，今后三十天每天入库" + std::to_string(lots * COINS) + "两。");
}
