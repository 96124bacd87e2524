/*
 * Puts the player's own officers through OfficerFile, each test in a temporary folder. It covers
 * adding, editing and deleting, then fetching a foreign file with takeIn, which keeps the old one
 * as a backup, and bringing one back with replace. Except for getNewHeroList, which fills error,
 * the calls tested here return a message that is empty on success.
 */
#include "core/DataFolder.h"
#include "core/GlobalConstant.h"
#include "data/SampleGame.h"
#include "editor/OfficerFile.h"
#include "sql/Database.h"
#include "stage/Files.h"
#include "stage/TempFolder.h"
#include <gtest/gtest.h>

namespace files = stage::files;

struct OwnOfficers : testing::Test {
    TempFolder home;
    std::string error, file;
    OwnOfficers() {
        // The path is shared by the whole program. It has to be set before file is worked out from
        // it, and is cleared at the end so that no later test is led into this folder.
        GlobalConstant::myDatabasePath = home.path;
        file = datafolder::path(datafolder::HERO_LIST);
    }
    ~OwnOfficers() { GlobalConstant::myDatabasePath.clear(); }
    static Hero named(const char* name) {
        Hero officer;
        officer.FamilyName = "沈", officer.Name = name, officer.BirthRound = 24;
        return officer;
    }
    // Any message is appended to the ids, so a match with "N1 " also shows that reading succeeded.
    // The member error lives on between calls, so a good reading has to clear an older message.
    std::string ids() {
        std::string all;
        for (const Hero& officer : OfficerFile::getNewHeroList(error)) all += officer.HeroID.text() + " ";
        return all + error;
    }
};

TEST_F(OwnOfficers, areKeptAsTheyWereMade) {
    Hero officer = named("行'舟\"\\");
    // Quotes, a semicolon, a comment sign and a line break would cut an SQL statement short if the
    // text were pasted into it. All must come back unchanged.
    officer.Introduction = "他说：'走'; DROP TABLE hero; --\n第二行";
    officer.FuBing = 3;
    ASSERT_EQ(OfficerFile::addNewHero(officer), "");
    ASSERT_EQ(OfficerFile::addNewHero(named("二")), "");
    ASSERT_EQ(OfficerFile::addNewHero(named("三")), "");
    Hero read = OfficerFile::getNewHeroList(error).at(0);
    EXPECT_EQ(read.Name, officer.Name);
    EXPECT_EQ(read.Introduction, officer.Introduction);
    EXPECT_EQ(read.BirthRound, 24);
    EXPECT_EQ(read.FuBing, 3);

    // A number that is taken is passed over, one that became free before the end isn't used again.
    EXPECT_EQ(OfficerFile::deleteNewHero(HeroId("N1")), "");
    EXPECT_EQ(OfficerFile::addNewHero(named("四")), "");
    EXPECT_EQ(ids(), "N2 N3 N4 ");

    // The data of the first officer is written over N3, second in the list N2 N3 N4. isAction is
    // set to show that it isn't kept.
    read.HeroID = HeroId("N3"), read.isAction = 1;
    EXPECT_EQ(OfficerFile::editNewHero(read), "");
    EXPECT_EQ(OfficerFile::getNewHeroList(error).at(1).Name, officer.Name);
    EXPECT_EQ(OfficerFile::getNewHeroList(error).at(1).isAction, 0);
    read.HeroID = HeroId("N9");
    EXPECT_NE(OfficerFile::editNewHero(read), "");
    EXPECT_NE(OfficerFile::deleteNewHero(read.HeroID), "");
    EXPECT_EQ(ids(), "N2 N3 N4 ");
}

/// Who fetches his officers a second time still has those from before the first.
TEST_F(OwnOfficers, areBackedUpWhenOthersCome) {
    const std::string far = home / "far.sqlite", backup = datafolder::path(datafolder::HERO_LIST_BACKUPS[0]);
    ASSERT_EQ(OfficerFile::addNewHero(named("远")), "");
    // The foreign file holds N1 alone, while the player's own goes on to three officers.
    ASSERT_TRUE(files::copy(file, far));
    for (const char* name : {"二", "三"}) ASSERT_EQ(OfficerFile::addNewHero(named(name)), "");
    // The first time puts the three officers into the backup. The second finds the same file
    // already in place, and must not push them out with it.
    for (int time = 0; time < 2; ++time) {
        EXPECT_EQ(OfficerFile::takeIn(far), "");
        EXPECT_EQ(ids(), "N1 ");
    }
    EXPECT_NE(OfficerFile::takeIn(home / "nowhere.sqlite"), "");
    ASSERT_TRUE(files::writeText(file, "broken"));
    EXPECT_EQ(OfficerFile::takeIn(far), "") << "what can't be read pushes out no backup";
    EXPECT_EQ(OfficerFile::replace(backup), "");
    EXPECT_EQ(ids(), "N1 N2 N3 ");
}

