#pragma once
#include "core/Id.h"
#include <optional>
#include <string>

class City;

/// A merchant wants part of what a post station stores. An officer who hasn't acted brings the offer.
struct MerchantOffer {
    static constexpr int LEAST = 1000; ///< fewer aren't worth his way

    CityId station;
    HeroId officer;
    std::string goods;
    int count = 0, unit = 0; ///< money for one

    static std::optional<MerchantOffer>
    draw(const City& station); ///< one good is asked for; often nobody comes
    double price() const { return double(unit) * count; }
    void accept() const;
};
