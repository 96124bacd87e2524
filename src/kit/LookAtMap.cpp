#include "kit/LookAtMap.h"
#include "kit/Window.h"

namespace {

class LookAtMapWin : public Window {
  public:
    LookAtMapWin() : Window("LookAtMapWin") {
        setSkin("");
        GlobalConstant::winContainer->visible = false;
        onClosed([] {
            if (GlobalConstant::winContainer) GlobalConstant::winContainer->visible = true;
        });
        DisplayObject::onClick([this] { close(); });
    }
    static stage::Container* layer() { return GlobalConstant::infoContainer; }

  protected:
    stage::Point panelPlace(stage::Point panel, stage::Point screen) const override {
        return {(screen.x - panel.x) / 2, screen.y - panel.y - 50};
    }
};

} // namespace

void lookAtMap() {
    if (GlobalConstant::myGameMap) openWindow<LookAtMapWin>();
}
