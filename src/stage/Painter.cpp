#include "stage/Painter.h"
#include "stage/Font.h"
#include "stage/Shape.h"
#include "stage/Textures.h"
#include "stage/SystemWindow.h"
#include <cmath>
#include <cstddef>
#include <cstdio>
#include <cstdlib>

namespace stage {

// Colours stay numbers with opacity multiplied in. A picture's own tint is a factor and an offset at every
// corner, so pictures with different tints go in one call; only a colour matrix needs a call of its own.
struct Corner {
    float x, y, u, v;
    std::int16_t factor[4]; // in 1/1024
    std::int16_t offset[4]; // in 1/8160, which is 255 x 32
    bool operator==(const Corner&) const = default;
};

static const char* const cornerProgram = R"(
attribute vec2 place, spot;
attribute vec4 factor, offset;
uniform vec4 view;
varying vec2 where;
varying vec4 times, plus;
void main() {
    where = spot;
    times = factor / 1024.0;
    plus = offset / 8160.0;
    gl_Position = vec4(place * view.xy + view.zw, 0.0, 1.0);
})";
// High precision: Mesa's software OpenGL is three times as slow with the halves that "mediump" stands for.
static const char* const tintProgram = R"(
precision highp float;
uniform sampler2D picture;
varying vec2 where;
varying vec4 times, plus;
void main() {
    vec4 seen = texture2D(picture, where);
    vec4 color = seen * times + plus * seen.a;
    gl_FragColor = vec4(clamp(color.rgb, 0.0, color.a), color.a);
})";
static const char* const matrixProgram = R"(
precision highp float;
uniform sampler2D picture;
uniform mat4 turn;
uniform vec4 shift;
varying vec2 where;
varying vec4 times, plus;
void main() {
    vec4 seen = texture2D(picture, where);
    vec4 color = seen * times + plus * seen.a;
    if (color.a <= 0.0) discard;
    color = clamp(turn * vec4(clamp(color.rgb / color.a, 0.0, 1.0), color.a) + shift, 0.0, 1.0);
    gl_FragColor = vec4(color.rgb * color.a, color.a);
})";

static GLuint compile(GLenum kind, const char* source) {
    GLuint shader = glCreateShader(kind);
    glShaderSource(shader, 1, &source, nullptr);
    glCompileShader(shader);
    GLint good;
    glGetShaderiv(shader, GL_COMPILE_STATUS, &good);
    if (!good) {
        char why[1000];
        glGetShaderInfoLog(shader, sizeof why, nullptr, why);
        std::fprintf(stderr, "The graphics card refuses a program: %s\n", why);
        std::exit(1);
    }
    return shader;
}

struct Program {
    GLuint name;
    GLint view, turn, shift;
    explicit Program(const char* source) : name(glCreateProgram()) {
        glAttachShader(name, compile(GL_VERTEX_SHADER, cornerProgram));
        glAttachShader(name, compile(GL_FRAGMENT_SHADER, source));
        const char* inputs[] = {"place", "spot", "factor", "offset"};
        for (int i = 0; i < 4; ++i) glBindAttribLocation(name, i, inputs[i]);
        glLinkProgram(name);
        view = glGetUniformLocation(name, "view");
        turn = glGetUniformLocation(name, "turn");
        shift = glGetUniformLocation(name, "shift");
    }
};

/// A picture in the card's memory that can be drawn on; its first row is the top one.
struct Target {
    GLuint frame = 0, texture = 0;
    int width = 0, height = 0;
    bool inUse = false;
    int unused = 0; // pictures since; after eight it goes
};

/// All that the card is told for one picture. It is collected first: a window that shows the same already is
/// left alone, and the machine rests.
struct Drawing {
    struct Blend { // of what comes with what is there
        GLenum source = GL_ONE, destination = GL_ONE_MINUS_SRC_ALPHA;
        bool operator==(const Blend&) const = default;
    };
    struct Call {
        Target* target; // null: the window
        Rect view;      // nothing outside is touched
        std::optional<Color> wipe;
        GLuint texture = 0;
        std::optional<ColorMatrix> filter = {};
        Blend blend = {};
        std::size_t corner = 0, index = 0, count = 0; // its first ones below
        bool operator==(const Call&) const = default;
    };
    Rect place;        // in the window
    long textures = 0; // how often these have changed
    std::vector<Call> calls;
    std::vector<Corner> corners;
    std::vector<std::uint16_t> indices; // from the call's first corner
    bool operator==(const Drawing&) const = default;
    void clear() { calls.clear(), corners.clear(), indices.clear(); }
};

