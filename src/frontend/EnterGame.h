#pragma once
#include "core/Id.h"
#include <string>

/// The ways onto the map. What was open before the game goes; when the file can't be read the player is told
/// why, and everything stays as it was, a running game as well.

/// Begins the story that is open (see `NewGameWin`) as this power; with `GOD_MODE` the player only watches.
void enterNewGame(InfluenceId player, bool isExtra = false);
bool loadGame(const std::string& path); ///< goes on with a saved game
void enterTutorial();

/// What the player would lose by leaving, as a sentence; "" when all is saved or nothing was done.
std::string lostByLeaving();

void refreshWarnings(); ///< what the bars tell this player isn't saved: his granary, and who marches on him
