#include "sql/Database.h"
#include "core/DataFolder.h"
#include "stage/Services.h"
#include <cstring>
#include <fstream>
#define SQLITE_HAS_CODEC // declares the keys of the encrypted engine
#include <sqlcipher/sqlite3.h>
#include <sys/stat.h>

/// The key is random already, so the cipher gets it as it is instead of stretching it for a tenth of a
/// second.
static bool unlock(sqlite3* handle, const std::string& key) {
    std::string raw = "x'" + stage::sha1(key + "1") + stage::sha1(key + "2").substr(0, 24) + "'";
    return sqlite3_key(handle, raw.data(), int(raw.size())) == SQLITE_OK;
}

/// Whole pages (the smallest has 512 bytes) without the mark that every plain database begins with.
static bool isEncrypted(const std::string& path, std::int64_t size) {
    char head[16] = "";
    std::ifstream(path, std::ios::binary).read(head, sizeof head);
    return size > 0 && size % 512 == 0 && std::memcmp(head, "SQLite format 3", sizeof head) != 0;
}

/// What a player may read of it; the engine's own words for what only a programmer meets.
static std::string inWords(int result, const char* engine) {
    switch (result & 0xff) {
    case SQLITE_CORRUPT: return "文件已经损坏。";
    case SQLITE_FULL: return DISK_FULL;
    case SQLITE_IOERR: return "磁盘读写出错。";
    default: return engine;
    }
}

std::unique_ptr<Database> Database::open(const std::string& path, const std::string& key, std::string& error,
                                         Mode mode) {
    struct stat info {};
    const bool isThere = ::stat(path.c_str(), &info) == 0;
    if (!isThere && mode != Create) {
        error = "数据库文件不存在。";
        return nullptr;
    }
    // Whoever opens a database keeps it to his own thread; locks would take a tenth of the time of loading.
    const int flags = SQLITE_OPEN_NOMUTEX | (mode == Read    ? SQLITE_OPEN_READONLY
                                             : mode == Write ? SQLITE_OPEN_READWRITE
                                                             : SQLITE_OPEN_READWRITE | SQLITE_OPEN_CREATE);
    for (bool withKey : {true, false}) {
        if (withKey && key.empty()) continue;
        std::unique_ptr<Database> database(new Database);
        int result = sqlite3_open_v2(path.c_str(), &database->handle, flags, nullptr);
        if (result == SQLITE_OK && withKey && !unlock(database->handle, key)) result = SQLITE_ERROR;
        if (result == SQLITE_OK)
            result = sqlite3_exec(database->handle, "select count(*) from sqlite_master", nullptr, nullptr,
                                  nullptr);
        // An empty file is a database without tables to the engine, but never one of ours.
        if (result == SQLITE_OK && isThere && info.st_size == 0 && mode == Read) result = SQLITE_NOTADB;
        if (result == SQLITE_OK) {
            sqlite3_busy_timeout(database->handle, 2000);
            error.clear();
            return database;
        }
        error = result != SQLITE_NOTADB           ? inWords(result, sqlite3_errstr(result))
                : isEncrypted(path, info.st_size) ? "已加密，请登录原账户。"
                                                  : "文件不是可读取的数据库。";
        if (result != SQLITE_NOTADB && result != SQLITE_CANTOPEN) break;
    }
    return nullptr;
}
Database::~Database() { sqlite3_close_v2(handle); }

bool Database::check(const std::string& what) {
    const std::string engine = sqlite3_errmsg(handle);
    lastError = inWords(sqlite3_errcode(handle), engine.c_str());
    Log(engine + ": " + what.substr(0, 200));
    return false;
}

static void bind(sqlite3_stmt* statement, int place, const Value& value) {
    if (const std::string* text = value.words())
        sqlite3_bind_text(statement, place, text->data(), int(text->size()), SQLITE_STATIC);
    else if (value.isInteger()) sqlite3_bind_int64(statement, place, value.wide());
    else if (value.null()) sqlite3_bind_null(statement, place);
    else sqlite3_bind_double(statement, place, value.real());
}

