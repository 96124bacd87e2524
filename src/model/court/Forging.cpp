#include "model/court/Forging.h"
#include "core/Distance.h"
#include "core/GlobalConstant.h"
#include "core/Numbers.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "data/rules/RulesArmy.h"
#include "data/rules/RulesCity.h"
#include "model/city/City.h"
#include "model/court/Meeting.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include "model/orders/ArmyOrder.h"
#include "model/world/World.h"
#include <algorithm>
#include <cmath>

template <> const bool runs<Forging> = enterKind<Forging>();

bool Forging::onDay(Action& forging) const {
    const City* city = getCity(place);
    if (!city || !city->isOfPlayer()) {
        const bool given = city && (city->isOfOurHouse() || isGivenAway(*city));
        if (given) comeHome();
        tellLapseOf(place, "锻造兵器", "此地已不归我方管辖",
                    army.Name + std::to_string(army.getArmyCount()) +
                        (given ? "人归入当地驻军" : "人连同兵器尽失"));
        return false;
    }
    if (!forging.countDown()) return true;
    Army draft = army;
    draft.ArmyID = ArmyId(forging.ActionID.text());
    const MapPoint gate = World::getCenterPoint(*city);
    draft.ArmyX = gate.x, draft.ArmyY = gate.y;
    if (Army* ready = story().addArmy(draft)) ready->waitForLeader();
    tellDecreeOf(*city, "锻造兵器完成，" + army.Name + std::to_string(army.getArmyCount()) +
                            "人整装待命，请在“管理部队”中任命主帅。");
    return false;
}
void Forging::comeHome() const {
    City* city = getCity(place);
    if (!city) return;
    city->takeSoldiers(army.getArmyCount());
    city->dealData();
}
std::string Forging::line() const {
    const City* city = getCity(place);
    return city ? city->Name + "锻造兵器，组建" + army.Name + std::to_string(army.getArmyCount()) + "人。"
                : "";
}

// What it takes

double ForgingOrder::fee(const std::string& goods) {
    static const std::map<std::string, double> fees{{"盾牌", 320}, {"弩炮", 600}, {"皮革", 120},
                                                    {"铁剑", 360}, {"钢枪", 400}, {"钢弩", 480},
                                                    {"铁甲", 240}, {"铁鞍", 300}};
    const auto found = fees.find(goods);
    return found == fees.end() ? 0 : found->second;
}
int ForgingOrder::Need::missing() const { return std::max(0, cut(amount - stock)); }

/// Goods that are needed, each with its materials behind it; one that several are made from stands once.
class Shortages {
    using Need = ForgingOrder::Need;

  public:
    explicit Shortages(InfluenceId power) : stock(story().getInfluenceResource(power)) {}
    void need(const std::string& goods, double amount, const std::string& madeInto = "") {
        auto found = std::ranges::find(all, goods, &Need::goods);
        if (found == all.end()) {
            auto behind = std::ranges::find(all, madeInto, &Need::goods);
            const int depth = behind == all.end() ? 0 : behind->depth + 1;
            while (behind != all.end() && (++behind == all.end() || behind->depth >= depth)) {
            }
            const auto there = stock.find(goods);
            found = all.insert(behind, {goods, 0, there == stock.end() ? 0 : there->second, depth});
        }
        const int before = found->missing();
        found->amount += amount;
        if (const int more = found->missing() - before; more > 0)
            for (auto& [material, each] : materials(goods)) need(material, more * each, goods);
    }
    /// A good that runs short is covered when all that it is made from is.
    std::vector<Need> result() {
        for (auto& one : all) one.covered = covers(one);
        return all;
    }

  private:
    static const std::vector<std::pair<std::string, double>>& materials(const std::string& goods) {
        static const std::vector<std::pair<std::string, double>> none;
        auto* row = story().getCitySpecialityIconByName(goods);
        return row ? row->Resource.goods : none;
    }
    bool covers(const Need& one) const {
        if (!one.missing()) return true;
        const auto& from = materials(one.goods);
        return !from.empty() && std::ranges::all_of(from, [this](auto& material) {
            return covers(*std::ranges::find(all, material.first, &Need::goods));
        });
    }
    StoryInfo::Stock stock;
    std::vector<Need> all;
};
std::vector<ForgingOrder::Need> ForgingOrder::needs() const {
    const City* city = getCity(place);
    if (!city) return {};
    Shortages list(city->InfluenceID);
    for (auto& [goods, amount] : army().getAllSpecialityCount())
        if (amount > 0) list.need(goods, amount);
    return list.result();
}

