#pragma once
#include "Texts.h"

namespace land {

/// What is wrong with the places as they lie on the land, each with its file, line and name. `terrain`: a
/// character a move cell.
std::vector<std::string> check(const Texts& texts, const std::string& terrain);

} // namespace land
