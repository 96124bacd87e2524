#include "screens/diplomacy/LandForm.h"

/// "组建军团": an officer leads places and armies of ours as he thinks best.
struct InfluenceAddCorpsWin : LandForm<CorpsOrder> {
    explicit InfluenceAddCorpsWin(CityId city) : LandForm("组建军团", city) {
        setShown("mEnemyRow", true);
        power("mEnemy", order.enemy, {.filter = Counterparts::Unbound, .none = "不设"});
    }
    std::string advice() const override {
        return LandForm::advice() + "军团自行决定战守，每季向我方上缴钱粮，升爵位时不算在内；"
                                    "可随时在“管理军团”中解散，收回一切，但任职者功勋清零。";
    }
};
template <> const bool entered<InfluenceAddCorpsWin> = enterWindow<InfluenceAddCorpsWin, CityId>();
