#include "model/diplomacy/SubmissionOrder.h"
#include "screens/diplomacy/EnvoyForm.h"

/// "称臣纳贡": we become another power's vassal.
struct CityAffairAttachedLeaugeWin : EnvoyForm<SubmissionOrder> {
    explicit CityAffairAttachedLeaugeWin(CityId city)
        : EnvoyForm("称臣纳贡", city, Counterparts::HigherRanks) {}
};
template <>
const bool
    entered<CityAffairAttachedLeaugeWin> = enterWindow<CityAffairAttachedLeaugeWin, CityId>({"称臣纳贡"});
