#include "model/trade/TradeCountry.h"
#include "core/GlobalConstant.h"
#include "core/Numbers.h"
#include "core/Random.h"
#include "core/Text.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "data/rules/RulesCity.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include <algorithm>

using F = TradeCountryFields;
static constexpr int F::*crafts[] = {&F::NongGeng, &F::XuMu,   &F::GongYi,  &F::JunShi,
                                     &F::WuQi,     &F::YiShu,  &F::JianZhu, &F::XueShu,
                                     &F::ZongJiao, &F::KaiHua, &F::HangHai, &F::YiXue};
static constexpr int F::*government[] = {&F::MinZhong,  &F::NongYe, &F::GongYe,   &F::ShangYe,
                                         &F::ChengFang, &F::ZhiAn,  &F::MinSheng, &F::ShengYu};

void TradeCountry::dealData() {
    for (auto value : {&F::People, &F::Area, &F::Friendly, &F::ArmyCount})
        this->*value = std::clamp(this->*value, 0, 999999999);
    for (auto value : crafts) this->*value = std::clamp(this->*value, 1, 999);
    for (auto value : government) this->*value = std::clamp(this->*value, 1, 999);
}

int TradeCountry::getDevelopment() const {
    int total = 0;
    for (auto value : government) total += this->*value;
    return total;
}
int TradeCountry::getCivilization() const {
    int total = 0;
    for (auto value : crafts) total += this->*value;
    return total;
}
std::string TradeCountry::getCulture() const {
    auto* row = story().getCulture(CultureID);
    return row ? row->Culture : "";
}

/// A state of the country, and the shares by which a season in it changes people, land, troops and skills:
/// the least, and how much more it may be.
struct Season {
    const char *code, *name;
    double chance; ///< draws up to here
    struct Change {
        double least, range;
    } people, area, army, skills;
};
static constexpr Season seasons[] = {
    {fortune::Decline, "衰败", 0.05, {-0.03, -0.02}, {-0.1, -0.1}, {-0.2, -0.1}, {-0.03, -0.02}},
    {fortune::Expansion, "扩张", 0.1, {0.15, 0.15}, {0.15, 0.15}, {0.1, 0.1}, {0.15, 0.15}},
    {fortune::Harvest, "丰收", 0.2, {0.05, 0.05}, {0, 0}, {0.03, 0.02}, {0.05, 0.05}},
    {fortune::Plague, "瘟疫", 0.27, {-0.1, -0.1}, {0, 0}, {-0.2, -0.1}, {-0.1, -0.1}},
    {fortune::War, "战争", 0.35, {-0.02, -0.03}, {0, 0}, {0.1, 0.1}, {-0.02, -0.03}},
    {fortune::Unrest, "动乱", 0.45, {-0.02, -0.03}, {0, 0}, {0.02, 0.03}, {-0.02, -0.03}},
    {fortune::Famine, "饥荒", 0.51, {-0.05, -0.05}, {0, 0}, {-0.2, -0.1}, {-0.05, -0.05}},
    {fortune::Normal, "正常", 1, {0.01, 0.02}, {0.01, 0.02}, {0.01, 0.02}, {0.01, 0.02}}};

std::string TradeCountry::getEventName() const {
    for (auto& season : seasons)
        if (EventID == season.code) return season.name;
    return "";
}

void TradeCountry::refreshEvent() {
    const double draw = randomReal();
    const Season* season =
        std::find_if(std::begin(seasons), std::end(seasons), [&](auto& s) { return draw <= s.chance; });
    const auto possible = split(Events, ',');
    if (std::find(possible.begin(), possible.end(), season->code) == possible.end())
        season = std::end(seasons) - 1;
    EventID = season->code;
    auto change = [this](int F::*value, const Season::Change& by) {
        const double share = std::abs(by.least) + std::abs(by.range) * randomReal();
        const int much = cutDown(this->*value * share);
        this->*value = sum(this->*value, by.least < 0 ? -much : much);
    };
    change(&F::People, season->people);
    change(&F::Area, season->area);
    change(&F::ArmyCount, season->army);
    for (auto value : crafts) change(value, season->skills);
    for (auto value : government) change(value, season->skills);
    dealData();
}

