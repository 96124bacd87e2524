#pragma once
#include <functional>
#include <string>
#include <vector>

namespace art {

class Canvas;

/// What has to be made: a file, what its look depends on, and how it is drawn. Files whose sources are as
/// they were at the last run stay.
class Jobs {
  public:
    /// `target`: the program folder; `sources`: the project's root, from which the painters' own sources are
    /// read.
    Jobs(std::string target, std::string sources) : target(std::move(target)), sources(std::move(sources)) {}

    /// From here on, every picture also depends on these files (below tools/art): a change of hand redraws
    /// what it drew.
    void drawnBy(const std::vector<std::string>& painters);
    void picture(const std::string& path, int width, int height, const std::string& words,
                 std::function<void(Canvas&)> draw);
    void text(const std::string& path, std::string content);
    /// Draws what has changed, on all processors, and takes away what nobody asks for any more. Answers the
    /// count.
    int run();
    /// Contact sheets: the pictures of each folder side by side; only paths that contain `part`.
    void sheets(const std::string& folder, const std::string& part = "") const;

  private:
    struct Job {
        std::string path, key;
        std::function<void(const std::string& file)> make;
        int width = 0, height = 0;
        std::function<void(Canvas&)> draw;
    };
    std::string target, sources, painters;
    std::vector<Job> jobs;
};

std::string readFile(const std::string& path);

/// Rows of a tab-separated table: the first line names the columns, lines with # are remarks.
struct Row {
    const std::vector<std::string>* columns;
    std::vector<std::string> cells;
    std::string get(std::string_view column) const; ///< empty when there is no such column
};
struct Table {
    explicit Table(const std::string& path);
    Table(const Table&) = delete;
    std::vector<std::string> columns;
    std::vector<Row> rows;
};
std::vector<std::string> split(const std::string& text, char separator);
/// "a{1-3}.png" gives a1.png, a2.png, a3.png.
std::vector<std::string> numbered(const std::string& pattern);

} // namespace art
