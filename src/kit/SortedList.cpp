#include "kit/SortedList.h"
#include "core/Text.h"
#include "data/Lookup.h"
#include "model/action/Action.h"
#include "model/army/Army.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"
#include "model/goods/Item.h"
#include "model/goods/Speciality.h"
#include "model/influence/Influence.h"
#include "model/trade/TradeCountry.h"
#include "stage/Theme.h"
#include <algorithm>

using namespace stage;

Cell::Cell(int number) : Cell(double(number)) {}
Cell::Cell(double number) : text(doNumber(number)), order(number), right(true) {}

SortedList::SortedList() {
    flow = Flow::Column;
    grow = 1;
    const Theme& theme = Theme::current();
    captions = &add<Box>();
    captions->flow = Flow::Row;
    captions->padLeft = captions->padRight = theme.size("rowPad");
    captions->gap = theme.size("gap");
    captions->setSkin("captions");
    rowsView = &add<ListView>();
    rowsView->grow = 1;
    rowsView->minHeight = 2 * rowsView->rowHeight;
    rowsView->makeRow = [this](Box& row, int index) { makeRow(row, index); };
    emptyRow = &add<Box>();
    emptyRow->setSkin("row");
    emptyRow->align = emptyRow->valign = Place::Middle;
    emptyRow->fixedHeight = rowsView->rowHeight;
    emptyRow->add<Placed<TextField>>("", theme.text("caption"));
    emptyRow->visible = false;
}

#define ROW_OF(Type, id, lookup)                                                                             \
    SortedList::Row SortedList::rowOf(const Type& record) {                                                  \
        return {[key = record.id]() -> void* { return lookup(key); }, record.id.key()};                      \
    }
ROW_OF(Hero, HeroID, getHero)
ROW_OF(City, CityID, getCity)
ROW_OF(Army, ArmyID, getArmy)
ROW_OF(Influence, InfluenceID, getInfluence)
ROW_OF(Item, ItemID, getItem)
ROW_OF(Speciality, SpecialityID, getSpeciality)
ROW_OF(Action, ActionID, getAction)
ROW_OF(TradeCountry, CountryID, getTradeCountry)
#undef ROW_OF

void SortedList::takeColumns(std::vector<AnyColumn> all) {
    columns = std::move(all);
    showCaptions();
    rowsView->refresh();
}

void SortedList::takeRows(std::vector<Row> all) {
    const int before = chosenRow();
    rows = std::move(all);
    fill();
    if (chosenRow() != before) showChoice();
}

void SortedList::takeFilter(std::function<bool(const void*)> passes) {
    filter = std::move(passes);
    fill();
    rowsView->scrollTo(0);
}

void SortedList::takeChoice(std::vector<Row> all) {
    const bool other = !std::ranges::equal(all, choice, {}, &Row::id, &Row::id);
    choice = std::move(all);
    if (other && !std::ranges::count(choice, tapped, &Row::id)) tapped = nullptr;
    rowsView->refresh();
    if (other) showChoice();
}
int SortedList::chosenRow() const {
    const auto row = std::ranges::find_if(
        order, [this](const Row& one) { return tapped ? one.id == tapped : isChosen(one); });
    return row == order.end() ? -1 : int(row - order.begin());
}
void SortedList::showChoice() {
    if (!rowsView->size().y) return; // nothing is out of sight before the list has its size
    if (const int row = chosenRow(); row >= 0) rowsView->showRow(row);
}

void SortedList::choose(int row) {
    takeChoice(row >= 0 && row < int(rows.size()) ? std::vector{rows[std::size_t(row)]} : std::vector<Row>());
}

void SortedList::fill() {
    order.clear();
    for (auto& row : rows) {
        void* record = row.record();
        if (record && (!filter || filter(record))) order.push_back(row);
    }
    for (auto& column : columns) // a column of numbers stands to the right, caption and all
        if (!order.empty()) column.right = column.cell(order[0].record()).right;
    sort();
    showCaptions();
    static_cast<TextField&>(*emptyRow->children()[0]).setText(empty);
    emptyRow->visible = order.empty();
    rowsView->visible = !order.empty();
    listen();
    bool longer = rowsView->count() != int(order.size());
    rowsView->setCount(int(order.size()));
    if (longer && stage()) arrange(); // its window may grow or shrink with it
}

void SortedList::listen() {
    bool answers = rowAction || most > 0;
    rowsView->rowClicked = answers ? std::function<void(int)>([this](int index) { tap(index); }) : nullptr;
}

void SortedList::sortBy(int column) {
    sortColumn = column;
    descending = !descending;
    fill(); // from the rows as given, as after a refresh: equal ones keep their order
    rowsView->scrollTo(0);
    showChoice();
}

void SortedList::unsort() {
    sortColumn = -1;
    fill();
}

