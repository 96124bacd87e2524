#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "kit/Beginning.h"
#include "kit/Window.h"

/// The player's power has ended. It tells how long he reigned; after it comes the title.
class GameOverWin : public Window {
  public:
    GameOverWin();
};

using G = GlobalConstant;

template <> const bool entered<GameOverWin> = enterWindow<GameOverWin>();

GameOverWin::GameOverWin() : Window("GameOverWin") {
    onClick("mConfirm", [this] { close(); });
    if (!G::dataStoryInfo) return;
    const int years = story().getPlayerYears();
    setText("txtYears", years ? "在位" + std::to_string(years) + "年" : "在位不满一年");
    onClosed([] { gotoBeginning(); });
}
