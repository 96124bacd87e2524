#pragma once
#include "core/Id.h"
#include "stage/DisplayObject.h"
#include <map>
#include <typeindex>

class City;

/// All windows of the game by name, and the captions under which menus offer them. Rules, menus and the
/// report queue open them here without knowing their classes, and see which exist: a menu greys out what
/// isn't there, the queue passes over it. A window enters itself in its own file (see `enterWindow` in
/// kit/Window.h).
namespace windows {

bool exists(std::string_view name);

/// Opens a window with what its constructor takes: `windows::open("CityTaxModifyWin", city->ID)`. Null, and
/// nothing happens, when there is no such window or no screen. What follows once it has closed, however it
/// closed: `if (auto* window = windows::open(…)) window->on(stage::Event::Removed, …)`.
template <class... Args> stage::DisplayObject* open(std::string_view name, const Args&... args);

/// The same for an overview of the realm, which takes nothing or the power that it shows: the player's.
stage::DisplayObject* openOverview(std::string_view name);

/// Every open window shows the records as they are now, at the end of the tick.
void refresh();

/// Whose places an order is for. Two windows can share a caption, one for our places and one for foreign
/// ones.
enum class Places { Ours, Foreign, All };

/// What menus and panels know of a window.
struct Offer {
    std::string captions = ""; ///< as the menus list it; several are parted by spaces
    std::function<std::string(const City&)> refusal =
        nullptr; ///< why it can't be given there; "" when it can
    Places places = Places::Ours;
    std::function<void(CityId place)> open = nullptr; ///< only where the place isn't all that it needs
};
void offer(const Offer& offer);
/// Who offers that caption for such a place; null while nobody does.
const Offer* offered(std::string_view caption, Places place);
/// What a menu or panel lists, in its order, parted by spaces: `static const Captions books = "待办事务
/// 历史事件";` A window whose caption stands in no list is a slip, which a test finds.
struct Captions : std::vector<std::string> {
    Captions(const char* captions);
};

// How the tables are kept.
using Types = std::vector<std::type_index>;
using Opener = std::function<stage::DisplayObject*(const void* const* arguments)>;
struct Entry {
    Types takes;
    Opener opener;
    Places places = Places::All;
    std::function<stage::DisplayObject*()> sample = nullptr; ///< opens one to look at, where types don't tell
};
bool enter(const std::string& name, Entry entry);
const std::map<std::string, Entry, std::less<>>& entries();
std::vector<std::string> unlisted(); ///< captions that are offered but stand in no menu
stage::DisplayObject* call(std::string_view name, const Types& takes, const void* const* arguments);
void whenRefreshed(std::function<void()> action);
std::string className(const std::type_info& type);

template <class... Args> stage::DisplayObject* open(std::string_view name, const Args&... args) {
    const void* arguments[] = {&args..., nullptr};
    return call(name, {typeid(Args)...}, arguments);
}

} // namespace windows
