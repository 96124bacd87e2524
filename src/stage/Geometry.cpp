#include "stage/Geometry.h"
#include <cmath>

namespace stage {

Rect Matrix::apply(const Rect& r) const {
    if (b == 0 && c == 0) {
        double left = a * r.x + tx, right = a * r.right() + tx, top = d * r.y + ty,
               bottom = d * r.bottom() + ty;
        if (left > right) std::swap(left, right);
        if (top > bottom) std::swap(top, bottom);
        return {left, top, right - left, bottom - top};
    }
    // The centre moves with the matrix; half the size grows by what both axes add to each direction.
    Point middle = apply(Point{r.x + r.width / 2, r.y + r.height / 2});
    double halfWidth = (std::abs(a) * r.width + std::abs(c) * r.height) / 2;
    double halfHeight = (std::abs(b) * r.width + std::abs(d) * r.height) / 2;
    return {middle.x - halfWidth, middle.y - halfHeight, 2 * halfWidth, 2 * halfHeight};
}

Matrix Matrix::inverse() const {
    double area = a * d - b * c;
    if (area == 0) return {0, 0, 0, 0, -1e30, -1e30}; // squeezed to nothing: no point lies on it
    return {d / area, -b / area, -c / area, a / area, (c * ty - d * tx) / area, (b * tx - a * ty) / area};
}

Matrix Matrix::then(const Matrix& o) const {
    return {o.a * a + o.c * b, o.b * a + o.d * b,          o.a * c + o.c * d,
            o.b * c + o.d * d, o.a * tx + o.c * ty + o.tx, o.b * tx + o.d * ty + o.ty};
}

} // namespace stage
