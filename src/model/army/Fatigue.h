#pragma once
class Army;

/// A day in the field: the faster it marches, the more it loses heart.
void tire(Army& army);
/// What its leader gives it back at the beginning of every ten days.
void hearten(Army& army);
/// And what it gains by taking a place or destroying an army.
inline constexpr int VICTORY_LIFTS = 3;
