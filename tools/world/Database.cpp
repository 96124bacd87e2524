#include "Database.h"
#include <sqlcipher/sqlite3.h>
#include <stdexcept>

Database::Database(std::filesystem::path path) : file(std::move(path)), draft(file) {
    draft += ".new";
    std::filesystem::create_directories(file.parent_path());
    std::filesystem::remove(draft);
    if (sqlite3_open(draft.c_str(), &connection) != SQLITE_OK) throw std::runtime_error("can't write " + draft.string());
    run("pragma journal_mode = off");
    run("pragma synchronous = off");
    run("begin");
}
Database::~Database() { sqlite3_close(connection); }

void Database::run(const std::string& statement) {
    if (sqlite3_exec(connection, statement.c_str(), nullptr, nullptr, nullptr) != SQLITE_OK)
        throw std::runtime_error(file.filename().string() + ": " + sqlite3_errmsg(connection) + " in " + statement);
}

static std::string quoted(const std::string& text) {
    std::string safe = "'";
    for (char c : text) safe += c == '\'' ? "''" : std::string(1, c);
    return safe + "'";
}

void Database::write(const TableInfo& info, const std::vector<const void*>& records) {
    static const char* const types[] = {"text", "integer", "real"};
    std::string columns, names, marks;
    for (auto& column : info.columns) {
        if (!columns.empty()) columns += ", ";
        columns += "\"" + std::string(column.name) + "\" " + types[column.type];
        bool key = info.key == std::string_view(column.name);
        if (key && info.numbered) columns += " primary key autoincrement";
        else if (key) columns += " primary key";
        if (column.notNull) columns += " not null";
        if (!column.otherwise.null())
            columns += " default " + (column.otherwise.isText() ? quoted(column.otherwise.text()) : column.otherwise.text());
        if (key && info.numbered) continue;
        names += (names.empty() ? "\"" : ", \"") + std::string(column.name) + "\"";
        marks += marks.empty() ? "?" : ", ?";
    }
    run("create table \"" + std::string(info.name) + "\" (" + columns + ")");

    sqlite3_stmt* insert = nullptr;
    std::string statement = "insert into \"" + std::string(info.name) + "\" (" + names + ") values (" + marks + ")";
    if (sqlite3_prepare_v2(connection, statement.c_str(), -1, &insert, nullptr) != SQLITE_OK)
        throw std::runtime_error(std::string(info.name) + ": " + sqlite3_errmsg(connection));
    for (auto* record : records) {
        int place = 0;
        for (auto& column : info.columns) {
            if (info.numbered && info.key == std::string_view(column.name)) continue;
            Value value = column.get(record);
            ++place;
            if (column.type == Column::Integer) sqlite3_bind_int64(insert, place, value.wide());
            else if (column.type == Column::Real) sqlite3_bind_double(insert, place, value.real());
            else sqlite3_bind_text(insert, place, value.text().c_str(), -1, SQLITE_TRANSIENT);
        }
        if (sqlite3_step(insert) != SQLITE_DONE) {
            std::string why = sqlite3_errmsg(connection);
            sqlite3_finalize(insert);
            throw std::runtime_error(std::string(info.name) + ", row " + info.columns.front().get(record).text() + ": " + why);
        }
        sqlite3_reset(insert);
    }
    sqlite3_finalize(insert);
}

void Database::finish() {
    run("commit");
    if (sqlite3_close(connection) != SQLITE_OK) throw std::runtime_error("can't close " + draft.string());
    connection = nullptr;
    std::filesystem::rename(draft, file);
}
