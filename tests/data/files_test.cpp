/*
 * Writes games to real database files and opens them again, whole, damaged, encrypted, from older
 * formats or cut off by a kill. Most tests save the sample game to one path, change the file by
 * SQL or by bytes, and look at what StoryInfo::open or SaveHeader::read makes of it. The later
 * ones do the same for the lists of stories and packages, the configuration and the plain file
 * operations. Program folder, data folder and account key are shared by the whole process, so
 * whoever changes them has to put them back.
 */
#include "core/DataFolder.h"
#include "core/GlobalConstant.h"
#include "core/Json.h"
#include "core/Member.h"
#include "data/FileOperation.h"
#include "data/GameConfig.h"
#include "data/GameFile.h"
#include "data/GamePackage.h"
#include "data/Lists.h"
#include "data/SampleGame.h"
#include "data/SaveHeader.h"
#include "data/StoryCatalogue.h"
#include "data/codes/People.h"
#include "data/codes/Powers.h"
#include "data/rules/RulesCity.h"
#include "model/influence/Influence.h"
#include "model/round/Round.h"
#include "model/world/Soundness.h"
#include "sql/Database.h"
#include "stage/Clock.h"
#include "stage/Files.h"
#include <csignal>
#include <filesystem>
#include <gtest/gtest.h>
#include <nlohmann/json.hpp>
#include <random>
#include <sys/wait.h>
#include <unistd.h>

namespace files = stage::files;

// Gives every test a fresh folder that also serves as the program folder, with the sample rules in
// it, because a save names its rules file and can't be opened without it. The process id in the
// name keeps parallel runs apart. The error text is shared by all steps of a test and has to be
// cleared where an old one could mislead.
class GameFiles : public ::testing::Test {
  protected:
    std::string folder = ::testing::TempDir() + "game-files-" + std::to_string(::getpid()) + "/";
    std::string path = folder + "save.sqlite", error;
    const std::string program = files::programFolder();
    GameFiles() {
        files::makeFolder(folder);
        files::setProgramFolder(folder);
        writeSampleRules(folder);
    }
    ~GameFiles() {
        files::setProgramFolder(program);
        files::remove(folder);
    }
    /// Everything in a file but the moment of the save.
    static std::string contents(const std::string& path) {
        // Uses the key of the present account. A file that doesn't open gives its error as the
        // contents, so a comparison alone doesn't prove that there was anything to compare.
        std::string error, all;
        auto file = Database::open(path, settings().MemberSecretCode, error);
        if (!file) return error;
        // Sorted by name so that two files can be compared as text; SQLite's own tables are left
        // out.
        for (auto& table : file->query("select name from sqlite_master where type = 'table' and name not "
                                       "like 'sqlite%' order by name")) {
            all += "\n" + table.at("name").text();
            for (auto& row : file->query("select * from " + table.at("name").text())) {
                all += "\n";
                for (auto& [name, value] : row)
                    if (name != "SaveTime") all += name + "=" + value.text() + "|";
            }
        }
        return all;
    }
    // Opens without a key, so it works on plain saves. An ASSERT in here ends this function and
    // not the test that called it.
    void edit(const std::string& sql) {
        auto file = Database::open(path, "", error, Database::Write);
        ASSERT_TRUE(file) << error;
        file->lastError.clear();
        file->executeSql(sql);
        ASSERT_EQ(file->lastError, "") << sql;
    }
};

