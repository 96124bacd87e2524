#include "screens/city/PlaceAdvice.h"
#include "screens/city/PlaceOrders.h"
#include "core/GlobalConstant.h"
#include "core/Text.h"
#include "data/Lookup.h"
#include "data/PlaceKinds.h"
#include "data/StoryInfo.h"
#include "data/codes/Places.h"
#include "data/rules/RulesCity.h"
#include "model/army/Army.h"
#include "model/army/ArmyTasks.h"
#include "model/army/Conduct.h"
#include "model/city/City.h"
#include "model/court/Capital.h"
#include "model/diplomacy/AllianceOrder.h"
#include "model/goods/Speciality.h"
#include "model/hero/Hero.h"
#include "model/hero/Journeys.h"
#include "model/influence/Influence.h"
#include "model/influence/Granary.h"
#include "model/influence/Mutiny.h"
#include "model/influence/Throne.h"
#include "model/orders/ArmyOrder.h"
#include "model/orders/Development.h"
#include "model/orders/DischargeOrder.h"
#include "model/orders/EmployOrder.h"
#include "model/orders/Envoys.h"
#include "model/orders/FoodOrder.h"
#include "model/orders/GovernmentOrder.h"
#include "model/orders/GovernorOrder.h"
#include "model/orders/OfficeOrder.h"
#include "model/orders/RecruitOrder.h"
#include "model/orders/Rescue.h"
#include "model/orders/SelectionOrder.h"
#include "model/orders/SoldierOrder.h"
#include "model/orders/TaxOrder.h"
#include "model/orders/TransferOrder.h"
#include "model/research/ResearchOrder.h"
#include "model/search/SearchOrder.h"
#include "model/trade/Caravan.h"
#include "model/trade/GoodsOrder.h"
#include "model/works/GreatWorks.h"
#include "model/works/TreasureVoyage.h"
#include "model/works/WorkOrder.h"
#include "screens/army/InfluenceAddArmyWin.h"
#include "screens/army/InfluenceArmyPlanWin.h"
#include "screens/army/InfluenceArmySendSoldierWin.h"
#include "screens/trade/CityAffairBusinessTeamWin.h"
#include <algorithm>
#include <cmath>
#include <optional>
#include <unordered_map>

/// Orders that no menu has.
static const windows::Captions onlyAdvised = "治理城市 组建部队";

/// What speaks against an order as its form opens with it.
template <class Order> static std::string asProposed(const City& city) {
    return Order::proposal(city).refusal();
}
static std::string againstForm(const std::string& caption, const City& city) {
    static const std::unordered_map<std::string, std::string (*)(const City&)> forms = {
        {"传召人才", asProposed<SummonsOrder>},
        {"派遣人才", asProposed<TransferOrder>},
        {"任命太守", asProposed<GovernorOrder>},
        {"录用人才", asProposed<EmployOrder>},
        {"封官加爵", asProposed<ConfermentOrder>},
        {"同盟联盟", asProposed<AllianceOrder>},
        {"组建部队", asProposed<ArmyOrder>},
        {"招募兵员", asProposed<RecruitOrder>},
        {"解甲归田", asProposed<DischargeOrder>},
        {"特产交易", asProposed<MarketOrder>},
        {"选拔人才", asProposed<SelectionOrder>},
        {"治理城市", asProposed<GovernmentOrder>},
        {"研发科技", asProposed<ResearchOrder>},
        {"城内探索", asProposed<SearchOrder>},
        {"买入军粮", [](const City& market) { return FoodOrder::proposal(market).refusal(); }}};
    const auto form = forms.find(caption);
    return form == forms.end() ? "" : form->second(city);
}

/// With a button only where its form can be confirmed. `button` is what the order is called here, where that
/// isn't its caption.
static PlaceAdvice advise(const std::string& text, const std::string& caption, const City& city,
                          const std::string& button = "") {
    MenuEntry order = placeOrder(caption, city);
    if (!order.refusal.empty() || !againstForm(caption, city).empty()) return {text};
    return {text, button.empty() ? caption : button, order.action};
}

