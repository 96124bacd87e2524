#include "model/army/Bound.h"
#include "core/GlobalConstant.h"
#include "core/Json.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "model/city/City.h"
#include "model/influence/Announce.h"

/// What it is after at the moment.
static Bound taskOf(const Army& army) {
    if (army.AttackCity) return {army.AttackCity};
    if (const Army* enemy = getArmy(army.AttackArmy)) return {{}, "追击" + enemy->Name};
    if (army.TargetCity) return {army.TargetCity};
    if (const char* work = Army::workName(memberOf(army.Business, "command")))
        return {{}, std::string("前去") + work};
    return {{}, army.MovePath.empty() ? "" : "开赴别处"};
}
void holdUp(Army& army, CityId by) {
    if (!army.isPlayer() || army.kind() != Army::Field || (by && army.AttackCity == by)) return;
    if (const Bound task = taskOf(army); task != Bound()) setBoundFor(army, task);
}
std::string boundWords(const Army& army) {
    const Bound bound = boundFor(army);
    const City* goal = getCity(bound.place);
    return goal ? (goal->InfluenceID == army.InfluenceID ? "原定开往" : "原定攻打") + goal->Name
           : bound.errand.empty() ? ""
                                  : "原定" + bound.errand;
}
void tellPlayer(const Army& army, const std::string& words) {
    if (army.isPlayer())
        announce({.type = news::Reminder,
                  .content = army.Name + words,
                  .army = army.ArmyID,
                  .influence2 = army.InfluenceID});
}
void tellOfFriend(const Army& army, const City& goal) {
    const Influence* owner = goal.getInfluence();
    const bool ally = owner && army.isLeagueWithInfluence(owner->InfluenceID);
    const bool corps = owner && story().isOneHouse(owner->InfluenceID, army.InfluenceID);
    const std::string name = owner ? owner->InfluenceName : "";
    const std::string bond = corps ? "我方军团" : ally ? "盟友" : "友方";
    const bool wasHis = owner && !corps && foeOf(army) == owner->InfluenceID;
    if (army.isPlayer())
        announce({.type = news::Reminder,
                  .content = (wasHis ? name + "已是我方" + bond : goal.Name + "已归" + bond + name) + "，" +
                             army.Name + "不再攻打" + (wasHis ? goal.Name : "") + "，撤回休整。",
                  .army = army.ArmyID,
                  .influence2 = army.InfluenceID});
}
void stopHunting(Army& army, const Army& quarry, const std::string& why) {
    const bool hasTask = army.AttackCity || army.TargetCity;
    giveUp(army, &Army::AttackArmy,
           "追击的" + quarry.Name + why + (hasTask ? "，不再追赶。" : "，收兵而回。"));
    if (army.isPlayer() && !hasTask) army.setRetreat(false);
}
void callOffHunters(const Army& quarry, const std::string& why) {
    for (Army* army : story().getInfluenceArmyOutList(GlobalConstant::InfluenceID))
        if (army->AttackArmy == quarry.ArmyID && army->kind() == Army::Field && !army->AttackCity)
            stopHunting(*army, quarry, why);
}
