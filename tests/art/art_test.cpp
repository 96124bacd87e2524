/*
 * Checks the art program from three sides: how words and age become a face, which pictures a run
 * of jobs draws again or deletes, and whether the pictures and movies under "game" belong
 * together. The job test works in a temporary folder of its own, while the others read the
 * finished "game" folder by a relative path and so have to be started beside it.
 */
#include "Face.h"
#include "Jobs.h"
#include "stage/Files.h"
#include "stage/Layout.h"
#include "stage/Movie.h"
#include <filesystem>
#include <fstream>
#include <gtest/gtest.h>
#include <regex>

namespace fs = std::filesystem;

TEST(Faces, saidWordsHoldAndUnknownOnesNameThePerson) {
    art::Looks looks = art::looksFrom("general flowing-beard red-face patch", false, 1, 40, false, "H2");
    EXPECT_EQ(looks.office, "general");
    EXPECT_EQ(looks.beard, "flowing-beard");
    EXPECT_EQ(looks.skin, "red-face");
    EXPECT_TRUE(looks.marks.contains("patch"));
    EXPECT_EQ(art::looksFrom("", false, 1, 9, false, "H9").beard, "no-beard") << "a child";
    // FAIL() returns from the test and throws nothing, so the catch below can't swallow it. The
    // message has to hold both the person's id and the unknown word, or nobody could find the
    // entry to correct.
    try {
        art::looksFrom("general long-nose", false, 1, 40, false, "H77");
        FAIL() << "the word was taken";
    } catch (const std::exception& error) {
        EXPECT_NE(std::string(error.what()).find("H77"), std::string::npos);
        EXPECT_NE(std::string(error.what()).find("long-nose"), std::string::npos);
    }
}

TEST(Faces, nobodyUnderTwentyOneHasABeardAndTheOldAreGrey) {
    // The words contradict the ages on purpose: "old" still gives black hair at 17, "young" still
    // loses it at 60, and a beard asked for by name is gone at 9 and 17.
    for (const char* words : {"king young curly-beard", "general old full-beard", "official moustache"}) {
        const art::Looks man = art::looksFrom(words, false, 1, 30, false, "H9");
        EXPECT_EQ(art::atAge(man, 9).beard, "no-beard") << words;
        EXPECT_EQ(art::atAge(man, 17).beard, "no-beard") << words;
        EXPECT_EQ(art::atAge(man, 17).hair, "black-hair") << words;
        EXPECT_NE(art::atAge(man, 60).hair, "black-hair") << words;
    }
    // Whoever is young when his story begins, and whoever is drawn in play, has the pictures for it.
    const fs::path game = "game", roles = game / "story/Roziz_IzaVav/images/role";
    for (const char* name : {"H312-2.jpg", "H27-1.jpg", "H27-2.jpg", "H1003-2.jpg"})
        EXPECT_TRUE(fs::exists(roles / name)) << name;
    // The digits must run straight up to ".png", so head-12.png counts as a head while its own
    // step picture head-12-1.png is passed over.
    const std::regex head("head-[0-9]+[.]png$");
    int heads = 0;
    for (const auto& file : fs::recursive_directory_iterator(game / "asset/faces")) {
        const std::string path = file.path().string();
        if (!std::regex_search(path, head)) continue;
        ++heads;
        // Cuts off the four characters of ".png" and puts the step in between: head-12.png asks
        // for head-12-1.png and head-12-6.png.
        for (const char* step : {"-1", "-6"})
            EXPECT_TRUE(fs::exists(path.substr(0, path.size() - 4) + step + ".png")) << path << step;
    }
    // Without a count, an empty faces folder would pass, as the loop would have nothing to check.
    EXPECT_GT(heads, 500);
}

TEST(Jobs, drawOnlyWhatChangedAndTakeAwayWhatNobodyWants) {
    // The process id keeps two test runs at the same time out of each other's folder.
    fs::path folder = fs::temp_directory_path() / ("art_test" + std::to_string(::getpid()));
    // Each call makes a new Jobs on the same folder, so what it knows of the last run can't come
    // from the object. The drawing is the same every time; the words alone tell a changed picture
    // from an old one.
    auto run = [&](const std::vector<std::pair<std::string, std::string>>& pictures) {
        art::Jobs jobs(folder.string(), ".");
        for (auto& [path, words] : pictures)
            jobs.picture(path, 8, 8, words, [](art::Canvas& c) { c.fill(art::box(0, 0, 8, 8), art::Ink); });
        return jobs.run();
    };
    EXPECT_EQ(run({{"a/one.png", "x"}, {"a/two.jpg", "y"}}), 2);
    EXPECT_EQ(run({{"a/one.png", "x"}, {"a/two.jpg", "y"}}), 0);
    EXPECT_EQ(run({{"a/one.png", "changed"}, {"a/two.jpg", "y"}}), 1);
    fs::remove(folder / "a/two.jpg");
    EXPECT_EQ(run({{"a/one.png", "changed"}, {"a/two.jpg", "y"}}), 1) << "a lost picture is drawn again";
    run({{"a/one.png", "changed"}});
    EXPECT_FALSE(fs::exists(folder / "a/two.jpg"));
    // One path with two different descriptions is an error, not a matter of who comes last.
    EXPECT_THROW(run({{"a/one.png", "x"}, {"a/one.png", "y"}}), std::runtime_error);
    fs::remove_all(folder);
}

/// What the art program wrote must be what the stage can read: movies load, and their pictures are there.
TEST(Pictures, moviesLoadAndTheirPicturesExist) {
    const fs::path game = fs::absolute("game");
    stage::files::setProgramFolder(game.string() + "/");
    const std::regex source("src=([^ ]+)");
    int movies = 0;
    for (const auto& file : fs::recursive_directory_iterator(game)) {
        if (file.path().extension() != ".movie") continue;
        std::string path = fs::relative(file.path(), game).string();
        std::ifstream in(file.path());
        std::smatch match;
        for (std::string line; std::getline(in, line);)
            if (std::regex_search(line, match, source)) {
                const std::string shown = match[1]; // "./" is beside the movie
                EXPECT_TRUE(fs::exists((shown.starts_with("./") ? file.path().parent_path() : game) / shown))
                    << path << " shows " << shown;
            }
        // Movies 9, 18, 27 and so on are loaded; with more than 500 found that makes at least 55.
        if (++movies % 9 == 0) { // loading decodes every picture, so a sample of all kinds has to do
            EXPECT_NE(stage::loadMovie(path), nullptr) << path;
        }
    }
    EXPECT_GT(movies, 500);
}
