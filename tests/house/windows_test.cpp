#include "kit/Window.h"
#include "stage/Files.h"
#include <filesystem>
#include <gtest/gtest.h>
#include <regex>
#include <set>
#include <sstream>

/// The names on the list of windows that are still to come.
static std::set<std::string> comingWindows() {
    std::istringstream lines(stage::files::readText(SOURCE_FOLDER "/tests/house/coming.txt").value_or(""));
    std::set<std::string> names;
    std::string line;
    while (std::getline(lines, line) && !line.empty()) {
    } // what the list is
    while (std::getline(lines, line))
        if (!line.empty()) names.insert(line.substr(0, line.find(' ')));
    return names;
}

TEST(Windows, captionsStandInAMenu) {
    EXPECT_EQ(windows::unlisted(), std::vector<std::string>()) << "no menu, panel or advice lists them";
}

/// A button whose window is misspelled would stay grey for ever.
TEST(Windows, namesInTheSourcesAreWindowsOrStillToCome) {
    const std::set<std::string> coming = comingWindows();
    ASSERT_FALSE(coming.empty() || windows::entries().empty());
    const std::regex named("(windows::open\\(|exists\\()?\"([A-Z]\\w*Win)\""),
        defined("(?:class|struct) (\\w+Win)\\b");
    std::set<std::string> classes;
    for (auto& file : std::filesystem::recursive_directory_iterator(SOURCE_FOLDER "/src")) {
        if (!file.is_regular_file()) continue;
        const std::string text = stage::files::readText(file.path().string()).value_or("");
        for (std::sregex_iterator one(text.begin(), text.end(), defined), end; one != end; ++one)
            classes.insert((*one)[1]);
        for (std::sregex_iterator one(text.begin(), text.end(), named), end; one != end; ++one) {
            const std::string name = (*one)[2];
            const bool layout =
                stage::files::exists(stage::files::programFile("layouts/" + name + ".layout"));
            EXPECT_TRUE(windows::exists(name) || coming.contains(name) || (layout && !(*one)[1].matched))
                << file.path().filename() << " names " << name << ", which is no window";
        }
    }
    for (auto& name : coming)
        EXPECT_FALSE(windows::exists(name) || classes.contains(name))
            << name << " is there: strike it from coming.txt";
}
