#include "core/GlobalConstant.h"
#include "data/Lists.h"
#include "data/codes/Armies.h"

Armies StoryInfo::getAllArmyList() const { return all(tArmy); }
Armies StoryInfo::getAllArmyList(const std::vector<ArmyTypeId>& types) const {
    return which(tArmy,
                 [&](Army& a) { return std::find(types.begin(), types.end(), a.ArmyType) != types.end(); });
}
Armies StoryInfo::getThiefArmyList() const {
    return which(tArmy, [](Army& a) { return a.ArmyType == armyType::Bandits; });
}
Armies StoryInfo::getArmyJob(HeroId hero) const {
    Armies result = lists->armies.under(Lists::armyLeader, hero.key());
    for (int post : {Lists::armyLieutenant, Lists::armyCounsellor})
        for (Army* army : lists->armies.under(post, hero.key()))
            if (std::find(result.begin(), result.end(), army) == result.end()) result.push_back(army);
    return result;
}
Armies StoryInfo::getArmyJob2Leader(HeroId hero) const {
    return lists->armies.under(Lists::armyLeader, hero.key());
}

Armies StoryInfo::getCityArmyList(CityId city) const { return lists->armiesAt(city); }
Armies StoryInfo::getCityFightArmyList(CityId city) const {
    return which(lists->armiesAt(city), [](Army& a) { return a.ArmyType == armyType::Field; });
}
Armies StoryInfo::getCityBusinessArmyList(CityId city) const {
    return which(lists->armiesAt(city), [](Army& a) { return a.ArmyType == armyType::Caravan; });
}
Armies StoryInfo::getInfluenceArmyList(InfluenceId power) const { return lists->armiesOf(power); }
Armies StoryInfo::getInfluenceBusinessArmyList(InfluenceId power) const {
    return which(lists->armiesOf(power), [](Army& a) { return a.ArmyType == armyType::Caravan; });
}
Armies StoryInfo::getInfluenceBusinessArmyList(InfluenceId power, CityId city) const {
    return which(lists->armiesOf(power), [=](Army& a) {
        return a.ArmyType == armyType::Caravan && (a.FromCity == city || a.TargetCity == city);
    });
}
Armies StoryInfo::getInfluenceArmyInsideList(InfluenceId power) const {
    return which(lists->armiesOf(power), [](Army& a) { return a.isOut == 0; });
}
Armies StoryInfo::getInfluenceArmyOutList(InfluenceId power) const {
    return which(lists->armiesOf(power), [](Army& a) { return a.isOut > 0; });
}
Armies StoryInfo::getOtherInfluenceArmyOutList(InfluenceId power) const {
    return which(lists->armiesOut(true), [=](Army& a) { return a.InfluenceID != power; });
}
Armies StoryInfo::getArmyOutsideList() const { return lists->armiesOut(true); }
/// Nothing in the game calls it.
Armies StoryInfo::getArmyOutsideListWithoutPlayer() const {
    return getOtherInfluenceArmyOutList(GlobalConstant::InfluenceID);
}
