// What a failed comparison prints of types without operator<<. It goes by their shape, so that it need not know them.
#pragma once

#include <doctest/doctest.h>

#include <string>
#include <tuple>

#include "base/json.h"

namespace base {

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
    else return "{?}";
    return '{' + list + '}';
}

}  // namespace base

template <class T>
    requires(std::is_class_v<T> && !doctest::detail::has_insertion_operator<T>::value)
struct doctest::StringMaker<T> {
    static String convert(const T& value) { return base::Printed(value).c_str(); }
};
