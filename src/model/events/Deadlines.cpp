#include "model/events/Deadlines.h"
#include "core/GlobalConstant.h"
#include "core/Numbers.h"
#include "core/Random.h"
#include "core/Text.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "data/codes/People.h"
#include "model/army/Conduct.h"
#include "model/influence/Dealings.h"
#include "model/army/Army.h"
#include "model/army/ArmyTasks.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"
#include "model/hero/Journeys.h"
#include "model/goods/Item.h"
#include "model/influence/Announce.h"
#include "model/influence/Shelter.h"
#include "model/world/World.h"
#include <algorithm>
#include <cmath>

namespace {

/// The order's two ends, and the player's power. Whoever has ended or surrendered is null.
struct Task {
    InfluenceId power;
    CityId wanted = {};
    Influence* we = story().getInfluenceToShow(GlobalConstant::InfluenceID);
    Influence* they = story().getInfluenceToShow(power);
    City* place = getCity(wanted);
    bool stands() const { return we && they; }
    bool hold(const Influence* power) const {
        return place && power && place->InfluenceID == power->InfluenceID;
    }
};

/// Answers how the player reads of it.
std::string creditRuler(Influence& power, double share, int amount = 0) {
    Hero* ruler = power.Leader();
    if (!ruler) return "朝中无主，无人受赏";
    const int before = ruler->Credit;
    ruler->setCredit(product(ruler->Credit, share) + amount);
    const int change = ruler->Credit - before;
    return "陛下功绩" + std::string(change < 0 ? "" : "+") + std::to_string(change);
}
std::string creditCourt(Influence& power) {
    const std::string rulers = creditRuler(power, 0, 3000);
    for (Hero* official : power.getOffical())
        if (official->HeroID != power.LeaderID) official->setCredit(300 + cut(randomReal() * 500));
    return rulers + "，百官功绩各有增加";
}

/// What came of an order or a promise; what it has cost the player stands among the alarms.
void tellEnd(const std::string& text, const City* place = nullptr, bool lost = false) {
    const InfluenceId we = GlobalConstant::InfluenceID;
    announce({.type = news::DecreeEnds,
              .content = text + "。",
              .city = place ? place->CityID : CityId(),
              .influence1 = lost ? we : InfluenceId(),
              .influence2 = we});
}

/// What a vassal or a corps holds is held for us.
bool isHeldForUs(const Task& t) {
    const Influence* owner = t.place ? t.place->getInfluence() : nullptr;
    return t.hold(t.we) || (owner && (t.we->isAttachedWithInfluence(owner->InfluenceID) ||
                                      t.we->isCorpsByForInfluence(owner->InfluenceID)));
}

/// A month before its end the player reads again of what is still to be done.
bool remind(const Action& order, const std::string& promise, bool isSettled, CityId place = {}) {
    if (order.Days == 31 && !isSettled && !promise.empty()) // tonight it is 30
        announce(news::Reminder, promise.substr(0, promise.rfind("。")) + "，还剩30天。",
                 GlobalConstant::InfluenceID, place);
    return true;
}
bool isSettled(const Task& t) { return !t.stands() || !t.place || isHeldForUs(t) || t.hold(t.they); }

/// Who lives in the realm without a post wants to serve those who keep their word.
std::string volunteers(Influence& power) {
    std::vector<std::string> names;
    for (Hero* hero : story().getAllSimpleHero()) {
        City* home = hero->getPosition();
        if (!home || home->InfluenceID != power.InfluenceID) continue;
        hero->setOffical(power.InfluenceID, home->CityID);
        names.push_back(hero->getFullName());
    }
    return names.empty() ? "" : "，" + someOf(names, "人") + "投效我方";
}

void arm(Influence& power, int men) {
    for (City* city : power.getCityList()) {
        city->ArmyCount = sum(city->ArmyCount, men >= 0 ? men : city->ArmyCount / 10);
        city->dealData();
    }
}

void helped(const Task& t, int picture, const std::string& news) {
    creditRuler(*t.we, 0.1);
    befriend(*t.we, *t.they, 30);
    notify(picture, news + "。陛下功绩+10%，双方友好度+30" + volunteers(*t.we) + "。");
}
} // namespace

