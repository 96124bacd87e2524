#include "model/diplomacy/ThreatOrder.h"
#include "core/Numbers.h"
#include "data/Lookup.h"
#include "data/codes/People.h"
#include "data/codes/Powers.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"
#include "model/influence/Announce.h"
#include "model/influence/Bonds.h"
#include <algorithm>

ThreatOrder ThreatOrder::proposal(const City& city) {
    ThreatOrder order;
    order.propose(
        city, Counterparts::LowerRanks,
        [&] { return order.demandWhatTheyGive() ? -order.they()->getAllCityCount() : 1; }, false);
    order.demandWhatTheyGive();
    return order;
}
bool ThreatOrder::demandWhatTheyGive() {
    for (mode = 0; mode < 2; ++mode)
        if (succeeds()) return true;
    mode = 0;
    return false;
}

static bool isGreat(const Influence& power) { return power.level() >= 1 && power.level() <= 3; }

static double weight(const Influence& power) {
    return power.Famous * 100.0 + power.getArmyCount() * 10.0 + power.getPeopleCount() +
           power.getAllCityCount() * 10000.0;
}

bool ThreatOrder::annexed() const {
    const Influence &home = *we(), &other = *they();
    const AmbitionId ambition = host()->AmbitionID;
    if (!isGreat(home) || other.StyleID == rank::Emperor || other.getAllCityCount() > 2 ||
        ambition == ambition::Throne || ambition == ambition::SecondToOne)
        return false;
    const int friendly = home.getLeagueFriendly(target);
    const double ours = std::trunc(weight(home) + friendly * 100 + ties() * 10),
                 theirs = std::trunc(weight(other)) * (friendly == 49 ? 50 : 1); // strangers
    return theirs > 0 ? ours / theirs > 20 : ours > 0;
}

bool ThreatOrder::subdued() const {
    const Influence &home = *we(), &other = *they();
    const Hero &ours = *home.Leader(), &theirs = *host(), &officer = *getHero(envoy);
    if (!isGreat(home) || home.Famous - other.Famous <= 1000 || home.getLeagueFriendly(target) <= 60)
        return false;
    static constexpr int pride[] = {0, 150, 100, 80, 60, 50, 40, 30, 20, 10, 5, 0, 0};
    const Hero* counsellor = other.Counsellor();
    const int persuasion = ours.Control + ours.Knowledge + (ours.RenDe > 0 ? 50 : 0) + officer.Intelligence +
                           (officer.ShuiKe > 0 ? 20 : 0) + (officer.GongXin > 0 ? 20 : 0);
    const double resistance =
        theirs.Control + theirs.Knowledge + (counsellor ? counsellor->Intelligence : 0) +
        ours.getFriendlyDValue(&theirs) / 6.0 - ties() * 5 + pride[std::max(0, other.level())];
    return persuasion > cut(resistance);
}
bool ThreatOrder::succeeds() const {
    return we() && we()->Leader() && host() && getHero(envoy) && (mode ? subdued() : annexed());
}

std::string ThreatOrder::forecast() const {
    return mode ? std::string("附属：对方保留自己的政权，每季向我方进贡，但日后") + mayChangeLord +
                      "。我方须位列前三等爵位，声望远高于对方，且双方友好。"
                : "兼并：对方政权不复存在，人员、据点和钱粮尽归我方。我方须位列前三等爵位，对方弱小而无野心，"
                  "才会答应。";
}
std::string ThreatOrder::consult() {
    if (Hero* officer = getHero(envoy)) officer->setHeroAction(true), asked = envoy;
    return succeeds() ? "陛下，此行必有所获。" : "陛下，恐不能如您所愿。";
}

std::string ThreatOrder::refusal() const {
    const Hero* officer = getHero(envoy);
    std::string why = refusalAmong(Counterparts::LowerRanks, officer && asked == envoy);
    if (!why.empty()) return why;
    if (!isGreat(*we()))
        return "我方名位仅为“" + we()->getInfluenceStyle() + "”，须至“" + we()->titleOf(rank::Duke) +
               "”以上，他人才肯归降。";
    return we()->Leader() && host() ? "" : "没有君主，无从谈起。";
}

Outcome ThreatOrder::carryOut() {
    if (std::string why = refusal(); !why.empty()) return refused(why);
    Influence &home = *we(), &other = *they();
    getHero(envoy)->setHeroAction(true);
    if (!succeeds()) answer(mode ? "汝等痴心妄想！" : "吾宁死不降！", mode ? "S93" : "S35");
    else if (mode) {
        answer("吾愿归顺！", "S92");
        other.setAttached(home);
        notifySubmission({&other}, home);
    } else {
        answer("吾愿归降！", "S34");
        other.setSurrender(home, from);
        notify(notice::Surrender, other.InfluenceName + "已被" + home.InfluenceName + "劝降。");
    }
    return done("臣，立即前往！", "S33");
}
