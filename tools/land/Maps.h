#pragma once
#include "Scene.h"

namespace land {

/// The small maps of every story: the thumbnail, the ground under the army map, the territories that the game
/// colours and the powers as the story begins. Answers how many stories have changed.
int paintMaps(const Scene& scene, const std::string& content, const std::string& target,
              const std::string& brush);

} // namespace land
