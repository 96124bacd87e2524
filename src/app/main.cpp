#include "stage/Stage.h"
#include "stage/Theme.h"
#include "stage/Widgets.h"

using namespace stage;

/// Shows every part of the kit until the title screen takes its place. With a file name it draws it there and ends:
/// game gallery.png 1920 1080
int main(int count, char** arguments) {
    bool toFile = count > 1;
    int width = count > 3 ? std::atoi(arguments[2]) : 1280, height = count > 3 ? std::atoi(arguments[3]) : 720;
    Stage stage(toFile ? Stage::Output::Offscreen : Stage::Output::Window, width, height, "山河");
    stage.background = 0x8d8566;
    Container& screen = stage.add<Container>();
    auto& panel = dynamic_cast<Panel&>(buildLayout(screen, "gallery"));
    auto fit = [&] {
        screen.setScale(stage.stageWidth() / canvasWidth);
        panel.arrange();
        panel.moveTo((canvasWidth - panel.size().x) / 2, (canvasHeight() - panel.size().y) / 2);
    };
    stage.on(Event::Resize, [&](EventInfo&) { fit(); });
    auto& list = part<ListView>(panel, "mList");
    list.makeRow = [](Box& row, int index) {
        row.flow = Box::Flow::Row;
        row.valign = Box::Place::Middle;
        row.add<TextField>("第" + std::to_string(index + 1) + "行", Theme::current().text("text"));
    };
    list.rowClicked = [&list](int index) { list.setChosen(index); };
    list.setCount(10000);
    list.setChosen(1);
    panel.closeButton().onClick([&] { stage.quit(); });
    part(panel, "btnBack").onClick([&] { stage.quit(); });
    stage.on(Event::Back, [&](EventInfo&) { stage.quit(); });
    fit();
    if (!toFile) {
        stage.run();
        return 0;
    }
    stage.tick(100);
    return stage.capture()->savePng(arguments[1]) ? 0 : 1;
}
