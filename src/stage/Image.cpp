/*
 * Decodes PNG, JPEG and SVG into pixels with opacity kept apart from colour, and writes, shrinks
 * and scales them. Files go through `readShared`, where users of the same edition and size share
 * one picture as long as somebody holds it. `load` does this at once; `loadLater` hands it to two
 * threads, whose results wait until the clock's tick or `finishLoading` passes them to the
 * callbacks. Decoding runs outside the locks, so a picture may be read twice at the same time, but
 * only one copy is shared.
 */
#include "stage/Image.h"
#include "stage/Clock.h"
#include "stage/Files.h"
#include <SDL2/SDL_log.h>
#include <cairo.h>
#include <cmath>
#include <condition_variable>
#include <csetjmp>
#include <cstdio>
#include <cstring>
#include <deque>
#include <jpeglib.h>
#include <jerror.h>
#include <librsvg/rsvg.h>
#include <map>
#include <mutex>
#include <png.h>
#include <thread>
#include <utility>

namespace stage {

static std::uint64_t nextId() {
    // Atomic, because the loading threads make pictures too.
    static std::atomic<std::uint64_t> last = 0;
    return ++last;
}

// Negative sizes count as 0 and give a picture without pixels.
Image::Image(int width, int height, std::uint32_t fill)
    : id(nextId()), myWidth(std::max(width, 0)), myHeight(std::max(height, 0)),
      data(std::size_t(myWidth) * std::size_t(myHeight), fill) {}

// Reading. 0xAARRGGBB lies in memory as B, G, R, A.

static bool allowed(double width, double height, std::size_t maxPixels) {
    // Reckoned in floating point, so huge sizes can't overflow. With 64 << 20 pixels allowed, 8192
    // by 8192 just passes.
    return width >= 1 && height >= 1 && width * height <= double(maxPixels);
}

static std::shared_ptr<Image> readPng(std::span<const std::uint8_t> bytes, std::size_t maxPixels) {
    png_image png{.version = PNG_IMAGE_VERSION};
    std::shared_ptr<Image> image;
    // Only the header is read here, so the size is checked before memory is taken for the pixels.
    if (png_image_begin_read_from_memory(&png, bytes.data(), bytes.size()) &&
        allowed(png.width, png.height, maxPixels)) {
        png.format = PNG_FORMAT_BGRA;
        image = std::make_shared<Image>(int(png.width), int(png.height));
        if (!png_image_finish_read(&png, nullptr, image->pixels().data(), 0, nullptr)) image = nullptr;
    }
    png_image_free(&png);
    return image;
}

// The library knows only the base part; its callbacks cast back to reach these two fields.
struct JpegErrors : jpeg_error_mgr {
    std::jmp_buf out;
    bool endedEarly = false; // the library fills the rest with grey; that is no picture to show
};

/// Nothing with a destructor may live between `setjmp` and an error, so the picture is made by the caller.
static bool readJpegInto(std::span<const std::uint8_t> bytes, std::size_t maxPixels, int eighths,
                         std::shared_ptr<Image>& image) {
    jpeg_decompress_struct jpeg;
    JpegErrors errors;
    jpeg.err = jpeg_std_error(&errors);
    // The library requires that this never returns, so it jumps back to the `setjmp` below.
    errors.error_exit = [](j_common_ptr info) { std::longjmp(static_cast<JpegErrors*>(info->err)->out, 1); };
    errors.emit_message = [](j_common_ptr info, int) {
        int code = info->err->msg_code;
        if (code == JWRN_JPEG_EOF || code == JWRN_HIT_MARKER)
            static_cast<JpegErrors*>(info->err)->endedEarly = true;
    };
    // Reached by the jump from any later error. `image` may then be half filled, and the caller
    // drops it.
    if (setjmp(errors.out)) {
        jpeg_destroy_decompress(&jpeg);
        return false;
    }
    jpeg_create_decompress(&jpeg);
    jpeg_mem_src(&jpeg, bytes.data(), bytes.size());
    jpeg_read_header(&jpeg, TRUE);
    // The limit holds for the full size, even if a smaller copy is read.
    bool good = allowed(jpeg.image_width, jpeg.image_height, maxPixels);
    if (good) {
        jpeg.out_color_space = JCS_EXT_BGRA;
        // Scaled sizes are rounded up, as in `halved`: 1001 pixels at 4 eighths give 501, at 1
        // eighth 126, the same as halving three times.
        jpeg.scale_num = unsigned(eighths), jpeg.scale_denom = 8;
        jpeg_start_decompress(&jpeg);
        image = std::make_shared<Image>(int(jpeg.output_width), int(jpeg.output_height));
        while (jpeg.output_scanline < jpeg.output_height) {
            auto* row =
                reinterpret_cast<JSAMPLE*>(image->pixels().data() + jpeg.output_scanline * jpeg.output_width);
            jpeg_read_scanlines(&jpeg, &row, 1);
        }
        jpeg_finish_decompress(&jpeg);
        // Asked only after the last row, since the data may end anywhere before.
        good = !errors.endedEarly;
    }
    jpeg_destroy_decompress(&jpeg);
    return good;
}

static std::shared_ptr<Image> readSvg(std::span<const std::uint8_t> bytes, std::size_t maxPixels) {
    std::shared_ptr<Image> image;
    RsvgHandle* svg = rsvg_handle_new_from_data(bytes.data(), bytes.size(), nullptr);
    if (!svg) return nullptr;
    double width = 0, height = 0;
    // Without a size in pixels, as with percentages, the view box gives it. If that is missing
    // too, the size stays 0 and is refused below.
    if (!rsvg_handle_get_intrinsic_size_in_pixels(svg, &width, &height)) {
        RsvgRectangle box{};
        gboolean hasWidth, hasHeight, hasBox;
        RsvgLength w, h;
        rsvg_handle_get_intrinsic_dimensions(svg, &hasWidth, &w, &hasHeight, &h, &hasBox, &box);
        if (hasBox) width = box.width, height = box.height;
    }
    width = std::ceil(width), height = std::ceil(height);
    // Cairo's image surfaces reach to 32767 pixels a side.
    if (allowed(width, height, maxPixels) && width < 32768 && height < 32768) {
        image = std::make_shared<Image>(int(width), int(height));
        auto* memory = reinterpret_cast<unsigned char*>(image->pixels().data());
        // The surface draws straight into the picture's own memory, so it must be gone before the
        // pixels are changed below.
        cairo_surface_t* surface = cairo_image_surface_create_for_data(
            memory, CAIRO_FORMAT_ARGB32, int(width), int(height), int(width) * 4);
        cairo_t* cairo = cairo_create(surface);
        RsvgRectangle all{0, 0, width, height};
        bool good = rsvg_handle_render_document(svg, cairo, &all, nullptr);
        cairo_destroy(cairo);
        cairo_surface_destroy(surface);
        if (!good) image = nullptr;
    }
    g_object_unref(svg);
    if (image)
        for (auto& p : image->pixels()) { // cairo has opacity multiplied in
            std::uint32_t a = p >> 24;
            if (a == 0 || a == 255) continue;
            auto full = [a, p](int shift) {
                // With opacity 128 a stored 64 becomes (64 * 255 + 64) / 128 = 128. Opacity 0 was
                // skipped above, as it would divide by zero.
                return std::min(255u, ((p >> shift & 255) * 255 + a / 2) / a) << shift;
            };
            p = a << 24 | full(16) | full(8) | full(0);
        }
    return image;
}

/// A smaller copy is made while reading where the format can do that: a far view of a large map asks for
/// hundreds.
static std::shared_ptr<Image> decodeReduced(std::span<const std::uint8_t> bytes, std::size_t maxPixels,
                                            int halvings) {
    auto begins = [&](const char* with) {
        return bytes.size() > std::strlen(with) && !std::memcmp(bytes.data(), with, std::strlen(with));
    };
    // An SVG may begin with a declaration or comments, so its tag is looked for in the first 1000
    // bytes.
    std::string_view start(reinterpret_cast<const char*>(bytes.data()),
                           std::min<std::size_t>(bytes.size(), 1000));
    std::shared_ptr<Image> image;
    if (begins("\x89PNG")) {
        image = readPng(bytes, maxPixels);
    } else if (begins("\xff\xd8")) {
        // JPEG can take up to three halvings: of 5, three are done at 1 eighth while reading and
        // two are left for the loop below.
        int whileReading = std::min(halvings, 3);
        halvings -= whileReading;
        if (!readJpegInto(bytes, maxPixels, 8 >> whileReading, image)) image = nullptr;
    } else if (start.find("<svg") != start.npos) {
        image = readSvg(bytes, maxPixels);
    }
    for (; image && halvings > 0; --halvings) image = image->halved();
    return image;
}

std::shared_ptr<Image> Image::decode(std::span<const std::uint8_t> bytes, std::size_t maxPixels) {
    return decodeReduced(bytes, maxPixels, 0);
}

// Files: read once, shared while in use

static std::mutex sharedLock;
// Weak, so the list keeps no picture alive; `sharedLock` guards the list, not the decoding.
static std::map<std::string, std::weak_ptr<const Image>> shared;

static ImagePtr readShared(const std::string& full, int halvings) {
    // A changed file gets a new key, and so does each reduction: two halvings add 'c'.
    const std::string key = files::edition(full) + char('a' + halvings);
    {
        std::lock_guard lock(sharedLock);
        if (auto found = shared.find(key); found != shared.end())
            if (auto image = found->second.lock()) return image;
    }
    auto bytes = files::read(full);
    ImagePtr image = bytes ? decodeReduced(*bytes, 64u << 20, halvings) : nullptr;
    if (!image) {
        SDL_Log("picture %s %s", full.c_str(), bytes ? "can't be decoded" : "can't be read");
        // A damaged fetched file gives way to the one the program brought, which is shared under
        // its own key. Failures aren't remembered, so the next call tries the file again.
        const std::string own = files::contentFileBehind(full);
        return own.empty() ? nullptr : readShared(own, halvings);
    }
    std::lock_guard lock(sharedLock);
    // Entries whose picture is gone are swept out only once the list has grown past 4000; those in
    // use stay.
    if (shared.size() > 4000) std::erase_if(shared, [](auto& entry) { return entry.second.expired(); });
    auto& held = shared[key];
    if (auto first = held.lock()) return first; // the other thread has read it meanwhile
    held = image;
    return image;
}

ImagePtr Image::load(const std::string& path) { return readShared(files::contentFile(path), 0); }

/// Two threads that decode, and the program's own that fetches what is ready at the end of every tick.
struct Loader {
    struct Job {
        std::string path;
        std::function<void(ImagePtr)> done;
        int halvings;
        ImagePtr image;
    };
    std::mutex lock;
    std::condition_variable wake, ready;
    // Both queues and `working` are guarded by `lock`. Jobs finish in the order in which decoding
    // ends, not the one in which they were asked for.
    std::deque<Job> waiting, finished;
    // Jobs taken by a thread and not yet finished; without this count they would be in neither
    // queue and seem done.
    int working = 0;
    bool ending = false;
    TimerId ticking = 0;
    std::vector<std::thread> threads;

