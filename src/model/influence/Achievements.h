#pragma once
#include "core/Id.h"

class Influence;

/// Has the power reached this event of the list? A great wall counts while it is being built and once it
/// stands.
bool isAchieved(const Influence& power, PowerEventId event);
