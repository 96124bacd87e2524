#include "model/diplomacy/MarriageOrder.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "data/Which.h"
#include "data/codes/People.h"
#include "model/city/City.h"
#include "model/influence/Dealings.h"
#include "model/family/Marriage.h"
#include "model/goods/Item.h"
#include "model/hero/Hero.h"
#include <algorithm>

static bool mayMarry(const Hero& ruler) {
    return ruler.Sex == "男" && ruler.HealthyID == health::Adult && ruler.getHeroAge() >= 18;
}

std::vector<Hero*> MarriageOrder::brides() const {
    const Influence* home = we();
    const Hero* groom = host();
    if (!home) return {};
    return which(
        story().getInfluenceSinglePrincess2(home->InfluenceID, home->LeaderID),
        [&](const Hero& one) { return !one.isInfluenceLeader() && !(groom && areKin(one, *groom)); });
}

MarriageOrder MarriageOrder::proposal(const City& city) {
    MarriageOrder order;
    order.propose(city, Counterparts::Others, [&] {
        const Hero* groom = order.host();
        return groom && mayMarry(*groom) && !order.we()->isLeagueWithInfluence(order.target) &&
                       !order.isUnderAttack()
                   ? order.asked() - 10 * order.purse()
                   : never;
    });
    order.offer([&] { return order.asked(); });
    order.chooseBride();
    return order;
}
void MarriageOrder::chooseBride() {
    const auto offered = brides();
    if (std::find(offered.begin(), offered.end(), getHero(bride)) == offered.end())
        bride = offered.empty() ? HeroId() : offered.front()->HeroID;
}

double MarriageOrder::asked() const { return TreatyOrder::asked(10000, 10.0 * (money + 100000.0)); }
Prices MarriageOrder::prices() const {
    if (!we() || !they()) return {};
    Prices all = pricesOfTreaty({they()});
    Price worn{Price::Treasure, {}, "让公主带走{}"};
    for (const Item* item : we()->getItemList())
        if (std::ranges::count(story().isSetItem2Hero(item->ItemID), bride, &Hero::HeroID))
            worn.names.push_back(item->Name);
    all.push_back(std::move(worn));
    if (Hero* princess = getHero(bride)) all.push_back(priceOfLeaders({princess}));
    return all;
}
std::string MarriageOrder::forecast() const {
    const std::string price = closeness() < 0 || asked() >= 0 ? "" : listed(prices());
    return forecastOf(asked()) + (price.empty() ? "" : "此举将" + price + "。");
}

std::string MarriageOrder::refusal() const {
    if (std::string why = refusalAmong(Counterparts::Others); !why.empty()) return why;
    if (!host()) return "对方没有君主，无从联姻。";
    if (!mayMarry(*host())) return "对方君主不能迎娶公主。";
    const auto offered = brides();
    if (offered.empty()) return "我方没有可以许配给对方的公主。";
    return std::find(offered.begin(), offered.end(), getHero(bride)) == offered.end() ? "请选择公主！" : "";
}

Outcome MarriageOrder::carryOut() {
    if (std::string why = refusal(); !why.empty()) return refused(why);
    Influence &home = *we(), &other = *they();
    if (closeness() < 0 || asked() >= 0) answer("抱歉，你我道不同，不相为谋", "S28");
    else {
        renew(home, other, years().rounds);
        pay(home, other, money);
        befriend(home, other, years().friendlier);
        wed(*host(), *getHero(bride));
        reward(*getHero(envoy));
        answer("好，请回复贵方陛下，你我互结友好", "S27");
        freeCaptives(other);
    }
    return done("臣，立即前往！", "S26");
}
