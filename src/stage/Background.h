#pragma once
#include <functional>
#include <future>

namespace stage {

/// Waits for work on another thread while the screen lives on: `done` follows on the program's clock, and
/// until then `meanwhile` is called there now and then. A clock that is moved by hand would run ahead of the
/// work, so it stands still until that has ended.
void whenFinished(std::shared_future<void> work, std::function<void()> done,
                  std::function<void()> meanwhile = nullptr);
bool isWorking(); ///< somebody hasn't heard yet how his work has ended
/// Waits for all such work. A program calls it before it ends, or a file would be left half written.
void finishWork();

} // namespace stage
