#pragma once
// A number that is one from the text's first letter to its last: numberIn<int>("12") has one, "12x", " 12" and "" have
// none, and neither has what is too large for the type.

#include <charconv>
#include <optional>
#include <string_view>

template <class Number> std::optional<Number> numberIn(std::string_view text) {
    Number value{};
    const char* last = text.data() + text.size();
    auto [end, error] = std::from_chars(text.data(), last, value);
    return error == std::errc() && end == last ? std::optional(value) : std::nullopt;
}