bool isOver(InfluenceId power, Wisher as) {
    const Task t{power};
    if (!t.we) return false;
    return !t.they || (as == Wisher::Friend     ? !t.we->isLeagueWithInfluence(power)
                       : as == Wisher::Overlord ? !t.we->isAttachedWithInfluence2(power)
                                                : t.we->isEnemyWithInfluence(power));
}
void tellOver(std::string wish) {
    if (!wish.empty()) tellEnd(wish.substr(0, wish.rfind("。")) + "，因邦交已变而作罢");
}
bool isFriends(CityId place, InfluenceId wisher) {
    const Task t{wisher, place};
    const Influence* owner = t.place ? t.place->getInfluence() : nullptr;
    return t.we && owner && owner != t.they && !isHeldForUs(t) &&
           t.we->isLeagueWithInfluence(owner->InfluenceID);
}
std::string wayToOwn(const City& place) {
    const Task t{{}, place.CityID};
    const Influence* owner = place.getInfluence();
    if (!t.we || !owner || t.hold(t.we) || !isHeldForUs(t)) return "";
    return t.we->isCorpsByForInfluence(owner->InfluenceID)
               ? place.Name + "在" + owner->InfluenceName + "军团手中，须先在“管理军团”中解散军团，"
               : place.Name + "在属国" + owner->InfluenceName + "手中，须先与其断交，再行攻取，";
}

/// An army of ours stands before those walls, or men are on their way into them.
static bool hasCome(const City& place, const Influence& we) {
    for (const Action* relief : running<Transfer>(place.CityID))
        if (story().isOneHouse(contentOf<Transfer>(*relief).power, we.InfluenceID)) return true;
    const MapPoint gate = World::getCenterPoint(place);
    return std::ranges::any_of(GlobalConstant::world->armiesNear(gate.x, gate.y, 600), [&](const Army* army) {
        return isForce(*army) && story().isOneHouse(army->InfluenceID, we.InfluenceID);
    });
}
static bool watch(auto& wish, Action& order, bool isSettled) {
    const Task t{wish.power, wish.place};
    if (!wish.helped && t.stands() && t.place && hasCome(*t.place, *t.we)) wish.helped = 1, keep(order, wish);
    return remind(order, wish.line(), wish.helped || isSettled, wish.place);
}
bool SaveAlly::onDay(Action& order) {
    const Task t{power, place};
    return watch(*this, order, !t.stands() || !t.hold(t.they)); // it has fallen
}
void SaveAlly::onLastDay() {
    const Task t{power, place};
    if (t.stands() && t.hold(t.they))
        ::helped(t, 66,
                 helped ? "我方支援" + t.place->Name + "成功"
                        : t.they->InfluenceName + "自行守住了" + t.place->Name + "，仍念盟好");
}
bool FightBeside::onDay(Action& order) { return watch(*this, order, isSettled({power, place})); }
void FightBeside::onLastDay() {
    const Task t{power, place};
    if (!t.stands() || !t.place) return;
    const std::string &ally = t.they->InfluenceName, &goal = t.place->Name;
    if (t.hold(t.they))
        return ::helped(t, 67,
                        helped ? "我方与友方" + ally + "合围攻击" + goal + "成功"
                               : ally + "自行攻取了" + goal + "，仍念盟好");
    tellEnd(ally + "期满未能得到" + goal + "，合围之约作罢", t.place);
}

bool TakeForOverlord::onDay(const Action& order) const {
    return remind(order, line(), isSettled({power, place}), place);
}
void TakeForOverlord::onLastDay() {
    Task t{power, place};
    if (isSettled(t)) return;
    arm(*t.they, t.place->ArmyCount / 10);
    befriend(*t.we, *t.they, -10);
    notify(notice::OrderToAttack, "120天内无法完成攻陷据点" + t.place->Name + "的任务，与宗主国" +
                                      t.they->InfluenceName + "的友好度-10，同时宗主国各据点兵力有所增加。");
}

void Exile::onLastDay() {
    Hero* hero = getHero(this->hero);
    City* place = getCity(this->place);
    if (!hero || !isNowhere(*hero) || hero->HealthyID == health::Dead) return; // has found his way, or an end
    const Influence* power = hero->getInfluence();
    City* home = !power                                              ? nullptr
                 : place && place->InfluenceID == power->InfluenceID ? place
                                                                     : shelterFor(*hero, place);
    if (!home) hero->clearOffical();
    if (!home) home = place ? place : story().getNormalCityList().front();
    hero->Position = home->CityID;
    hero->dealData();
}

bool TreasureDemand::onDay(const Action& order) const {
    const Item* wanted = getItem(treasure);
    return remind(order, line(), !wanted || GlobalConstant::isPlayer(wanted->InfluenceID));
}
void TreasureDemand::onLastDay() {
    Task t{power};
    Item* treasure = getItem(this->treasure);
    if (!t.stands() || !treasure) return;
    if (treasure->InfluenceID == t.we->InfluenceID) {
        hand(*treasure, *t.they);
        return notify(notice::TreasureDemand,
                      "宗主国" + t.they->InfluenceName + "已收到我方上贡的宝物" + treasure->Name + "。");
    }
    arm(*t.they, -1);
    befriend(*t.we, *t.they, -10);
    notify(notice::TreasureDemand, "我方不能依时寻得宝物" + treasure->Name + "，宗主国与我方友好度下降。");
}

