#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "data/rules/RulesArmy.h"
#include "model/army/Army.h"
#include "model/city/City.h"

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
