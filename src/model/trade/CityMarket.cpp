#include "core/GlobalConstant.h"
#include "core/Numbers.h"
#include "core/Random.h"
#include "core/Text.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "data/codes/Armies.h"
#include "model/army/Army.h"
#include "model/city/City.h"
#include "model/goods/Speciality.h"
#include "model/influence/Influence.h"
#include "model/world/World.h"

/// The market of a place: caravans fill it, the people buy from it with their own coins. And the titles of
/// great cities.

void City::addSpeciality2Store(CityStore& store, const std::string& name, int count, int price) {
    if (count <= 0) return;
    auto* goods = store.find(name);
    if (!goods) goods = &store.goods.emplace_back(CityStore::Goods{name});
    store.unread.clear();
    double total = double(goods->count) + count;
    goods->sell = cut(std::ceil((double(goods->count) * goods->sell + double(count) * price) / total));
    goods->count = cut(total);
}
void City::removeSpeciality2Store(CityStore& store, const std::string& name, int count) {
    auto* goods = store.find(name);
    if (!goods || count <= 0) return;
    goods->count -= std::min(goods->count, count);
    if (goods->count <= 0) std::erase_if(store.goods, [&](auto& g) { return g.name == name; });
}

void City::addBusinessStore(const Army& caravan) {
    if (caravan.ArmyType != armyType::Caravan || caravan.Business.empty()) return;
    for (auto& load : cargo(caravan))
        if (Speciality* goods = getSpeciality(load.goods))
            addSpeciality2Store(Store, goods->Name, load.count, goods->Sell);
    dealData();
}
void City::getNeedByBusiness(const Army& caravan) {
    if (caravan.ArmyType != armyType::Caravan || !isOfPlayer()) return;
    for (auto& load : cargo(caravan))
        if (Speciality* goods = getSpeciality(load.goods)) setNeed(goods->Name, -load.count);
}
std::vector<City::Load> City::cargo(const Army& caravan) {
    std::vector<Load> loads;
    for (auto& item : split(caravan.Business, '_')) {
        auto parts = split(item, ',');
        if (parts.size() != 2) continue;
        int count = cut(std::strtod(parts[1].c_str(), nullptr));
        if (count > 0) loads.push_back({SpecialityId(parts[0]), count});
    }
    return loads;
}

double City::useStoreUseValue() const {
    static constexpr double wealth[] = {0, 0.1, 0.3, 0.5, 0.8, 1.2, 1.5, 2, 2.5};
    return (People + 2.0 * NormalSoldier + 5.0 * getArmyCount()) * NongYe * 0.0001 *
           ((NongGeng + XuMu) * 0.0002 + (ShangYe + KaiHua + MinSheng + ZhiAn) * 0.0001 +
            getBoom() * 0.00005 + wealth[getValue2Level()]);
}

static double supplyOf(const CityStore::Goods& goods, double canSpend) {
    if (goods.count <= 0 || goods.sell <= 0) return 0;
    double demand = std::floor(std::trunc(canSpend) / goods.sell);
    return demand > 0 ? goods.count / demand : 10000;
}
static constexpr double glut = 7;
struct MarketState {
    double above;
    const char* word;
    double price;
};
static const MarketState& marketState(double supply) {
    static constexpr MarketState states[] = {
        {10, "积压", 0.2}, {glut, "过剩", 0.5}, {4, "平稳", 1}, {1, "短缺", 1.05}, {-1, "奇缺", 1.2}};
    for (auto& state : states)
        if (supply > state.above) return state;
    return states[4];
}
double City::getSpecialitySellPriceByStore(const std::string& name) const {
    auto* goods = Store.find(name);
    return goods ? supplyOf(*goods, useStoreUseValue()) : 0;
}
int City::roomInStore(const Speciality& goods) const {
    const auto* stored = Store.find(goods.Name);
    const double demand = std::floor(useStoreUseValue() / std::max(1, goods.Sell));
    return clamped(glut * demand - (stored ? stored->count : 0), 0, MAX_SPECIALITY);
}
const char* City::useStoreInfo(const std::string& name) const {
    return marketState(getSpecialitySellPriceByStore(name)).word;
}
double City::useStoreValue(const std::string& name) const {
    return marketState(getSpecialitySellPriceByStore(name)).price;
}
double City::worthInStore(const Speciality& goods, int count) const {
    const auto* stored = Store.find(goods.Name);
    const CityStore::Goods all{goods.Name, sum(stored ? stored->count : 0, count), goods.Sell};
    return std::ceil(double(count) * goods.Sell * marketState(supplyOf(all, useStoreUseValue())).price);
}
bool City::isNeedBusiness(const std::string& name) const { return getSpecialitySellPriceByStore(name) <= 4; }
bool City::isHaveSpeciality2Store(const std::string& name) const { return Store.find(name); }
double City::getCityStoreValue() const {
    double value = 0;
    for (auto& goods : Store.goods) value += double(goods.count) * goods.sell;
    return value;
}

void City::refreshStore() {
    double coins = ExtraContent.money;
    Influence* power = getInfluence();
    if (!power || !isOfPlayer() || isMatchCityLook(PlaceKind::Station) || Store.goods.empty() || coins <= 0)
        return;
    double canSpend = useStoreUseValue(), budget = canSpend * (0.2 + 0.6 * randomReal()), spent = 0;
    for (auto& goods : Store.goods) {
        // What costs nothing goes at once.
        int units = goods.sell > 0 ? clamped(std::floor(budget / goods.sell), 0, goods.count) : goods.count;
        double cost = std::ceil(goods.sell * marketState(supplyOf(goods, canSpend)).price * units);
        if (coins < spent + cost) break;
        spent += cost;
        goods.count -= units;
    }
    std::erase_if(Store.goods, [](auto& goods) { return goods.count <= 0; });
    if (spent > 0) {
        power->setMoney(spent);
        if (World* world = GlobalConstant::world) {
            world->addUseMoney("storeuse", spent);
            world->addUseInfo("city_store", CityID.text(), spent);
        }
        ExtraContent.money = coins - spent;
        setCityData2UseSpeciality(spent);
    }
    dealData();
}

const char* City::getCityTitleName(int n) {
    static constexpr const char* names[] = {"大治之城", "富饶之城", "财富之城", "金汤之城",
                                            "新兴之城", "中兴之城", "农耕之城", "工业之城",
                                            "神圣之城", "航海之城", "养生之城", "建筑之城"};
    return n >= 1 && n <= 12 ? names[n - 1] : "";
}
void City::saveCityTitle(int n) {
    if (n == 0) DefaultSpecialArmyIcon.clear();
    else (DefaultSpecialArmyIcon += DefaultSpecialArmyIcon.empty() ? "" : ",") += std::to_string(n);
    dealData();
}
