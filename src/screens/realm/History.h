#pragma once
#include "core/Id.h"
#include <optional>
#include <string>
#include <vector>

struct DevelopmentRow;
struct ThumbVicissitudeRow;

/// What the histories remember, read from the texts in which it is kept.

/// A power on the map at some moment: its colour, and the ids of its places and whole regions.
struct Territory {
    std::string name, color; ///< no colour: nobody's
    std::vector<std::string> parts;
    int places = 0;
};

/// A season of "兴亡史".
std::vector<Territory> territoriesOf(const ThumbVicissitudeRow& leaf);
std::vector<Territory> territoriesNow();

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
