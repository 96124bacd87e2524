#include "model/diplomacy/JointAttackOrder.h"
#include "core/Numbers.h"
#include "core/Text.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "model/city/City.h"
#include "model/diplomacy/Agreements.h"
#include "model/influence/Dealings.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include "model/orders/Price.h"
#include <algorithm>
#include <set>

/// What still runs against him or his house: each league calls up its members' men, and once is enough.
static const Action* leagueAgainst(InfluenceId enemy) {
    for (const Action* league : running<Coalition>())
        if (story().isOneHouse(contentOf<Coalition>(*league).enemy, enemy)) return league;
    return nullptr;
}

JointAttackOrder JointAttackOrder::proposal(const City& city) {
    JointAttackOrder order;
    // The neighbour against whom most places of friends would march; of those whom none borders, the one
    // against whom most friends would join.
    order.propose(city, Counterparts::Neighbours, [&] {
        if (leagueAgainst(order.target)) return never;
        order.callWilling();
        return -1000.0 * order.marching() - double(order.allies.size());
    });
    order.callWilling();
    if (!order.allies.empty()) order.term = int(std::size(treatyTerms)) - 1; // they join for any length
    return order;
}
void JointAttackOrder::callWilling() {
    allies.clear();
    for (const Influence* one : partners())
        if (reluctance(*one) < 0) allies.push_back(one->InfluenceID);
}

std::vector<Influence*> JointAttackOrder::partners() const {
    return they() ? counterparts(Counterparts::Partners, *they(), getCity(from)) : std::vector<Influence*>();
}

int JointAttackOrder::reluctance(const Influence& ally) const {
    Hero *officer = getHero(envoy), *host = ally.Leader();
    const Influence *home = we(), *enemy = they();
    if (!officer || !home || !enemy) return 0;
    auto apart = [&](const Influence& power) {
        const Hero* ruler = power.Leader();
        return ruler && host ? double(ruler->getFriendlyDValue(host)) : 0;
    };
    const int close = host ? officer->getCloseValue2HeroRelation(*host, 1) : 0;
    return cut(home->getLeagueFriendly(ally.InfluenceID) + apart(*home) / 6 + 10 * close -
               enemy->getLeagueFriendly(ally.InfluenceID) - (50 - apart(*enemy) / 5) - 10 * ties() -
               enemy->Famous / 10.0 - money / 200.0 / years().rounds);
}

std::string JointAttackOrder::refusal() const {
    if (std::string why = refusalAmong(Counterparts::Neighbours); !why.empty()) {
        if (why != "请选择目标政权！") return why;
        const auto neighbours = counterparts(Counterparts::Neighbours, *we());
        return std::ranges::all_of(neighbours, [](auto* one) { return leagueAgainst(one->InfluenceID); })
                   ? "讨伐各邻国的联盟均未期满。"
                   : "请选择合攻政权！";
    }
    if (const Action* league = leagueAgainst(target))
        return "讨伐" + they()->InfluenceName + "的联盟尚未期满，还有" + std::to_string(league->Days) +
               "天。请选择其他政权。";
    const auto possible = partners();
    if (possible.empty())
        return counterparts(Counterparts::Bound, *we()).empty()
                   ? "我方还没有盟友，请先与人结盟。"
                   : "盟友或与" + they()->InfluenceName + "交好，或已与其交战，无人可邀。";
    const bool all = std::all_of(allies.begin(), allies.end(), [&](InfluenceId id) {
        return std::find(possible.begin(), possible.end(), getInfluence(id)) != possible.end();
    });
    if (allies.empty() || !all) return "请选择联盟政权！";
    return "";
}
std::vector<Influence*> JointAttackOrder::willing() const {
    std::vector<Influence*> all;
    for (InfluenceId id : allies)
        if (Influence* ally = getInfluence(id); ally && reluctance(*ally) < 0) all.push_back(ally);
    return all;
}
/// Where places of these powers border a place of the enemy.
using Frontier = std::vector<std::pair<City*, City*>>;
static Frontier frontier(const Influence& enemy, const std::vector<Influence*>& powers) {
    Frontier all;
    for (City* place : enemy.getCityList())
        for (City* near : place->getNearCity())
            if (near != place && std::ranges::count(powers, near->getInfluence()))
                all.push_back({place, near});
    return all;
}
static int marchingFrom(const Frontier& border) {
    std::set<const City*> all;
    for (auto& [place, near] : border)
        if (place->getArmyCount()) all.insert(near); // they send as many men as stand there
    return int(all.size());
}
int JointAttackOrder::marching() const { return they() ? marchingFrom(frontier(*they(), willing())) : 0; }
std::string JointAttackOrder::outlook() const {
    const std::vector<Influence*> joined = willing();
    if (joined.empty()) return allies.empty() ? "" : "所选各方都不愿加盟，执意出兵，便是我方独自作战。";
    const std::string length = std::to_string(years().rounds);
    const Frontier border = frontier(*they(), joined);
    const int from = marchingFrom(border), level = we()->level(),
              places = they()->getCityCount(PlaceKind::SettledPlace);
    return "与加盟者结盟" + length + "旬。" +
           (from ? "盟友将从" + std::to_string(from) + "处据点出兵，以" + length + "天为限"
                 : (border.empty() ? "盟友都不与其接壤" : "接壤的敌方据点没有守军") +
                       std::string("，无人出兵；") + length + "天后期满") +
           (level < 5 || level > 11 ? "。"
            : places <= Coalition::remnant
                ? "；未能重创敌方，我方爵位降一级。"
                : "；" + they()->InfluenceName + "有" + std::to_string(places) + "处据点，届时若多于" +
                      std::to_string(Coalition::remnant) + "处，我方爵位降一级。");
}