void TributeDemand::onLastDay() {
    Task t{power};
    if (!t.stands()) return;
    const int paid = pay(*t.we, *t.they, money), food = payFood(*t.we, *t.they, this->food);
    bookMoney(*t.we, "tribute", paid), bookFood(*t.we, "tribute", food);
    notify(notice::TributeDemand,
           "我方向宗主国进贡军饷" + std::to_string(paid) + "两，军粮" + std::to_string(food) + "石。");
}

bool PaidCampaign::onDay(const Action& order) const {
    return remind(order, line(), isSettled({power, target}), target);
}
/// Who took the aid and did nothing has both neighbours against him.
void PaidCampaign::onLastDay() {
    const Task t{power, this->target};
    City *attack = getCity(this->attack), *target = t.place, *ours = getCity(city);
    if (!t.stands() || !attack || !target || !ours) return;
    const std::string promise = "我方受" + t.they->InfluenceName + "资助攻打" + target->Name;
    const Influence* owner = target->getInfluence();
    if (isHeldForUs(t)) return tellEnd(promise + "，如约攻取", target);
    if (t.hold(t.they)) return tellEnd(promise + "，其地已归对方，约定作罢", target);
    if (t.we->isAttachedWithInfluence(power) || t.we->isCorpsByForInfluence(power))
        return tellEnd(promise + "，对方已归附我方，约定作罢", target);
    if (t.we->isAttachedWithInfluence(ours->InfluenceID)) // our fief: they come to what is next to it
        if (City* next = shelterFor(*t.we, Guest::Official, *ours)) ours = next;
    if (!ours->isOfOurHouse()) return tellEnd(promise + "，因" + ours->Name + "失守而作罢", ours);
    if (owner && t.we->isLeagueWithInfluence(owner->InfluenceID))
        owner = nullptr; // a friend who has it keeps out
    tellEnd(promise + "，期满未能攻取，" + t.they->InfluenceName +
                (owner && owner != t.they ? "与" + owner->InfluenceName : "") + "向我方开战，目标是" +
                ours->Name,
            ours, true);
    if (owner) t.we->setInfluenceEnemy(owner->InfluenceID);
    t.we->setInfluenceEnemy(t.they->InfluenceID);
    City& larger = attack->People > target->People ? *attack : *target;
    for (City* from : {attack, target})
        if (from->isOfComputer() && t.we->isEnemyWithInfluence(from->InfluenceID))
            from->sendAllArmy2AttackCity(from->getInfluence()->getAllArmyCountFromInfluence(larger) / 2,
                                         *ours, GlobalConstant::world->getPath2City(*from, *ours).path);
}

double CampaignForMoney::reward(const City& place, const Influence& payer) {
    return std::min<double>(std::max(0, payer.Money),
                            place.People * 5.0 + place.NormalSoldier * 10.0 + place.ArmyCount * 30.0);
}
bool CampaignForMoney::onDay(const Action& order) const {
    const Task t{power, target};
    return remind(order, line(), !t.stands() || t.hold(t.they), target);
}
void CampaignForMoney::onLastDay() {
    const Task t{power, target};
    if (!t.stands() || !t.place) return;
    const std::string &they = t.they->InfluenceName, &goal = t.place->Name;
    if (!t.hold(t.they)) return tellEnd(they + "期满未能得到" + goal + "，约定的酬金作罢", t.place);
    const int paid = pay(*t.they, *t.we, reward(*t.place, *t.they));
    tellEnd(they + "得到了" + goal + "，依约付给我方" + doNumber(paid, 2, "两"), t.place);
}

