#pragma once
#include <optional>
#include <vector>

/// Finds room for the names of lands on a map of square cells: each in its own land and as large as that
/// allows, and no name over another. Whoever asks first gets the better place.
class LandNames {
  public:
    LandNames(std::vector<int> owners, int across); ///< row by row; below 0 nobody's

    struct Box {
        int left, top, right, bottom; ///< in cells, without the last ones
    };
    void take(const Box& room); ///< something stands there already

    struct Spot {
        double x, y, letter; ///< its middle and the side of a letter, in cells
        bool down;           ///< one letter below the other
    };
    /// None where even the smallest letters would meet another name.
    std::optional<Spot> place(int owner, int letters, double least, double most);

  private:
    std::vector<int> sums(const std::vector<int>& cells, int wanted) const;
    std::vector<int> owners, taken;
    int across, along;
};
