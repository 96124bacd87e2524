#include "data/Lookup.h"
#include "kit/Choose.h"
#include "kit/HeroColumns.h"
#include "model/diplomacy/MarriageOrder.h"
#include "model/hero/Hero.h"
#include "screens/diplomacy/EnvoyForm.h"

/// "联姻和亲": an envoy offers a princess.
struct CityAffairLeagueMarriageWin : EnvoyForm<MarriageOrder> {
    explicit CityAffairLeagueMarriageWin(CityId city) : EnvoyForm("联姻和亲", city, Counterparts::Others) {
        years();
        gift("mMoney", order.money, &Influence::Money);
        extra("选择公主", [this] {
            chooseFrom<Hero>("选择公主", heroColumns("年龄 学识 功勋"), order.brides(),
                             {getHero(order.bride)}, 1, whileOpen([this](const std::vector<Hero*>& chosen) {
                                 order.bride = chosen.empty() ? HeroId() : chosen.front()->HeroID;
                                 refresh();
                             }));
        });
    }
    void targetChosen() override { order.chooseBride(); }
    void show() override {
        EnvoyForm::show();
        const Hero* bride = getHero(order.bride);
        setText("mExtra", bride ? bride->getFullName() : "选择公主");
        setText("txtExtraNote", bride ? std::to_string(bride->getHeroAge()) + "岁" : "");
    }
};
template <>
const bool
    entered<CityAffairLeagueMarriageWin> = enterWindow<CityAffairLeagueMarriageWin, CityId>({"联姻和亲"});
