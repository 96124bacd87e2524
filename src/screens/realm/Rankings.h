#pragma once
#include "kit/RankStrip.h"

/// What "情报" ranks: nine categories of thirteen measures. The first seven rank what there is now, the
/// greatest first; the last two tell the years of the realm and of the player, the latest first.
struct RankCategory {
    const char* caption;
    const char* measures[13];
};
const std::vector<RankCategory>& rankCategories();
std::vector<RankEntry> rankingOf(int category, int measure); ///< counted from 0

/// What "城市排名" ranks: the cities of all powers, or their seats alone.
const std::vector<const char*>& cityMeasures();
std::vector<RankEntry> cityRanking(int measure);
