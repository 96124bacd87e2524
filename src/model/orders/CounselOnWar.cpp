#include "model/orders/PlaceNeeds.h"
#include "core/GlobalConstant.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "model/army/Army.h"
#include "model/army/Conduct.h"
#include "model/diplomacy/AllianceOrder.h"
#include "model/hero/Hero.h"
#include "model/hero/Journeys.h"
#include "model/influence/Granary.h"
#include "model/influence/Kin.h"
#include "model/influence/Throne.h"
#include "model/orders/ArmyOrder.h"
#include "model/orders/GovernorOrder.h"
#include "model/orders/MarchOrder.h"
#include "model/orders/RecruitOrder.h"
#include "model/orders/TransferOrder.h"
#include "model/works/TreasureVoyage.h"
#include <algorithm>
#include <optional>

/// Nobody advises a ruler to march out himself: he would hold no court.
static std::string whoCouldLead(const City& city) {
    const Heroes officers = ArmyOrder{city.CityID}.officers();
    return isSomebodyComingTo(city) ? "还没有能领兵出征的将领，派去的官员正在路上。"
           : std::ranges::any_of(officers, &Hero::isInfluenceLeader) ? "只有陛下能领兵，须先调去一位将领。"
                                                                     : "没有能领兵出征的将领，须先调去一位。";
}
/// Its governor is the only general who could, and somebody else can govern.
static bool isLedByGovernor(const City& city) {
    const Hero* governor = city.Leader();
    if (!governor || governor->isInfluenceLeader() || !ArmyOrder::isGeneral(*governor) ||
        ArmyOrder::proposal(city).leader != governor->HeroID || SummonsOrder::generalFor(city))
        return false;
    return std::ranges::any_of(forErrands(GovernorOrder::candidates(city)),
                               [&](const Hero* one) { return one != governor && !one->isInfluenceLeader(); });
}
static bool hasLeader(const City& city, bool isFree = false) {
    return ArmyOrder::hasGeneral(city, isFree) || isLedByGovernor(city);
}
/// Why no army should be raised there, "" when one can: the walls are held afterwards, too, and those who
/// stay invite nobody. `coming`: as it would be with him. `isFree`: nobody rules where it goes.
static std::string againstArmy(const City& city, HeroId coming = {}, bool isFree = false) {
    if (!ArmyOrder::hasMenFor(city)) return "守军不足以出征。";
    if (!coming && !hasLeader(city, isFree)) return whoCouldLead(city);
    const ArmyOrder order = ArmyOrder::proposal(city, coming);
    const City* enemy = lurkingBeside(city, city.getArmyCount() - order.total());
    return enemy ? "须防备" + enemy->Name + "的敌军。" : coming ? "" : order.refusal();
}

/// Its men would run away before they are there.
static bool dissolvesBefore(const City& place, const Army& army) {
    MarchOrder order{army.ArmyID, place.CityID};
    if (!army.ArmyID) order.draft = &army;
    return order.way().dissolves;
}

static constexpr int MOST_ASKED = 8; ///< places with armies, before the nearest has to do

/// Would this army take the place, and strike nobody else with whom there is peace?
static bool isSureToTake(const Army& army, const City& place) {
    const MarchOrder order{army.ArmyID, place.CityID};
    const MarchOrder::Way way = order.way();
    return way.days && !way.barrier && way.provoked.empty() && order.siege(way).isSure();
}

