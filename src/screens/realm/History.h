#pragma once
#include "core/Id.h"
#include <optional>
#include <string>
#include <vector>

struct DevelopmentRow;

/// What the histories remember, read from the texts in which it is kept.

/// A power on the map at some moment: its colour, and the ids of its places and whole regions.
struct Territory {
    std::string name, color;        ///< no colour: nobody's
    std::vector<std::string> parts; ///< places first
    int places = 0;
    std::string id = {}; ///< games from before it was kept have none
    /// Whoever rules it now, and whatever he calls it.
    bool isSamePower(const Territory& other) const;
};

/// The land as it was from some round on, season by season; the last one is today's.
struct HistoryLeaf {
    int from = 0;
    std::vector<Territory> realm;
};
std::vector<HistoryLeaf> historyLeaves();

/// A page of "发展史": how a place passed from one to another.
struct HistoryPage {
    struct Person {
        std::string name, icon; ///< a portrait's description
    };
    struct Side {
        std::string name;
        std::optional<std::string> color; ///< none was kept; "": nobody's
        Person ruler;
    };
    int rounds = 0;
    bool conquered = false; ///< or given away
    std::string place, placeName;
    std::vector<Territory> realm;
    Side before, after;
    Person leader, lieutenant, counsellor, governor;
    std::string date() const; ///< "公元196年三月"
};
std::optional<HistoryPage> readPage(const DevelopmentRow& row); ///< nothing for a broken one

/// The pages of a month, as they are played.
struct HistoryMonth {
    int key;
    std::string caption;
    std::vector<HistoryPage> pages;
};
std::vector<HistoryMonth> historyMonths();
