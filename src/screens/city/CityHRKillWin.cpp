#include "data/Lookup.h"
#include "kit/HeroColumns.h"
#include "kit/OrderForm.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include "model/orders/PrisonerOrder.h"

/// "处斩俘虏": which prisoners of the place are put to death.
struct CityHRKillWin : FormOf<PrisonerOrder> {
    explicit CityHRKillWin(CityId city);
    std::string advice() const override;
    std::string question() override;
};
template <>
const bool entered<CityHRKillWin> = enterWindow<CityHRKillWin, CityId>({"处斩俘虏",
                                                                        PrisonerOrder::refusalAt});

CityHRKillWin::CityHRKillWin(CityId city) : FormOf("CityHRKillWin", city) {
    auto& list = part<SortedList>("mPrisoners");
    auto columns = heroColumns("能力 统帅 智谋 理义",
                               [&list](Hero& hero) { openHeroProfile(list.shown<Hero>(), hero); });
    columns.push_back({"原属势力", 200, [](const Hero& hero) {
                           const Influence* lord = hero.getInfluence();
                           return Cell(lord ? lord->InfluenceName : "无");
                       }});
    list.setColumns(columns);
    officers("mPrisoners", order.prisoners, [city] {
        const City* place = getCity(city);
        return place ? PrisonerOrder::offered(*place) : std::vector<Hero*>();
    });
    speaker = nullptr; // not one of them
}
std::string CityHRKillWin::advice() const {
    return "每处斩一人，我方声望降" + std::to_string(PrisonerOrder::FAME) + "，与其势力的友好降" +
           std::to_string(PrisonerOrder::FRIENDSHIP) + "，其亲友将与陛下结下死仇。";
}
std::string CityHRKillWin::question() {
    const Hero* first = getHero(order.prisoners.front());
    const std::size_t count = order.prisoners.size();
    return "人死不能复生。当真要处斩" + (first ? first->getFullName() : "此人") +
           (count > 1 ? "等" + std::to_string(count) + "人" : "") + "吗？";
}
