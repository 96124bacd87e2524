/*
 * Checks how files reach the disk and are found again: whole writes, names kept below a folder,
 * lookup in two content folders, zip unpacking, the key store, a claimed lock file, and also
 * digests and QR modules. Tests that touch the disk work in a TempFolder of their own. Some change
 * what the whole process shares, namely the file size limit, a signal handler and the program and
 * content folders, and put it back before they end. The Zip tests build archives with pack and
 * then look at what unpacking left in the target folder.
 */
#include "TempFolder.h"
#include "stage/Background.h"
#include "stage/Image.h"
#include "stage/Layout.h"
#include "stage/Movie.h"
#include "stage/Services.h"
#include "stage/Stage.h"
#include <csignal>
#include <filesystem>
#include <gtest/gtest.h>
#include <sys/resource.h>
#include <sys/stat.h>
#include <unistd.h>
#include <zip.h>

using namespace stage;

TEST(Files, writeLeavesTheOldFileOrTheNewOne) {
    TempFolder folder;
    std::string path = folder / "save/one.txt";
    ASSERT_TRUE(files::writeText(path, "old"));
    // A disk that takes only the first bytes: the old file must stay, and nothing may lie beside it.
    rlimit before{}, tight{};
    getrlimit(RLIMIT_FSIZE, &before);
    tight = before;
    // Only the soft limit goes down. The hard one stays as it was, so the process may raise the
    // soft limit again afterwards.
    tight.rlim_cur = 100;
    // By default SIGXFSZ ends the process. Ignored, it lets the write past 100 bytes fail with an
    // error that writeText can report.
    auto handler = std::signal(SIGXFSZ, SIG_IGN);
    setrlimit(RLIMIT_FSIZE, &tight);
    bool written = files::writeText(path, std::string(5000, 'x'));
    // Limit and handler are restored before the first check, since a failing check prints, and
    // output that goes to a file would fall under the same limit.
    setrlimit(RLIMIT_FSIZE, &before);
    std::signal(SIGXFSZ, handler);
    EXPECT_FALSE(written);
    EXPECT_EQ(files::readText(path), "old");
    // Counts the raw directory entries, so a leftover from the failed write shows up whatever it
    // is called.
    EXPECT_EQ(std::distance(std::filesystem::directory_iterator(folder / "save"), {}), 1);

    EXPECT_TRUE(files::writeText(path, "new"));
    EXPECT_TRUE(files::append(path, " and more"));
    EXPECT_TRUE(files::copy(folder / "save", folder / "copy"));
    EXPECT_EQ(files::readText(folder / "copy/one.txt"), "new and more");
    EXPECT_TRUE(files::move(folder / "copy/one.txt", folder / "save/two.txt"));
    EXPECT_EQ(files::list(folder / "save"), (std::vector<std::string>{"one.txt", "two.txt"}));
    EXPECT_FALSE(files::copy(folder / "nothing", path)) << "a missing source must not cost the target";
    EXPECT_TRUE(files::exists(path));
    EXPECT_FALSE(files::read(folder / "save")) << "a folder is no file";
}

TEST(Files, pathsFromOutsideStayBelow) {
    TempFolder folder;
    std::string home = folder / "home", other = folder / "other";
    files::makeFolder(home + "/real");
    files::makeFolder(other);
    std::filesystem::create_symlink(other, home + "/out");
    std::filesystem::create_symlink(other + "/new", home + "/dangling");
    std::filesystem::create_symlink(home + "/real", home + "/in");
    // The expected path is the plain joining of both parts: "in/x" passes because its link ends
    // below home, but comes back unresolved. Nothing has to exist yet, and "a..b" is an ordinary
    // name despite its dots.
    for (const char* good : {"a", "a/b.txt", "real/x", "in/x", "a..b", "新/文件"})
        EXPECT_EQ(files::safeBelow(home, good), home + "/" + good);
    // Links count by where they lead, even when the target doesn't exist: writing to "dangling"
    // would create a file in the other folder. "real/.." is refused too, although it only leads
    // back to home itself.
    for (const char* bad :
         {"", "/etc/passwd", "..", "../other/x", "a/../../x", "real/..", "out/x", "dangling", "dangling/x"})
        EXPECT_FALSE(files::safeBelow(home, bad)) << bad;
    // The length is given because a C string would end at the null byte and arrive as "a", which
    // is a good name.
    EXPECT_FALSE(files::safeBelow(home, std::string("a\0b", 3)));
}

