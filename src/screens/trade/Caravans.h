#pragma once
#include "core/Id.h"
#include <functional>

class Army;

/// What the player tells a caravan, from the list or from its own window. `then` follows once it is done.
void askToCallBack(const Army& caravan, std::function<void()> then);
void askToDisband(const Army& caravan, std::function<void()> then);
std::string refusalToDisband(const Army& caravan);
const char* endingOf(const Army& caravan); ///< what follows its sale
