#pragma once
#include <cstdint>
#include <memory>
#include <string>
#include <unordered_map>
#include <vector>

namespace stage {

/// One font file. Measures are in parts of the letter size, so that a text is laid out once for every scale.
class Face {
  public:
    explicit Face(const std::string& path,
                  bool thicken = false); ///< `thicken` makes bold letters of plain ones
    ~Face();
    bool ok() const;
    unsigned glyph(char32_t letter) const; ///< 0: the font lacks it
    double advance(unsigned glyph) const;
    double ascent = 0.9, descent = 0.2;

    struct Raster {
        int left = 0, top = 0, width = 0, height = 0; ///< from the baseline's beginning, up is positive
        std::vector<std::uint8_t> coverage;
    };
    Raster render(unsigned glyph, double pixels,
                  double shift) const; ///< `shift`: parts of a pixel to the right
    const int id;

  private:
    struct State;
    std::unique_ptr<State> state;
};

struct Letter {
    const Face* face;
    unsigned glyph;
};
/// The letter in the font of that name, or in the first font that has it.
Letter findLetter(const std::string& font, bool bold, char32_t letter);
const Face& findFace(const std::string& font, bool bold);

/// Other forms in which a font draws letters, as the traditional ones of simplified texts; what is written
/// stays. A file lists them: each entry is what is written and what is drawn, in halves of one length. One of
/// several letters holds only where they stand together.
class Forms {
  public:
    explicit Forms(const std::string& path);
    char32_t drawn(const std::u32string& text, std::size_t at) const;

  private:
    struct Form {
        std::u32string written, drawn;
        std::size_t at; ///< the place of the letter in it
    };
    std::unordered_map<char32_t, std::vector<Form>> forms; ///< of a letter, the longest first
};
void registerForms(const std::string& font, const std::string& path);
const Forms* findForms(const std::string& font); ///< null: as written

} // namespace stage