double TradeCountry::getMaxExportValue() const {
    const double people = People + 30.0 * ArmyCount;
    const int taste = cut(0.055 * GongYi + 0.025 * YiShu + 0.005 * XueShu + 0.03 * KaiHua + 0.045 * HangHai);
    const int wealth =
        cut(0.045 * GongYe + 0.065 * ShangYe + 0.03 * ZhiAn + 0.15 * MinSheng + 0.08 * ShengYu);
    const double value = people * taste * wealth * 0.000025;
    return value ? value : 1;
}

int TradeCountry::friendshipFor(double share) {
    return share > 1      ? 10
           : share > 0.8  ? 6
           : share > 0.6  ? 2
           : share > 0.5  ? 1
           : share < 0.05 ? -10
           : share < 0.2  ? -6
           : share < 0.4  ? -2
                          : 0;
}
void TradeCountry::refreshTradeCountryFriendly() {
    const auto records = story().getTradeCountryRecordByID(CountryID);
    if (records.empty()) return;
    const int now = story().nGameRounds;
    double sold = 0;
    for (auto* record : records)
        if (record->Mode == 2 && record->GameRounds >= now - 9 && record->GameRounds < now)
            sold += record->Total;
    Friendly += friendshipFor(sold / getMaxExportValue());
    dealData();
}

void TradeCountry::refreshSpeciality() {
    auto goods = sold();
    if (!goods) return;
    const int made =
        cut(People * (NongYe * 0.0001) *
            (0.055 * GongYi + 0.025 * YiShu + 0.045 * GongYe + 0.025 * ShangYe + 0.02 * ZhiAn) * 0.001);
    constexpr int most = 99999999;
    for (ForeignGood& good : *goods)
        if (good.capacity > 0 && good.count < most)
            good.count = std::min(most, sum(good.count, cut(std::ceil(double(made) / good.capacity))));
    keepSold(*goods);
}

int TradeCountry::thanksFor(double value) const {
    const double share = value / getMaxExportValue(); // ten points for a season's trade
    return share >= 1 ? 10 : cut(share * 10);
}
double TradeCountry::worthOfAid(int goods, int money, int food, double foodPrice, const Hero& envoy) {
    const double skill = 1 + 0.005 * envoy.Intelligence + 0.003 * envoy.Knowledge +
                         (envoy.GongXin > 0 ? 0.2 : 0) + (envoy.ShuiKe > 0 ? 0.15 : 0);
    return double(goods) + money + food / std::max(1.0, foodPrice) * skill;
}
void TradeCountry::addFriendly2Support(int goods, int money, int food, double foodPrice, const Hero& envoy) {
    Friendly += thanksFor(worthOfAid(goods, money, food, foodPrice, envoy));
    dealData();
}
void TradeCountry::forgetUs() {
    Friendly = 0;
    brokenFriendly();
}
void TradeCountry::brokenFriendly() {
    isFriendly = 0;
    AutoLandBusiness.clear(), AutoWaterBusiness.clear();
    dealData();
}

void refreshTradeCountries() {
    const StoryInfo& date = story();
    const bool isPlayed = getInfluence(GlobalConstant::InfluenceID);
    for (TradeCountry* country : story().getTradeCountryList()) {
        if (isPlayed && date.isFstRoundOfSeason()) country->refreshTradeCountryFriendly();
        if (date.isSecRoundOfSeason()) country->refreshEvent();
        country->refreshTradeTeam();
        country->refreshSpeciality();
        country->refreshTrade2Buy();
    }
    if (!isPlayed || !date.isFstRoundOfMonth()) return;
    for (TradeCountry* country : randomSort(date.getTradeCountryList())) // one a month, with a gift or a wish
        if (randomReal() > 0.6) return country->refreshTradeEvent();
}
