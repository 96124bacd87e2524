#pragma once
#include "data/StoryInfo.h"
#include "model/world/Game.h"

/// A small realm that holds together: every id that a record names exists. Tests and measurements play in it.
/// Its places are C1, C2 …, its persons H1 …, its powers C1 …; H1 rules the power C1 from the place C1.
struct SampleSize {
    int cities = 60, heroes = 300, armies = 30, powers = 6;
};
inline constexpr SampleSize firstStorySize{400, 1500, 250, 30};

std::shared_ptr<const Rules> sampleRules(); ///< a few rows for each table that rules can't do without
std::unique_ptr<StoryInfo> sampleGame(const SampleSize& size = {},
                                      std::shared_ptr<const Rules> rules = sampleRules());

/// Writes the sample's rules where a game file that names them looks for them: below data/ of this folder.
bool writeSampleRules(const std::string& programFolder);
