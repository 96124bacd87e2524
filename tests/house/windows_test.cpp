#include "kit/Window.h"
#include "stage/Files.h"
#include <filesystem>
#include <gtest/gtest.h>
#include <regex>

TEST(Windows, captionsStandInAMenu) {
    EXPECT_EQ(windows::unlisted(), std::vector<std::string>()) << "no menu or panel lists them";
}

/// A button whose window is misspelled would stay grey for ever.
TEST(Windows, namesInTheSourcesAreWindows) {
    ASSERT_FALSE(windows::entries().empty());
    const std::regex named("(windows::open\\(|exists\\()?\"([A-Z]\\w*Win)\"");
    for (auto& file : std::filesystem::recursive_directory_iterator(SOURCE_FOLDER "/src")) {
        if (!file.is_regular_file()) continue;
        const std::string text = stage::files::readText(file.path().string()).value_or("");
        for (std::sregex_iterator one(text.begin(), text.end(), named), end; one != end; ++one) {
            const std::string name = (*one)[2];
            const bool layout =
                stage::files::exists(stage::files::programFile("layouts/" + name + ".layout"));
            EXPECT_TRUE(windows::exists(name) || (layout && !(*one)[1].matched))
                << file.path().filename() << " names " << name << ", which is no window";
        }
    }
}