static bool isSomebodyComingTo(const City& city) {
    return std::ranges::any_of(running<Journey>(),
                               [&](const Action* way) { return contentOf<Journey>(*way).to == city.CityID; });
}

/// First the army is raised.
static void raiseFor(CityId from, CityId to) {
    openWindow<InfluenceAddArmyWin>(from).formed = [to](ArmyId army) { startMarch(army, to); };
}
void openRescue(const Rescue& help) {
    switch (help.who) {
    case Rescue::Ready: return startMarch(help.army, help.to);
    case Rescue::Raised: return raiseFor(help.from, help.to);
    case Rescue::Convoy: return sendSoldiers(help.from, help.to);
    }
}

/// Our other places.
static Cities nearestFirst(const City& to) {
    Cities places = story().getInfluenceCityWithout(GlobalConstant::InfluenceID, to.CityID);
    std::ranges::stable_sort(places, {},
                             [&](const City* one) { return std::hypot(one->nX - to.nX, one->nY - to.nY); });
    return places;
}

/// Why no army should be raised there, "" when one can: the walls are held afterwards, too, and those who
/// stay invite nobody. `coming`: as it would be with him. `isFree`: nobody rules where it goes.
static std::string againstArmy(const City& city, HeroId coming = {}, bool isFree = false) {
    if (!ArmyOrder::hasMenFor(city)) return "守军不足以出征。";
    if (!coming && !ArmyOrder::hasGeneral(city, isFree)) return "除陛下外，没有能领兵出征的将领。";
    const ArmyOrder order = ArmyOrder::proposal(city, coming);
    const City* enemy = lurkingBeside(city, city.getArmyCount() - order.total());
    return enemy ? "须防备" + enemy->Name + "的敌军。" : coming ? "" : order.refusal();
}

/// An army goes there to take it, from the nearest place of ours that has one, or can raise one.
static PlaceAdvice sendTo(const City& to, const std::string& text) {
    std::string why;
    for (const City* from : nearestFirst(to)) {
        const bool stands = std::ranges::any_of(from->getCityFightArmyList(), [&](const Army* army) {
            return refusalToMarch(*army).empty() &&
                   !lurkingBeside(*from, from->getArmyCount() - army->getArmyCount());
        });
        if (const std::string against = stands ? "" : againstArmy(*from, {}, !to.InfluenceID);
            !against.empty()) {
            if (why.empty() && ArmyOrder::hasMenFor(*from)) why = from->Name + against;
            continue;
        }
        return {text, "从" + from->Name + "出兵", [stands, from = from->CityID, to = to.CityID] {
                    stands ? sendAgainst(from, to) : raiseFor(from, to);
                }};
    }
    return {text + "眼下没有兵可派。" + (why.empty() ? "各地守军都不足以出征。" : why)};
}

/// The place that is hard pressed and can be reached soonest from here, and in time.
static std::optional<PlaceAdvice> rescueNeighbour(const City& city) {
    std::vector<CityId> attacked;
    for (const Army* army : story().getAllArmyList())
        if (const City* place = getCity(army->AttackCity);
            place && place != &city && place->isOfPlayer() && !std::ranges::count(attacked, place->CityID))
            attacked.push_back(place->CityID);
    std::optional<Rescue> first;
    int falls = 0;
    for (CityId id : attacked) {
        const Threat threat = Threat::to(*getCity(id));
        const auto help = Rescue::proposal(city, *getCity(id), threat);
        if (help && help->baresHome()) // somebody else can go
            if (const auto best = Rescue::proposal(*getCity(id), threat); best && !best->baresHome())
                continue;
        if (help && (!first || help->days < first->days)) first = help, falls = threat.falls;
    }
    if (!first) return {};
    const std::string name = getCity(first->to)->Name;
    return PlaceAdvice{name + "告急" + (falls ? "，恐怕守不过" + std::to_string(falls) + "日" : "") +
                           "！从此地派兵，" + std::to_string(first->days) + "日可到。",
                       "驰援" + name, [help = *first] { openRescue(help); }};
}