Prices JointAttackOrder::prices() const {
    if (!we() || !they()) return {};
    Prices all = pricesOfWar(*we(), {they()});
    for (Price& price : pricesOfTreaty(willing())) all.push_back(std::move(price));
    return all;
}
std::string JointAttackOrder::forecast() const {
    if (refusal() != "") return "";
    const std::size_t willing = this->willing().size();
    const std::string price = listed(prices());
    return "陛下，此次联合预计有" + std::to_string(willing) + "个政权愿意加盟攻打" + they()->InfluenceName +
           "，" + std::to_string(allies.size() - willing) + "个政权拒绝！" +
           (price.empty() ? "" : "我方将" + price + "。") + "是否执行？";
}

/// From everywhere around the enemy; each place there doubles its garrison as well.
void JointAttackOrder::march(const std::vector<Influence*>& joined) {
    std::set<const City*> armed;
    for (auto& [place, near] : frontier(*they(), joined)) {
        place->setBesiegeToCity({near});
        if (!armed.insert(near).second) continue;
        near->ArmyCount = product(near->ArmyCount, 2);
        near->dealData();
    }
}

Outcome JointAttackOrder::carryOut() {
    if (std::string why = refusal(); !why.empty()) return refused(why);
    Influence &home = *we(), &enemy = *they();
    const std::vector<Influence*> joined = willing();
    auto fallOut = [&](Influence& one) {
        befriend(one, enemy, years().colder);
        one.setInfluenceEnemy(target);
    };
    fallOut(home);
    const int share = money / int(allies.size());
    std::vector<std::string> ids;
    for (Influence* ally : joined) {
        pay(home, *ally, share);
        befriend(home, *ally, years().friendlier);
        renew(home, *ally, years().rounds);
        fallOut(*ally);
        ids.push_back(ally->InfluenceID.text());
    }
    if (Hero* ruler = home.Leader()) ruler->setCredit(std::min(300 * int(joined.size()), mostMerit));
    reward(*getHero(envoy));
    if (joined.empty()) {
        answers.push_back({getInfluence(allies.front())->LeaderID, "道不同不相为谋，请另寻他人！"});
        return done("遵命，臣立即前往", "S31");
    }
    march(joined);
    file(Coalition{target, join(ids, ","), enemy.getAllCityCount(), enemy.getArmyCount()}, years().rounds);
    answers.push_back({joined.front()->LeaderID,
                       "好！" + enemy.InfluenceName + "专横无度，必成众矢之的，" +
                           (joined.size() > 1 ? "吾等" : "吾") + "愿加入，共讨逆贼！",
                       "S32"});
    bool freed = false;
    for (InfluenceId id : allies) freed |= getInfluence(id)->restoreHero(home.InfluenceID, from);
    if (freed) answers.push_back({{}, "陛下，两国交好，对方已经归还我方的俘虏！"});
    return done("遵命，臣立即前往", "S31");
}
