#include "model/diplomacy/AllianceOrder.h"
#include "screens/diplomacy/EnvoyForm.h"

/// "同盟联盟": an envoy offers an alliance.
struct CityAffairBuildLeaugeWin : EnvoyForm<AllianceOrder> {
    explicit CityAffairBuildLeaugeWin(CityId city)
        : EnvoyForm("同盟联盟", city, Counterparts::Unbound, Offer::AmbassadorsOfPower) {
        years();
        gift("mMoney", order.money, &Influence::Money);
        gift("mFood", order.food, &Influence::Food);
        part<Amount>("mFood").setCaption("赠送军粮");
    }
};
template <>
const bool entered<CityAffairBuildLeaugeWin> = enterWindow<CityAffairBuildLeaugeWin, CityId>({"同盟联盟"});
