#include "data/Lookup.h"
#include "kit/HeroColumns.h"
#include "kit/OrderForm.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"
#include "model/orders/Development.h"
#include "model/orders/GovernorOrder.h"

using namespace stage;

/// "任命太守": who governs a place, and by which plan it grows.
struct CityHRLeaderWin : FormOf<GovernorOrder> {
    explicit CityHRLeaderWin(CityId city);
    void show() override;
    std::string advice() const override;
};
template <> const bool entered<CityHRLeaderWin> = enterWindow<CityHRLeaderWin, CityId>({"任命太守"});

static std::string planButton(std::size_t i) { return "mPlan" + std::to_string(i + 1); }

CityHRLeaderWin::CityHRLeaderWin(CityId city) : FormOf("CityHRLeaderWin", city) {
    auto& list = part<SortedList>("mList");
    auto days = [city](const Hero& hero) {
        const GovernorOrder trial{city, hero.HeroID};
        return trial.days();
    };
    list.setColumns<Hero>(
        {heroNameColumn(),
         heroColumn("能力", 120),
         heroColumn("统帅", 120),
         heroColumn("智谋", 120),
         heroColumn("学识", 120),
         {"到任", 240, [city, days](const Hero& hero) {
              const City *place = getCity(city), *seat = hero.getPosition();
              if (place && place->LeaderID == hero.HeroID) return Cell("现任太守", -1);
              const int journey = days(hero);
              return journey ? Cell((seat ? seat->Name : "") + " " + std::to_string(journey) + "日", journey)
                             : Cell("就在本地", 0);
          }}});
    list.sortBy(1);
    list.empty = "我方没有可以委任的官员。";
    officer("mList", order.governor, [city] { return GovernorOrder::candidates(*getCity(city)); });
    for (std::size_t i = 0; i < developmentPlans().size(); ++i) {
        setText(planButton(i), developmentPlans()[i].name);
        onClick(planButton(i), [this, i] {
            order.plan = DevelopmentId(developmentPlans()[i].code);
            refresh();
        });
    }
}

void CityHRLeaderWin::show() {
    for (std::size_t i = 0; i < developmentPlans().size(); ++i) {
        const auto& plan = developmentPlans()[i];
        const bool chosen = order.plan == plan.code;
        part<Button>(planButton(i)).setChosen(chosen);
        if (chosen) setText("txtPlan", plan.advice);
    }
}

std::string CityHRLeaderWin::advice() const {
    const City& place = *getCity(order.city);
    const Hero* now = place.Leader();
    if (order.governor == place.LeaderID) return "太守每旬依方针治理本地，花费甚少。";
    const int days = order.days();
    std::string text = getHero(order.governor)->getFullName() +
                       (days ? "约" + std::to_string(days) + "日后到任" : "立即上任");
    return text + (now ? "，" + now->getFullName() + "改任本地官员。" : "。");
}
