#include "frontend/EnterGame.h"
#include "kit/Alerts.h"
#include "kit/Beginning.h"
#include "kit/Window.h"

/// The menu of a running game: saving, loading, help, settings, and the way back to the title.
class GameFunctionWin : public Window {
  public:
    GameFunctionWin();
};

template <> const bool entered<GameFunctionWin> = enterWindow<GameFunctionWin>();

GameFunctionWin::GameFunctionWin() : Window("GameFunctionWin") {
    closeOnBackdrop();
    for (auto [button, window] :
         {std::pair("mSave", "GameSaveWin"), std::pair("mLoad", "SaveGameWin"),
          std::pair("mView", "ExchangeInfluenceWin"), std::pair("mHelp", "GameDescription"),
          std::pair("mSetting", "GameSetting2Win")})
        onClick(button, [this, window] {
            windows::open(window);
            close();
        });
    onClick("mExit", [this] {
        showConfirm("陛下，你将要退出征途，返回到开场画面？" + lostByLeaving(), gotoBeginning);
        close();
    });
    for (const char* button : {"mSave", "mLoad", "mView"}) setShown(button, !GlobalConstant::isTrainingMode);
}
