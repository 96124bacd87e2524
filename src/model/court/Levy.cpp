#include "model/court/Levy.h"
#include "core/GlobalConstant.h"
#include "core/Numbers.h"
#include "core/Random.h"
#include "data/Lookup.h"
#include "data/codes/People.h"
#include "model/city/City.h"
#include "model/court/Decree.h"
#include "model/hero/Hero.h"
#include "model/influence/Announce.h"
#include "model/world/World.h"
#include <algorithm>
#include <cmath>

template <> const bool runs<Levy> = enterKind<Levy>();

static double resistanceOf(const City& city) {
    const double order = 3000.0 - city.MinZhong - city.ZhiAn - city.NongYe;
    return city.getExtraContent(City::household_big) * 100 + city.getExtraContent(City::household) * 4 +
           city.getExtraContent(City::household_farm) * 2 + order * order;
}

/// The households of those who lose their land break up, and the place suffers.
static void ruin(City& city) {
    const double big = std::ceil(city.getExtraContent(City::household_big) * 0.1),
                 small = std::ceil(city.getExtraContent(City::household) * 0.05);
    city.addExtraContent(City::household, city.getExtraContent(City::household) - small);
    city.addExtraContent(City::household_big, city.getExtraContent(City::household_big) - big);
    city.addExtraContent(City::household_farm,
                         city.getExtraContent(City::household_farm) + 10 * big + 2 * small);
    for (auto value : {&City::MinZhong, &City::ZhiAn, &City::NongYe})
        city.*value -= cut(std::ceil(city.*value * (0.1 + 0.1 * randomReal())));
    city.dealData();
}
/// Such work lifts some tempers and hurts others.
static void wear(Hero& hero) {
    const double luck = randomReal();
    HeroStatusId then;
    if (hero.PersonalityID == personality::Rash)
        then = luck < 0.1 ? condition::Inspired : luck > 0.9 ? condition::Wounded : HeroStatusId();
    if (hero.PersonalityID == personality::Resolute)
        then = luck < 0.1 ? condition::Eager : luck > 0.9 ? condition::Hurt : HeroStatusId();
    if (then && hero.setStatus(then)) GlobalConstant::world->objHeroStatus[hero.HeroID] = then;
}

bool Levy::onDay(Action& order) {
    City* city = getCity(place);
    if (!city) return false;
    if ((order.Days - 1) % 10 != 0) return true;
    Hero* officer = getHero(hero);
    Influence* power = getInfluence(GlobalConstant::InfluenceID);
    auto fail = [&](const std::string& why) {
        return tellLapseOf(place, "强征私田", why, men > 0 ? std::to_string(men) + "名士兵散去" : ""), false;
    };
    if (!power || !city->isOfOurHouse()) {
        if (isGivenAway(*city)) comeHome(), men = 0;
        return fail("此地已不归我方管辖");
    }
    if (!officer) return fail("官员已不知去向");
    const double force = (1.0 + men) * (1 + payment) + officer->Control * 10 + officer->Power * 5 +
                         officer->RenDe * 2000 + officer->GongXin * 1000;
    if (resistanceOf(*city) + resistance > force) return fail("田主抗命，官兵不敌");
    const double owned = city->getExtraContent(City::private_fields);
    const int taken = cut(std::min({std::ceil(land * 0.2), double(rest), owned}));
    if (taken <= 0) return fail("已无私田可征");

    city->addExtraContent(City::private_fields, owned - taken);
    rest -= taken;
    if (const double paid = std::min(double(power->Money), taken * price); paid > 0) {
        power->setMoney(-paid);
        city->addExtraContent(City::money, city->getExtraContent(City::money) + paid);
        bookMoney(*power, "field2rob", paid);
    }
    ruin(*city);
    men = std::max(0, men - cut(std::ceil(men * (0.01 + 0.02 * randomReal()))));
    wear(*officer);
    if (rest > 0) return keep(order, *this), true;
    comeHome();
    tellDecreeOf(*city, "强征私田" + std::to_string(land) + "亩，官兵归营。");
    return false;
}
void Levy::comeHome() const {
    City* city = getCity(place);
    if (!city) return;
    city->takeSoldiers(men);
    city->dealData();
}
void Levy::onLastDay() const {
    if (getCity(place))
        tellLapseOf(place, "强征私田", "期限已到", men > 0 ? std::to_string(men) + "名士兵散去" : "");
}
std::string Levy::line() const {
    const City* city = getCity(place);
    return city ? city->Name + "强征私田，尚余" + std::to_string(rest) + "亩。" : "";
}
