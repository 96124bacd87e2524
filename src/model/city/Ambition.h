#pragma once

class Influence;

/// How the ruler of a computer power shows in its places: 1 for the most restless to 5 for the most content;
/// 0 when the power has no ruler, or one whom nobody can read.
int ambitionOf(const Influence* power);

/// What he asks of his cities, by ambition.
inline constexpr int taxByAmbition[] = {0, 30, 28, 25, 20, 15};
inline constexpr const char* planByAmbition[] = {"", "D4", "D3", "D5", "D2", "D1"};
