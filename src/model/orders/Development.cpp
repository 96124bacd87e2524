#include "model/orders/Development.h"
#include "core/GlobalConstant.h"
#include "core/Member.h"
#include "core/Numbers.h"
#include "core/Random.h"
#include "core/Text.h"
#include "data/Lookup.h"
#include "data/PlaceKinds.h"
#include "data/StoryInfo.h"
#include "data/codes/Places.h"
#include "model/action/Action.h"
#include "model/city/City.h"
#include "model/court/Execution.h"
#include "model/hero/Hero.h"
#include "model/hero/Affinity.h"
#include "model/influence/Announce.h"
#include "model/influence/Granary.h"
#include "model/orders/FoodOrder.h"
#include "model/orders/RecruitOrder.h"
#include "model/city/Treasury.h"
#include "model/trade/StationActions.h"
#include "model/world/World.h"
#include <algorithm>
#include <array>
#include <cmath>

enum Work { Farming, Crafts, Trade, Loyalty, Welfare, Order, Walls, workCount };
static const GovernmentWork works[workCount] = {
    {&City::NongYe, "农业", {&Hero::Knowledge, &Hero::Intelligence}, {&Hero::ShenNong, &Hero::ShenGong}},
    {&City::GongYe, "工业", {&Hero::Intelligence, &Hero::Intelligence}, {&Hero::ShenGong, &Hero::TanSuo}},
    {&City::ShangYe, "商业", {&Hero::Knowledge, &Hero::Knowledge}, {&Hero::ShangCai, &Hero::RenDe}},
    {&City::MinZhong, "民忠", {&Hero::Intelligence, &Hero::Intelligence}, {&Hero::YiShu, &Hero::RenDe}},
    {&City::MinSheng, "民生", {&Hero::Control, &Hero::Control}, {&Hero::ShenGong, &Hero::JiLi}},
    {&City::ZhiAn, "治安", {&Hero::Power, &Hero::Power}, {&Hero::TuJi, &Hero::GongXin}},
    {&City::ChengFang, "城防", {&Hero::Control, &Hero::Control}, {&Hero::ShenGong, &Hero::HuiQiang}}};
std::span<const GovernmentWork> governmentWorks() { return works; }

int workGain(const GovernmentWork& work, const Hero& leader, double effort, double luck, int help) {
    double ability = std::max(leader.*work.ability[0], leader.*work.ability[1]);
    double skill = 0.08 + (leader.*work.skill[0] > 0 ? 0.04 : 0) + (leader.*work.skill[1] > 0 ? 0.03 : 0);
    double renown = 1 + std::sqrt(std::max(0, leader.Credit)) / 100;
    return cut(std::ceil(ability * skill * effort * renown * luck * (1 + help)));
}

static const DevelopmentPlan plans[] = {
    {"D1", "发展经济", "农业、工业、商业一同增长，财源渐广。"},
    {"D2", "改善民生", "民忠、民生、治安一同增长，百姓安居，贼兵难起。"},
    {"D3", "加固城防", "民忠、城防、治安一同增长，宜于边城。"},
    {"D4", "全力备战", "增长民忠与城防，并每旬自动征兵入营，缺粮时买入，耗费钱财。"},
    {"D5", "均衡发展", "七项治理一同增长，不知如何选择时最为稳妥。"}};
std::span<const DevelopmentPlan> developmentPlans() { return plans; }