/// What lasts from one picture to the next.
struct Graphics {
    Program tint{tintProgram}, matrix{matrixProgram};
    Textures textures;
    GLuint corners, indices;
    std::vector<std::unique_ptr<Target>> targets;
    Drawing shown; ///< in the window
    Drawing spare; ///< room for the next picture

    Graphics() {
        glGenBuffers(1, &corners);
        glGenBuffers(1, &indices);
    }
    static Graphics& get() {
        SystemWindow::needGraphics();
        static Graphics* graphics = new Graphics; // its context goes with the program
        return *graphics;
    }
    Target& target(int width, int height) {
        for (auto& one : targets)
            if (!one->inUse && one->width == width && one->height == height)
                return one->inUse = true, one->unused = 0, *one;
        auto made = std::make_unique<Target>();
        made->width = width, made->height = height, made->inUse = true;
        glGenTextures(1, &made->texture);
        glBindTexture(GL_TEXTURE_2D, made->texture);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_NEAREST);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_NEAREST);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
        glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA, width, height, 0, GL_RGBA, GL_UNSIGNED_BYTE, nullptr);
        glGenFramebuffers(1, &made->frame);
        glBindFramebuffer(GL_FRAMEBUFFER, made->frame);
        glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, made->texture, 0);
        return *targets.emplace_back(std::move(made));
    }
    void nextPicture() {
        textures.nextPicture();
        std::erase_if(targets, [](auto& one) {
            if (one->inUse || ++one->unused < 8) return false;
            glDeleteFramebuffers(1, &one->frame);
            glDeleteTextures(1, &one->texture);
            return true;
        });
    }
};

/// All tints above an object in one: colour x factor + offset.
struct Tint {
    float factor[3] = {1, 1, 1}, offset[3] = {0, 0, 0};
    void add(const ColorTransform& inner) {
        const float factors[3] = {inner.red, inner.green, inner.blue};
        const int offsets[3] = {inner.redOffset, inner.greenOffset, inner.blueOffset};
        for (int i = 0; i < 3; ++i) {
            offset[i] += factor[i] * float(offsets[i]) / 255;
            factor[i] *= factors[i];
        }
    }
};

static ColorMatrix chain(const ColorMatrix& first, const Tint& tint, const ColorMatrix* last) {
    ColorMatrix m = first;
    for (int row = 0; row < 3; ++row) {
        for (int i = 0; i < 5; ++i) m.value[row * 5 + i] *= tint.factor[row];
        m.value[row * 5 + 4] += tint.offset[row] * 255;
    }
    if (!last) return m;
    ColorMatrix all;
    for (int row = 0; row < 4; ++row)
        for (int column = 0; column < 5; ++column) {
            float sum = column == 4 ? last->value[row * 5 + 4] : 0;
            for (int i = 0; i < 4; ++i) sum += last->value[row * 5 + i] * m.value[i * 5 + column];
            all.value[row * 5 + column] = sum;
        }
    return all;
}

struct Painter::State {
    Matrix matrix;
    double scale = 1;
    Tint tint;
    const ColorMatrix* filter = nullptr; // comes after the tint
    float alpha = 1;
    Rect view; // in pixels; nothing outside is drawn
};

struct Painter::Work {
    Graphics& graphics = Graphics::get();
    int width, height;
    SystemWindow* window;
    Target* target = nullptr; // null: the window
    State now;

    Drawing all = std::move(graphics.spare);
    std::size_t corner = 0, index = 0; // where the batch begins
    GLuint texture = 0;
    const ColorMatrix* filter = nullptr;
    Rect view; // of the batch
    Drawing::Blend blend;