TEST_F(GameFiles, aLoadedGameIsTheSavedOne) {
    auto game = sampleGame();
    Hero* hero = game->getHero(HeroId("H1"));
    // Quotes, a semicolon, a comment mark and a backslash: text that would break a statement if it
    // were pasted into the SQL.
    hero->Introduction = "他说：'走'; DROP TABLE hero; --\"\\";
    hero->ExtraContent =
        HeroExtra(R"({"C1":{"area":12.5},"X01":{"area":500},"factions":["清流"],"later":{"a":[1]}})");
    game->getInfluenceLeague(InfluenceId("C1"), InfluenceId("C2"))->isLeague = -1;
    game->addHeroMarry(HeroId("H1"), HeroId("H5"));
    game->tHeroMarry.push_back(game->tHeroMarry.back()); // twice the same key must not cost the whole save
    game->addHeroHistory2Skill(hero->HeroID, SkillId("S3"), 120);
    game->addHeroHistory2Influence(hero->HeroID, 7056, R"([{"type":0,"path":"a.png"}])", "赵");
    game->editCityYear(CityId("C1"), 196).people = 120000;
    game->addInformationVicissitude("赵攻占洛阳。");
    game->addPlayerAchievement({0, 5, 6});
    game->config().StoryOpenning =
        StoryOpening(R"({"ai_level":4,"position_mark":{"city":["C2"]},"more":true})");
    game->tMap = {{1, "map/1.jpg"}, {2, "map/2.jpg"}};
    for (int i = 0; i < 5; ++i) game->addAction(Action());
    // A hero taken out has to stay out after loading, which is looked up further down.
    game->deleteHero(HeroId("H9"));
    ASSERT_TRUE(game->saveNow(path, error)) << error;

    auto again = StoryInfo::open(path, error);
    ASSERT_TRUE(again) << error;
    // Saving the loaded game again and comparing the two files covers every stored column without
    // naming it. What the first save left out would be missing from both, so the checks below also
    // look at single values.
    const std::string second = folder + "again.sqlite";
    ASSERT_TRUE(again->saveNow(second, error)) << error;
    EXPECT_EQ(contents(path), contents(second));
    // Rules out that two equal error texts or two nearly empty files passed as the same.
    EXPECT_GT(contents(path).size(), 100000u);

    EXPECT_EQ(again->getHero(HeroId("H1"))->Introduction, hero->Introduction);
    EXPECT_EQ(again->getHero(HeroId("H1"))->ExtraContent.property(CityId("X01"))->area, 500);
    EXPECT_EQ(again->getHero(HeroId("H9")), nullptr);
    EXPECT_EQ(again->getHeroList(InfluenceId("C1")).size(), game->getHeroList(InfluenceId("C1")).size());
    EXPECT_EQ(again->getHeroHistory(hero->HeroID).skill.at(0).kill, 120);
    // Asked for with the two powers the other way round: a league is one record for both.
    EXPECT_EQ(again->getInfluenceLeague(InfluenceId("C2"), InfluenceId("C1"))->isLeague, -1);
    EXPECT_EQ(again->config().StoryOpenning.ai_level, 4);
    EXPECT_EQ(again->nGameYear, 196);
    EXPECT_EQ(again->getCityLevel(LevelId("L3"))->Boom, 300) << "the rules came along";
    // The new order is added inside this check. Together with the five saved ones it makes the six
    // counted next, which would be fewer if it had been given an id already in use.
    EXPECT_FALSE(again->tRoundAction.find(again->addAction(Action())->ActionID) == nullptr);
    EXPECT_EQ(again->tRoundAction.size(), 6) << "a new order takes no old one's id";
}

TEST_F(GameFiles, savingOnTheClockKeepsOneMoment) {
    auto game = sampleGame();
    int done = 0, failed = 0;
    game->saveData(
        path, [&] { ++done; }, [&](auto&) { ++failed; });
    // Changed after saveData was called but before the clock moves. The file must show the game as
    // it was at the call, so this name may not turn up in it.
    game->getHero(HeroId("H1"))->Name = "后来";
    stage::Clock::main().advance(10000);
    EXPECT_EQ(done, 1);
    EXPECT_EQ(failed, 0);
    EXPECT_EQ(contents(path).find("后来"), std::string::npos);

    const std::string before = contents(path);
    files::makeFolder(folder + "locked");
    // Nothing can be created below /proc, so this save must fail: why is reported once, done isn't
    // called again, and the earlier save keeps its contents.
    game->saveData(
        "/proc/no/save.sqlite", [&] { ++done; },
        [&](auto& why) {
            ++failed;
            EXPECT_NE(why, "");
        });
    stage::Clock::main().advance(10000);
    EXPECT_EQ(done, 1);
    EXPECT_EQ(failed, 1);
    EXPECT_EQ(contents(path), before);
    EXPECT_EQ(files::list(folder), (std::vector<std::string>{"data", "locked", "save.sqlite"}))
        << "nothing is left behind";
}

