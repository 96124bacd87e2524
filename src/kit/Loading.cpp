#include "kit/Loading.h"
#include "core/Waiting.h"
#include "stage/Stage.h"
#include <chrono>

using namespace stage;

static void fadeIn(DisplayObject& object) {
    object.alpha = 0;
    object.tween({.seconds = 0.2, .goals = {{Motion::Alpha, 1}}, .ease = Ease::CircIn});
}

LoadingMC::LoadingMC(const std::string& text) : Window("LoadingMC") {
    say(text);
    fadeIn(*this);
}

/// Long work may run in one piece: then nobody else draws what is said meanwhile.
static void drawNow(LoadingMC& box) {
    static auto last = std::chrono::steady_clock::now();
    auto now = std::chrono::steady_clock::now();
    if (now - last < std::chrono::milliseconds(100)) return;
    last = now;
    box.stopTweens();
    box.alpha = 1;
    box.arrange();
    if (Stage* stage = box.stage()) stage->draw();
}

void showWaiting() {
    Waiting::show = [](const std::string& text) {
        LoadingMC* box = findWindow<LoadingMC>();
        if (text.empty()) {
            for (; box; box = findWindow<LoadingMC>()) box->close(); // however many were opened
            return;
        }
        if (!LoadingMC::layer()) return;
        if (!box) box = &openWindow<LoadingMC>(text);
        box->say(text);
        drawNow(*box);
    };
}

void showTip(const std::string& text, double seconds) {
    Container* layer =
        GlobalConstant::ctrlContainer; // above the windows, and nothing that the back key would close
    Stage* stage = Stage::current();
    if (!layer || !stage) return;
    if (auto* before = layer->find("showTip")) before->remove();
    auto& tip = layer->add<Plate>(text, "hint");
    tip.name = "showTip";
    tip.enabled = false;
    double scale = stage->stageWidth() / canvasWidth;
    tip.setSize(measure(tip, canvasWidth));
    tip.setScale(scale);
    tip.moveTo((stage->stageWidth() - tip.size().x * scale) / 2,
               stage->stageHeight() - (tip.size().y + 50) * scale);
    fadeIn(tip);
    tip.after(seconds * 1000, [&tip] {
        tip.tween({.seconds = 0.2, .goals = {{Motion::Alpha, 0}}, .ease = Ease::CircIn, .done = [&tip] {
                       tip.remove();
                   }});
    });
}