    void flush();
    void draw() const;
    Corner* add(int cornerCount, GLuint wanted);
    void quad(const Textures::Spot& spot, const Rect& to, const std::int16_t* factor,
              const std::int16_t* offset = nullptr);
    void color(const float rgb[3], float alpha, std::int16_t* factor) const;
    void whole(Target& from, GLenum source, GLenum destination);
};

/// The batch ends here.
void Painter::Work::flush() {
    if (all.indices.size() > index)
        all.calls.push_back({.target = target,
                             .view = view,
                             .texture = texture,
                             .filter = filter ? std::optional(*filter) : std::nullopt,
                             .blend = blend,
                             .corner = corner,
                             .index = index,
                             .count = all.indices.size() - index});
    corner = all.corners.size(), index = all.indices.size();
}

/// Room for more corners in a batch that has this texture; a new one begins when they don't fit.
Corner* Painter::Work::add(int count, GLuint wanted) {
    if (texture != wanted || filter != now.filter || view != now.view ||
        all.corners.size() - corner + count > 65535) {
        flush();
        texture = wanted, filter = now.filter, view = now.view;
    }
    std::size_t first = all.corners.size();
    all.corners.resize(first + count);
    return &all.corners[first];
}

void Painter::Work::draw() const {
    glBindFramebuffer(GL_FRAMEBUFFER, target ? target->frame : 0);
    glDisable(GL_SCISSOR_TEST);
    glClearColor(0, 0, 0, window ? 1 : 0);
    glClear(GL_COLOR_BUFFER_BIT);
    glBindBuffer(GL_ARRAY_BUFFER, graphics.corners);
    glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(all.corners.size() * sizeof(Corner)), all.corners.data(),
                 GL_STREAM_DRAW);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, graphics.indices);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, GLsizeiptr(all.indices.size() * 2), all.indices.data(),
                 GL_STREAM_DRAW);
    glEnable(GL_BLEND);
    glEnable(GL_SCISSOR_TEST);
    for (const Drawing::Call& call : all.calls) {
        glBindFramebuffer(GL_FRAMEBUFFER, call.target ? call.target->frame : 0);
        const Point at = call.target ? Point{} : Point{all.place.x, all.place.y};
        const Rect& view = call.view;
        glScissor(int(at.x + view.x), int(at.y + (call.target ? view.y : height - view.bottom())),
                  int(view.width), int(view.height));
        if (call.wipe) {
            auto part = [&](int shift) { return (*call.wipe >> shift & 255) / 255.f; };
            glClearColor(part(16), part(8), part(0), part(24));
            glClear(GL_COLOR_BUFFER_BIT);
            continue;
        }
        glViewport(int(at.x), int(at.y), width, height);
        const Program& used = call.filter ? graphics.matrix : graphics.tint;
        glUseProgram(used.name);
        // A window's rows go upward, a picture's downward.
        float up = call.target ? 1 : -1;
        glUniform4f(used.view, 2.f / width, up * 2.f / height, -1, -up);
        if (call.filter) {
            const float* m = call.filter->value;
            float turn[16], shift[4];
            for (int row = 0; row < 4; ++row) {
                for (int column = 0; column < 4; ++column) turn[column * 4 + row] = m[row * 5 + column];
                shift[row] = m[row * 5 + 4] / 255;
            }
            glUniformMatrix4fv(used.turn, 1, GL_FALSE, turn);
            glUniform4fv(used.shift, 1, shift);
        }
        glBindTexture(GL_TEXTURE_2D, call.texture);
        glBlendFunc(call.blend.source, call.blend.destination);
        auto input = [&](int index, int count, GLenum type, std::size_t at) {
            glEnableVertexAttribArray(index);
            glVertexAttribPointer(index, count, type, GL_FALSE, sizeof(Corner),
                                  reinterpret_cast<void*>(call.corner * sizeof(Corner) + at));
        };
        input(0, 2, GL_FLOAT, offsetof(Corner, x));
        input(1, 2, GL_FLOAT, offsetof(Corner, u));
        input(2, 4, GL_SHORT, offsetof(Corner, factor));
        input(3, 4, GL_SHORT, offsetof(Corner, offset));
        glDrawElements(GL_TRIANGLES, GLsizei(call.count), GL_UNSIGNED_SHORT,
                       reinterpret_cast<void*>(call.index * 2));
    }
}

