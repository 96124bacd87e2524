#include "TempFolder.h"
#include "stage/Clock.h"
#include "stage/Services.h"
#include <cstring>
#include <gtest/gtest.h>

using namespace stage;

/// Half a second of silence.
static std::string wave() {
    std::uint32_t rate = 22050, size = rate;
    std::string head("RIFF\0\0\0\0WAVEfmt \x10\0\0\0\1\0\1\0\0\0\0\0\0\0\0\0\2\0\x10\0data\0\0\0\0", 44);
    auto number = [&](std::size_t at, std::uint32_t value) { std::memcpy(&head[at], &value, 4); };
    number(4, 36 + size), number(24, rate), number(28, rate * 2), number(40, size);
    return head + std::string(size, '\0');
}

TEST(Sound, playsWithoutADevice) {
    setenv("SDL_AUDIODRIVER", "dummy", 1);
    TempFolder folder;
    std::string path = folder / "half.wav", broken = folder / "broken.ogg";
    files::writeText(path, wave());
    files::writeText(broken, "OggS nothing");
    EXPECT_NEAR(sound::length(path), 0.5, 0.01);
    EXPECT_EQ(sound::play(broken), 0);
    EXPECT_EQ(sound::play(folder / "none.mp3"), 0);
    auto once = sound::play(path), again = sound::play(path, 0.5, true), third = sound::play(path, 1, true);
    EXPECT_TRUE(once && again && third && again != third);
    EXPECT_TRUE(sound::playing(once));
    Clock::main().advance(600);
    EXPECT_FALSE(sound::playing(once));
    EXPECT_TRUE(sound::playing(again) && sound::playing(third));
    sound::stop(again, 0.2);
    sound::stop(third);
    EXPECT_FALSE(sound::playing(again) || sound::playing(third));
    Clock::main().advance(1000);
    EXPECT_TRUE(sound::play(path, 1, true)) << "the next piece needn't wait for the last one to fade";
}
