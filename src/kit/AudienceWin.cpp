#include "kit/AudienceWin.h"
#include "kit/Portrait.h"
#include "model/hero/Hero.h"

using namespace stage;

AudienceWin::AudienceWin(const std::string& title, const Hero& guest, const Hero& host)
    : Window("AudienceWin"), guest(guest.getFullName()), host(host.getFullName()) {
    setText("mPanel", title);
    part<Portrait>("mGuest").show(&guest), part<Portrait>("mHost").show(&host);
    setText("txtGuest", this->guest), setText("txtHost", this->host);
    setText("txtNext", "请选择要提的事，每次觐见只能提一件。");
    setNote("");
    onClick("mLeave", [this] { back(); });
    on(Event::Click, [this](EventInfo&) { next(); });
}

/// Nobody is kept at a court where he has nothing to say.
void AudienceWin::back() {
    if (step == Waiting) takeLeave();
}

void AudienceWin::refresh() {
    if (step != Waiting) return;
    const auto all = matters();
    Box& row = part<Box>("mMatters");
    for (int i = int(buttons.size()); i < int(all.size()); ++i) {
        auto& button = row.add<Button>(all[i].caption);
        button.onClick([this, i] {
            if (step == Waiting) chosen(i);
        });
        buttons.push_back(&button);
    }
    for (std::size_t i = 0; i < all.size(); ++i) buttons[i]->setOn(all[i].refusal.empty(), all[i].refusal);
}

/// The click that brings a matter forward is no answer to it yet.
void AudienceWin::bring(int matter) {
    if (step != Waiting) return;
    for (Button* button : buttons) button->setOn(false), button->setChosen(button == buttons[matter]);
    setShown("mLeave", false);
    said = guest + "：\n" + plead(matter);
    setText("txtWords", said);
    setText("txtNext", "轻触继续");
    after(1, [this] { step = Pleading; });
}

void AudienceWin::speakFor(const std::string& name, const std::string& face) {
    host = name;
    part<Portrait>("mHost").show(face);
    setText("txtHost", name);
}
void AudienceWin::setNote(const std::string& text) {
    setText("txtNote", text);
    setShown("txtNote", !text.empty());
}

void AudienceWin::next() {
    if (step == Pleading) {
        step = Answered;
        const std::string answer = reply(); // first: it may say who speaks
        said += "\n\n" + host + "：\n" + answer;
        setText("txtWords", said);
    } else if (step == Answered) {
        step = Over;
        conclude();
    }
}