    static Loader& get() {
        static Loader loader;
        return loader;
    }
    ~Loader() {
        {
            std::lock_guard guard(lock);
            // Set under the lock, so no thread can miss it between its test and its wait. Waiting
            // jobs are dropped without a call of `done`; one being decoded is completed first.
            ending = true;
        }
        wake.notify_all();
        for (auto& thread : threads) thread.join();
    }
    void work() {
        std::unique_lock guard(lock);
        while (true) {
            wake.wait(guard, [this] { return ending || !waiting.empty(); });
            if (ending) return;
            Job job = std::move(waiting.front());
            waiting.pop_front();
            ++working;
            // Decoding takes long, so the others may use the queues meanwhile.
            guard.unlock();
            job.image = readShared(job.path, job.halvings);
            guard.lock();
            // In one hold of the lock with the line below, so that `finishLoading` can't see the
            // job as neither working nor finished.
            --working;
            finished.push_back(std::move(job));
            ready.notify_all();
        }
    }
    /// Each picture costs time when it is first drawn; large ones are spread over several ticks, so that
    /// nothing jerks.
    void deliver(std::size_t maxPixels) {
        std::deque<Job> jobs;
        {
            std::lock_guard guard(lock);
            // The sum is tested before each picture is added, so one larger than the limit still
            // gets through. With a limit of 1048576, two pictures of 600000 pixels go in one tick
            // and a third waits.
            for (std::size_t pixels = 0; !finished.empty() && pixels < maxPixels; finished.pop_front()) {
                if (auto& image = finished.front().image) pixels += image->pixels().size();
                jobs.push_back(std::move(finished.front()));
            }
            if (jobs.empty() && waiting.empty() && !working) Clock::main().cancel(std::exchange(ticking, 0));
        }
        // Called without the lock, since `done` may call `loadLater`, which takes it. A picture
        // that couldn't be read arrives as null.
        for (auto& job : jobs) job.done(std::move(job.image));
    }
};

void Image::loadLater(const std::string& path, std::function<void(ImagePtr)> done, int halvings) {
    Loader& loader = Loader::get();
    while (loader.threads.size() < 2) loader.threads.emplace_back([&loader] { loader.work(); });
    {
        // The path is resolved now, not when a thread takes the job. Halvings are held to 0 to 9,
        // which keeps the mark in the key a single letter.
        std::lock_guard guard(loader.lock);
        loader.waiting.push_back(
            {files::contentFile(path), std::move(done), std::clamp(halvings, 0, 9), nullptr});
    }
    loader.wake.notify_one();
    if (!Clock::main().running(loader.ticking))
        loader.ticking = Clock::main().everyTick([&loader] { loader.deliver(1u << 20); });
}

// Waits for all that was asked for and runs the callbacks in the calling thread, round after
// round, until they ask for nothing more. The result tells whether there was anything to deliver.
bool Image::finishLoading() {
    Loader& loader = Loader::get();
    for (bool any = false;; any = true) {
        {
            std::unique_lock guard(loader.lock);
            loader.ready.wait(guard, [&] { return loader.waiting.empty() && !loader.working; });
            if (loader.finished.empty()) return any;
        }
        loader.deliver(~std::size_t(0)); // which may ask for more
    }
}

// Writing

std::vector<std::uint8_t> Image::toPng() const {
    png_image png{
        .version = PNG_IMAGE_VERSION, .width = png_uint_32(myWidth), .height = png_uint_32(myHeight)};
    png.format = PNG_FORMAT_BGRA;
    png_alloc_size_t size = 0;
    // Without a buffer this call only finds the size needed; the second one writes.
    if (!png_image_write_to_memory(&png, nullptr, &size, 0, data.data(), 0, nullptr)) return {};
    std::vector<std::uint8_t> bytes(size);
    if (!png_image_write_to_memory(&png, bytes.data(), &size, 0, data.data(), 0, nullptr)) return {};
    bytes.resize(size);
    return bytes;
}

std::vector<std::uint8_t> Image::toJpeg(int quality) const {
    // The library refuses such sizes, and its standard error handler would end the program.
    if (!myWidth || !myHeight || myWidth > 65500 || myHeight > 65500) return {};
    jpeg_compress_struct jpeg;
    jpeg_error_mgr errors;
    jpeg.err = jpeg_std_error(&errors);
    jpeg_create_compress(&jpeg);
    unsigned char* memory = nullptr;
    unsigned long size = 0;
    jpeg_mem_dest(&jpeg, &memory, &size);
    jpeg.image_width = JDIMENSION(myWidth), jpeg.image_height = JDIMENSION(myHeight);
    // Must be set before `jpeg_set_defaults`, which chooses its settings by the colour space.
    jpeg.input_components = 3, jpeg.in_color_space = JCS_RGB;
    jpeg_set_defaults(&jpeg);
    jpeg_set_quality(&jpeg, std::clamp(quality, 1, 100), TRUE);
    jpeg_start_compress(&jpeg, TRUE);
    std::vector<JSAMPLE> row(std::size_t(myWidth) * 3);
    for (int y = 0; y < myHeight; ++y) {
        for (int x = 0; x < myWidth; ++x) {
            std::uint32_t p = pixel(x, y), a = p >> 24;
            // JPEG has no opacity, so the picture is laid on white: black at opacity 128 becomes
            // (255 * 127 + 127) / 255 = 127.
            for (int i = 0; i < 3; ++i)
                row[std::size_t(x) * 3 + i] =
                    JSAMPLE(((p >> (16 - 8 * i) & 255) * a + 255 * (255 - a) + 127) / 255);
        }
        JSAMPLE* start = row.data();
        jpeg_write_scanlines(&jpeg, &start, 1);
    }
    jpeg_finish_compress(&jpeg);
    std::vector<std::uint8_t> bytes(memory, memory + size);
    jpeg_destroy_compress(&jpeg);
    // The library allocated this buffer and leaves it to the caller, so it is freed once the bytes
    // are copied.
    std::free(memory);
    return bytes;
}

// False also when the picture can't be encoded; then nothing is written.
bool Image::savePng(const std::string& path) const {
    auto bytes = toPng();
    return !bytes.empty() && files::write(path, bytes.data(), bytes.size());
}

// Sizes

std::shared_ptr<Image> Image::halved() const {
    // Odd sizes are rounded up: 5 columns become 3, and the last of them takes the old column 4
    // twice.
    auto half = std::make_shared<Image>((myWidth + 1) / 2, (myHeight + 1) / 2);
    for (int y = 0; y < half->height(); ++y)
        for (int x = 0; x < half->width(); ++x) {
            int right = std::min(2 * x + 1, myWidth - 1), low = std::min(2 * y + 1, myHeight - 1);
            std::uint32_t all[4] = {pixel(2 * x, 2 * y), pixel(right, 2 * y), pixel(2 * x, low),
                                    pixel(right, low)};
            std::uint32_t a = 0, r = 0, g = 0, b = 0;
            for (std::uint32_t p : all) {
                // Colours count by their opacity, so the hidden colour of clear pixels doesn't
                // bleed in. One opaque red pixel among three clear ones gives opacity 64 and still
                // full red.
                std::uint32_t weight = p >> 24;
                a += weight, r += (p >> 16 & 255) * weight, g += (p >> 8 & 255) * weight,
                    b += (p & 255) * weight;
            }
            if (a)
                half->setPixel(
                    x, y, (a + 2) / 4 << 24 | (r + a / 2) / a << 16 | (g + a / 2) / a << 8 | (b + a / 2) / a);
        }
    return half;
}

/// For each new place: the first old one that counts, and the weights of those that follow it.
struct Weights {
    int first;
    std::vector<float> of;
};
static std::vector<Weights> weigh(int from, int to) {
    std::vector<Weights> all;
    // When shrinking, the reach grows with the step, so that no old pixel is passed over. When
    // enlarging, it stays 1, which blends two neighbours.
    double step = double(from) / to, reach = std::max(step, 1.0);
    for (int i = 0; i < to; ++i) {
        // From 4 to 2 the step is 2, and the first middle is 0.5: the old places 0, 1 and 2 weigh
        // 0.75, 0.75 and 0.25.
        double middle = (i + 0.5) * step - 0.5, sum = 0;
        Weights w{std::max(0, int(std::ceil(middle - reach))), {}};
        for (int j = w.first; j <= std::min(from - 1, int(std::floor(middle + reach))); ++j) {
            w.of.push_back(float(std::max(0.0, 1 - std::abs(j - middle) / reach)));
            sum += w.of.back();
        }
        // Makes the weights add up to 1, also at the borders, where some places are cut off;
        // otherwise the picture would change its brightness or opacity there.
        for (float& one : w.of) one = float(one / sum);
        all.push_back(std::move(w));
    }
    return all;
}

std::shared_ptr<Image> Image::scaled(int width, int height) const {
    auto result = std::make_shared<Image>(width, height);
    if (data.empty() || result->data.empty()) return result;
    using Sum = std::array<float, 4>; // opacity, then the colours multiplied with it
    auto across = weigh(myWidth, width), down = weigh(myHeight, height);
    // First only the width is changed, then the height from these sums. They stay unrounded
    // floats, so rounding happens once, at the end.
    std::vector<Sum> rows(std::size_t(width) * myHeight);
    for (int y = 0; y < myHeight; ++y)
        for (int x = 0; x < width; ++x) {
            Sum& sum = rows[std::size_t(y) * width + x];
            for (std::size_t i = 0; i < across[x].of.size(); ++i) {
                std::uint32_t p = pixel(across[x].first + int(i), y);
                float a = float(p >> 24) * across[x].of[i];
                sum[0] += a;
                for (int part = 0; part < 3; ++part) sum[part + 1] += a * float(p >> (16 - 8 * part) & 255);
            }
        }
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x) {
            Sum sum{};
            for (std::size_t i = 0; i < down[y].of.size(); ++i)
                for (int part = 0; part < 4; ++part)
                    sum[part] += rows[std::size_t(down[y].first + int(i)) * width + x][part] * down[y].of[i];
            auto whole = [](float v) { return std::uint32_t(std::clamp(v + 0.5f, 0.f, 255.f)); };
            // Dividing by the opacity gives the plain colour back: half opaque red and half clear
            // sum to 127.5 and 255 * 127.5, which gives opacity 128 and red 255. Where nothing is
            // visible there is nothing to divide by, and the pixel stays as it was made.
            if (sum[0] > 0)
                result->setPixel(x, y,
                                 whole(sum[0]) << 24 | whole(sum[1] / sum[0]) << 16 |
                                     whole(sum[2] / sum[0]) << 8 | whole(sum[3] / sum[0]));
        }
    return result;
}

} // namespace stage