Army ForgingOrder::army() const {
    const City* city = getCity(place);
    Army army = city ? city->makeArmyToFight() : Army();
    army.Name = name, army.ArmyStyle = troops, army.ArmyCount = men;
    return army;
}
int ForgingOrder::days() const { return decreeTerms[term].days; }
/// Able smiths in a place that knows arms work cheaply, and whoever gives them time pays less.
int ForgingOrder::money() const {
    const City* city = getCity(place);
    if (!city) return 0;
    double forging = 0;
    for (const Need& one : needs()) forging += fee(one.goods) * cut(one.amount);
    const Hero* governor = city->Leader();
    const double toil = 10 - 0.001 * (governor ? governor->getHeroTotal() : 0) - 0.001 * city->GongYe -
                        0.002 * city->GongYi - 0.001 * city->JunShi - 0.005 * city->WuQi;
    return cut(army().getArmyPrice() + forging * std::max(1.0, toil) / getMathSQRT(days() / 10.0));
}

// The order

std::string ForgingOrder::refusalAt(const Meeting& court) {
    return court.places().empty() ? "陛下，堂下各位太守已有任务。" : "";
}
ForgingOrder ForgingOrder::proposal() {
    ForgingOrder order;
    order.name = "新军";
    if (const City* strongest = bestOf(order.places(), [](const City& city) { return city.ArmyCount; }))
        order.place = strongest->CityID;
    return order;
}
std::vector<City*> ForgingOrder::places() const { return governedAtCourt(); }
std::vector<ArmyStyleId> ForgingOrder::kinds() const {
    const City* city = getCity(place);
    if (!city) return {};
    auto all = ArmyOrder::troopsAt(*city);
    for (const ArmyStyleRow* row : story().getArmyStyleList())
        if (!std::ranges::count(all, row->ID) &&
            std::ranges::any_of(row->Resource.goods, [](auto& arm) { return fee(arm.first) > 0; }))
            all.push_back(row->ID);
    return all;
}
int ForgingOrder::most(int slot) const {
    const City* city = getCity(place);
    return city ? std::max(0, city->ArmyCount - army().getArmyCount() + men[slot]) : 0;
}

Prospects ForgingOrder::prospects() const {
    const City* city = getCity(place);
    return {{"需要金钱", std::to_string(money()) + "两"},
            {"城中留守", std::to_string(city ? city->ArmyCount - army().getArmyCount() : 0) + "人"}};
}
std::string ForgingOrder::advice() const {
    return "金钱留在当地，士兵即刻离开驻军。期满后部队驻扎城中，再任命主帅。组建时间越长，锻造费用越低。";
}
std::string ForgingOrder::refusal() const {
    const Meeting* court = Meeting::held();
    if (!court) return "朝会已经结束。";
    const auto places = this->places();
    if (places.empty()) return "与会者中没有太守，无处锻造。";
    const City* city = getCity(place);
    if (!std::ranges::count(places, city)) return "请选择城市。";
    if (name.empty()) return "请选择部队名称。";
    const int all = army().getArmyCount();
    if (all <= 0) return city->ArmyCount > 0 ? "请选择部队的兵力数量。" : "此城没有驻军。";
    const auto offered = kinds();
    for (int i = 0; i < 5; ++i)
        if (men[i] < 0 || (men[i] > 0 && !std::ranges::count(offered, troops[i]))) return "请选择兵种。";
    if (all > mostMen) return "部队的兵力数量不能多于六万。";
    if (all > city->ArmyCount) return "驻军只有" + std::to_string(city->ArmyCount) + "人。";
    if (court->getPower()->Money < money()) return "金钱不足。";
    return std::ranges::all_of(needs(), &Need::covered) ? "" : "资源不足。";
}
Outcome ForgingOrder::carryOut() const {
    if (std::string why = refusal(); !why.empty()) return refused(why);
    Meeting& court = *Meeting::held();
    City& city = *getCity(place);
    const auto used = needs();
    const Forging forging{place, army()};
    if (!court.commission(forging, days(), city.LeaderID, &city, money())) return refused("此令未能下达。");
    for (const Need& one : used) court.getPower()->useSpecialitybyName(one.goods, cut(one.amount));
    city.ArmyCount -= forging.army.getArmyCount();
    city.dealData();
    return done("臣，必完成任务。");
}
