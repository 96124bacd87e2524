#pragma once
#include "core/Distance.h"
#include "core/Id.h"
#include <string>
#include <utility>
#include <vector>

class Hero;

/// What became of the player's people whose army or place was lost. He reads it in one line below the loss:
/// "孙策逃往京口，吕蒙、周泰被囚。"
class Casualties {
  public:
    void add(const Hero& person, const std::string& end);
    /// Nothing when nobody was there. `where` stands before the names.
    void tell(CityId place, const std::string& where = "") const;
    void tell(MapPoint point) const;

  private:
    std::string text() const;
    std::vector<std::pair<std::string, std::vector<std::string>>> ends; ///< and whose end it was
};
