#pragma once

/// A server may ask who plays: grown-ups play whenever they like, minors in certain hours. Without a server
/// nobody asks.

void askRealName();   ///< opens the window that leads to the check, if one is due and it isn't open yet
void checkPlayable(); ///< as a game begins: who may not play now reads why and returns to the title
