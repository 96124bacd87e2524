#include "model/diplomacy/JointAttackOrder.h"
#include "core/Numbers.h"
#include "core/Text.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "model/city/City.h"
#include "model/diplomacy/Agreements.h"
#include "model/diplomacy/Dealings.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include <algorithm>
#include <set>

JointAttackOrder JointAttackOrder::proposal(const City& city) {
    JointAttackOrder order;
    // The neighbour against whom most friends would join.
    order.propose(city, Counterparts::Neighbours, [&] {
        int willing = 0;
        for (const Influence* one : order.partners()) willing += order.reluctance(*one) < 0;
        return -willing;
    });
    order.callWilling();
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
    if (std::string why = refusalAmong(Counterparts::Neighbours); !why.empty())
        return why == "请选择目标政权！" ? "请选择合攻政权！" : why;
    const auto possible = partners();
    if (possible.empty()) return "没有盟友愿意与" + they()->InfluenceName + "为敌。";
    const bool all = std::all_of(allies.begin(), allies.end(), [&](InfluenceId id) {
        return std::find(possible.begin(), possible.end(), getInfluence(id)) != possible.end();
    });
    return allies.empty() || !all ? "请选择联盟政权！" : "";
}
std::string JointAttackOrder::forecast() const {
    if (refusal() != "") return "";
    const auto willing = std::count_if(allies.begin(), allies.end(),
                                       [&](InfluenceId id) { return reluctance(*getInfluence(id)) < 0; });
    return "陛下，此次联合预计有" + std::to_string(willing) + "个政权愿意加盟攻打" + they()->InfluenceName +
           "，" + std::to_string(allies.size() - willing) + "个政权拒绝！是否执行？";
}

/// Everywhere around the enemy; a place that marches doubles its garrison first.
void JointAttackOrder::march(const std::vector<Influence*>& joined) {
    std::set<const City*> armed;
    for (City* place : they()->getCityList())
        for (City* near : place->getNearCity()) {
            if (near == place ||
                std::find(joined.begin(), joined.end(), near->getInfluence()) == joined.end())
                continue;
            place->setBesiegeToCity({near});
            if (!armed.insert(near).second) continue;
            near->ArmyCount = product(near->ArmyCount, 2);
            near->dealData();
        }
}

Outcome JointAttackOrder::carryOut() {
    if (std::string why = refusal(); !why.empty()) return refused(why);
    Influence &home = *we(), &enemy = *they();
    std::vector<Influence*> joined;
    for (InfluenceId id : allies)
        if (Influence* ally = getInfluence(id); ally && reluctance(*ally) < 0) joined.push_back(ally);
    auto fallOut = [&](Influence& one) {
        befriend(one, enemy, years().colder);
        story().updateInfluenceLeague(one.getLeagueInfo(target), -1);
    };
    fallOut(home);
    const int share = money / int(allies.size());
    std::vector<std::string> ids;
    for (Influence* ally : joined) {
        pay(home, *ally, share);
        befriend(home, *ally, years().friendlier);
        allyUnlessSubject(home, *ally, years().rounds);
        fallOut(*ally);
        ids.push_back(ally->InfluenceID.text());
    }
    if (Hero* ruler = home.Leader()) ruler->setCredit(std::min(300 * int(joined.size()), mostMerit));
    reward(*getHero(envoy));
    const Influence& first = *getInfluence(allies.front());
    if (joined.empty()) answers.push_back({first.LeaderID, "道不同不相为谋，请另寻他人！"});
    else {
        march(joined);
        file(Coalition{target, join(ids, ",")}, years().rounds);
        answers.push_back({first.LeaderID,
                           "好！" + enemy.InfluenceName + "专横无度，必成众矢之的，" +
                               (joined.size() > 1 ? "吾等" : "吾") + "愿加入，共讨逆贼！",
                           "S32"});
        bool freed = false;
        for (InfluenceId id : allies) freed |= getInfluence(id)->restoreHero(home.InfluenceID, from);
        if (freed) answers.push_back({{}, "陛下，两国交好，对方已经归还我方的俘虏！"});
    }
    return done("遵命，臣立即前往", "S31");
}
