#include "model/army/Bound.h"
#include "data/Lookup.h"
#include "model/city/City.h"
#include "model/influence/Announce.h"

void holdUp(Army& army, CityId by) {
    const CityId goal = army.AttackCity ? army.AttackCity : army.TargetCity;
    if (army.isPlayer() && army.kind() == Army::Field && goal && goal != by) setBoundFor(army, goal);
}
std::string boundWords(const Army& army) {
    const City* goal = getCity(boundFor(army));
    return !goal ? "" : (goal->InfluenceID == army.InfluenceID ? "原定开往" : "原定攻打") + goal->Name;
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
    if (army.isPlayer())
        announce({.type = news::Reminder,
                  .content = goal.Name + "已归" + (ally ? "盟友" : "友方") +
                             (owner ? owner->InfluenceName : "") + "，" + army.Name + "不再攻打，撤回休整。",
                  .army = army.ArmyID,
                  .influence2 = army.InfluenceID});
}