TEST_F(GameFiles, aBrokenFileSaysSoAndStaysAsItIs) {
    ASSERT_TRUE(sampleGame()->saveNow(path, error));
    const auto whole = *files::read(path);
    // Puts the given bytes in place of the save and tries to open it. The error is cleared first
    // so that an old text can't count, and the bytes are compared afterwards because a refused
    // file must not be altered. The result is returned so that a failure points to the calling
    // line.
    auto refused = [&](files::Bytes bytes) {
        files::write(path, bytes.data(), bytes.size());
        error.clear();
        bool isNull = !StoryInfo::open(path, error);
        EXPECT_NE(error, "");
        EXPECT_EQ(*files::read(path), bytes);
        return isNull;
    };
    EXPECT_TRUE(refused({}));
    EXPECT_TRUE(refused({'n', 'o', ' ', 'd', 'a', 't', 'a'}));
    // Cut to a half, a third and a fifth, the file still begins like a database but lacks the
    // pages behind.
    for (std::size_t part : {2u, 3u, 5u})
        EXPECT_TRUE(refused({whole.begin(), whole.begin() + long(whole.size() / part)}));
    files::remove(path);
    EXPECT_FALSE(StoryInfo::open(path, error));
    EXPECT_NE(error.find("不存在"), std::string::npos);

    // The name of the rules file comes out of the save. Missing, empty, leading upwards or
    // absolute, it stops the game from opening with a message about the rules. Saving doesn't
    // mind, so the file itself is whole.
    for (auto rules : {"none.sqlite", "", "../../../etc/passwd", "/etc/passwd"}) {
        auto game = sampleGame();
        game->config().BaseInfoPath = rules;
        ASSERT_TRUE(game->saveNow(path, error));
        EXPECT_FALSE(StoryInfo::open(path, error));
        EXPECT_NE(error.find("规则文件"), std::string::npos) << error;
    }
}

TEST_F(GameFiles, aGameThatCannotBePlayedIsRefusedBeforeTheRunningOneEnds) {
    auto game = sampleGame();
    // Saving writes the absurd width as it is; opening has to refuse it and call the save damaged.
    // As open returns null, the caller still has his running game.
    game->config().MoveColumns = 100000000;
    ASSERT_TRUE(game->saveNow(path, error));
    EXPECT_FALSE(StoryInfo::open(path, error));
    EXPECT_NE(error.find("已损坏"), std::string::npos) << error;
}

TEST_F(GameFiles, aGameOfAnotherVersionWaitsForItsProgram) {
    GlobalConstant::myDatabasePath = folder;
    // One save with a name and one automatic slot, as both can be written over. The slot lies
    // outside the folder of saves, which matters for the count below.
    const std::string named = datafolder::path(datafolder::SAVES) + "旧梦.sqlite";
    const std::string automatic = datafolder::path(datafolder::AUTO_GAMES[1]);
    struct {
        // The first change makes the file newer than this program, whose message asks for an
        // update; the second makes it a save from before the map grew. Each reason is a part of
        // the message expected.
        const char *change, *reason;
    } cases[] = {
        {"update config set Format = Format + 1", "请先更新游戏"},
        {"update config set Format = 0, ID = 'E00008', MapColumns = 16, MapRows = 15", "早于地图扩大"}};
    int spared = 0;
    for (auto& [change, reason] : cases) {
        // Otherwise the sample of the second round would be written over the foreign file of the
        // first.
        files::remove(path);
        ASSERT_TRUE(sampleGame()->saveNow(path, error)) << error;
        edit(change);
        EXPECT_FALSE(StoryInfo::open(path, error));
        EXPECT_NE(error.find(reason), std::string::npos) << error;
        EXPECT_EQ(SaveHeader::read(path).unreadable, error) << "the list says the same";
        const auto bytes = *files::read(path);
        // Saving over a game of another format has to put that file aside first. The second save
        // then meets a game of the present format and replaces it without keeping a copy.
        for (auto& target : {named, automatic}) {
            ASSERT_TRUE(files::copy(path, target));
            ASSERT_TRUE(sampleGame()->saveNow(target, error)) << error;
            EXPECT_TRUE(StoryInfo::open(target, error)) << error;
            ASSERT_TRUE(sampleGame()->saveNow(target, error)) << "a game of this version is replaced";
        }
        spared += 2;
        // Compares whole files: each case must have left two exact copies, one for each target.
        // The first case's copies differ in their bytes and don't count in the second.
        int found = 0;
        const std::string saves = datafolder::path(datafolder::SAVES);
        for (auto& file : files::list(saves)) found += *files::read(saves + file) == bytes;
        EXPECT_EQ(found, 2) << "both lie among the saves, as they were";
        // The named save and two spared files for every case so far: 3 after the first, 5 after
        // the second.
        EXPECT_EQ(int(files::list(saves).size()), 1 + spared);
    }
    GlobalConstant::myDatabasePath.clear();
}

