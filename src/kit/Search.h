#pragma once
#include <string>

/// Does what the player typed stand in the name, as it is written or as his font draws it?
bool isFoundBy(const std::string& name, const std::string& typed);
