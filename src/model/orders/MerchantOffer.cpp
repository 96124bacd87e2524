#include "model/orders/MerchantOffer.h"
#include "core/Numbers.h"
#include "core/Random.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include <algorithm>
#include <cmath>

std::optional<MerchantOffer> MerchantOffer::draw(const City& station) {
    const auto* goods = randomOf(station.Store.goods);
    const auto idle = story().getCityHeroNoAction(station.InfluenceID, station.CityID);
    Hero* const* officer = randomOf(idle);
    if (!goods || !officer) return std::nullopt;
    const Hero& trader = **officer;
    const double carried = std::ceil(trader.getHero2ArmyWeight() *
                                     (1 + 0.1 * (trader.GongXin > 0) + 0.2 * (trader.ShangCai > 0)));
    const int count = int(std::min<double>(cut(goods->count * 0.8), carried));
    if (count < LEAST) return std::nullopt;
    return MerchantOffer{station.CityID, trader.HeroID, goods->name, count, goods->sell};
}

void MerchantOffer::accept() const {
    if (Hero* trader = getHero(officer)) trader->setHeroAction(true);
    City* place = getCity(station);
    auto* stored = place ? place->Store.find(goods) : nullptr;
    if (!stored || !place->getInfluence()) return;
    stored->count = std::max(0, stored->count - count);
    place->dealData();
    place->getInfluence()->setMoney(price());
}
