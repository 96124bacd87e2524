#include "stage/Files.h"
#include "stage/TempFolder.h"
#include <array>
#include <cstdio>
#include <filesystem>
#include <gtest/gtest.h>

namespace fs = std::filesystem;

/// Answers whether it went well; `said` gets what it told.
static bool run(const std::string& command, std::string& said) {
    FILE* out = popen((command + " 2>&1").c_str(), "r");
    said.clear();
    for (std::array<char, 500> part; fgets(part.data(), part.size(), out);) said += part.data();
    return pclose(out) == 0;
}

/// Sources that are compiled together may share a name by accident. That stops nobody; what is truly wrong
/// does, and says so, also when another unit had failed first.
TEST(Build, getsOverClashesAndTellsWhatIsWrong) {
    const TempFolder house;
    for (const char* file : {"tools/build", "tools/install", "tools/packages.txt", "cmake/together.cmake"}) {
        fs::create_directories(fs::path(house / file).parent_path());
        fs::create_symlink(fs::path(SOURCE_FOLDER) / file, house / file);
    }
    auto write = [&](const std::string& file, const std::string& text) {
        fs::create_directories(fs::path(house / file).parent_path());
        ASSERT_TRUE(stage::files::writeText(house / file, text));
    };
    write("tests/none.txt", "");
    write("CMakeLists.txt", "cmake_minimum_required(VERSION 3.25)\n"
                            "project(Small CXX)\n"
                            "include(cmake/together.cmake)\n"
                            "include_directories(src)\n"
                            "foreach(room cellar attic)\n"
                            "    file(GLOB sources src/${room}/*.cpp)\n"
                            "    together(units ${room} ${sources})\n"
                            "    add_library(${room} ${units})\n"
                            "endforeach()\n");
    for (const std::string room : {"cellar", "attic"})
        for (const std::string one : {"lamp", "door"})
            write("src/" + room + "/" + one + ".cpp",
                  "static int size() { return 1; }\nint " + one + "() { return size(); }\n");
    write("src/attic/ghost.cpp", "int ghost() { return nobody; }\n");

    const std::string build = "JOBS=1 " + (house / "tools/build") + " build Develop";
    std::string said;
    EXPECT_FALSE(run("env -u CI " + build, said));
    EXPECT_NE(said.find("return nobody;"), std::string::npos) << said;
    write("src/attic/ghost.cpp", "int ghost() { return 0; }\n");
    EXPECT_TRUE(run("env -u CI " + build, said)) << said;

    fs::remove_all(house / "build");
    EXPECT_FALSE(run("env CI=1 " + build, said)) << "where nobody reads along a clash is an error";
    EXPECT_NE(said.find("needs another name"), std::string::npos) << said;
}
