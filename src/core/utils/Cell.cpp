/*
 * Reads numbers from table cells, cuts lists into pieces and removes the backslashes from texts.
 * Cutting leaves the backslashes in place, so a piece can be cut again at an inner separator
 * before plainText removes them.
 */
#include "core/utils/Cell.h"

#include <charconv>

template <class Number> static Number parsed(std::string_view cell, const char* what) {
    std::string_view digits = cell;
    while (digits.starts_with(' ')) digits.remove_prefix(1);
    while (digits.ends_with(' ')) digits.remove_suffix(1);
    Number value{};
    auto [end, error] = std::from_chars(digits.begin(), digits.end(), value);
    if (error == std::errc::result_out_of_range) fail("too large: " + std::string(cell));
    // from_chars stops at the first character that doesn't fit, so the end must be compared too:
    // "12a" fails, and so does an empty cell.
    if (error != std::errc() || end != digits.end()) fail(std::string(what) + std::string(cell));
    return value;
}

std::int64_t wholeNumber(std::string_view cell) { return parsed<std::int64_t>(cell, "no whole number: "); }
double realNumber(std::string_view cell) { return parsed<double>(cell, "no number: "); }

std::string plainText(std::string_view piece) {
    static constexpr std::string_view marks = "\\,;|";
    std::string text;
    for (std::size_t i = 0; i < piece.size(); ++i) {
        // A backslash before another character stays: "a\,b\n" becomes "a,b\n".
        if (piece[i] == '\\' && i + 1 < piece.size() && marks.find(piece[i + 1]) != marks.npos) ++i;
        text += piece[i];
    }
    return text;
}

std::string_view nextPiece(std::string_view& rest, char separator, bool& more) {
    std::size_t end = 0;
    while (end < rest.size() && rest[end] != separator) end += rest[end] == '\\' ? 2 : 1;
    // A backslash at the very end counts for two and would carry the end past the text.
    end = std::min(end, rest.size());
    std::string_view piece = rest.substr(0, end);
    // True if a separator was found, even with nothing after it: "1," gives "1" and then an empty
    // piece.
    more = end < rest.size();
    rest.remove_prefix(end + more);
    return piece;
}
