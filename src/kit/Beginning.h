#pragma once
#include <string>

/// Leaves the running game without saving it: its map, its windows and its music end.
void resetGame();
/// The same, and the program begins again with its first screen.
void gotoBeginning();
/// What the player would lose by leaving, as a sentence; "" when all is saved or there is nothing to save.
std::string unsavedRounds();
