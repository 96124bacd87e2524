/*
 * Carries tables between database files and records in memory, guided by a TableInfo that names
 * the columns and knows how to get and set each one. Reading finds columns by name, so a file
 * whose columns are fewer or in another order still loads. For writing, empty() prepares the
 * statements and add() then appends the values of one record per call. Both leave out a key that
 * the database numbers itself, and they have to agree on that.
 */
#include "data/GameFile.h"
#include "core/DataFolder.h"
#include <cstring>

/// A text in a column of numbers, unless it is a number.
static bool isSense(const StoredColumn& column, const Value& value) {
    // strtod has to use up the whole text: "12" counts as a number, "12a" and "" do not.
    if (column.type == StoredColumn::Text || !value.isText()) return true;
    std::string text = value.text();
    char* end = nullptr;
    std::strtod(text.c_str(), &end);
    return !text.empty() && !*end;
}

bool gamefile::load(Database& database, const TableInfo& table, const std::function<void*()>& take,
                    const std::function<void()>& file) {
    // lastError tells a table that is merely absent from a lookup that failed.
    if (!database.hasTable(table.name)) {
        Log(std::string("The file has no table ") + table.name + "; it stays empty.");
        return database.lastError.empty();
    }
    Database::Statement rows(database, std::string("select * from ") + table.name + " " + table.order);
    std::vector<int> place; // of each column in the result; -1: not there
    for (auto& column : table.columns) {
        // Searched from the back, so a name that isn't found ends at -1 by itself.
        int at = rows.columns() - 1;
        while (at >= 0 && std::strcmp(rows.name(at), column.name) != 0) --at;
        place.push_back(at);
        if (at < 0 && !rows.failed)
            Log(std::string("The table ") + table.name + " lacks " + column.name + "; its default serves.");
    }
    int repaired = 0;
    while (rows.next()) {
        void* record = take();
        for (std::size_t i = 0; i < place.size(); ++i) {
            const StoredColumn& column = table.columns[i];
            // A missing column reads as null and goes the way of an empty field: it gets the
            // default or, when that is null too, keeps what take() put into the record.
            Value value = place[i] < 0 ? Value() : rows.value(place[i]);
            bool sense = isSense(column, value);
            repaired += !sense;
            if (!value.null() && sense) column.set(record, value);
            else if (!column.otherwise.null()) column.set(record, column.otherwise);
        }
        file();
    }
    if (repaired)
        Log(std::string("The table ") + table.name + " had " + std::to_string(repaired) +
            " texts for numbers; defaults serve.");
    // An error ends the loop as well; the rows filed before it stay with the caller.
    return !rows.failed;
}

// Writes a default as SQL: it's becomes 'it''s', numbers stay bare.
static std::string literal(const Value& value) {
    if (!value.isText()) return value.text();
    std::string quoted = "'";
    for (char c : value.text()) quoted += c == '\'' ? "''" : std::string(1, c);
    return quoted + "'";
}

SqlTable gamefile::empty(const TableInfo& table) {
    SqlTable result;
    result.name = table.name;
    std::string names, marks;
    result.create = std::string("CREATE TABLE ") + table.name + " (";
    // Indexed by the column's type, so the order must follow that enumeration.
    static constexpr const char* types[] = {" TEXT", " INTEGER", " REAL"};
    for (auto& column : table.columns) {
        bool isKey = !std::strcmp(column.name, table.key), numbered = isKey && table.numbered;
        if (&column != table.columns.data()) result.create += ", ";
        const std::string quoted = std::string("\"") + column.name + "\""; // one is called Order
        (result.create += quoted) += types[column.type];
        if (isKey) result.create += numbered ? " PRIMARY KEY AUTOINCREMENT" : " PRIMARY KEY";
        if (column.notNull) result.create += " NOT NULL";
        if (!column.otherwise.null()) result.create += " DEFAULT " + literal(column.otherwise);
        if (numbered) continue; // the database gives these numbers itself
        (names += names.empty() ? "" : ", ") += quoted;
        // With columns ID, GameRounds and Content, and ID numbered, this makes two marks.
        marks += marks.empty() ? "?" : ", ?";
        ++result.columns;
    }
    result.create += ")";
    result.insert = std::string("INSERT INTO ") + table.name + " (" + names + ") VALUES (" + marks + ")";
    return result;
}

// Values of all records lie in one flat list, so the order and number per record must match the
// marks that empty() wrote.
void gamefile::add(SqlTable& rows, const TableInfo& table, const void* record) {
    for (auto& column : table.columns)
        if (!table.numbered || std::strcmp(column.name, table.key) != 0)
            rows.values.push_back(column.get(record));
}
