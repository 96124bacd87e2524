#pragma once
#include "stage/Painter.h"

namespace stage {

/// Plain geometry, drawn with smooth edges: rectangles with round corners, ellipses, lines and polygons.
/// Upright rectangles stand on whole pixels, so that hairlines and neighbours stay sharp. Outlines lie on the
/// edge and don't count in the bounds.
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
    std::optional<Rect> plainRect() const; ///< when the whole shape is one rectangle with sharp corners

    Rect bounds() const override;
    void draw(Painter& painter) const override;

  protected:
    bool hitsShape(Point local) const override;
    bool takesPointer(Point local) const override { return hitsShape(local); }

  private:
    struct Piece {
        enum Kind { Rectangle, Ellipse, Line, Polygon } kind;
        Rect box;
        std::vector<Point> points;
        Style style;
        double corner = 0;
        mutable Mesh mesh = {}; // made for one scale, and for rectangles at one place of the screen
        mutable Rect madeFor = {};
        bool hits(Point p) const;
    };
    Shape& add(Piece piece);
    std::vector<Piece> pieces;
};

} // namespace stage
