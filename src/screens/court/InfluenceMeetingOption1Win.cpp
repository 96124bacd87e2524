#include "screens/court/InfluenceMeetingOption1Win.h"
#include "data/Lookup.h"
#include "kit/Alerts.h"
#include "model/court/Meeting.h"
#include "model/influence/Influence.h"
#include <algorithm>

template <>
const bool entered<InfluenceMeetingOption1Win> = enterWindow<InfluenceMeetingOption1Win, Proposal>({}, [] {
    Proposal flood;
    const Meeting* court = Meeting::held();
    flood.type = 2, flood.hero = court->getPower()->LeaderID, flood.city = court->place;
    return &openWindow<InfluenceMeetingOption1Win>(flood);
});

void sayReply(const Proposal::Reply& reply) {
    const Meeting* court = Meeting::held();
    windows::refresh();
    if (!reply.words.empty()) showAlert(reply.words, reply.ofRuler && court ? court->ruler() : nullptr);
}

static int most(int Influence::*store, int limit) {
    const Meeting* court = Meeting::held();
    return court ? std::clamp(court->getPower()->*store, 0, limit) : 0;
}

InfluenceMeetingOption1Win::InfluenceMeetingOption1Win(const Proposal& proposal)
    : OrderForm("InfluenceMeetingOption1Win"), proposal(proposal) {
    amount("mMoney", money, [] { return most(&Influence::Money, 1000000); });
    amount("mFood", food, [] { return most(&Influence::Food, 3000000); });
}

std::string InfluenceMeetingOption1Win::advice() const { return proposal.expected(money, food) + "。"; }

Outcome InfluenceMeetingOption1Win::carryOut() {
    const Proposal::Reply reply = proposal.accept(money, food);
    return done(reply.words);
}
