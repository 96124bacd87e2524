#include "data/Lookup.h"
#include "model/diplomacy/JointAttackOrder.h"
#include "screens/diplomacy/EnvoyForm.h"

/// "联合作战": an envoy calls friends into a war against a neighbour.
struct CityAffairBuildLeaugeFightWin : EnvoyForm<JointAttackOrder> {
    explicit CityAffairBuildLeaugeFightWin(CityId city)
        : EnvoyForm("联合作战", city, Counterparts::Neighbours) {
        setText("txtTargetCaption", "合攻政权");
        years();
        gift("mMoney", order.money, &Influence::Money);
        extra("联盟政权", [this] {
            pickInfluences({.city = this->city,
                            .power = order.target,
                            .filter = Counterparts::Partners,
                            .most = 1000,
                            .chosen = order.allies,
                            .title = "选择联盟政权"},
                           whileOpen([this](const std::vector<InfluenceId>& powers) {
                               order.allies = powers;
                               refresh();
                           }));
        });
    }
    void targetChosen() override { order.callWilling(); }
    void show() override {
        EnvoyForm::show();
        const Influence* first = order.allies.empty() ? nullptr : getInfluence(order.allies.front());
        setText("mExtra", !first ? "选择政权"
                          : order.allies.size() == 1
                              ? first->InfluenceName
                              : first->InfluenceName + "等" + std::to_string(order.allies.size()) + "个政权");
        setText("txtExtraNote", order.outlook());
    }
};
template <>
const bool
    entered<CityAffairBuildLeaugeFightWin> = enterWindow<CityAffairBuildLeaugeFightWin, CityId>({"联合作战"});
