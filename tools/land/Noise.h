#pragma once

namespace land {

double noise(double x, double y, int salt = 0); ///< smooth, 0 to 1, one hump a unit
double clouds(double x, double y, int salt = 0,
              int octaves = 4); ///< noise upon noise, 0 to 1, mostly near the middle
double grain(int x, int y);     ///< -1 to 1, each point for itself

} // namespace land
