#include "data/Lookup.h"
#include "kit/Alerts.h"
#include "model/city/City.h"
#include "model/family/Household.h"
#include "screens/family/PalaceForm.h"
#include "screens/family/PalaceLists.h"

/// "结缘赐婚": one of the ruler's men, and the woman whom he gets.
struct InfluenceHeroMarryWin : CoupleForm<MatchOrder> {
    explicit InfluenceHeroMarryWin(CityId city)
        : CoupleForm("结缘赐婚", city, "InfluenceHeroMarryResultWin") {
        onClick("mChooseLeft", [this, city] {
            pickHeroes({.city = city,
                        .source = Offer::Men,
                        .figures = "学识 说客 攻心",
                        .chosen = {order.groom},
                        .title = "选择男方"},
                       whileOpen([this](const std::vector<HeroId>& chosen) {
                           if (!chosen.empty()) order.groom = chosen.front(), order.bride.clear();
                           refresh();
                       }));
        });
        onClick("mChooseRight", [this] {
            if (!getHero(order.groom)) return showAlert("请先选择男方！");
            openWindow<CityAffairHeroMarryListWin>(order, whileOpen([this](HeroId chosen) {
                                                       if (chosen) order.bride = chosen;
                                                       refresh();
                                                   }));
        });
    }
    void show() override {
        auto side = [this](const char* name, HeroId id) {
            const Hero* hero = getHero(id);
            showSide(name, hero, {"身份", hero ? hero->getIdentity() : ""});
        };
        side("Left", order.groom), side("Right", order.bride);
    }
    std::string advice() const override {
        return "成婚后二人能力与功勋都会提升，女方随夫效力；二人本旬不再行动。";
    }
};
template <>
const bool entered<InfluenceHeroMarryWin> = enterWindow<InfluenceHeroMarryWin, CityId>({"结缘赐婚",
                                                                                        rulerActed});
