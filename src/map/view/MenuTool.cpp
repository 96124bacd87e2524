#include "map/view/MenuTool.h"
#include "core/GlobalConstant.h"
#include "core/WindowTable.h"
#include "kit/Alerts.h"

using namespace stage;

MenuTool::MenuTool() {
    bar = &buildLayout(*this, "MenuTool");
    static constexpr struct {
        const char *button, *window;
    } entries[] = {{"mOffical", "InfluenceOfficalWin"},
                   {"mMap", "InfluenceMapWin"},
                   {"mArmy", "ArmyMapWin"},
                   {"mInformation", "InformationStatisticsWin"},
                   {"mCity", "InfluenceCityWin"},
                   {"mFunction", "GameFunctionWin"}};
    auto free = [] { return !GlobalConstant::myActionStatus && !GlobalConstant::myArmyMoveStatus; };
    for (auto& entry : entries) {
        auto& button = part<Button>(*bar, entry.button);
        button.setOn(windows::exists(entry.window), "尚未开放");
        button.onClick([free, window = entry.window] {
            if (free()) windows::open(window);
        });
    }
    part(*bar, "mDeal").onClick([this, free] {
        if (free()) confirmAction();
    });
    part(*bar, "mShowButton").onClick([this, free] {
        if (free()) hideMenu();
    });
    part(*bar, "mHideButton").onClick([this, free] {
        if (free()) showMenu();
    });
    fold(true);
}

void MenuTool::fold(bool shown) {
    open = shown;
    part(*bar, "mShowMenuTool").visible = shown;
    part(*bar, "mHideMenuTool").visible = !shown;
    if (onFold) onFold(shown);
}
void MenuTool::showMenu() { fold(true); }
void MenuTool::hideMenu() { fold(false); }

void MenuTool::confirmAction() {
    showConfirm(
        "陛下，即将结束操作界面，是否执行？如果您觉得执行过程太长，可以在【功能设置】里关闭【执行动画】。",
        [self = Ref<MenuTool>(this)] {
            if (self && self->onExecute) self->onExecute();
        });
}
