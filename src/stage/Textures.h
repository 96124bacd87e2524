#pragma once
#include "stage/Image.h"
#include <GLES2/gl2.h>
#include <list>
#include <unordered_map>

namespace stage {

class Face;

/// Where pictures and letters lie on the graphics card. What is small stands on shared pages; a large picture
/// has a texture of its own, which is let go when it was long out of view. A picture that is shown much
/// smaller than it is gets a reduced copy: it looks calmer than one that skips pixels, and a far view of a
/// large map needs little memory.
class Textures {
  public:
    struct Spot {
        GLuint texture = 0;
        float left = 0, top = 0, right = 0, bottom = 0; ///< in parts of the texture
    };
    struct Glyph : Spot {
        int x = 0, y = 0, width = 0, height = 0; ///< from the baseline's beginning, in pixels
    };
    static inline bool smooth = true; ///< off: pictures keep hard pixels when they are stretched
    Textures();
    ~Textures();
    Spot find(const ImagePtr& image, double scale); ///< `scale`: screen pixels to one of the picture
    const Glyph& find(const Face& face, unsigned glyph, double pixels,
                      int quarter);                 ///< quarters of a pixel to the right
    const Spot& white() const { return whiteSpot; } ///< one white point, for what has no picture
    void nextPicture(); ///< once for each picture drawn: lets go of what nobody has seen for long
    long changes() const { return changed; } ///< counts what was written onto the card
    std::size_t bytes() const { return largeBytes + pages.size() * pageSide * pageSide * 4; }

  private:
    static constexpr int pageSide = 2048;
    struct Page {
        GLuint texture;
        int used = 0; // from the top
    };
    struct Shelf { // holds things of about one height
        GLuint texture;
        int top, height, x = 0;
    };
    struct Large {
        Spot spot;
        std::size_t bytes;
        long seen;
    };
    Spot put(const std::uint32_t* rgba, int width, int height); ///< with a border of one pixel all around
    void dropPages();
    std::vector<Page> pages;
    std::vector<Shelf> shelves;
    std::unordered_map<std::uint64_t, Spot> small; // by picture and reduction
    std::unordered_map<std::uint64_t, Large> large;
    std::unordered_map<std::uint64_t, Glyph> glyphs; // by face, letter, size and place
    Spot whiteSpot;
    std::size_t largeBytes = 0;
    bool wasSmooth = true;
    long turn = 0, changed = 0;
};

} // namespace stage
