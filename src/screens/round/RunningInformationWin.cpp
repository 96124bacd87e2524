#include "screens/round/RunningInformationWin.h"
#include "core/Member.h"
#include "kit/News.h"
#include "stage/Text.h"
#include <algorithm>

using namespace stage;

static const char* const rows[] = {"mLine1", "mLine2", "mLine3"};

RunningInformationWin::RunningInformationWin() : Window("RunningInformationWin") {
    setSkin(""); // the land stays as bright as it is
    fit = 1;
    setShown("mContent", settings().DoRunning > 0);
    setText("mInformationDays", "整军");
    alpha = 0;
    tween({.seconds = 0.5, .goals = {{Motion::Alpha, 1}}, .ease = Ease::CircIn});
}

Point RunningInformationWin::panelPlace(Point panel, Point screen) const {
    return {(screen.x - panel.x) / 2, screen.y - panel.y};
}

void RunningInformationWin::setDays(int day) {
    static const char* const names[] = {"第一日", "第二日", "第三日", "第四日", "第五日",
                                        "第六日", "第七日", "第八日", "第九日", "第十日"};
    setText("mInformationDays", day >= 1 && day <= 10 ? names[day - 1] : "");
    part<Bar>("mDays").set(day, 10);
}

void RunningInformationWin::addInformation(std::vector<Information> news) {
    std::stable_partition(news.begin(), news.end(), [](const Information& line) {
        return !GlobalConstant::isPlayer(line.power) && !GlobalConstant::isPlayer(line.otherPower);
    });
    for (auto& line : news) {
        if (std::find(lines.begin(), lines.end(), line.content) != lines.end()) continue;
        lines.push_back(std::move(line.content));
        if (lines.size() > std::size(rows)) lines.pop_front();
    }
    for (std::size_t i = 0; i < std::size(rows); ++i)
        setMarkup(rows[i], i < lines.size() ? newsMarkup(lines[i], ReadOn::Dark) : "");
}

void RunningInformationWin::leave() {
    enabled = false;
    tween({.seconds = 0.5, .goals = {{Motion::Alpha, 0}}, .ease = Ease::CircIn, .done = [this] { close(); }});
}
