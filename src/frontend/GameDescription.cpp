#include "kit/Window.h"

using namespace stage;
using G = GlobalConstant;

/// How the game is played, in five pages. The first new game begins with it.
class GameDescription : public Window {
  public:
    GameDescription();

  private:
    void turn(int step);
};

template <> const bool entered<GameDescription> = enterWindow<GameDescription>();

GameDescription::GameDescription() : Window("GameDescription") {
    onClick("mPrevious", [this] { turn(-1); });
    onClick("mNext", [this] { turn(1); });
    turn(0);
}

void GameDescription::turn(int step) {
    auto& pages = part<Pages>("mPages");
    int page = pages.current() + step, last = pages.childCount() - 1;
    if (page > last) return close();
    pages.show(page);
    setText("txtPage", std::to_string(page + 1) + " / " + std::to_string(last + 1));
    setOn("mPrevious", page > 0);
    setText("mNext", page < last ? "下一页" : G::isNewGame ? "踏上征途" : "明白了");
}