/// What each plan grows, and what its people learn, ties in this order.
struct PlanRule {
    std::vector<Work> grows;
    std::vector<Ability> learns;
};
static const PlanRule& ruleOf(DevelopmentId plan) {
    using enum Ability;
    static const PlanRule rules[] = {{{Farming, Crafts, Trade}, {Intelligence, Knowledge}},
                                     {{Loyalty, Welfare, Order}, {Intelligence, Control, Power}},
                                     {{Loyalty, Walls, Order}, {Intelligence, Control, Power}},
                                     {{Loyalty, Walls}, {Intelligence, Control}},
                                     {{Farming, Crafts, Trade, Loyalty, Welfare, Order, Walls},
                                      {Intelligence, Control, Power, Knowledge}}};
    for (int i = 0; i < 4; ++i)
        if (plan == plans[i].code) return rules[i];
    return rules[4];
}
static int abilityOf(const Hero& hero, Ability kind) {
    static constexpr int Hero::*fields[] = {&Hero::Control, &Hero::Power, &Hero::Intelligence,
                                            &Hero::Knowledge};
    return hero.*fields[int(kind) - 1];
}
static Ability bestOf(const Hero& hero, const std::vector<Ability>& kinds) {
    return *std::max_element(kinds.begin(), kinds.end(),
                             [&](Ability a, Ability b) { return abilityOf(hero, a) < abilityOf(hero, b); });
}
static bool open(const City& city, Work work) { return city.*works[work].value < City::MAX_PROPERTY; }
static int merit() { return cut(std::ceil(10 + 10 * randomReal())); }

static void spend(City& city, const char* ledger, double money) {
    spendOn(city, money);
    if (World* world = GlobalConstant::world) {
        world->addUseMoney(ledger, money);
        world->addUseInfo("city_development", city.CityID.text(), money);
    }
}

/// The plan for war takes men into the garrison as long as there are men, money and grain.
static void recruitByPlan(City& city, Hero& leader, Influence& power, double luck) {
    if (city.isRecruitSoldier || city.NormalSoldier <= 0) return;
    const double price = RecruitOrder::price(leader);
    int men = std::min<double>(RecruitOrder::most(city, leader, false), menToFeed(power));
    int cost = product(men, price);
    if (power.Money < cost) cost = power.Money, men = cutDown(cost / price);
    if (men <= 0) return;
    spend(city, "autosolider", cost);
    if (World* world = GlobalConstant::world) {
        world->addUseInfo2("city_recruit", {{"id", city.CityID.text()},
                                            {"name", city.Name},
                                            {"count", men},
                                            {"money", cost},
                                            {"leader", leader.getFullName()}});
        world->addPlayerAchievement(World::Achievement::Recruit, men, power.InfluenceID);
    }
    city.ArmyCount += men;
    city.NormalSoldier -= men;
    leader.setCredit(merit());
    leader.updateHeroExperience(Ability::Control, cut(std::ceil((150 - leader.Control) * luck * 0.5)));
    city.setRecruitSoldier();
}

/// It also feeds them: vassals who sent grain may leave, and places fall.
static void buyFoodByPlan(const City& city, const Influence& power) {
    if (!power.isPlayer() || !power.isFoodShort) return;
    const FoodOrder order = FoodOrder::proposal(city);
    if (order.carryOut().done)
        announceOf(news::GoodsArrive, city, "奉命备战，买入军粮" + doNumber(order.food, 2, "石") + "。");
}

/// Where nothing is left to build, idle officials win over prisoners and free persons of the power's places.
static void persuade(City& city, Influence& power, const std::vector<Hero*>& officials) {
    World* world = GlobalConstant::world;
    if (!world || settings().AutoEmploy <= 0) return;
    auto& waiting = world->arrPrisonerByPlayer;
    if (!world->isSearchPrisonerByPlayer) {
        world->isSearchPrisonerByPlayer = true;
        for (Hero* person : randomSort(power.getAllSimpleHeroAndPrisoner()))
            waiting.push_back(person->HeroID);
    }
    for (Hero* official : officials) {
        Hero* person = nullptr;
        while (!waiting.empty() && !(person = getHero(waiting.front()))) waiting.erase(waiting.begin());
        if (!person) return;
        // Whom the ruler has jailed or condemned himself, nobody else sets free.
        if (person->InfluenceID == power.InfluenceID || isCondemned(*person)) {
            waiting.erase(waiting.begin());
            continue;
        }
        if (city.getAdvisePrisonerSuccessful(person, official) < 0) {
            person->getEmployed(power.InfluenceID, city.CityID);
            official->updateHeroExperience(Ability::Intelligence, 100);
            official->setCredit(person->getHeroTotal() / 10);
            if (Hero* counsellor = power.Counsellor()) counsellor->setCredit(person->getHeroTotal() / 30);
            waiting.erase(waiting.begin());
            world->reports<WonOver>().push_back({person->HeroID, city.CityID});
            const std::string name = inGreen(person->getFullName());
            world->addInformationItem(inYellow(official->getFullName()) + "与" + name + "交谈甚欢，" + name +
                                          "愿加入" + inRed(power.InfluenceName) + "阵营。",
                                      World::getCenterPoint(city), power.InfluenceID);
        } else if (Hero* ruler = power.Leader()) {
            const int nearer = (1000 - std::abs(person->Friendly - official->Friendly)) / 100;
            approach(*person, *ruler, nearer);
            official->setCredit(nearer);
        }
    }
}

