#include "model/court/Relief.h"
#include "core/Distance.h"
#include "core/Numbers.h"
#include "data/Lookup.h"
#include "data/PlaceKinds.h"
#include "data/codes/Places.h"
#include "model/city/City.h"
#include "model/court/Contagion.h"
#include "model/court/Meeting.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include <algorithm>
#include <cmath>

template <> const bool runs<LocustRelief> = enterKind<LocustRelief>();
template <> const bool runs<PlagueRelief> = enterKind<PlagueRelief>();
template <> const bool runs<RiotRelief> = enterKind<RiotRelief>();

bool Relief::onDay(Action&) const { return getCity(place); }
std::string Relief::line(const char* work) const {
    const City* city = getCity(place);
    return city ? city->Name + work + "，免受邻城波及。" : "";
}
void Relief::tell(const char* work) const {
    const City* city = getCity(place);
    if (!city) return;
    const bool over =
        city->EventID != state::Locusts && city->EventID != state::Plague && city->EventID != state::Riot;
    tellDecreeOf(*city, work + std::string("期满，") +
                            (!city->isOfOurHouse() ? "此地已不归我方管辖。"
                             : over                ? "百姓复业。"
                                                   : "灾情未息。"));
}

struct ReliefOrder::Calamity {
    int number;
    CityEventId event;
    ActionStyleId kind;
    const char *name, *strickenCaption, *placeCaption;
    bool (*fits)(const Hero&);
    const char *noOfficial, *noPlace, *choosePlace;
    double (*stricken)(const City&);
    double suffering; ///< of those who live by what it strikes
    int price;
    bool (*commission)(Meeting&, const ReliefOrder&, City&);
};
template <class Kind> static bool send(Meeting& court, const ReliefOrder& order, City& place) {
    return court.commission(Kind{place.CityID}, order.days(), order.official, &place, order.money());
}

static const ReliefOrder::Calamity& calamityOf(int number) {
    static const ReliefOrder::Calamity all[] = {
        {14, state::Riot, styleOf<RiotRelief>(), "暴乱", "暴民数量", "暴乱城市",
         [](const Hero& hero) { return hero.TuJi > 0 || hero.GongXin > 0; },
         "堂下没有精于突击或攻心而未有任务的官员。", "与会太守所辖之地没有暴乱。", "请选择暴乱城市！",
         [](const City& c) {
             return c.People * 0.05 * c.People / (double(c.People) + c.ArmyCount + c.NormalSoldier);
         },
         0.2, 10, send<RiotRelief>},
        {15, state::Locusts, styleOf<LocustRelief>(), "蝗虫", "受灾农田", "受灾城市",
         [](const Hero& hero) { return hero.ShenNong > 0; }, "堂下没有精于神农而未有任务的官员。",
         "与会太守所辖之地没有蝗灾。", "请选择受灾农田！",
         [](const City& c) { return c.Area * 0.0003 * c.NongYe * c.NongGeng; }, 0.9, 10, send<LocustRelief>},
        {16, state::Plague, styleOf<PlagueRelief>(), "瘟疫", "患病人口", "受灾城市",
         [](const Hero& hero) { return hero.YiShu > 0; }, "堂下没有精于医术而未有任务的官员。",
         "与会太守所辖之地没有瘟疫。", "请选择受灾城市！",
         [](const City& c) { return c.People * 0.05 * (1 - c.YiXue * 0.0005) * (1 - c.XueShu * 0.0002); },
         0.2, 30, send<PlagueRelief>}};
    return *std::ranges::find(all, number, &ReliefOrder::Calamity::number);
}

ReliefOrder ReliefOrder::proposal(int number) {
    ReliefOrder order{&calamityOf(number), {}, {}};
    if (Hero* able = bestForErrand(order.officials(), [](const Hero& hero) { return hero.getHeroTotal(); }))
        order.official = able->HeroID;
    if (City* worst = bestOf(order.places(), [](const City& city) { return city.People; }))
        order.place = worst->CityID;
    return order;
}
const char* ReliefOrder::placeCaption() const { return calamity->placeCaption; }
std::vector<Hero*> ReliefOrder::officials() const {
    auto all = freeAtCourt();
    std::erase_if(all, [this](const Hero* hero) { return !calamity->fits(*hero); });
    return all;
}
std::vector<City*> ReliefOrder::places() const {
    auto all = governedAtCourt();
    std::erase_if(all, [this](const City* city) { return city->EventID != calamity->event; });
    return all;
}

