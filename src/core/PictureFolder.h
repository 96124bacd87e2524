#pragma once
#include <string>

std::string pictureFolder(); ///< the player's own, which need not be there; "" for nobody's home

/// A file that doesn't exist yet in the player's own folder of pictures, "NAME 2026-01-31 12.30.png"; in the
/// data folder where he has none. "" when neither can be written to.
std::string newPicture(const std::string& name);
