#pragma once
#include "data/Index.h"
#include <memory>
#include <utility>
#include <vector>

/// The live records of one table, in the order in which they came: a record is the very object that rules and
/// windows work on. Whoever keeps something longer than one rule keeps the id and looks it up again.
///
/// A removed record disappears from every lookup and walk at once; its memory goes with `sweep`, so a rule in
/// the middle of its work never holds a dangling pointer. A walk sees the records that were there when it
/// began.
template <class Record, class Key> class Table {
  public:
    Record* find(Key key) const { return byKey[key].thing; }
    /// Files the record; one already filed under the key is replaced in its place.
    Record& add(Key key, std::unique_ptr<Record> record) {
        auto& entry = byKey[key];
        Record& filed = *record;
        if (!entry.thing) {
            byKey.add({key, &filed, records.size()});
            records.push_back(std::move(record));
        } else {
            entry.thing = &filed;
            removed.push_back(std::exchange(records[entry.place], std::move(record)));
        }
        return filed;
    }
    bool remove(Key key) {
        const auto entry = byKey[key];
        if (!entry.thing) return false;
        removed.push_back(std::move(records[entry.place]));
        byKey.remove(key);
        return true;
    }
    /// The record keeps its place in the order. False when there is none, or when the new key is taken.
    bool rename(Key from, Key to) {
        const auto entry = byKey[from];
        if (!entry.thing || find(to)) return false;
        byKey.remove(from);
        byKey.add({to, entry.thing, entry.place});
        return true;
    }
    /// Which of two records came first.
    bool isBefore(Key one, Key other) const { return byKey[one].place < byKey[other].place; }
    int size() const { return int(byKey.size()); }
    bool empty() const { return !byKey.size(); }
    bool swept() const { return removed.empty(); }
    void clear() { records.clear(), removed.clear(), byKey = {}; }
    /// Frees what was removed. Only between rules, never during a walk.
    void sweep() {
        if (removed.empty()) return;
        std::vector<std::size_t> moved(records.size());
        std::size_t kept = 0;
        for (std::size_t i = 0; i < records.size(); ++i)
            if (records[i]) {
                moved[i] = kept;
                if (kept != i) records[kept] = std::move(records[i]);
                ++kept;
            }
        records.resize(kept);
        for (auto& entry : byKey)
            if (entry.thing) entry.place = moved[entry.place];
        removed.clear();
    }

    class Walk {
      public:
        Walk(const Table& table, std::size_t at, std::size_t end) : table(&table), at(at), end(end) {
            skip();
        }
        Record& operator*() const { return *table->records[at]; }
        Record* operator->() const { return table->records[at].get(); }
        Walk& operator++() { return ++at, skip(), *this; }
        bool operator!=(const Walk&) const { return at < end; }

      private:
        void skip() {
            while (at < end && !table->records[at]) ++at;
        }
        const Table* table;
        std::size_t at, end;
    };
    Walk begin() const { return {*this, 0, records.size()}; }
    Walk end() const { return {*this, records.size(), records.size()}; }

  private:
    std::vector<std::unique_ptr<Record>> records; // null where one was removed since the last sweep
    std::vector<std::unique_ptr<Record>> removed;
    Index<Key, Record> byKey; // with the place in `records`
};
