#include "core/Text.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "data/rules/RulesCity.h"
#include "kit/Choose.h"
#include "kit/Entry.h"
#include "kit/HeroColumns.h"
#include "kit/OrderForm.h"
#include "map/view/GameMap.h"
#include "model/city/City.h"
#include "model/city/Foundation.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include "model/orders/FoundingOrder.h"
#include "model/orders/Rescue.h"
#include "model/world/World.h"

/// Settlers found a new place: five windows with one layout.
struct FoundingWin : FormOf<FoundingOrder> {
    FoundingWin(CityId city, FoundingOrder::Kind kind, const std::string& title);
    void show() override;
    std::string advice() const override;
    Outcome carryOut() override;

  private:
    void chooseWork();
    void chooseStation();
    void chooseLeader();
    void chooseSite();
    void setWork(LookId look);
    std::string lookName() const;
    std::string proposed; ///< its name, as long as the player thinks of none
};

struct InfluenceNewBuildingWin : FoundingWin {
    explicit InfluenceNewBuildingWin(CityId city) : FoundingWin(city, FoundingOrder::Facility, "建造设施") {}
};
struct CityAffairBuildPortWin : FoundingWin {
    explicit CityAffairBuildPortWin(CityId city) : FoundingWin(city, FoundingOrder::Port, "建造港口") {}
};
struct CityAffairBuildPassWin : FoundingWin {
    explicit CityAffairBuildPassWin(CityId city) : FoundingWin(city, FoundingOrder::Pass, "建造关口") {}
};
struct CityAffairBuildWin : FoundingWin {
    explicit CityAffairBuildWin(CityId city) : FoundingWin(city, FoundingOrder::Town, "建造城市") {}
};
struct CityAffairBuildStationWin : FoundingWin {
    explicit CityAffairBuildStationWin(CityId city) : FoundingWin(city, FoundingOrder::Station, "建设驿站") {}
};
template <>
const bool entered<FoundingWin> = [] {
    using Order = FoundingOrder;
    return enterWindow<InfluenceNewBuildingWin, CityId>({"建造设施"}) &&
           enterWindow<CityAffairBuildPortWin, CityId>({"建造港口", Order::refusalAt<Order::Port>}) &&
           enterWindow<CityAffairBuildPassWin, CityId>({"建造关口", Order::refusalAt<Order::Pass>}) &&
           enterWindow<CityAffairBuildWin, CityId>({"建造城市", Order::refusalAt<Order::Town>}) &&
           enterWindow<CityAffairBuildStationWin, CityId>({"建设驿站", Order::refusalAt<Order::Station>});
}();

FoundingWin::FoundingWin(CityId city, FoundingOrder::Kind kind, const std::string& title)
    : FormOf("FoundingWin", city) {
    if (const City* place = getCity(city)) order = FoundingOrder::proposal(*place, kind);
    setText("mPanel", title);
    setShown("mWorkRow", kind == FoundingOrder::Facility || kind == FoundingOrder::Station);
    if (kind == FoundingOrder::Facility) setWork(order.look);
    onClick("mWork", [this] { order.kind == FoundingOrder::Station ? chooseStation() : chooseWork(); });
    part<OfficerSlot>("mHero").choose = [this] { chooseLeader(); };
    speaker = [this] { return order.leader; };
    onClick("mName", [this] {
        askText({.title = "新据点的名称", .text = order.name, .most = 6},
                whileOpen([this](const std::string& text) { order.name = text, refresh(); }));
    });
    setOn("mName", kind != FoundingOrder::Station, "驿站以所在城市为名。");
    amount("mPeople", order.people, [this] { return order.most(); }).refusal = [this] {
        return order.leader ? "" : "请先选择带队人物！";
    };
    onClick("mMap", [this] { chooseSite(); });
}