/// What a server has delivered counts before what the program brought; a movie finds the pictures beside it
/// in both.
TEST(Files, fetchedContentIsFoundFirst) {
    TempFolder folder;
    const std::string usual = files::programFolder(), program = folder / "program/", data = folder / "data/";
    files::setProgramFolder(program);
    files::setContentFolder(data);
    // The width marks which file was loaded: 1 and 2 come from the program folder, 3 lies outside
    // both folders, 5 and 6 are fetched.
    auto paint = [](const std::string& path, int width) {
        ASSERT_TRUE(Image(width, 4, 0xff000000).savePng(path));
    };
    auto width = [](const std::string& path) {
        auto image = Image::load(path);
        return image ? image->width() : 0;
    };
    paint(program + "map/a.png", 1), paint(program + "map/b.png", 2), paint(folder / "secret.png", 3);
    EXPECT_EQ(width("map/a.png"), 1);
    // Holding the picture keeps it alive, so a load that shares living pictures by name alone
    // would hand out the old one, here and again after the next fetch.
    auto shown = Image::load("map/a.png");
    paint(data + "map/a.png", 5);
    EXPECT_EQ(width("map/a.png"), 5) << "also while the other is shown";
    shown = Image::load("map/a.png");
    paint(data + "map/a.png", 6);
    EXPECT_EQ(width("map/a.png"), 6) << "and when it is fetched again";
    EXPECT_EQ(width("map/b.png"), 2);
    // Both names lead to the picture beside the program and data folders. It exists, so a sum of 0
    // shows that it was refused and not merely missed.
    EXPECT_EQ(width("../secret.png") + width("map/../../secret.png"), 0);
    files::writeText(data + "map/m.movie",
                     "movie\n  picture #a src=./a.png\n  picture #b src=./b.png x=10\n");
    auto movie = loadMovie("map/m.movie");
    ASSERT_TRUE(movie);
    // 6 + 2: "a" comes from the fetched folder where the movie lies, "b" from the same place in
    // the program folder.
    EXPECT_EQ(movie->find("a")->width() + movie->find("b")->width(), 8);
    files::setContentFolder("");
    files::setProgramFolder(usual);
}

/// Packs what it is given, however wrong; an entry with a target is a link.
static void pack(const std::string& path, const std::vector<std::pair<std::string, std::string>>& entries,
                 const std::string& link = "") {
    int code = 0;
    // ZIP_TRUNCATE empties an archive of the same name, so a loop can pack to one path again and
    // again.
    zip_t* archive = zip_open(path.c_str(), ZIP_CREATE | ZIP_TRUNCATE, &code);
    for (auto& [name, text] : entries) {
        // A name ending in a slash becomes a folder entry. For files libzip keeps only a pointer
        // to the text and reads it in zip_close, so the entries must live until then.
        zip_int64_t index = name.ends_with('/')
                                ? zip_dir_add(archive, name.c_str(), 0)
                                : zip_file_add(archive, name.c_str(),
                                               zip_source_buffer(archive, text.data(), text.size(), 0), 0);
        ASSERT_GE(index, 0) << name;
        // The upper 16 bits of the attributes hold the Unix mode. S_IFLNK there makes the entry a
        // link, and its text becomes the target.
        if (name == link)
            zip_file_set_external_attributes(archive, index, 0, ZIP_OPSYS_UNIX, (S_IFLNK | 0777u) << 16);
    }
    ASSERT_EQ(zip_close(archive), 0);
}

