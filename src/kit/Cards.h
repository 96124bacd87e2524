#pragma once
#include "stage/Widgets.h"

/// Fills a list with cards, several to a row, of which only those in view exist. `make` fills one; a tap
/// calls `tapped`, when there is one.
///     showCards(part<ListView>("mContent"), int(goods.size()), 8, [=](Box& card, int i) { … });
void showCards(stage::ListView& list, int count, int across,
               std::function<void(stage::Box& card, int index)> make,
               std::function<void(int index)> tapped = nullptr);
