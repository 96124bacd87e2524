#pragma once
#include "data/Columns.h"

/// Rule columns are named as their members, and a row's own default is the column's.
template <class Row, auto Member> StoredColumn ruleColumn(const char* name) {
    static const Row fresh{};
    return column<Member>(name, columns::get<Member>(&fresh), true);
}

/// `RULE_TABLE(AreaRow, "area", "ID", "order by ID asc", ID, Area, Ripe)` describes a table by its members.
#define RULE_TABLE(Row, name, key, order, ...)                                                               \
    template <> const TableInfo& tableOf<Row>() {                                                            \
        using Described = Row;                                                                               \
        static const TableInfo table{name, key, order, {RULE_AGAIN_3(RULE_COLUMNS(__VA_ARGS__))}};           \
        return table;                                                                                        \
    }
#define RULE_COLUMNS(member, ...)                                                                            \
    ruleColumn<Described, &Described::member>(#member) __VA_OPT__(, RULE_MORE RULE_NOTHING()()(__VA_ARGS__))
#define RULE_MORE() RULE_COLUMNS
#define RULE_NOTHING()
// The preprocessor expands one step a pass; these give it enough passes for the widest table.
#define RULE_AGAIN_3(...) RULE_AGAIN_2(RULE_AGAIN_2(RULE_AGAIN_2(RULE_AGAIN_2(__VA_ARGS__))))
#define RULE_AGAIN_2(...) RULE_AGAIN_1(RULE_AGAIN_1(RULE_AGAIN_1(RULE_AGAIN_1(__VA_ARGS__))))
#define RULE_AGAIN_1(...) RULE_AGAIN_0(RULE_AGAIN_0(RULE_AGAIN_0(RULE_AGAIN_0(__VA_ARGS__))))
#define RULE_AGAIN_0(...) __VA_ARGS__
