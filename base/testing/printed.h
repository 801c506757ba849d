// What a failed comparison prints of types without operator<<. It goes by their shape, so that it need not know them.
#pragma once

#include <doctest/doctest.h>

#include <sstream>
#include <string>
#include <tuple>

#include "base/json.h"

namespace base {

struct AnyField {
    template <class T> operator T() const;
};
template <class Derived> struct AnyBase {
    template <class T>
        requires(std::is_base_of_v<T, Derived> && !std::is_same_v<T, Derived>)
    operator T() const;
};

// The fields of a plain struct that has up to four, no base and no C array.
template <class T> auto Fields(const T& value) {
    constexpr auto holds = [](auto... any) { return requires { T{any...}; }; };
    constexpr AnyField any;
    if constexpr (!std::is_aggregate_v<T> || std::is_empty_v<T> || holds(AnyBase<T>()) ||
                  holds(any, any, any, any, any))
        return std::tuple();
    else if constexpr (holds(any, any, any, any)) {
        const auto& [a, b, c, d] = value;
        return std::tie(a, b, c, d);
    } else if constexpr (holds(any, any, any)) {
        const auto& [a, b, c] = value;
        return std::tie(a, b, c);
    } else if constexpr (holds(any, any)) {
        const auto& [a, b] = value;
        return std::tie(a, b);
    } else {
        const auto& [a] = value;
        return std::tie(a);
    }
}

template <class T> std::string Printed(const T& value) {
    std::string list;
    const auto add = [&](const auto&... parts) {
        ((list += (list.empty() ? "" : ", ") + std::string(doctest::toString(parts).c_str())), ...);
    };
    if constexpr (requires { value.IsAbsent(); })
        if (value.IsAbsent()) return "absent";
    if constexpr (requires { value.str(); }) return value.str();
    else if constexpr (requires { ToJson(value); }) return ToJson(value);
    else if constexpr (requires { value.has_value(); }) return value ? doctest::toString(*value).c_str() : "nothing";
    else if constexpr (requires { value.Get() == nullptr; }) return doctest::toString(value.Get()).c_str();
    else if constexpr (requires { Date(std::chrono::floor<UtcTime::duration>(value)); })
        return Date(std::chrono::floor<UtcTime::duration>(value)).str();
    else if constexpr (requires { value.begin(); })
        for (const typename T::value_type& item : value) add(item);
    else if constexpr (requires { std::tuple_size<T>::value; }) std::apply(add, value);
    else if constexpr (requires { requires sizeof value == sizeof value.x + sizeof value.y; }) add(value.x, value.y);
    else if constexpr (requires { value[value.length() - 1]; })
        for (int i = 0; i < value.length(); ++i) add(value[i]);
    else if constexpr (requires { value.rgba & 1; })
        return (std::ostringstream() << "0x" << std::hex << value.rgba).str();
    else if constexpr (std::tuple_size_v<decltype(Fields(value))> != 0) std::apply(add, Fields(value));
    else return "{?}";
    return '{' + list + '}';
}

}  // namespace base

template <class T>
    requires(std::is_class_v<T> && !doctest::detail::has_insertion_operator<T>::value)
struct doctest::StringMaker<T> {
    static String convert(const T& value) { return base::Printed(value).c_str(); }
};
