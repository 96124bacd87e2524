/*
 * Checks pictures from decoding to display: formats and damaged data, scaling, loading in the
 * background and loading only what is in view. Most tests start from small pictures painted in
 * memory, so the expected pixels are known exactly. Those with a Stage drive it by hand, since
 * loaded pictures arrive and unused ones go as it ticks and draws.
 */
#include "stage/Files.h"
#include "stage/Picture.h"
#include "stage/Stage.h"
#include "stage/TempFolder.h"
#include <gtest/gtest.h>

using namespace stage;

// The left half is half transparent white, the right half solid blue, so one picture tests both
// alpha and colour.
static std::shared_ptr<Image> sample() {
    auto image = std::make_shared<Image>(40, 30, 0xff3060c0);
    for (int y = 0; y < 30; ++y)
        for (int x = 0; x < 20; ++x) image->setPixel(x, y, 0x80ffffff);
    return image;
}

TEST(Image, goesThroughFormats) {
    auto png = Image::decode(sample()->toPng());
    ASSERT_TRUE(png);
    EXPECT_TRUE(std::ranges::equal(png->pixels(), sample()->pixels()));
    auto jpeg = Image::decode(sample()->toJpeg(95));
    ASSERT_TRUE(jpeg);
    EXPECT_EQ(jpeg->width(), 40);
    // JPEG is lossy, so the blue byte may be off by a few steps.
    EXPECT_NEAR(int(jpeg->pixel(35, 5) & 255), 0xc0, 6);
    // White at half strength stays 0xff on white, but would drop to about 0x80 on black.
    EXPECT_NEAR(int(jpeg->pixel(3, 5) & 255), 0xff, 6) << "what shines through lies on white";
    std::string svg =
        "<svg xmlns='http://www.w3.org/2000/svg' width='20' height='10'><rect width='10' height='10' "
        "fill='#ff0000' fill-opacity='0.5'/></svg>";
    auto drawn = Image::decode({reinterpret_cast<const std::uint8_t*>(svg.data()), svg.size()});
    ASSERT_TRUE(drawn);
    EXPECT_EQ(drawn->width(), 20);
    // The colour stays at full 0xff beside an alpha of 0x80, so pixels are not multiplied by their
    // alpha.
    EXPECT_EQ(drawn->pixel(5, 5), 0x80ff0000);
    EXPECT_EQ(drawn->pixel(15, 5), 0u);
}

TEST(Image, refusesWhatIsBrokenOrTooLarge) {
    for (auto whole : {sample()->toPng(), sample()->toJpeg()}) {
        // The limit counts pixels: 40 * 30 is just 1200, which passes, and 1199 is one too few.
        EXPECT_TRUE(Image::decode(whole, 1200));
        EXPECT_FALSE(Image::decode(whole, 1199));
        // Cuts stop 20 bytes before the end, where a decoder may already have the whole picture.
        // Adding to length instead of subtracting from the size avoids unsigned underflow.
        for (std::size_t length = 0; length + 20 < whole.size(); length += 7)
            EXPECT_FALSE(Image::decode(std::span(whole).first(length))) << length;
        for (std::size_t i = 0; i < whole.size(); i += 3) { // must not crash, whatever comes out
            auto bent = whole;
            bent[i] ^= 0x55;
            // A changed byte may claim a huge size, and the limit of 1 << 20 pixels bounds what
            // decoding it can cost.
            Image::decode(bent, 1 << 20);
        }
    }
    for (std::string text : {"", "not a picture", "<svg",
                             "<svg xmlns='http://www.w3.org/2000/svg' width='99999' height='99999'/>"})
        EXPECT_FALSE(Image::decode({reinterpret_cast<const std::uint8_t*>(text.data()), text.size()}))
            << text;
}

