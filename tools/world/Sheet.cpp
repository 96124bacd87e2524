#include "Sheet.h"
#include <algorithm>
#include <charconv>
#include <fstream>
#include <sstream>
#include <utility>

static std::string unescaped(std::string cell) {
    for (std::size_t at = 0; (at = cell.find("\\n", at)) != std::string::npos; ++at)
        cell.replace(at, 2, "\n");
    return cell;
}

Sheet::Sheet(const std::filesystem::path& path, Problems& problems) : problems(problems) {
    std::vector<std::filesystem::path> files;
    if (std::filesystem::is_directory(path)) {
        for (auto& entry : std::filesystem::directory_iterator(path))
            if (entry.path().extension() == ".tsv") files.push_back(entry.path());
    } else files.push_back(path);
    std::ranges::sort(files);
    problems.read.insert(files.begin(), files.end());
    for (auto& file : files) read(file);
}

void Sheet::read(const std::filesystem::path& file) {
    auto& title = titles.emplace_back((file.parent_path().filename() / file.filename()).string());
    std::ifstream in(file);
    std::string text;
    bool headed = false;
    for (int line = 1; std::getline(in, text); ++line) {
        if (text.ends_with('\r')) text.pop_back();
        if (text.empty() || text.starts_with('#')) continue;
        auto cells = split(text, '\t');
        if (!std::exchange(headed, true)) {
            if (columns.empty()) columns = std::move(cells);
            else if (columns != cells) problems.push_back(title + ": other columns than " + titles.front());
            continue;
        }
        if (cells.size() > columns.size())
            problems.push_back(title + ": " + cells.front() + " (line " + std::to_string(line) +
                               ") has more cells than columns");
        cells.resize(columns.size());
        for (auto& cell : cells) cell = unescaped(std::move(cell));
        Row row;
        row.sheet = this, row.file = &title, row.line = line, row.cells = std::move(cells);
        rows.push_back(std::move(row));
    }
}

/// Names beside ids, so that people can read the tables.
static bool isForReader(const std::string& column) {
    static const std::vector<std::string> known = {"Name", "Names", "Owner", "Seat", "Where", "Why"};
    return std::ranges::find(known, column) != known.end();
}

void Sheet::expect(const TableInfo& table, std::initializer_list<std::string_view> others) const {
    for (auto& column : columns)
        if (std::ranges::none_of(table.columns, [&](auto& known) { return column == known.name; }) &&
            std::ranges::find(others, column) == others.end() && !isForReader(column))
            problems.push_back(titles.front() + ": no table has a column " + column);
}
void Sheet::expect(std::initializer_list<std::string_view> known) const {
    for (auto& column : columns)
        if (std::ranges::find(known, column) == known.end() && !isForReader(column))
            problems.push_back(titles.front() + ": unknown column " + column);
}
const Sheet::Row* Sheet::find(std::string_view id) const {
    auto found = std::ranges::find(rows, id, &Row::id);
    return found == rows.end() ? nullptr : &*found;
}

const std::string& Sheet::Row::operator[](std::string_view column) const {
    static const std::string none;
    auto found = std::ranges::find(sheet->columns, column);
    return found == sheet->columns.end() ? none : cells[found - sheet->columns.begin()];
}
void Sheet::Row::wrong(std::string_view column, const std::string& what) const {
    sheet->problems.push_back(*file + ": " + id() + " (line " + std::to_string(line) + "), " +
                              std::string(column) + ": " + what);
}
static bool readNumber(const std::string& text, double& number) {
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    return error == std::errc() && end == text.data() + text.size();
}
double Sheet::Row::real(std::string_view column, double otherwise) const {
    auto& cell = (*this)[column];
    if (cell.empty()) return otherwise;
    double number = 0;
    if (!readNumber(cell, number)) wrong(column, "\"" + cell + "\" is no number");
    return number;
}
int Sheet::Row::number(std::string_view column, int otherwise) const { return int(real(column, otherwise)); }
std::vector<std::string> Sheet::Row::list(std::string_view column) const {
    return split((*this)[column], ',');
}

/// "铁矿 0.1,战马 1" is easier to write and to read than {"铁矿":0.1,"战马":1}.
static std::string goodsAsJSON(const std::string& cell, bool asList, bool& fine) {
    if (cell.starts_with('{') || cell.starts_with('[')) return cell;
    std::string json;
    for (auto& good : split(cell, ',')) {
        auto blank = good.rfind(' ');
        double amount = 0;
        if (blank == std::string::npos || !readNumber(good.substr(blank + 1), amount)) {
            fine = false;
            return "";
        }
        std::string name = good.substr(0, blank), count = good.substr(blank + 1);
        json += json.empty() ? "" : ",";
        json += asList ? "{\"name\":\"" + name + "\",\"count\":" + count + "}" : "\"" + name + "\":" + count;
    }
    return asList ? "[" + json + "]" : "{" + json + "}";
}

void Sheet::Row::fillAny(void* record, const TableInfo& table) const {
    for (auto& column : table.columns) {
        std::string cell = (*this)[column.name];
        if (cell.empty()) continue;
        std::string_view name = column.name;
        if (column.type != StoredColumn::Text) {
            double number = 0;
            if (!readNumber(cell, number)) wrong(name, "\"" + cell + "\" is no number");
            else if (column.type == StoredColumn::Integer && number != double(std::int64_t(number)))
                wrong(name, cell + " is no whole number");
            else
                column.set(record, column.type == StoredColumn::Integer ? Value(std::int64_t(number))
                                                                        : Value(number));
            continue;
        }
        bool fine = true;
        if (name == "Resource" || name == "Need") cell = goodsAsJSON(cell, name == "Need", fine);
        column.set(record, Value(cell));
        if (!fine || column.get(record).text().empty())
            wrong(name, "\"" + (*this)[name] + "\" can't be read");
    }
}
