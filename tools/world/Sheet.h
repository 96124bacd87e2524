#pragma once
#include "core/Text.h"
#include "data/Columns.h"
#include <filesystem>
#include <initializer_list>
#include <list>
#include <set>
#include <string>
#include <string_view>
#include <vector>

/// What is wrong with the texts, each with its file, row and column.
struct Problems : std::vector<std::string> {
    std::set<std::filesystem::path> read; ///< all tables that somebody has opened
};

/// One table of texts: tab-separated, the first line names the columns, `#` begins a remark, `\n` is a line
/// break.
class Sheet {
  public:
    class Row {
      public:
        const std::string& operator[](std::string_view column) const; ///< "" for a column that isn't there
        bool has(std::string_view column) const { return !(*this)[column].empty(); }
        int number(std::string_view column, int otherwise = 0) const;
        double real(std::string_view column, double otherwise = 0) const;
        std::vector<std::string> list(std::string_view column) const; ///< parted by commas
        const std::string& id() const { return cells.front(); }
        void wrong(std::string_view column, const std::string& what) const;

        /// Puts every cell whose column the table knows into the record; empty cells leave the record's own
        /// default.
        template <class Record> void fill(Record& record, const TableInfo& table) const {
            fillAny(&record, table);
        }

      private:
        friend class Sheet;
        void fillAny(void* record, const TableInfo& table) const;
        const Sheet* sheet;
        const std::string* file;
        int line;
        std::vector<std::string> cells;
    };

    /// A file that isn't there is an empty table. Of a folder all files make one table, in the order of their
    /// names.
    Sheet(const std::filesystem::path& file, Problems& problems);
    Sheet(const Sheet&) = delete;
    /// Every column must be one of the table's or one of these.
    void expect(const TableInfo& table, std::initializer_list<std::string_view> others = {}) const;
    void expect(std::initializer_list<std::string_view> columns) const;
    const Row* find(std::string_view id) const; ///< by the first column
    bool empty() const { return rows.empty(); }
    auto begin() const { return rows.begin(); }
    auto end() const { return rows.end(); }
    int size() const { return int(rows.size()); }

  private:
    void read(const std::filesystem::path& file);
    std::list<std::string> titles; ///< folder and file, for messages
    std::vector<std::string> columns;
    std::vector<Row> rows;
    Problems& problems;
};
