#include "core/WindowTable.h"
#include "core/GlobalConstant.h"
#include "stage/Layout.h"
#include <cxxabi.h>

namespace windows {
namespace {

struct Entry {
    std::type_index signature;
    Opener opener;
};
std::map<std::string, Entry, std::less<>>& table() {
    static std::map<std::string, Entry, std::less<>> all;
    return all;
}
std::function<void()>& refreshing() {
    static std::function<void()> action;
    return action;
}

std::string words(std::type_index type) {
    int status = 0;
    std::unique_ptr<char, void (*)(void*)> plain(abi::__cxa_demangle(type.name(), nullptr, nullptr, &status),
                                                 std::free);
    return plain ? plain.get() : type.name();
}

} // namespace

bool exists(std::string_view name) { return table().contains(name); }

bool enter(std::string name, std::type_index signature, Opener opener) {
    if (!table().emplace(name, Entry{signature, std::move(opener)}).second)
        stage::stopProgram("two windows are called " + name);
    return true;
}

stage::DisplayObject* call(std::string_view name, std::type_index signature, const void* const* arguments) {
    auto found = table().find(name);
    if (found == table().end() || !GlobalConstant::winContainer) return nullptr;
    if (found->second.signature != signature)
        stage::stopProgram(found->first + " opens with " + words(found->second.signature) + ", not with " +
                           words(signature));
    return found->second.opener(arguments);
}

void refresh() {
    if (refreshing()) refreshing()();
}
void whenRefreshed(std::function<void()> action) { refreshing() = std::move(action); }

} // namespace windows
