/*
 * Turns values into cell texts, and rows into a table of such texts. cellText calls itself for the
 * parts of a value and takes the separator from the depth of the type, as parseCell does, so that
 * both agree on each level.
 */
#pragma once
// The reverse of core/utils/Cell.h: writes values as table cells.

#include "core/utils/Cell.h"
#include "platform/formats/Tables.h"

#include <fmt/format.h>

template <class T> std::string cellText(const T& value, bool inList = false) {
    constexpr int depth = cellDepth<T>();
    constexpr char separator = depth == 0 ? 0 : ",;|"[depth - 1];
    std::string text;
    if constexpr (isOptional<T>) {
        if (value) text = cellText(*value, inList);
    } else if constexpr (isList<T>) {
        for (const auto& item : value) {
            // Comparing addresses finds the first item even if a later one has the same value.
            if (&item != value.data()) text += separator;
            text += cellText(item, true);
        }
    } else if constexpr (Record<T>) {
        value.fields([&](const auto&... field) { ((text += cellText(field, true), text += separator), ...); });
        // Each field is followed by a separator, so the last one goes. This needs a record with at
        // least one field.
        text.pop_back();
    } else if constexpr (std::is_same_v<T, std::string>) {
        for (char letter : value) {
            // A text that fills the whole cell stays as it is, because parseCell removes
            // backslashes only inside lists and records.
            if (inList && std::string_view("\\,;|").find(letter) != std::string_view::npos) text += '\\';
            text += letter;
        }
    } else if constexpr (std::is_floating_point_v<T>) {
        text = fmt::format("{}", value);
    } else {
        text = std::to_string(std::int64_t(value));
    }
    return text;
}

template <Record Row> TableRecord tableOf(const std::vector<Row>& rows) {
    TableRecord table;
    for (std::string_view names = Row::fieldNames; !names.empty();) table.columns.emplace_back(takeName(names));
    // Each field becomes a cell of its own here, so the outermost record needs no separator and
    // its texts no backslashes.
    for (const Row& row : rows) row.fields([&](const auto&... field) { table.rows.push_back({cellText(field)...}); });
    return table;
}
