#pragma once
#include <string>

class Database;
class StoryInfo;
struct ConfigRow;

/// What games are saved in. It goes up by one when an older program would lose or misread what this one
/// saves, or when this one would misread what an older one has saved. `SaveFormat.cpp` then says how an older
/// game is brought up to date.
inline constexpr int SAVE_FORMAT = 3;

namespace saveformat {

std::string refusal(const ConfigRow& header); ///< why this program can't go on with that game; "" when it can
void bringUpToDate(StoryInfo& game, Database& file); ///< right after it has been read

/// A game that waits for another version of the program is never written over: it moves aside, among the
/// named saves.
void spare(const std::string& path);

} // namespace saveformat
