#pragma once
#include "stage/DisplayObject.h"

namespace stage {

/// Plain geometry, drawn with smooth edges: rectangles with round corners, ellipses, lines and polygons.
class Shape : public DisplayObject {
  public:
    struct Style {
        std::optional<Color> fill;
        std::optional<Color> line;
        double lineWidth = 1;
        double fillAlpha = 1, lineAlpha = 1;
        std::optional<Color> fillBottom; ///< with `fill`: a vertical run of colour
    };
    Shape& rect(const Rect& r, const Style& style, double corner = 0);
    Shape& ellipse(const Rect& r, const Style& style);
    Shape& line(std::vector<Point> points, const Style& style);
    Shape& polygon(std::vector<Point> points, const Style& style);
    void clear();

    Rect bounds() const override;
    void draw(Painter& painter) const override;

  protected:
    bool hitsShape(Point local) const override;

  private:
    struct Piece {
        enum Kind { Rectangle, Ellipse, Line, Polygon } kind;
        Rect box;
        std::vector<Point> points;
        Style style;
        double corner;
    };
    std::vector<Piece> pieces;
};

} // namespace stage
