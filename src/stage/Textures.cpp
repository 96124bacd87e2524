#include "stage/Textures.h"
#include "stage/Font.h"
#include <algorithm>
#include <cmath>
#include <utility>

namespace stage {

static void setFilter(GLuint texture) {
    const GLint filter = Textures::smooth ? GL_LINEAR : GL_NEAREST;
    glBindTexture(GL_TEXTURE_2D, texture);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, filter);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, filter);
}

static GLuint makeTexture(int width, int height, const void* pixels) {
    GLuint texture;
    glGenTextures(1, &texture);
    setFilter(texture);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA, width, height, 0, GL_RGBA, GL_UNSIGNED_BYTE, pixels);
    return texture;
}

/// 0xAARRGGBB to bytes R, G, B, A with opacity multiplied in, so that smooth edges keep their colour.
static std::uint32_t forCard(std::uint32_t p) {
    std::uint32_t a = p >> 24, r = p >> 16 & 255, g = p >> 8 & 255, b = p & 255;
    if (a != 255) r = (r * a + 127) / 255, g = (g * a + 127) / 255, b = (b * a + 127) / 255;
    return r | g << 8 | b << 16 | a << 24;
}

Textures::Textures() { dropPages(); }

Textures::~Textures() {
    for (auto& page : pages) glDeleteTextures(1, &page.texture);
    for (auto& [key, one] : large) glDeleteTextures(1, &one.spot.texture);
}

void Textures::dropPages() {
    for (auto& page : pages) glDeleteTextures(1, &page.texture);
    pages.clear(), shelves.clear(), small.clear(), glyphs.clear();
    std::vector<std::uint32_t> white(5 * 5, 0xffffffff);
    whiteSpot = put(white.data(), 3, 3);
    float x = (whiteSpot.left + whiteSpot.right) / 2, y = (whiteSpot.top + whiteSpot.bottom) / 2;
    whiteSpot = {whiteSpot.texture, x, y, x, y};
}

Textures::Spot Textures::put(const std::uint32_t* rgba, int width, int height) {
    int w = width + 2, h = height + 2;
    auto shelf = std::find_if(shelves.begin(), shelves.end(), [&](const Shelf& s) {
        return s.height >= h && s.height <= h + h / 4 + 8 && s.x + w <= pageSide;
    });
    if (shelf == shelves.end()) {
        int height = std::min((h + 7) / 8 * 8, pageSide);
        if (pages.empty() || pages.back().used + height > pageSide)
            pages.push_back({makeTexture(pageSide, pageSide, nullptr)});
        Page& page = pages.back();
        shelf = shelves.insert(shelves.end(), {page.texture, page.used, height});
        page.used += height;
    }
    glBindTexture(GL_TEXTURE_2D, shelf->texture);
    glTexSubImage2D(GL_TEXTURE_2D, 0, shelf->x, shelf->top, w, h, GL_RGBA, GL_UNSIGNED_BYTE, rgba);
    const float side = pageSide, x = float(shelf->x + 1), y = float(shelf->top + 1);
    shelf->x += w, ++changed;
    return {shelf->texture, x / side, y / side, (x + width) / side, (y + height) / side};
}

Textures::Spot Textures::find(const ImagePtr& image, double scale) {
    int halvings = 0;
    while (scale <= 0.5 && halvings < 12) scale *= 2, ++halvings;
    std::uint64_t key = image->id << 4 | halvings;
    if (auto found = small.find(key); found != small.end()) return found->second;
    if (auto found = large.find(key); found != large.end()) {
        found->second.seen = turn;
        return found->second.spot;
    }
    ImagePtr shown = image;
    for (int i = 0; i < halvings; ++i) shown = shown->halved();
    int width = shown->width(), height = shown->height();
    auto pixels = shown->pixels();
    if (width <= 320 && height <= 320) { // the border repeats the edge, so that neighbours never shine in
        std::vector<std::uint32_t> rgba(std::size_t(width + 2) * (height + 2));
        auto to = rgba.begin();
        for (int y = -1; y <= height; ++y)
            for (int x = -1; x <= width; ++x)
                *to++ = forCard(
                    pixels[std::size_t(std::clamp(y, 0, height - 1)) * width + std::clamp(x, 0, width - 1)]);
        return small[key] = put(rgba.data(), width, height);
    }
    std::vector<std::uint32_t> rgba(pixels.size());
    std::transform(pixels.begin(), pixels.end(), rgba.begin(), forCard);
    Large made{{makeTexture(width, height, rgba.data()), 0, 0, 1, 1}, rgba.size() * 4, turn};
    largeBytes += made.bytes, ++changed;
    return large.emplace(key, made).first->second.spot;
}

const Textures::Glyph& Textures::find(const Face& face, unsigned index, double pixels, int quarter) {
    auto size = std::uint64_t(std::lround(pixels * 8));
    std::uint64_t key =
        std::uint64_t(face.id) << 48 | size << 26 | std::uint64_t(index) << 2 | std::uint64_t(quarter);
    auto found = glyphs.find(key);
    if (found != glyphs.end()) return found->second;
    Face::Raster raster = face.render(index, size / 8.0, quarter / 4.0);
    Glyph glyph;
    if (raster.width && raster.height && raster.width < pageSide - 2 && raster.height < pageSide - 2) {
        std::vector<std::uint32_t> rgba(std::size_t(raster.width + 2) * (raster.height + 2));
        for (int y = 0; y < raster.height; ++y)
            for (int x = 0; x < raster.width; ++x)
                rgba[std::size_t(y + 1) * (raster.width + 2) + x + 1] =
                    raster.coverage[y * raster.width + x] * 0x01010101u;
        static_cast<Spot&>(glyph) = put(rgba.data(), raster.width, raster.height);
        glyph.x = raster.left, glyph.y = -raster.top, glyph.width = raster.width,
        glyph.height = raster.height;
    }
    return glyphs[key] = glyph;
}

void Textures::nextPicture() {
    ++turn;
    if (std::exchange(wasSmooth, smooth) != smooth) {
        ++changed;
        for (auto& page : pages) setFilter(page.texture);
        for (auto& [key, one] : large) setFilter(one.spot.texture);
    }
    // Pages fill up with sizes and pictures that are long gone; from time to time they begin anew.
    if (pages.size() > 5) dropPages();
    if (turn % 16) return;
    const std::size_t enough = 256u << 20;
    for (auto it = large.begin(); it != large.end();) {
        long unseen = turn - it->second.seen;
        if (unseen > 600 || (unseen > 60 && largeBytes > enough)) {
            glDeleteTextures(1, &it->second.spot.texture);
            largeBytes -= it->second.bytes;
            it = large.erase(it);
        } else {
            ++it;
        }
    }
}

} // namespace stage
