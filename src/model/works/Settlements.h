#pragma once
#include <span>
#include <vector>

/// The places that great works found, as a table that needs no game: `tools/land` keeps their ground free and
/// paints them into the pictures of the finished work.

/// How many settle there, and how much land they get: at least, and up to how many more.
struct SettlementSize {
    int people, morePeople, land, moreLand;
};
/// How skilled they are: the skills of those who send them, times `most`, or up to `spread` less.
struct SettlerSkill {
    enum Kind { Learnt, Workshop, LandOffice, SeaOffice, Copied } kind = Learnt;
    double most = 1, spread = 0;
};
struct Settlement {
    struct Rename {
        int year;
        const char* name;
    };
    struct Extra {
        const char* region = ""; ///< a place of the region, when the senders live in another
        int government = 0;      ///< when it is run better than the others
        int garrison = 0, tax = 0;
        const char* technologies = "";
        const char* introduction = "";
        std::vector<Rename> later = {}; ///< what it is called when it is founded from that year on
        const char* prices =
            ""; ///< of a market that only sells: "青砖 250,粘土 220"; "x5" five times the usual
    };
    const char* name;
    const char* from; ///< it stands so far from this place
    int x, y;
    const char *look, *building;
    SettlementSize size;
    const char* goods;   ///< "*" what such a place brings forth
    const char* senders; ///< a place
    SettlerSkill skill;
    Extra extra = {};
};

/// What one work founds.
struct SettlementGroup {
    const char* work;     ///< code of its order
    const char* pictures; ///< ending of the tiles that show them
    enum { OfPower, OfSenders, Han } culture;
    int government, renown; ///< how well they are run
    std::vector<Settlement> places;
    const char* alone = ""; ///< ending of the tiles that still show them once the work itself is lost
};
std::span<const SettlementGroup> settlementGroups();