/// An army goes there to take it, from the nearest place of ours whose army surely does; else from the
/// nearest that has one, or can raise one. `doubt`: what is said when armies stand ready and none surely
/// does.
static Counsel attack(const City& to, const std::string& text, const std::string& doubt) {
    std::string why;
    const City* nearest = nullptr;
    Rescue::Who who = Rescue::Ready;
    int asked = 0;
    for (const City* from : nearestOf(GlobalConstant::InfluenceID, to)) {
        Armies ready = armiesToSend(*from);
        std::erase_if(ready, [&](const Army* army) {
            return !refusalToMarch(*army).empty() ||
                   lurkingBeside(*from, from->getArmyCount() - army->getArmyCount());
        });
        if (std::ranges::any_of(ready, [&](const Army* army) { return isSureToTake(*army, to); }))
            return {text, Matter::Attack, from->CityID, to.CityID};
        if (!ready.empty() && ++asked == MOST_ASKED) break;
        if (nearest) continue;
        std::erase_if(ready, [&](const Army* army) { return dissolvesBefore(to, *army); });
        if (const std::string against = ready.empty() ? againstArmy(*from, {}, !to.InfluenceID) : "";
            !against.empty()) {
            if (why.empty() && ArmyOrder::hasMenFor(*from)) why = from->Name + against;
            continue;
        }
        if (ready.empty() && dissolvesBefore(to, ArmyOrder::proposal(*from).draft())) {
            if (why.empty()) why = "从" + from->Name + "去路太远，大军未到便会离散。";
            continue;
        }
        nearest = from, who = ready.empty() ? Rescue::Raised : Rescue::Ready;
    }
    if (nearest) {
        const std::string words = who == Rescue::Ready ? text + doubt : text;
        return {words, Matter::Attack, nearest->CityID, to.CityID, {}, who};
    }
    return {text + "眼下没有兵可派。" + (why.empty() ? "各地守军都不足以出征。" : why)};
}
Counsel counselToTake(const City& city) {
    const Influence* player = getInfluence(GlobalConstant::InfluenceID);
    const Influence* owner = city.getInfluence();
    if (!player) return {owner ? "此地属于" + owner->InfluenceName + "。" : "此地无主。"};
    std::string text =
        !owner ? "此地无主，派兵前往即可占领。"
               : "此地属于" + owner->InfluenceName + "，守军" + doNumber(city.getArmyCount()) + "人。";
    if (owner && player->isLeagueWithInfluence(owner->InfluenceID))
        return {text + (player->isAttachedWithInfluence(owner->InfluenceID)    ? "他们是我们的属国。"
                        : player->isAttachedWithInfluence2(owner->InfluenceID) ? "他们是我们的宗主。"
                                                                               : "他们是我们的盟友。")};
    std::string marching;
    bool arrived = false, isEnough = false;
    for (const Army* army : player->getArmyList())
        if (army->AttackCity == city.CityID) {
            marching += (marching.empty() ? "" : "、") + army->Name;
            arrived |= army->MovePath.empty();
            const MarchOrder order{army->ArmyID, city.CityID};
            isEnough |= order.siege(order.way()).isSure();
        }
    if (!marching.empty()) {
        text += marching + (arrived ? "正在攻打这里。" : "正赶来攻打。");
        return isEnough ? Counsel{text + "兵力已经足够。"} : attack(city, text, "");
    }
    return attack(city, text, owner ? "眼下没有哪支部队有十足把握。" : "");
}

static Counsel counselToRescue(const Rescue& help, const std::string& words) {
    return {words, Matter::Rescue, help.from, help.to, help.army, help.who};
}
/// The place that is hard pressed and can be reached soonest from here, and in time.
void PlaceNeeds::rescueNeighbour() {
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
    if (first)
        all.push_back(
            counselToRescue(*first, getCity(first->to)->Name + "告急" +
                                        (falls ? "，恐怕守不过" + std::to_string(falls) + "日" : "") +
                                        "！从此地派兵，" + std::to_string(first->days) + "日可到。"));
}

/// Would it outlast any of them in the open?
static bool outlasts(Army army, const std::vector<const Army*>& enemies) {
    return std::ranges::all_of(enemies, [&](const Army* enemy) {
        army.AttackArmy = enemy->ArmyID;
        return army.wouldBeat(*enemy);
    });
}
/// Only when as many men as the enemy has can go out and as many stay, and under a general who is a match for
/// theirs: an army behind the walls holds them. So one that has gone is enough.
void PlaceNeeds::meet(const std::string& text, const Threat& threat) {
    auto dares = [&](int going) { return std::min(going, city.getArmyCount() - going) >= threat.men; };
    if (threat.armies.empty() ||
        std::ranges::any_of(story().getInfluenceArmyOutList(city.InfluenceID), [&](const Army* ours) {
            return std::ranges::count(threat.armies, getArmy(ours->AttackArmy)) > 0;
        }))
        return;
    for (const Army* army : armiesToSend(city))
        if (const MarchOrder order = MarchOrder::proposal(*army);
            order.enemy && dares(army->getArmyCount()) && outlasts(*army, threat.armies) &&
            order.refusal().empty())
            return all.push_back(
                {text + army->Name + "可以出城迎敌。", Matter::Sally, city.CityID, {}, army->ArmyID});
    if (!isCity || hasArmies || !ArmyOrder::hasGeneral(city)) return;
    if (const ArmyOrder order = ArmyOrder::proposal(city);
        dares(order.total()) && outlasts(order.draft(), threat.armies))
        suggest<ArmyOrder>(text + "可以编一支部队出城迎战。", Matter::Raise);
}
void PlaceNeeds::holdOut(const Army* enemy) {
    const std::string text = (enemy && !enemy->MovePath.empty() ? enemy->Name + "正向" + city.Name + "杀来"
                                                                : "敌军正在攻打" + city.Name) +
                             "，守军" + men + "人。";
    const Threat threat = Threat::to(city);
    const bool starving = power && menWithoutFood(*power) > 0;
    if (power && (starving || power->Food <= 0)) all.push_back(feed(city, *power));
    else if ((threat.isGrave || threat.armies.empty()) && recruits(city) >= 100)
        suggest<RecruitOrder>(text + "快招募兵员守城。", Matter::Recruit);
    meet(text, threat);
    if (const auto help = Rescue::proposal(city, threat))
        all.push_back(counselToRescue(*help, text + "从" + getCity(help->from)->Name + "派兵来救，" +
                                                 std::to_string(help->days) + "日可到。"));
    if (all.empty())
        all.push_back({text + (threat.coming > 0  ? "援兵已在路上。"
                               : threat.wantsHelp ? "眼下抽不出赶得及的援兵。"
                                                  : "")});
}

