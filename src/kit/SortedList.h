#pragma once
#include "stage/Widgets.h"
#include <optional>

class Action;
class Army;
class City;
class Hero;
class Influence;
class Item;
class Speciality;
class TradeCountry;

/// What stands in one place of a list, and what it is sorted by: `return hero.Power;`, `return
/// hero.getFullName();`, `return {"太守", rank};`. Numbers stand to the right.
struct Cell {
    Cell(int number);
    Cell(double number);
    Cell(std::string text) : text(std::move(text)) {}
    Cell(const char* text) : text(text) {}
    Cell(std::string text, double order) : text(std::move(text)), order(order) {}
    Cell(std::function<void(stage::Box& place)> make, double order = 0)
        : order(order), make(std::move(make)) {}
    Cell sortedBy(std::string key) && { ///< by a code instead of its name
        sortText = std::move(key), order.reset();
        return std::move(*this);
    }
    std::string text;
    std::optional<double> order; ///< without one by the text, letter by letter, large letters as small ones
    std::optional<std::string> sortText;
    std::string color; ///< a name of the theme: "seal" for what is bad, "jade" for what is good
    bool right = false;
    std::function<void(stage::Box& place)> make; ///< puts in what is no text: a face, a bar, a button
};

template <class T> struct Column {
    std::string title;
    double width; ///< 0: shares what is left over
    std::function<Cell(const T&)> cell;
    std::function<void(T&)> open; ///< a tap there, or on the face and the name, doesn't choose the row
    bool right = false;           ///< its caption stands to the right also while the list is empty
};

/// `table` in a layout: a list with a caption above each column. A tap on a caption sorts, first the greatest
/// on top; every sort turns the direction round, whichever column it is. Only the rows in view are built, and
/// the list keeps ids, not records.
///
///     auto& list = part<SortedList>("mList");
///     list.setColumns<City>({{"名称", 220, [](const City& c) { return c.Name; }},
///                            {"人口", 160, [](const City& c) { return c.People; }}});
///     list.onRow<City>([](City& city) { openWindow<CityDetailsWin>(city.CityID); });
///     list.setRows(power->getCityList());                    // in `refresh`: order, place and choice stay
class SortedList : public stage::Box {
  public:
    SortedList();

    template <class T> void setColumns(const std::vector<Column<T>>& list) {
        std::vector<AnyColumn> all;
        for (auto& column : list) {
            all.push_back({column.title, column.width,
                           [cell = column.cell](const void* r) { return cell(*as<T>(r)); }, nullptr,
                           column.right});
            if (column.open) all.back().open = [open = column.open](void* r) { open(*as<T>(r)); };
        }
        takeColumns(std::move(all));
    }
    /// Live records, or lines of any other kind, which are copied. An empty list says `empty`.
    template <class T> void setRows(const std::vector<T*>& records) {
        std::vector<Row> all;
        for (T* record : records)
            if (record) all.push_back(rowOf(*record));
        takeRows(std::move(all));
    }
    template <class T> void setRows(const std::vector<T>& lines) {
        std::vector<Row> all;
        for (auto& line : lines) {
            auto copy = std::make_shared<T>(line);
            all.push_back({[copy] { return static_cast<void*>(copy.get()); },
                           reinterpret_cast<const void*>(all.size() + 1)});
        }
        takeRows(std::move(all));
    }
    /// Shows only what passes; null shows all. Every filter begins again with the whole list.
    template <class T> void keep(std::function<bool(const T&)> passes) {
        takeFilter(
            passes ? std::function<bool(const void*)>([passes](const void* r) { return passes(*as<T>(r)); })
                   : nullptr);
    }
    template <class T> void onRow(std::function<void(T&)> action) {
        rowAction = [action](void* r) { action(*as<T>(r)); };
        listen();
    }
    /// The records shown now, in their order: for the arrows that leaf through them.
    template <class T> std::vector<T*> shown() const { return records<T>(order); }
    int count() const { return int(order.size()); }
    void sortBy(int column); ///< counted from 0; as a tap does
    void unsort();           ///< in the order in which the rows were given, until the next sort
    std::string empty = "没有可以列出的内容。";

    // Choosing. With `most` at 1 a tap moves the choice, with more it adds and takes away; a tap on a chosen
    // row frees it. One that stands chosen alone before the first tap is a proposal: that tap keeps it, or
    // puts another row in its place.
    int most = 0;             ///< rows that can be chosen; 0: none
    bool isOwnChoice = false; ///< the player has chosen several before: his first tap adds to them
    template <class T> std::vector<T*> chosen() const { return records<T>(choice); }
    template <class T> void setChosen(const std::vector<T*>& records) {
        std::vector<Row> all;
        for (T* record : records)
            if (record) all.push_back(rowOf(*record));
        takeChoice(std::move(all));
    }
    void choose(int row); ///< by its place among the rows as given, for lines that are no records
    void chooseAll();     ///< all that are shown; none if all are chosen already
    std::function<void()> onChoice;

    stage::ListView& list() { return *rowsView; }
    void setSize(stage::Point size) override;

  private:
    struct Row {
        std::function<void*()> record; ///< null when it is gone
        const void* id;
    };
    struct AnyColumn {
        std::string title;
        double width;
        std::function<Cell(const void*)> cell;
        std::function<void(void*)> open;
        bool right = false;
    };
    template <class T> static T* as(void* record) { return static_cast<T*>(record); }
    template <class T> static const T* as(const void* record) { return static_cast<const T*>(record); }
    template <class T> std::vector<T*> records(const std::vector<Row>& rows) const {
        std::vector<T*> all;
        for (auto& row : rows)
            if (void* record = row.record()) all.push_back(as<T>(record));
        return all;
    }
    // The records that live in the running game are looked up by their ids.
    static Row rowOf(const Hero&), rowOf(const City&), rowOf(const Army&), rowOf(const Influence&),
        rowOf(const Item&), rowOf(const Speciality&), rowOf(const Action&), rowOf(const TradeCountry&);

    void takeColumns(std::vector<AnyColumn> all);
    void takeRows(std::vector<Row> all);
    void takeFilter(std::function<bool(const void*)> passes);
    void takeChoice(std::vector<Row> all);
    int chosenRow() const; ///< the one that the player tapped last, else the first that is chosen; -1: none
    void showChoice();     ///< a form may propose what stands far down in a long list
    void fill();
    void listen();
    void sort();
    void showCaptions();
    stage::Box& place(stage::Box& row, std::size_t column, bool right) const; ///< for a caption or a cell
    void makeRow(stage::Box& row, int index);
    void tap(int index);
    bool isChosen(const Row& row) const;

    stage::Box* captions;
    stage::ListView* rowsView;
    stage::Box* emptyRow;
    std::vector<AnyColumn> columns;
    std::vector<Row> rows, order, choice; // all, those shown in their order, those chosen
    const void* tapped = nullptr;         // the row under the player's hand; a proposal has none
    std::function<bool(const void*)> filter;
    std::function<void(void*)> rowAction;
    int sortColumn = -1;
    bool descending = false; ///< one for all columns
};
