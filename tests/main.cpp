#include "stage/TempFolder.h"
#include <gtest/gtest.h>

/// Every program of tests begins here: it writes into a folder of its own, so the player's options and games
/// stay as they are however it was started.
int main(int argc, char** argv) {
    TempFolder home;
    testing::InitGoogleTest(&argc, argv);
    return RUN_ALL_TESTS();
}
