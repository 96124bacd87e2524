#pragma once
#include <memory>
#include <unordered_map>
#include <utility>
#include <vector>

/// The live records of one table, in the order in which they came: a record is the very object that rules and windows
/// work on. Whoever keeps something longer than one rule keeps the id and looks it up again.
///
/// A removed record disappears from every lookup and walk at once; its memory goes with `sweep`, so a rule in the middle
/// of its work never holds a dangling pointer. A walk sees the records that were there when it began.
template <class Record, class Key> class Table {
  public:
    Record* find(Key key) const {
        auto found = byKey.find(key);
        return found == byKey.end() ? nullptr : records[found->second].get();
    }
    /// Files the record; one already filed under the key is replaced in its place.
    Record& add(Key key, std::unique_ptr<Record> record) {
        auto [entry, isNew] = byKey.try_emplace(key, records.size());
        if (isNew) records.push_back(std::move(record));
        else removed.push_back(std::exchange(records[entry->second], std::move(record)));
        return *records[entry->second];
    }
    bool remove(Key key) {
        auto found = byKey.find(key);
        if (found == byKey.end()) return false;
        removed.push_back(std::move(records[found->second]));
        byKey.erase(found);
        return true;
    }
    /// The record keeps its place in the order. False when there is none, or when the new key is taken.
    bool rename(Key from, Key to) {
        auto found = byKey.find(from);
        if (found == byKey.end() || byKey.contains(to)) return false;
        std::size_t place = found->second;
        byKey.erase(found);
        byKey.emplace(to, place);
        return true;
    }
    int size() const { return int(byKey.size()); }
    bool empty() const { return byKey.empty(); }
    bool swept() const { return removed.empty(); }
    void clear() { records.clear(), removed.clear(), byKey.clear(); }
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
        for (auto& [key, place] : byKey) place = moved[place];
        removed.clear();
    }

    class Walk {
      public:
        Walk(const Table& table, std::size_t at, std::size_t end) : table(&table), at(at), end(end) { skip(); }
        Record& operator*() const { return *table->records[at]; }
        Record* operator->() const { return table->records[at].get(); }
        Walk& operator++() { return ++at, skip(), *this; }
        bool operator!=(const Walk&) const { return at < end; }

      private:
        void skip() { while (at < end && !table->records[at]) ++at; }
        const Table* table;
        std::size_t at, end;
    };
    Walk begin() const { return {*this, 0, records.size()}; }
    Walk end() const { return {*this, records.size(), records.size()}; }

  private:
    std::vector<std::unique_ptr<Record>> records; // null where one was removed since the last sweep
    std::vector<std::unique_ptr<Record>> removed;
    std::unordered_map<Key, std::size_t> byKey;
};
