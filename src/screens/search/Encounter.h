#pragma once
#include "model/search/ExploreInsideAction.h"
#include <functional>

/// Shows how it went when officers looked around in a place: what was found, or who stands before them and
/// what comes of it. `then` follows once, when the last of it has closed, however that happened. A run in
/// which nobody had success says so only when `failureToo`.
void showEncounter(const ExploreInsideAction& run, bool failureToo = false,
                   std::function<void()> then = nullptr);
