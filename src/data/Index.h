#pragma once
#include <cstddef>
#include <functional>
#include <vector>

/// From a key to the thing that is known under it. Rules look up millions of records a round, and reaching
/// for scattered memory is what costs: so all keys stand in one block, each at the slot that its hash names
/// or in the next free one, and at least half of the block is free.
template <class Key, class Thing> class Index {
  public:
    struct Entry {
        Key key{};
        Thing* thing = nullptr; ///< null where nothing stands
        std::size_t place = 0;  ///< for the owner's use
    };
    Entry& operator[](Key key) { return entries[slot(key)]; } ///< its thing is null when the key is unknown
    const Entry& operator[](Key key) const { return entries[slot(key)]; }
    std::size_t size() const { return count; }
    auto begin() { return entries.begin(); }
    auto end() { return entries.end(); }

    void add(Entry entry) { ///< under a key that is unknown
        if (++count * 2 > entries.size()) {
            std::vector<Entry> old(entries.size() * 2);
            old.swap(entries);
            --shift;
            for (Entry& known : old)
                if (known.thing) (*this)[known.key] = known;
        }
        (*this)[entry.key] = entry;
    }
    void remove(Key key) { ///< a known one
        std::size_t hole = slot(key);
        --count;
        // Whoever had to pass by the slot now takes it, so that the search for him doesn't end there.
        for (std::size_t at = next(hole); entries[at].thing; at = next(at)) {
            const std::size_t mask = entries.size() - 1, wanted = home(entries[at].key);
            if (((at - wanted) & mask) < ((at - hole) & mask)) continue;
            entries[hole] = entries[at];
            hole = at;
        }
        entries[hole] = {};
    }

  private:
    std::size_t slot(Key key) const { ///< where the key stands, or would
        std::size_t at = home(key);
        while (entries[at].thing && !(entries[at].key == key)) at = next(at);
        return at;
    }
    std::size_t home(Key key) const { return std::hash<Key>()(key) * 0x9E3779B97F4A7C15 >> shift; }
    std::size_t next(std::size_t at) const { return (at + 1) & (entries.size() - 1); }

    std::vector<Entry> entries = std::vector<Entry>(16); // a power of two
    int shift = 60;                                      // 64 less that power
    std::size_t count = 0;
};