TEST_F(GameFiles, aGameFromBeforeFormatsHadNumbersGoesOn) {
    auto game = sampleGame();
    // One order has the older short target and one has the answer already written into it. Loading
    // has to complete the first to "C5,1" and leave the second alone.
    Action help, answered;
    help.Style = answered.Style = ActionStyleId("R50");
    help.Target = "C5", answered.Target = "C6,0";
    const ActionId first = game->addAction(help)->ActionID, second = game->addAction(answered)->ActionID;
    Army& army = *game->getArmyOutsideList().front();
    const ArmyId id = army.ArmyID;
    army.FormationID = FormationId("F7");
    const InfluenceId lord("C1"), follower("C2");
    Influence& corps = *game->tInfluence.find(follower);
    game->updateInfluenceLeagueCorps(game->getInfluenceLeague(follower, lord), lord);
    corps.CultureID = culture::Nomad, game->changed(corps);
    ASSERT_TRUE(game->saveNow(path, error)) << error;
    edit("update config set Format = 0");
    // The same file is read twice. In the first round formation F7 stays F7; the end of that round
    // changes how one column is declared, and in the second the same F7 has to be read as F11.
    for (bool swapped : {true, false}) {
        auto again = StoryInfo::open(path, error);
        ASSERT_TRUE(again) << error;
        EXPECT_EQ(again->tRoundAction.find(first)->Target, "C5,1") << "help may have come: it counts";
        EXPECT_EQ(again->misfiled(), std::vector<std::string>());
        EXPECT_EQ(again->tRoundAction.find(second)->Target, "C6,0");
        EXPECT_EQ(again->getArmy(id)->FormationID, FormationId(swapped ? "F7" : "F11"));
        EXPECT_EQ(again->headOf(follower), lord);
        EXPECT_EQ(again->tInfluence.find(follower)->CultureID, culture::Nomad) << "a corps keeps its ways";
        // Saved again, the game has the present format. If the exchange were made once more on
        // opening, F11 would not come back as F11.
        const std::string saved = folder + "again.sqlite";
        ASSERT_TRUE(again->saveNow(saved, error)) << error;
        EXPECT_EQ(StoryInfo::open(saved, error)->getArmy(id)->FormationID, again->getArmy(id)->FormationID)
            << "once is enough";
        // As a place's tax was declared before two formations changed places.
        auto file = Database::open(path, "", error, Database::Write);
        file->executeSql("pragma writable_schema = 1");
        file->executeSql("update sqlite_master set sql = replace(sql, '\"Tax\" REAL', '\"Tax\" INTEGER')");
        ASSERT_EQ(file->lastError, "");
    }
}

TEST_F(GameFiles, whoeverServesAPowerThatIsGoneIsReleased) {
    // The sixth place, its people and a marching army of a power that has no record any more.
    const CityId place("C6");
    const InfluenceId gone("gone");
    ArmyId army;
    HeroId general;
    std::vector<HeroId> people;
    // Damages a game in memory: place, people and army go over to a power without a record. The
    // ids are gathered before anything is changed, as the list is asked for by the power the city
    // still has.
    auto harm = [&](StoryInfo& game) {
        City& city = *game.getCity(place);
        for (Hero* hero : game.getHeroList(city.InfluenceID))
            if (hero->Position == place && !game.isInArmy(hero->HeroID)) people.push_back(hero->HeroID);
        for (HeroId id : people) game.getHero(id)->InfluenceID = gone, game.changed(*game.getHero(id));
        city.InfluenceID = gone, game.changed(city);
        Army& marching = *game.getArmyOutsideList().back();
        army = marching.ArmyID, general = marching.LeaderID;
        game.getHero(general)->InfluenceID = marching.InfluenceID = gone;
        // The general is with his army and in no city, so releasing him also means finding him a
        // place; expectWhole checks that he has one.
        game.getHero(general)->Position.clear();
        game.changed(marching), game.changed(*game.getHero(general));
        game.getHero(HeroId("H1"))->InfluenceID = gone; // a ruler: his power is known
        game.changed(*game.getHero(HeroId("H1")));
    };
    // What has to hold after mending: the place belongs to nobody, the army is gone, its people
    // are free and each is in a city that exists. H1 is the exception: as a ruler he goes back to
    // C1 instead of being freed.
    auto expectWhole = [&](const StoryInfo& game) {
        EXPECT_FALSE(game.getCity(place)->InfluenceID);
        EXPECT_FALSE(game.getArmy(army));
        people.push_back(general);
        for (HeroId id : people) {
            EXPECT_FALSE(game.getHero(id)->InfluenceID);
            EXPECT_EQ(game.getHero(id)->IdentityID, identity::Free);
            EXPECT_TRUE(game.getCity(game.getHero(id)->Position));
        }
        EXPECT_EQ(game.getHero(HeroId("H1"))->InfluenceID, InfluenceId("C1"));
    };
    auto game = sampleGame();
    harm(*game);
    ASSERT_FALSE(people.empty());
    ASSERT_TRUE(game->saveNow(path, error));
    // Looks at the very game that was saved: saving mends it in memory too, not just in the file.
    expectWhole(*game);

    // A file of an older version has never been mended.
    edit("update city set InfluenceID = 'gone' where ID = 'C7'");
    // The SQL above brought a fault into the file after it was saved, so this time it is opening
    // that has to mend it.
    RunningGame running(StoryInfo::open(path, error));
    ASSERT_TRUE(running.story) << error;
    expectWhole(*running.story);
    EXPECT_FALSE(running.story->getCity(CityId("C7"))->InfluenceID);
    EXPECT_EQ(findFaults(), std::vector<std::string>());
    // A mended game must also get through the end of a round without new faults.
    Round().finish();
    EXPECT_EQ(findFaults(), std::vector<std::string>());
}

