#pragma once
#include "model/action/Timed.h"

struct Embassy { ///< an envoy on his way to a foreign ruler
    static constexpr auto kind = "R140";
    HeroId envoy;
    InfluenceId host;
    void describe(auto& form) { form.object(envoy), form.target(host); }
};