void SortedList::sort() {
    std::erase_if(order, [](const Row& row) { return !row.record(); }); // gone since the list was filled
    if (sortColumn < 0 || sortColumn >= int(columns.size())) return;
    struct Keyed {
        Row row;
        double number;
        std::string text;
    };
    std::vector<Keyed> all;
    all.reserve(order.size());
    for (auto& row : order) {
        Cell cell = columns[sortColumn].cell(row.record());
        Keyed keyed{row, cell.order.value_or(0), cell.order ? "" : cell.sortText.value_or(cell.text)};
        for (char& letter : keyed.text)
            if (letter >= 'A' && letter <= 'Z') letter += 'a' - 'A';
        all.push_back(std::move(keyed));
    }
    std::stable_sort(all.begin(), all.end(), [this](const Keyed& a, const Keyed& b) {
        const Keyed &first = descending ? b : a, &second = descending ? a : b;
        return first.number != second.number ? first.number < second.number : first.text < second.text;
    });
    for (std::size_t i = 0; i < all.size(); ++i) order[i] = std::move(all[i].row);
}

void SortedList::setSize(Point size) {
    const double before = rowsView->size().y;
    Box::setSize(size);
    // The captions stand above their columns also where the scroll bar takes room.
    double bar = rowsView->visible ? rowsView->size().x - rowsView->content().size().x : 0;
    captions->padRight = captions->padLeft + std::max(0.0, bar);
    captions->setSize(captions->size());
    if (rowsView->size().y != before) showChoice();
}

Box& SortedList::place(Box& row, std::size_t index, bool right) const {
    double width = columns[index].width;
    Box& box = row.add<Box>();
    if (!right && index > 0 && columns[index - 1].right) box.padLeft = Theme::current().size("wide");
    box.flow = Box::Flow::Row;
    box.valign = Box::Place::Middle;
    box.align = right ? Box::Place::End : Box::Place::Start;
    if (width > 0) box.fixedWidth = width;
    else box.grow = 1;
    return box;
}

void SortedList::showCaptions() {
    captions->clear();
    for (int i = 0; i < int(columns.size()); ++i) {
        const AnyColumn& column = columns[i];
        Box& caption = place(*captions, std::size_t(i), column.right);
        caption.name = column.title;
        caption.fixedHeight = 60;
        if (column.title.empty()) continue;
        std::string sign = i != sortColumn ? "" : descending ? " ▼" : " ▲";
        auto& text = caption.add<Placed<TextField>>(column.title + sign, Theme::current().text("caption"));
        text.multiline = false;
        if (i == sortColumn) text.format.color = Theme::current().color("ink");
        caption.buttonMode = true;
        caption.onClick([this, i] {
            if (Button::clickSound) Button::clickSound();
            sortBy(i);
        });
    }
    captions->setSize(captions->size());
}

void SortedList::makeRow(Box& row, int index) {
    row.name = "row" + std::to_string(index);
    row.flow = Flow::Row;
    row.gap = captions->gap;
    row.valign = Place::Stretch;
    void* record = order[index].record();
    if (!record) return;
    if (isChosen(order[index])) row.setSkin("row.chosen");
    for (std::size_t i = 0; i < columns.size(); ++i) {
        const AnyColumn& column = columns[i];
        Cell cell = column.cell(record);
        Box& box = place(row, i, cell.right);
        if (cell.make) {
            cell.make(box);
        } else {
            auto& text =
                box.add<Placed<TextField>>(cell.text, Theme::current().text(column.open ? "link" : "text"));
            text.multiline = false;
            text.shrinkToFit = true;
            if (!cell.color.empty()) text.format.color = Theme::current().color(cell.color);
        }
        if (!column.open) continue;
        auto lead = [&](DisplayObject& link) {
            link.buttonMode = true;
            link.on(Event::Click, [open = column.open, row = order[index]](EventInfo& info) {
                info.stop();
                if (Button::clickSound) Button::clickSound();
                if (void* record = row.record()) open(record);
            });
        };
        if (!cell.make) lead(box); // a word like 取消 has its cell to itself
        else                       // a face and a name: beside them the row is the row
            for (auto& part : box.children()) lead(*part);
    }
}

bool SortedList::isChosen(const Row& row) const {
    return std::any_of(choice.begin(), choice.end(), [&](const Row& one) { return one.id == row.id; });
}

void SortedList::tap(int index) {
    Row row = order[index];
    void* record = row.record();
    if (!record) return;
    if (most > 0) {
        // Who taps the one whom a form proposes takes him; who taps another one wants him instead.
        const bool isProposal = !tapped && !isOwnChoice && choice.size() == 1;
        tapped = row.id;
        const bool free = isChosen(row) && !isProposal;
        std::erase_if(choice, [&](const Row& one) { return most == 1 || isProposal || one.id == row.id; });
        if (!free && int(choice.size()) < most) choice.push_back(row);
        rowsView->refresh();
        if (onChoice) onChoice();
    }
    if (rowAction) rowAction(record);
}

void SortedList::chooseAll() {
    if (order.empty()) return;
    bool all = choice.size() >= std::min(order.size(), std::size_t(std::max(0, most)));
    choice.clear();
    if (!all) choice.assign(order.begin(), order.begin() + std::min<std::ptrdiff_t>(most, order.size()));
    rowsView->refresh();
    if (onChoice) onChoice();
}
