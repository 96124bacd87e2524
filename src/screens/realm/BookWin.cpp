#include "screens/realm/BookWin.h"
#include "core/Text.h"
#include "data/Lookup.h"
#include "model/influence/Influence.h"
#include <deque>

using namespace stage;

static std::deque<BookPage>& allPages() {
    static std::deque<BookPage> pages; // which keeps each where it is
    return pages;
}

bool enterBooks(std::vector<BookPage> pages) {
    for (auto& one : pages) {
        const BookPage& page = allPages().emplace_back(std::move(one));
        windows::enter(page.window,
                       {{typeid(InfluenceId)}, [&page](const void* const* arguments) {
                            const auto power = *static_cast<const InfluenceId*>(arguments[0]);
                            return static_cast<DisplayObject*>(&openWindow<BookWin>(power, page));
                        }});
    }
    return true;
}

const BookPage* pageAbout(std::string_view heading) {
    for (auto& page : allPages())
        if (page.heading && page.heading == heading) return &page;
    return nullptr;
}

BookWin::BookWin(InfluenceId id, const BookPage& shown) : Window("BookWin"), power(id), page(shown) {
    auto& list = part<SortedList>("mList");
    std::vector<Column<BookLine>> columns;
    const double width = std::min(210.0, 1130 / double(page.columns.size())); // of all but the first
    for (std::size_t i = 0; i < page.columns.size(); ++i)
        columns.push_back({page.columns[i], i ? width : 0,
                           [i](const BookLine& line) { return line.cells[i]; }, nullptr,
                           i + 1 == page.columns.size()});
    list.setColumns(columns);
    list.sortBy(int(columns.size()) - 1);
    list.onRow<BookLine>([](BookLine& line) {
        if (auto open = line.open) open();
    });
    list.empty = page.empty;
}

void BookWin::refresh() {
    const Influence* owner = getInfluence(power);
    setText("mPanel", (owner && !owner->isPlayer() ? owner->InfluenceName + " · " : "") + page.title);
    const auto lines = owner ? page.lines(*owner) : std::vector<BookLine>();
    double total = 0;
    for (auto& line : lines) total += line.cells.back().order.value_or(0);
    setText("txtTotal", doNumber(total, 2, page.unit));
    part<SortedList>("mList").setRows(lines);
}
