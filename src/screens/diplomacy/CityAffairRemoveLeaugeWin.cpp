#include "model/diplomacy/Missions.h"
#include "screens/diplomacy/EnvoyForm.h"

/// "派遣使者": an officer travels to another court, where he has an audience.
struct CityAffairRemoveLeaugeWin : EnvoyForm<EmbassyOrder> {
    explicit CityAffairRemoveLeaugeWin(CityId city) : EnvoyForm("派遣使者", city, Counterparts::Others) {}
    std::string question() override { return ""; } // it costs nothing but his time
};
template <>
const bool entered<CityAffairRemoveLeaugeWin> = enterWindow<CityAffairRemoveLeaugeWin, CityId>({"派遣使者"});