/// A capital isn't built before enough conscripts wait in the city. They are called only against an enemy.
static bool keepsConscripts(const City& city) {
    return std::ranges::any_of(
               running<CapitalWorks>(city.InfluenceID),
               [&](const Action* works) { return contentOf<CapitalWorks>(*works).place == city.CityID; }) &&
           city.EventID != state::War && Threat::to(city).armies.empty() &&
           !lurkingBeside(city, city.getArmyCount());
}

/// Its governor sees to it himself.
static bool callsByPlan(const City& city) { return growsByPlan(city) && city.DevelopmentID == plan::War; }
/// Men whom an official of the place can still call to arms, this round.
static int recruits(const City& city) {
    return city.isRecruitSoldier || keepsConscripts(city) ? 0 : RecruitOrder::proposal(city).men;
}

/// Who is left of the people's levy, and why they aren't all called.
static std::string leviesOf(const City& city) {
    const std::string left = "兵役尚有" + doNumber(city.NormalSoldier) + "人，";
    const int called = recruits(city);
    return city.NormalSoldier < 100 ? "此地已无兵可招。"
           : keepsConscripts(city)  ? left + "须留待兴建国都。"
           : city.isRecruitSoldier  ? left + "但本旬已招过兵。"
           : callsByPlan(city)      ? left + "太守每旬自行征募。"
           : called > 0             ? left + "此地官员至多能招" + doNumber(called) + "人。"
           : story().getCityOfficalNoAction(city.InfluenceID, city.CityID).empty()
               ? left + "但官员本旬都已行动。"
               : left + "但金钱不足以招募。";
}

/// A garrison that nobody here can strengthen: officials come to call its people to arms, or men from the
/// nearest place of ours that can spare some. Most often a governor leads them: he isn't sent away for
/// months.
static PlaceAdvice reinforce(const City& city, std::string text) {
    for (const Action* action : running<Transfer>(city.CityID))
        if (contentOf<Transfer>(*action).soldiers) return {text + "援兵已在路上。"};
    const bool deserted = city.getCityOffical().empty();
    if (deserted && city.NormalSoldier >= 500) {
        if (isSomebodyComingTo(city) || GovernorOrder::onHisWay(city))
            return {text + "派来招兵的官员正在路上。"};
        if (auto summons = advise(text + "此地无人可以招兵。", "传召人才", city); summons.action)
            return summons;
    }
    text += deserted ? "此地无人可以招兵。" : leviesOf(city);
    for (const City* from : nearestFirst(city)) {
        if (SoldierOrder::spareIn(*from) < 2000) continue;
        const SoldierOrder help = SoldierOrder::proposal(*from, city);
        if (help.refusal().empty() && help.days() <= 20 &&
            help.soldiers >= city.getArmyCount() / 10) // 300 more are no help to 50,000
            return {text, "从" + from->Name + "调兵",
                    [from = from->CityID, to = city.CityID] { sendSoldiers(from, to); }};
    }
    return {text};
}

/// All officials have their posts: once a season somebody finds a new one, if not the ruler himself.
static PlaceAdvice findOfficial(const City& city, const std::string& text) {
    if (city.getInfluence()->Money >= SelectionOrder::PRICE * 10)
        for (const City* from : nearestFirst(city)) {
            const Hero* examiner = getHero(SelectionOrder::proposal(*from).examiner);
            if (!examiner || examiner->isInfluenceLeader()) continue;
            if (auto search =
                    advise(text + "，不如选拔新人。", "选拔人才", *from, "在" + from->Name + "选拔");
                search.action)
                return search;
        }
    return {text + "。"};
}

