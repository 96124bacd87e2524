#pragma once
#include <span>
#include <string>

class Meeting;

/// The offices of the court. Each has a button in the hall; all but the first open a menu.
enum class Ministry { Throne, Officials, Works, Revenue, Rites, War, Justice, Land };

/// What can be ordered in a meeting, in the order of the menus. An order appears by being built: as long as
/// nobody has entered its window, which takes no arguments, its entry is grey.
struct AgendaItem {
    int number; ///< 0: it never opens, and says so
    Ministry ministry;
    const char* label;
    const char* window;
    bool needsOfficial = true; ///< somebody must still be free
    /// What else speaks against it, said when it is chosen; "" when nothing does. Orders add their own.
    std::string (*refusal)(const Meeting&) = nullptr;
    std::string (*off)(const Meeting&) = nullptr; ///< why its entry looks disabled already
};
std::span<const AgendaItem> agenda();
const AgendaItem& agendaItem(int number);

/// All that speaks against choosing it now.
std::string refusalOf(const AgendaItem& item, const Meeting& meeting);
