#include "stage/Skin.h"
#include "stage/Theme.h"
#include "stage/Widgets.h"
#include <cmath>

namespace stage {

Panel::Panel() {
    flow = Flow::Column;
    setSkin("panel");
}

void Panel::makeBand() {
    if (band) return;
    const Theme& theme = Theme::current();
    headroom = theme.size("band");
    band = &add<Box>();
    band->byHand = true;
    band->flow = Flow::Row;
    band->valign = Place::Middle;
    band->padLeft = band->padRight = theme.size("bandPad");
    band->setSkin("band");
    left = &band->add<Box>();
    heading = &band->add<Placed<TextField>>("", theme.text("title"));
    right = &band->add<Box>();
    left->minWidth = right->minWidth = theme.size("bandButton"); // equal sides keep the title in the middle
    right->align = Place::End;
    heading->grow = 1;
    heading->multiline = false;
    heading->shrinkToFit = true;
    heading->format.align = Align::Center;
}

void Panel::setTitle(const std::string& text) {
    makeBand();
    heading->setText(text);
}

TextField& Panel::title() {
    makeBand();
    return *heading;
}

void Panel::setSeal(const std::string& letter) {
    makeBand();
    left->clear();
    if (!letter.empty()) left->add<Plate>(letter, "seal").name = "mSeal";
}

Button& Panel::closeButton() {
    makeBand();
    if (close) return *close;
    close = &right->add<Button>("", "close");
    close->name = "btnClose";
    return *close;
}

void Panel::setSize(Point size) {
    Box::setSize(size);
    if (!band) return;
    band->moveTo(0, 0);
    band->setSize({size.x, headroom});
}

Plate::Plate(const std::string& text, const std::string& style) : field(&add<Placed<TextField>>(text)) {
    flow = Flow::Row;
    align = valign = Place::Middle;
    stretchX = stretchY = false;
    field->multiline = false;
    transparentToPointer = true;
    setStyle(style);
}

void Plate::setStyle(const std::string& style) {
    const Theme& theme = Theme::current();
    const Node& look = theme.style("plate", style);
    setSkin(look.get("skin", style));
    field->format = theme.text(look.get("text", "note"));
    padLeft = padRight = look.number("padX", 12), padTop = padBottom = look.number("padY", 4);
    minWidth = look.number("minWidth"), minHeight = look.number("minHeight");
}

Heading::Heading(const std::string& text) : field(&add<TextField>(text, Theme::current().text("heading"))) {
    stretchY = false;
    field->multiline = false;
}

Point Heading::naturalSize(double) const {
    Point text = field->text().empty() ? Point{} : field->textSize();
    return {text.x + 40, std::max(text.y, 12.0)};
}

void Heading::draw(Painter& painter) const {
    double from = field->text().empty() ? 0 : field->textSize().x + Theme::current().size("gap");
    Skin::named("rule").draw(painter, {from, std::round(mySize.y / 2) - 2, mySize.x - from, 4});
    Container::draw(painter);
}

} // namespace stage
