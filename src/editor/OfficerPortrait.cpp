/*
 * Brings portraits in and out: it shows an officer at his age, decodes a picture the player chose,
 * and keeps it as a square JPEG among the packages. decodePicture() shrinks and turns the picture,
 * keepPicture() writes it and returns its path, and ownPortrait() wraps that path in the
 * description which an officer carries.
 */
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
    if (officer.BirthRound < 0) return portrait.show(officer.ThumbPath); // his age isn't chosen yet
    Hero shown = officer;
    // Turns the age in years into the round of birth, at 36 rounds a year: somebody of 20 in round
    // 100 was born in round -620. It happens on a copy, so the officer keeps his age.
    shown.BirthRound = story().nGameRounds - officer.BirthRound * 36;
    portrait.show(&shown);
}

/// The same picture with its longer side no longer than this.
static ImagePtr within(ImagePtr picture, double side) {
    // Also enlarges what is smaller, so a caller who doesn't want that must check first: 100 by 50
    // with side 250 becomes 250 by 125. A very thin picture keeps at least one pixel of width or
    // height.
    const double scale = side / std::max(picture->width(), picture->height());
    auto part = [scale](int length) { return std::max(1, int(std::round(length * scale))); };
    return picture->scaled(part(picture->width()), part(picture->height()));
}

/// How the camera was held, as a JPEG says in its head: 1, upright, to 8.
static int heldAs(std::span<const std::uint8_t> file) {
    bool lowFirst = false;
    auto number = [&](std::size_t at, int bytes) {
        std::size_t value = 0;
        for (int i = 0; i < bytes; ++i) {
            const std::size_t from = at + std::size_t(lowFirst ? bytes - 1 - i : i);
            // Beyond the end of the file it reads zeros, so a file cut short ends the walk instead
            // of reading foreign memory.
            value = value << 8 | (from < file.size() ? file[from] : 0);
        }
        return value;
    };
    // Goes from segment to segment until the image data begin. Their lengths have the high byte
    // first whatever the Exif block uses; `lowFirst` is set only inside that block, and the
    // function returns before another length is read.
    for (std::size_t at = 2; number(at, 1) == 0xff && number(at + 1, 1) != 0xda;
         at += 2 + number(at + 2, 2)) {
        if (number(at + 1, 1) != 0xe1 || number(at + 4, 4) != 0x45786966) continue; // "Exif"
        const std::size_t head = at + 10;
        lowFirst = number(head, 2) == 0x4949;
        const std::size_t list = head + number(head + 4, 4), count = number(list, 2);
        for (std::size_t entry = list + 2; entry < list + 2 + 12 * count && entry < file.size(); entry += 12)
            if (number(entry, 2) == 0x112) return int(number(entry + 8, 2));
        return 1;
    }
    return 1;
}

static ImagePtr upright(const ImagePtr& picture, int held) {
    if (!picture || held < 2 || held > 8) return picture;
    // From 5 on the sides are swapped. With 6, a picture of 4 by 3 becomes 3 by 4, and its upper
    // left pixel comes from the lower left of the source, (0, 2).
    const bool turned = held >= 5, fromRight = held == 2 || held == 3 || held == 7 || held == 8,
               fromBelow = held == 3 || held == 4 || held == 6 || held == 7;
    const int width = picture->width(), height = picture->height();
    auto result = std::make_shared<Image>(turned ? height : width, turned ? width : height);
    for (int y = 0; y < result->height(); ++y)
        for (int x = 0; x < result->width(); ++x) {
            const int across = turned ? y : x, down = turned ? x : y;
            result->setPixel(x, y,
                             picture->pixel(fromRight ? width - 1 - across : across,
                                            fromBelow ? height - 1 - down : down));
        }
    return result;
}

ImagePtr decodePicture(std::span<const std::uint8_t> bytes) {
    const bool known = bytes.size() > 4 && (bytes[0] == 0xff || bytes[0] == 0x89);
    ImagePtr picture = known ? Image::decode(bytes) : nullptr;
    // A photograph fills two hundred megabytes; the portrait needs a thousandth of it.
    if (picture && std::max(picture->width(), picture->height()) > 1000) picture = within(picture, 1000);
    // The position is read from the original bytes, as the decoded pixels don't tell it. Turning
    // comes after shrinking, because it goes pixel by pixel.
    return upright(picture, heldAs(bytes));
}

std::string keepPicture(const Image& picture) {
    constexpr int side = 250;
    const ImagePtr whole = within(std::make_shared<Image>(picture), side);
    Image square(side, side, 0xff000000);
    // Centres the picture and leaves black bars: 400 by 200 becomes 250 by 125, with `left` 0 and
    // `top` 62.
    const int left = (side - whole->width()) / 2, top = (side - whole->height()) / 2;
    for (int y = 0; y < whole->height(); ++y)
        for (int x = 0; x < whole->width(); ++x) {
            const std::uint32_t p = whole->pixel(x, y), a = p >> 24;
            // A JPEG has no transparency, so each colour is darkened by its alpha: 200 at alpha
            // 128 becomes 100.
            auto onBlack = [=](int shift) { return (p >> shift & 255) * a / 255 << shift; };
            square.setPixel(left + x, top + y, 0xff000000 | onBlack(16) | onBlack(8) | onBlack(0));
        }
    char stamp[32];
    const std::time_t now = std::time(nullptr);
    std::strftime(stamp, sizeof stamp, "img_%Y%m%d%H%M%S", std::localtime(&now));
    std::string file;
    // Two pictures kept within the same second would share a name; the second gets "_2", the next
    // "_3".
    for (int copy = 1; file.empty() || files::exists(datafolder::path(datafolder::PACKAGES + file)); ++copy)
        file = std::string("self/") + stamp + (copy > 1 ? "_" + std::to_string(copy) : "") + ".jpg";
    const auto jpeg = square.toJpeg(80);
    // The path is relative to the packages folder, which the caller has to put in front to reach
    // the file. An empty one means that it wasn't written.
    return files::write(datafolder::path(datafolder::PACKAGES + file), jpeg.data(), jpeg.size()) ? file : "";
}

// Takes the path as keepPicture() returns it; the result belongs in ThumbPath.
std::string ownPortrait(const std::string& file) {
    return encodeJSON({{"thumb", Json::array({{{"type", 2}, {"path", file}}})}});
}
