#pragma once
#include "core/Numbers.h"
#include "data/Columns.h"
#include "sql/Database.h"
#include "sql/DatabaseWriter.h"
#include <functional>

/// Tables between memory and files, by the one description of their columns.
namespace gamefile {

/// Reads a table: `take` gets the row's record, ready to be filled, and `file` is called when it is. A column
/// that the file lacks and a value that makes no sense get the default, with a line in the log. False when
/// the table could not be read whole; a table that isn't there is empty.
bool load(Database& database, const TableInfo& table, const std::function<void*()>& take,
          const std::function<void()>& file);

template <class Row, class File> bool load(Database& database, File file, const char* order = nullptr) {
    TableInfo table = tableOf<Row>();
    if (order) table.order = order;
    Row row;
    return load(
        database, table, [&]() -> void* { return &(row = Row()); }, [&] { file(row); });
}

/// The whole table. A list is filled in its place: a story has 62, and copying their rows would be much code.
template <class Row> bool load(Database& database, std::vector<Row>& rows) {
    return load(
        database, tableOf<Row>(), [&]() -> void* { return &rows.emplace_back(); }, [] {});
}

SqlTable empty(const TableInfo& table); ///< with its statements, and no rows yet
void add(SqlTable& rows, const TableInfo& table, const void* record);

} // namespace gamefile
