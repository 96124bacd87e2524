#pragma once
#include <string>

/// A story's `city.tsv` says who holds what. A row with a region's id speaks for all its places; rows further
/// down say what is different.
template <class Rows, class Places, class RegionOf, class Take>
void forEachHolding(const Rows& rows, Places& places, RegionOf regionOf, Take take) {
    for (const auto& row : rows) {
        const std::string id = row["ID"];
        for (auto& place : places)
            if (regionOf(place, id)) take(row, place);
    }
}
