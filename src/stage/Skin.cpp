/*
 * Draws the layered ground of a part from small pictures that it renders with cairo and keeps. The
 * constructor reads a theme node into layers and works out how far the shadow reaches and how much
 * of each end must not stretch. `draw` picks or renders a picture by width, height and scale, then
 * paints it whole or in three pieces, with the paper grain on top. `named` hands out references
 * into one shared table, and `forgetAll` replaces the contents without moving them.
 */
#include "stage/Skin.h"
#include "stage/Painter.h"
#include "stage/Theme.h"
#include <cairo.h>
#include <cmath>
#include <map>

namespace stage {

struct Rgba {
    double red, green, blue, alpha;
};

namespace {

/// Fibres and a fine grain on a faint cloud: light and dark specks, nearly transparent, whose edges fit
/// together.
ImagePtr makePaper() {
    constexpr int size = 1024;
    std::vector<float> tone(size * size);
    // A fixed seed makes the same paper at every start.
    std::uint32_t seed = 7;
    auto chance = [&seed] {
        // The lowest bits of such a generator repeat soonest, so they are dropped; the 24 that
        // remain fit a float exactly and give 0 up to, but not including, 1.
        seed = seed * 1664525u + 1013904223u;
        return float(seed >> 8) / float(1 << 24);
    };
    for (int cells :
         {4, 8, 16, 32}) { // clouds: noise on a coarse grid that wraps around, smoothed between its points
        std::vector<float> grid(cells * cells);
        for (float& value : grid) value = chance() * 2 - 1;
        int step = size / cells;
        float strength = 7.f / float(cells == 4 ? 2 : cells / 4);
        std::vector<float> ease(step);
        for (int i = 0; i < step; ++i) {
            float t = float(i) / float(step);
            // This curve is flat at both ends, so the cloud shows no creases along the grid lines.
            ease[i] = t * t * (3 - 2 * t);
        }
        for (int y = 0; y < size; ++y) {
            const float* above = &grid[(y / step) * cells];
            // The row below the last is the first again, as `next` does for columns; the tiles
            // therefore join without a seam.
            const float* below = &grid[(y / step + 1) % cells * cells];
            float v = ease[y % step];
            for (int cell = 0; cell < cells; ++cell) {
                int next = (cell + 1) % cells;
                float left = above[cell] + (below[cell] - above[cell]) * v;
                float right = above[next] + (below[next] - above[next]) * v;
                float* out = &tone[y * size + cell * step];
                for (int i = 0; i < step; ++i) out[i] += (left + (right - left) * ease[i]) * strength;
            }
        }
    }
    for (float& value : tone) value += (chance() - 0.5f) * 5;
    for (int fibre = 0; fibre < 900; ++fibre) {
        float x = chance() * size, y = chance() * size, angle = chance() * 6.283f,
              turn = (chance() - 0.5f) * 0.08f;
        float strength = chance() < 0.4f ? 9.f : -8.f;
        for (int i = 0, length = 14 + int(chance() * 40); i < length; ++i, angle += turn) {
            x += std::cos(angle), y += std::sin(angle);
            // A fibre may leave the picture and comes in again on the other side. Adding `size`
            // first keeps the numbers positive, as a fibre has at most 53 steps of one pixel.
            tone[(int(y + size) % size) * size + int(x + size) % size] += strength;
        }
    }
    auto image = std::make_shared<Image>(size, size);
    std::span<std::uint32_t> pixels = image->pixels();
    for (std::size_t i = 0; i < tone.size(); ++i) {
        // The sign of the tone chooses light or dark, its size the alpha: a tone of 9 gives 19 of
        // 255, and 60 is the most.
        auto strength = std::uint32_t(std::min(60.f, std::abs(tone[i]) * 2.2f));
        pixels[i] = strength << 24 | (tone[i] > 0 ? 0xfffaec : 0x7a5f38);
    }
    return image;
}

// Lays tiles from the top left corner of `r`. Those at the right and bottom are cut rather than
// squeezed: a width of 1500 takes 1024 and then 476.
void drawPaper(Painter& painter, const Rect& r) {
    static const ImagePtr paper = makePaper();
    double size = paper->width();
    for (double y = 0; y < r.height; y += size)
        for (double x = 0; x < r.width; x += size) {
            double width = std::min(size, r.width - x), height = std::min(size, r.height - y);
            painter.image(paper, {r.x + x, r.y + y, width, height}, {0, 0, width, height});
        }
}

void outline(cairo_t* c, Rect r, double corner, bool top, bool bottom) {
    // Callers may pass a corner below 0, as a thick line does when half its width exceeds the
    // corner; it becomes a sharp one.
    corner = std::max(0.0, std::min({corner, r.width / 2, r.height / 2}));
    double upper = top ? corner : 0, lower = bottom ? corner : 0;
    // Without this, cairo would draw a line from the current point to the first arc.
    cairo_new_sub_path(c);
    cairo_arc(c, r.right() - upper, r.y + upper, upper, -M_PI / 2, 0);
    cairo_arc(c, r.right() - lower, r.bottom() - lower, lower, 0, M_PI / 2);
    cairo_arc(c, r.x + lower, r.bottom() - lower, lower, M_PI / 2, M_PI);
    cairo_arc(c, r.x + upper, r.y + upper, upper, M_PI, M_PI * 1.5);
    cairo_close_path(c);
}

/// Three passes of a moving mean come close to a soft shadow.
void blur(std::vector<float>& values, int width, int height, int radius) {
    std::vector<float> line(std::size_t(std::max(width, height)));
    // Keeps a running sum, so the cost doesn't grow with the radius. It reads from a copy because
    // the results overwrite the source. What lies beyond the ends counts as 0: with radius 1, the
    // values 0 9 0 become 3 3 3.
    auto smooth = [&](float* first, int count, int stride) {
        float sum = 0, share = 1.f / float(2 * radius + 1);
        for (int i = 0; i < count; ++i) line[i] = first[i * stride];
        for (int i = 0; i < std::min(radius, count); ++i) sum += line[i];
        for (int i = 0; i < count; ++i) {
            if (i + radius < count) sum += line[i + radius];
            if (i - radius - 1 >= 0) sum -= line[i - radius - 1];
            first[i * stride] = sum * share;
        }
    };
    for (int pass = 0; pass < 3; ++pass) {
        for (int y = 0; y < height; ++y) smooth(&values[std::size_t(y) * width], width, 1);
        for (int x = 0; x < width; ++x) smooth(&values[x], height, width);
    }
}

} // namespace

struct Skin::Look {
    enum Kind { Shadow, Fill, Line, Edge };
    struct Layer {
        Kind kind;
        Rgba top, bottom;
        double corner, inset, insetEnds, width, y, dash;
        bool roundTop, roundBottom;
        char side;
    };
    std::vector<Layer> layers;
    double spread = 0;                            // how far the shadow reaches beyond the part
    double ends = 4;                              // what doesn't stretch, at the left and the right
    double paper = -1;                            // the paper's inset; below 0: none
    bool dotted = false;                          // dots don't stretch
    // Width 0 can't clash with a real width, which is at least 1.
    std::map<std::array<int, 3>, ImagePtr> drawn; // by width (0: stretches), height and scale

