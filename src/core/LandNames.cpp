#include "core/LandNames.h"
#include <algorithm>
#include <cmath>

LandNames::LandNames(std::vector<int> cells, int width)
    : owners(std::move(cells)), taken(owners.size()), across(width),
      along(int(owners.size()) / std::max(1, width)) {}

void LandNames::take(const Box& room) {
    for (int y = std::max(0, room.top); y < std::min(along, room.bottom); ++y)
        for (int x = std::max(0, room.left); x < std::min(across, room.right); ++x)
            taken[std::size_t(y) * across + x] = 1;
}

/// For each corner how many such cells lie above it and to the left, so that any box is counted at once.
std::vector<int> LandNames::sums(const std::vector<int>& cells, int wanted) const {
    const std::size_t row = std::size_t(across) + 1;
    std::vector<int> all(row * (along + 1));
    for (std::size_t i = row, cell = 0; cell < cells.size(); ++i)
        if (i % row) all[i] = all[i - 1] + all[i - row] - all[i - row - 1] + (cells[cell++] == wanted);
    return all;
}

std::optional<LandNames::Spot> LandNames::place(int owner, int letters, double least, double most) {
    Box land{across, along, 0, 0};
    double sumX = 0, sumY = 0, cells = 0;
    for (int y = 0; y < along; ++y)
        for (int x = 0; x < across; ++x) {
            if (owners[std::size_t(y) * across + x] != owner) continue;
            land = {std::min(land.left, x), std::min(land.top, y), std::max(land.right, x + 1),
                    std::max(land.bottom, y + 1)};
            sumX += x + 0.5, sumY += y + 0.5, ++cells;
        }
    if (!cells || letters < 1) return {};
    const double width = land.right - land.left, height = land.bottom - land.top;
    const bool wide = width > height;
    const auto own = sums(owners, owner), full = sums(taken, 1);
    auto count = [row = across + 1](const std::vector<int>& all, int x, int y, int w, int h) {
        auto at = [&](int x, int y) { return all[std::size_t(y) * row + x]; };
        return at(x + w, y + h) - at(x, y + h) - at(x + w, y) + at(x, y);
    };

    for (double letter = std::clamp((wide ? 0.4 * width : 0.5 * height) / letters, least, most);;
         letter = std::max(least, letter * 0.88)) {
        const bool last = letter <= least; // then it may reach into a neighbour's land
        std::optional<Spot> best;
        double worst = 1e18;
        for (bool down : {!wide, wide}) {
            const int w = int(std::ceil(down ? letter : letter * letters)),
                      h = int(std::ceil(down ? letter * letters : letter));
            const int reach = last ? std::max(w, h) : 0;
            for (int y = std::max(0, land.top - reach); y <= std::min(along, land.bottom + reach) - h; ++y)
                for (int x = std::max(0, land.left - reach); x <= std::min(across, land.right + reach) - w;
                     ++x) {
                    const int at = count(own, x, y, w, h);
                    const double abroad = 1 - double(at) / (w * h);
                    if ((last ? !at : abroad > 0.08) || count(full, x, y, w, h)) continue;
                    const double cost = std::hypot(x + w / 2.0 - sumX / cells, y + h / 2.0 - sumY / cells) +
                                        (last ? 20 * abroad : 0);
                    if (cost >= worst) continue;
                    worst = cost, best = Spot{x + w / 2.0, y + h / 2.0, letter, down};
                }
            if (best && !last) break;
        }
        if (best) {
            const double w = best->down ? letter : letter * letters,
                         h = best->down ? letter * letters : letter;
            take({int(std::floor(best->x - w / 2)), int(std::floor(best->y - h / 2)),
                  int(std::ceil(best->x + w / 2)), int(std::ceil(best->y + h / 2))});
            return best;
        }
        if (last) return {};
    }
}