void Painter::Work::quad(const Textures::Spot& spot, const Rect& to, const std::int16_t* factor,
                         const std::int16_t* offset) {
    Corner* corner = add(4, spot.texture);
    auto first = std::uint16_t(corner - &all.corners[this->corner]);
    for (int i = 0; i < 4; ++i, ++corner) {
        bool right = i & 1, low = i & 2;
        Point p = now.matrix.apply(Point{right ? to.right() : to.x, low ? to.bottom() : to.y});
        *corner = {float(p.x), float(p.y), right ? spot.right : spot.left, low ? spot.bottom : spot.top,
                   {},         {}};
        std::copy_n(factor, 4, corner->factor);
        if (offset) std::copy_n(offset, 4, corner->offset);
    }
    for (int i : {0, 1, 2, 2, 1, 3}) all.indices.push_back(std::uint16_t(first + i));
}

/// What becomes of a plain colour under all tints above it.
void Painter::Work::color(const float rgb[3], float alpha, std::int16_t* factor) const {
    float all = std::clamp(alpha * now.alpha, 0.f, 1.f);
    for (int i = 0; i < 3; ++i)
        factor[i] = std::int16_t(
            std::lround(std::clamp(rgb[i] * now.tint.factor[i] + now.tint.offset[i], 0.f, 1.f) * all * 1024));
    factor[3] = std::int16_t(std::lround(all * 1024));
}

/// Lays one target over the present one.
void Painter::Work::whole(Target& from, GLenum source, GLenum destination) {
    flush();
    State before = now;
    now.matrix = {}, now.filter = nullptr;
    const std::int16_t plain[4] = {1024, 1024, 1024, 1024};
    blend = {source, destination};
    quad({from.texture, 0, 0, 1, 1}, {0, 0, double(width), double(height)}, plain);
    flush();
    blend = {};
    now = before;
}

Painter::Painter(int width, int height, SystemWindow* window)
    : work(new Work{.width = width, .height = height, .window = window}) {
    work->now.view = {0, 0, double(width), double(height)};
    work->graphics.nextPicture();
    if (!window) work->target = &work->graphics.target(width, height);
    const Point corner = window ? window->corner() : Point{};
    work->all.place = {corner.x, corner.y, double(width), double(height)};
}

Painter::~Painter() {
    if (work->target) work->target->inUse = false;
    work->all.clear();
    work->graphics.spare = std::move(work->all);
}

void Painter::clear(Color color) {
    work->all.calls.push_back({.target = work->target, .view = work->now.view, .wipe = color | 0xff000000});
}

bool Painter::finish() {
    Work& w = *work;
    w.flush();
    w.all.textures = w.graphics.textures.changes();
    if (w.window && !w.window->isWiped() && w.all == w.graphics.shown) return false;
    w.draw();
    if (w.window) std::swap(w.all, w.graphics.shown);
    else glFinish();
    return true;
}

ImagePtr Painter::picture() {
    finish();
    auto image = std::make_shared<Image>(work->width, work->height);
    auto pixels = image->pixels();
    glPixelStorei(GL_PACK_ALIGNMENT, 4);
    glReadPixels(0, 0, work->width, work->height, GL_RGBA, GL_UNSIGNED_BYTE, pixels.data());
    for (auto& p : pixels) {
        std::uint32_t a = p >> 24, r = p & 255, g = p >> 8 & 255, b = p >> 16 & 255;
        if (a != 255 && a) {
            auto full = [a](std::uint32_t v) { return std::min(255u, (v * 255 + a / 2) / a); };
            r = full(r), g = full(g), b = full(b);
        }
        p = a << 24 | r << 16 | g << 8 | b;
    }
    return image;
}

const Matrix& Painter::matrix() const { return work->now.matrix; }
double Painter::scale() const { return work->now.scale; }
bool Painter::sees(const Rect& r) const { return work->now.matrix.apply(r).touches(work->now.view); }

static double scaleOf(const Matrix& m) { return std::sqrt(std::abs(m.a * m.d - m.b * m.c)); }

