#include "model/orders/SurplusFoodOrder.h"
#include "core/Random.h"
#include "core/Text.h"
#include "data/Lookup.h"
#include "data/PlaceKinds.h"
#include "data/StoryInfo.h"
#include "data/codes/Places.h"
#include "model/city/City.h"
#include "model/goods/Speciality.h"
#include "model/influence/Influence.h"
#include "model/world/ReportKinds.h"
#include <algorithm>
#include <cmath>

static constexpr int LEAST = 10000; // what a besieged place gets

static bool isStruck(const City& place, bool withPlague) {
    const CityEventId event = place.EventID;
    return event == state::Flood || event == state::Earthquake || event == state::Locusts ||
           event == state::Storm || event == state::Riot || (withPlague && event == state::Plague);
}
static bool isHardPressed(const City& place) {
    return place.EventID == state::War && place.People > 30000 && place.MinZhong > 300;
}
static double sumOver(const std::vector<CityId>& places, int CityFields::*value) {
    double sum = 0;
    for (CityId id : places)
        if (const City* place = getCity(id)) sum += place->*value;
    return sum;
}

SurplusFoodOrder SurplusFoodOrder::proposal(Use use, const Influence& power) {
    SurplusFoodOrder order{use, power.InfluenceID};
    for (const City* place : power.getCityList(use == Sale ? PlaceKind::AnyCity : 0))
        if (use == Sale || (use == Front ? isHardPressed(*place) : isStruck(*place, use == Relief)))
            order.places.push_back(place->CityID);
    switch (use) {
    case Front: order.food = LEAST; break;
    case Relief:
        order.food = std::floor(sumOver(order.places, &CityFields::People) * 0.2);
        order.notice = notice::GranariesOpened;
        break;
    case Farming:
        order.food = std::floor(sumOver(order.places, &CityFields::Area) * 0.05);
        order.notice = notice::Farming;
        break;
    case Sale:
        order.goods = randomReal() > 0.5 ? "稻米" : "小麦";
        order.food = std::floor(std::max(0.0, power.surplusFood()) * 0.5);
        const Speciality* grain = story().getNewCitySpeciality(order.goods);
        if (grain && grain->Buy > 0 && power.FoodPrice > 0 && !order.places.empty())
            order.count =
                int(order.food / power.FoodPrice / (double(grain->Buy) * double(order.places.size())));
    }
    return order;
}

std::string SurplusFoodOrder::refusal() const {
    const Influence* owner = getInfluence(power);
    if (use == Front && owner && owner->Food < LEAST) return "陛下，我方粮食不足一万石，不能进行“支前”。";
    if (!owner || places.empty())
        return use == Front  ? "陛下，没有可选据点。"
               : use == Sale ? "陛下，暂无售出的目标据点。"
                             : "陛下，暂无受灾据点。";
    return use == Sale && count <= 0 ? "陛下，暂无售出的物品。" : "";
}

std::string SurplusFoodOrder::question() const {
    const City* first = places.empty() ? nullptr : getCity(places[0]);
    const std::string cities = (first ? first->Name : "") + "等" + std::to_string(places.size()) + "个",
                      amount = doNumber(food) + "石";
    switch (use) {
    case Relief:
        return "陛下，现在" + cities + "城市共" + doNumber(sumOver(places, &CityFields::People)) +
               "人口受灾，是否从军粮中拨出" + amount + "进行赈灾？";
    case Farming:
        return "陛下，将满溢的军粮中拨出" + amount + "分发给" + cities + "受灾城市，鼓励灾民垦荒，是否执行？";
    case Sale:
        return "陛下，为了不浪费满溢的军粮，将" + amount + "的军粮投放到市场销售，" +
               (places.size() > 1 ? cities + "据点各得" : (first ? first->Name : "") + "得") + goods +
               doNumber(count) + "份，百姓陆续买去，货款才归入国库。是否执行？";
    default: return "";
    }
}

/// The besieged are fed, and many of them take up arms.
static std::string armPeople(City& place) {
    const int men = std::min(place.MinZhong * 10, place.People);
    place.ArmyCount += men, place.People -= men;
    place.MinZhong = int(place.MinZhong * 0.9);
    place.dealData();
    return "陛下，支援了" + place.Name + (place.Name.ends_with("城") ? "" : "城") + "10000粮食，驻军增加了" +
           std::to_string(men) + "人。";
}

Outcome SurplusFoodOrder::carryOut() const {
    if (std::string why = refusal(); !why.empty()) return refused(why);
    Influence& owner = *getInfluence(power);
    std::string words = use == Relief ? "收到赈灾物资的城市，纷纷开仓济民。"
                        : use == Farming
                            ? "收到粮食谷种的农户纷纷开垦荒地。"
                            : "陛下，溢出的粮食已投入市场销售，共" + std::to_string(places.size()) +
                                  "个据点各获得" + goods + doNumber(count) + "份。";
    owner.setFood(-food);
    for (CityId id : places) {
        City* place = getCity(id);
        if (!place || place->InfluenceID != power) continue;
        if (use == Front) {
            words = armPeople(*place);
            break;
        }
        if (use == Relief) place->updateEvent(state::Relief);
        if (use == Farming) place->EventID = state::Normal, place->Area += int(randomReal() * 5000 + 5000);
        if (use == Sale)
            City::addSpeciality2Store(place->Store, goods, count, story().getNewCitySpeciality(goods)->Sell);
        place->dealData();
    }
    owner.refreshFoodStatus();
    return done(words);
}
