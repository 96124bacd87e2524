#include "core/Distance.h"
#include "core/GlobalConstant.h"
#include "core/Numbers.h"
#include "data/Lookup.h"
#include "data/PlaceKinds.h"
#include "data/StoryInfo.h"
#include "data/codes/Places.h"
#include "model/city/City.h"
#include "model/court/CourtActions.h"
#include "model/court/CourtOrder.h"
#include "model/court/Stores.h"
#include "model/goods/Speciality.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include "model/world/World.h"
#include <algorithm>
#include <cmath>

/// What the meeting orders for a place.

namespace {
const char* busyNearby = "与会太守所辖之地及其周边，都已在办此事。";
double has(int level, double value) { return level > 0 ? value : 0; }
City& placeOf(const CourtOrder& order) { return *getCity(order.place); }
/// "陛下，濮阳将在20天后"
std::string soon(const CourtOrder& order) {
    return "陛下，" + placeOf(order).Name + "将在" + std::to_string(order.days()) + "天后";
}

struct MoreProduce : CourtKind { ///< "加强生产"
    struct Share {
        const char* name;
        double more;
    };
    static constexpr Share shares[] = {{"增加壹成", 0.1}, {"增加两成", 0.2}, {"增加叁成", 0.3}};
    MoreProduce() {
        number = 2, wanted = "产地", figures = "智谋 学识 神工", brings = "需要库金", unit = "两";
        grants = false, noTarget = busyNearby, noneProposed = "眼下没有值得催办的物产，不如缓行。";
        for (Term& term : terms) ++term.days; // it must still run when the last ten days end
    }
    std::vector<City*> places(const Meeting& court) const override {
        return court.places(Meeting::Neighbours, nullptr, styleOf<Boost>());
    }
    std::vector<std::string> choices(const CourtOrder&) const override { return namesOf(shares); }
    static double skill(const Hero& hero) {
        return 1.5 * hero.Intelligence + hero.Knowledge + (hero.ShenGong > 0 ? 50 : 0);
    }
    int price(const CourtOrder& order) const override { return cut(order.gain()); }
    double gain(const CourtOrder& order, const Hero& official) const override {
        double goods = 0;
        for (const Speciality* good : placeOf(order).getCitySpeciality()) goods += good->Buy;
        const double share = 1 + shares[order.choice].more;
        return std::ceil(goods * goods * share * share * order.days() * 10 / skill(official));
    }
    static GoodsGain goods(const CourtOrder& order) {
        const City* city = getCity(order.place);
        return city ? gainedBy(shares[order.choice].more, *city, order.days() / 10) : GoodsGain();
    }
    double effect(const CourtOrder& order) const override { return goods(order).worth; }
    Merit merit(const CourtOrder& order, bool ofPlace) const override {
        const double worth = effect(order);
        return ofPlace ? Merit{"所得共值", std::to_string(cut(worth)) + "两", worth}
                       : Merit{brings, gains(order), -order.gain()};
    }
    /// For those who lack it.
    static double madeFor(const Demand& demand, const CourtOrder& order) {
        double worth = 0;
        if (const City* city = getCity(order.place))
            for (const Speciality* stock : city->getCitySpeciality())
                worth += demand.worthOf(stock->Name,
                                        gainedBy(shares[order.choice].more, *stock, order.days() / 10));
        return worth;
    }
    /// Where, how much and for how long it brings most beyond its price, if we can spare the money; nowhere
    /// when it never does.
    CourtOrder propose(CourtOrder best) const override {
        if (const Hero* able = bestForErrand(best.officials(), skill)) best.official = able->HeroID;
        const Meeting* court = Meeting::held();
        if (!court) return best;
        const Demand demand(*court->getPower());
        double most = 0;
        CourtOrder trial = best;
        for (const City* city : best.places())
            for (trial.choice = 0; trial.choice < int(std::size(shares)); ++trial.choice)
                for (trial.term = 0; trial.term < int(terms.size()); ++trial.term) {
                    trial.place = city->CityID;
                    const double price = trial.gain(), worth = madeFor(demand, trial) - price;
                    if (worth > most && price <= court->getPower()->Money / 10.0) best = trial, most = worth;
                }
        return best;
    }
    std::string vain(const CourtOrder& order) const override {
        return effect(order) < 1 ? "这段时间里多产不出什么，请另选产地或时长。" : "";
    }
    std::string advice(const CourtOrder& order) const override {
        const GoodsGain more = goods(order);
        return (price(order) > more.worth ? "所费多于所得。" : "") + std::string("期内多产约值") +
               std::to_string(cut(more.worth)) + "两。" +
               (madeFor(Demand(*Meeting::held()->getPower()), order) > 0
                    ? ""
                    : "但眼下无处缺货，多产的只会早些堆满库房。") +
               more.surplus() + "库金留在当地百姓手中。";
    }
    Outcome carryOut(const CourtOrder& order, Meeting& court) const override {
        City& city = placeOf(order);
        const double more = shares[order.choice].more;
        return order.commission(court, Boost{city.CityID, more}, &city,
                                "陛下，" + city.Name + "特产将在" + std::to_string(order.days() - 1) +
                                    "天内增产" + std::to_string(halfUp(more * 100)) + "%。");
    }
};

struct Clearing : CourtKind { ///< "组织垦荒"
    Clearing() {
        number = 3, figures = "统帅 学识 神工", unit = "亩";
        noTarget = "与会太守所辖之地及其周边，没有人多地少的据点。";
    }
    std::vector<City*> places(const Meeting& court) const override {
        return court.places(
            Meeting::Neighbours, [](const City& c) { return c.People > c.Area; }, styleOf<Reclamation>());
    }
    double gain(const CourtOrder& order, const Hero& hero) const override {
        return std::floor(std::sqrt(order.money) *
                          (1 + 0.02 * hero.Control + 0.01 * hero.Knowledge + has(hero.ShenGong, 0.5)) *
                          std::sqrt(200 + order.days()));
    }
    double worth(const CourtOrder& order) const override {
        const City* city = getCity(order.place);
        return order.gain() + (city ? city->People / (1.0 + city->Area) : 0);
    }
    std::string advice(const CourtOrder&) const override {
        return "期满后耕地增加。拨款留在当地百姓手中，多拨则所增有限。";
    }
    Outcome carryOut(const CourtOrder& order, Meeting& court) const override {
        const int land = cut(order.gain());
        return order.commission(court, Reclamation{order.place, land}, &placeOf(order),
                                soon(order) + "耕地+" + std::to_string(land) + "。");
    }
};

struct Counting : CourtKind { ///< "清点民户"
    Counting() {
        number = 4, figures = "智谋 学识 探索", unit = "人";
        noTarget = "与会太守所辖之地及其周边，没有地广人稀的据点。";
    }
    std::vector<City*> places(const Meeting& court) const override {
        return court.places(
            Meeting::Neighbours, [](const City& c) { return c.Area * 0.5 > c.People; }, styleOf<Census>());
    }
    double gain(const CourtOrder& order, const Hero& hero) const override {
        return std::floor(getMathSQRT((double(order.money) + placeOf(order).Area) * 0.05) *
                          (1 + hero.Intelligence * 0.02 + hero.Knowledge * 0.01 + has(hero.TanSuo, 0.5)) *
                          std::sqrt(200 + order.days()));
    }
    std::string advice(const CourtOrder&) const override {
        return "期满后人口增加。拨款留在当地百姓手中，多拨则所增有限。";
    }
    Outcome carryOut(const CourtOrder& order, Meeting& court) const override {
        const int people = cut(order.gain());
        return order.commission(court, Census{order.place, people}, &placeOf(order),
                                soon(order) + "人口+" + std::to_string(people) + "。");
    }
};

struct BetterGoods : CourtKind { ///< "改进商品"
    BetterGoods() { number = 6, figures = "智谋 学识 神工", brings = "预计提高", noTarget = busyNearby; }
    std::vector<City*> places(const Meeting& court) const override {
        return court.places(Meeting::Neighbours, nullptr, styleOf<Refinement>());
    }
    double gain(const CourtOrder& order, const Hero& hero) const override {
        return std::round(std::sqrt(order.money * 0.0001 + order.days() * 0.1) *
                          (hero.Intelligence * 0.002 + hero.Knowledge * 0.001 + has(hero.ShenGong, 0.05)) *
                          0.1 * 1000) /
               1000;
    }
    double effect(const CourtOrder& order) const override {
        return Refinement{order.place, order.gain()}.rise();
    }
    std::string gains(const CourtOrder& order) const override { return inPercent(effect(order)); }
    /// More where much is made.
    double worth(const CourtOrder& order) const override {
        double made = 0;
        if (const City* city = getCity(order.place))
            for (const Speciality* good : city->getCitySpeciality())
                made += double(good->getSpecialityAdd()) * good->Buy;
        return effect(order) * (1 + made);
    }
    std::string vain(const CourtOrder& order) const override {
        return effect(order) <= 0 ? "当地特产的价格已到上限，不会再提高。" : "";
    }
    std::string advice(const CourtOrder&) const override {
        return "期满后当地特产的买价与卖价都会提高，直至上限。";
    }
    Outcome carryOut(const CourtOrder& order, Meeting& court) const override {
        return order.commission(court, Refinement{order.place, order.gain()}, &placeOf(order),
                                soon(order) + "改进当地商品价格。");
    }
};

struct Learning : CourtKind { ///< "育民兴教"
    Learning() { number = 7, figures = "智谋 学识 天机", terms = {{"", 90}}, noTarget = busyNearby; }
    std::vector<City*> places(const Meeting& court) const override {
        return court.places(Meeting::Neighbours, nullptr, styleOf<Schooling>());
    }
    std::vector<std::string> choices(const CourtOrder&) const override { return namesOf(schoolings()); }
    int choicesToTry(const std::vector<City*>&) const override { return int(schoolings().size()); }
    double gain(const CourtOrder& order, const Hero& hero) const override {
        const double base =
            std::floor(std::sqrt(1 + order.money * 0.0001) *
                       (1 + hero.Intelligence * 0.02 + hero.Knowledge * 0.001 + has(hero.TianJi, 0.05)));
        const auto& values = schoolings()[std::size_t(order.choice)].values;
        double known = 0;
        for (auto value : values) known += placeOf(order).*value;
        return std::floor(base * (double(values.size()) - known * 0.001));
    }
    std::string expected(const CourtOrder& order) const override {
        return "90天后" + std::string(schoolings()[std::size_t(order.choice)].raises) + "增加" + gains(order);
    }
    double worth(const CourtOrder& order) const override {
        const City* city = getCity(order.place);
        return order.gain() * (city ? 1 + city->getCityFarmer() : 1);
    }
    std::string vain(const CourtOrder& order) const override {
        return order.gain() < 1 ? "当地这方面的文明已近顶峰，如此拨款不会再有增长。" : "";
    }
    std::string advice(const CourtOrder&) const override {
        return "文明越高，增长越慢。据点若在期满前失守，便前功尽弃。";
    }
    Outcome carryOut(const CourtOrder& order, Meeting& court) const override {
        return order.commission(court, Schooling{order.place, order.choice, cut(order.gain())},
                                &placeOf(order), soon(order) + "完成育民兴教。");
    }
};

struct Supplying : CourtKind { ///< "调配物资": what a place lacks for its next level
    Supplying() {
        number = 8, figures = "学识 商才 神速", brings = "目前库存", unit = "份", grants = false, terms = {};
        noTarget = "与会者中没有太守。";
    }
    static std::vector<CityExtra::Need> lacking(const City* place) {
        std::vector<CityExtra::Need> all;
        if (place && place->risesByGoods())
            for (auto& need : *place->ExtraContent.need)
                if (cut(need.count) > 0) all.push_back(need);
        return all;
    }
    std::vector<City*> places(const Meeting& court) const override {
        return court.places(Meeting::NeighboursOfCities);
    }
    std::vector<std::string> choices(const CourtOrder& order) const override {
        std::vector<std::string> names;
        for (auto& need : lacking(getCity(order.place)))
            names.push_back(need.name + "（缺：" + std::to_string(cut(need.count)) + "）");
        return names;
    }
    int choicesToTry(const std::vector<City*>& places) const override {
        int most = 1;
        for (const City* city : places) most = std::max(most, int(lacking(city).size()));
        return most;
    }
    double gain(const CourtOrder& order, const Hero&) const override {
        const City& city = placeOf(order);
        const auto needs = lacking(&city);
        if (order.choice < 0 || order.choice >= int(needs.size())) return 0;
        const auto& need = needs[std::size_t(order.choice)];
        return std::min(story().getCitySpecialityCountByName(city.InfluenceID, {need.name})[need.name],
                        cut(need.count));
    }
    std::string expected(const CourtOrder& order) const override {
        const auto needs = lacking(getCity(order.place));
        const Meeting* court = Meeting::held();
        if (!court || order.choice < 0 || order.choice >= int(needs.size())) return "0份";
        return std::to_string(court->getPower()->getStore2Station()[needs[std::size_t(order.choice)].name]) +
               "份";
    }
    Merit merit(const CourtOrder& order, bool) const override {
        return {"可以调出", gains(order), order.gain()};
    }
    std::string refusal(const CourtOrder& order) const override {
        const int count = int(lacking(getCity(order.place)).size());
        return !count                                      ? "此地不缺升级所需的物资。"
               : order.choice < 0 || order.choice >= count ? "请选择调配物资。"
                                                           : "";
    }
    std::string advice(const CourtOrder& order) const override {
        return "各据点的存货可以调出" + std::to_string(cut(order.gain())) + "份。";
    }
    Outcome carryOut(const CourtOrder& order, Meeting& court) const override {
        City& city = placeOf(order);
        const std::string good = lacking(&city)[std::size_t(order.choice)].name;
        const int count = cut(order.gain());
        court.settle(order.official);
        if (count <= 0) return done("陛下，各据点都没有“" + good + "”，无从调配。");
        court.getPower()->useSpecialitybyName(good, count);
        city.setNeed(good, -count);
        return done("陛下，已向" + city.Name + "调配物资“" + good + "”" + std::to_string(count) + "份。");
    }
};

struct SendingSpies : CourtKind { ///< "刺探敌情"
    SendingSpies() {
        number = 9, figures = "伏兵 探索 神速", brings = "预计天数", unit = "天", grants = false, terms = {};
        noOfficial = "没有兼备伏兵与探索之才而未有任务的官员。", noTarget = "附近没有尚待刺探的据点。";
    }
    static double distance(const City& from, const City& to) {
        const MapPoint a = World::getCenterPoint(from), b = World::getCenterPoint(to);
        return getLineDistance(a.x - b.x, a.y - b.y);
    }
    bool suits(const Hero& hero) const override { return hero.FuBing > 0 && hero.TanSuo > 0; }
    /// Foreign ones that a spy can reach, and where he has something to find out.
    std::vector<City*> places(const Meeting& court) const override {
        const City& seat = *court.getPlace();
        auto all = story().getAllCity();
        std::erase_if(all, [&](const City* city) {
            return story().isOneHouse(city->InfluenceID, court.power) || city->LevelID == level::Unknown ||
                   distance(seat, *city) > 3000 || !running<Spying>(city->CityID).empty();
        });
        return GlobalConstant::world ? GlobalConstant::world->stillHidden(std::move(all)) : all;
    }
    int days(const CourtOrder& order) const override { return cut(order.gain()); }
    double gain(const CourtOrder& order, const Hero& hero) const override {
        return std::ceil(distance(*Meeting::held()->getPlace(), placeOf(order)) /
                         (hero.ShenSu > 0 ? 150 : 100));
    }
    Merit merit(const CourtOrder& order, bool) const override {
        return {brings, gains(order), -order.gain()};
    }
    double worth(const CourtOrder& order) const override { // another power's city rather than a mine
        const City* city = getCity(order.place);
        return (city && city->InfluenceID && city->isMatchCityLook(PlaceKind::AnyCity) ? 1000 : 0) -
               order.gain();
    }
    std::string advice(const CourtOrder&) const override {
        return story().config().ShowMask > 0 ? "到期后，该地周围的迷雾散去。"
                                             : "本局没有战争迷雾，探子只会带回完成任务的消息。";
    }
    Outcome carryOut(const CourtOrder& order, Meeting& court) const override {
        return order.commission(court, Spying{order.place}, nullptr,
                                "陛下，已安排" + getHero(order.official)->getFullName() + "前往" +
                                    placeOf(order).Name + "刺探敌情，并将于" + std::to_string(order.days()) +
                                    "天后完成。");
    }
};
} // namespace

std::vector<const CourtKind*> ordersAtPlaces() {
    static const MoreProduce produce;
    static const Clearing clearing;
    static const Counting counting;
    static const BetterGoods goods;
    static const Learning learning;
    static const Supplying supplying;
    static const SendingSpies spies;
    return {&produce, &clearing, &counting, &goods, &learning, &supplying, &spies};
}
