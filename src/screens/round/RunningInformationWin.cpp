#include "screens/round/RunningInformationWin.h"
#include "core/Member.h"
#include "kit/News.h"
#include "stage/Text.h"
#include "stage/Theme.h"
#include <algorithm>

using namespace stage;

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
    constexpr std::size_t most = 20; // a day
    std::vector<std::string> lines;
    for (auto& line : news)
        if (std::find(lines.begin(), lines.end(), line.content) == lines.end())
            lines.push_back(std::move(line.content));
    if (lines.size() > most) lines.erase(lines.begin(), lines.end() - most);
    Box& all = part<Box>("mLines");
    for (auto& line : lines) {
        auto& text = all.add<Placed<TextField>>("", Theme::current().text("plate"));
        text.multiline = false;
        text.fixedHeight = 44; // three fill the strip
        text.setMarkup(newsMarkup(line, ReadOn::Dark));
    }
    arrange();
    auto& window = part<ScrollArea>("mContent");
    window.scrollTo(window.furthest(), true);
}

void RunningInformationWin::leave() {
    enabled = false;
    tween({.seconds = 0.5, .goals = {{Motion::Alpha, 0}}, .ease = Ease::CircIn, .done = [this] { close(); }});
}
