#pragma once
#include "model/diplomacy/EnvoyOrder.h"
#include "model/orders/Price.h"

class Army;

/// What a ruler answers an envoy, and what follows. Nothing has happened yet.
struct Verdict {
    std::string words;
    Prices prices = {};                                    ///< asked about first, when there are any
    std::function<std::vector<Answer>()> agreed = nullptr; ///< what follows, and what is said then
    const char* refused = "";                              ///< our ruler's words when he doesn't pay
};

/// An envoy before a foreign ruler brings forward one of six matters.
struct Petition {
    enum Matter { Captives, Loan, Troops, Battle, Parting, Throne };
    static constexpr const char* captions[] = {"归还俘虏", "借粮借饷", "借兵列装",
                                               "两军约战", "断交退盟", "劝晋称帝"};
    HeroId envoy;
    InfluenceId host;
    CityId court; ///< where he is received

    bool stands() const; ///< all are there, and the host has a ruler
    std::string refusal(Matter matter) const;
    std::vector<std::string> matters() const; ///< names of those that can be brought forward today
    void takeLeave() const;                   ///< without any: he goes home
    std::string words(Matter matter) const; ///< the envoy's
    Verdict verdict(Matter matter) const;
};
