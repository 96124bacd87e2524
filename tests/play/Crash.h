#pragma once
#include <functional>
#include <string>

/// Whoever plays when the program crashes or hangs has found that too. The signal's handler tells it, with
/// the lines of the source that led there, and lets the program end as it would have.
namespace crash {
/// `player` says what he did last; without one nobody watches any more.
void watch(std::function<std::string()> player);
void stillAlive(); ///< else the program counts as hanging after two minutes
} // namespace crash