bool growsByPlan(const City& city) {
    return city.isMatchCityLook(PlaceKind::AnyCity) && city.DevelopmentID && city.Leader();
}
void developByPlan(City& city) {
    Hero* leader = city.Leader();
    Influence* power = city.getInfluence();
    if (!city.DevelopmentID || !leader || !power || power->Money <= 0) return;
    auto officials = randomSort(story().getCityOfficalNoAction(power->InfluenceID, city.CityID));
    for (HeroId busy : standingOfficers())
        std::erase_if(officials, [=](const Hero* one) { return one->HeroID == busy; });
    if (officials.empty()) return;
    const int hands = int(officials.size());
    const double luck = Action::getRandom(),
                 effort = std::array{1.0, 0.5, 0.25}[std::size_t(randomReal() * 3)];

    auto isOpen = [&](Work work) { return open(city, work); };
    const PlanRule* rule = &ruleOf(city.DevelopmentID);
    if (city.DevelopmentID != plan::War && std::none_of(rule->grows.begin(), rule->grows.end(), isOpen)) {
        city.DevelopmentID = plan::Everything;
        rule = &ruleOf(city.DevelopmentID);
    }
    if (city.DevelopmentID == plan::War)
        buyFoodByPlan(city, *power), recruitByPlan(city, *leader, *power, luck);

    bool finished = true;
    for (int work = 0; work < workCount; ++work) finished &= !isOpen(Work(work));
    if (finished) {
        persuade(city, *power, officials);
        return city.dealData();
    }
    const int wanted = int(std::ranges::count_if(rule->grows, isOpen));
    const int cost = (effort == 1 ? 60 : effort == 0.5 ? 10 : 5) * hands;
    if (!wanted || power->Money < cost) return; // nothing to build by this plan, or nothing to build with
    city.setCityData2UseMoney(cost);
    spend(city, "citydevelopment", cost);

    const int help = cut(double(hands) / wanted * (0.5 + 0.3 * randomReal()));
    const int learned =
        cut(std::ceil((150 - abilityOf(*leader, bestOf(*leader, rule->learns))) * luck * 0.5));
    const int credit = merit();
    for (Work work : rule->grows)
        if (isOpen(work))
            city.*works[work].value += workGain(works[work], *leader, effort,
                                                city.DevelopmentID == plan::Everything ? luck : 0.5, help);
    for (Hero* official : officials) {
        official->setCredit(credit);
        official->updateHeroExperience(bestOf(*official, rule->learns), learned);
        official->setHeroAction(true);
    }
    city.dealData();
}

void growSecondaryPlace(City& place) {
    for (auto& work : works) place.*work.value += cut(10 + 20 * randomReal());
    place.dealData();
}

void growComputerPlace(City& place) {
    int missing = 0;
    for (int work = 0; work < workCount; ++work) missing += open(place, Work(work));
    if (!missing) return;
    const double help = 5.0 * double(place.getCityOffical().size() + 1) / missing;
    for (auto& work : works)
        place.*work.value +=
            &work == &works[Walls] ? cut(30 + 20 * randomReal() + help) : cut(10 + 10 * randomReal() + help);
    place.dealData();
}