TEST_F(GameFiles, whatCanBeRepairedIsRepaired) {
    ASSERT_TRUE(sampleGame()->saveNow(path, error));
    edit("drop table influence_development");
    // The copy has six columns and no key. Every other column of a city is missing and has to get
    // its default on loading.
    edit("create table c2 as select ID, Name, InfluenceID, LookID, PositionX, PositionY from city");
    edit("drop table city");
    edit("alter table c2 rename to city");
    edit("create table h2 as select * from hero"); // a table without keys may hold two of a kind
    edit("insert into h2 select * from hero where ID = 'H2'");
    edit("drop table hero");
    edit("alter table h2 rename to hero");
    // A word where a number belongs is read as 0, while the broken JSON is kept as text until
    // something new is written to it.
    edit("update hero set Control = 'strong', PhotoPath = '{broken' where ID = 'H1'");
    edit("update config set Version = ''");
    // Two rows share the id C1C2 but name different powers. The game has to open all the same and
    // be saved again at the end.
    edit("create table l2 as select * from influence_league");
    edit("insert into l2 (ID, InfluenceID1, InfluenceID2) values ('C1C2', 'C1', 'C2'), ('C1C2', 'C1', 'C3')");
    edit("drop table influence_league");
    edit("alter table l2 rename to influence_league");
    auto game = StoryInfo::open(path, error);
    ASSERT_TRUE(game) << error;
    // The second H2 has been dropped; the sample game has 300 people.
    EXPECT_EQ(game->tHero.size(), 300);
    EXPECT_EQ(game->getHero(HeroId("H1"))->Control, 0);
    EXPECT_EQ(game->getHero(HeroId("H1"))->ExtraContent.text(), "{broken") << "what can't be read is kept";
    // Writing one value replaces the unreadable text by a new object that holds just this value.
    game->getHero(HeroId("H1"))->ExtraContent.propertyIn(CityId("C1")).house = 2;
    EXPECT_EQ(game->getHero(HeroId("H1"))->ExtraContent.text(), R"({"C1":{"house":2.0}})")
        << "until he gains more";
    EXPECT_EQ(game->config().Version, "1.1.8");
    EXPECT_EQ(game->getCity(CityId("C1"))->isAutoNormalSoldier, 1)
        << "a column that is missing has its default";
    EXPECT_TRUE(game->saveNow(path, error)) << error;
}

TEST_F(GameFiles, aSaveThatIsKilledLeavesAWholeFile) {
    auto game = sampleGame();
    game->config().StoryName = "第0次";
    ASSERT_TRUE(game->saveNow(path, error));
    // Seeded afresh on each run, so the kills fall at other moments every time.
    std::mt19937 random(std::random_device{}());
    int cut = 0;
    for (int i = 1; i <= 40; ++i) {
        // The child saves in a loop without an end and is killed there, so it can't run on into
        // the rest of the test. Every save has another name in it, so the files differ.
        pid_t child = ::fork();
        if (!child) {
            for (int n = 0;; ++n) { // saves until it dies
                game->config().StoryName = "第" + std::to_string(i * 1000 + n) + "次";
                game->saveNow(path, error);
            }
        }
        // A file ending in .new is taken as the sign that a save is being written and hasn't taken
        // the place of the old one.
        const auto saving = [&] {
            for (auto& entry : std::filesystem::directory_iterator(folder))
                if (entry.path().extension() == ".new") return true;
            return false;
        };
        // Waits up to two seconds for the sign of a save; then a random pause of less than 30
        // milliseconds decides where the kill falls.
        for (int wait = 0; wait < 2000 && !saving(); ++wait) ::usleep(1000); // a busy machine begins late
        ::usleep(random() % 30000);
        ::kill(child, SIGKILL);
        ::waitpid(child, nullptr, 0);
        // The child has been waited for and writes no more, so a .new file here is one that a kill
        // left lying. The save under its real name must open with all its people even then.
        cut += saving();
        auto opened = StoryInfo::open(path, error);
        ASSERT_TRUE(opened) << "after kill " << i << ": " << error;
        ASSERT_EQ(opened->tHero.size(), 300);
    }
    EXPECT_GT(cut, 0) << "no kill came in the middle of a save";
}

