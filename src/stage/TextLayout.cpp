#include "stage/TextLayout.h"
#include "stage/Font.h"
#include "stage/Utf8.h"
#include <charconv>
#include <cstring>

namespace stage {

std::string escapeMarkup(std::string_view text) {
    std::string escaped;
    for (char c : text) switch (c) {
        case '&': escaped += "&amp;"; break;
        case '<': escaped += "&lt;"; break;
        case '>': escaped += "&gt;"; break;
        case '"': escaped += "&quot;"; break;
        case '\'': escaped += "&apos;"; break;
        default: escaped += c;
        }
    return escaped;
}

void overlay(TextFormat& under, const TextFormat& over) {
    if (over.font) under.font = over.font;
    if (over.color) under.color = over.color;
    if (over.size) under.size = over.size;
    if (over.bold) under.bold = over.bold;
    if (over.align) under.align = over.align;
    if (over.lineGap) under.lineGap = over.lineGap;
    if (over.letterGap) under.letterGap = over.letterGap;
}

// Markup

static std::string attribute(std::string_view tag, std::string_view name) {
    for (std::size_t at = tag.find(name); at != tag.npos; at = tag.find(name, at + 1)) {
        std::size_t i = at + name.size();
        if (at == 0 || tag[at - 1] != ' ') continue;
        while (i < tag.size() && tag[i] == ' ') ++i;
        if (i >= tag.size() || tag[i] != '=') continue;
        i = tag.find_first_not_of(' ', i + 1);
        if (i == tag.npos) break;
        char quote = tag[i] == '"' || tag[i] == '\'' ? tag[i++] : ' ';
        return std::string(tag.substr(i, tag.find(quote, i) - i));
    }
    return "";
}

static std::optional<Color> colorOf(std::string text) {
    std::size_t digits = text.starts_with('#') ? 1 : text.starts_with("0x") || text.starts_with("0X") ? 2 : 0;
    Color color = 0;
    auto [end, error] = std::from_chars(text.data() + digits, text.data() + text.size(), color, 16);
    if (!digits || error != std::errc() || end != text.data() + text.size()) return {};
    return color & 0xffffff;
}

static std::string_view entity(std::string_view from, char32_t& letter) {
    std::size_t end = from.substr(0, 12).find(';');
    if (end == from.npos) return {};
    std::string_view name = from.substr(1, end - 1);
    static const std::pair<std::string_view, char32_t> known[] = {
        {"lt", '<'}, {"gt", '>'}, {"amp", '&'}, {"quot", '"'}, {"apos", '\''}, {"nbsp", 0xa0}};
    for (auto& [word, meaning] : known)
        if (word == name) return letter = meaning, from.substr(0, end + 1);
    if (!name.starts_with('#')) return {};
    bool hexadecimal = name.starts_with("#x");
    unsigned value = 0;
    const char* digits = name.data() + (hexadecimal ? 2 : 1);
    auto [stop, error] = std::from_chars(digits, name.data() + name.size(), value, hexadecimal ? 16 : 10);
    if (error != std::errc() || stop != name.data() + name.size() || value < 32 || value > 0x10ffff)
        return {};
    return letter = value, from.substr(0, end + 1);
}

MarkedText parseMarkup(std::string_view markup) {
    MarkedText text;
    std::vector<std::uint16_t> open{0}; // the styles around the present letter
    std::vector<std::string> tags;
    auto add = [&](std::u32string_view letters) {
        text.letters += letters;
        text.styleOf.resize(text.letters.size(), open.back());
    };
    for (std::size_t i = 0; i < markup.size();) {
        if (markup[i] == '&') {
            char32_t letter = '&';
            std::string_view taken = entity(markup.substr(i), letter);
            add({&letter, 1});
            i += std::max<std::size_t>(taken.size(), 1);
            continue;
        }
        if (markup[i] == '<') {
            std::size_t end = markup.find('>', i);
            std::string tag(markup.substr(i + 1, end == markup.npos ? 0 : end - i - 1));
            std::string word = tag.substr(0, tag.find_first_of(" /", tag.starts_with('/') ? 1 : 0));
            for (char& c : word) c = char(std::tolower(static_cast<unsigned char>(c)));
            bool known = true;
            if (word == "br") {
                add(U"\n");
            } else if (word == "font" || word == "b") {
                TextFormat style = text.styles[open.back()];
                if (word == "b") style.bold = true;
                if (auto color = colorOf(attribute(tag, "color"))) style.color = color;
                if (double size = std::atof(attribute(tag, "size").c_str()); size >= 1)
                    style.size = std::min(size, 400.0);
                text.styles.push_back(style);
                open.push_back(std::uint16_t(text.styles.size() - 1));
                tags.push_back(word);
            } else if (word == "/font" || word == "/b") {
                if (!tags.empty() && word.substr(1) == tags.back()) tags.pop_back(), open.pop_back();
            } else {
                known = false;
            }
            if (known) {
                i = end + 1;
                continue;
            }
        }
        std::size_t end = std::min(markup.find_first_of("<&", i + 1), markup.size());
        add(fromUtf8(markup.substr(i, end - i)));
        i = end;
    }
    return text;
}

MarkedText plainText(std::u32string letters) {
    MarkedText text;
    text.styleOf.resize(letters.size());
    text.letters = std::move(letters);
    return text;
}

// Lines

static bool ideographic(char32_t c) { return (c >= 0x2e80 && c < 0xd7b0) || c >= 0xf900; }

static bool mayBreak(char32_t before, char32_t after) {
    static const std::u32string_view noStart = U"，。！？、；：）》」』】〕〉”’…—·％%,.!?;:)]}℃°";
    static const std::u32string_view noEnd = U"（《「『【〔〈“‘([{￥$";
    if (after == ' ' || noStart.find(after) != noStart.npos || noEnd.find(before) != noEnd.npos) return false;
    return before == ' ' || ideographic(before) || ideographic(after);
}

TextLayout layOut(const MarkedText& text, const TextFormat& base, const TextFormat& over, double breakAt,
                  double alignIn, double zoom) {
    TextLayout layout;
    struct Style {
        std::string font;
        const Forms* forms;
        bool bold;
        double size, ascent, descent, gap;
        Color color;
    };
    std::vector<Style> styles;
    Align align = over.align.value_or(base.align.value_or(Align::Left));
    double lineGap = over.lineGap.value_or(base.lineGap.value_or(0)) * zoom;
    for (auto& own : text.styles) {
        TextFormat all = base;
        overlay(all, own);
        overlay(all, over);
        Style style{all.font.value_or(""),
                    findForms(all.font.value_or("")),
                    all.bold.value_or(false),
                    all.size.value_or(30) * zoom,
                    0,
                    0,
                    all.letterGap.value_or(0) * zoom,
                    all.color.value_or(0)};
        const Face& face = findFace(style.font, style.bold);
        style.ascent = face.ascent * style.size, style.descent = face.descent * style.size;
        styles.push_back(style);
    }

    int count = int(text.letters.size());
    layout.letters.resize(text.letters.size());
    auto closeLine = [&](int first, int end) {
        TextLayout::Line line{first, end};
        double ascent = 0, descent = 0, x = 0;
        for (int i = first; i < end; ++i) {
            auto& letter = layout.letters[i];
            const Style& style = styles[text.styleOf[i]];
            ascent = std::max(ascent, style.ascent), descent = std::max(descent, style.descent);
            letter.x = float(x);
            x += letter.advance;
            if (letter.face) line.width = x - style.gap; // blanks at the end don't count
        }
        if (first == end) ascent = styles[0].ascent, descent = styles[0].descent;
        line.top = layout.lines.empty() ? 0 : layout.lines.back().bottom + lineGap;
        line.baseline = line.top + ascent, line.bottom = line.baseline + descent;
        layout.lines.push_back(line);
        layout.width = std::max(layout.width, line.width);
        layout.height = line.bottom;
    };

    int first = 0, lastBreak = -1;
    double x = 0;
    for (int i = 0; i < count; ++i) {
        char32_t c = text.letters[i];
        const Style& style = styles[text.styleOf[i]];
        auto& letter = layout.letters[i];
        letter.size = float(style.size), letter.color = style.color;
        if (c == '\n') {
            closeLine(first, i + 1);
            first = i + 1, lastBreak = -1, x = 0;
            continue;
        }
        Letter found = findLetter(style.font, style.bold,
                                  style.forms ? style.forms->drawn(text.letters, std::size_t(i)) : c);
        letter.glyph = found.glyph;
        letter.face = c == ' ' || c == 0x3000 || c == 0xa0 ? nullptr : found.face;
        letter.advance = float(found.face->advance(found.glyph) * style.size + style.gap);
        if (i > first && mayBreak(text.letters[i - 1], c)) lastBreak = i;
        if (breakAt > 0 && letter.face && i > first && x + letter.advance - style.gap > breakAt + 0.01) {
            int end = lastBreak > first ? lastBreak : i; // a word longer than the line is cut
            closeLine(first, end);
            first = end, lastBreak = -1, x = 0;
            for (int k = end; k < i; ++k) x += layout.letters[k].advance;
        }
        x += letter.advance;
    }
    closeLine(first, count);

    double space = alignIn > 0 ? alignIn : layout.width;
    for (auto& line : layout.lines)
        line.x = align == Align::Left ? 0 : (space - line.width) * (align == Align::Center ? 0.5 : 1);
    return layout;
}

} // namespace stage
