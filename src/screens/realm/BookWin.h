#pragma once
#include "kit/SortedList.h"
#include "kit/Window.h"

/// A line of a book: its cells in the order of the columns, and where a tap on it leads.
struct BookLine {
    std::vector<Cell> cells;
    std::function<void()> open = nullptr;
};

/// What a book shows of a power: where one heading of the treasury comes from, its armies, its people … The
/// last column is the one that is added up.
struct BookPage {
    const char *window, *title; ///< the name under which it opens
    std::vector<const char*> columns;
    const char* unit;
    std::vector<BookLine> (*lines)(const Influence& power);
    const char* empty;             ///< why there is nothing, or from when on it fills
    const char* heading = nullptr; ///< of the treasury, whose row leads here
};

/// A table with its sum, whose rows lead on. Each page is a window of its own for whoever opens it.
class BookWin : public Window {
  public:
    BookWin(InfluenceId power, const BookPage& page);
    void refresh() override;

  private:
    InfluenceId power;
    const BookPage& page;
};

/// `static const bool entered = enterBooks({{"InfluencePeopleDetailWin", "人口详情", …}, …});`
bool enterBooks(std::vector<BookPage> pages);
/// The page that explains a heading of the treasury; null when there is none.
const BookPage* pageAbout(std::string_view heading);
