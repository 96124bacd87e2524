#include "model/influence/Dealings.h"
#include "core/Numbers.h"
#include "core/Text.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "data/codes/People.h"
#include "core/GlobalConstant.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"
#include "model/goods/Item.h"
#include "model/world/ReportKinds.h"
#include "model/world/World.h"
#include <algorithm>

int pay(Influence& from, Influence& to, double money) {
    const int paid = clamped(money, 0, std::max(0, from.Money));
    from.setMoney(-paid);
    to.setMoney(paid);
    return paid;
}
int payFood(Influence& from, Influence& to, double food) {
    const int paid = clamped(food, 0, std::max(0, from.Food));
    from.setFood(-paid);
    to.setFood(paid);
    return paid;
}
std::string inWords(double money, double food) {
    return (money ? "金钱" + doNumber(money, 2, "两") : "") + (money && food ? "，" : "") +
           (food ? "军粮" + doNumber(food, 2, "石") : "");
}
double sizeOf(const Influence& power) { return power.getPeopleCount() + 5.0 * power.getArmyCount(); }
bool canSwallow(const Influence& power, const Influence& weaker) {
    if (story().headOf(weaker.InfluenceID) != weaker.InfluenceID) return false; // it isn't its own to give
    return sizeOf(weaker) < sizeOf(power) && weaker.getAllCityCount() <= power.getAllCityCount();
}
void restore(Hero& captive) {
    const Influence* home = captive.getInfluence();
    const bool consort = home && captive.Sex == "女" && story().getHeroMarry(home->LeaderID, captive.HeroID);
    captive.IdentityID = consort ? identity::Consort : identity::Official;
    captive.dealData();
}
void hand(Item& treasure, Influence& to) {
    for (Hero* bearer : story().isSetItem2Hero(treasure.ItemID)) bearer->removeItem(treasure);
    treasure.InfluenceID = to.InfluenceID, treasure.CityID.clear(), treasure.DiscoverType = 0,
    treasure.isShow = 1;
    treasure.dealData();
}
bool demandFrom(Influence& player, int type, const std::function<bool(const City&, const City&)>& fits) {
    World& world = *GlobalConstant::world;
    for (City* ours : player.getCityList()) {
        // Nobody covets a mine or a view.
        if (type != request::TheySubmit &&
            (ours->isMatchCityLook(PlaceKind::Mine) || ours->isMatchCityLook(PlaceKind::ScenicLook)))
            continue;
        for (City* theirs : ours->getNearCity()) {
            Influence* owner = theirs->getInfluence();
            if (!owner || owner == &player || !fits(*ours, *theirs)) continue;
            Request demand{.type = type};
            demand.path = world.getPath2City(*theirs, *ours).path;
            if (demand.path.empty()) continue;
            demand.city = ours->CityID, demand.nearcity = theirs->CityID,
            demand.influence = owner->InfluenceID;
            world.reports<Request>().push_back(demand);
            return true;
        }
    }
    return false;
}
