#include "stage/Files.h"
#include <gtest/gtest.h>
#include <regex>

/// A kind without one would leave a hole in its line.
TEST(Reports, eachKindOfLineHasItsPicture) {
    const std::string kinds =
        stage::files::readText(SOURCE_FOLDER "/src/model/world/ReportKinds.h").value_or("");
    const std::regex row("NewsKind (\\w+)\\{(\\.icon = )?(\\d+)");
    std::sregex_iterator one(kinds.begin(), kinds.end(), row), end;
    ASSERT_NE(one, end);
    for (; one != end; ++one)
        EXPECT_TRUE(
            stage::files::exists(stage::files::programFile("asset/icons/result-" + (*one)[3].str() + ".png")))
            << (*one)[1] << " needs a row in content/art/icons.tsv";
}
