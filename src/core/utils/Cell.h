#pragma once
// The values in a cell of a data table: a number, a text, or a list. The separators are commas for the innermost
// values, then semicolons, then bars:
//     std::vector<int>             1,2,3
//     Award{item, count}           10015,5
//     std::vector<Award>           10015,5;10016,2
//     std::vector<std::vector<Award>>      10015,5;10016,2|10017,1
// In a list or record, a text has a backslash before each comma, semicolon, bar and backslash. A record may leave out
// its last fields.

#include "platform/base/Errors.h"
#include "platform/base/Record.h"

#include <algorithm>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

template <class T> inline constexpr bool isOptional = false;
template <class T> inline constexpr bool isOptional<std::optional<T>> = true;
template <class T> inline constexpr bool isList = false;
template <class T> inline constexpr bool isList<std::vector<T>> = true;

// How many kinds of separators a value of this type needs.
template <class T> constexpr int cellDepth() {
    if constexpr (isOptional<T> || isList<T>) {
        return cellDepth<typename T::value_type>() + isList<T>;
    } else if constexpr (Record<T>) {
        return 1 + decltype(std::declval<const T&>().fields([]<class... F>(const F&...) {
            return std::integral_constant<int, std::max({0, cellDepth<F>()...})>{};
        }))::value;
    } else {
        return 0;
    }
}

std::int64_t wholeNumber(std::string_view cell);
double realNumber(std::string_view cell);
std::string plainText(std::string_view piece);  // without its backslashes
std::string_view nextPiece(std::string_view& rest, char separator, bool& more);

enum class CellPart : bool { whole, listed };  // `listed`: separators in a text have a backslash

template <class T> void parseCell(std::string_view cell, T& value, CellPart part = CellPart::whole) {
    constexpr int depth = cellDepth<T>();
    static_assert(depth <= 3, "too deep for a cell");
    constexpr char separator = depth == 0 ? 0 : ",;|"[depth - 1];
    bool more = !cell.empty();
    if constexpr (isOptional<T>) {
        if (more) parseCell(cell, value.emplace(), part);
    } else if constexpr (isList<T>) {
        value.clear();
        while (more) parseCell(nextPiece(cell, separator, more), value.emplace_back(), CellPart::listed);
    } else if constexpr (Record<T>) {
        value.fields([&](auto&... field) {
            ((more ? parseCell(nextPiece(cell, separator, more), field, CellPart::listed) : void()), ...);
        });
        if (more) fail("more values than fields");
    } else if constexpr (std::is_same_v<T, std::string>) {
        value = part == CellPart::listed ? plainText(cell) : std::string(cell);
    } else if constexpr (std::is_same_v<T, bool>) {
        if (cell != "0" && cell != "1") fail("neither 0 nor 1: " + std::string(cell));
        value = cell == "1";
    } else if constexpr (std::is_floating_point_v<T>) {
        value = T(realNumber(cell));
    } else {
        std::int64_t whole = wholeNumber(cell);
        value = T(whole);
        if (std::int64_t(value) != whole) fail("too large: " + std::string(cell));
    }
}
