#pragma once
#include "sql/Value.h"
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <utility>
#include <vector>

/// Values for the placeholders of a statement, by name: {{"@ID", id}}. Values never stand in the statement
/// itself.
using SqlParameter = std::vector<std::pair<std::string, Value>>;
using SqlRow = std::map<std::string, Value>; ///< by column

inline constexpr const char* DISK_FULL = "磁盘已满。"; ///< whoever reads it can make room

/// One open database file. Nothing is thrown: a statement that fails leaves a line in the error log and the
/// reason in `lastError`, and answers an empty result.
class Database {
  public:
    enum Mode { Read, Write, Create };
    /// Opens the file and reads from it, since a wrong key shows only then. A file that the key doesn't open
    /// may have been written without one, so that is tried too. Reading never changes a file. Null on
    /// failure, with the reason.
    static std::unique_ptr<Database> open(const std::string& path, const std::string& key, std::string& error,
                                          Mode mode = Read);
    ~Database();

    std::vector<SqlRow> query(const std::string& sql, const SqlParameter& parameters = {});
    int executeSql(const std::string& sql, const SqlParameter& parameters = {}); ///< rows changed
    bool exists(const std::string& sql, const SqlParameter& parameters = {}) {
        return !query(sql, parameters).empty();
    }
    int getMaxID(const std::string& column, const std::string& table);
    int getRecordNum(const std::string& table, const std::string& column, const std::string& where = "",
                     const SqlParameter& parameters = {});
    std::vector<SqlRow> pageList(const std::string& sql, const SqlParameter& parameters, int pageSize,
                                 int page);
    bool hasTable(const std::string& table);
    /// All or nothing: what `work` has written is undone when it answers false or a statement in it has
    /// failed.
    bool transaction(const std::function<bool()>& work);

    /// The road for whole tables: a row at a time, columns by their place, statements prepared once.
    class Statement {
      public:
        Statement(Database& database, const std::string& sql);
        ~Statement();
        Statement(const Statement&) = delete;
        bool next(); ///< the next row; false at the end and after an error
        int columns() const;
        const char* name(int column) const;
        Value value(int column) const;
        bool insert(const Value* values, int count); ///< binds them in order and runs the statement
        bool failed = false;

      private:
        friend class Database;
        Database& database;
        struct sqlite3_stmt* handle = nullptr;
    };
    std::string lastError;

  private:
    Database() = default;
    bool check(const std::string& what); ///< keeps and logs the engine's words
    struct sqlite3* handle = nullptr;
};
