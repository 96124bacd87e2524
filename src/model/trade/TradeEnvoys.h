#pragma once
#include "model/world/Reports.h"

class TradeCountry;

/// The envoy of a foreign trading country: what he wants or announces, by how his country fares, and what
/// follows. He is tested again when he is received and when he is answered.
struct Audience {
    std::string words; ///< "" when he isn't received
    bool asks = false; ///< otherwise he announces, and what follows is the refusal
};
Audience receiveEnvoy(const TradeCountryEvent& visit);
std::string acceptEnvoy(const TradeCountryEvent& visit); ///< what the steward reports; "" for nothing
std::string refuseEnvoy(const TradeCountryEvent& visit);
std::string threatOf(const TradeCountry& country); ///< when it would demand or raid, and what; "" for never
