#include "sql/Database.h"
#include "sql/DatabaseWriter.h"
#include "stage/Background.h"
#include "stage/Clock.h"
#include "stage/Files.h"
#include <cerrno>
#include <gtest/gtest.h>
#include <sqlcipher/sqlite3.h>
#include <unistd.h>

namespace files = stage::files;

class Databases : public ::testing::Test {
  protected:
    std::string folder = ::testing::TempDir() + "databases-" + std::to_string(::getpid()) + "/",
                path = folder + "a.sqlite", error;
    ~Databases() { files::remove(folder); }
    static SqlTable numbers(int rows, bool unique = true) {
        SqlTable table{
            "t", "CREATE TABLE t (ID INTEGER PRIMARY KEY, Name TEXT)", "INSERT INTO t VALUES (?, ?)", 2, {}};
        for (int i = 0; i < rows; ++i)
            table.values.insert(table.values.end(), {unique ? i : i / 2, "n" + std::to_string(i)});
        return table;
    }
    int count() {
        auto file = Database::open(path, "", error);
        return file ? file->getRecordNum("t", "*") : -1;
    }
};

TEST_F(Databases, valuesNeverBecomeStatements) {
    ASSERT_TRUE(databasewriter::writeNow({numbers(25)}, path, "", error)) << error;
    auto file = Database::open(path, "", error, Database::Write);
    const std::string nasty = "x'); DROP TABLE t; --";
    EXPECT_EQ(file->executeSql("UPDATE t SET Name = @name WHERE ID = @ID", {{"@name", nasty}, {"@ID", 3}}),
              1);
    EXPECT_TRUE(file->exists("SELECT ID FROM t WHERE Name = @name", {{"@name", nasty}}));
    EXPECT_EQ(file->getMaxID("ID", "t"), 24);
    EXPECT_EQ(file->getRecordNum("t", "ID", "WHERE ID < @most", {{"@most", 10}}), 10);
    auto page = file->pageList("SELECT * FROM t ORDER BY ID", {}, 10, 3);
    ASSERT_EQ(page.size(), 5u);
    EXPECT_EQ(page[0]["ID"].integer(), 20);
    EXPECT_TRUE(file->query("SELECT * FROM nowhere").empty());
    EXPECT_NE(file->lastError, "");
    EXPECT_FALSE(file->transaction([&] {
        file->executeSql("DELETE FROM t");
        file->executeSql("DELETE FROM nowhere");
        return true;
    }));
    EXPECT_EQ(file->getRecordNum("t", "*"), 25) << "half a transaction is none";
}

TEST_F(Databases, aWriterEndsInOneCallback) {
    int done = 0, failed = 0;
    auto write = [&](SqlTable table) {
        databasewriter::write(
            {std::move(table)}, path, "", [&] { ++done; }, [&](auto&) { ++failed; });
    };
    write(numbers(45));
    write(numbers(30)); // two at a time to one place: the later one stays
    stage::Clock::main().advance(1000);
    EXPECT_EQ(done, 2);
    EXPECT_EQ(count(), 30);

    write(numbers(40, false)); // the second row is refused
    stage::Clock::main().advance(1000);
    EXPECT_EQ(done, 2);
    EXPECT_EQ(failed, 1);
    EXPECT_EQ(count(), 30) << "the old file stays";
    EXPECT_EQ(files::list(folder).size(), 1u);

    write(numbers(4500));
    stage::finishWork(); // the program ends, and no clock runs any more
    EXPECT_EQ(count(), 4500);
    stage::Clock::main().advance(1000);
}

/// The one who can make room must read that there is none.
TEST_F(Databases, aFullDiskIsCalledSoAndLeavesTheOldFile) {
    ASSERT_TRUE(databasewriter::writeNow({numbers(30)}, path, "", error)) << error;
    auto noRoom = +[](int, const void*, size_t, off_t) -> ssize_t { return errno = ENOSPC, -1; };
    sqlite3_vfs& disk = *sqlite3_vfs_find(nullptr);
    for (const char* call : {"pwrite", "pwrite64"})
        disk.xSetSystemCall(&disk, call, sqlite3_syscall_ptr(noRoom));
    EXPECT_FALSE(databasewriter::writeNow({numbers(4500)}, path, "", error));
    disk.xSetSystemCall(&disk, nullptr, nullptr);
    EXPECT_EQ(error, "磁盘已满。");
    EXPECT_EQ(count(), 30);
    EXPECT_EQ(files::list(folder).size(), 1u);
}