/// Free people and prisoners here who might say yes today, and whom gifts can keep.
static int winnable(const City& city) {
    int count = 0;
    for (const auto& people : {city.getCityNoOffical(), city.getCityPrisoner()})
        for (const Hero* person : people) {
            if (!EmployOrder::canBeKept(city, *person)) continue;
            const Hero* adviser = getHero(EmployOrder::bestAdviser(city, person));
            count += adviser && EmployOrder::mood(city, *person, *adviser) != EmployOrder::Unwilling;
        }
    return count;
}

/// The granary won't last until the harvest: grain is bought while the treasury can pay, and men go home only
/// when it can't.
static PlaceAdvice feed(const City& city, const Influence& power) {
    const double missing = forecastOf(power).missing(), price = missing / std::max(1, power.FoodPrice);
    const std::string text = missing > 0 ? "军粮撑不到下次收成，还缺" + doNumber(missing, 2, "石") + "。"
                                         : std::string("粮仓已空，招来的兵也无粮可吃。");
    if (power.Money >= price && power.Money > 0) {
        if (const std::string traded = FoodOrder::refusalAt(city); !traded.empty())
            return {text + "下旬再买。"};
        Cities markets = power.getCityList(); // where somebody has time to haggle, here if possible
        std::ranges::stable_partition(markets, [&](const City* one) { return one == &city; });
        for (const City* market : markets)
            if (PlaceAdvice buy = advise(text + "不如趁早买入。", "买入军粮", *market,
                                         market == &city ? "" : "在" + market->Name + "买粮");
                buy.action)
                return buy;
        return {text + "官员本旬都已行动，下旬再买。"};
    }
    return advise(text + "库金不够买粮，只好先让一部分将士归田。", "解甲归田", city);
}

namespace {
/// What a place of ours needs; each function adds what there is to say of its matter.
struct PlaceNeeds {
    const City& city;
    const Influence* power = city.getInfluence();
    const std::string men = doNumber(city.getArmyCount());
    const bool hasArmies = !city.getCityFightArmyList().empty(),
               isCity = city.isMatchCityLook(PlaceKind::AnyCity), // other places grow by themselves
        isHungry = power && power->isFoodShort;
    std::vector<PlaceAdvice> all = {};

    void suggest(const std::string& text, const char* caption, const char* button = "") {
        all.push_back(advise(text, caption, city, button));
    }
    void holdOut(const Army* enemy);
    void meet(const std::string& text, const Threat& threat);
    void keepLoyal(), buyGoods(), appoint(), recruit(), honour(), makeFriends(), setTaxes(), fillUp(),
        raise(), march(), findPeople(), callGeneral(), grow();
    bool canMarch(HeroId coming = {}) const;
};
} // namespace

