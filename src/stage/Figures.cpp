/*
 * Draws and runs a switch, a slider, a bar, a captioned value and a text input, painted from named
 * skins at their current size. Setters called from code change the state without emitting
 * Event::Change here; a player's action changes it first and emits afterwards, so handlers find
 * the new value. The value row and the input are built from child text fields that setSize places,
 * so a change of size has to go through it.
 */
#include "stage/Skin.h"
#include "stage/Stage.h"
#include "stage/Theme.h"
#include "stage/Widgets.h"
#include <cmath>

namespace stage {

static void tellChange(DisplayObject& object) {
    EventInfo info{Event::Change, &object};
    object.emit(info);
}

Switch::Switch() {
    stretchX = stretchY = false;
    buttonMode = true;
    onClick([this] {
        set(!isOn);
        if (Button::clickSound) Button::clickSound();
        tellChange(*this);
    });
}

void Switch::set(bool on) { isOn = on; }

Point Switch::naturalSize(double) const { return {104, 56}; }

void Switch::draw(Painter& painter) const {
    // The knob is a square with 4 pixels of room around it: at the natural 104 by 56 it is 48 wide
    // and stands at x 4 when off and at x 52 when on.
    Skin::named(isOn ? "switch.on" : "switch").draw(painter, bounds());
    double size = mySize.y - 8;
    Skin::named("knob").draw(painter, {isOn ? mySize.x - size - 4 : 4, 4, size, size});
}

Slider::Slider() {
    stretchY = false;
    buttonMode = true;
    on(Event::Press, [this](EventInfo& info) {
        info.stop(); // a list below it stays where it is
        follow(info.local.x);
    });
    // Moves also arrive while the pointer merely hovers, so the value follows only while it is
    // down. A drag that leaves the slider still comes here, and follow() holds it at the ends.
    on(Event::Move, [this](EventInfo& info) {
        if (stage() && stage()->pointerIsDown()) follow(info.local.x);
    });
}

// Steps are counted from `from`, not from zero, and the clamp comes last. With 0 to 10 in steps of
// 4, 9 becomes 8, while 10 rounds to 12 and is clamped to 10, so the far end stays in reach.
// `from` may be the larger end.
void Slider::set(double newValue) {
    if (step > 0) newValue = from + std::round((newValue - from) / step) * step;
    value = std::clamp(newValue, std::min(from, to), std::max(from, to));
}

// The knob is as wide as the slider is high, and its middle goes under the pointer. At 360 by 52
// the way is 308, so x 180 gives (180 - 26) / 308, exactly half. The way is at least 1 to avoid
// dividing by zero.
void Slider::follow(double x) {
    double before = value, knob = mySize.y, way = std::max(1.0, mySize.x - knob);
    set(from + (to - from) * std::clamp((x - knob / 2) / way, 0.0, 1.0));
    // With steps, many moves end on the same value; those emit nothing.
    if (value != before) tellChange(*this);
}

Point Slider::naturalSize(double) const { return {360, 52}; }

void Slider::draw(Painter& painter) const {
    // The share also comes out right when `from` is above `to`, as both differences are then
    // negative. Equal ends would divide by zero, so they count as the start.
    double knob = mySize.y, part = to != from ? (value - from) / (to - from) : 0,
           at = (mySize.x - knob) * part;
    Rect track{knob / 2, std::round(mySize.y / 2) - 6, mySize.x - knob, 12};
    Skin::named("track").draw(painter, track);
    if (at > 8) Skin::named("bar.good").draw(painter, {track.x, track.y, at, track.height});
    Skin::named("knob").draw(painter, {at + 3, 3, knob - 6, knob - 6});
}

Bar::Bar() { stretchY = false; }

// Keeps the numbers as given; draw() limits the share, so a value above full shows as a full bar.
void Bar::set(double newValue, double newFull) { value = newValue, full = newFull; }

Point Bar::naturalSize(double) const { return {120, Theme::current().size("bar")}; }

void Bar::draw(Painter& painter) const {
    Skin::named("track").draw(painter, bounds());
    double part = full > 0 ? std::clamp(value / full, 0.0, 1.0) : 0;
    // A filling is never narrower than it is high. At 200 by 10, 1 of 100 would be 2 pixels wide
    // and is drawn 10 wide; zero draws none.
    if (part > 0)
        Skin::named("bar." + style).draw(painter, {0, 0, std::max(mySize.y, mySize.x * part), mySize.y});
}

ValueField::ValueField() {
    const Theme& theme = Theme::current();
    stretchY = false;
    caption = &add<TextField>("", theme.text("caption"));
    amount = &add<TextField>("", theme.text("value"));
    difference = &add<TextField>("", theme.text("change"));
    for (TextField* field : {caption, amount, difference}) field->multiline = false;
}

void ValueField::set(const std::string& text, const std::string& change, bool good) {
    amount->setText(text);
    difference->setText(change);
    difference->format.color = Theme::current().color(good ? "jade" : "seal");
    // The amount stands flush right, so new texts need new places even though the size is the
    // same.
    setSize(mySize);
}

void ValueField::setCaption(const std::string& text) { caption->setText(text); }

// The bar is made on the first call and kept; from then on draw() leaves out the dots. setSize
// places the new bar.
void ValueField::setBar(double value, double full, bool good) {
    if (!bar) bar = &add<Bar>();
    bar->style = good ? "good" : "bad";
    bar->set(value, full);
    setSize(mySize);
}

static double widthOf(const TextField& field) {
    return field.text().empty() ? 0 : std::ceil(field.textSize().x);
}

// The column for the change is as wide as the theme says or as its text needs, whichever is more,
// plus 12 pixels. With roomForChange it is kept even when empty, so amounts in rows of equal width
// line up. setSize and draw repeat this sum and must agree with it.
Point ValueField::naturalSize(double) const {
    const Theme& theme = Theme::current();
    double change = std::max(roomForChange ? theme.size("change") : 0, widthOf(*difference));
    double gap = theme.size("gap");
    return {widthOf(*caption) + gap + widthOf(*amount) + (change > 0 ? change + 12 : 0),
            theme.size("valueRow")};
}

void ValueField::setSize(Point size) {
    mySize = size;
    const Theme& theme = Theme::current();
    double change = std::max(roomForChange ? theme.size("change") : 0, widthOf(*difference));
    // `right` is where the amount ends. In a row 300 wide with a change of 60 it is 228: an amount
    // of 50 starts at 178, the change at 240. `line` leaves the bar's height free at the bottom
    // even without a bar.
    double right = size.x - (change > 0 ? change + 12 : 0), line = size.y - theme.size("bar") - 2;
    auto stand = [line](TextField& field, double x) {
        field.moveTo(x, std::round((line - field.textSize().y) / 2));
    };
    stand(*caption, 0);
    stand(*amount, right - widthOf(*amount));
    stand(*difference, right + 12);
    if (!bar) return;
    bar->moveTo(0, line);
    bar->setSize({right, theme.size("bar")});
}

void ValueField::draw(Painter& painter) const {
    if (!bar) {
        double change = std::max(roomForChange ? Theme::current().size("change") : 0, widthOf(*difference));
        Skin::named("dots").draw(painter, {0, mySize.y - 4, mySize.x - (change > 0 ? change + 12 : 0), 4});
    }
    Container::draw(painter);
}

Input::Input() {
    const Theme& theme = Theme::current();
    stretchY = false;
    hint = &add<TextField>("", theme.text("hint"));
    typed = &add<TextField>("", theme.text("input"));
    // The hint lies in the same place as the typed text, so it must let the pointer through.
    hint->transparentToPointer = true;
    typed->editable = true;
    typed->multiline = false;
    typed->on(Event::FocusIn, [this](EventInfo&) { hasFocus = true; });
    typed->on(Event::FocusOut, [this](EventInfo&) { hasFocus = false; });
    typed->on(Event::Change, [this](EventInfo&) {
        hint->visible = typed->text().empty();
        tellChange(*this);
    });
    // A press on the margin beside the text also puts the cursor into the field.
    on(Event::Press, [this](EventInfo& info) {
        info.stop();
        if (stage()) stage()->setFocus(typed);
    });
}

// The hint is switched here too, because the Change handler above answers to the player's typing.
void Input::setText(const std::string& text) {
    typed->setText(text);
    hint->visible = text.empty();
}

const std::string& Input::text() const { return typed->text(); }

void Input::setHint(const std::string& text) { hint->setText(text); }

Point Input::naturalSize(double) const { return {420, 76}; }

void Input::setSize(Point size) {
    mySize = size;
    double pad = 20;
    // Above 130 pixels the input becomes a page of several lines starting at the top. Below that
    // it is one line, centred by the taller of the two texts: 76 high with a text of 30 gives a
    // top of 23.
    bool page = size.y > 130;
    typed->multiline = hint->multiline = page;
    double line = std::max(typed->textSize().y, hint->textSize().y),
           top = page ? 14 : std::round((size.y - line) / 2);
    for (TextField* field : {typed, hint}) {
        field->moveTo(pad, top);
        field->boxWidth = size.x - 2 * pad;
        field->boxHeight = page ? size.y - 28 : 0;
    }
}

void Input::draw(Painter& painter) const {
    Skin::named(hasFocus ? "input.focus" : "input").draw(painter, bounds());
    Container::draw(painter);
}

} // namespace stage
