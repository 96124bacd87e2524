#include "model/diplomacy/SubmissionOrder.h"
#include "data/Lookup.h"
#include "model/hero/Hero.h"
#include "model/influence/Bonds.h"
#include <algorithm>

SubmissionOrder SubmissionOrder::proposal(const City& city) {
    SubmissionOrder order;
    order.propose(city, Counterparts::HigherRanks, [] { return 0; });
    order.target = {}; // that is for the player alone to say
    return order;
}

/// Whoever serves a foreign lord has his own people against him.
static std::vector<Influence*> ownPeople(const Influence& home, const Influence& lord) {
    return home.CultureID == lord.CultureID ? std::vector<Influence*>()
                                            : counterparts(Counterparts::SameCulture, home);
}
Prices SubmissionOrder::prices() const {
    const Influence *home = we(), *lord = they();
    if (!home || !lord) return {};
    Prices all = pricesOfFollowing(*home, *lord);
    auto kin = ownPeople(*home, *lord);
    std::erase_if(kin, [&](Influence* one) { return std::ranges::count(lordsOf(*home), one); });
    for (Price& price : pricesOfWar(*home, kin)) all.push_back(std::move(price));
    return all;
}
std::string SubmissionOrder::forecast() const { return questionFor(prices()); }

Outcome SubmissionOrder::carryOut() {
    if (std::string why = refusal(); !why.empty()) return refused(why);
    Influence &home = *we(), &overlord = *they();
    reward(*getHero(envoy));
    answer("汝等识趣，甚好。");
    const auto kin = ownPeople(home, overlord);
    home.setAttached(overlord);
    for (Influence* other : kin) {
        home.setInfluenceFriendly(*other, 0);
        home.setInfluenceEnemy(other->InfluenceID);
    }
    if (!kin.empty()) answers.push_back({{}, "陛下，我族的其他国家已对我方产生敌意。"});
    return done("遵命，臣立即前往" + overlord.InfluenceName, "S29");
}
