#include "map/view/MenuTool.h"
#include "core/GlobalConstant.h"
#include "core/Member.h"
#include "core/Text.h"
#include "core/WindowTable.h"
#include "kit/Alerts.h"
#include "data/Lookup.h"
#include "model/influence/Granary.h"
#include "model/influence/Influence.h"

using namespace stage;

/// Asks whether the ten days shall begin, with the answer under the hand that has just tapped "执行".
struct ExecuteWin : ConfirmWin {
    using ConfirmWin::ConfirmWin;
    Point panelPlace(Point panel, Point screen) const override {
        return underHand("mConfirm", panel, screen);
    }
};

MenuTool::MenuTool() {
    bar = &buildLayout(*this, "MenuTool");
    menu = &part<Box>(*bar, "mShowMenuTool"), tab = &part<Box>(*bar, "mHideMenuTool");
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
            if (free()) windows::openOverview(window);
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
}

void MenuTool::onAdded() {
    setPosition();
    menu->x = -menu->size().x;
    alpha = 0;
    tween({.seconds = 0.2, .goals = {{Motion::Alpha, 1}}, .ease = Ease::CircIn, .done = [this] {
               hideMenu();
           }});
}

void MenuTool::setPosition() {
    setSize({});
    moveTo(canvasWidth, canvasHeight() - menu->size().y - 20);
}

/// One half slips behind the edge, then the other comes out.
void MenuTool::change(Box& away, Box& out) {
    away.stopTweens(), out.stopTweens();
    away.tween({.seconds = 0.2,
                .goals = {{Motion::X, 0}, {Motion::Alpha, 0}},
                .ease = Ease::CircIn,
                .done = [this, &away, &out] {
                    away.visible = false, out.visible = true;
                    setSize({}); // what was not visible has no size
                    out.tween({.seconds = 0.2,
                               .goals = {{Motion::X, -out.size().x}, {Motion::Alpha, 1}},
                               .ease = Ease::CircIn});
                }});
}
void MenuTool::showMenu() {
    change(*tab, *menu);
    folded = false;
    if (onFold) onFold(true);
}
void MenuTool::hideMenu() {
    change(*menu, *tab);
    folded = true;
    if (onFold) onFold(false);
}

void MenuTool::confirmAction() {
    const Influence* power = getInfluence(GlobalConstant::InfluenceID);
    const int hungry = power ? menWithoutFood(*power) : 0;
    openWindow<ExecuteWin>(
        std::string("陛下，即将结束操作界面，是否执行？") +
            (hungry > 0 ? "军粮撑不过这十天，约有" + doNumber(hungry) + "名将士将解甲归田！可先买入军粮。"
                        : "") +
            (settings().DoRunning > 0 ? "如果您觉得执行过程太长，可以在【功能设置】里关闭【执行动画】。"
                                      : ""),
        nullptr,
        [self = Ref<MenuTool>(this)] {
            if (!self) return;
            self->hideMenu();
            if (self->onExecute) self->onExecute();
        },
        nullptr, false);
}
