#pragma once
#include "stage/Geometry.h"
#include <vector>

/// Finds room for names beside their places on a map: none over another nor over a place, and as few lines
/// under them as can be.
class MapNames {
  public:
    explicit MapNames(stage::Point size) : size(size) {}          ///< of the map, which no name leaves
    void keep(const stage::Rect& mark) { taken.push_back(mark); } ///< nothing may lie on it
    void keep(const std::vector<stage::Point>& line);
    /// Where a name of that size stands, from now on taken: beside its place, `gap` away or farther. Empty
    /// when no room is left there.
    stage::Rect place(stage::Point place, stage::Point name, double gap);
    static stage::Point nearest(const stage::Rect& name,
                                stage::Point place); ///< where a stroke from there ends

  private:
    stage::Point size;
    std::vector<stage::Rect> taken;
    std::vector<std::pair<stage::Point, stage::Point>> lines;
};
