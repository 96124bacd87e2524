#include "kit/Help.h"
#include "stage/Files.h"
#include "stage/Picture.h"
#include "stage/Theme.h"

using namespace stage;

template <>
const bool entered<CityActionDescriptionWin> = enterWindow<CityActionDescriptionWin, std::string>({}, [] {
    return &openWindow<CityActionDescriptionWin>("GameSettingWin");
});

void showHelp(const std::string& page) { openWindow<CityActionDescriptionWin>(page); }

static void addText(Box& into, const std::string& text, const char* style) {
    into.add<Placed<TextField>>(text, Theme::current().text(style)).stretchX = true;
}

/// One line of a page: "# heading", "- point", "![](picture)", or a paragraph.
static void addLine(Box& into, const std::string& line) {
    if (line.starts_with("## ")) {
        into.add<Heading>(line.substr(3));
    } else if (line.starts_with("- ")) {
        Box& point = into.add<Box>();
        point.flow = Box::Flow::Row;
        point.gap = Theme::current().size("gap");
        point.valign = Box::Place::Start;
        addText(point, "·", "text");
        addText(point, line.substr(2), "text");
    } else if (line.starts_with("![")) {
        std::size_t from = line.find('(') + 1;
        auto& picture = into.add<Placed<Picture>>();
        picture.ownAlign = Box::Place::Middle;
        picture.load(line.substr(from, line.rfind(')') - from));
    } else {
        addText(into, line, "text");
    }
}

CityActionDescriptionWin::CityActionDescriptionWin(const std::string& page) : Window("CityActionDescriptionWin") {
    auto text = files::readText(files::programFile("help/" + page + ".md"));
    Box& content = part<ScrollArea>("mContent").content();
    if (!text) text = "这一页还没有写好。";
    for (std::size_t from = 0; from < text->size();) {
        std::size_t to = std::min(text->find('\n', from), text->size());
        std::string line = text->substr(from, to - from);
        from = to + 1;
        if (line.starts_with("# ")) setText("mPanel", line.substr(2));
        else if (!line.empty()) addLine(content, line);
    }
}
