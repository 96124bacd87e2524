#include "kit/DateTimeTool.h"
#include "core/Constants.h"
#include "core/GlobalConstant.h"
#include "core/Screen.h"
#include "data/StoryInfo.h"
#include "stage/Stage.h"

using namespace stage;

DateTimeTool::DateTimeTool() {
    layout = &buildLayout(*this, "DateTimeTool");
    updateDateTimeTool();
    alpha = 0;
    tween({.seconds = 0.2, .goals = {{Motion::Alpha, 1}}, .ease = Ease::CircIn});
    onClick([] {
        bool desktop = GlobalConstant::myOS == OS_MAC || GlobalConstant::myOS == OS_WINDOWS;
        Stage* stage = Stage::current();
        if (desktop && GlobalConstant::WindowMode == 0 && !stage->fullScreen()) stage->setFullScreen(true);
    });
}

void DateTimeTool::updateDateTimeTool() {
    if (const StoryInfo* game = GlobalConstant::dataStoryInfo) {
        static const char* seasons[] = {"春", "夏", "秋", "冬"};
        part<Plate>(*layout, "mSeason").text().setText(seasons[game->season() - 1]);
        part<TextField>(*layout, "txtMonth")
            .setText(std::string(ARR_MONTH[game->nGameMonth]) + ARR_MONTH_PART[game->nGameRound]);
        part<TextField>(*layout, "txtYear")
            .setText((game->nGameYear < 0 ? "前" : "") + std::to_string(std::abs(game->nGameYear)) + "年");
    }
    setAction(false);
}

void DateTimeTool::setAction(bool running) {
    auto& mark = part<TextField>(*layout, "mDateTimeAction");
    cancel(std::exchange(steps, 0));
    mark.setText(running ? "●○○" : "");
    if (running)
        steps = every(300, [&mark, step = 0]() mutable {
            static const char* pictures[] = {"●○○", "○●○", "○○●"};
            mark.setText(pictures[++step % 3]);
        });
}
