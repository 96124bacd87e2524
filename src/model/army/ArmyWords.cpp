#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "data/rules/RulesArmy.h"
#include "model/army/Bound.h"
#include "model/city/City.h"
#include "model/influence/Announce.h"

/// What the windows call an army's troops, boat and state; "" for what the rules don't know.

template <class Row> static std::string nameIn(const Row* row, std::string Row::*name) {
    return row ? row->*name : "";
}

std::string Army::getArmyStyleName(ArmyStyleId style) const {
    return nameIn(story().getArmyStyle(style), &ArmyStyleRow::Style);
}
std::string Army::getArmyBoatName() const {
    return nameIn(story().getArmyBoat(BoatStyle), &ArmyBoatRow::Boat);
}
std::string Army::getArmyFormationName() const {
    return nameIn(story().getArmyFormation(FormationID), &ArmyFormationRow::Name);
}
std::string Army::getArmyStatus() const {
    return nameIn(story().getArmyStatus(Status), &ArmyStatusRow::Status);
}
std::string Army::getArmyType() const { return nameIn(story().getArmyLook(ArmyType), &ArmyTypeRow::Type); }
std::string Army::getPositionName() const {
    City* city = getCity(Position);
    return city ? city->Name : "";
}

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