/// Only when as many men as the enemy has can go out and as many stay: an army behind the walls holds them.
/// So one that has gone is enough.
void PlaceNeeds::meet(const std::string& text, const Threat& threat) {
    auto dares = [&](int going) { return std::min(going, city.getArmyCount() - going) >= threat.men; };
    if (threat.armies.empty() ||
        std::ranges::any_of(story().getInfluenceArmyOutList(city.InfluenceID), [&](const Army* ours) {
            return std::ranges::count(threat.armies, getArmy(ours->AttackArmy)) > 0;
        }))
        return;
    for (const Army* army : city.getCityFightArmyList())
        if (const MarchOrder order = MarchOrder::proposal(*army);
            order.enemy && dares(army->getArmyCount()) && order.refusal().empty())
            return all.push_back({text + army->Name + "可以出城迎敌。", "出城迎敌",
                                  [id = army->ArmyID] { openWindow<InfluenceArmyPlanWin>(id); }});
    if (isCity && !hasArmies && ArmyOrder::hasGeneral(city) && dares(ArmyOrder::proposal(city).total()))
        suggest(text + "可以编一支部队出城迎战。", "组建部队");
}
void PlaceNeeds::holdOut(const Army* enemy) {
    const std::string text = (enemy && !enemy->MovePath.empty() ? enemy->Name + "正向" + city.Name + "杀来"
                                                                : "敌军正在攻打" + city.Name) +
                             "，守军" + men + "人。";
    const Threat threat = Threat::to(city);
    const bool starving = power && menWithoutFood(*power) > 0;
    if (power && (starving || power->Food <= 0)) all.push_back(feed(city, *power));
    else if ((threat.isGrave || threat.armies.empty()) && recruits(city) >= 100)
        suggest(text + "快招募兵员守城。", "招募兵员");
    meet(text, threat);
    if (const auto help = Rescue::proposal(city, threat))
        all.push_back(
            {text + "从" + getCity(help->from)->Name + "派兵来救，" + std::to_string(help->days) + "日可到。",
             "从" + getCity(help->from)->Name + "驰援", [help = *help] { openRescue(help); }});
    if (all.empty())
        all.push_back({text + (threat.coming > 0  ? "援兵已在路上。"
                               : threat.wantsHelp ? "眼下没有赶得及的援兵。"
                                                  : "")});
}
void PlaceNeeds::buyGoods() {
    if (!city.isMatchCityLook(PlaceKind::Market)) return;
    if (city.getCityOffical().empty()) {
        if (isSomebodyComingTo(city)) all.push_back({"派来的官员正在路上，到了便可购买特产。"});
        else suggest("互市里还没有官员。先传召一位来，才能购买特产。", "传召人才");
    } else if (MarketOrder::refusalAt(city).empty()) {
        const MarketOrder order = MarketOrder::proposal(city);
        if (const Speciality* goods = getSpeciality(order.goods); goods && order.count > 0)
            suggest("我方城池升级还缺" + goods->Name + "，此地买得到。", "特产交易");
    }
}
void PlaceNeeds::keepLoyal() {
    if (const std::string fear = fearOfMutiny(city); !fear.empty())
        suggest(fear + "。不如调到陛下身边。", "派遣人才");
}
void PlaceNeeds::appoint() {
    if (!isCity) return;
    const Hero* governor = city.Leader();
    if (!governor && !GovernorOrder::onHisWay(city)) {
        const std::string text = "此地没有太守，不会自行发展。";
        if (againstForm("任命太守", city).empty()) suggest(text + "先任命一位。", "任命太守");
        else all.push_back(findOfficial(city, text + "眼下没有闲员可派"));
    }
    const DevelopmentId plan = GovernorOrder::planFor(city);
    if (governor && plan != city.DevelopmentID)
        suggest(!city.DevelopmentID ? governor->getFullName() + "还没有发展方针，请陛下定夺。"
                : plan == plan::War
                    ? "此地旬旬招兵，不如让" + governor->getFullName() + "全力备战，自行征募。"
                    : "战事已息，" + governor->getFullName() + "却仍在备战，可以另定方针。",
                "任命太守", "定下方针");
}
void PlaceNeeds::recruit() {
    const City* enemy = lurkingBeside(city, city.getArmyCount());
    const bool isCalling = city.isRecruitSoldier && city.NormalSoldier >= 2000; // and goes on next time
    const bool isWeak =
        !isCalling && city.getArmyCount() < SoldierOrder::wantedIn(city) * 0.9; // nobody sends for 300 men
    if ((enemy || isWeak) && !isHungry) {
        const std::string text = (enemy ? enemy->Name + "的敌军就在近旁，" : "") + "守军只有" + men + "人，";
        if (const int called = callsByPlan(city) ? 0 : recruits(city); called >= 500)
            suggest(text + (called < city.NormalSoldier ? leviesOf(city)
                                                        : "尚有" + doNumber(called) + "人可以应征。"),
                    "招募兵员");
        else all.push_back(reinforce(city, text));
    }
    if (const int free = winnable(city))
        suggest("此地有" + std::to_string(free) + "位人物愿意听听陛下的招揽。", "录用人才");
}
/// Once a season somebody new can be found, and small realms have few who could go anywhere.
void PlaceNeeds::findPeople() {
    if (!power || seatOf(*power) != &city || !SelectionOrder::isDue(*power)) return;
    if (auto search = advise("官员只有" + std::to_string(officialsOf(power->InfluenceID).size()) +
                                 "人，各地都缺人手，不如选拔新人。",
                             "选拔人才", city);
        search.action)
        all.push_back(search);
}
/// Who holds a greater office leads more men. It concerns all officials, so it is said at the seat alone, and
/// once in ten days: dozens deserve one.
void PlaceNeeds::honour() {
    if (!power || seatOf(*power) != &city || ConfermentOrder::wasGiven()) return;
    const ConfermentOrder order = ConfermentOrder::proposal(city);
    if (const int more = order.moreMen(); more >= order.WORTHWHILE)
        suggest(getHero(order.official)->getFullName() + "受封后能多带" + doNumber(more) + "人，征兵也更多。",
                "封官加爵");
}
/// Neighbours at peace attack as well. Who has enough enemies already buys off the next ones; who is far
/// stronger than all of them would only spare his prey.
void PlaceNeeds::makeFriends() {
    if (!power || seatOf(*power) != &city) return;
    double enemies = 0;
    for (const Influence* one : story().getInfluenceList_Enemy(power->InfluenceID))
        enemies += one->getArmyCount();
    if (enemies * 2 <= power->getArmyCount()) return;
    const AllianceOrder order = AllianceOrder::proposal(city);
    if (order.they() && order.asked() < 0 && neighboursOf(*power).contains(order.target))
        suggest("敌军共有" + doNumber(enemies) + "人，不如与" + order.they()->InfluenceName +
                    "结盟，免得四面受敌。",
                "同盟联盟");
}
/// Said once a month and at the seat alone, from where the rate reaches all places, and only while another
/// one would be better: it can be set once a year.
void PlaceNeeds::setTaxes() {
    const Hero* ruler = power ? power->Leader() : nullptr;
    if (ruler && ruler->Position == city.CityID && story().isFstRoundOfMonth() && !city.isModifyTax &&
        TaxOrder::refusalAt(city).empty() && TaxOrder::proposal(city).rate != city.Tax)
        suggest("今年的税率还没有设定，可以在此一并推广到各地。", "调整税率");
}
/// Without a goal an army would only stand there.
bool PlaceNeeds::canMarch(HeroId coming) const {
    if (!againstArmy(city, coming, true).empty()) return false;
    const Army army = ArmyOrder::proposal(city, coming).draft();
    const City* goal = getCity(MarchOrder::proposal(army).city);
    return goal && (coming || !goal->InfluenceID || ArmyOrder::hasGeneral(city));
}
void PlaceNeeds::raise() {
    if (!hasArmies && canMarch()) suggest("守军" + men + "人，足以编成一支部队出征。", "组建部队");
}
void PlaceNeeds::callGeneral() {
    if (hasArmies || isSomebodyComingTo(city)) return;
    if (const Hero* general = SummonsOrder::generalFor(city); general && canMarch(general->HeroID))
        suggest("守军" + men + "人，却没有能领兵出征的将领。", "传召人才");
}
/// After a siege few men are left, and their general would wait with them for ever.
void PlaceNeeds::fillUp() {
    for (const Army* army : city.getCityFightArmyList()) {
        const ArmyOrder order = ArmyOrder::filledUp(*army);
        const int men = army->getArmyCount(), more = order.total() - men;
        if (more >= std::max(2000, men / 2) && refusalToMarch(*army).empty() && order.refusal().empty())
            return all.push_back(
                {army->Name + "只有" + doNumber(men) + "人，此地还能拨给他们" + doNumber(more) + "人。",
                 "整编部队", [id = army->ArmyID] {
                     if (const Army* army = getArmy(id)) openWindow<InfluenceAddArmyWin>(*army).fillUp();
                 }});
    }
}
/// No panel begins a war: that is for the ruler alone.
void PlaceNeeds::march() {
    if (VoyageOrder::refusalAt(city).empty()) suggest("宝船停在港中，只等一声令下，便可远航。", "船队出海");
    for (const Army* army : city.getCityFightArmyList())
        if (const MarchOrder order = MarchOrder::proposal(*army);
            order.city && order.refusal().empty() && order.newEnemies(order.way()).empty())
            return all.push_back({army->Name + "整装待发，可以攻取" + getCity(order.city)->Name + "。",
                                  "派兵出战", [id = army->ArmyID] { openWindow<InfluenceArmyPlanWin>(id); }});
    // A general with a handful of men in a mine is no use to anybody.
    for (const Army* army : city.getCityFightArmyList())
        if (const City* quarters = MarchOrder::quartersFor(*army))
            return all.push_back({army->Name + "现有" + doNumber(army->getArmyCount()) +
                                      "人，在此已无事可做，不如到" + quarters->Name + "休整补充。",
                                  "移驻" + quarters->Name,
                                  [id = army->ArmyID, to = quarters->CityID] { startMarch(id, to); }});
}
void PlaceNeeds::grow() {
    const auto said = std::ptrdiff_t(all.size());
    callGeneral();
    const bool isCalled = std::ranges::count(all, "招募兵员", &PlaceAdvice::button) > 0; // said already
    if (const RecruitOrder more = RecruitOrder::proposal(city);
        power && city.isMatchCityLook(PlaceKind::SettledPlace) && !isCalled && !city.isRecruitSoldier &&
        !callsByPlan(city) && more.men >= 1000 && !keepsConscripts(city) &&
        more.cost() <= power->Money / 10 && !story().getInfluenceList_Enemy(power->InfluenceID).empty() &&
        more.men <= menToFeed(*power))
        suggest("兵役尚有" + doNumber(city.NormalSoldier) + "人，钱粮充足，不妨再招。", "招募兵员");
    if (const auto missing = shortageOf(city)) {
        const std::string text = "升级还缺" + missing->goods + doNumber(double(int(missing->count)));
        if (const City* source = missing->source; source && source->ArmyCount > 0) // who guards them
            all.push_back({text + "，" + source->Name + "有货。", "组建商队",
                           [from = source->CityID, id = city.CityID] {
                               openWindow<CityAffairBusinessTeamWin>(from, id);
                           }});
        else if (missing->stock > 0 && power && whyNoCourt(*power).empty())
            all.push_back({text + "，商队不会带来，可在朝会上以“物资调配”拨给。"});
        else if (const City* market = missing->market)
            all.push_back({text + "，可在" + market->Name + "买到。", "前往" + market->Name,
                           [at = market->CityID] { windows::open("BusinessAffairWin", at); }});
        else if (const City* maker = missing->maker) {
            const Influence* owner = maker->getInfluence();
            all.push_back({text + "，最近的产地是" + maker->Name +
                           (owner ? "（" + owner->InfluenceName + "）。" : "（无主）。")});
        }
    }
    const bool canGrow = std::ranges::any_of(
        GovernmentOrder::fields(), [&](auto& field) { return city.*field.work.value < City::MAX_PROPERTY; });
    if (isCity && canGrow && GovernmentOrder::proposal(city).official)
        suggest("城中还有官员本旬未行动，可以派去治理。", "治理城市");
    if (const ResearchOrder next = ResearchOrder::proposal(city);
        isCity && power && next.refusal().empty() && next.row()->Money <= power->Money / 1000)
        suggest("库金充裕，不妨在此研发" + next.row()->Name + "。", "研发科技");
    std::stable_partition(all.begin() + said, all.end(), [](auto& one) { return bool(one.action); });
}