int ReliefOrder::stricken() const {
    const City* city = getCity(place);
    return city ? cut(std::ceil(calamity->stricken(*city))) : 0;
}
int ReliefOrder::suffering() const {
    const City* city = getCity(place);
    if (!city) return 0;
    const double farming = city->NongYe + city->NongGeng + city->XuMu, trades = city->ShangYe + city->GongYe;
    const double struck = calamity->event == state::Locusts ? farming : trades;
    return cut(std::ceil(city->People * calamity->suffering * struck / (farming + trades)));
}
int ReliefOrder::money() const {
    const City* city = getCity(place);
    const auto near = city ? city->getNearCity2Influence(city->InfluenceID) : std::vector<City*>();
    const auto cities =
        std::ranges::count_if(near, [](const City* one) { return one->isMatchCityLook(PlaceKind::AnyCity); });
    return cut(std::ceil(getMathSQRT(stricken()) * calamity->price * (1 + 0.2 * double(cities))));
}
int ReliefOrder::food() const { return cut(std::ceil(suffering() * 0.1)); }
int ReliefOrder::days() const {
    const Hero* hero = getHero(official);
    return hero ? std::max(10, cut(hero->getHeroTotal() * 0.2)) : 0;
}

Prospects ReliefOrder::prospects() const {
    return {{calamity->strickenCaption, std::to_string(stricken())},
            {"受灾人口", std::to_string(suffering())},
            {"花费金钱", std::to_string(money())},
            {"消耗钱粮", std::to_string(food())},
            {"预计持续", std::to_string(days()) + "天"}};
}
std::string ReliefOrder::advice() const {
    if (const auto running = runningOf(calamity->kind, place.text()); !running.empty())
        return "此地已在治理，尚余" + std::to_string(running.front()->Days) +
               "天，再下令也只是延长期限。金钱留在当地。";
    const std::string name = calamity->name;
    std::string near;   // ours that it could reach now
    bool comes = false; // from a neighbour, as soon as it is over here
    if (const City* city = getCity(place)) {
        for (const City* one : contagionFrom(*city).exposed)
            if (one->InfluenceID == city->InfluenceID) near += (near.empty() ? "" : "、") + one->Name;
        for (const City* one : city->getNearCity())
            comes |= one != city && one->EventID == city->EventID && contagionFrom(*one).chance > 0;
    }
    return (near.empty() && !comes
                ? "眼下" + name + "不会蔓延到我方邻城，也不会从邻城传入，暂不必治理"
                : "治理期间，" + name + "不再从邻城传入" + (near.empty() ? "" : "，也不会蔓延到" + near)) +
           "；已受的损失不能挽回。我方邻城每多一座，花费多两成。金钱留在当地。";
}

std::string ReliefOrder::refusal() const {
    const Meeting* court = Meeting::held();
    if (!court) return "朝会已经结束。";
    const auto officials = this->officials();
    const auto places = this->places();
    if (places.empty()) return calamity->noPlace;
    if (officials.empty()) return calamity->noOfficial;
    if (!std::ranges::count(officials, getHero(official))) return "请选择执行官员！";
    if (!std::ranges::count(places, getCity(place))) return calamity->choosePlace;
    if (court->getPower()->Money < money()) return "金钱不足。";
    return court->getPower()->Food < food() ? "军粮不足。" : "";
}

Outcome ReliefOrder::carryOut() const {
    if (std::string why = refusal(); !why.empty()) return refused(why);
    Meeting& court = *Meeting::held();
    const int eaten = food();
    if (!calamity->commission(court, *this, *getCity(place))) return refused("此令未能下达。");
    court.getPower()->setFood(-eaten);
    return done("臣，立即执行。（预计持续" + std::to_string(days()) + "天）");
}