TEST_F(GameFiles, headersTellWhatASaveHolds) {
    auto game = sampleGame();
    // A round below zero shows that the header works out its year without a year 0.
    game->config().GameRound = -1;
    game->tMap = {{1, "a/1.jpg"}, {2, "a/2.jpg"}};
    ASSERT_TRUE(game->saveNow(path, error));
    SaveHeader header = SaveHeader::read(path);
    EXPECT_EQ(header.unreadable, "");
    EXPECT_EQ(header.config.StoryName, "样例");
    EXPECT_EQ(header.InfluenceName, game->getInfluenceInfo(InfluenceId("C1"))->InfluenceName);
    EXPECT_EQ(header.nGameYear, -1);
    EXPECT_EQ(header.tiles, 2);
    // A view with the table's name yields rows without end. Reading the header has to give up and
    // say so. The game is saved anew each time, so one of the two is bad at a time.
    for (const char* table : {"influence", "map"}) { // each would be read for ever
        ASSERT_TRUE(game->saveNow(path, error));
        edit(std::string("drop table ") + table);
        edit(std::string("create view ") + table +
             " as with recursive r(ID) as (select 1 union all select ID + 1 from r) "
             "select ID, ID as InfluenceName from r");
        EXPECT_NE(SaveHeader::read(path).unreadable, "") << table;
    }
    files::writeText(path, "something else entirely, and long enough to be read as a page of a database");
    EXPECT_NE(SaveHeader::read(path).unreadable, "");
}

TEST_F(GameFiles, aSaveOpensWithItsKeyAndAPlainOneWithAny) {
    Member member;
    member.MemberSecretCode = "0123456789abcdef";
    ASSERT_TRUE(sampleGame()->saveNow(path, error)) << error;
    EXPECT_TRUE(StoryInfo::open(path, error)) << error;
    // A plain database begins with "SQLite format 3", so the name mustn't appear in an encrypted
    // one.
    EXPECT_EQ(files::readText(path)->find("SQLite"), std::string::npos) << "the file is encrypted";
    member.MemberSecretCode = "another account.";
    // With another key the game stays closed, and the list has to ask for the account that saved
    // it instead of calling the file damaged.
    EXPECT_FALSE(StoryInfo::open(path, error));
    EXPECT_NE(SaveHeader::read(path).unreadable.find("请登录原账户"), std::string::npos) << "it isn't broken";
    // Saved without a key, the game has to open even when the account has one.
    member.MemberSecretCode = "";
    ASSERT_TRUE(sampleGame()->saveNow(path, error));
    member.MemberSecretCode = "0123456789abcdef";
    EXPECT_TRUE(StoryInfo::open(path, error)) << error;
}

TEST_F(GameFiles, theListOfStoriesIsReplacedWholeOrNotAtAll) {
    // There is no file yet: the list is empty, and a story it doesn't know counts as extra until
    // it has been entered.
    StoryCatalogue list(path);
    EXPECT_TRUE(list.getNewStoryList().empty());
    EXPECT_EQ(list.isExtraStory("E1"), 1);
    StoryRow one{"E1", "汉室 'O'", "sqlite/e1.sqlite"}, two{"E2", "三国", "sqlite/e2.sqlite"},
        battle{"S1", "官渡", "sqlite/s1.sqlite"};
    // Number gives the order, so E1 with 2 comes after E2 with 1. Type 3 puts a row among the
    // battles and out of the stories.
    one.Number = 2, two.Number = 1, battle.Type = 3;
    ASSERT_TRUE(list.setStoryData({one, two, battle}, error)) << error;
    ASSERT_EQ(list.getNewStoryList().size(), 2u);
    EXPECT_EQ(list.getNewStoryList()[1].StoryName, one.StoryName);
    EXPECT_EQ(list.getNewBattleList().size(), 1u);
    EXPECT_EQ(list.isExtraStory("E1"), 0);
    StoryRow outside{"E3", "外", "../../etc/x"}, nameless{"E4", "", "a.sqlite"};
    // No rows, a path that leads out of the folder, a story without a name, and one id twice. The
    // second list also holds a good row, which must not get in alone. After each refusal the two
    // stories are still there.
    for (auto& bad : std::vector<std::vector<StoryRow>>{{}, {one, outside}, {nameless}, {one, one}}) {
        EXPECT_FALSE(list.setStoryData(bad, error));
        EXPECT_NE(error, "");
        EXPECT_EQ(list.getNewStoryList().size(), 2u);
    }
}

