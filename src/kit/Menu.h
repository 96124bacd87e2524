#pragma once
#include "core/WindowTable.h"
#include "stage/Widgets.h"

/// An entry of a pop-up menu.
struct MenuEntry {
    std::string text;
    std::function<void()> action;
    std::string refusal = ""; ///< not empty: it is off, and says why when the pointer rests on it

    /// The window that offers itself under this caption, for a place or for none; off, with the reason, while
    /// there is no such window, or where it can't be opened.
    static MenuEntry offered(const std::string& caption, const City* place = nullptr);
};

/// A menu beside the button that opens it. It closes when the pointer is released anywhere else, and the same
/// click still works on what lies there; so at most one is open. An entry closes it too, after it has acted.
///     openMenu(part("mCityAffair"), {{"任命太守", [this] { … }}, MenuEntry::offered("调整税率", city)});
class PopupMenu : public stage::Box {
  public:
    explicit PopupMenu(const std::vector<MenuEntry>& entries);
};
PopupMenu& openMenu(stage::DisplayObject& beside, const std::vector<MenuEntry>& entries);
bool closeMenu(); ///< what the back key does first; false when none is open
