#pragma once
#include "stage/Geometry.h"
#include <cstdint>
#include <functional>
#include <memory>
#include <span>
#include <string>
#include <vector>

namespace stage {

/// Pixels in memory, 0xAARRGGBB, opacity not multiplied in. Shared, never changed once it is shown.
class Image {
  public:
    Image(int width, int height, std::uint32_t fill = 0);
    int width() const { return myWidth; }
    int height() const { return myHeight; }
    std::uint32_t pixel(int x, int y) const { return data[std::size_t(y) * myWidth + x]; }
    void setPixel(int x, int y, std::uint32_t value) { data[std::size_t(y) * myWidth + x] = value; }
    std::span<std::uint32_t> pixels() { return data; }
    std::span<const std::uint32_t> pixels() const { return data; }

    /// PNG, JPEG or SVG, told apart by their first bytes. Null when it can't be read or has more than
    /// `maxPixels`, which is checked before anything is decoded.
    static std::shared_ptr<Image> decode(std::span<const std::uint8_t> bytes,
                                         std::size_t maxPixels = 64u << 20);
    /// By path of `files::contentFile`. Read once and shared while somebody shows it.
    static std::shared_ptr<const Image> load(const std::string& path);
    /// The same without waiting: reads and decodes on another thread and calls `done` on the program's own,
    /// in a later tick, with null when the file can't be read. `halvings` asks for a copy half as wide and
    /// high, a quarter, …
    static void loadLater(const std::string& path, std::function<void(std::shared_ptr<const Image>)> done,
                          int halvings = 0);
    static bool
    finishLoading(); ///< waits for all that `loadLater` has under way, and delivers it; false: nothing was
    std::vector<std::uint8_t> toPng() const;
    std::vector<std::uint8_t> toJpeg(int quality = 80) const; ///< on white
    bool savePng(const std::string& path) const;
    std::shared_ptr<Image> scaled(int width, int height) const;

    /// Half as wide and high, each pixel the mean of four: what small copies of large pictures are drawn
    /// from.
    std::shared_ptr<Image> halved() const;
    const std::uint64_t id; ///< never used twice; the graphics card's copies are kept under it

  private:
    int myWidth, myHeight;
    std::vector<std::uint32_t> data;
};

using ImagePtr = std::shared_ptr<const Image>;

} // namespace stage