TEST_F(GameFiles, aNewProgramBringsItsStoriesAndLeavesThoseThatWereFetched) {
    GlobalConstant::myDatabasePath = folder;
    const std::string own = folder + "own.sqlite";
    StoryRow old{"E1", "旧名", "sqlite/e1.sqlite"}, gone{"E9", "已删", "sqlite/e9.sqlite"},
        fetched{"E5", "新增", "sqlite/e5.sqlite"}, offered{"E6", "未取", "sqlite/e6.sqlite"};
    // Of these two rows one has its file in the data folder and the other has just a code. Both
    // must outlast the renewal, while E9, which the program's own list doesn't have, goes.
    fetched.Type = offered.Type = 2, offered.GameCode = "K6";
    files::writeText(datafolder::path(fetched.DatabasePath), "a story");
    StoryCatalogue list(path);
    ASSERT_TRUE(list.setStoryData({old, gone, fetched, offered}, error)) << error;
    old.StoryName = "新名";
    ASSERT_TRUE(StoryCatalogue(own).setStoryData({old}, error)) << error;
    EXPECT_TRUE(list.renew(own));
    ASSERT_EQ(list.getNewStoryList().size(), 1u);
    EXPECT_EQ(list.getNewStoryList()[0].StoryName, "新名");
    EXPECT_EQ(list.getNewStoryAddList().size(), 2u);
    EXPECT_EQ(list.damage(), "");
    // Cut to 1000 bytes, the list can't be read. damage says so, and renew has to build it again
    // from the program's own list.
    files::writeText(path, files::readText(path)->substr(0, 1000));
    EXPECT_NE(list.damage(), "");
    EXPECT_TRUE(list.renew(own)) << "a damaged list gives way";
    EXPECT_EQ(list.damage(), "");
    EXPECT_EQ(list.getNewStoryList().size(), 1u);
    GlobalConstant::myDatabasePath.clear();
}

TEST_F(GameFiles, aListOfPackagesBringsWhatIsNew) {
    GlobalConstant::myDatabasePath = folder;
    GamePackage packages(folder + "package.sqlite");
    // Returns the ids of the packages that the merge reports as new, each followed by a space, so
    // that a whole result can be compared as one text.
    auto merge = [&](const char* list) {
        std::string ids;
        for (auto& offered : packages.merge(decodeJSON(list), error)) ids += offered.package.ID + " ";
        return ids;
    };
    ASSERT_TRUE(databasewriter::writeNow({gamefile::empty(tableOf<PackageRow>())}, folder + "package.sqlite",
                                         "", error));
    files::makeFolder(GamePackage::folder("here"));
    // Five entries are passed over: null, one without an id, an empty id, one that climbs out of
    // the folder and one with a space. An id also names a folder, so it can't be just any text.
    EXPECT_EQ(merge(R"([null, {"name":"?"}, {"id":""}, {"id":"../../save"}, {"id":"a b"},
                        {"id":"P-1","date":"2026-1-31","zip_size":12,"author":null,"thumbnail_url":"https://a/b/c.jpg"},
                        {"id":"here","date":"2025-12-1"}])"),
              "P-1 here ");
    auto rows = packages.getPackageList();
    ASSERT_EQ(rows.size(), 2u);
    // The size came as a number and is kept as text, the null author becomes empty, and of the
    // picture's address just the file name is used, below the folder for thumbs.
    EXPECT_EQ(rows[0].ZipSize + rows[0].Author + "|" + rows[0].ThumbPath, "12|QMRV1s/packages/thumbs/c.jpg");
    EXPECT_EQ(rows[0].Done, 0);
    EXPECT_EQ(rows[1].Done, 1) << "its pictures lie here already";

    EXPECT_TRUE(packages.setPackageDone("P-1", true));
    // The same date or an older one brings nothing, and neither does a date that can't be read:
    // "2026-2" has no day, though its year is later than the one stored.
    EXPECT_EQ(merge(R"([{"id":"P-1","date":"2026-1-31"},{"id":"here","date":"2024-12-31"}])"), "");
    EXPECT_EQ(merge(R"([{"id":"P-1","date":"later"},{"id":"here","date":"2026-2"}])"), "");
    EXPECT_EQ(packages.getPackageList()[0].Done, 1);
    EXPECT_EQ(merge(R"([{"id":"P-1","date":"2026-2-1","name":"新"}])"), "P-1 ");
    EXPECT_EQ(packages.getPackageList()[0].Name, "新");
    EXPECT_EQ(packages.getPackageList()[0].Done, 0) << "its archive has to be fetched again";
    EXPECT_TRUE(packages.deletePackage("P-1"));
    // The row is gone, so both calls have to say that they changed nothing.
    EXPECT_FALSE(packages.deletePackage("P-1") || packages.setPackageDone("P-1", true));
    GlobalConstant::myDatabasePath.clear();
}

