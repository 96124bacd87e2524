#pragma once
#include "stage/DisplayObject.h"
#include <typeindex>

/// All windows of the game by name. Rules, menus and the report queue open them here without knowing their
/// classes, and see which exist: a menu greys out what isn't there, the queue passes over it. A window enters
/// itself with one line in its own file (see `WindowEntry` in kit/Window.h).
namespace windows {

bool exists(std::string_view name);

/// Opens a window with what its constructor takes: `windows::open("CityTaxWin", city->ID)`. Null, and nothing
/// happens, when there is no such window or no screen. What follows once it has closed, however it closed:
/// `if (auto* window = windows::open(…)) window->on(stage::Event::Removed, …)`.
template <class... Args> stage::DisplayObject* open(std::string_view name, const Args&... args);

/// Every open window shows the records as they are now, at the end of the tick.
void refresh();

// How the table is kept.
using Opener = std::function<stage::DisplayObject*(const void* const* arguments)>;
bool enter(std::string name, std::type_index signature, Opener opener);
stage::DisplayObject* call(std::string_view name, std::type_index signature, const void* const* arguments);
void whenRefreshed(std::function<void()> action);

template <class... Args> stage::DisplayObject* open(std::string_view name, const Args&... args) {
    const void* arguments[] = {&args..., nullptr};
    return call(name, typeid(void(Args...)), arguments);
}

} // namespace windows