/// Nothing is urgent. Where the great work of the place could begin today for less than half of the treasury,
/// that is said: they were full for years, and nobody knew.
static PlaceAdvice whenCalm(const City& city, const Influence* power) {
    const bool alone = power && power->getAllCityCount() <= 1;
    const std::string text =
        city.Name + "一切安好。" + (alone ? "可以" : "可以去看看别处，或") + "执行本回合。";
    const WorkOrder order{city.CityID};
    if (const GreatWork* work = order.work();
        work && power && work->price.money <= power->Money / 2 && order.waitsFor().empty())
        return advise(text + "库金充足，此地可以" + ReplaceAll(work->line, "。", "") +
                          "：派人探索，以寻访为主，便会有人奏请开工。",
                      "城内探索", city);
    return {text};
}

/// A warning that nobody can act on doesn't hide what can be done: that is said with it, and has the red
/// button. Only men stay where they are needed.
static void tellWayOn(std::vector<PlaceAdvice>& all) {
    if (all.empty() || all[0].action) return;
    const auto next = std::ranges::find_if(all, [](const PlaceAdvice& one) {
        return one.action && one.button != "派兵出战" && one.button != "组建部队";
    });
    if (next == all.end()) return;
    next->text = all[0].text + next->text;
    std::rotate(all.begin(), next, next + 1);
    all.erase(all.begin() + 1);
}

