#pragma once
#include "model/army/Army.h"
#include <charconv>
#include <optional>
#include <string_view>

/// An army's path is a text, "12,40_13,40": the cells still to be walked, the next one first.

std::optional<MapPoint> firstCell(std::string_view path); ///< none when the path ends here
void dropFirstCell(std::string& path);
MapPoint cornerOf(MapPoint cell); ///< in map pixels; armies stand there

bool isAtGate(const Army& army, const City& place); ///< it stands on the cell where ways to the place end

/// Asks about one cell after another until the answer is yes. What is no cell is left out.
template <class Question> bool eachCell(std::string_view path, Question question) {
    while (!path.empty()) {
        if (auto cell = firstCell(path); cell && question(*cell)) return true;
        auto end = path.find('_');
        path = end == std::string_view::npos ? std::string_view() : path.substr(end + 1);
    }
    return false;
}
