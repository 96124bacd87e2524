#pragma once
#include "model/city/City.h"
#include "model/diplomacy/Petition.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"

/// Everybody at an audience, for the rules of its matters. What follows a verdict keeps the petition and
/// looks everybody up anew.
struct Hall {
    Petition petition;
    Hero& envoy;
    Influence& we;
    Influence& they;
    Hero& ruler; ///< theirs
    City& court;

    explicit Hall(const Petition& petition);
    int friendly() const { return they.getLeagueFriendly(we.InfluenceID); }
    double apart() const { return 0.1 * envoy.getFriendlyDValue(&ruler); }
    int eloquence() const { return envoy.ShuiKe > 0 ? 20 : 0; }
    City* home() const; ///< where our people return to; null when we have no place left
    void sendHome() const;
};
using Answers = std::vector<Answer>;
inline Answers report(std::string text) { return {{{}, std::move(text)}}; }

// Why it can't even be brought forward: his answer stands already.
std::string refuseCaptives(const Hall&hall), refuseTroops(const Hall&hall), refuseBattle(const Hall&hall),
    refuseParting(const Hall&hall);
Verdict judgeCaptives(const Hall& hall);
Verdict judgeTroops(const Hall& hall);
Verdict judgeBattle(const Hall& hall);
Verdict judgeParting(const Hall& hall);
