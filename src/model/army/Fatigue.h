#pragma once
class Army;

/// A day in the field: the faster it marches, the more it loses heart.
void tire(Army& army);
/// The men are worn out, and there is dry land for a camp and money for it, once so much has been `spent`.
/// Else they march on, and run away when their morale is gone.
bool findsCamp(const Army& army, double spent = 0);
/// What its leader gives it back at the beginning of every ten days.
void hearten(Army& army);
/// And what it gains by taking a place or destroying an army.
inline constexpr int VICTORY_LIFTS = 3;
