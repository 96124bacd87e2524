#include "editor/OfficerPortrait.h"
#include "core/DataFolder.h"
#include "core/Json.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "kit/Portrait.h"
#include "model/hero/Hero.h"
#include "stage/Files.h"
#include <algorithm>
#include <cmath>
#include <ctime>
#include <nlohmann/json.hpp>

using namespace stage;

void showOfficer(Portrait& portrait, const Hero& officer) {
    Hero shown = officer;
    shown.BirthRound = story().nGameRounds - std::max(officer.BirthRound, 0) * 36;
    portrait.show(&shown);
}

/// The same picture with its longer side no longer than this.
static ImagePtr within(ImagePtr picture, double side) {
    const double scale = side / std::max(picture->width(), picture->height());
    auto part = [scale](int length) { return std::max(1, int(std::round(length * scale))); };
    return picture->scaled(part(picture->width()), part(picture->height()));
}

ImagePtr decodePicture(std::span<const std::uint8_t> bytes) {
    const bool known = bytes.size() > 4 && (bytes[0] == 0xff || bytes[0] == 0x89);
    ImagePtr picture = known ? Image::decode(bytes) : nullptr;
    // A photograph fills two hundred megabytes; the portrait needs a thousandth of it.
    return picture && std::max(picture->width(), picture->height()) > 1000 ? within(picture, 1000) : picture;
}

std::string keepPicture(const Image& picture) {
    constexpr int side = 250;
    const ImagePtr whole = within(std::make_shared<Image>(picture), side);
    Image square(side, side, 0xff000000);
    const int left = (side - whole->width()) / 2, top = (side - whole->height()) / 2;
    for (int y = 0; y < whole->height(); ++y)
        for (int x = 0; x < whole->width(); ++x) {
            const std::uint32_t p = whole->pixel(x, y), a = p >> 24;
            auto onBlack = [=](int shift) { return (p >> shift & 255) * a / 255 << shift; };
            square.setPixel(left + x, top + y, 0xff000000 | onBlack(16) | onBlack(8) | onBlack(0));
        }
    char stamp[32];
    const std::time_t now = std::time(nullptr);
    std::strftime(stamp, sizeof stamp, "img_%Y%m%d%H%M%S", std::localtime(&now));
    std::string file;
    for (int copy = 1; file.empty() || files::exists(datafolder::path(datafolder::PACKAGES + file)); ++copy)
        file = std::string("self/") + stamp + (copy > 1 ? "_" + std::to_string(copy) : "") + ".jpg";
    const auto jpeg = square.toJpeg(80);
    return files::write(datafolder::path(datafolder::PACKAGES + file), jpeg.data(), jpeg.size()) ? file : "";
}

std::string ownPortrait(const std::string& file) {
    return encodeJSON({{"thumb", Json::array({{{"type", 2}, {"path", file}}})}});
}
