#include "kit/Stepper.h"
#include "stage/Theme.h"

using namespace stage;

Stepper::Stepper(const std::string& title, const std::string& hint, bool arrows) : hint(hint) {
    const Theme& theme = Theme::current();
    flow = Flow::Row;
    valign = Place::Stretch;
    gap = theme.size("tight");
    if (arrows) addArrow("mLast", "‹", -1);
    Box& place = add<Box>();
    place.name = "mSelect";
    place.flow = Flow::Row;
    place.valign = Place::Middle;
    place.gap = theme.size("tight");
    place.padLeft = place.padRight = theme.size("gap");
    place.grow = 1;
    place.fixedHeight = 60;
    place.setSkin("input");
    caption = &place.add<Placed<TextField>>(title, theme.text("caption"));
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
    const bool none = text.empty();
    value->setText(none ? hint : text);
    value->applyFormat({.color = Theme::current().color(none ? "soft" : "ink")});
    // Alone in its box a text stands in the middle.
    caption->visible = !caption->text().empty() && !(none && !hint.empty());
    dynamic_cast<Box&>(*value->parent()).align = caption->visible ? Place::Auto : Place::Middle;
    caption->grow = caption->visible;
}
