#pragma once
#include "model/action/Timed.h"

struct Loan { ///< what a place has lent; its governor stands surety
    static constexpr auto kind = "R92";
    InfluenceId debtor;
    CityId lender;
    void describe(auto& form) { form.object(debtor), form.member("city_id", lender); }
};