Database::Statement::Statement(Database& database, const std::string& sql) : database(database) {
    if (sqlite3_prepare_v2(database.handle, sql.data(), int(sql.size()), &handle, nullptr) != SQLITE_OK)
        failed = !database.check(sql);
}
Database::Statement::~Statement() { sqlite3_finalize(handle); }
bool Database::Statement::next() {
    if (failed || !handle) return false;
    int result = sqlite3_step(handle);
    if (result != SQLITE_ROW && result != SQLITE_DONE) failed = !database.check(sqlite3_sql(handle));
    return result == SQLITE_ROW;
}
int Database::Statement::columns() const { return handle ? sqlite3_column_count(handle) : 0; }
const char* Database::Statement::name(int column) const { return sqlite3_column_name(handle, column); }
Value Database::Statement::value(int column) const {
    switch (sqlite3_column_type(handle, column)) {
    case SQLITE_INTEGER: return Value(std::int64_t(sqlite3_column_int64(handle, column)));
    case SQLITE_FLOAT: return Value(sqlite3_column_double(handle, column));
    case SQLITE_NULL: return Value();
    default: {
        auto* text = static_cast<const char*>(sqlite3_column_blob(handle, column));
        return Value(std::string(text ? text : "", std::size_t(sqlite3_column_bytes(handle, column))));
    }
    }
}
bool Database::Statement::insert(const Value* values, int count) {
    if (failed) return false;
    sqlite3_reset(handle);
    for (int i = 0; i < count; ++i) bind(handle, i + 1, values[i]);
    next();
    return !failed;
}

static void bindAll(sqlite3_stmt* statement, const SqlParameter& parameters) {
    for (auto& [name, value] : parameters)
        if (int place = sqlite3_bind_parameter_index(statement, name.c_str())) bind(statement, place, value);
}

std::vector<SqlRow> Database::query(const std::string& sql, const SqlParameter& parameters) {
    std::vector<SqlRow> rows;
    Statement statement(*this, sql);
    if (statement.failed) return rows;
    bindAll(statement.handle, parameters);
    while (statement.next()) {
        SqlRow& row = rows.emplace_back();
        for (int i = 0; i < statement.columns(); ++i) row[statement.name(i)] = statement.value(i);
    }
    if (statement.failed) rows.clear();
    return rows;
}
int Database::executeSql(const std::string& sql, const SqlParameter& parameters) {
    Statement statement(*this, sql);
    if (statement.failed) return 0;
    bindAll(statement.handle, parameters);
    int before = sqlite3_total_changes(handle);
    while (statement.next()) {
    }
    return statement.failed ? 0 : sqlite3_total_changes(handle) - before;
}

static int only(const std::vector<SqlRow>& rows) {
    return rows.empty() ? 0 : rows[0].begin()->second.integer();
}
int Database::getMaxID(const std::string& column, const std::string& table) {
    return only(query("SELECT MAX(" + column + ") FROM " + table));
}
int Database::getRecordNum(const std::string& table, const std::string& column, const std::string& where,
                           const SqlParameter& parameters) {
    return only(query("SELECT COUNT(" + column + ") FROM " + table + " " + where, parameters));
}
std::vector<SqlRow> Database::pageList(const std::string& sql, const SqlParameter& parameters, int pageSize,
                                       int page) {
    SqlParameter all = parameters;
    all.insert(all.end(), {{"@pageStart", std::int64_t(pageSize) * (page - 1)}, {"@pageSize", pageSize}});
    return query(sql + " LIMIT @pageStart, @pageSize", all);
}
bool Database::hasTable(const std::string& table) {
    return exists("SELECT name FROM sqlite_master WHERE type = 'table' AND name = @name", {{"@name", table}});
}

bool Database::transaction(const std::function<bool()>& work) {
    lastError.clear();
    executeSql("BEGIN");
    bool good = lastError.empty() && work() && lastError.empty();
    executeSql(good ? "COMMIT" : "ROLLBACK");
    return good && lastError.empty();
}
