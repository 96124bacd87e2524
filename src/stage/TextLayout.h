#pragma once
#include "stage/Text.h"
#include <string>
#include <vector>

namespace stage {

class Face;

void overlay(TextFormat& under, const TextFormat& over); ///< what `over` sets holds

/// A text as letters, each with the number of its style; style 0 sets nothing.
struct MarkedText {
    std::u32string letters;
    std::vector<std::uint16_t> styleOf;
    std::vector<TextFormat> styles{1};
};
MarkedText parseMarkup(std::string_view markup);
MarkedText plainText(std::u32string letters);

/// Where every letter stands.
struct TextLayout {
    struct Letter {
        const Face* face = nullptr; ///< null: nothing to draw
        unsigned glyph = 0;
        float x = 0, advance = 0, size = 0;
        Color color = 0;
    };
    struct Line {
        int first = 0, end = 0; ///< letters; what breaks the line belongs to it
        double x = 0, width = 0, top = 0, baseline = 0, bottom = 0;
    };
    std::vector<Letter> letters;
    std::vector<Line> lines; ///< at least one
    double width = 0, height = 0;
};

/// `breakAt` 0: only where the text says so; `alignIn`: the width in which lines stand left, right or in the
/// middle.
TextLayout layOut(const MarkedText& text, const TextFormat& base, const TextFormat& over, double breakAt,
                  double alignIn, double zoom);

} // namespace stage
