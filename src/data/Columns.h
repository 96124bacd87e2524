#pragma once
#include "sql/Value.h"
#include <concepts>
#include <string_view>
#include <vector>

/// A column is described once: its name in the database, the member that holds it, and its default. Creating,
/// loading, saving and checking a file from outside all read this one description.
struct StoredColumn {
    enum Type { Text, Integer, Real };
    const char* name;
    Type type;
    bool notNull;
    Value otherwise; ///< the declared default; null for none
    Value (*get)(const void* record);
    void (*set)(void* record, const Value& value);
};

struct TableInfo {
    const char* name;
    const char* key;   ///< primary key; "" for none
    const char* order; ///< clause of the load query, "" for the database's own order
    std::vector<StoredColumn> columns;
    bool numbered = false; ///< the database numbers the rows itself
};

/// The description of the table that holds records of this type; defined beside the columns.
template <class Record> const TableInfo& tableOf();

namespace columns {
template <class T> struct MemberOf;
template <class R, class T> struct MemberOf<T R::*> {
    using Record = R;
    using Type = T;
};
template <class T>
concept Textual = requires(const T& t) {
    T(std::string_view());
    t.text();
};

template <auto Member> Value get(const void* record) {
    using M = MemberOf<decltype(Member)>;
    const auto& v = static_cast<const typename M::Record*>(record)->*Member;
    if constexpr (requires { v.shared(); }) return Value(v.shared());
    else if constexpr (Textual<typename M::Type>) return Value(std::string(v.text()));
    else if constexpr (std::integral<typename M::Type>) return Value(std::int64_t(v));
    else return Value(v);
}
template <auto Member> void set(void* record, const Value& value) {
    using M = MemberOf<decltype(Member)>;
    auto& v = static_cast<typename M::Record*>(record)->*Member;
    if constexpr (Textual<typename M::Type>) v = typename M::Type(std::string_view(value.text()));
    else if constexpr (std::same_as<typename M::Type, std::string>) v = value.text();
    else if constexpr (std::same_as<typename M::Type, double>) v = value.real();
    else if constexpr (std::same_as<typename M::Type, std::int64_t>) v = value.wide();
    else v = typename M::Type(value.integer());
}
template <auto Member> constexpr StoredColumn::Type typeOf() {
    using T = typename MemberOf<decltype(Member)>::Type;
    return std::integral<T>          ? StoredColumn::Integer
           : std::same_as<T, double> ? StoredColumn::Real
                                     : StoredColumn::Text;
}
} // namespace columns

/// `column<&City::People>("People", 0)`. Ids, id lists and other types that are made from a text and answer
/// `text()` become text columns. A type is named only where files declare another one than the member has.
template <auto Member, StoredColumn::Type Type = columns::typeOf<Member>()>
StoredColumn column(const char* name, Value otherwise = {}, bool notNull = false) {
    return {name, Type, notNull, std::move(otherwise), columns::get<Member>, columns::set<Member>};
}