TEST(Zip, unpacksOverWhatIsThere) {
    TempFolder folder;
    pack(folder / "a.zip",
         {{"images/", ""}, {"images/one.txt", "new"}, {"top.txt", std::string(700000, 'z')}});
    files::writeText(folder / "to/images/one.txt", "old");
    files::writeText(folder / "to/images/mine.txt", "mine");
    std::string error;
    ASSERT_TRUE(zip::unpack(folder / "a.zip", folder / "to/", error)) << error;
    EXPECT_EQ(files::readText(folder / "to/images/one.txt"), "new");
    EXPECT_EQ(files::readText(folder / "to/images/mine.txt"), "mine");
    EXPECT_EQ(files::size(folder / "to/top.txt"), 700000u);
    // The archive has three entries, but the folder "images/" doesn't count as something to read.
    EXPECT_EQ(zip::read(folder / "a.zip")->size(), 2u);
    // Nothing may be left beside the target either, such as a folder used on the way.
    EXPECT_EQ(files::list(folder.path), (std::vector<std::string>{"a.zip", "to"}));
}

TEST(Zip, whatIsClosedStaysAsItIs) {
    TempFolder folder;
    files::writeText(folder / "to/saves/one.txt", "mine");
    // A closed path works as a beginning of names: without a final slash, "to/auto" also shuts out
    // "auto2.txt" and "auto.txt-journal". With a slash it covers what lies inside the folder.
    const zip::Limits limits{.closed = {folder / "to/saves/", folder / "to/own/faces/", folder / "to/auto"}};
    // The last two would put a plain file where a closed folder, or the folder above it, has its
    // place.
    for (const char* name : {"saves/one.txt", "saves/new.txt", "./saves//one.txt", "auto2.txt",
                             "auto.txt-journal", "own/faces", "own"}) {
        pack(folder / "a.zip", {{"good", "1"}, {name, "theirs"}});
        std::string error;
        EXPECT_FALSE(zip::unpack(folder / "a.zip", folder / "to", error, limits)) << name;
        // "good" stands before the refused name and is still not there: one refused entry stops
        // the whole archive before anything shows in the target.
        EXPECT_EQ(files::list(folder / "to"), std::vector<std::string>{"saves"}) << name;
    }
    EXPECT_EQ(files::readText(folder / "to/saves/one.txt"), "mine");
    EXPECT_EQ(files::list(folder / "to/saves").size(), 1u);
    // Folder entries for "saves/" and "own/" change nothing that is closed, and "own/note.txt"
    // lies beside the closed "own/faces/", so this archive passes.
    pack(folder / "a.zip", {{"saves/", ""}, {"own/", ""}, {"own/note.txt", "1"}});
    std::string error;
    EXPECT_TRUE(zip::unpack(folder / "a.zip", folder / "to", error, limits)) << error;
}

/// The screen goes on while a large archive is unpacked, and hears how far it is.
TEST(Zip, unpacksBesideTheScreen) {
    TempFolder folder;
    std::vector<std::pair<std::string, std::string>> many;
    for (int i = 0; i < 1500; ++i) many.emplace_back("many/" + std::to_string(i), std::string(2000, 'x'));
    pack(folder / "a.zip", many), pack(folder / "b.zip", {{"many/7", "new"}});
    Stage stage(Stage::Output::None, 100, 100);
    stage.waitsForPictures = false; // as for a player
    std::string ended;
    int heard = 0;
    // Appends the name and then the error, so success adds just one letter and "ab" proves both
    // the order and that neither failed.
    auto end = [&](const char* name) {
        return [&ended, name](const std::string& error) { ended += name + error; };
    };
    zip::unpackLater(folder / "a.zip", folder / "to", end("a"), {}, [&](auto done, auto all) {
        EXPECT_LE(done, all);
        ++heard;
    });
    zip::unpackLater(folder / "b.zip", folder / "to", end("b"));
    // Ends when both letters are there, or after 10000 rounds of at least a millisecond each, so
    // work that never finishes fails the test instead of hanging it.
    for (int i = 0; i < 10000 && ended.size() < 2; ++i) usleep(1000), stage.tick(10);
    EXPECT_EQ(ended, "ab");
    EXPECT_GT(heard, 0);
    EXPECT_EQ(files::list(folder / "to/many").size(), 1500u);
    EXPECT_EQ(files::readText(folder / "to/many/7"), "new") << "one after the other";

    zip::unpackLater(folder / "a.zip", folder / "last", end("c"));
    // Must wait for the unpacking without any tick in between. The callback refers to a local
    // string, so the tick at the end comes while that string still lives.
    finishWork();
    EXPECT_EQ(files::list(folder / "last/many").size(), 1500u) << "whole when the program ends, too";
    stage.tick(10);
}

