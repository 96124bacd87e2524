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
    std::string advice() const override {
        return order.mode ? "附属：对方保留自己的政权，每季向我方进贡。我方须位列前三等爵位，声望远高于对方，"
                            "且双方友好。"
                          : "兼并：对方政权不复存在，人员、据点和钱粮尽归我方。我方须位列前三等爵位，对方弱小"
                            "而无野心，才会答应。";
    }
};
template <>
const bool entered<CityAffairInfluenceSurrenderWin> =
    enterWindow<CityAffairInfluenceSurrenderWin, CityId>({"威胁劝降"});
