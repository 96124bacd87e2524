#pragma once
#include "kit/OrderForm.h"
#include "model/court/Proposal.h"

/// What the ruler or the counsellor says when a proposal has been answered.
void sayReply(const Proposal::Reply& reply);

/// A governor pleads for his place, and the ruler says how much money and food he grants.
class InfluenceMeetingOption1Win : public OrderForm {
  public:
    explicit InfluenceMeetingOption1Win(const Proposal& proposal);

  private:
    std::string refusal() const override { return ""; }
    std::string advice() const override;
    Outcome carryOut() override;
    Proposal proposal;
    int money = 0, food = 0;
};
