#include "model/diplomacy/SubmissionOrder.h"
#include "data/Lookup.h"
#include "model/hero/Hero.h"
#include "model/influence/Bonds.h"

SubmissionOrder SubmissionOrder::proposal(const City& city) {
    SubmissionOrder order;
    order.propose(city, Counterparts::HigherRanks, [] { return 0; });
    order.target = {}; // that is for the player alone to say
    return order;
}

std::string SubmissionOrder::forecast() const {
    return they() ? "陛下，您将向" + they()->InfluenceName + "称臣纳贡，" + priceOfFollowing(*we(), *they()) +
                        "是否执行？"
                  : "";
}

Outcome SubmissionOrder::carryOut() {
    if (std::string why = refusal(); !why.empty()) return refused(why);
    Influence &home = *we(), &overlord = *they();
    reward(*getHero(envoy));
    answer("汝等识趣，甚好。");
    home.setAttached(overlord);
    if (home.CultureID != overlord.CultureID) {
        const auto kin = counterparts(Counterparts::SameCulture, home);
        for (Influence* other : kin) {
            home.setInfluenceFriendly(*other, 0);
            home.setInfluenceEnemy(other->InfluenceID);
        }
        if (!kin.empty()) answers.push_back({{}, "陛下，我族的其他国家已对我方产生敌意。"});
    }
    return done("遵命，臣立即前往" + overlord.InfluenceName, "S29");
}
