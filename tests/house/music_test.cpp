#include "stage/Files.h"
#include "stage/Services.h"
#include <gtest/gtest.h>

using namespace stage;

/// The pieces that the game asks for by name can be played, and are long enough not to tire.
TEST(Music, everyPieceCanBePlayed) {
    for (const char* name : {"Openning", "Action", "Spring", "Summer", "Fall", "Winter"})
        EXPECT_GT(sound::length("asset/music/Music" + std::string(name) + ".ogg"), 120) << name;
    double click = sound::length("asset/music/ButtonVoice.ogg");
    EXPECT_TRUE(click > 0.05 && click < 1) << click;
}
