#include "model/court/Errand.h"
#include "core/GlobalConstant.h"
#include "core/Numbers.h"
#include "core/Random.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "data/codes/People.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"

Errand Errand::of(const Hero& official) {
    return {official.InfluenceID, official.HeroID, official.getHeroCorruptedValue(), official.getHeroTotal()};
}

Hero* Errand::official() const {
    Hero* official = getHero(hero);
    const bool serves =
        official && GlobalConstant::isPlayer(power) && story().isOneHouse(official->InfluenceID, power);
    return serves && official->HealthyID != health::Dead ? official : nullptr;
}
std::string Errand::whyLost() const {
    if (official()) return "";
    const Hero* gone = getHero(hero);
    if (!gone) return "官员已不知去向";
    return gone->getFullName() + (gone->HealthyID == health::Dead ? "已故" : "已不为我方效力");
}
void Errand::graft(City* place) const {
    if (Hero* thief = official()) ::graft(*thief, corrupted, place);
}

void graft(Hero& official, double corrupted, City* place) {
    static constexpr struct {
        double above;
        int houses, servants;
    } bands[] = {{40, 7, 15}, {30, 5, 10}, {20, 3, 7}, {15, 1, 3}};
    for (auto& band : bands) {
        if (corrupted <= band.above) continue;
        const auto owned = official.getCity2ExtraContent();
        if (City* const* where = randomOf(owned)) place = *where;
        if (!place) return;
        auto add = [&](Holding kind, double more) {
            official.addExtraContent(kind, place->CityID,
                                     official.getExtraContent(kind, place->CityID) + more);
        };
        add(Holding::Money, cut(corrupted * 1000));
        add(Holding::House, band.houses);
        add(Holding::Servant, band.servants);
        return official.dealData();
    }
}
