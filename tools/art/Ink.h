#pragma once
#include <cairo.h>
#include <cstdint>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

/// The hand in which every picture of the game is drawn: brush lines that swell and taper, flat washes, few
/// colours.
namespace art {

struct Point {
    double x = 0, y = 0;
    friend Point operator+(Point a, Point b) { return {a.x + b.x, a.y + b.y}; }
    friend Point operator-(Point a, Point b) { return {a.x - b.x, a.y - b.y}; }
    friend Point operator*(Point a, double f) { return {a.x * f, a.y * f}; }
};
double length(Point p);

struct Color {
    double r = 0, g = 0, b = 0, a = 1;
    constexpr Color() = default;
    constexpr Color(std::uint32_t rgb, double alpha = 1)
        : r((rgb >> 16 & 255) / 255.0), g((rgb >> 8 & 255) / 255.0), b((rgb & 255) / 255.0), a(alpha) {}
    Color faded(double alpha) const {
        Color c = *this;
        c.a = alpha;
        return c;
    }
    Color mixed(Color other, double share) const { // for every pixel of the land
        Color c;
        c.r = r + (other.r - r) * share, c.g = g + (other.g - g) * share, c.b = b + (other.b - b) * share,
        c.a = a;
        return c;
    }
    Color darker(double share) const { return mixed(Color(0x2b2620), share); }
    Color lighter(double share) const { return mixed(Color(0xf6efdd), share); }
};
Color colorOf(const std::string& hex); ///< six digits
inline constexpr Color Ink{0x2b2620}, SoftInk{0x5c5245}, FaintInk{0x9a8d78}, Paper{0xefe6d0},
    DeepPaper{0xe4d7b8}, Seal{0xa8322a}, DeepSeal{0x7d211c}, Jade{0x3f6f63}, Gold{0xb8893a}, Night{0x3a332c},
    Water{0x9db7b8}, Bank{0x5f6f6c}, Field{0xc3c384}, Straw{0xd3bd7c}, Wood{0x55633f}, Rock{0x6f7f68},
    PaleRock{0xa9b08a};

/// The same seed gives the same picture, on every machine.
class Chance {
  public:
    explicit Chance(std::string_view seed);
    explicit Chance(std::uint64_t seed) : state(seed * 0x9e3779b97f4a7c15u + 1) {}
    double real(double from = 0, double to = 1);
    int below(int count) { return int(real() * count); }
    bool one(double probability) { return real() < probability; }
    template <class T> const T& of(const std::vector<T>& list) { return list[below(int(list.size()))]; }

  private:
    std::uint64_t state;
};

/// A line through points, dense enough to be drawn as it is.
using Line = std::vector<Point>;
Line curve(const std::vector<Point>& through, bool closed = false); ///< smooth
Line straight(const std::vector<Point>& corners, bool closed = false);
Line oval(Point centre, double rx, double ry, double fromDegrees = 0, double toDegrees = 360);
Line box(double x, double y, double width, double height, double corner = 0);
Line joined(Line first, const Line& second);
Line mirrored(Line line, double axis); ///< left to right, order turned so that it can be joined
Line moved(Line line, double dx, double dy, double scale = 1);
Line rough(Line line, double amount, Chance& chance); ///< an uneven edge

class Canvas {
  public:
    Canvas(int width, int height, double scale = 1);
    ~Canvas();
    Canvas(const Canvas&) = delete;
    Canvas& operator=(const Canvas&) = delete;
    int width() const { return myWidth; }
    int height() const { return myHeight; }
    cairo_t* cairo() const { return context; }

    void fill(const Line& shape, Color color);
    /// Runs from one colour into the other, downward; `hold` is the share of the height that keeps the first.
    void wash(const Line& shape, Color top, Color bottom, double hold = 0);
    /// A brush line: `taper` is the share of its length over which each end thins out; 0 keeps it even.
    void stroke(const Line& line, double width, Color color = Ink, double taper = 0.25);
    void hair(const Line& line, double rootWidth, Color color = Ink); ///< thick at its root, thin at its tip
    void shape(const Line& closed, Color color, double outline = 4, Color line = Ink);
    void soft(Point centre, double rx, double ry, Color color); ///< a round that runs out into the ground
    void within(const Line& shape, const std::function<void()>& draw);
    void at(double x, double y, double scale, const std::function<void()>& draw);
    void at(double x, double y, double scaleX, double scaleY, double degrees,
            const std::function<void()>& draw);
    void text(std::string_view characters, double x, double y, double size, Color color, bool bold = false);
    double textWidth(std::string_view characters, double size);
    void column(std::string_view characters, double x, double y, double size,
                Color color); ///< from the top down
    void seal(std::string_view characters, double x, double y, double size, Color color = Seal);
    void paper(Color color = Paper,
               std::uint64_t seed = 1); ///< the whole canvas: a sheet with clouds of fibres
    void svg(std::string_view source, double x, double y, double width, double height);
    void draw(const Canvas& other, double x, double y, double scale = 1, double alpha = 1);
    /// Keeps what the canvas covers and changes its colour.
    void tint(Color color);

    void savePng(const std::string& path) const;
    void saveJpeg(const std::string& path, int quality = 90) const;
    void save(const std::string& path) const; ///< by its ending

  private:
    void trace(const Line& line, bool close);
    int myWidth, myHeight;
    cairo_surface_t* surface;
    cairo_t* context;
};

} // namespace art