TEST(Zip, refusesAttacks) {
    TempFolder folder;
    files::makeFolder(folder / "outside");
    files::makeFolder(folder / "to");
    std::filesystem::create_symlink(folder / "outside", folder / "to/link");
    struct Case {
        std::vector<std::pair<std::string, std::string>> entries;
        std::string link;
        // Filled by position in the last two cases: with {50000, 10} the 100000 zeros are too much
        // once unpacked, however small they pack, and with {50000, 2} the third entry is one too
        // many.
        zip::Limits limits = {};
    };
    // Each archive begins with a harmless "good", whose absence afterwards shows that nothing was
    // unpacked before the refusal. In "link/bad" the link is not in the archive but already in the
    // target folder.
    for (const Case& attack :
         std::vector<Case>{{{{"good", "1"}, {"../bad", "2"}}, ""},
                           {{{"good", "1"}, {"/tmp/bad", "2"}}, ""},
                           {{{"good", "1"}, {"a/../../bad", "2"}}, ""},
                           {{{"good", "1"}, {"way", "/etc"}}, "way"},
                           {{{"good", "1"}, {"link/bad", "2"}}, ""},
                           {{{"good", "1"}, {"bomb", std::string(100000, '0')}}, "", {50000, 10}},
                           {{{"good", "1"}, {"2", ""}, {"3", ""}}, "", {50000, 2}}}) {
        pack(folder / "bad.zip", attack.entries, attack.link);
        std::string error;
        EXPECT_FALSE(zip::unpack(folder / "bad.zip", folder / "to", error, attack.limits))
            << attack.entries[1].first;
        EXPECT_NE(error, "");
        EXPECT_EQ(files::list(folder / "to"), std::vector<std::string>{"link"}) << attack.entries[1].first;
        EXPECT_TRUE(files::list(folder / "outside").empty());
    }
    pack(folder / "cut.zip", {{"good", std::string(9000, 'a')}, {"other", "b"}});
    auto bytes = *files::read(folder / "cut.zip");
    // A local header takes 30 bytes and the name "good" 4 more, so without extra fields the packed
    // data starts at 34. The intact second entry must not come through alone.
    bytes[45] ^= 0xff; // within the packed data of the first entry
    files::write(folder / "cut.zip", bytes.data(), bytes.size());
    std::string error;
    EXPECT_FALSE(zip::read(folder / "cut.zip"));
    EXPECT_FALSE(zip::unpack(folder / "cut.zip", folder / "to", error));
    EXPECT_FALSE(zip::unpack(folder / "missing.zip", folder / "to", error));
    EXPECT_EQ(files::list(folder / "to"), std::vector<std::string>{"link"});
}

TEST(LocalStore, keepsWhatWasSet) {
    TempFolder folder;
    {
        // Both stores are open at once, so each must see the other's changes: "c" is set through
        // one and removed through the other. The block closes both, and the next store shows what
        // was kept.
        LocalStore one("shop"), two("shop");
        one.set("a", "{\"名\":1}");
        two.set("b", "2");
        one.set("c", "3");
        two.remove("c");
        EXPECT_EQ(one.get("b"), "2") << "two stores of one name are one";
    }
    LocalStore later("shop");
    EXPECT_EQ(later.get("a"), "{\"名\":1}");
    EXPECT_EQ(later.get("b"), "2");
    EXPECT_FALSE(later.get("c"));
    struct stat info {};
    ASSERT_EQ(::stat((folder / "shop.json").c_str(), &info), 0);
    // The mask covers all rights of group and others, so only the owner may have any.
    EXPECT_EQ(info.st_mode & 077, 0u);
    files::writeText(folder / "torn.json", "{\"a\":");
    LocalStore torn("torn");
    // This write must not replace the unreadable file before it has been put aside, or its
    // contents would be lost.
    torn.set("b", "1");
    EXPECT_EQ(torn.takeBroken(), folder / "torn.json.broken");
    EXPECT_EQ(torn.takeBroken(), "") << "once is enough";
    EXPECT_EQ(later.takeBroken(), "");
    EXPECT_EQ(files::readText(folder / "torn.json.broken"), "{\"a\":") << "what can't be read is kept";
}