/// Friends cost a quarter of the treasury: who needs all of it to rise in rank buys them afterwards.
void PlaceNeeds::makeFriends() {
    if (!isSeat() || !AllianceOrder::isDue(*power) || savesForNextRank(*power)) return;
    const AllianceOrder order = AllianceOrder::proposal(city);
    if (order.isWorthwhile() && order.asked() < 0 && neighboursOf(*power).contains(order.target))
        suggest<AllianceOrder>("敌军共有" + doNumber(AllianceOrder::menAgainst(*power)) + "人，不如与" +
                                   order.they()->InfluenceName + "结盟，免得四面受敌。",
                               Matter::Ally);
}

/// Special troops that the court had forged do nothing until somebody leads them.
void PlaceNeeds::findLeader() {
    const Armies armies = city.getCityFightArmyList();
    const auto found = std::ranges::find_if(armies, &Army::awaitsLeader);
    if (found == armies.end()) return;
    const Army& army = **found;
    const std::string text = army.Name + "的" + doNumber(army.getArmyCount()) + "人尚无主帅，";
    const ArmyOrder order = ArmyOrder::filledUp(army);
    const Hero* leader = getHero(order.leader);
    if (leader && order.refusal().empty())
        all.push_back(
            {text + "可由" + leader->getFullName() + "统领。", Matter::FillUp, city.CityID, {}, army.ArmyID});
    else if (isSomebodyComingTo(city)) all.push_back({text + "派来的官员正在路上。"});
    else if (!leader && SummonsOrder::generalFor(city))
        suggest<SummonsOrder>(text + "此地无人可以统领。", Matter::Summon);
}
/// After a siege few men are left, and their general would wait with them for ever.
void PlaceNeeds::fillUp() {
    for (const Army* army : city.getCityFightArmyList()) {
        const ArmyOrder order = ArmyOrder::filledUp(*army);
        const int men = army->getArmyCount(), more = order.total() - men;
        if (more >= std::max(2000, men / 2) && refusalToMarch(*army).empty() && order.refusal().empty())
            return all.push_back(
                {army->Name + "只有" + doNumber(men) + "人，此地还能拨给他们" + doNumber(more) + "人。",
                 Matter::FillUp,
                 city.CityID,
                 {},
                 army->ArmyID});
    }
}
/// Without a goal an army would only stand there; and whether a war begins is for the ruler alone.
bool PlaceNeeds::canMarch(HeroId coming) const {
    if (!againstArmy(city, coming, true).empty()) return false;
    const Army army = ArmyOrder::proposal(city, coming).draft();
    const MarchOrder march = MarchOrder::proposal(army);
    const City* goal = getCity(march.city);
    return goal && (coming || !goal->InfluenceID || hasLeader(city)) && march.newEnemies(march.way()).empty();
}
void PlaceNeeds::raise() {
    if (!hasArmies && canMarch())
        suggest<ArmyOrder>("守军" + men + "人，足以编成一支部队出征。", Matter::Raise);
}
void PlaceNeeds::callGeneral() {
    if (hasArmies || isSomebodyComingTo(city)) return;
    if (const Hero* general = SummonsOrder::generalFor(city); general && canMarch(general->HeroID))
        suggest<SummonsOrder>("守军" + men + "人，却没有能领兵出征的将领。", Matter::Summon);
}
void PlaceNeeds::march() {
    if (VoyageOrder::refusalAt(city).empty())
        suggest<VoyageOrder>("宝船停在港中，只等一声令下，便可远航。", Matter::Voyage);
    for (const Army* army : armiesToSend(city))
        if (const MarchOrder order = MarchOrder::proposal(*army); order.isDue())
            return all.push_back({army->Name + "整装待发，可以攻取" + getCity(order.city)->Name + "。",
                                  Matter::March,
                                  city.CityID,
                                  {},
                                  army->ArmyID});
    // A general with a handful of men in a mine is no use to anybody.
    for (const Army* army : city.getCityFightArmyList())
        if (const City* quarters = MarchOrder::quartersFor(*army))
            return all.push_back({army->Name + "现有" + doNumber(army->getArmyCount()) +
                                      "人，在此已无事可做，不如到" + quarters->Name + "休整补充。",
                                  Matter::Quarter, city.CityID, quarters->CityID, army->ArmyID});
    for (const Army* army : armiesToSend(city))
        if (const City* border = MarchOrder::borderFor(*army))
            return all.push_back({army->Name + "有" + doNumber(army->getArmyCount()) +
                                      "人，在此无仗可打，不如移驻" + border->Name +
                                      (lurkingBeside(*border, border->getArmyCount()) ? "，那里守军单薄。"
                                                                                      : "，那里与敌境相邻。"),
                                  Matter::Quarter, city.CityID, border->CityID, army->ArmyID});
}
