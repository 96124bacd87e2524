#include "editor/OfficerPortrait.h"
#include <gtest/gtest.h>

/// A camera keeps the picture as it was held and writes beside it which way is up.
TEST(OfficerPortrait, aPhotographStandsHoweverTheCameraWasHeld) {
    stage::Image photograph(64, 32, 0xffffffff); // white, and three corners in colours
    for (int y = 0; y < 16; ++y)
        for (int x = 0; x < 32; ++x) {
            photograph.setPixel(x, y, 0xffff0000);
            photograph.setPixel(x + 32, y, 0xff00ff00);
            photograph.setPixel(x, y + 16, 0xff0000ff);
        }
    const auto jpeg = photograph.toJpeg(95);

    constexpr std::uint32_t red = 0xff0000, green = 0x00ff00, blue = 0x0000ff, white = 0xffffff;
    const std::uint32_t topLeft[] = {red, green, white, blue, red, blue, white, green};
    for (int held = 1; held <= 8; ++held) {
        const std::uint8_t mark[] = {0xff, 0xe1, 0, 34, 'E', 'x', 'i', 'f', 0, 0,
                                     'M',  'M',  0, 42, 0,   0,   0,   8,   0, 1,
                                     1,    0x12, 0, 3,  0,   0,   0,   1,   0, std::uint8_t(held),
                                     0,    0,    0, 0,  0,   0};
        auto file = jpeg;
        file.insert(file.begin() + 2, std::begin(mark), std::end(mark));
        const stage::ImagePtr seen = decodePicture(file);
        ASSERT_TRUE(seen) << held;
        EXPECT_EQ(seen->width(), held < 5 ? 64 : 32) << held;
        const std::uint32_t corner = seen->pixel(8, 8);
        for (int shift : {0, 8, 16})
            EXPECT_NEAR(double(corner >> shift & 255), double(topLeft[held - 1] >> shift & 255), 20) << held;
    }
}