TEST_F(GameFiles, anOldConfigurationKeepsItsRows) {
    {
        // Builds a configuration with fewer columns than the present one. The block ends before it
        // is opened again, so this connection is closed by then.
        auto old = Database::open(path, "", error, Database::Create);
        old->executeSql(
            "CREATE TABLE game_save (ID INTEGER PRIMARY KEY AUTOINCREMENT, SaveName TEXT, StoryName TEXT)");
        old->executeSql("INSERT INTO game_save (SaveName, StoryName) VALUES ('旧档', '汉')");
        old->executeSql("CREATE TABLE game_config (ID INTEGER PRIMARY KEY, Version TEXT)");
        old->executeSql("INSERT INTO game_config VALUES (1, '1.0.0')");
    }
    auto config = GameConfig::open(path, error);
    ASSERT_TRUE(config) << error;
    EXPECT_EQ(config->Version, "1.0.0");
    // The old table had no column for this, nor for the path and time of a save below, so opening
    // has to add what is missing and keep the old rows.
    EXPECT_TRUE(config->updateTextFont("楷体"));
    EXPECT_TRUE(config->setNewSave("新档", "汉", "a.sqlite", "now"));
    ASSERT_EQ(config->getSaveGameList().size(), 2u);
    EXPECT_EQ(config->getSaveGameList()[0]["SaveName"].text(), "旧档");
    EXPECT_TRUE(config->addNewPackage({"P1", "像", "", "它's", "", "", "", "", ""}));
    EXPECT_TRUE(config->setPackageDone("P1", true));
    EXPECT_EQ(config->getPackage("P1").at(0)["Done"].integer(), 1);
    EXPECT_FALSE(config->deletePackage("P2"));
}

TEST_F(GameFiles, operationsStayInTheirFolder) {
    files::writeText(folder + "a", "1");
    files::writeText(folder + "b", "2");
    EXPECT_TRUE(FileOperation::CopyFile(folder, "a", "b"));
    EXPECT_EQ(files::readText(folder + "b"), "1");
    EXPECT_FALSE(FileOperation::CopyFile(folder, "none", "b"));
    EXPECT_FALSE(FileOperation::CopyFile(folder, "a", "../outside"));
    // Leads out of the folder and back to the same file: for ".../game-files-7/" it is
    // "../game-files-7/a". It is refused although that file exists, because it's the way up that
    // counts and not where it ends.
    EXPECT_FALSE(FileOperation::DeleteFile(
        folder, "../" + folder.substr(folder.rfind('/', folder.size() - 2) + 1) + "a"));
    // Folder c isn't there yet and has to be made by the move.
    EXPECT_TRUE(FileOperation::MoveFile(folder, "a", "c/d"));
    EXPECT_TRUE(FileOperation::DeleteFile(folder, "b"));
    EXPECT_FALSE(FileOperation::DeleteFile(folder, "b"));
    // Without a folder there is nothing to stay inside of, so nothing is deleted.
    EXPECT_FALSE(FileOperation::DeleteFile("", "c/d"));
    EXPECT_EQ(FileOperation::getFileListing(folder, "c"), std::vector<std::string>{"d"});
    EXPECT_TRUE(FileOperation::getFileListing(folder, "none").empty());
}
