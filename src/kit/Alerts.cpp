#include "kit/Alerts.h"
#include "core/Constants.h"
#include "data/Lookup.h"
#include "kit/Music.h"
#include "kit/Portrait.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include <SDL2/SDL_keycode.h>

using namespace stage;

void showAlert(const std::string& text, const Hero* speaker, std::function<void()> then) {
    if (AlertWin::layer()) openWindow<AlertWin>(text, speaker, std::move(then));
}
void showAlert(const std::string& text, std::function<void()> then) {
    showAlert(text, nullptr, std::move(then));
}

void showConfirm(const std::string& text, std::function<void()> yes, std::function<void()> no,
                 const Hero* speaker, bool markup) {
    if (ConfirmWin::layer()) openWindow<ConfirmWin>(text, speaker, std::move(yes), std::move(no), markup);
}

void showPetition(const std::string& text, std::function<void()> yes, std::function<void()> no,
                  const Hero* speaker, const std::string& first, const std::string& second) {
    showConfirm(text, std::move(yes), std::move(no), speaker);
    auto* window = findWindow<ConfirmWin>();
    if (!window) return;
    window->rest(900);
    window->redden("");
    if (!first.empty() && !second.empty()) window->nameAnswers(first, second);
}

SpokenWin::SpokenWin(const std::string& layout, const std::string& text, const Hero* speaker, bool markup)
    : Window(layout) {
    if (!speaker)
        if (auto* power = getInfluence(GlobalConstant::InfluenceID)) speaker = power->Counsellor();
    std::string name = DEFAULT_MANAGER_NAME;
    if (speaker) {
        std::string office = speaker->getOffical();
        name = (office.empty() ? "" : office + " ") + speaker->getFullName();
    }
    auto& face = part<Portrait>("mRoleIcon");
    speaker ? face.show(speaker) : face.show(DEFAULT_MANAGER_ICON);
    setText("mRole", name);
    onClosed(closeGameVoice); // his voice ends with his words
    if (markup) setMarkup("txtContent", text);
    else setText("txtContent", text);
}

Point SpokenWin::panelPlace(Point panel, Point screen) const {
    return {(screen.x - panel.x) / 2, screen.y - panel.y - 100};
}

AlertWin::AlertWin(const std::string& text, const Hero* speaker, std::function<void()> then)
    : SpokenWin("AlertWin", text, speaker) {
    DisplayObject::onClick([this] {
        if (Button::clickSound) Button::clickSound();
        close();
    });
    if (then) onClosed(std::move(then));
}

ConfirmWin::ConfirmWin(const std::string& text, const Hero* speaker, std::function<void()> yes,
                       std::function<void()> no, bool markup)
    : SpokenWin("ConfirmWin", text, speaker, markup) {
    auto answer = [this](std::function<void()> then) {
        return [this, then = std::move(then)] {
            auto next = then; // this window and its handlers go first
            close();
            if (next) next();
        };
    };
    onClick("mConfirm", answer(std::move(yes)));
    onClick("mRefuse", answer(std::move(no)));
}

void ConfirmWin::nameAnswers(const std::string& first, const std::string& second) {
    setText("mConfirm", first), setText("mRefuse", second);
    isEitherOr = true;
}

void ConfirmWin::redden(std::string_view answer) {
    for (std::string_view name : {"mConfirm", "mRefuse"})
        part<Button>(name).setStyle(name == answer ? "primary" : "");
}

bool ConfirmWin::press(int key, bool held) {
    if (key == SDLK_TAB) {
        const bool yes = part<Button>("mConfirm").styleName() == "primary";
        if (!held && childrenEnabled) redden(yes ? "mRefuse" : "mConfirm");
        return true;
    }
    if (key != SDLK_ESCAPE) return SpokenWin::press(key, held);
    if (!held && childrenEnabled && !isEitherOr) clickPart("mRefuse");
    return true;
}
