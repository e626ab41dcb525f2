/*
 * Finds a colour within a longer text, trying the hex form everywhere before the decimal one, and
 * writes colours as hex.
 */
#include "platform/base/Errors.h"
#include "platform/base/Geometry.h"

#include <fmt/format.h>

// Negative if a character is no hex digit, because -256 outweighs the other digit: "fg" gives 15 *
// 16 - 256 = -16.
static int hexPair(std::string_view text) {
    int value = 0;
    for (char c : text) {
        int digit = c >= '0' && c <= '9' ? c - '0' : (c | 32) >= 'a' && (c | 32) <= 'f' ? (c | 32) - 'a' + 10 : -256;
        value = value * 16 + digit;
    }
    return value;
}

Color Color::parseStr(std::string_view text) {
    for (std::size_t i = text.find('#'); i != text.npos && i + 7 <= text.size(); i = text.find('#', i + 1)) {
        int r = hexPair(text.substr(i + 1, 2)), g = hexPair(text.substr(i + 3, 2)), b = hexPair(text.substr(i + 5, 2));
        if (r >= 0 && g >= 0 && b >= 0) return {std::uint8_t(r), std::uint8_t(g), std::uint8_t(b)};
    }
    for (std::size_t start = 0; start < text.size(); ++start) {
        int part[3] = {}, count = 0;  // "255,128,0"
        std::size_t i = start;
        for (; count < 3; ++count, ++i) {
            std::size_t first = i;
            for (; i < text.size() && text[i] >= '0' && text[i] <= '9'; ++i) {
                // Capping at every digit keeps long numbers from overflowing; "300" counts as 255.
                part[count] = std::min(part[count] * 10 + text[i] - '0', 255);
            }
            // A number needs at least one digit, and the first two need a comma right behind them.
            // Otherwise the search starts again one character later.
            if (i == first || (count < 2 && (i == text.size() || text[i] != ','))) break;
        }
        if (count == 3) return {std::uint8_t(part[0]), std::uint8_t(part[1]), std::uint8_t(part[2])};
    }
    fail("parse color str fail: " + std::string(text));
}

std::string Color::parseC3bToColorStr(Color color) {
    return fmt::format("#{:02x}{:02x}{:02x}", color.r, color.g, color.b);
}
