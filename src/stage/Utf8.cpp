#include "stage/Utf8.h"

namespace stage {

std::u32string fromUtf8(std::string_view text) {
    std::u32string letters;
    letters.reserve(text.size());
    for (std::size_t i = 0; i < text.size();) {
        auto first = static_cast<unsigned char>(text[i]);
        int more = first < 0x80                    ? 0
                   : first >= 0xc2 && first < 0xe0 ? 1
                   : first >= 0xe0 && first < 0xf0 ? 2
                   : first >= 0xf0 && first < 0xf5 ? 3
                                                   : -1;
        char32_t letter = more <= 0 ? first : first & (0x3f >> more);
        bool good = more >= 0 && i + std::size_t(more) < text.size();
        for (int k = 1; good && k <= more; ++k) {
            auto next = static_cast<unsigned char>(text[i + std::size_t(k)]);
            good = (next & 0xc0) == 0x80;
            letter = letter << 6 | (next & 0x3f);
        }
        static const char32_t least[4] = {0, 0x80, 0x800, 0x10000};
        good = good && letter >= least[more] && letter < 0x110000 && (letter < 0xd800 || letter > 0xdfff);
        letters += good ? letter : U'\uFFFD';
        i += good ? std::size_t(more) + 1 : 1;
    }
    return letters;
}

std::string toUtf8(std::u32string_view letters) {
    std::string text;
    text.reserve(letters.size() * 3);
    for (char32_t c : letters) {
        if (c < 0x80) {
            text += char(c);
        } else if (c < 0x800) {
            text += {char(0xc0 | c >> 6), char(0x80 | (c & 0x3f))};
        } else if (c < 0x10000) {
            text += {char(0xe0 | c >> 12), char(0x80 | (c >> 6 & 0x3f)), char(0x80 | (c & 0x3f))};
        } else {
            text += {char(0xf0 | c >> 18), char(0x80 | (c >> 12 & 0x3f)), char(0x80 | (c >> 6 & 0x3f)),
                     char(0x80 | (c & 0x3f))};
        }
    }
    return text;
}

} // namespace stage
