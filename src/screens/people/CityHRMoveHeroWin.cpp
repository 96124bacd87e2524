#include "data/Lookup.h"
#include "kit/HeroColumns.h"
#include "kit/OrderForm.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"
#include "model/orders/GovernorOrder.h"
#include "model/orders/TransferOrder.h"

/// "派遣人才": officers go and serve in another place.
struct CityHRMoveHeroWin : FormOf<TransferOrder> {
    explicit CityHRMoveHeroWin(CityId city);
    void show() override;
    std::string advice() const override;
};
template <>
const bool entered<CityHRMoveHeroWin> = enterWindow<CityHRMoveHeroWin, CityId>({"派遣人才",
                                                                                TransferOrder::refusalAt});

CityHRMoveHeroWin::CityHRMoveHeroWin(CityId city) : FormOf("CityHRMoveHeroWin", city) {
    auto& list = part<SortedList>("mList");
    list.setColumns<Hero>(
        {heroNameColumn(),
         heroColumn("能力"),
         heroColumn("统帅"),
         heroColumn("武艺"),
         heroColumn("智谋"),
         heroColumn("学识"),
         {"现职", 170, [](const Hero& hero) {
              return Cell(hero.isInfluenceLeader() ? "君主" : hero.isCityLeader() ? "太守" : "");
          }}});
    list.sortBy(1);
    list.empty = "此地没有可以派遣的官员。";
    officers("mList", order.officers, [city] { return TransferOrder::offered(*getCity(city)); });
    place("mTarget", order.to);
}

void CityHRMoveHeroWin::show() {
    const City* there = getCity(order.to);
    const Hero* coming = there ? GovernorOrder::onHisWay(*there) : nullptr;
    setText("txtTarget", !there            ? ""
                         : there->Leader() ? "太守" + there->Leader()->getFullName()
                         : coming          ? coming->getFullName() + "正来赴任"
                                           : "尚无太守");
}

std::string CityHRMoveHeroWin::advice() const {
    std::string text = std::to_string(order.officers.size()) + "人前往" + getCity(order.to)->Name + "，约" +
                       std::to_string(order.days()) + "日抵达。";
    for (HeroId id : order.officers)
        if (id == getCity(order.from)->LeaderID) text += getHero(id)->getFullName() + "将卸任太守。";
    return text;
}
