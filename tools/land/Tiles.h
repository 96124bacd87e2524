#pragma once
#include "Scene.h"
#include <string>
#include <vector>

namespace land {

/// Draws a part of the map; `endings` are those of a tile's name after great works ("yunhe", "beijing").
void paintMap(art::Canvas& canvas, const Scene& scene, const Box& part,
              const std::vector<std::string>& endings = {});

/// Draws every tile and every changed picture that is not as the texts and the brush have it. Answers how
/// many.
int paintTiles(const Scene& scene, const std::string& folder, const std::string& brush);

} // namespace land
