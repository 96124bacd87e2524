#pragma once
#include "stage/DisplayObject.h"
#include "stage/Geometry.h"
#include <string>

/// Figures of places and armies are movies with a frame for each level or heading. A map with hundreds of
/// them shows one frame of each, so only that frame's pictures are made.

/// Puts what frame `number` shows into a container, in place of what it holds; `part` names a movie inside
/// the movie. False when there is no such movie or frame.
bool showFigure(stage::Container& into, const std::string& movie, int number, std::string_view part = "");
bool hasFigure(const std::string& movie);
void forgetFigures(); ///< a map that opens reads them anew: a server may have delivered others
/// Plays a movie of asset/figures once, at this point; then it is gone.
void playOnce(stage::Container& over, const std::string& movie, stage::Point at);
