#include "kit/RankStrip.h"
#include "core/GlobalConstant.h"
#include "core/Text.h"
#include "core/WindowTable.h"
#include "data/Lookup.h"
#include "kit/Flags.h"
#include "model/army/Army.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include "stage/Movie.h"
#include "stage/Shape.h"
#include "stage/Theme.h"
#include <algorithm>
#include <cmath>

using namespace stage;

static std::string letterOf(const Influence* power) { return power ? power->FlagName : ""; }
RankEntry::RankEntry(const City& place, double value)
    : name(place.Name), letter(letterOf(place.getInfluence())), power(place.InfluenceID), value(value),
      place(place.CityID) {}
RankEntry::RankEntry(const Influence& power, double value)
    : name(power.InfluenceName), letter(power.FlagName), power(power.InfluenceID), value(value) {}
RankEntry::RankEntry(const Hero& hero, double value)
    : name(hero.getFullName()), letter(hero.FamilyName), power(hero.InfluenceID), value(value) {}
RankEntry::RankEntry(const Army& army, double value)
    : name(army.Name), letter(army.Leader() ? army.Leader()->FamilyName : ""), power(army.InfluenceID),
      value(value) {}
bool RankEntry::isOurs() const { return GlobalConstant::isPlayer(power); }

RankFlagItem::RankFlagItem(const RankEntry& entry, int rank, double ratio, double height) {
    const Theme& theme = Theme::current();
    const double middle = RankStrip::width / 2, foot = height - 108, // two lines stand below it
        top = foot - std::ceil(ratio * std::min(RankStrip::full, foot - 140));
    if (entry.isOurs()) setSkin("row.chosen");
    auto& drawing = add<Placed<Container>>();
    drawing.byHand = true, drawing.enabled = false;
    drawing.add<Shape>()
        .rect({0, 0, RankStrip::width, height}, {}) // so that it begins in the corner
        .rect({middle - 4, top, 8, foot - top}, {.fill = theme.color("edge")}, 2)
        .rect({middle - 34, foot, 68, 9}, {.fill = theme.color("soft")}, 3);
    if (entry.power || !entry.letter.empty())
        if (auto movie = loadMovie("asset/figures/flag.movie")) {
            auto& flag = static_cast<Container&>(drawing.adopt(std::move(movie)));
            flag.moveTo(middle, top + 6);
            dyeFlag(flag, getInfluence(entry.power), entry.letter, entry.letter.size() > 3 ? 24 : 34);
        }
    auto write = [&](const std::string& text, const char* style, double y) {
        TextFormat format = theme.text(style);
        format.align = Align::Center;
        auto& field = drawing.add<TextField>(text, format, RankStrip::width - 12);
        field.multiline = false, field.shrinkToFit = true;
        field.moveTo(6, y);
    };
    write(std::to_string(rank), "note", 4);
    write(entry.name, "caption", foot + 12);
    write(entry.text.empty() ? doNumber(entry.value) : entry.text, "heading", foot + 52);
    if (!entry.place || !entry.isOurs()) return;
    buttonMode = true;
    onClick([place = entry.place] {
        if (Button::clickSound) Button::clickSound();
        windows::open("CityDetailsWin", place);
    });
}

RankStrip::RankStrip() {
    horizontal = true;
    content().independent = true;
    content().flow = Flow::Stack;
}

void RankStrip::setEntries(std::vector<RankEntry> list) {
    all = std::move(list);
    scale = 1;
    for (auto& entry : all) scale = std::max(scale, std::trunc(entry.value));
    clearBars();
    setSize(size());
    scrollTo(0);
    moved();
}

int RankStrip::firstOfOurs() const {
    auto found = std::ranges::find_if(all, &RankEntry::isOurs);
    return found == all.end() ? -1 : int(found - all.begin());
}
void RankStrip::showEntry(int index) { scrollTo(width * (index + 0.5) - size().x / 2, true); }

void RankStrip::setSize(Point size) {
    if (size.y != mySize.y) clearBars(); // they are as high as it is
    contentHeight = std::max(1.0, width * double(all.size()));
    ScrollArea::setSize(size);
    moved();
}

void RankStrip::clearBars() {
    for (auto& [index, bar] : bars) bar->remove();
    bars.clear();
}

void RankStrip::moved() {
    const int from = int(std::max(0.0, position()) / width),
              to = std::min(int(all.size()), int(std::ceil((position() + size().x) / width)));
    for (auto bar = bars.begin(); bar != bars.end();)
        if (bar->first < from || bar->first >= to) bar->second->remove(), bar = bars.erase(bar);
        else ++bar;
    const double room = size().y - 30; // above the scroll bar
    if (size().x <= 0) return;
    for (int i = from; i < to; ++i) {
        if (bars.contains(i)) continue;
        auto& bar = content().add<RankFlagItem>(all[i], i + 1, std::max(0.0, all[i].value / scale), room);
        bars[i] = &bar;
        bar.independent = bar.byHand = true;
        bar.moveTo(i * width, 0);
        bar.setSize({width, room});
    }
}