TEST(LocalStore, saysWhenSomethingIsNotOnTheDisk) {
    TempFolder folder;
    LocalStore store("shop");
    // A folder that isn't empty can't be replaced by a file. This makes saving fail even for root,
    // whom missing rights would not stop.
    files::makeFolder(folder / "shop.json/in the way");
    EXPECT_FALSE(store.set("a", "1"));
    EXPECT_FALSE(store.set("a", "1")) << "it is no older for being said twice";
    EXPECT_FALSE(store.remove("b"));
    EXPECT_EQ(store.get("a"), "1") << "it counts all the same";
    files::remove(folder / "shop.json");
    // Saving works again, and although "b" was never set, this call also writes the "a" that
    // couldn't be saved before.
    EXPECT_TRUE(store.remove("b"));
    EXPECT_NE(files::readText(folder / "shop.json")->find("\"a\""), std::string::npos);
}

TEST(Platform, whatAProgramClaimsIsFreeWhenItHasCrashed) {
    TempFolder folder;
    const std::string file = folder / "new/game.lock";
    int claimed[2];
    // The pipe tells the parent when the child has made its claim, so no sleep is needed. Its one
    // byte carries the result.
    ASSERT_EQ(::pipe(claimed), 0);
    const pid_t other = ::fork();
    // The child holds its claim in pause until it is killed. It leaves by _exit, which skips the
    // exit handlers inherited from the test program.
    if (!other) {
        const char good = platform::claim(file);
        ::_exit(::write(claimed[1], &good, 1) == 1 ? ::pause() : 1);
    }
    char good = 0;
    EXPECT_EQ(::read(claimed[0], &good, 1), 1);
    EXPECT_TRUE(good);
    EXPECT_FALSE(platform::claim(file));
    ::kill(other, SIGKILL);
    ::waitpid(other, nullptr, 0);
    // SIGKILL leaves the child no chance to tidy up, and waitpid returns once it is gone. So a
    // claim must end with its process and can't depend on the file being absent.
    EXPECT_TRUE(platform::claim(file));
}

TEST(Digest, knownAnswers) {
    // These are published test values; the second covers empty input.
    EXPECT_EQ(sha1("abc"), "a9993e364706816aba3e25717850c26c9cd0d89d");
    EXPECT_EQ(md5(""), "d41d8cd98f00b204e9800998ecf8427e");
}

TEST(QrCode, hasItsThreeCorners) {
    auto code = qrModules("https://example.org/一");
    // The smallest QR code has 21 modules a side, and a margin of 4 on both sides makes 29.
    ASSERT_GE(code.size(), 29u);
    // First module of the far corner patterns, which are 7 wide and end at the margin: for a size
    // of 29 it is 18.
    std::size_t far = code.size() - 4 - 7;
    for (auto [x, y] : std::vector<std::pair<std::size_t, std::size_t>>{{4, 4}, {far, 4}, {4, far}})
        for (int i = 0; i < 7; ++i) EXPECT_TRUE(code[y][x + i] && code[y + 6][x + i] && code[y + i][x]);
    // Row 0 is the outermost line of the margin and column 3 its last one before the code. Both
    // must stay light.
    for (std::size_t i = 0; i < code.size(); ++i) EXPECT_FALSE(code[0][i] || code[i][3]);
    EXPECT_TRUE(qrModules("").empty());
    // Even the largest QR code holds fewer than 3000 bytes, so 5000 give an empty result.
    EXPECT_TRUE(qrModules(std::string(5000, 'x')).empty());
}
