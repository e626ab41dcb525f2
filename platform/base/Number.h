#pragma once
// The number, if the whole text is one: numberIn<int>("12"). Nothing for "12x", " 12", "", or a number that is too
// large for the type.

#include <charconv>
#include <optional>
#include <string_view>

template <class Number> std::optional<Number> numberIn(std::string_view text) {
    Number value{};
    const char* last = text.data() + text.size();
    auto [end, error] = std::from_chars(text.data(), last, value);
    return error == std::errc() && end == last ? std::optional(value) : std::nullopt;
}