bool EmperorsOrder::onDay(const Action& order) const {
    return remind(order, line(), isSettled({power, place}), place);
}
void EmperorsOrder::onLastDay() {
    Task t{power, place};
    if (!t.stands() || !t.place) return;
    const std::string order = t.they->InfluenceName + "勒令我方攻陷" + t.place->Name;
    if (t.hold(t.they)) return tellEnd(order + "，其地已归对方，此令作罢", t.place);
    if (!isHeldForUs(t))
        return tellEnd(order + "，期满未能奉命，" + creditRuler(*t.we, 0, -2000), t.place, true);
    befriend(*t.we, *t.they, 10);
    tellEnd(order + "，如期奉命，" + creditCourt(*t.we) + "，双方友好度+10", t.place);
}
bool EmperorsGift::onDay(const Action& order) const {
    const Task t{power, place};
    return remind(order, line(), !t.stands() || t.hold(t.they), place);
}
void EmperorsGift::onLastDay() {
    Task t{power, place};
    if (!t.stands() || !t.place) return;
    const std::string& emperor = t.they->InfluenceName;
    if (!t.hold(t.they))
        return tellEnd("我方奉" + emperor + "之命攻取" + t.place->Name + "，期满未成，此令作罢", t.place);
    const std::string reward = creditRuler(*t.we, 0, 3000);
    befriend(*t.we, *t.they, 20);
    tellEnd(emperor + "得到了" + t.place->Name + "，论功行赏，" + reward + "，双方友好度+20", t.place);
    t.we->riseTo(std::max(2, t.we->level() - 1)); // nobody is made emperor by another
}
bool EndOfPower::onDay(const Action& order) const {
    return remind(order, line(), !GlobalConstant::isPlayer(power) || !story().getInfluenceToShow(enemy));
}
void EndOfPower::onLastDay() {
    const Influence* enemy = story().getInfluenceToShow(this->enemy);
    Influence* power = story().getInfluenceToShow(this->power);
    if (!power) return;
    const std::string end = enemy ? "我方奉命讨伐" + enemy->InfluenceName + "，期满未能将其歼灭，此令作罢"
                                  : "我方奉命讨伐的势力已经灭亡，" + creditCourt(*power);
    if (power->isPlayer()) tellEnd(end);
}

// What the player reads of them among pending actions

static std::string nameOf(InfluenceId id) {
    const Influence* power = getInfluence(id);
    return power ? power->InfluenceName : "";
}
static std::string wish(const auto& demand, const char* who, const char* what, const char* end = "。") {
    const City* place = getCity(demand.*demand.wanted);
    const std::string power = nameOf(demand.power);
    return place && !power.empty() ? who + power + what + place->Name + end : "";
}
std::string SaveAlly::line() const { return wish(*this, "友方", "请求支援"); }
std::string FightBeside::line() const { return wish(*this, "友方", "请求向", "发动攻击。"); }
std::string TakeForOverlord::line() const { return wish(*this, "宗主国", "要求攻陷"); }
std::string EmperorsOrder::line() const { return wish(*this, "", "要求攻陷"); }
/// Whoever wants a place for himself waits until it is given to him.
static std::string untilOurs(const auto& demand, const std::string& wish) {
    const Task t{demand.power, demand.*demand.wanted};
    if (wish.empty()) return wish;
    if (t.hold(t.they)) return t.place->Name + "已归" + nameOf(demand.power) + "，等候酬谢。";
    const std::string to = "割让给" + nameOf(demand.power) + "。";
    if (t.hold(t.we)) return t.place->Name + "已归我方，清空后可以“赠予交好”" + to;
    const std::string way = wayToOwn(*t.place);
    return way.empty() ? wish : way + "才能" + to;
}
std::string EmperorsGift::line() const { return untilOurs(*this, wish(*this, "", "要求替其攻陷")); }
std::string Campaign::line() const { return wish(*this, "", "请求攻击"); }
std::string CampaignForMoney::line() const {
    return untilOurs(*this, wish(*this, "", "请求攻取", "并赠送给他。"));
}
std::string Exile::line() const {
    const Hero* governor = getHero(hero);
    const City* seat = getCity(place);
    return governor && seat ? "宗主国要求放逐" + seat->Name + "的太守" + governor->getFullName() + "。" : "";
}
std::string TreasureDemand::line() const {
    const Item* wanted = getItem(treasure);
    const std::string overlord = nameOf(power);
    return wanted && !overlord.empty() ? "宗主国" + overlord + "要求进贡宝物" + wanted->Name + "。" : "";
}
std::string TributeDemand::line() const {
    const std::string overlord = nameOf(power);
    return overlord.empty() ? ""
                            : "宗主国" + overlord + "要求进贡金钱" + doNumber(money) + "两，粮食" +
                                  doNumber(food) + "石。";
}
std::string EndOfPower::line() const {
    const std::string doomed = nameOf(enemy);
    return doomed.empty() ? "" : "我方奉命讨伐" + doomed + "。";
}

template <> const bool runs<SaveAlly> = enterKind<SaveAlly>();
template <> const bool runs<FightBeside> = enterKind<FightBeside>();
template <> const bool runs<TakeForOverlord> = enterKind<TakeForOverlord>();
template <> const bool runs<Exile> = enterKind<Exile>();
template <> const bool runs<TreasureDemand> = enterKind<TreasureDemand>();
template <> const bool runs<TributeDemand> = enterKind<TributeDemand>();
template <> const bool runs<PaidCampaign> = enterKind<PaidCampaign>();
template <> const bool runs<CampaignForMoney> = enterKind<CampaignForMoney>();
template <> const bool runs<EmperorsOrder> = enterKind<EmperorsOrder>();
template <> const bool runs<EmperorsGift> = enterKind<EmperorsGift>();
template <> const bool runs<EndOfPower> = enterKind<EndOfPower>();
