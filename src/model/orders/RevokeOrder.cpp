#include "model/orders/RevokeOrder.h"
#include "core/Numbers.h"
#include "core/Text.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "data/codes/People.h"
#include "model/city/City.h"
#include "model/city/Expedition.h"
#include "model/city/Fall.h"
#include "model/city/HandOver.h"
#include "model/goods/Speciality.h"
#include "model/hero/Captives.h"
#include "model/influence/Influence.h"
#include "model/influence/Shelter.h"

RevokeOrder RevokeOrder::proposal(const City& city) { return {city.CityID}; }
std::string RevokeOrder::refusalAt(const City& city) {
    const Influence* power = city.getInfluence();
    const Hero* ruler = power ? power->Leader() : nullptr;
    if (!city.getCityArmyList().empty()) return "陛下，本城尚有部队驻扎，请先撤离所有部队后，再执行指令。";
    if (ruler && ruler->Position == city.CityID) return "陛下正在此地，不能弃城。";
    return power && power->getAllCityCount() <= 1 ? "这是我方最后的据点，不能放弃。" : "";
}

City* RevokeOrder::refuge() const {
    const City* here = getCity(city);
    const Influence* power = here ? here->getInfluence() : nullptr;
    return power ? shelterFor(*power, Guest::Official, *here) : nullptr;
}
int RevokeOrder::days() const {
    const City *here = getCity(city), *there = refuge();
    return here && there ? daysOfRetreat(*here, *there) : 0;
}

std::string RevokeOrder::refusal() const {
    const City* place = getCity(city);
    if (!place || !place->isOfPlayer()) return "此地不归我方管辖。";
    return refusalAt(*place);
}

static void carryGoods(City& from, City& to) {
    for (Speciality* goods : story().getCitySpecialityList(from.CityID, City::MAX_PROPERTY)) {
        takeGoods(to, goods->Name, goods->Count, goods->Sell);
        goods->Count = 0, goods->dealData();
    }
    for (auto& goods : from.Store.goods)
        City::addSpeciality2Store(to.Store, goods.name, goods.count, goods.sell);
    from.Store = CityStore();
    to.dealData();
}

/// Its news.
static std::string sack(City& place, City& refuge, Influence& power) {
    const double money = place.getExtraContent(City::money);
    power.setMoney(money);
    place.addExtraContent(City::money, 0);
    carryGoods(place, refuge);
    place.People /= 2;
    for (auto value : {&City::MinZhong, &City::NongYe, &City::GongYe, &City::ShangYe, &City::ChengFang,
                       &City::ZhiAn, &City::MinSheng})
        place.*value /= 2;
    power.setFamous(-RevokeOrder::FAME);
    for (Influence* other : story().getInfluenceList_Other(power.InfluenceID))
        power.setInfluenceFriendly(*other,
                                   power.getLeagueFriendly(other->InfluenceID) - RevokeOrder::FRIENDSHIP);
    for (Hero* official : story().getOfficalListWithoutLeader(power.InfluenceID))
        if (official->QualityID == quality::Loyal) official->updateHeroHonor(-RevokeOrder::LOYALTY);
    return (money > 0 ? "掠得金钱" + doNumber(money, 2, "两") + "，" : "") + "货物运往" + refuge.Name + "。";
}

Outcome RevokeOrder::carryOut() const {
    if (std::string why = refusal(); !why.empty()) return refused(why);
    City &place = *getCity(city), &there = *refuge();
    Influence& power = *place.getInfluence();
    const int march = days();
    for (Hero* prisoner : place.getCityPrisoner())
        if (prisoner->InfluenceID != power.InfluenceID) sendHome(*prisoner, place); // else he is taken along
    std::string loot;
    if (City* market = sacks ? shelterFor(power, Guest::Goods, place) : nullptr)
        loot = sack(place, *market, power);
    if (place.ArmyCount > 0) send(place, there, {place.ArmyCount}, march);
    there.HurtSoldier = sum(there.HurtSoldier, place.HurtSoldier), place.HurtSoldier = 0;
    there.dealData();
    place.removeLeader();
    for (Hero* one : story().getCityHero(power.InfluenceID, city)) one->moveCity(there.CityID);
    const std::string emperor = moveEmperor(power, place);
    endWhatWasBegun(place);
    handOver(place, {});
    return done("全军已撤出" + place.Name + "，退往" + there.Name + "。" + loot + emperor);
}
