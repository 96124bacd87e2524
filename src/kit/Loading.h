#pragma once
#include "kit/Window.h"

/// What the player sees while he must wait. Rules say `Waiting::say("保存中...42%")` and `Waiting::end()`
/// (core/Waiting.h); the one box that shows it is this. Nothing below can be tapped, and the back key waits
/// as well.
class LoadingMC : public Window {
  public:
    explicit LoadingMC(const std::string& text = "数据加载中");
    void say(const std::string& text) { setText("txtInfo", text); }
    bool mustBeAnswered() const override { return true; }
    static stage::Container* layer() { return GlobalConstant::infoContainer; }
};
void showWaiting(); ///< from now on; called once at the start

/// "执行中", while a round runs unseen.
class RunningTipsWin : public Window {
  public:
    RunningTipsWin() : Window("RunningTipsWin") {}
    bool mustBeAnswered() const override { return true; }
};

/// A line near the lower edge that goes by itself and takes no taps.
void showTip(const std::string& text, double seconds = 3);
