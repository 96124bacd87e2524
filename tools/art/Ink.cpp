#include "Ink.h"
#include <algorithm>
#include <cmath>
#include <cstdio>
#include <librsvg/rsvg.h>
#include <memory>
#include <mutex>
#include <stdexcept>
#include <jpeglib.h>
#include <png.h>

namespace art {

double length(Point p) { return std::hypot(p.x, p.y); }

Color colorOf(const std::string& hex) { return Color(std::uint32_t(std::stoul(hex, nullptr, 16))); }
Chance::Chance(std::string_view seed) : state(0xcbf29ce484222325u) {
    for (unsigned char c : seed) state = (state ^ c) * 0x100000001b3u;
    real();
}

double Chance::real(double from, double to) {
    state += 0x9e3779b97f4a7c15u;
    std::uint64_t z = state;
    z = (z ^ (z >> 30)) * 0xbf58476d1ce4e5b9u;
    z = (z ^ (z >> 27)) * 0x94d049bb133111ebu;
    z ^= z >> 31;
    return from + (to - from) * double(z >> 11) / double(1ull << 53);
}

Line curve(const std::vector<Point>& p, bool closed) {
    if (p.size() < 3) return p;
    Line line;
    int n = int(p.size()), spans = closed ? n : n - 1;
    auto at = [&](int i) { return closed ? p[(i + n) % n] : p[std::clamp(i, 0, n - 1)]; };
    for (int i = 0; i < spans; ++i) {
        Point a = at(i - 1), b = at(i), c = at(i + 1), d = at(i + 2);
        int steps = std::clamp(int(length(c - b) / 3), 4, 40);
        for (int s = 0; s < steps; ++s) {
            double t = double(s) / steps, t2 = t * t, t3 = t2 * t;
            line.push_back(
                (b * 2 + (c - a) * t + (a * 2 - b * 5 + c * 4 - d) * t2 + (b * 3 - a - c * 3 + d) * t3) *
                0.5);
        }
    }
    if (!closed) line.push_back(p.back());
    return line;
}

Line straight(const std::vector<Point>& p, bool closed) {
    Line line;
    for (size_t i = 0; i + 1 < p.size() + (closed ? 1 : 0); ++i) {
        Point a = p[i], b = p[(i + 1) % p.size()];
        int steps = std::max(1, int(length(b - a) / 6));
        for (int s = 0; s < steps; ++s) line.push_back(a + (b - a) * (double(s) / steps));
    }
    if (!closed && !p.empty()) line.push_back(p.back());
    return line;
}

Line oval(Point c, double rx, double ry, double from, double to) {
    Line line;
    int steps = std::max(12, int(std::abs(to - from) / 360 * (rx + ry) * 1.2));
    for (int i = 0; i <= steps; ++i) {
        double angle = (from + (to - from) * i / steps) * M_PI / 180;
        line.push_back({c.x + rx * std::cos(angle), c.y + ry * std::sin(angle)});
    }
    return line;
}

Line box(double x, double y, double w, double h, double corner) {
    if (corner <= 0) return straight({{x, y}, {x + w, y}, {x + w, y + h}, {x, y + h}}, true);
    Line line;
    Point centres[] = {{x + w - corner, y + corner},
                       {x + w - corner, y + h - corner},
                       {x + corner, y + h - corner},
                       {x + corner, y + corner}};
    for (int i = 0; i < 4; ++i) line = joined(line, oval(centres[i], corner, corner, i * 90 - 90, i * 90));
    return line;
}

Line joined(Line first, const Line& second) {
    first.insert(first.end(), second.begin(), second.end());
    return first;
}

Line mirrored(Line line, double axis) {
    for (Point& p : line) p.x = 2 * axis - p.x;
    std::reverse(line.begin(), line.end());
    return line;
}

Line moved(Line line, double dx, double dy, double scale) {
    for (Point& p : line) p = {p.x * scale + dx, p.y * scale + dy};
    return line;
}

Line rough(Line line, double amount, Chance& chance) {
    // The hand wavers slowly: a new aim every few lengths of its error, with soft ways between them.
    double span = std::max(3.0, amount * 7), along = 0;
    Point from, to{chance.real(-amount, amount), chance.real(-amount, amount) * 0.6};
    Line result = line;
    for (size_t i = 0; i < line.size(); ++i) {
        if (i) along += length(line[i] - line[i - 1]);
        while (along > span)
            along -= span, from = to, to = {chance.real(-amount, amount), chance.real(-amount, amount) * 0.6};
        double t = along / span, soft = t * t * (3 - 2 * t);
        result[i] = line[i] + from * (1 - soft) + to * soft;
    }
    return result;
}

Canvas::Canvas(int width, int height, double scale)
    : myWidth(int(width * scale)), myHeight(int(height * scale)),
      surface(cairo_image_surface_create(CAIRO_FORMAT_ARGB32, myWidth, myHeight)),
      context(cairo_create(surface)) {
    cairo_scale(context, scale, scale);
    cairo_set_line_join(context, CAIRO_LINE_JOIN_ROUND);
    cairo_set_line_cap(context, CAIRO_LINE_CAP_ROUND);
    // Edges in 16 steps, which look like those in 255 and take a quarter less time.
    cairo_set_antialias(context, CAIRO_ANTIALIAS_FAST);
}

Canvas::~Canvas() {
    cairo_destroy(context);
    cairo_surface_destroy(surface);
}

void Canvas::trace(const Line& line, bool close) {
    cairo_new_path(context);
    for (const Point& p : line) cairo_line_to(context, p.x, p.y);
    if (close) cairo_close_path(context);
}

static void use(cairo_t* c, Color color) { cairo_set_source_rgba(c, color.r, color.g, color.b, color.a); }

void Canvas::fill(const Line& shape, Color color) {
    trace(shape, true);
    use(context, color);
    cairo_fill(context);
}

void Canvas::wash(const Line& shape, Color top, Color bottom, double hold) {
    if (shape.empty()) return;
    auto [low, high] =
        std::minmax_element(shape.begin(), shape.end(), [](Point a, Point b) { return a.y < b.y; });
    cairo_pattern_t* run = cairo_pattern_create_linear(0, low->y, 0, high->y);
    cairo_pattern_add_color_stop_rgba(run, 0, top.r, top.g, top.b, top.a);
    if (hold > 0) cairo_pattern_add_color_stop_rgba(run, hold, top.r, top.g, top.b, top.a);
    cairo_pattern_add_color_stop_rgba(run, 1, bottom.r, bottom.g, bottom.b, bottom.a);
    trace(shape, true);
    cairo_set_source(context, run);
    cairo_fill(context);
    cairo_pattern_destroy(run);
}

/// The two edges of a line whose half width is `half(share of its length)`.
static Line ribbon(const Line& line, const std::function<double(double)>& half) {
    std::vector<double> along(line.size(), 0);
    for (size_t i = 1; i < line.size(); ++i) along[i] = along[i - 1] + length(line[i] - line[i - 1]);
    double total = std::max(along.back(), 1e-6);
    Line left, right;
    for (size_t i = 0; i < line.size(); ++i) {
        Point way = line[std::min(i + 1, line.size() - 1)] - line[i ? i - 1 : 0];
        double size = length(way);
        if (size < 1e-9) continue;
        Point side = Point{-way.y, way.x} * (half(along[i] / total) / size);
        left.push_back(line[i] + side);
        right.push_back(line[i] - side);
    }
    std::reverse(right.begin(), right.end());
    return joined(left, right);
}

void Canvas::stroke(const Line& line, double width, Color color, double taper) {
    if (line.size() < 2) return;
    if (taper <= 0) {
        trace(line, false);
        use(context, color);
        cairo_set_line_width(context, width);
        cairo_stroke(context);
        return;
    }
    fill(ribbon(line,
                [&](double t) {
                    double end = std::min({t / taper, (1 - t) / taper, 1.0});
                    return width / 2 * (0.25 + 0.75 * std::sqrt(std::max(0.0, end)));
                }),
         color);
}

void Canvas::hair(const Line& line, double width, Color color) {
    if (line.size() < 2) return;
    fill(ribbon(line, [&](double t) { return width / 2 * std::sqrt(1 - t) + 0.3; }), color);
}

void Canvas::shape(const Line& closed, Color color, double outline, Color line) {
    trace(closed, true);
    use(context, color);
    cairo_fill_preserve(context);
    use(context, line);
    cairo_set_line_width(context, outline);
    if (outline > 0) cairo_stroke(context);
    cairo_new_path(context);
}

void Canvas::soft(Point c, double rx, double ry, Color color) {
    cairo_save(context);
    cairo_translate(context, c.x, c.y);
    cairo_scale(context, rx, ry);
    cairo_pattern_t* run = cairo_pattern_create_radial(0, 0, 0, 0, 0, 1);
    cairo_pattern_add_color_stop_rgba(run, 0, color.r, color.g, color.b, color.a);
    cairo_pattern_add_color_stop_rgba(run, 0.45, color.r, color.g, color.b, color.a * 0.7);
    cairo_pattern_add_color_stop_rgba(run, 1, color.r, color.g, color.b, 0);
    cairo_set_source(context, run);
    cairo_arc(context, 0, 0, 1, 0, 2 * M_PI);
    cairo_fill(context);
    cairo_pattern_destroy(run);
    cairo_restore(context);
}

void Canvas::within(const Line& shape, const std::function<void()>& draw) {
    cairo_save(context);
    trace(shape, true);
    cairo_clip(context);
    draw();
    cairo_restore(context);
}

void Canvas::at(double x, double y, double scale, const std::function<void()>& draw) {
    at(x, y, scale, scale, 0, draw);
}

void Canvas::at(double x, double y, double sx, double sy, double degrees, const std::function<void()>& draw) {
    cairo_save(context);
    cairo_translate(context, x, y);
    cairo_rotate(context, degrees * M_PI / 180);
    cairo_scale(context, sx, sy);
    draw();
    cairo_restore(context);
}

static void font(cairo_t* c, double size, bool bold) {
    cairo_select_font_face(c, "LXGW WenKai", CAIRO_FONT_SLANT_NORMAL,
                           bold ? CAIRO_FONT_WEIGHT_BOLD : CAIRO_FONT_WEIGHT_NORMAL);
    cairo_set_font_size(c, size);
}

// Fontconfig and the fonts' own caches are shared by all threads of the program.
static std::recursive_mutex fonts;

void Canvas::text(std::string_view characters, double x, double y, double size, Color color, bool bold) {
    std::lock_guard lock(fonts);
    std::string s(characters);
    font(context, size, bold);
    cairo_text_extents_t e;
    cairo_text_extents(context, s.c_str(), &e);
    cairo_move_to(context, x - e.width / 2 - e.x_bearing, y + size * 0.36);
    use(context, color);
    cairo_show_text(context, s.c_str());
    cairo_new_path(context);
}

double Canvas::textWidth(std::string_view characters, double size) {
    std::lock_guard lock(fonts);
    font(context, size, false);
    cairo_text_extents_t e;
    cairo_text_extents(context, std::string(characters).c_str(), &e);
    return e.x_advance;
}

static std::vector<std::string> letters(std::string_view text) {
    std::vector<std::string> result;
    for (char c : text) {
        if ((c & 0xc0) != 0x80) result.emplace_back();
        if (!result.empty()) result.back() += c;
    }
    return result;
}

void Canvas::column(std::string_view characters, double x, double y, double size, Color color) {
    for (const std::string& letter : letters(characters)) text(letter, x, y += size * 1.08, size, color);
}

void Canvas::seal(std::string_view characters, double x, double y, double size, Color color) {
    auto signs = letters(characters);
    int rows = signs.size() > 1 ? 2 : 1, columns = signs.size() > 2 ? 2 : 1;
    double w = columns == 1 && rows == 2 ? size * 0.6 : size;
    Chance chance(characters);
    Line edge = rough(box(x - w / 2, y - size / 2, w, size, size * 0.08), size * 0.012, chance);
    fill(edge, color);
    stroke(joined(moved(edge, x * 0.08, y * 0.08, 0.92), {}), size * 0.025, Color(0xf3e8cd), 0);
    double cell = rows == 1 ? size * 0.76 : size * 0.42;
    for (size_t i = 0; i < signs.size() && i < 4; ++i) {
        double column = columns == 1 ? 0 : (i < 2 ? 0.5 : -0.5), row = rows == 1 ? 0 : (i % 2 ? 0.5 : -0.5);
        text(signs[i], x + column * cell, y + row * cell, cell, Color(0xf3e8cd), true);
    }
}

void Canvas::paper(Color color, std::uint64_t seed) {
    use(context, color);
    cairo_paint(context);
    Chance chance(seed);
    double w = myWidth, h = myHeight;
    for (int i = 0; i < 26; ++i) {
        Color cloud = i % 2 ? color.mixed(Color(0xfffaf0), 0.6) : color.mixed(Color(0xb8a070), 0.5);
        soft({chance.real(0, w), chance.real(0, h)}, chance.real(0.1, 0.35) * w, chance.real(0.06, 0.2) * h,
             cloud.faded(0.13));
    }
    for (int i = 0; i < int(w * h / 9000); ++i) {
        Point a{chance.real(0, w), chance.real(0, h)};
        Point b = a + Point{chance.real(-26, 26), chance.real(-9, 9)};
        stroke({a, (a + b) * 0.5 + Point{0, chance.real(-4, 4)}, b}, 0.8, Color(0x8a7a5c, 0.13), 0);
    }
}

void Canvas::svg(std::string_view source, double x, double y, double width, double height) {
    GError* error = nullptr;
    RsvgHandle* handle =
        rsvg_handle_new_from_data(reinterpret_cast<const guint8*>(source.data()), source.size(), &error);
    RsvgRectangle place{x, y, width, height};
    if (!handle || !rsvg_handle_render_document(handle, context, &place, &error))
        throw std::runtime_error(std::string("vector picture: ") + (error ? error->message : "unreadable"));
    g_object_unref(handle);
}

void Canvas::draw(const Canvas& other, double x, double y, double scale, double alpha) {
    cairo_save(context);
    cairo_translate(context, x, y);
    cairo_scale(context, scale, scale);
    cairo_surface_flush(other.surface);
    cairo_set_source_surface(context, other.surface, 0, 0);
    cairo_pattern_set_filter(cairo_get_source(context), CAIRO_FILTER_GOOD);
    cairo_paint_with_alpha(context, alpha);
    cairo_restore(context);
}

void Canvas::tint(Color color) {
    cairo_save(context);
    cairo_set_operator(context, CAIRO_OPERATOR_IN);
    use(context, color);
    cairo_paint(context);
    cairo_restore(context);
}

void Canvas::savePng(const std::string& path) const {
    cairo_surface_flush(surface);
    std::unique_ptr<FILE, int (*)(FILE*)> file(std::fopen(path.c_str(), "wb"), std::fclose);
    png_structp png = png_create_write_struct(PNG_LIBPNG_VER_STRING, nullptr, nullptr, nullptr);
    png_infop info = png ? png_create_info_struct(png) : nullptr;
    std::vector<unsigned char> row(std::size_t(myWidth) * 4);
    if (!file || !info || setjmp(png_jmpbuf(png))) {
        png_destroy_write_struct(&png, &info);
        throw std::runtime_error("can't write " + path);
    }
    png_init_io(png, file.get());
    png_set_IHDR(png, info, png_uint_32(myWidth), png_uint_32(myHeight), 8, PNG_COLOR_TYPE_RGB_ALPHA,
                 PNG_INTERLACE_NONE, PNG_COMPRESSION_TYPE_DEFAULT, PNG_FILTER_TYPE_DEFAULT);
    png_set_compression_level(png, 4); // flat colours pack well, and there are thousands to write
    png_set_filter(png, 0, PNG_FILTER_NONE);
    png_write_info(png, info);
    const unsigned char* data = cairo_image_surface_get_data(surface);
    for (int y = 0; y < myHeight; ++y) {
        auto* line = reinterpret_cast<const std::uint32_t*>(
            data + std::size_t(y) * cairo_image_surface_get_stride(surface));
        // Opacity is multiplied in here, but not in files. A colour's last bit is noise that nobody sees:
        // without it files are a tenth smaller.
        for (int x = 0; x < myWidth; ++x) {
            std::uint32_t value = line[x], alpha = value >> 24;
            for (int i = 0; i < 3; ++i) {
                std::uint32_t part = value >> (16 - 8 * i) & 255;
                row[std::size_t(x) * 4 + i] = alpha ? (part * 255 + alpha / 2) / alpha | 1 : 0;
            }
            row[std::size_t(x) * 4 + 3] = alpha;
        }
        png_write_row(png, row.data());
    }
    png_write_end(png, nullptr);
    png_destroy_write_struct(&png, &info);
}

void Canvas::saveJpeg(const std::string& path, int quality) const {
    cairo_surface_flush(surface);
    std::unique_ptr<FILE, int (*)(FILE*)> file(std::fopen(path.c_str(), "wb"), std::fclose);
    if (!file) throw std::runtime_error("can't write " + path);
    jpeg_compress_struct jpeg{};
    jpeg_error_mgr errors;
    jpeg.err = jpeg_std_error(&errors);
    jpeg_create_compress(&jpeg);
    jpeg_stdio_dest(&jpeg, file.get());
    jpeg.image_width = myWidth, jpeg.image_height = myHeight, jpeg.input_components = 4;
    jpeg.in_color_space = JCS_EXT_BGRX;
    jpeg_set_defaults(&jpeg);
    jpeg_set_quality(&jpeg, quality, TRUE);
    jpeg.comp_info[0].h_samp_factor = jpeg.comp_info[0].v_samp_factor = 1; // thin red lines stay red
    jpeg_start_compress(&jpeg, TRUE);
    const unsigned char* data = cairo_image_surface_get_data(surface);
    int stride = cairo_image_surface_get_stride(surface);
    while (jpeg.next_scanline < jpeg.image_height) {
        JSAMPROW row = const_cast<unsigned char*>(data) + std::size_t(jpeg.next_scanline) * stride;
        jpeg_write_scanlines(&jpeg, &row, 1);
    }
    jpeg_finish_compress(&jpeg);
    jpeg_destroy_compress(&jpeg);
}

void Canvas::save(const std::string& path) const { path.ends_with(".png") ? savePng(path) : saveJpeg(path); }

} // namespace art
