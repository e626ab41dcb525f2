#pragma once
// Data tables. Each is a function in namespace conf, declared beside its row type in src/config:
//     conf::title().find(3)     the row, or nullptr when the content has none
//     conf::title().at(3)       the row; an error names table and id when there is none
//     conf::title().rows()      all rows, in the file's order
// A row's first field is its key: a number or a text. Pointers to rows stay valid as long as the client runs.

#include "platform/base/Errors.h"
#include "platform/base/Find.h"
#include "platform/base/Record.h"

#include <cstdint>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

template <class Row> class Table {
    using First =
        decltype(std::declval<const Row&>().fields([]<class Key>(const Key& key, const auto&...) { return key; }));
    static constexpr bool byText = std::is_same_v<First, std::string>;

public:
    // Whole numbers have 64 bits here: an id that is too large for the field mustn't find another row.
    using Key = std::conditional_t<byText, std::string_view,
                                   std::conditional_t<std::is_integral_v<First>, std::int64_t, First>>;

    Table(std::string name, std::vector<Row> rows) : name_(std::move(name)), rows_(std::move(rows)) {
        places_.reserve(rows_.size());
        for (const Row& row : rows_) places_.try_emplace(keyOf(row), &row);
    }
    Table(const Table&) = delete;

    const Row* find(Key id) const { return findIn(places_, id); }
    const Row& at(Key id) const {
        if (const Row* row = find(id)) return *row;
        if constexpr (byText) noRow(std::string(id));
        else noRow(std::to_string(std::int64_t(id)));
    }
    const std::vector<Row>& rows() const { return rows_; }

    static Key keyOf(const Row& row) {
        return row.fields([](const auto& key, const auto&...) { return Key(key); });
    }

private:
    [[noreturn]] void noRow(const std::string& id) const { fail("error! nofound " + id + " in config " + name_); }

    std::string name_;
    std::vector<Row> rows_;
    std::unordered_map<Key, const Row*> places_;
};
