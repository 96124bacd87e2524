#include "model/court/Execution.h"
#include "core/Distance.h"
#include "core/GlobalConstant.h"
#include "core/Numbers.h"
#include "core/Random.h"
#include "data/Lookup.h"
#include "data/codes/People.h"
#include "model/city/City.h"
#include "model/court/Decree.h"
#include "model/court/Meeting.h"
#include "model/hero/Hero.h"
#include "model/influence/Announce.h"
#include "model/influence/Kin.h"
#include "model/world/World.h"
#include <algorithm>
#include <cmath>

template <> const bool runs<Execution> = enterKind<Execution>();

static Influence* ours() { return getInfluence(GlobalConstant::InfluenceID); }

bool Execution::onDay(Action& order) {
    const Hero *captive = getHero(prisoner), *official = getHero(supervisor);
    if (!captive || captive->HealthyID == health::Dead) return false;
    const City* prison = captive->getPosition();
    const bool isSeenTo = official && GlobalConstant::isPlayer(official->InfluenceID) &&
                          official->IdentityID != identity::Captive;
    const std::string why = captive->IdentityID != identity::Captive ? "此人已不在狱中"
                            : prison && !prison->isOfPlayer()        ? prison->Name + "已不归我方管辖"
                            : !isSeenTo ? "监斩官已不能赴任，可另派一人"
                                        : "";
    if (!why.empty())
        return tellLapse("处斩" + captive->getFullName(), why, "", prison ? prison->CityID : CityId()), false;
    if (order.Days > 10 && (order.Days - 1) % 10 == 0) hearPleas();
    return true;
}

void Execution::hearPleas() const {
    Hero& captive = *getHero(prisoner);
    for (const Hero* one : randomSort(captive.getRelationHeros())) {
        const int closeness = one->getCloseValue(captive);
        if (!GlobalConstant::isPlayer(one->InfluenceID) || closeness <= 3 || one->isArmyJob() ||
            one->isCityLeader() || one->isInfluenceLeader())
            continue;
        Request plea{.type = request::PleaForPrisoner};
        plea.hero = one->HeroID, plea.prisoner = prisoner, plea.closeness = closeness;
        plea.content = "陛下，请饶" + captive.getFullName() + "一命，" +
                       (closeness > 8   ? "臣愿奉出家产替其受刑！"
                        : closeness > 6 ? "臣愿奉出家产充实国库！"
                                        : "臣甘愿为陛下的功业奋斗终身，鞠躬尽瘁！");
        GlobalConstant::world->reports<Request>().push_back(plea);
    }
}

/// Does the official let him go? Then he is free, in the nearest place that isn't ours.
bool Execution::release(Hero& captive, Hero& official) const {
    const City* prison = captive.getPosition();
    const City* refuge = prison && ours() ? ours()->getNearestOtherCity(prison->nX, prison->nY) : nullptr;
    const int closeness = official.getCloseValue(captive);
    const double corrupted = official.getHeroCorruptedValue();
    const bool asFriend = closeness > 8;
    if (!refuge || (asFriend ? corrupted >= 10 : corrupted <= (closeness > 3 ? 20 : 36))) return false;
    captive.clearOffical2();
    captive.Position = refuge->CityID;
    if (!asFriend) {
        captive.getAllProperty2Hero(ours()->InfluenceID, official);
        captive.removeAllProperty2Influence(ours()->InfluenceID);
        official.dealData();
        return captive.dealData(), true;
    }
    Request news;
    news.content =
        "陛下，监斩官" + official.getFullName() + "出于私情，擅自把死囚" + captive.getFullName() + "释放了";
    if (official.getPosition() && !official.isInfluenceLeader()) {
        official.setSlave();
        news.content += "，现监斩官" + official.getFullName() + "已经收监候审";
    }
    news.content += "。";
    remember(captive, "出于私情被" + official.getFullName() + "私下释放。");
    captive.addRelation(Relation::benefactor, supervisor);
    captive.dealData();
    GlobalConstant::world->reports<Request>().push_back(news);
    return true;
}

void Execution::onLastDay() {
    Hero &captive = *getHero(prisoner), &official = *getHero(supervisor);
    Influence* power = ours();
    if (!power) return;
    const bool released = release(captive, official);
    if (captive.getHeroCorruptedValue() < 24) {
        captive.resent(supervisor, Relation::dissident);
        captive.resent(power->LeaderID, {}, Relation::family_hatred);
    }
    if (released) return;
    notify(notice::Execution, captive.getFullName() + "被" + power->InfluenceName + "处死，享年" +
                                  std::to_string(captive.getHeroAge()) + "岁");
    captive.bePutToDeath(power->InfluenceID);
}

std::string Execution::line() const {
    const Hero *captive = getHero(prisoner), *official = getHero(supervisor);
    return captive && official ? "处斩" + captive->getFullName() + "，由" + official->getFullName() + "监斩。"
                               : "";
}

bool isCondemned(const Hero& prisoner) { return !running<Execution>(prisoner.HeroID).empty(); }

std::vector<Hero*> ExecutionOrder::prisoners() {
    std::vector<Hero*> all = courtPower() ? courtPower()->getAllPrisoner() : std::vector<Hero*>();
    std::erase_if(all, [](const Hero* one) { return isCondemned(*one); });
    return all;
}
std::vector<Hero*> ExecutionOrder::officials() {
    return courtPower() ? courtPower()->getOffical() : std::vector<Hero*>();
}
ExecutionOrder ExecutionOrder::proposal() {
    ExecutionOrder order; // whom he condemns is the ruler's to say
    if (const Hero* clean = bestForErrand(officials(), [](const Hero& hero) {
            return (hero.isInfluenceLeader() ? 0 : 100) + 100 - hero.getHeroCorruptedValue();
        }))
        order.official = clean->HeroID;
    return order;
}
int ExecutionOrder::days() const {
    const Hero *captive = getHero(prisoner), *man = getHero(official);
    if (!captive || !man) return 0;
    constexpr int oneHearing = 11; // pleas are heard with ten days left, and answered after the round
    const City *prison = captive->getPosition(), *here = man->getPosition();
    if (!prison || !here) return oneHearing;
    const MapPoint from = World::getCenterPoint(*here), to = World::getCenterPoint(*prison);
    return std::max(oneHearing, cut(std::ceil(getLineDistance(to.x - from.x, to.y - from.y) * 0.001)));
}

Prospects ExecutionOrder::prospects() const { return {{"所需时间", std::to_string(days()) + "天"}}; }
std::string ExecutionOrder::advice() const {
    const Hero *captive = getHero(prisoner), *man = getHero(official);
    if (!captive || !man) return "";
    return man->getCloseValue(*captive) > 3 ? man->getFullName() + "与此囚有旧，恐怕会私下放人。"
                                            : "行刑之前，此囚的亲友每十天可来求情一次。";
}

std::string ExecutionOrder::refusal() const {
    if (prisoners().empty()) return "我方狱中没有待决的囚犯。";
    if (!std::ranges::count(prisoners(), prisoner, &Hero::HeroID)) return "请选择处斩囚犯。";
    return std::ranges::count(officials(), official, &Hero::HeroID) ? "" : "请选择监斩官员。";
}
Outcome ExecutionOrder::carryOut() const {
    if (std::string why = refusal(); !why.empty()) return refused(why);
    if (!file(Execution{prisoner, official}, days())) return refused("此事未能施行。");
    // Who isn't in the hall hears of it later and has his time for himself.
    if (Hero* man = getHero(official); std::ranges::count(Meeting::held()->present(), man))
        man->setHeroAction(true);
    return done("臣，必完成任务。");
}