/// And so does who makes officers between the two.
TEST_F(OwnOfficers, threeBackupsLieBesideThem) {
    const std::string far = home / "far.sqlite";
    ASSERT_EQ(OfficerFile::addNewHero(named("远")), "");
    ASSERT_TRUE(files::copy(file, far));
    auto restoreAll = [&] {
        std::string newest;
        // Reads the backups from the newest to the oldest and notes the last officer of each. The
        // expected order holds only if replace doesn't move the backups itself.
        for (const char* backup : datafolder::HERO_LIST_BACKUPS) {
            EXPECT_EQ(OfficerFile::replace(datafolder::path(backup)), "") << backup;
            newest += OfficerFile::getNewHeroList(error).back().Name;
        }
        return newest;
    };
    // Each round begins with the fetched file, adds one officer and fetches again, so each backup
    // ends in a different name. Of four only three fit, and the one with 二 drops out.
    for (const char* name : {"二", "三", "四", "五"}) {
        ASSERT_EQ(OfficerFile::addNewHero(named(name)), "");
        EXPECT_EQ(OfficerFile::takeIn(far), "");
        EXPECT_EQ(OfficerFile::takeIn(far), "") << "nothing new pushes nothing out";
    }
    EXPECT_EQ(restoreAll(), "五四三");
    // restoreAll has left the file with 三 in place, which is also the oldest backup. Fetching
    // moves it to the front instead of keeping it twice.
    EXPECT_EQ(OfficerFile::takeIn(far), "");
    EXPECT_EQ(restoreAll(), "三五四") << "who lay there already lies in front now";
}

/// Whatever lies there: nothing is lost, and the player hears of it.
TEST_F(OwnOfficers, loseNothingToABadFile) {
    ASSERT_EQ(OfficerFile::addNewHero(named("一")), "");
    const std::string good = *files::readText(file);
    const std::string game = home / "game.sqlite", other = home / "other.sqlite";
    ASSERT_TRUE(sampleGame()->saveNow(game, error)) << error;
    // A sound database without the officers' table, so being SQLite isn't enough to be let in.
    Database::open(other, "", error, Database::Create)->executeSql("create table hero_icon (ID text)");
    const struct {
        const char* what;
        std::string content;
        bool readable;
    } cases[] = {{"an officer file", good, true},
                 {"empty", "", false},
                 {"a text", "not found", false},
                 {"cut off", good.substr(0, good.size() / 2), false},
                 {"another database", *files::readText(other), false},
                 {"a saved game", *files::readText(game), false}};
    for (auto& [what, content, readable] : cases) {
        const std::string foreign = home / "foreign.sqlite";
        ASSERT_TRUE(files::writeText(foreign, content));
        // Brought from outside it only comes in when it is sound.
        ASSERT_TRUE(files::writeText(file, good));
        // Refused or not, N1 is there afterwards: either the good file stayed or its equal came
        // in.
        EXPECT_EQ(OfficerFile::replace(foreign).empty(), readable) << what;
        EXPECT_EQ(ids(), "N1 ") << what;
        // In the place of the officers it is left alone, and pushes out no backup.
        ASSERT_TRUE(files::writeText(file, content));
        EXPECT_EQ(ids() == "N1 ", readable) << what;
        EXPECT_EQ(OfficerFile::addNewHero(named("二")).empty(), readable) << what;
        // Adding failed, and the file must still be the same to the last byte.
        if (!readable) {
            EXPECT_EQ(*files::readText(file), content) << what;
        }
    }
    EXPECT_NE(OfficerFile::replace(home / "nowhere.sqlite"), "");

    // A missing file is no error and simply means no officers, unlike the empty file above.
    ASSERT_TRUE(files::remove(file));
    EXPECT_EQ(ids(), "");
    EXPECT_EQ(OfficerFile::addNewHero(named("三")), "") << "the first one makes the file";
    // No folder can be made under /proc, so adding has to report a failure.
    GlobalConstant::myDatabasePath = "/proc/none/";
    EXPECT_NE(OfficerFile::addNewHero(named("四")), "");
}
