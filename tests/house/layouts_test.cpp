#include "core/Screen.h"
#include "kit/Window.h"
#include "stage/Driver.h"
#include "stage/Files.h"
#include <gtest/gtest.h>

/// Every layout can be built: no unknown part, no misspelled property. A mistake ends the test with the file
/// and line.
TEST(Layouts, allCanBeBuilt) {
    stage::Stage stage(stage::Stage::Output::None, 1600, 900);
    openScreen(stage);
    registerKitParts();
    int count = 0;
    for (const std::string& file : stage::files::list(stage::files::programFile("layouts"))) {
        if (!file.ends_with(".layout") || file == "theme.layout") continue;
        stage::buildLayout(stage, file.substr(0, file.size() - 7)).remove();
        ++count;
    }
    EXPECT_GT(count, 5);
    closeScreen();
}
