#pragma once

/// Leaves the running game without saving it: its map, its windows and its music end.
void resetGame();
/// The same, and the program begins again with its first screen.
void gotoBeginning();
