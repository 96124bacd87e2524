#pragma once
#include "model/action/Timed.h"
#include <map>

struct Focus { ///< "集中生产": more of single goods, by name
    static constexpr auto kind = "R112";
    InfluenceId power;
    std::map<std::string, double> goods;
    void describe(auto& form) { form.object(power), form.members(goods); }
    double of(const std::string& name) const {
        auto found = goods.find(name);
        return found == goods.end() ? 0 : found->second;
    }
};
