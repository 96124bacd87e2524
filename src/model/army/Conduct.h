#pragma once
#include <string>

class Army;

/// What an army may do, by its kind and its state. The day, the losses of a place, the lists and the report
/// ask here. Whom of the others it strikes, `Hostility.h` says.

/// Who goes home or only changes his quarters strikes nobody but those at war with him.
bool mayBeginWar(const Army& army);
/// It has men who fall for the place in which they are.
bool defends(const Army& army);
/// It counts where forces are compared and listed: men in arms, be they on the march or behind works.
bool isForce(const Army& army);
/// Caravans, explorers and convoys have guards at most.
bool isUnarmed(const Army& army);
/// Would it take up the fight with so many for any reason? If not, it turns round in the evening.
bool isWilling(const Army& army, int enemies);
/// Why it can't go to war; "" when it can.
std::string refusalToMarch(const Army& army);