    ImagePtr render(int width, int height, double scale) const;
};

Skin::Skin(const Node& node) : look(std::make_shared<Look>()) {
    static const std::map<std::string_view, Look::Kind> kinds = {
        {"shadow", Look::Shadow}, {"fill", Look::Fill}, {"line", Look::Line}, {"edge", Look::Edge}};
    const Theme& theme = Theme::current();
    for (const Node& part : node.children) {
        if (part.kind == "paper") {
            look->paper = part.number("inset");
            continue;
        }
        auto kind = kinds.find(part.kind);
        if (kind == kinds.end())
            stopProgram("the theme's skin \"" + node.name + "\" has a layer \"" + part.kind + "\"");
        auto color = [&](std::string_view key) {
            // Looks for the key itself, then for `color`, then takes `ink`; a layer with one
            // colour thus gets the same top and bottom.
            Color c = theme.color(part.get(key, part.get("color", "ink")));
            return Rgba{(c >> 16 & 255) / 255., (c >> 8 & 255) / 255., (c & 255) / 255.,
                        part.number("alpha", 1)};
        };
        Look::Layer layer{};
        layer.kind = kind->second;
        layer.top = color("top"), layer.bottom = color("bottom");
        layer.inset = part.number("inset");
        layer.insetEnds = part.number("ends", layer.inset);
        // Unless given, the corner shrinks with the inset and the curves stay parallel: a skin's
        // corner of 8 leaves 5 at an inset of 3.
        layer.corner = part.number("corner", std::max(0.0, node.number("corner") - layer.inset));
        layer.width = part.number(layer.kind == Look::Shadow ? "blur" : "width", 2);
        layer.y = part.number("y");
        layer.dash = part.number("dash");
        look->dotted = look->dotted || layer.dash > 0;
        std::string_view round = part.get("round", node.get("round", "all"));
        layer.roundTop = round != "bottom" && round != "none",
        layer.roundBottom = round != "top" && round != "none";
        layer.side = part.get("side", "bottom")[0];
        // Three blurs of half the width each reach 1.5 widths, and the shift comes on top: blur 6
        // and y 3 without inset need 6 * 1.5 + 3 = 12.
        if (layer.kind == Look::Shadow)
            look->spread = std::max(look->spread, layer.width * 1.5 + std::abs(layer.y) - layer.inset);
        // The ends must hold whatever changes from left to right, such as curves and blur, because
        // the middle is stretched from two columns of pixels.
        look->ends = std::max(look->ends, layer.inset + layer.corner + layer.width * 1.5 + 2);
        if (layer.kind == Look::Edge) look->ends = std::max(look->ends, layer.insetEnds + 4);
        look->layers.push_back(layer);
    }
}

ImagePtr Skin::Look::render(int width, int height, double scale) const {
    cairo_surface_t* surface = cairo_image_surface_create(CAIRO_FORMAT_ARGB32, width, height);
    if (cairo_surface_status(surface) != CAIRO_STATUS_SUCCESS) { // larger than a picture can be
        cairo_surface_destroy(surface);
        return nullptr;
    }
    cairo_t* c = cairo_create(surface);
    cairo_scale(c, scale, scale);
    // The part itself in the theme's units; the spread around it is room for the shadow.
    Rect whole{spread, spread, width / scale - 2 * spread, height / scale - 2 * spread};
    for (const Layer& layer : layers) {
        Rect r{whole.x + layer.inset, whole.y + layer.inset, whole.width - 2 * layer.inset,
               whole.height - 2 * layer.inset};
        double half = layer.width / 2;
        cairo_set_source_rgba(c, layer.top.red, layer.top.green, layer.top.blue, layer.top.alpha);
        if (layer.kind == Fill) {
            cairo_pattern_t* run = cairo_pattern_create_linear(0, r.y, 0, r.bottom());
            cairo_pattern_add_color_stop_rgba(run, 0, layer.top.red, layer.top.green, layer.top.blue,
                                              layer.top.alpha);
            cairo_pattern_add_color_stop_rgba(run, 1, layer.bottom.red, layer.bottom.green, layer.bottom.blue,
                                              layer.bottom.alpha);
            outline(c, r, layer.corner, layer.roundTop, layer.roundBottom);
            cairo_set_source(c, run);
            cairo_fill(c);
            cairo_pattern_destroy(run);
        } else if (layer.kind == Line) {
            // A stroke lies half on either side of its path, so the path moves in by half the
            // width and the outer rim meets `r`.
            outline(c, {r.x + half, r.y + half, r.width - 2 * half, r.height - 2 * half}, layer.corner - half,
                    layer.roundTop, layer.roundBottom);
            cairo_set_line_width(c, layer.width);
            cairo_stroke(c);
        } else if (layer.kind == Edge) {
            bool upright = layer.side == 'l' || layer.side == 'r',
                 far = layer.side == 'b' || layer.side == 'r';
            // `inset` moves the line away from its side, whereas `insetEnds` shortens it at both
            // ends, measured from the whole part.
            double across = far ? (upright ? r.right() : r.bottom()) - half : (upright ? r.x : r.y) + half;
            double from = (upright ? whole.y : whole.x) + layer.insetEnds;
            double to = (upright ? whole.bottom() : whole.right()) - layer.insetEnds;
            cairo_set_line_width(c, layer.width);
            if (layer.dash > 0) cairo_set_dash(c, &layer.dash, 1, 0);
            cairo_move_to(c, upright ? across : from, upright ? from : across);
            cairo_line_to(c, upright ? across : to, upright ? to : across);
            cairo_stroke(c);
            // The dashes would otherwise carry over to the lines of later layers.
            cairo_set_dash(c, nullptr, 0, 0);
        } else {
            // The shape is drawn as plain coverage, blurred in pixels, and then used as a mask for
            // the layer's colour. `round` has no effect on a shadow.
            cairo_surface_t* mask = cairo_image_surface_create(CAIRO_FORMAT_A8, width, height);
            cairo_t* m = cairo_create(mask);
            cairo_scale(m, scale, scale);
            outline(m, {r.x, r.y + layer.y, r.width, r.height}, layer.corner, true, true);
            cairo_fill(m);
            cairo_destroy(m);
            // Cairo wants a flush before its pixels are touched directly, and the mark afterwards
            // to notice the change.
            cairo_surface_flush(mask);
            int stride = cairo_image_surface_get_stride(mask);
            unsigned char* data = cairo_image_surface_get_data(mask);
            std::vector<float> values(std::size_t(width) * height);
            for (int y = 0; y < height; ++y)
                for (int x = 0; x < width; ++x) values[std::size_t(y) * width + x] = data[y * stride + x];
            blur(values, width, height, std::max(1, int(layer.width * scale / 2)));
            for (int y = 0; y < height; ++y)
                for (int x = 0; x < width; ++x)
                    data[y * stride + x] =
                        (unsigned char)(std::min(255.f, values[std::size_t(y) * width + x] + 0.5f));
            cairo_surface_mark_dirty(mask);
            cairo_save(c);
            // The mask is already in pixels, so the scale must not apply to it a second time.
            cairo_identity_matrix(c);
            cairo_mask_surface(c, mask, 0, 0);
            cairo_restore(c);
            cairo_surface_destroy(mask);
        }
    }
    cairo_destroy(c);
    cairo_surface_flush(surface);
    auto image = std::make_shared<Image>(width, height);
    int stride = cairo_image_surface_get_stride(surface);
    const unsigned char* data = cairo_image_surface_get_data(surface);
    for (int y = 0; y < height; ++y) {
        auto* row = reinterpret_cast<const std::uint32_t*>(data + std::size_t(y) * stride);
        for (int x = 0; x < width; ++x) {
            // Cairo stores colours multiplied by their alpha, and here they are divided by it
            // again. With alpha 128, a stored 64 becomes (64 * 255 + 64) / 128 = 128. Fully clear
            // pixels are skipped, as there is nothing to divide by.
            std::uint32_t pixel = row[x], alpha = pixel >> 24;
            if (!alpha) continue;
            auto whole = [&](int shift) {
                return std::min(255u, ((pixel >> shift & 255) * 255 + alpha / 2) / alpha) << shift;
            };
            image->setPixel(x, y, alpha << 24 | whole(16) | whole(8) | whole(0));
        }
    }
    cairo_surface_destroy(surface);
    return image;
}

static std::map<std::string, Skin, std::less<>>& skins() {
    static std::map<std::string, Skin, std::less<>> all;
    return all;
}

// The reference stays good when more skins join, since a map doesn't move its entries.
const Skin& Skin::named(std::string_view name) {
    auto found = skins().find(name);
    if (found == skins().end())
        found = skins().emplace(std::string(name), Skin(Theme::current().style("skin", name))).first;
    return found->second;
}

void Skin::forgetAll() {
    // Parts hold on to their skins, so these stay where they are and get a new look.
    for (auto& [name, skin] : skins()) skin = Skin(Theme::current().style("skin", name));
}

void Skin::draw(Painter& painter, const Rect& r) const {
    if (r.empty()) return;
    // Steps of 1/32 hit the usual windows exactly, and something that grows slowly isn't drawn anew at every
    // frame.
    int steps = std::clamp(int(std::lround(painter.scale() * 32)), 4, 128);
    double scale = steps / 32.0, spread = look->spread, ends = look->ends + spread;
    int height = std::max(1, int(std::ceil((r.height + 2 * spread) * scale)));
    double full = r.width + 2 * spread;
    // A picture that stretches serves every width of the same height and scale. Narrow parts,
    // whose ends would nearly touch, and dotted ones get a picture of their own width.
    bool stretches = !look->dotted && full > 2 * ends + 8;
    int end = int(std::ceil(ends * scale)),
        width = stretches ? 2 * end + 4 : std::max(1, int(std::ceil(full * scale)));
    // This has to come before the lookup, because `image` below refers into the map. A picture
    // that couldn't be made stays null there and is tried again at the next draw.
    if (look->drawn.size() > 200) look->drawn.clear(); // something changes its size again and again
    ImagePtr& image = look->drawn[{stretches ? 0 : width, height, steps}];
    if (!image) image = look->render(width, height, scale);
    if (!image) return;
    double x = r.x - spread, y = r.y - spread, h = r.height + 2 * spread;
    if (stretches) {
        // Measured back from whole pixels, so the ends keep their proportions. With `end` = 31 the
        // picture is 66 wide: columns 0 to 30 and 35 to 65 are the ends, 32 and 33 fill the
        // middle. Columns 31 and 34 are left out, so that smoothing doesn't draw the ends into the
        // stretch.
        double side = end / scale, tall = height;
        painter.image(image, {x, y, side, h}, {0, 0, double(end), tall});
        painter.image(image, {x + side, y, full - 2 * side, h}, {end + 1.0, 0, 2, tall});
        painter.image(image, {x + full - side, y, side, h}, {double(width - end), 0, double(end), tall});
    } else {
        painter.image(image, {x, y, full, h});
    }
    // The paper isn't part of the kept picture, so its grain doesn't stretch.
    if (look->paper >= 0)
        drawPaper(painter, {r.x + look->paper, r.y + look->paper, r.width - 2 * look->paper,
                            r.height - 2 * look->paper});
}

} // namespace stage
