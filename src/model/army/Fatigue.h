#pragma once
class Army;

/// The morale that a day in the field costs an army: the faster it marches, the more.
int fatigue(const Army& army);
/// What its leader gives it back at the beginning of every ten days.
void hearten(Army& army);
/// And what it gains by taking a place or destroying an army.
inline constexpr int VICTORY_LIFTS = 3;
