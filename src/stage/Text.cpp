#include "stage/Text.h"
#include "stage/Font.h"
#include "stage/Painter.h"
#include "stage/Stage.h"
#include "stage/TextLayout.h"
#include "stage/Utf8.h"
#include <SDL2/SDL.h>
#include <cmath>

namespace stage {

struct TextField::State {
    std::string source, plain;
    MarkedText marked;
    TextFormat applied; // over everything, until another text is set

    // Typing: places between letters. What is marked lies between the caret and the anchor.
    int caret = 0, anchor = 0;
    std::u32string composing;

    // The layout, and for what it was made
    struct Made {
        TextFormat format;
        double boxWidth, boxHeight;
        bool multiline, shrink, editable, password;
        friend bool operator==(const Made&, const Made&) = default;
    };
    std::optional<Made> made;
    TextLayout layout;
    double scroll = 0; // of a single line that is longer than its box

    // Letters are made for the size in which they appear. While that changes from picture to picture, the old
    // ones are stretched: a map that zooms would otherwise make every letter anew each time.
    double drawnScale = 0, rasterScale = 0;

    const TextLayout& laidOut(const TextField& field) {
        Made now{field.format,      field.boxWidth, field.boxHeight, field.multiline,
                 field.shrinkToFit, field.editable, field.password};
        if (made && *made == now) return layout;
        made = now;
        MarkedText shown = marked;
        if (field.password) std::fill(shown.letters.begin(), shown.letters.end(), U'●');
        if (!composing.empty()) {
            shown.letters.insert(std::size_t(caret), composing);
            std::uint16_t style = caret > 0 ? marked.styleOf[std::size_t(caret) - 1] : std::uint16_t(0);
            shown.styleOf.insert(shown.styleOf.begin() + caret, composing.size(), style);
        }
        if (!field.multiline) std::replace(shown.letters.begin(), shown.letters.end(), U'\n', U' ');
        double width = field.boxWidth, height = field.boxHeight;
        for (double zoom = 1;; zoom -= 0.05) {
            layout = layOut(shown, field.format, applied, field.multiline ? width : 0, width, zoom);
            bool fits =
                (width <= 0 || layout.width <= width + 0.5) && (height <= 0 || layout.height <= height + 0.5);
            if (fits || !field.shrinkToFit || zoom < 0.625) break;
        }
        return layout;
    }
    void set(MarkedText text, std::string from) {
        marked = std::move(text), source = std::move(from), plain = toUtf8(marked.letters);
        applied = {}, composing.clear();
        caret = anchor = int(marked.letters.size());
        made.reset();
    }
    int lineOf(int place) const {
        int line = 0;
        while (line + 1 < int(layout.lines.size()) && layout.lines[std::size_t(line) + 1].first <= place)
            ++line;
        return line;
    }
    Point at(int place) const { // the upper end of a caret
        auto& line = layout.lines[std::size_t(lineOf(place))];
        double x = 0;
        if (place > line.first) {
            auto& letter = layout.letters[std::size_t(place) - 1];
            x = letter.x + letter.advance;
        }
        return {line.x + x, line.top};
    }
};

TextField::TextField() : state(std::make_unique<State>()) {}
TextField::~TextField() = default;

TextField::TextField(const std::string& text, const TextFormat& format, double boxWidth) : TextField() {
    this->format = format, this->boxWidth = boxWidth;
    setText(text);
}

void TextField::setText(const std::string& plain) { state->set(plainText(fromUtf8(plain)), plain); }
void TextField::setMarkup(const std::string& markup) { state->set(parseMarkup(markup), markup); }
const std::string& TextField::text() const { return state->plain; }
const std::string& TextField::source() const { return state->source; }

void TextField::applyFormat(const TextFormat& changes) {
    overlay(state->applied, changes);
    state->made.reset();
}

Point TextField::textSize() const {
    auto& layout = state->laidOut(*this);
    return {layout.width, layout.height};
}

int TextField::lineCount() const { return int(state->laidOut(*this).lines.size()); }

std::vector<Rect> TextField::lines() const {
    std::vector<Rect> all;
    for (auto& line : state->laidOut(*this).lines)
        all.push_back({line.x, line.top, line.width, line.bottom - line.top});
    return all;
}

Rect TextField::bounds() const {
    if (boxWidth > 0 && boxHeight > 0) return {0, 0, boxWidth, boxHeight};
    auto& layout = state->laidOut(*this);
    return {0, 0, boxWidth > 0 ? boxWidth : layout.width, boxHeight > 0 ? boxHeight : layout.height};
}

void TextField::draw(Painter& painter) const {
    State& s = *state;
    auto& layout = s.laidOut(*this);
    double scale = painter.scale();
    if (painter.still || scale == s.drawnScale || scale < s.rasterScale * 0.6 || scale > s.rasterScale * 1.5)
        s.rasterScale = scale;
    s.drawnScale = scale;

    bool typing = editable && stage() && stage()->focus() == this;
    double shift = editable && !multiline && boxWidth > 0 ? -s.scroll : 0;
    int from = std::min(s.caret, s.anchor), to = std::max(s.caret, s.anchor);
    for (auto& line : layout.lines) {
        if (!painter.sees({line.x + shift, line.top, line.width + 1, line.bottom - line.top})) continue;
        if (typing && from != to && from < line.end && to > line.first) {
            double left = s.at(std::max(from, line.first)).x, right = line.x;
            if (int last = std::min(to, line.end); last > line.first)
                right +=
                    layout.letters[std::size_t(last) - 1].x + layout.letters[std::size_t(last) - 1].advance;
            painter.rect({left + shift, line.top, right - left, line.bottom - line.top}, 0x6f93a8, 0.4);
        }
        for (int i = line.first; i < line.end; ++i) {
            auto& letter = layout.letters[std::size_t(i)];
            if (!letter.face) continue;
            Point baseline{line.x + letter.x + shift, line.baseline};
            if (shift && (baseline.x < -letter.advance / 2 || baseline.x + letter.advance / 2 > boxWidth))
                continue;
            painter.glyph(*letter.face, letter.glyph, letter.size, baseline, letter.color, 1, s.rasterScale);
        }
    }
    if (!typing) return;
    int composed = int(s.composing.size());
    Point caret = s.at(s.caret + composed) + Point{shift, 0};
    auto& line = layout.lines[std::size_t(s.lineOf(s.caret + composed))];
    Color color = s.applied.color.value_or(format.color.value_or(0));
    double hair = std::max(1 / scale, (line.bottom - line.top) / 20);
    if (composed) {
        double left = s.at(s.caret).x + shift;
        painter.rect({left, line.baseline + 3 * hair, caret.x - left, hair}, color);
    }
    if (std::fmod(Clock::main().now(), 1000) < 600)
        painter.rect({caret.x, line.top, hair, line.bottom - line.top}, color);
}

// Typing

static bool isAllowed(const std::u32string& set, char32_t letter) {
    for (std::size_t i = 0; i < set.size(); ++i) {
        bool range = i + 2 < set.size() && set[i + 1] == '-';
        if (range ? letter >= set[i] && letter <= set[i + 2] : letter == set[i]) return true;
        if (range) i += 2;
    }
    return set.empty();
}

/// After the letters or the caret changed.
void TextField::changed() {
    State& s = *state;
    s.made.reset();
    auto& layout = s.laidOut(*this);
    if (multiline || boxWidth <= 0) return;
    double caret = s.at(s.caret + int(s.composing.size())).x;
    s.scroll = std::clamp(s.scroll, std::max(0.0, caret - boxWidth + 2), std::max(0.0, caret - 2));
    s.scroll = std::clamp(s.scroll, 0.0, std::max(0.0, layout.width - boxWidth + 2));
}

void TextField::select(int from, int to) {
    int count = int(state->marked.letters.size());
    state->anchor = std::clamp(from, 0, count), state->caret = std::clamp(to, 0, count);
    changed();
}

void TextField::type(const std::string& utf8) {
    State& s = *state;
    s.composing.clear();
    std::u32string set = fromUtf8(allowed), fresh;
    int from = std::min(s.caret, s.anchor), to = std::max(s.caret, s.anchor);
    int rest = int(s.marked.letters.size()) - (to - from);
    for (char32_t c : fromUtf8(utf8)) {
        if (maxChars > 0 && rest + int(fresh.size()) >= maxChars) break;
        bool printable = (c >= 32 && c != 127) || (c == '\n' && multiline);
        if (printable && isAllowed(set, c)) fresh += c;
    }
    if (fresh.empty() && !utf8.empty()) return changed();
    std::u32string letters = s.marked.letters;
    letters.replace(std::size_t(from), std::size_t(to - from), fresh);
    TextFormat applied = s.applied;
    std::string text = toUtf8(letters);
    s.set(plainText(std::move(letters)), text);
    s.applied = applied; // what is typed looks like the rest
    s.caret = s.anchor = from + int(fresh.size());
    changed();
    EventInfo info{Event::Change, this};
    emit(info);
}

void TextField::compose(const std::string& utf8) {
    if (utf8.empty() && state->composing.empty()) return;
    state->composing = fromUtf8(utf8);
    changed();
}

void TextField::pressAt(Point local, bool select) {
    State& s = *state;
    auto& layout = s.laidOut(*this);
    if (!multiline) local.x += s.scroll;
    std::size_t row = 0;
    while (row + 1 < layout.lines.size() && local.y >= layout.lines[row].bottom) ++row;
    auto& line = layout.lines[row];
    int place = line.first, end = line.end;
    if (row + 1 < layout.lines.size()) --end; // the caret stands before what breaks the line
    while (place < end) {
        auto& letter = layout.letters[std::size_t(place)];
        if (local.x < line.x + letter.x + letter.advance / 2) break;
        ++place;
    }
    s.caret = std::min(place, int(s.marked.letters.size()));
    if (!select) s.anchor = s.caret;
    changed();
}

bool TextField::edit(const EventInfo& info) {
    State& s = *state;
    if (!s.composing.empty()) return info.key != SDLK_ESCAPE; // the input method takes the keys
    int count = int(s.marked.letters.size()), from = std::min(s.caret, s.anchor),
        to = std::max(s.caret, s.anchor);
    auto go = [&](int place) {
        s.caret = std::clamp(place, 0, count);
        if (!info.shift) s.anchor = s.caret;
        changed();
        return true;
    };
    auto cut = [&](int first, int last) {
        s.anchor = std::clamp(first, 0, count), s.caret = std::clamp(last, 0, count);
        if (s.anchor != s.caret) type("");
        return true;
    };
    auto sideways = [&](int lines) {
        s.laidOut(*this);
        Point p = s.at(s.caret);
        auto& line = s.layout.lines[std::size_t(s.lineOf(s.caret))];
        pressAt({p.x, lines < 0 ? line.top - 1 : line.bottom + 1}, info.shift);
        return true;
    };
    if (info.control) {
        switch (info.key) {
        case SDLK_a: select(0, count); break;
        case SDLK_x:
        case SDLK_c:
            if (from != to && !password)
                SDL_SetClipboardText(
                    toUtf8(s.marked.letters.substr(std::size_t(from), std::size_t(to - from))).c_str());
            if (info.key == SDLK_x && !password) cut(from, to);
            break;
        case SDLK_v: {
            char* text = SDL_GetClipboardText();
            if (text && *text) type(text);
            SDL_free(text);
            break;
        }
        default: return false;
        }
        return true;
    }
    switch (info.key) {
    case SDLK_LEFT: return go(from != to && !info.shift ? from : s.caret - 1);
    case SDLK_RIGHT: return go(from != to && !info.shift ? to : s.caret + 1);
    case SDLK_UP: return multiline && sideways(-1);
    case SDLK_DOWN: return multiline && sideways(1);
    case SDLK_HOME: return go(0);
    case SDLK_END: return go(count);
    case SDLK_BACKSPACE: return from != to ? cut(from, to) : cut(s.caret - 1, s.caret);
    case SDLK_DELETE: return from != to ? cut(from, to) : cut(s.caret, s.caret + 1);
    case SDLK_RETURN:
    case SDLK_KP_ENTER:
        if (!multiline) return false; // whoever owns the field takes it as "done"
        type("\n");
        return true;
    }
    return info.key >= 32 && info.key < 127; // it arrives once more as typed text, and is no shortcut now
}

} // namespace stage
