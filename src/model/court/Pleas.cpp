#include "core/Distance.h"
#include "core/Numbers.h"
#include "core/Random.h"
#include "core/Text.h"
#include "data/PlaceKinds.h"
#include "data/StoryInfo.h"
#include "data/codes/People.h"
#include "data/codes/Places.h"
#include "data/codes/Powers.h"
#include "model/army/Army.h"
#include "model/city/City.h"
#include "model/court/Contagion.h"
#include "model/court/CourtActions.h"
#include "model/court/ProposalCase.h"
#include "model/influence/Announce.h"
#include <algorithm>

namespace proposals {

/// For a place in need: money and food help it and the towns around it.

struct Distress {
    int type;
    CityEventId state;
    const char* plea;
    int CityFields::*values[2]; ///< what money and food raise
    int HeroFields::*skills[2]; ///< of a governor who does more with enough of them
    double share, perFood;      ///< of his command; and what a measure of food counts
    int moreFood, more;         ///< above how much food his skill counts, and for how much
    const char* words[2];
};
static const Distress& distressOf(int type) {
    using C = CityFields;
    using H = HeroFields;
    static const Distress all[] = {{1,
                                    state::War,
                                    "我城正受到攻击。恳请陛下拨款修城，并征集乡勇御敌。",
                                    {&C::ChengFang, &C::ArmyCount},
                                    {&H::ShenGong, &H::RenDe},
                                    1,
                                    0.001,
                                    1000,
                                    1,
                                    {"城防值+", "，驻军+"}},
                                   {2,
                                    state::Flood,
                                    "我城周边水患损害严重。恳请陛下拨款复耕，继而扩大耕地。",
                                    {&C::NongGeng, &C::Area},
                                    {&H::ShenNong, &H::ShenNong},
                                    0.05,
                                    0.001,
                                    1000,
                                    100,
                                    {"农耕值+", "，耕地面积+"}},
                                   {3,
                                    state::Earthquake,
                                    "地震令我城损害严重。恳请陛下拨款重建城池，收治灾民。",
                                    {&C::JianZhu, &C::People},
                                    {&H::ShenGong, &H::YiShu},
                                    0.05,
                                    0.0001,
                                    10000,
                                    10,
                                    {"建筑文明+", "，人口+"}},
                                   {4,
                                    state::Plague,
                                    "我城爆发瘟疫，死亡严重。恳请陛下拨款收治病患，若不遏止必定蔓延。",
                                    {&C::YiXue, &C::People},
                                    {&H::TanSuo, &H::YiShu},
                                    0.05,
                                    0.0001,
                                    10000,
                                    10,
                                    {"医学文明+", "，人口+"}},
                                   {5,
                                    state::Riot,
                                    "我城发生民变，暴民烧杀抢掠，无恶不作。恳请陛下拨款征集乡勇，保土安民。",
                                    {&C::YiXue, &C::NormalSoldier},
                                    {&H::TanSuo, &H::YiShu},
                                    0.05,
                                    0.0001,
                                    10000,
                                    5,
                                    {"医学文明+", "，兵役+"}}};
    return all[type - 1];
}
struct Proposed {
    int byMoney, byFood;
};
static Proposed reliefBy(const Distress& d, const Hero& governor, int money, int food) {
    const int first = money > 10000 && governor.*d.skills[0] > 0,
              second = food > d.moreFood && governor.*d.skills[1] > 0 ? d.more : 0;
    return {cut(governor.Control * d.share * (getMathSQRT(money * 0.0001) + first)),
            cut(governor.Control * (getMathSQRT(food * d.perFood) + second))};
}
/// A besieged city itself; after other calamities the small places of ours around it, which take people in.
static std::vector<City*> relievedAt(City& city, const Distress& d) {
    if (d.state == state::War) return {&city};
    auto all = city.getNearCity2Influence(city.InfluenceID);
    std::erase_if(all, [](const City* near) {
        return !near->isMatchCityLook(PlaceKind::TownLook) &&
               !near->isMatchCityLook(PlaceKind::VillageLook) && !near->isMatchCityLook(PlaceKind::Port);
    });
    return all;
}
static std::string wordsOf(const Case& c, const Distress& d, const Proposed& r) {
    const std::size_t places = relievedAt(*c.city, d).size();
    return (d.state == state::War ? "" : "邻近" + std::to_string(places) + "处村镇港各") + d.words[0] +
           std::to_string(r.byMoney) + d.words[1] + std::to_string(r.byFood);
}
static Reply relieve(const Case& c, int money, int food) {
    const Distress& d = distressOf(c.p.type);
    c.court.settle({}, c.city, money);
    c.we.setFood(-food);
    const Hero* governor = c.city->Leader();
    if (!governor) return {};
    const Proposed relief = reliefBy(d, *governor, money, food);
    for (City* place : relievedAt(*c.city, d)) {
        place->*d.values[0] = sum(place->*d.values[0], relief.byMoney);
        place->*d.values[1] = sum(place->*d.values[1], relief.byFood);
        place->dealData();
    }
    return {"陛下，措施已执行。" + c.city->Name + wordsOf(c, d, relief) + "。"};
}

// Wishes of the armies

static Reply aidArmy(const Case& c) {
    const int money = c.p.type == 6 ? 0 : 10000, food = c.p.type == 6 ? 3000 : 0;
    if (c.we.Money < money || c.we.Food < food) return c.p.refuse();
    Army& army = *c.army;
    c.court.settle({}, getCity(army.Position), money);
    c.we.setFood(-food);
    std::string told = army.Name;
    if (c.p.type == 6) {
        const int gain = std::max(1, cut(getMathSQRT(army.Experience) * (0.1 + randomReal() * 0.2)));
        army.Experience = sum(army.Experience, gain);
        told += "部队经验+" + std::to_string(gain) + "。";
    } else if (c.p.type == 7) {
        for (int i = 0; i < 5; ++i)
            if (army.ArmyStyle[i]) army.ArmyCount[i] += 1000;
        told += "部队各分队兵力+1000。";
    } else {
        army.recoverAllSoldiers();
        for (Hero* officer : army.officers()) officer->setStatus(condition::Inspired);
        told += "部队伤兵痊愈，部队武将状态为“高昂”。";
    }
    army.dealData();
    return {"陛下，措施已执行。" + told};
}

/// The ruler asks nothing of himself: for his own city and troops the counsellor speaks.
static bool isRulers(const Case& c) { return c.p.hero == c.we.LeaderID; }

static std::string asOfficer(const Case& c, const std::string& wish) {
    static const char* posts[] = {"主帅", "副将", "参谋"};
    if (isRulers(c))
        return "陛下，为您亲率的" + plain(c.army->Name) + "计，" + ReplaceAll(wish, "请许我", "请拨");
    return "臣" + plain(c.army->Name) + posts[c.p.type - 6] + plain(c.hero->getFullName()) + "启奏，" + wish;
}
std::string pleaOf(const Case& c) {
    if (c.p.type <= 5) {
        std::string plea = distressOf(c.p.type).plea;
        if (contagionFrom(*c.city).exposed.empty()) plea = ReplaceAll(plea, "，若不遏止必定蔓延", "");
        if (c.p.type > 1) {
            std::vector<std::string> near;
            for (const City* place : relievedAt(*c.city, distressOf(c.p.type))) near.push_back(place->Name);
            plea += "（受惠的是邻近的" + plain(someOf(near, "处")) + "，不是本城）";
        }
        if (isRulers(c)) return "陛下，" + ReplaceAll(plea, "我城", plain(c.city->Name));
        return "臣" + plain(c.city->Name) + "太守" + plain(c.hero->getFullName()) + "启奏，" + plea;
    }
    if (c.p.type == 6) return asOfficer(c, "请许我三千石军粮，犒赏将士。");
    if (c.p.type == 8) return asOfficer(c, "将士年年征战，疲病不堪。请许我一万库金，配制汤药，分发到军中。");
    const City* place = getCity(c.army->Position);
    return asOfficer(c, plain(place ? place->Name : "") + "素来民风强悍，请许我一万库金，入城招募乡勇。");
}
std::string expectedOf(const Case& c, int money, int food) {
    const Hero* governor = c.city ? c.city->Leader() : nullptr;
    const Distress& d = distressOf(c.p.type);
    return governor ? c.city->Name + wordsOf(c, d, reliefBy(d, *governor, money, food)) : "";
}
Reply grantPlea(const Case& c, int money, int food) {
    return c.p.type <= 5 ? relieve(c, money, food) : aidArmy(c);
}

/// What somebody's post makes him say, without a draw.
bool pleads(const Hero& hero, Proposal& p) {
    const int post = hero.getMeetingOffical();
    if (post == 1) {
        City& place = *hero.getPosition();
        p.city = place.CityID;
        for (p.type = 1; p.type <= 5; ++p.type)
            if (place.EventID == distressOf(p.type).state)
                return !relievedAt(place, distressOf(p.type)).empty();
        return false;
    }
    static constexpr int HeroFields::*skills[] = {&Hero::JiLi, &Hero::JunXin, &Hero::YiShu};
    if (post < 2 || hero.*skills[post - 2] <= 0) return false;
    p.type = post + 4, p.army = story().getArmyJob(hero.HeroID).front()->ArmyID;
    return true;
}

} // namespace proposals
