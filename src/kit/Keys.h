#pragma once

/// For players who keep a hand on the keys: Enter presses the red button of the window on top, or reads on where somebody
/// speaks. The space bar does the same, but never answers a question; Esc refuses it. What nobody takes goes on to the
/// map.
void startKeys();
