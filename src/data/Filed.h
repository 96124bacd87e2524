#pragma once

/// Where a live record stands in the lists by which its table's records are found. Only the tables write it;
/// a copy stands in no list, so a draft never disturbs them.
struct Filed {
    static constexpr int most = 7;
    unsigned serial = 0;          ///< order in its table; 0: in no list
    const void* under[most] = {}; ///< what it was last filed under

    Filed() = default;
    Filed(const Filed&) {}
    Filed& operator=(const Filed&) { return *this; }
};
