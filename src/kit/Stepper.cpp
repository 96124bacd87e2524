#include "kit/Stepper.h"
#include "stage/Theme.h"

using namespace stage;

Stepper::Stepper(const std::string& caption, const std::string& hint, bool arrows) : hint(hint) {
    const Theme& theme = Theme::current();
    flow = Flow::Row;
    valign = Place::Stretch;
    gap = theme.size("tight");
    if (arrows) addArrow("mLast", "‹", -1);
    Box& place = add<Box>();
    place.name = "mSelect";
    place.flow = Flow::Row;
    place.valign = Place::Middle;
    place.align = caption.empty() ? Place::Middle : Place::Auto;
    place.gap = theme.size("tight");
    place.padLeft = place.padRight = theme.size("gap");
    place.grow = 1;
    place.fixedHeight = 60;
    place.setSkin("input");
    if (!caption.empty()) {
        auto& title = place.add<Placed<TextField>>(caption, theme.text("caption"));
        title.grow = 1;
    }
    value = &place.add<Placed<TextField>>(hint, theme.text("text"));
    place.buttonMode = true;
    place.onClick([this] {
        if (Button::clickSound) Button::clickSound();
        if (choose) choose();
    });
    if (arrows) addArrow("mNext", "›", 1);
    set("");
}

void Stepper::addArrow(const std::string& name, const std::string& sign, int by) {
    Button& arrow = add<Button>(sign, "arrow");
    arrow.name = name;
    arrow.onClick([this, by] {
        if (step) step(by);
    });
}

void Stepper::set(const std::string& text) {
    value->setText(text.empty() ? hint : text);
    value->applyFormat({.color = Theme::current().color(text.empty() ? "soft" : "ink")});
}
