#pragma once
#include "core/WindowTable.h"
#include "stage/Widgets.h"

/// An entry of a pop-up menu.
struct MenuEntry {
    std::string text;
    std::function<void()> action;
    std::string refusal = ""; ///< not empty: it is off, and says why when the pointer rests on it

    /// Opens a window by its name; off while the window doesn't exist.
    template <class... Args> static MenuEntry window(std::string text, std::string name, Args... args) {
        bool there = windows::exists(name);
        return {std::move(text), [name, args...] { windows::open(name, args...); }, there ? "" : "尚未开放"};
    }
};

/// A menu beside the button that opens it. It closes when the pointer is released anywhere else, and the same
/// click still works on what lies there; so at most one is open. An entry closes it too, after it has acted.
///     openMenu(part("mCityAffair"), {{"任命太守", [this] { … }},
///                                    MenuEntry::window("调整税率", "CityTaxModifyWin", city)});
class PopupMenu : public stage::Box {
  public:
    explicit PopupMenu(const std::vector<MenuEntry>& entries);
};
PopupMenu& openMenu(stage::DisplayObject& beside, const std::vector<MenuEntry>& entries);
