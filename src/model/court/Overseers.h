#pragma once
#include "model/action/Timed.h"
#include "model/court/Errand.h"

struct Overseer : Errand { ///< of a region's state works
    static constexpr auto kind = "R106";
    AreaId area;
    int days = 0;
    void describe(auto& form) { form.object(area), form.member("days", days), Errand::describe(form); }
};
