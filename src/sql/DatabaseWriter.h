#pragma once
#include "sql/Value.h"
#include <functional>
#include <string>
#include <vector>

/// A table with all its rows, ready to be written.
struct SqlTable {
    std::string name;
    std::string create; ///< the statement that makes it
    std::string insert; ///< the one that adds a row, with a "?" for each value
    int columns = 0;
    std::vector<Value> values; ///< row after row
    std::size_t rows() const { return columns ? values.size() / std::size_t(columns) : 0; }
};

/// Writes whole database files. The new file grows beside the old one, is opened again and counted, and then
/// takes its place in one step: whatever happens meanwhile, the path holds the old file or the new one.
namespace databasewriter {

/// On a thread of its own, so that the screen lives on. Exactly one of the two is called at the end, on the
/// program's clock. `progress` hears the share that is done, 0 to 1.
void write(std::vector<SqlTable> tables, const std::string& path, const std::string& key,
           std::function<void()> done, std::function<void(const std::string& why)> failed,
           std::function<void(double)> progress = {});
/// The same at once.
bool writeNow(std::vector<SqlTable> tables, const std::string& path, const std::string& key,
              std::string& error);

} // namespace databasewriter
