#pragma once
#include "data/Columns.h"
#include <filesystem>
#include <memory>
#include <string>
#include <vector>

struct sqlite3;

/// Writes a database beside its place and puts it there when it is whole. What goes wrong is thrown as a text.
class Database {
  public:
    explicit Database(std::filesystem::path file);
    ~Database();
    template <class Record, class Rows> void table(const Rows& rows) { table(tableOf<Record>(), rows); }
    template <class Rows> void table(const TableInfo& info, const Rows& rows) {
        std::vector<const void*> records;
        for (auto& row : rows) records.push_back(&row);
        write(info, records);
    }
    void finish();

  private:
    void write(const TableInfo& info, const std::vector<const void*>& records);
    void run(const std::string& statement);
    std::filesystem::path file, draft;
    sqlite3* connection = nullptr;
};
