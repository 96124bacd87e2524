#include "core/Screen.h"
#include "core/Constants.h"
#include "core/GlobalConstant.h"
#include "core/Numbers.h"
#include "stage/Font.h"
#include "stage/Services.h"
#include "stage/Stage.h"
#include "stage/Text.h"
#include "stage/Theme.h"

using namespace stage;
using G = GlobalConstant;

static void measureStage() {
    G::myStageWidth = G::myStage->stageWidth(), G::myStageHeight = G::myStage->stageHeight();
    G::myScale = double(G::myStageWidth) / MAIN_WIDTH;
}

void openScreen(Stage& stage) {
    // The player's choices are kept under these names, whatever stands behind them.
    registerFont(LIBIAN_SIMPLIFIED, "fonts/LXGWWenKai-Regular.ttf", "fonts/LXGWWenKai-Bold.ttf");
    registerFont(LIBIAN_TRADITIONAL, "fonts/NotoSerifCJK-Regular.ttc", "fonts/NotoSerifCJK-Bold.ttc");
    registerForms(LIBIAN_TRADITIONAL, "text/traditional.txt");
    registerFont(HEI_SIMPLIFIED, "fonts/NotoSansCJK-Regular.ttc", "fonts/NotoSansCJK-Bold.ttc");
    G::myStage = &stage;
    stage.frameRate = FRAMES_OPERATION;
    measureStage();
    stage.on(Event::Resize,
             [](EventInfo&) { measureStage(); }); // the stage hears it first, all others know the size
    G::mainContainer = &stage.add<Container>();
    for (Container** layer :
         {&G::objContainer, &G::openningContainer, &G::winContainer, &G::ctrlContainer, &G::infoContainer})
        *layer = &G::mainContainer->add<Container>();
}

static void useFont(Container& all, const std::string& font) {
    for (auto& child : all.children()) {
        if (auto* text = dynamic_cast<TextField*>(child.get())) text->format.font = font;
        if (auto* inner = dynamic_cast<Container*>(child.get())) useFont(*inner, font);
    }
}
void useFont(const std::string& font) {
    Theme::current().setFont(font);
    useFont(*G::mainContainer, font);
}

void closeScreen() {
    if (G::mainContainer) G::mainContainer->remove();
    for (Container** layer : {&G::mainContainer, &G::objContainer, &G::openningContainer, &G::winContainer,
                              &G::ctrlContainer, &G::infoContainer})
        *layer = nullptr;
    G::myStage = nullptr;
}

static bool onPhone() { return G::myOS == OS_IOS || G::myOS == OS_ANDROID; }

void setFullScreen() {
    G::myStage->setFullScreen(true);
    if (onPhone()) {
        Point area = platform::visibleArea();
        G::myStage->resize(cut(std::max(area.x, area.y)), cut(std::min(area.x, area.y)));
    }
    G::WindowMode = 0;
}

/// The shorter side of the screen gives the measure, so that the window fits it either way.
static void setWindow(double mode, double share, int across, int down) {
    G::WindowMode = mode;
    G::myStage->setFullScreen(false);
    if (onPhone()) return;
    Point screen = platform::screenResolution();
    int width = cut(screen.x * share), height = cut(width * double(down) / across);
    if (screen.y < screen.x) {
        height = cut(screen.y * share);
        width = cut(height * double(across) / down);
    }
    G::myStage->resize(width, height);
}

void setBigWindow() { setWindow(1, 0.8, 16, 9); }
void setSmallWindow() { setWindow(2, 0.5, 4, 3); }

void setMobileWindow(double ratio) {
    G::WindowMode = ratio;
    G::myStage->setFullScreen(true);
    Point screen = platform::screenResolution();
    int height = cut(std::min(screen.x, screen.y));
    G::myStage->resize(cut(height * ratio), height);
}

void setScreenMode(double mode) {
    if (onPhone() && mode != 0) setMobileWindow(std::clamp(mode, 0.5, 3.0));
    else if (mode == 1) setBigWindow();
    else if (mode == 2) setSmallWindow();
    else setFullScreen();
}

void fixWindow(DisplayObject* object, double share) {
    if (!object || G::myScale <= 0) return;
    double width = object->width(), height = object->height();
    double roomX = G::myStageWidth / G::myScale, roomY = G::myStageHeight / G::myScale;
    if (width <= roomX && height <= roomY) return;
    double scale = std::min(cut(roomX * share) / width, cut(roomY * share) / height);
    object->setWidth(width * scale);
    object->setHeight(height * scale);
}

ImagePtr getZoomDraw(DisplayObject& object, int width, int height, bool fit) {
    Rect own = object.bounds();
    if (own.empty() || width <= 0 || height <= 0 || !Stage::current()) return nullptr;
    double across = width / own.width, down = height / own.height,
           scale = fit ? std::min(across, down) : std::max(across, down);
    Matrix place{scale,
                 0,
                 0,
                 scale,
                 (width - own.width * scale) / 2 - own.x * scale,
                 (height - own.height * scale) / 2 - own.y * scale};
    return Stage::current()->capture(object, width, height, place);
}

ImagePtr makeQRCode(const std::string& text, int size) {
    auto modules = qrModules(text);
    int count = int(modules.size()), each = count > 0 ? size / count : 0;
    if (each <= 0) return nullptr;
    auto picture = std::make_shared<Image>(each * count, each * count, 0xffffffff);
    for (int y = 0; y < each * count; ++y)
        for (int x = 0; x < each * count; ++x)
            if (modules[y / each][x / each]) picture->setPixel(x, y, 0xff000000);
    return picture;
}
