#pragma once
#include "data/GameFile.h"
#include <filesystem>
#include <stdexcept>
#include <string>
#include <vector>

/// A database that grows table by table and is put in its place when it is whole. What goes wrong is thrown
/// as a text.
class DatabaseDraft {
  public:
    explicit DatabaseDraft(std::filesystem::path file) : file(std::move(file)) {}
    template <class Record, class Rows> void table(const Rows& rows) { table(tableOf<Record>(), rows); }
    template <class Rows> void table(const TableInfo& info, const Rows& rows) {
        tables.push_back(gamefile::empty(info));
        for (auto& row : rows) gamefile::add(tables.back(), info, &row);
    }
    void finish() {
        std::string why;
        if (!databasewriter::writeNow(tables, file.string(), "", why))
            throw std::runtime_error(file.filename().string() + ": " + why);
    }

  private:
    std::filesystem::path file;
    std::vector<SqlTable> tables;
};