std::string FoundingWin::lookName() const {
    const CityLookRow* row = story().getCityLook(order.look);
    return row ? row->Level : "";
}
/// Nothing of that name stands there or is going to be built.
static bool isFree(const std::string& name) {
    for (const Army& army : story().tArmy)
        if (army.Name == name + "建设队") return false;
    return story().getCityByName(name).empty();
}
void FoundingWin::setWork(LookId look) {
    const City* home = getCity(order.city);
    order.setWork(look);
    if (!home || order.name != proposed) return;
    const std::string name = home->Name + lookName();
    proposed = name;
    for (const char* number : {"二", "三", "四", "五", "六", "七", "八", "九"})
        if (!isFree(proposed)) proposed = name + number;
    order.name = proposed;
}
void FoundingWin::chooseWork() {
    const City* home = getCity(order.city);
    if (!home) return;
    std::vector<Option> options;
    int chosen = -1;
    for (auto& work : FoundingOrder::works()) {
        if (work.look == order.look) chosen = int(options.size());
        const CityLookRow* row = story().getCityLook(work.look);
        const std::string refusal = FoundingOrder::refusalOf(work, *home);
        options.emplace_back(row ? row->Level : "", refusal, refusal.empty());
    }
    chooseOne("选择设施", options, chosen, whileOpen([this](int i) {
                  if (i >= 0) setWork(FoundingOrder::works()[i].look);
                  refresh();
              }));
}
void FoundingWin::chooseStation() {
    const City* here = getCity(city);
    if (!here) return;
    const auto missing = FoundingOrder::missingStations(here->InfluenceID);
    std::vector<Option> options;
    int chosen = -1;
    for (CityId id : missing) {
        if (id == order.station) chosen = int(options.size());
        options.emplace_back(story().getCityStation(id)->Name);
    }
    chooseOne("选择驿站", options, chosen, whileOpen([this, missing](int i) {
                  if (i >= 0) order.setStation(missing[i]);
                  refresh();
              }));
}
void FoundingWin::chooseLeader() {
    chooseFrom<Hero>("带队人物", heroColumns(part<OfficerSlot>("mHero").figures), order.leaders(),
                     {getHero(order.leader)}, 1, whileOpen([this](const std::vector<Hero*>& chosen) {
                         order.leader = chosen.empty() ? HeroId() : chosen.front()->HeroID;
                         order.people = std::min(std::max(order.people, FoundingOrder::LEAST), order.most());
                         refresh();
                     }));
}
void FoundingWin::chooseSite() {
    GameMap* map = GlobalConstant::myGameMap;
    if (!map) return;
    map->pickDestination({.advice = "亮处都可以建造，请点选一处。",
                          .sites = order.sites(),
                          .draft = std::make_shared<Army>(order.party())},
                         whileOpen([this](const GameMap::Destination* there) {
                             if (there) order.site = there->point;
                             refresh();
                         }));
}

void FoundingWin::show() {
    const City* home = getCity(order.city);
    setText("mWork",
            order.kind == FoundingOrder::Station ? order.name.empty() ? "选择" : order.name : lookName());
    std::string use;
    for (auto& work : FoundingOrder::works())
        if (work.look == order.look && order.kind == FoundingOrder::Facility) use = work.use;
    setText("txtUse",
            order.kind == FoundingOrder::Station ? "驿站贮存物资，转运粮草，支援在外的部队。" : use);
    part<OfficerSlot>("mHero").set(order.leader ? std::vector{order.leader} : std::vector<HeroId>());
    setText("mName", order.name.empty() ? "点此取名" : order.name);
    setText("txtSite", order.site && home ? whereabouts(*order.site, *home) : "未选");
    setOn("mMap", GlobalConstant::myGameMap && order.kind != FoundingOrder::Station && !order.sites().empty(),
          order.kind == FoundingOrder::Station ? "驿站建在城边。" : "附近没有可以建造的地方。");
    setText("mDays", std::to_string(order.days()) + "日");
    setText("mWorks", std::to_string(order.worksFor()) + "日");
    const Supplies cost = order.cost();
    setText("mCost", doNumber(cost.money, 2, "两"));
    for (auto [part, goods] : {std::pair{"mWood", "木材"}, {"mBricks", "青砖"}, {"mClay", "粘土"}}) {
        auto of = [&](const std::map<std::string, int>& list) {
            auto found = list.find(goods);
            return found == list.end() ? 0 : found->second;
        };
        const int bought = of(cost.bought);
        this->part<stage::ValueField>(part).set(doNumber(of(cost.used) + bought),
                                                bought ? "缺" + doNumber(bought) : "", false);
    }
}

std::string FoundingWin::advice() const {
    const City *home = getCity(order.city), *enemy = home ? lurkingBeside(*home, 0) : nullptr;
    const std::string paid =
        "所需钱物随即拨出，抵达后开工；若不能开工，百姓返回，钱物归库。建成后带队者留在当地。" +
        (enemy ? enemy->Name + "的敌军就在近旁，队伍没有兵马护送，施工时恐遭袭击。" : std::string());
    if (order.kind == FoundingOrder::Town) return "队伍出发后，本城治理值（除声誉）会降低三成。" + paid;
    return order.cost().bought.empty() ? paid : "物资不足的部分用金钱购买。" + paid;
}

Outcome FoundingWin::carryOut() {
    const Outcome outcome = order.carryOut();
    if (GameMap* map = GlobalConstant::myGameMap) map->refresh();
    return outcome;
}