TEST(Image, aDamagedFetchedPictureGivesWayToTheProgramsOwn) {
    TempFolder folder;
    const std::string program = files::programFolder();
    files::setProgramFolder(folder / "program");
    files::setContentFolder(folder / "fetched");
    files::makeFolder(folder / "program");
    ASSERT_TRUE(Image(30, 20, 0xffc02020).savePng(folder / "program/battle.png"));
    for (const char* damaged : {"", "half a picture"}) {
        files::writeText(folder / "fetched/battle.png", damaged);
        // A width of 30 can only come from the program's picture, as the fetched file of that name
        // doesn't decode.
        const ImagePtr image = Image::load("battle.png");
        ASSERT_TRUE(image);
        EXPECT_EQ(image->width(), 30);
    }
    files::setContentFolder("");
    files::setProgramFolder(program);
}

TEST(Image, scalesWithoutDarkEdges) {
    auto image = std::make_shared<Image>(40, 40); // transparent black around white
    for (int y = 10; y < 30; ++y)
        for (int x = 10; x < 30; ++x) image->setPixel(x, y, 0xffffffff);
    for (auto small : {image->scaled(13, 13), image->halved(), image->scaled(90, 70)})
        for (std::uint32_t p : small->pixels())
            EXPECT_TRUE(p >> 24 == 0 || (p & 0xffffff) == 0xffffff) << std::hex << p;
    // Pixel 10 of the half covers 20 and 21 of the original, well inside the white from 10 to 29.
    EXPECT_EQ(image->halved()->pixel(10, 10), 0xffffffff);
}

TEST(Image, loadsInTheBackground) {
    TempFolder folder;
    std::string path = folder / "a.png";
    ASSERT_TRUE(sample()->savePng(path));
    Stage stage(Stage::Output::None, 100, 100);
    Picture& picture = stage.add<Picture>();
    std::string log;
    picture.loadLater(path, [&] { log += "a"; });
    // A picture that can't be loaded still calls back, so a caller that waits for it goes on.
    stage.add<Picture>().loadLater(folder / "missing.png", [&] { log += "m"; });
    Picture& removed = stage.add<Picture>();
    removed.loadLater(path, [&] { log += "removed"; });
    removed.remove();
    Picture& changed = stage.add<Picture>();
    changed.loadLater(path, [&] { log += "changed"; });
    // Setting an image, even none, replaces the pending load, whose callback must then stay
    // silent.
    changed.setImage(nullptr);
    EXPECT_EQ(log, "") << "never before the caller goes on";
    stage.tick(1);
    // The two loads may finish in either order.
    std::sort(log.begin(), log.end());
    EXPECT_EQ(log, "am");
    EXPECT_EQ(picture.width(), 40);
    // Compares pointers, not pixels: both must be the same object.
    EXPECT_EQ(Image::load(path), picture.shown()) << "read once, shared while somebody shows it";
}

TEST(Image, largeMapsLoadWhatIsInView) {
    TempFolder folder;
    std::string path = folder / "tile.jpg";
    auto jpeg = Image(500, 400, 0xff00ff00).toJpeg();
    ASSERT_TRUE(files::write(path, jpeg.data(), jpeg.size()));
    Stage stage(Stage::Output::Offscreen, 100, 100);
    Container& map = stage.add<Container>();
    Picture &near = map.add<Picture>(), &far = map.add<Picture>();
    // The size is given up front, so a picture has its place before its file is read.
    near.showInView(path, {500, 400}), far.showInView(path, {500, 400});
    far.x = 1000;
    EXPECT_EQ(stage.capture()->pixel(50, 50) & 0xff00, 0xff00u);
    EXPECT_EQ(near.shown()->width(), 500);
    EXPECT_FALSE(far.shown());
    map.setScale(0.1);
    stage.capture();
    // At a tenth only 50 pixels show. JPEG can be decoded at an eighth, and 500 / 8 rounded up is
    // 63, which is still enough.
    EXPECT_EQ(near.shown()->width(), 63) << "a far view needs no more";
    map.x = -5000;
    for (int i = 0; i < 20; ++i) stage.tick(1000), stage.draw();
    EXPECT_FALSE(near.shown()) << "out of view for long";
    // The picture keeps its place and size after its pixels are let go.
    EXPECT_EQ(near.width(), 500);
}
