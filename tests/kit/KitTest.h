#pragma once
#include "core/GlobalConstant.h"
#include "core/Screen.h"
#include "data/SampleGame.h"
#include "stage/Driver.h"
#include <gtest/gtest.h>

/// A screen with the game's layers, without a display, and somebody who plays on it.
struct Screen {
    stage::Stage stage;
    stage::Driver player{stage};
    explicit Screen(int width = 2048, int height = 1152,
                    stage::Stage::Output output = stage::Stage::Output::None)
        : stage(output, width, height) {
        openScreen(stage);
    }
    ~Screen() { closeScreen(); }
};
