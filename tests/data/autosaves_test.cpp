/*
 * Plays short games and checks which automatic saves remain. Each test strings together begin,
 * which starts and names a game, play, which saves once a round, and open, which goes on from a
 * file; offered then lists the saves in a short form to compare. The game being played keeps its
 * last three saves, and one that was left keeps its latest. All of it happens in a temporary
 * folder that serves as both data and program folder.
 */
#include "data/AutoSaves.h"
#include "core/DataFolder.h"
#include "core/GlobalConstant.h"
#include "core/Member.h"
#include "data/SampleGame.h"
#include "data/SaveHeader.h"
#include "sql/Database.h"
#include "stage/Clock.h"
#include "stage/TempFolder.h"
#include <gtest/gtest.h>

namespace files = stage::files;
using Names = std::vector<std::string>;

struct AutoSaves : testing::Test {
    TempFolder home;
    Member account;
    // Read before the constructor's body changes it, as the program folder is shared by the whole
    // process and has to be put back.
    const std::string program = files::programFolder();
    std::unique_ptr<StoryInfo> game;
    const int first = sampleGame()->nGameRounds;
    AutoSaves() {
        GlobalConstant::myDatabasePath = home.path;
        files::setProgramFolder(home.path);
        writeSampleRules(home.path);
    }
    ~AutoSaves() {
        GlobalConstant::myDatabasePath.clear();
        files::setProgramFolder(program);
    }

    // Naming makes it a game of its own: a second one under the same power doesn't take over the
    // saves of the first.
    void begin(const char* power) {
        game = sampleGame();
        game->setInfluenceID(InfluenceId(power));
        autosaves::nameGame(*game);
    }
    void play(int rounds) {
        for (; rounds > 0; --rounds) {
            bool done = false;
            // Saving goes on over the clock and reports back later, so time has to pass before
            // done is looked at.
            autosaves::save(
                *game, [&] { done = true; }, [](auto& why) { ADD_FAILURE() << why; });
            stage::Clock::main().advance(100);
            ASSERT_TRUE(done);
            // The round moves on after the save. play(4) on a new game thus saves rounds 1 to 4
            // and leaves it standing in round 5.
            game->updateRound(1);
        }
    }
    void open(const std::string& path) {
        std::string error;
        game = StoryInfo::open(path, error);
        ASSERT_TRUE(game) << error;
    }
    std::string keep(const std::string& name) const {
        std::string error;
        EXPECT_TRUE(game->saveNow(home / name, error)) << error;
        return home / name;
    }
    /// "C1 3": the power's third round, the latest save first.
    Names offered() const {
        Names all;
        for (auto& path : autosaves::files()) {
            const SaveHeader save = SaveHeader::read(path);
            all.push_back(!save.unreadable.empty()
                              ? "?"
                              : save.config.InfluenceID + " " + std::to_string(save.nGameRounds - first + 1));
        }
        return all;
    }
};

TEST_F(AutoSaves, whoeverLooksIntoAnotherGameFindsHisOwnAgain) {
    begin("C1");
    play(4);
    const Names own{"C1 4", "C1 3", "C1 2"};
    EXPECT_EQ(offered(), own) << "three take turns";

    // The same ruler, later.
    begin("C1");
    // Moves three years on (3 times 36 rounds), so this game's saves read 109 to 111 and can't be
    // mistaken for those of the first.
    game->updateRound(108);
    play(3);
    EXPECT_EQ(offered(), (Names{"C1 111", "C1 110", "C1 109", "C1 4"}));
    // Two looks, of which one ends under another power.
    begin("C2");
    play(1);
    begin("C3");
    play(1);
    // The power changes but the game stays the same: its save as C3 makes room like any older one,
    // and C4 gets rounds 2 to 4.
    game->setInfluenceID(InfluenceId("C4"));
    play(3);
    EXPECT_EQ(offered(), (Names{"C4 4", "C4 3", "C4 2", "C2 1", "C1 111", "C1 4"}));

    // Back to the first: its save isn't needed any more once it has gone on.
    for (auto& path : autosaves::files())
        if (SaveHeader::read(path).nGameRounds == first + 3 &&
            SaveHeader::read(path).config.InfluenceID == "C1")
            open(path);
    // The save opened holds round 4 and is saved again as round 4, so 4, 5 and 6 remain and the
    // old file has gone.
    play(3);
    EXPECT_EQ(offered(), (Names{"C1 6", "C1 5", "C1 4", "C4 4", "C2 1", "C1 111"}));
}

TEST_F(AutoSaves, twoGamesFromOneSaveAreTwoAndPushNobodyOut) {
    begin("C2");
    play(1);
    begin("C1");
    play(2);
    // Two rounds were saved, so this file, kept outside the automatic saves, holds round 3.
    const std::string start = keep("start.sqlite");
    play(3);
    // Going on from a file that was kept by hand counts as a new game. The first attempt is left
    // with its latest save, C1 5, beside the three of the second.
    open(start);
    play(3);
    EXPECT_EQ(offered(), (Names{"C1 5", "C1 4", "C1 3", "C1 5", "C2 1"})) << "what came after the save stays";
    for (int again = 0; again < 6; ++again) open(start), play(3);
    const Names all = offered();
    EXPECT_EQ(all.size(), 7u);
    EXPECT_EQ(all.back(), "C2 1") << "the other game stays, however often this one begins anew";

    open(start);
    game->setInfluenceID(InfluenceId("GOD"));
    // Three saves for the onlooker come in, and the last C1 game shrinks from three to one: 3 - 2
    // makes one more than before.
    const auto before = offered();
    play(3);
    EXPECT_EQ(offered().front(), "GOD 5");
    EXPECT_EQ(offered().size(), before.size() + 1) << "who only looks on replaces no game";
}

TEST_F(AutoSaves, whatThisPlayerCantReadIsSomebodysGameToo) {
    account.MemberSecretCode = "secret";
    begin("C1");
    play(4);
    // Without the secret the saves of C1 can't be read. They still shrink to the latest one, shown
    // as "?", and giving the secret back shows it was round 4.
    account.MemberSecretCode.clear();
    begin("C2");
    play(4);
    EXPECT_EQ(offered(), (Names{"C2 4", "C2 3", "C2 2", "?"}));
    account.MemberSecretCode = "secret";
    EXPECT_EQ(offered().back(), "C1 4");
    account.MemberSecretCode.clear();

    // A later program's games are never written over, nor thrown away when there are many.
    for (auto& path : autosaves::files()) {
        std::string error;
        // The encrypted save doesn't open with an empty key and is skipped, so three files get the
        // higher format, which is the number expected below.
        if (auto file = Database::open(path, "", error, Database::Write))
            file->executeSql("update config set Format = Format + 1");
    }
    for (const char* power : {"C1", "C2", "C3", "C4", "C5", "C6"}) begin(power), play(3);
    int later = 0;
    const std::string saves = datafolder::path(datafolder::SAVES);
    for (auto& file : files::list(saves)) later += SaveHeader::read(saves + file).config.Format > SAVE_FORMAT;
    EXPECT_EQ(later, 3);
    EXPECT_EQ(offered().size(), 7u);
}
