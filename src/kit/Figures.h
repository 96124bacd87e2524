#pragma once
#include "stage/Box.h"
#include <string>
#include <vector>

/// A caption with its figure, of which windows about places, persons and armies show many.
struct Figure {
    std::string caption, text;
    std::string change = "";  ///< small beside it, with its sign
    bool good = true;         ///< of the change and the bar
    double bar = 0, full = 0; ///< a bar below it, when `full` is given
};

/// Fills a row of the layout with columns of figures, read line by line. `room` columns from the left keep
/// room for changes, so that the figures of several such rows stand below one another.
///     showFigures(part<Box>("mFigures"), {{"人口", "24.9万", "+120"}, {"税率", "20%"}});
void showFigures(stage::Box& row, const std::vector<Figure>& figures, int columns = 2, int room = 0);
