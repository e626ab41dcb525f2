/*
 * Turns a value into text by its type, decided at compile time. print() appends to one shared
 * string and calls itself for what a value contains; for a record, eachField() calls operator()
 * with each field. printed() wraps this for one value, and PrintTo() offers it to GoogleTest.
 */
#pragma once
// Values and records as text, for logs and for tests that fail: {titleId 3, wear 1, name "风"}. Long ones are cut.

#include "platform/base/Record.h"
#include <cstdint>
#include <iosfwd>
#include <string>
#include <string_view>

class Printer {
public:
    // The first case that fits wins, so the order counts: a text is also a range and must be
    // caught before list(). Map entries arrive as pairs, so a map prints as [key: value, ...].
    template <class T> void print(const T& value) {
        if constexpr (Record<T>) {
            text += '{';
            eachField(value, *this);
            text += '}';
        } else if constexpr (std::is_enum_v<T>) {
            text += std::to_string(std::int64_t(value));
        } else if constexpr (std::is_arithmetic_v<T>) {
            text += std::to_string(value);
        } else if constexpr (std::is_convertible_v<const T&, std::string_view>) {
            quoted(value);
        } else if constexpr (requires { value.reveal(); }) {  // a Secret
            text += "***";
        } else if constexpr (requires { value.has_value(); }) {
            if (value) print(*value);
            else text += "none";
        } else if constexpr (requires {
                                 value.first;
                                 value.second;
                             }) {
            print(value.first);
            text += ": ";
            print(value.second);
        } else {
            list(value);
        }
    }

    template <class T> void operator()(std::string_view name, const T& field) {
        // A brace at the end means that this is the first field: printed values end otherwise,
        // texts with a quote and records with "}".
        if (text.back() != '{') text += ", ";
        text += name;
        text += ' ';
        print(field);
    }

    std::string text;

private:
    static constexpr std::size_t maxLength = 1000;

    template <class List> void list(const List& items) {
        text += '[';
        for (const auto& item : items) {
            if (text.back() != '[') text += ", ";
            // Measures the whole text so far, not this list alone, so a long record also cuts the
            // lists that follow.
            if (text.size() > maxLength) {
                text += "...";
                break;
            }
            print(item);
        }
        text += ']';
    }
    void quoted(std::string_view value);
};

template <class T> std::string printed(const T& value) {
    Printer printer;
    printer.print(value);
    return std::move(printer.text);
}

// Leaves out lists and other standard types, which GoogleTest prints itself.
template <class T>
concept ShownByTests = Record<T> || std::is_enum_v<T>;

// for GoogleTest
template <ShownByTests T> void PrintTo(const T& value, std::ostream* out) { *out << printed(value); }
