#pragma once
#include "data/Calendar.h"
#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <vector>

class StoryInfo;

/// The automatic saves. The running game has three, which take turns; of the games that were left for it the
/// last one stays, so that whoever looks into another game finds his own again. A game that is taken up at an
/// earlier moment goes its own way from there: what came after that moment is such a game too.
namespace autosaves {

void nameGame(StoryInfo& game); ///< one that begins gets a name of its own, which all its saves keep
/// Right before a round. One callback is called, once.
void save(StoryInfo& game, std::function<void()> done, std::function<void(const std::string& why)> failed);
std::optional<Calendar> last(const StoryInfo& game); ///< when the game was last saved so, and still is
std::vector<std::string> files();                    ///< all there are, the latest first

} // namespace autosaves
