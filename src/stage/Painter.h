#pragma once
#include "stage/DisplayObject.h"
#include "stage/Image.h"

namespace stage {

class Face;
class SystemWindow;

/// Triangles with a colour at every corner, in the coordinates of the object that draws them.
struct Mesh {
    struct Corner {
        float x, y;
        float red, green, blue, alpha; // 0 to 1, opacity not multiplied in
    };
    std::vector<Corner> corners;
    std::vector<std::uint16_t> triangles;
};

/// Draws one picture of the tree. Whatever an object draws is collected and goes to the graphics card in as
/// few calls as its textures allow; small pictures, letters and shapes share one, so a whole screen takes a
/// handful.
///
/// Why not SDL's own renderer: it knows one colour multiplier for each call, no offsets, no masks and no
/// colour matrix, and each tinted picture would break the row.
class Painter {
  public:
    Painter(int width, int height, SystemWindow* window = nullptr); ///< without a window: into memory
    ~Painter();
    Painter(const Painter&) = delete;
    void clear(Color color);
    /// Draws what was collected. False: the window shows it already, and is left alone.
    bool finish();
    ImagePtr picture(); ///< what was drawn into memory
    bool still = false; ///< a single picture, not one of a row that moves

    /// A child with its place, look, clip and mask. Passes over what is hidden or out of view.
    void child(const DisplayObject& object);
    void place(const Matrix& matrix); ///< all that follows stands in these coordinates of the present ones

    // In the coordinates of the object that draws.
    void image(const ImagePtr& image, const Rect& to,
               const Rect& from = {}); ///< `from` in pixels; empty: all of it
    void rect(const Rect& r, Color color, double alpha = 1);
    void mesh(const Mesh& mesh,
              bool inPixels = false); ///< `inPixels`: of the screen, whatever the object's place
    void
    glyph(const Face& face, unsigned index, double size, Point baseline, Color color, double alpha = 1,
          double rasterScale = 0);  ///< for how many pixels to a unit the letter is made; 0: as it appears
    const Matrix& matrix() const;   ///< to pixels
    double scale() const;           ///< pixels to one unit: letters and smooth edges are made for it
    bool sees(const Rect& r) const; ///< is any of it in view?

    struct State; // what holds for the object being drawn

  private:
    void masked(const DisplayObject& object, const DisplayObject& mask, const Matrix& maskMatrix);
    struct Work;
    std::unique_ptr<Work> work;
};

} // namespace stage
