#pragma once

/// Leaves the running game without saving it: its map, its windows and its music end.
void resetGame();
/// The same, and the title stands there again.
void gotoBeginning();