static std::vector<PlaceAdvice> forOurs(const City& city) {
    PlaceNeeds needs{city};
    const Army* enemy = nullptr;
    for (const Army* army : story().getAllArmyList())
        if (army->AttackCity == city.CityID && !army->isPlayer()) enemy = army;
    if (city.EventID == state::War || enemy) return needs.holdOut(enemy), needs.all;
    if (const auto help = rescueNeighbour(city)) needs.all.push_back(*help);
    if (needs.isHungry) needs.all.push_back(feed(city, *needs.power));
    needs.keepLoyal(), needs.buyGoods(), needs.appoint(), needs.recruit(), needs.honour(),
        needs.makeFriends(), needs.setTaxes(), needs.fillUp(), needs.raise(), needs.march(),
        needs.findPeople(), needs.grow();
    tellWayOn(needs.all);
    if (needs.all.empty()) needs.all.push_back(whenCalm(city, needs.power));
    if (needs.hasArmies && !std::ranges::count(needs.all, "派兵出战", &PlaceAdvice::button))
        needs.suggest("", "派兵出战"); // never as the first
    return needs.all;
}

static PlaceAdvice forOthers(const City& city) {
    const Influence* player = getInfluence(GlobalConstant::InfluenceID);
    const Influence* owner = city.getInfluence();
    if (!player) return {owner ? "此地属于" + owner->InfluenceName + "。" : "此地无主。"};
    std::string text =
        !owner ? "此地无主，派兵前往即可占领。"
               : "此地属于" + owner->InfluenceName + "，守军" + doNumber(city.getArmyCount()) + "人。";
    if (owner && player->isLeagueWithInfluence(owner->InfluenceID)) return {text + "他们是我们的盟友。"};
    std::string marching;
    bool arrived = false;
    for (const Army* army : player->getArmyList())
        if (army->AttackCity == city.CityID) {
            marching += (marching.empty() ? "" : "、") + army->Name;
            arrived |= army->MovePath.empty();
        }
    return sendTo(city,
                  marching.empty() ? text : text + marching + (arrived ? "正在攻打这里。" : "正赶来攻打。"));
}

std::vector<PlaceAdvice> adviceFor(const City& city) {
    return city.isOfPlayer() ? forOurs(city) : std::vector{forOthers(city)};
}
