#pragma once
#include "model/action/Timed.h"
#include "model/diplomacy/EnvoyOrder.h"

struct Embassy { ///< an envoy on his way to a foreign ruler
    static constexpr auto kind = "R140";
    static constexpr Ending ending{Then::GoesOn, Then::ComesHome};
    HeroId envoy;
    InfluenceId host;
    void describe(auto& form) { form.object(envoy), form.target(host); }
    void onLastDay(); ///< his audience follows the round
    void comeHome() const;
    std::string line() const;
};

/// Why he has no audience after all: one of the two may have ended meanwhile. Empty when he has.
std::string missedAudience(HeroId envoy, InfluenceId host);

/// "派遣使者": sends him. What he asks for, the player says when he is there.
struct EmbassyOrder : EnvoyOrder {
    static EmbassyOrder proposal(const City& city);
    int days() const;
    std::vector<std::string> matters() const; ///< what he could bring forward there today
    std::string forecast() const;
    std::string refusal() const { return refusalAmong(Counterparts::Others); }
    Outcome carryOut();

  private:
    const City* court() const;
    bool isRulerHimself() const; ///< nobody else is there
};