void Painter::place(const Matrix& matrix) {
    work->now.matrix = matrix.then(work->now.matrix);
    work->now.scale = scaleOf(work->now.matrix);
}

static Rect wholePixels(const Rect& r, const Rect& within) {
    double left = std::max(std::round(r.x), within.x), top = std::max(std::round(r.y), within.y);
    return {left, top, std::max(0.0, std::min(std::round(r.right()), within.right()) - left),
            std::max(0.0, std::min(std::round(r.bottom()), within.bottom()) - top)};
}

static bool upright(const Matrix& m) { return (m.b == 0 && m.c == 0) || (m.a == 0 && m.d == 0); }

/// Outlines and some letters reach a little beyond their object's bounds.
static Rect widened(const Rect& r) { return {r.x - 8, r.y - 8, r.width + 16, r.height + 16}; }

void Painter::child(const DisplayObject& object) {
    if (!object.visible || object.alpha <= 0 || object.isMask) return;
    Work& w = *work;
    Matrix matrix = object.matrix().then(w.now.matrix);
    // Containers leave it to their children: adding up their bounds costs as much as asking each child.
    if (!object.isContainer && !matrix.apply(object.bounds()).touches(widened(w.now.view))) return;

    State before = w.now;
    w.now.matrix = matrix;
    w.now.scale = scaleOf(matrix);
    w.now.alpha *= float(std::min(object.alpha, 1.0));
    if (object.color) w.now.tint.add(*object.color);
    ColorMatrix combined;
    if (object.filter) { // holds all that stands above the object; its own tint comes first
        combined = chain(*object.filter, before.tint, before.filter);
        w.now.tint = {};
        if (object.color) w.now.tint.add(*object.color);
        w.now.filter = &combined;
    }

    // Windows on lists are upright rectangles; cutting there costs nothing. Any other edge takes a picture in
    // between.
    DisplayObject* mask = object.mask();
    const Shape* shape = dynamic_cast<const Shape*>(mask);
    std::optional<Rect> window = shape ? shape->plainRect() : std::nullopt;
    Matrix maskMatrix =
        mask ? mask->matrixToStage().then(object.matrixToStage().inverse()).then(matrix) : Matrix{};
    Shape cut;
    if (mask && window && upright(maskMatrix)) {
        w.now.view = wholePixels(maskMatrix.apply(*window), w.now.view);
        mask = nullptr;
    }
    if (object.clip && upright(matrix)) {
        w.now.view = wholePixels(matrix.apply(*object.clip), w.now.view);
    } else if (object.clip && !mask) {
        cut.rect(*object.clip, {.fill = 0xffffff});
        mask = &cut, maskMatrix = matrix;
    }

    if (!w.now.view.empty()) {
        if (mask) masked(object, *mask, maskMatrix);
        else object.draw(*this);
    }
    if (w.filter == &combined) w.flush(); // it ends here
    w.now = before;
}

