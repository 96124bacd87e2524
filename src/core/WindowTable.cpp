#include "core/WindowTable.h"
#include "core/GlobalConstant.h"
#include "core/Text.h"
#include "stage/Layout.h"
#include <cxxabi.h>
#include <set>

namespace windows {
namespace {

template <class T> T& kept() {
    static T one;
    return one;
}
using Entries = std::map<std::string, Entry, std::less<>>;
using Offers = std::multimap<std::string, Offer, std::less<>>;
using Listed = std::set<std::string, std::less<>>;
using Refreshing = std::function<void()>;

std::string words(std::type_index type) {
    int status = 0;
    std::unique_ptr<char, void (*)(void*)> plain(abi::__cxa_demangle(type.name(), nullptr, nullptr, &status),
                                                 std::free);
    return plain ? plain.get() : type.name();
}
std::string words(const Types& types) {
    std::string all;
    for (auto& type : types) all += (all.empty() ? "" : ", ") + words(type);
    return "(" + all + ")";
}

} // namespace

std::string className(const std::type_info& type) {
    std::string name = words(std::type_index(type));
    return name.substr(name.rfind(':') + 1); // npos + 1 is 0
}

bool exists(std::string_view name) { return entries().contains(name); }

bool enter(const std::string& name, Entry entry) {
    if (!kept<Entries>().emplace(name, std::move(entry)).second)
        stage::stopProgram("two windows are called " + name);
    return true;
}
const Entries& entries() { return kept<Entries>(); }

stage::DisplayObject* call(std::string_view name, const Types& takes, const void* const* arguments) {
    auto found = entries().find(name);
    if (found == entries().end() || !GlobalConstant::winContainer) return nullptr;
    if (found->second.takes != takes)
        stage::stopProgram(found->first + " opens with " + words(found->second.takes) + ", not with " +
                           words(takes));
    return found->second.opener(arguments);
}

stage::DisplayObject* openOverview(std::string_view name) {
    auto found = entries().find(name);
    const bool ofNone = found == entries().end() || found->second.takes.empty();
    return ofNone ? open(name) : open(name, GlobalConstant::InfluenceID);
}

void offer(const Offer& offer) {
    for (const std::string& caption : split(offer.captions, ' ')) {
        if (!offer.open) stage::stopProgram("the window offered as " + caption + " doesn't say how it opens");
        auto [from, to] = kept<Offers>().equal_range(caption);
        for (; from != to; ++from)
            if (from->second.places == offer.places || from->second.places == Places::All ||
                offer.places == Places::All)
                stage::stopProgram("two windows are offered as " + caption);
        kept<Offers>().emplace(caption, offer);
    }
}

const Offer* offered(std::string_view caption, Places place) {
    auto [from, to] = kept<Offers>().equal_range(caption);
    const Offer* other = from == to ? nullptr : &from->second;
    for (; from != to; ++from)
        if (from->second.places == place || from->second.places == Places::All) return &from->second;
    return other;
}

Captions::Captions(const char* captions) : std::vector<std::string>(split(captions, ' ')) {
    kept<Listed>().insert(begin(), end());
}
std::vector<std::string> unlisted() {
    std::vector<std::string> all;
    for (auto& [caption, offer] : kept<Offers>())
        if (!kept<Listed>().contains(caption)) all.push_back(caption);
    return all;
}

void refresh() {
    if (kept<Refreshing>()) kept<Refreshing>()();
}
void whenRefreshed(std::function<void()> action) { kept<Refreshing>() = std::move(action); }

} // namespace windows
