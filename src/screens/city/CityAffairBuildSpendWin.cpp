#include "data/Lookup.h"
#include "data/PlaceKinds.h"
#include "kit/Figures.h"
#include "kit/OrderForm.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"
#include "model/orders/GrantOrder.h"
#include "model/world/Reports.h"

/// "基建拨款": money for the works of a small place; "捐赠修葺" in a scenic one.
struct CityAffairBuildSpendWin : FormOf<GrantOrder> {
    explicit CityAffairBuildSpendWin(CityId city) : FormOf("CityAffairBuildSpendWin", city) {
        amount("mBuildSpend", order.money, [this] { return order.most(); });
        const City* place = getCity(city);
        if (place && place->isMatchCityLook(PlaceKind::ScenicPlace)) setText("mPanel", "捐赠修葺");
    }
    void show() override;
    std::string advice() const override { return order.overseer() ? "" : "此地无人督办，收效全凭运气。"; }
    void answer(const std::string& words) override {
        finish(words, [gift = order.blessing] { // heaven answers last
            if (!gift.empty()) windows::open("CityAffairHeroResignWin", Notice{11, gift});
        });
    }
};
template <>
const bool entered<CityAffairBuildSpendWin> =
    enterWindow<CityAffairBuildSpendWin, CityId>({"基建拨款 捐赠修葺", GrantOrder::refusalAt});

void CityAffairBuildSpendWin::show() {
    const City& place = *getCity(city);
    setText("txtPurpose", GrantOrder::purpose(place));
    const Hero* overseer = order.overseer();
    setText("mOverseer", overseer ? overseer->getFullName() : "无");
    std::vector<Figure> figures;
    for (const GrantOrder::Gain& gain : order.gains()) {
        const int now = place.*gain.value;
        figures.push_back({gain.name, std::to_string(now),
                           "+" + std::to_string(gain.least) + "～" + std::to_string(gain.most), true,
                           double(now), City::MAX_PROPERTY});
    }
    setShown("mGainHead", !figures.empty()), setShown("mGains", !figures.empty());
    showFigures(part<stage::Box>("mGains"), figures, 2, 2);
}
