#pragma once
#include "data/Table.h"
#include <vector>

/// The records of a table or a list that pass the test.
template <class Record, class Test> std::vector<Record*> which(const std::vector<Record*>& list, Test test) {
    std::vector<Record*> result;
    for (Record* record : list)
        if (test(*record)) result.push_back(record);
    return result;
}
template <class Record, class Key, class Test>
std::vector<Record*> which(const Table<Record, Key>& table, Test test) {
    std::vector<Record*> result;
    for (Record& record : table)
        if (test(record)) result.push_back(&record);
    return result;
}
template <class Record, class Key> std::vector<Record*> all(const Table<Record, Key>& table) {
    return which(table, [](auto&) { return true; });
}