void Painter::masked(const DisplayObject& object, const DisplayObject& mask, const Matrix& maskMatrix) {
    Work& w = *work;
    Rect seen = maskMatrix.apply(mask.bounds());
    seen = {std::floor(seen.x) - 1, std::floor(seen.y) - 1, std::ceil(seen.width) + 3,
            std::ceil(seen.height) + 3};
    w.now.view = wholePixels(seen, w.now.view);
    if (w.now.view.empty()) return;
    w.flush();
    Target* outer = w.target;
    State inner = w.now;
    auto layer = [&]() -> Target& {
        w.target = &w.graphics.target(w.width, w.height);
        w.all.calls.push_back({.target = w.target, .view = inner.view, .wipe = 0});
        return *w.target;
    };
    Target& stencil = layer();
    w.now = State{.matrix = maskMatrix, .scale = scaleOf(maskMatrix), .view = inner.view};
    mask.draw(*this);
    w.flush();
    Target& content = layer();
    w.now = inner;
    object.draw(*this);
    w.whole(stencil, GL_ZERO, GL_SRC_ALPHA);
    w.target = outer;
    w.whole(content, GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    stencil.inUse = content.inUse = false;
}

void Painter::image(const ImagePtr& image, const Rect& to, const Rect& from) {
    Work& w = *work;
    if (!image || to.empty() || !sees(to)) return;
    double width = image->width(), height = image->height();
    Rect part = from.empty() ? Rect{0, 0, width, height} : from;
    double scale = w.now.scale * std::sqrt(to.width * to.height / (part.width * part.height));
    Textures::Spot spot = w.graphics.textures.find(image, scale);
    float across = (spot.right - spot.left) / float(width), down = (spot.bottom - spot.top) / float(height);
    spot = {spot.texture, spot.left + across * float(part.x), spot.top + down * float(part.y),
            spot.left + across * float(part.right()), spot.top + down * float(part.bottom())};
    std::int16_t factor[4], offset[4] = {};
    for (int i = 0; i < 3; ++i) {
        factor[i] =
            std::int16_t(std::lround(std::clamp(w.now.tint.factor[i] * w.now.alpha, -31.f, 31.f) * 1024));
        offset[i] =
            std::int16_t(std::lround(std::clamp(w.now.tint.offset[i] * w.now.alpha, -4.f, 4.f) * 8160));
    }
    factor[3] = std::int16_t(std::lround(w.now.alpha * 1024));
    w.quad(spot, to, factor, offset);
}

void Painter::rect(const Rect& r, Color color, double alpha) {
    if (!sees(r)) return;
    const float rgb[3] = {(color >> 16 & 255) / 255.f, (color >> 8 & 255) / 255.f, (color & 255) / 255.f};
    std::int16_t factor[4];
    work->color(rgb, float(alpha), factor);
    work->quad(work->graphics.textures.white(), r, factor);
}

void Painter::mesh(const Mesh& mesh, bool inPixels) {
    Work& w = *work;
    if (mesh.triangles.empty()) return;
    const Matrix matrix = inPixels ? Matrix{} : w.now.matrix;
    const Textures::Spot& white = w.graphics.textures.white();
    Corner* corner = w.add(int(mesh.corners.size()), white.texture);
    const auto first = corner - &w.all.corners[w.corner];
    for (auto& from : mesh.corners) {
        Point p = matrix.apply(Point{from.x, from.y});
        *corner = {float(p.x), float(p.y), white.left, white.top, {}, {}};
        const float rgb[3] = {from.red, from.green, from.blue};
        w.color(rgb, from.alpha, corner++->factor);
    }
    for (auto index : mesh.triangles) w.all.indices.push_back(std::uint16_t(first + index));
}

void Painter::glyph(const Face& face, unsigned index, double size, Point baseline, Color color, double alpha,
                    double rasterScale) {
    Work& w = *work;
    if (rasterScale <= 0) rasterScale = w.now.scale;
    double pixels = std::min(size * rasterScale, 400.0); // larger letters are stretched
    if (pixels < 1) return;
    double unit = size / pixels; // of one raster pixel, in the object's coordinates
    const Matrix& m = w.now.matrix;
    Point at = m.apply(baseline);
    int quarter = 0;
    bool exact = m.b == 0 && m.c == 0 && m.a > 0 && m.d > 0 && std::abs(unit * m.a - 1) < 0.01;
    if (exact) { // letters stand on whole rows of pixels, and on quarters from left to right
        double quarters = std::round(at.x * 4);
        quarter = int(quarters - 4 * std::floor(quarters / 4));
        at = {std::floor(quarters / 4), std::round(at.y)};
    }
    const Textures::Glyph& glyph = w.graphics.textures.find(face, index, pixels, quarter);
    if (!glyph.width) return;
    const float rgb[3] = {(color >> 16 & 255) / 255.f, (color >> 8 & 255) / 255.f, (color & 255) / 255.f};
    std::int16_t factor[4];
    w.color(rgb, float(alpha), factor);
    State before = w.now;
    Rect box{double(glyph.x), double(glyph.y), double(glyph.width), double(glyph.height)};
    if (exact) w.now.matrix = {1, 0, 0, 1, at.x, at.y};
    else w.now.matrix = Matrix{unit, 0, 0, unit, baseline.x, baseline.y}.then(m);
    if (w.now.matrix.apply(box).touches(w.now.view)) w.quad(glyph, box, factor);
    w.now.matrix = before.matrix;
}

} // namespace stage
