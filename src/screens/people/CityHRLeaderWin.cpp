#include "data/Lookup.h"
#include "data/PlaceKinds.h"
#include "kit/HeroColumns.h"
#include "kit/OrderForm.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"
#include "model/orders/Development.h"
#include "model/orders/GovernorOrder.h"
#include "model/trade/TradeOrders.h"

using namespace stage;

/// Who shall be at the head of a place.
struct LeaderForm : FormOf<GovernorOrder> {
    LeaderForm(const std::string& layout, CityId city, const std::string& post,
               const Column<Hero>& worth = heroColumn("能力", 120));
    std::string advice() const override;
    std::string post;
};
/// "任命太守": who governs a place, and by which plan it grows.
struct CityHRLeaderWin : LeaderForm {
    explicit CityHRLeaderWin(CityId city);
    void show() override;
};
/// "任命驿使": a post station and an office of far trade have a head, who follows no plan. An office needs
/// the one whose caravans carry most.
struct SetTradeLeaderWin : LeaderForm {
    explicit SetTradeLeaderWin(CityId city) : LeaderForm("SetTradeLeaderWin", city, "主官", worthIn(city)) {
        const City* place = getCity(city);
        if (!place) return;
        order.plan = place->DevelopmentID;
        const TradeWay way = wayOf(*place);
        if (place->isMatchCityLook(PlaceKind::Station)) post = "驿使";
        if (way != TradeWay::None) {
            post = headOf(way);
            if (!place->Leader() && !GovernorOrder::onHisWay(*place)) order.governor = bestHeadFor(*place);
        }
        setText("mPanel", "任命" + post);
    }
    static Column<Hero> worthIn(CityId city) {
        const City* place = getCity(city);
        if (!place || wayOf(*place) == TradeWay::None) return heroColumn("能力", 120);
        return {"商队运力", 170, [](const Hero& hero) { return Cell(loadOfHead(hero)); }, nullptr, true};
    }
};
template <> const bool entered<CityHRLeaderWin> = enterWindow<CityHRLeaderWin, CityId>({"任命太守"});
template <>
const bool
    entered<SetTradeLeaderWin> = enterWindow<SetTradeLeaderWin, CityId>({"任命驿使 设节度使 设提举使"});

static std::string planButton(std::size_t i) { return "mPlan" + std::to_string(i + 1); }

LeaderForm::LeaderForm(const std::string& layout, CityId city, const std::string& post,
                       const Column<Hero>& worth)
    : FormOf(layout, city), post(post) {
    auto& list = part<SortedList>("mList");
    auto days = [city](const Hero& hero) {
        const GovernorOrder trial{city, hero.HeroID};
        return trial.days();
    };
    list.setColumns<Hero>(
        {heroNameColumn(),
         worth,
         heroColumn("统帅", 120),
         heroColumn("智谋", 120),
         heroColumn("学识", 120),
         {"到任", 240, [this, city, days](const Hero& hero) {
              const City *place = getCity(city), *seat = hero.getPosition();
              if (place && place->LeaderID == hero.HeroID) return Cell("现任" + this->post, -1);
              const int journey = days(hero);
              return journey ? Cell((seat ? seat->Name : "") + " " + std::to_string(journey) + "日", journey)
                             : Cell("就在本地", 0);
          }}});
    list.sortBy(1);
    list.empty = "我方没有可以委任的官员。";
    officer("mList", order.governor, [city] { return GovernorOrder::candidates(*getCity(city)); });
}

CityHRLeaderWin::CityHRLeaderWin(CityId city) : LeaderForm("CityHRLeaderWin", city, "太守") {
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

std::string LeaderForm::advice() const {
    const City& place = *getCity(order.city);
    const Hero* now = place.Leader();
    if (order.governor == place.LeaderID) return "太守每旬依方针治理本地，花费甚少。"; // with another plan
    const int days = order.days();
    std::string text = getHero(order.governor)->getFullName() +
                       (days ? "约" + std::to_string(days) + "日后到任" : "立即上任");
    return text + (now ? "，" + now->getFullName() + "改任本地官员。" : "。");
}
