#include "model/diplomacy/ThreatOrder.h"
#include "screens/diplomacy/EnvoyForm.h"

/// "威胁劝降": an envoy demands that a weaker power submits.
struct CityAffairInfluenceSurrenderWin : EnvoyForm<ThreatOrder> {
    explicit CityAffairInfluenceSurrenderWin(CityId city)
        : EnvoyForm("威胁劝降", city, Counterparts::LowerRanks) {
        setShown("mYears", true);
        bindChoice(part<stage::Box>("mYears"), {"选择兼并", "选择附属"}, order.mode, [this] { refresh(); });
        setText("mConfirm", "确认（使者本旬不再行动）");
    }
    std::string question() override { return order.consult(); }
};
template <>
const bool entered<CityAffairInfluenceSurrenderWin> =
    enterWindow<CityAffairInfluenceSurrenderWin, CityId>({"威胁劝降"});
